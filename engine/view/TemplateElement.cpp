/*
 * Turns one template node into an object with a Box and, for the tags that have one, a widget.
 * MakeElement names the object, sets up its Box, calls the widget function for the tag and then
 * places the Box. Children are added by the caller, and for a Scroll, FinishScroll must follow
 * them. Where a node is mirrored, its sides, pivot, alignment and directions are turned round
 * here. AddPictureNames reads the picture attributes without making anything.
 */
#include "engine/view/TemplateElement.h"

#include "engine/Strings.h"
#include "engine/view/Button.h"
#include "engine/view/Field.h"
#include "engine/view/Scroll.h"
#include "engine/view/ScrollBar.h"
#include "engine/view/Skeleton.h"
#include "engine/view/Slider.h"
#include "engine/view/Template.h"
#include "engine/view/TemplateFormat.h"
#include "engine/view/Text.h"
#include "engine/view/Toggle.h"

using TemplateFormat::Choice;

namespace {

constexpr float BarGap = 4, BarWidth = 20; // canvas units
constexpr std::string_view FieldPicture = "ui/field";

// AddText asks it while the element is made, so a new function serves the texts built after it.
std::function<std::string(int)> g_languageText;

// One number serves both.
Vec2 PairOf(const TemplateNode& node, std::string_view name, Vec2 otherwise) {
    const std::vector<float> numbers = node.Numbers(name);
    return numbers.empty() ? otherwise : Vec2{numbers.front(), numbers.back()};
}

PicturePtr PictureOf(const TemplateNode& node, std::string_view name) {
    return node.Word(name).empty() ? nullptr : Picture::Get(node.Word(name));
}

Color ColorOf(const TemplateNode& node, Color otherwise) {
    return node.Has("color") ? Color::Parse(node.Word("color")).value_or(otherwise) : otherwise;
}

std::string WithBreaks(std::string_view text) {
    // A template writes a line break as a backslash and an n, since XML makes a blank of a real
    // one in an attribute.
    return ReplaceAll(text, "\\n", "\n");
}

Placing PlacingOf(const TemplateNode& node, const char* low, const char* high, const char* length, const char* middle) {
    const Placing placing{node.Number(low), node.Number(high), node.Number(length)};
    // A margin of 0 counts as given, as the optional is set. With none of the four the element
    // fills this axis; with the middle alone the Placing stays empty instead.
    return placing.low || placing.high || placing.length || node.Has(middle) ? placing : Placing::Filling();
}

void PlaceBox(const TemplateNode& node, Box& box) {
    Placing across = PlacingOf(node, "left", "right", "width", "x"),
            down = PlacingOf(node, "bottom", "top", "height", "y");
    Vec3 position{node.Number("x").value_or(0), node.Number("y").value_or(0)};
    const bool isContent = node.tag == "Content";
    // Where scrolling starts: the middle of the left edge, or the middle of the upper one. It is
    // the pivot of a Content that names none.
    const Vec2 beginning = node.parentScrollsAcross ? Vec2{0, 0.5f} : Vec2{0.5f, 1};
    box.Pivot = PairOf(node, "pivot", isContent ? beginning : box.Pivot);
    // Across only: left 10 and right 30 change places, a pivot of 0.2 becomes 0.8, and x 15
    // becomes -15. Subtracting from 0 keeps an x of 0 as it is, where a bare minus would give -0.
    if (node.mirrored) {
        std::swap(across.low, across.high);
        box.Pivot.x = 1 - box.Pivot.x;
        position.x = 0 - position.x;
    }
    // A Content without a position is held at the start edge: with just a height of 900 in a
    // downward Scroll, down.high becomes 0, so its top meets the Scroll's top.
    if (isContent && !node.Has("x") && !node.Has("y")) {
        box.CountFrom(beginning);
        if (node.parentScrollsAcross && !across.low && !across.high) across.low = 0;
        if (!node.parentScrollsAcross && !down.low && !down.high) down.high = 0;
    }
    // A root's position is kept in the unit of the room it is put into: x 10 with unit 2, in a
    // room of unit 1, is stored as 20. Below the root the factor is 1.
    const float placeUnit = node.IsRoot() ? Room::Inside(box.Owner().Parent()).unit.value_or(node.unit) : node.unit;
    box.Owner().SetPosition(position * (node.unit / placeUnit));
    box.Place(across, down);
}

void SetUpImage(const TemplateNode& node, Image& image) {
    image.Tint = ColorOf(node, Palette::White).WithAlpha(node.Number("alpha").value_or(1));
    image.Fitting = Choice<Fit>(TemplateFormat::Fits, node.Word("fit"));
    image.Flip = node.Flag("flip");
    image.IsPlain = node.Has("color") && !node.Has("sample-picture"); // else the colour waits for a picture
    if (!node.Word("picture").empty()) image.SetPictureNamed(node.Word("picture"));
}

void AddImage(const TemplateNode& node, Object& object) {
    Image& image = object.AddComponent<Image>();
    SetUpImage(node, image);
    image.Plate = PictureOf(node, "plate");
}

void AddButton(const TemplateNode& node, Object& object) {
    Button& button = object.AddComponent<Button>();
    SetUpImage(node, button);
    if (node.Has("plate")) button.SetPlateNamed(node.Word("plate"));
    button.Interactable = !node.Flag("disabled");
}

void AddToggle(const TemplateNode& node, Object& object) {
    Toggle& toggle = object.AddComponent<Toggle>();
    SetUpImage(node, toggle);
    toggle.IsRadio = node.Word("kind") == "radio";
    toggle.Interactable = !node.Flag("disabled");
    toggle.SetOnSilently(node.Flag("on"));
    if (node.Has("group")) toggle.SetGroupInTemplate(std::string(node.Word("group")));
}

Align AlignOf(const TemplateNode& node) {
    const bool isLabel = node.parentTag == "Button" || node.parentTag == "Toggle";
    // With margins on both sides the left one decides. A label in a Button or Toggle is centred
    // whatever its margins, unless it has an align.
    const char* byEdge = isLabel ? "center" : node.Has("left") ? "left" : node.Has("right") ? "right" : "center";
    const Align align = Choice<Align>(TemplateFormat::Aligns, node.Word("align", byEdge));
    // Relies on the values of Align running from 0 to End: 0 becomes End, End becomes 0, and the
    // middle stays.
    return node.mirrored ? Align(int(Align::End) - int(align)) : align;
}

void AddText(const TemplateNode& node, Object& object) {
    Text& text = object.AddComponent<Text>();
    text.Tint = ColorOf(node, text.Tint);
    text.Plate = PictureOf(node, "plate");
    text.Style = {.size = node.Number("size").value_or(text.Style.size),
                  .bold = node.Flag("bold"),
                  .outline = node.Flag("outline"),
                  .vertical = node.Flag("vertical"),
                  .mostLines = int(node.Number("lines").value_or(0)),
                  .shrinks = !node.Flag("cut"),
                  .across = AlignOf(node),
                  .down = Choice<Align>(TemplateFormat::VerticalAligns, node.Word("valign", "middle")),
                  .icon = node.Has("icon") ? Picture::Get("icon/" + std::string(node.Word("icon"))) : nullptr};
    const auto id = node.Number("id");
    // An id wins over the text attribute, provided that a source of language texts is set.
    text.SetText(id && g_languageText ? g_languageText(int(*id)) : WithBreaks(node.Word("text")));
}

void AddSlider(const TemplateNode& node, Object& object) {
    Slider& slider = object.AddComponent<Slider>();
    slider.FramePicture = PictureOf(node, "frame");
    slider.FillPicture = PictureOf(node, "fill");
    slider.KnobPicture = PictureOf(node, "knob");
    slider.Inset = PairOf(node, "inset", {});
    // True if just one of the two holds: mirroring turns "right" into left, and the default into
    // right.
    slider.FromRight = (node.Word("from") == "right") != node.mirrored;
    slider.SetValue(node.Number("value").value_or(1));
}

void AddField(const TemplateNode& node, Object& object) {
    Field& field = object.AddComponent<Field>();
    // Without the attribute the field gets its usual picture; an empty one gives it none.
    if (const std::string_view picture = node.Word("picture", FieldPicture); !picture.empty())
        field.SetPictureNamed(picture);
    field.Accepts = node.Word("type") == "integer" ? Field::Type::Integer : Field::Type::Text;
    field.Lines = std::max(1, int(node.Number("lines").value_or(1)));
    field.TextSize = node.Number("size").value_or(field.TextSize);
    field.TextColor = ColorOf(node, field.TextColor);
    field.Hint = WithBreaks(node.Word("hint"));
    field.SetTextSilently(WithBreaks(node.Word("text"))); // only a sample gives one
}

void AddSkeleton(const TemplateNode& node, Object& object) {
    Skeleton& skeleton = object.AddComponent<Skeleton>();
    // A flipped figure in a mirrored element is turned twice, so it stands unflipped.
    skeleton.Flip = node.Flag("flip") != node.mirrored;
    if (node.Has("figure")) skeleton.Show(node.Word("figure"), node.Word("wear", "general"), node.Word("clip", "idle"));
}

void AddBar(const TemplateNode& node, Object& object) {
    object.AddComponent<ScrollBar>().Across = node.Flag("across");
}

void AddScroll(const TemplateNode& node, Object& object) {
    object.AddComponent<Scroll>().Across = node.Flag("across");
}

bool HasBar(const TemplateNode& node) {
    // Any value but false asks for a bar: true, or the name of the field that is to get it.
    return node.Word("bar", "false") != "false";
}

} // namespace

void Template::SetLanguageTexts(std::function<std::string(int id)> textOf) {
    g_languageText = std::move(textOf);
}

Object& MakeElement(std::shared_ptr<const TemplateNode> source, Ref<Object> parent) {
    // Tags that are not in the map, such as View, Group and Content, get a Box and no widget.
    static const std::map<std::string_view, void (*)(const TemplateNode&, Object&)> widgets{
        {"Image", AddImage}, {"Button", AddButton},     {"Toggle", AddToggle}, {"Text", AddText}, {"Slider", AddSlider},
        {"Field", AddField}, {"Skeleton", AddSkeleton}, {"Scroll", AddScroll}, {"Bar", AddBar}};
    const TemplateNode& node = *source;
    // What the object is called without a name attribute: the root after its file, others after
    // their field or else their tag.
    const std::string_view plainName = node.IsRoot() ? TemplateNode::LastPart(node.path) : node.Word("field", node.tag);
    Object& object = Object::Create(std::string(node.Word("name", plainName)), parent);
    const Vec2 scale = PairOf(node, "scale", {1, 1});
    object.Scale = {scale.x, scale.y, 1};
    object.Rotation.z = -node.Number("turn").value_or(0);
    object.SetActive(!node.Flag("hidden"));

    Box& box = object.AddComponent<Box>();
    // node stays valid after the move, as the box now holds the same tree.
    box.Source = std::move(source);
    box.SetUnits(node.unit, node.innerUnit);
    box.Solid = node.Flag("solid");
    if (node.Has("when")) box.When = node.Word("when") == "on";
    if (node.Has("order")) box.LiesAt = Choice<Order>(TemplateFormat::Orders, node.Word("order"));
    if (const auto widget = widgets.find(node.tag); widget != widgets.end()) widget->second(node, object);
    PlaceBox(node, box);
    return object;
}

void FinishScroll(const TemplateNode& node, Object& element) {
    Scroll& scroll = element.GetOrAdd<Scroll>();
    // The first Content wins. This must run before the bar is made, since the bar is given no
    // template node whose tag could be read.
    for (Object* child : element.Children())
        if (TemplateNode::Of(*child)->tag == "Content" && !scroll.Content) scroll.Content = child;
    if (!HasBar(node)) return;

    Object& object = Object::Create(std::string(node.Flag("bar") ? "ScrollBar" : node.Word("bar")), element);
    ScrollBar& bar = object.AddComponent<ScrollBar>();
    bar.Across = scroll.Across;
    bar.Area().SetUnits(1, 1);
    // The bar lies outside the Scroll's box: a high of -24 and a length of 20 put it from 4 to 24
    // beyond the right edge. Without this, a Scroll whose box clips would cut it off.
    bar.Area().Unclipped = true;
    if (scroll.Across)
        bar.Area().Place(Placing::Filling(), {.low = -BarGap - BarWidth, .length = BarWidth});
    else
        bar.Area().Place({.high = -BarGap - BarWidth, .length = BarWidth}, Placing::Filling());
    scroll.Bar = bar;
}

void AddPictureNames(const TemplateNode& node, std::vector<std::string>& names) {
    static const std::map<std::string_view, std::vector<const char*>> endings{
        {"Button", {"-normal", "-highlighted", "-pressed", "-disabled"}},
        {"Toggle", {"-on", "-selected", "-highlighted", "-off", "-normal"}},
        {"Field", {"-normal", "-focus"}}};
    const auto add = [&](std::string name) {
        if (name.empty()) return;
        const size_t before = names.size();
        if (endings.contains(node.tag))
            for (const char* ending : endings.at(node.tag))
                if (Picture::Find(name + ending)) names.push_back(name + ending);
        // A Button's "ui/ok" with pictures for -normal and -pressed gives those two. The plain
        // name joins them if it exists as well, or stands alone if no state was found, so that a
        // missing picture still shows in the list.
        if (names.size() == before || Picture::Find(name)) names.push_back(name);
    };
    add(std::string(node.Word("picture", node.tag == "Field" ? FieldPicture : "")));
    for (const char* attribute : {"plate", "frame", "fill", "knob"}) add(std::string(node.Word(attribute)));
    if (node.Has("icon")) add("icon/" + std::string(node.Word("icon")));
    if (HasBar(node)) names.insert(names.end(), {ScrollBar::TrackPicture, ScrollBar::ThumbPicture});
}
