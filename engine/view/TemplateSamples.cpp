/*
 * Builds a template with sample contents, so that it can be seen without the program filling it.
 * BuildWithSamples reads the template and AddSampled walks down it: it puts the sample values into
 * a copy of the node, makes the object, then adds map markers, repeated rows and the remaining
 * children. The row number travels down the recursion and picks the value that each nested element
 * shows. Scrolls are finished last, when their rows exist and can be measured.
 */
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "engine/view/Button.h"
#include "engine/view/Scroll.h"
#include "engine/view/Template.h"
#include "engine/view/TemplateElement.h"
#include "engine/view/TemplateFormat.h"

#include <algorithm>

namespace {

// Lines of tab-separated columns: number, name, state, x, y.
constexpr const char* SampleCities = "map/cities";
constexpr Vec2 SampleMapSize{4096, 3072};

Object& AddSampled(TemplateNode node, Ref<Object> parent, size_t row);

// Each sample value takes the place of the attribute that it is named after.
void PutSamplesIn(TemplateNode& node, size_t row) {
    // Text comes from "sample", the others from "sample-picture" and so on. Values are split at
    // "|" and the last one repeats: "A|B" gives A in row 0 and B in row 1 and all later rows.
    for (const std::string name : {"text", "picture", "value", "color", "on", "state", "hidden", "figure"}) {
        const auto sample = node.Find(name == "text" ? "sample" : "sample-" + name);
        if (!sample) continue;
        const std::vector<std::string> parts = Split(*sample, '|');
        node.attributes[name] = parts[std::min(row, parts.size() - 1)];
    }
    if (node.Has("sample")) node.attributes.erase("id");
    // After the loop, since the state may itself have come from a sample. It overrules the
    // disabled attribute in both directions.
    if (node.Word("state") == "disabled") node.attributes["disabled"] = "true";
    if (node.Has("state") && node.Word("state") != "disabled") node.attributes.erase("disabled");
}

// Both edges go, so that nothing but the middle decides the place along this axis.
void SetPlace(TemplateNode& node, const char* middle, float value, const char* near, const char* far) {
    node.attributes.erase(near);
    node.attributes.erase(far);
    node.attributes[middle] = std::to_string(value);
}

void AddCities(const TemplateNode& map, Object& object, size_t row) {
    if (map.children.size() < 2) return map.Complain("sample-map needs two elements");
    // In the map's inner units, in which the markers' x and y are written.
    const Vec2 size = Room::Inside(&object).size * (1 / map.innerUnit);
    for (const std::string& line : Split(Resources::BuiltIn()->ReadText(SampleCities).value_or(""), '\n')) {
        const std::vector<std::string> columns = Split(line, '\t');
        if (line.starts_with('#') || columns.size() < 5) continue;
        // The first child marks cities whose state equals the value of sample-map, the second all
        // others.
        TemplateNode marker = map.children[columns[2] == map.Word("sample-map") ? 0 : 1];
        marker.attributes.erase("hidden");
        // Scales from the sample map to this one: 1024 of 4096, on a map 800 units wide, gives
        // 200.
        SetPlace(marker, "x", ParseNumber<float>(columns[3]).value_or(0) / SampleMapSize.x * size.x, "left", "right");
        SetPlace(marker, "y", ParseNumber<float>(columns[4]).value_or(0) / SampleMapSize.y * size.y, "top", "bottom");
        AddSampled(std::move(marker), object, row);
    }
}

// Needs at least one child in the list and a count above 0, which AddSampled ensures.
void AddRows(const TemplateNode& list, Object& object, int count) {
    TemplateNode first = list.children[0];
    first.attributes.erase("hidden");
    const std::vector<float> offset = list.Numbers("sample-offset"), steps = list.Numbers("sample-step");
    if (!offset.empty()) SetPlace(first, "y", offset.back(), "top", "bottom");
    if (offset.size() > 1) SetPlace(first, "x", offset.front(), "left", "right");
    // Two numbers are across and down, a single one is down. Without any, rows follow each other
    // at the first child's height.
    const Vec2 step{steps.size() > 1 ? steps.front() : 0,
                    steps.empty() ? first.Number("height").value_or(0) : steps.back()};
    // Without sample-columns, a step of 0 downwards puts all rows side by side. The lower bound of
    // 1 keeps the division below from dividing by zero.
    const int columns = std::max(1, int(list.Number("sample-columns").value_or(step.y != 0 ? 1 : count)));
    for (int i = 0; i < count; ++i) {
        Object& row = AddSampled(first, object, i);
        // Positions rise upwards, hence the minus. With 2 columns, row 3 goes one step across and
        // one down.
        row.SetPosition(row.Position() + Vec3{i % columns * step.x, -(i / columns) * step.y});
    }
}

// How far right of the content's origin, and below it, the rows in this list reach.
Vec2 ReachOfRows(const Object& list, const Box& content) {
    // Goes down until it meets a list with sample-rows and measures the children of that one. If
    // there is none, the reach stays zero and the content keeps its size.
    Vec2 reach;
    for (const Object* child : list.Children()) {
        if (!child->Active()) continue;
        const Rect row = child->Get<Box>()->OnCanvas();
        const Vec2 corner = content.FromCanvas({row.x + row.width, row.y + row.height});
        const Vec2 own =
            TemplateNode::Of(list)->Has("sample-rows") ? Vec2{corner.x, -corner.y} : ReachOfRows(*child, content);
        reach = {std::max(reach.x, own.x), std::max(reach.y, own.y)};
    }
    return reach;
}

// As the program would, so that the list scrolls.
void GrowToHoldRows(Scroll& scroll) {
    Box& content = *scroll.Content->Get<Box>();
    const Vec2 reach = ReachOfRows(*scroll.Content, content);
    if (scroll.Across)
        content.SetWidth(std::max(content.Width(), reach.x));
    else
        content.SetHeight(std::max(content.Height(), reach.y));
}

Object& AddSampled(TemplateNode node, Ref<Object> parent, size_t row) {
    PutSamplesIn(node, row);
    const auto source = std::make_shared<const TemplateNode>(std::move(node));
    Object& object = MakeElement(source, parent);
    if (const auto state = source->Find("state"); state && *state != "normal")
        object.Get<Button>()->PinnedState = TemplateFormat::Choice<ControlState>(TemplateFormat::States, *state);

    if (source->Has("sample-map")) AddCities(*source, object, row);
    const int rows = source->children.empty() ? 0 : int(source->Number("sample-rows").value_or(0));
    if (rows > 0) AddRows(*source, object, rows);
    // Starts at 1 when there are rows, as AddRows has already used the first child as their
    // pattern.
    for (size_t i = rows > 0; i < source->children.size(); ++i) AddSampled(source->children[i], object, row);
    if (source->tag != "Scroll") return object;
    FinishScroll(*source, object);
    if (Scroll& scroll = *object.Get<Scroll>(); scroll.Content) GrowToHoldRows(scroll);
    return object;
}

} // namespace

Ref<Object> Template::BuildWithSamples(std::string_view path, Ref<Object> parent) {
    const auto root = TemplateNode::Read(path);
    if (!root) return {};
    // A copy, because the template that Read returns is shared and must keep its hidden attribute.
    TemplateNode shown = *root;
    shown.attributes.erase("hidden");
    return AddSampled(std::move(shown), parent, 0);
}
