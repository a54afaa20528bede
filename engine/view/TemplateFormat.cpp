/*
 * Checks one template element against a table of the tags, their attributes and the kind of value
 * each takes. Check first settles the tag, then takes out attributes that are unknown or have a
 * bad value, and last looks at whether the remaining ones fit together on both axes. Mistakes are
 * reported through node.Complain and do not stop the work, so the rest of the element can still be
 * built.
 */
#include "engine/view/TemplateFormat.h"

#include "engine/Strings.h"
#include "engine/draw/Color.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>

namespace {

using namespace TemplateFormat;

// What a value must be: one of these, or else one of the words listed.
constexpr std::string_view Any = "a text", Number = "a number", Numbers = "one or two numbers";
// A kind is told by its text, which also goes into the complaint, so no word list may read the
// same as one of the special kinds. Flag is itself a plain word list.
constexpr std::string_view Colour = "a name of the palette or #rrggbb", Flag = "true false";

using Attributes = std::map<std::string_view, std::string_view>;

// merge leaves a key that is already there alone, so on a clash the left side wins. Both come by
// value, so a set such as common can be used again.
Attributes operator+(Attributes some, Attributes more) {
    some.merge(more);
    return some;
}

// A new attribute must be entered here as well as read where elements are made, or Check takes it
// out as unknown. Word lists such as Fits and Aligns are shared with that code.
std::map<std::string_view, Attributes> MakeTags() {
    const Attributes common{{"left", Number},   {"right", Number},  {"top", Number},        {"bottom", Number},
                            {"width", Number},  {"height", Number}, {"x", Number},          {"y", Number},
                            {"pivot", Numbers}, {"scale", Numbers}, {"component", Any},     {"field", Any},
                            {"name", Any},      {"hidden", Flag},   {"solid", Flag},        {"when", "on off"},
                            {"first", Flag},    {"turn", Number},   {"sample-hidden", Flag}};
    const Attributes rows = common + Attributes{{"sample-rows", Number},
                                                {"sample-step", Numbers},
                                                {"sample-offset", Numbers},
                                                {"sample-columns", Number},
                                                {"sample-map", Any}};
    const Attributes layer = rows + Attributes{{"space", "small medium large"}, {"order", Orders}};
    const Attributes image =
        common + Attributes{{"picture", Any}, {"fit", Fits},  {"color", Colour},       {"alpha", Number},
                            {"flip", Flag},   {"plate", Any}, {"sample-picture", Any}, {"sample-color", Colour}};
    const Attributes writing =
        common + Attributes{{"lines", Number}, {"size", Number}, {"color", Colour}, {"sample", Any}};
    return {
        {"View", layer},
        {"Group", layer},
        {"Content", rows},
        {"Image", image},
        {"Button", image + Attributes{{"disabled", Flag}, {"sample-state", States}}},
        {"Text", writing + Attributes{{"text", Any},
                                      {"cut", Flag},
                                      {"id", Number},
                                      {"icon", Any},
                                      {"bold", Flag},
                                      {"align", Aligns},
                                      {"valign", VerticalAligns},
                                      {"outline", Flag},
                                      {"plate", Any},
                                      {"vertical", Flag},
                                      {"sample-color", Colour}}},
        {"Field", writing + Attributes{{"picture", Any}, {"type", "text integer"}, {"hint", Any}}},
        {"Toggle", common + Attributes{{"picture", Any},
                                       {"kind", "radio check"},
                                       {"group", Any},
                                       {"on", Flag},
                                       {"disabled", Flag},
                                       {"sample-on", Flag}}},
        {"Slider", common + Attributes{{"frame", Any},
                                       {"fill", Any},
                                       {"knob", Any},
                                       {"value", Number},
                                       {"from", "left right"},
                                       {"inset", Numbers},
                                       {"sample-value", Number}}},
        {"Bar", common + Attributes{{"across", Flag}}},
        {"Scroll", common + Attributes{{"bar", Any}, {"across", Flag}}},
        {"Skeleton",
         common + Attributes{{"figure", Any}, {"wear", Any}, {"clip", Any}, {"flip", Flag}, {"sample-figure", Any}}},
    };
}

const std::map<std::string_view, Attributes>& Tags() {
    static const auto tags = MakeTags();
    return tags;
}

std::vector<std::string> KeysOf(const auto& map) {
    std::vector<std::string> keys;
    for (const auto& entry : map) keys.emplace_back(entry.first);
    return keys;
}

bool IsNumber(std::string_view text) {
    // NAN stands in for text that does not parse, so one test refuses that along with infinities.
    return std::isfinite(ParseNumber<float>(text).value_or(NAN));
}

bool IsOfKind(std::string_view value, std::string_view kind) {
    if (kind == Any) return true;
    if (kind == Number) return IsNumber(value);
    if (kind == Colour) return Color::Parse(value).has_value();
    // What is none of the special kinds is a list of words, and the value must be one of them.
    if (kind != Numbers) return IndexIn(kind, value).has_value();
    const std::vector<std::string> numbers = Split(value, ' ');
    // "1 2 3" is refused for its count, "1 x" for its second part.
    return numbers.size() <= 2 && std::ranges::all_of(numbers, IsNumber);
}

// Empty if nothing is.
std::string WhatIsWrong(const TemplateNode& node, const std::string& name, const std::string& value) {
    // Values for a component are checked when its Binding sets them; here it matters only that the
    // element has one.
    if (name.starts_with("m_")) return node.Has("component") ? "" : name + " needs a component on the same element";
    // at throws for an unknown tag, so Check must have replaced it by now.
    const Attributes& known = Tags().at(node.tag);
    const auto found = known.find(name);
    if (found == known.end())
        return fmt::format("{} has no attribute {}{}", node.tag, name, Suggestion(name, KeysOf(known)));
    const std::string_view kind = found->second;
    const auto fits = [kind](std::string_view part) { return IsOfKind(part, kind); };
    // A sample may list several values with | between them: sample-value="0.2|0.8" is checked as
    // 0.2 and as 0.8. Other values are checked whole.
    if (name.starts_with("sample") ? std::ranges::all_of(Split(value, '|'), fits) : fits(value)) return {};
    // Any does not get this far, as it takes everything. A list such as "on off" is shown as "on
    // or off".
    const bool isChoice = kind != Number && kind != Numbers && kind != Colour;
    return fmt::format("{}=\"{}\" should be {}{}", name, value,
                       isChoice ? ReplaceAll(kind, " ", " or ") : std::string(kind),
                       kind == Colour ? Suggestion(value, Color::Names()) : "");
}

void CheckAxis(TemplateNode& node, const char* near, const char* far, const char* length, const char* middle) {
    const int margins = node.Has(near) + node.Has(far);
    // Two margins already give the length, and one already gives the place. With left, right and
    // width, the width goes; with left, x and width, the x goes and the width stays.
    if ((margins == 2 && node.Has(length)) || (margins > 0 && node.Has(middle))) {
        node.Complain(fmt::format("{}, {}, {}, {}: one too many", near, far, length, middle));
        node.attributes.erase(middle);
        if (margins == 2) node.attributes.erase(length);
    }
    const std::string_view picture = node.Word("sample-picture", node.Word("picture", node.Word("frame")));
    const bool hasOwnSize = node.tag == "Text" || (!picture.empty() && !picture.starts_with("icon/"));
    // Looks at what is left after the removal above, and changes nothing itself.
    if ((margins == 1 || node.Has(middle)) && !node.Has(length) && !hasOwnSize)
        node.Complain(fmt::format("{} needs a {}", node.tag, length));
}

} // namespace

// Gives the position in a list parted by single blanks: "high" in "low mid high" is 2. Whole words
// are compared, so "mi" is not found there.
std::optional<int> TemplateFormat::IndexIn(std::string_view choices, std::string_view word) {
    for (int index = 0;; ++index) {
        const size_t blank = choices.find(' ');
        if (choices.substr(0, blank) == word) return index;
        // Must come before the step to the next word: npos + 1 wraps round to 0, so the last word
        // would be looked at forever.
        if (blank == choices.npos) return std::nullopt;
        choices.remove_prefix(blank + 1);
    }
}

bool TemplateFormat::Knows(std::string_view tag, std::string_view attribute) {
    // Attributes with m_ count as known on every tag, even on one that is not in the table.
    return attribute.starts_with("m_") || (Tags().contains(tag) && Tags().at(tag).contains(attribute));
}

void TemplateFormat::Check(TemplateNode& node) {
    if (!Tags().contains(node.tag)) {
        // Complains while the tag is still the one from the template. Attributes that a Group
        // cannot have then go without complaints of their own.
        node.Complain("no element is called " + node.tag + Suggestion(node.tag, KeysOf(Tags())));
        node.tag = "Group";
        std::erase_if(node.attributes, [](const auto& attribute) { return !Knows("Group", attribute.first); });
    }
    std::erase_if(node.attributes, [&](const auto& attribute) {
        const std::string wrong = WhatIsWrong(node, attribute.first, attribute.second);
        if (!wrong.empty()) node.Complain(wrong);
        return !wrong.empty();
    });
    // Comes after the removal, so a width="wide" is gone by now and counts as not given.
    CheckAxis(node, "left", "right", "width", "x");
    CheckAxis(node, "top", "bottom", "height", "y");
}
