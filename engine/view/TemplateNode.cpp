/*
 * Turns XML view files into trees of nodes in which each Use has given way to the part it names.
 * TemplateNode::Read is the way in: ReadFile parses a file and keeps it as written, Expand walks a
 * copy and calls PartFor for a Use, and TellChildren then hands down what a child must know of its
 * parent. Files, finished templates and complaints stay on one Shelf, which starts afresh when the
 * built-in resources or the overlay change.
 */
#include "engine/view/TemplateNode.h"

#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "engine/view/Box.h"
#include "engine/view/Template.h"
#include "engine/view/TemplateFormat.h"

#include <fmt/core.h>
#include <pugixml.hpp>

#include <algorithm>
#include <climits>
#include <set>
#include <utility>

namespace {

// The root's file counts among the open ones, so nine parts may lie inside one another below it; a
// tenth is refused as a circle.
constexpr size_t DeepestUse = 9;
constexpr int DeepestElement = 100;
// Some bytes from outside may unfold to more than memory holds. All of the game's own take 3 MB.
constexpr long MostBytesOfOverlay = 16 << 20;
constexpr std::string_view Lengths = "left right top bottom width height x y";

std::shared_ptr<const Resources> g_overlay;
int g_overlayCount = 0; // that there have been
std::vector<std::string>* g_heard = nullptr;

// All that is remembered of one set of resources.
struct Shelf {
    // Weak, so that the shelf does not keep old resources alive. Once they are gone, lock() gives
    // null, which differs from the present ones, and the shelf is renewed.
    std::weak_ptr<const Resources> builtIn;
    int overlay = 0;
    std::map<std::string, TemplateNode, std::less<>> files; // as written
    std::map<std::string, std::shared_ptr<const TemplateNode>, std::less<>> templates;
    long roomOfOverlay = MostBytesOfOverlay; // what its templates may still unfold to
    std::set<std::string> complaints;
};

// Renewal replaces all fields at once, the room for the overlay included. Pointers into the old
// files die with it, while templates already handed out live on through their shared_ptr.
Shelf& TheShelf() {
    static Shelf shelf;
    if (shelf.builtIn.lock() != Resources::BuiltIn() || shelf.overlay != g_overlayCount)
        shelf = {Resources::BuiltIn(), g_overlayCount};
    return shelf;
}

std::shared_ptr<const Resources> SourceOf(std::string_view path) {
    return g_overlay && g_overlay->Has(path) ? g_overlay : Resources::BuiltIn();
}

class FileReader {
public:
    FileReader(std::string_view path, std::string_view text) : m_path(path), m_text(text) {}

    std::optional<TemplateNode> Read() {
        pugi::xml_document document;
        const pugi::xml_parse_result result =
            document.load_buffer(m_text.data(), m_text.size(), pugi::parse_default, pugi::encoding_utf8);
        if (!result) {
            At(result.offset).Complain(result.description());
            return std::nullopt;
        }
        TemplateNode root = Convert(document.document_element(), 1);
        // A Use is not allowed as the root. PartFor relies on that: it checks a part's outermost
        // element but does not expand it.
        if (TemplateFormat::IndexIn("View Image Button Toggle", root.tag) &&
            !document.document_element().next_sibling())
            return root;
        root.Complain("one View (or Image, Button or Toggle) must hold everything");
        return std::nullopt;
    }

private:
    // Offsets come in rising order.
    TemplateNode At(size_t offset) {
        // Counting goes on from the last offset, so the text is gone through once in all. The
        // clamp stops steps backwards or past the end; pugixml's -1 for an unknown offset turns
        // into a huge size_t and lands at the end.
        offset = std::clamp(offset, m_offset, m_text.size());
        m_line += int(std::count(m_text.begin() + m_offset, m_text.begin() + offset, '\n'));
        m_offset = offset;
        return {.file = std::string(m_path), .line = m_line};
    }

    TemplateNode Convert(pugi::xml_node element, int depth) {
        TemplateNode node = At(element.offset_debug());
        node.tag = element.name();
        // Of two attributes with one name the first stays, as emplace does not overwrite.
        for (pugi::xml_attribute attribute : element.attributes())
            if (!node.attributes.emplace(attribute.name(), attribute.value()).second)
                node.Complain(fmt::format("{} stands twice", attribute.name()));
        for (pugi::xml_node child : element.children()) {
            if (depth == DeepestElement) {
                node.Complain("the elements lie too deep in one another");
                break;
            }
            if (child.type() == pugi::node_element)
                node.children.push_back(Convert(child, depth + 1));
            else
                node.Complain(fmt::format("\"{}\" stands outside an attribute", Trim(child.value())));
        }
        return node;
    }

    std::string_view m_path, m_text;
    size_t m_offset = 0;
    int m_line = 1;
};

// asking: is told when there is no such file.
const TemplateNode* ReadFile(std::string_view path, const TemplateNode* asking) {
    // A failed read is not remembered, so the next request tries again. The pointer leads into the
    // shelf's map, whose entries stay put when more files come in, and holds until the shelf is
    // renewed.
    auto& files = TheShelf().files;
    if (const auto known = files.find(path); known != files.end()) return &known->second;
    std::optional<std::string> text;
    if (!Guarded(fmt::format("{}.xml", path), [&] { text = SourceOf(path)->ReadText(path); })) return nullptr;
    if (!text) {
        const std::string what = fmt::format("there is no view \"{}\"", path);
        asking ? asking->Complain(what) : Log::Error(what);
        return nullptr;
    }
    std::optional<TemplateNode> root = FileReader(path, *text).Read();
    return root ? &files.emplace(path, std::move(*root)).first->second : nullptr;
}

// A larger number means longer steps: 10 in small space are as long as 22.5 in large.
float UnitOf(const TemplateNode& node, float otherwise) {
    const std::string_view space = node.Word("space");
    return space == "small" ? 2.25f : space == "medium" ? 1.5f : space == "large" ? 1 : otherwise;
}

struct Expansion {
    std::vector<std::string_view> open; // the files whose elements are being expanded, outermost first
    long roomBytes;
    // Stays set, so the complaint comes once and each later Take fails.
    bool isFull = false;

    // False when there is no room for them.
    bool Take(size_t bytes) {
        roomBytes -= bytes;
        if (roomBytes < 0 && !std::exchange(isFull, true))
            TemplateNode{.file = std::string(open.front()), .line = 1}.Complain("the MOD's views unfold to too much");
        return !isFull;
    }
};

// Puts the attributes of a Use into the braces of its part.
class BraceFiller {
public:
    BraceFiller(const TemplateNode& use, Expansion& expansion) : m_use(use), m_expansion(expansion) {}

    // Runs over the whole part before its inner Uses are expanded, so a brace in one of those can
    // pass a value further in.
    void Fill(TemplateNode& node) {
        for (auto& [name, value] : node.attributes) Fill(value);
        // An attribute left empty goes, as if it had not been written: width="{w=}" gives no width
        // unless the Use names w.
        std::erase_if(node.attributes, [](const auto& attribute) {
            return attribute.second.empty() && attribute.first != "text" && attribute.first != "picture";
        });
        for (TemplateNode& child : node.children) Fill(child);
    }

    bool Used(const std::string& name) const { return m_used.contains(name); }

private:
    void Fill(std::string& value) {
        // Goes on behind the filling, so braces inside a given value stay as text and cannot loop.
        // With x="22", "a{x=1}b" becomes "a22b" and the search resumes at 3.
        for (size_t open = value.find('{'); open != value.npos; open = value.find('{', open)) {
            const size_t close = value.find('}', open);
            if (close == value.npos) return;
            const std::string filling = Filling(value.substr(open + 1, close - open - 1));
            if (!m_expansion.Take(filling.size())) return value.clear();
            value.replace(open, close + 1 - open, filling);
            open += filling.size();
        }
    }

    // "name" or "name=default"
    std::string Filling(const std::string& brace) {
        const size_t equals = brace.find('=');
        const std::string& name = *m_used.insert(brace.substr(0, equals)).first;
        if (const auto given = m_use.Find(name)) return std::string(*given);
        if (equals != brace.npos) return brace.substr(equals + 1);
        m_use.Complain(fmt::format("{} needs {}=\"...\"", m_use.Word("view"), name));
        return {};
    }

    const TemplateNode& m_use;
    Expansion& m_expansion;
    // These steer the Use itself and are read by PartFor and PlaceAsUse; counting them as used
    // keeps them out of the part's attributes.
    std::set<std::string> m_used{"view", "suffix", "flip"};
};

// The part's outermost element stands in the units of the Use, and takes those of its attributes that no brace took.
void PlaceAsUse(TemplateNode& part, const TemplateNode& use, const BraceFiller& filler) {
    // The file wrote these in the part's inner unit, but its surroundings count in part.unit:
    // width 100 in medium space, used where the unit is 1, becomes 150. This must come before the
    // Use's own lengths are copied, which are in that unit already.
    for (auto& [name, value] : part.attributes)
        if (const auto length = TemplateFormat::IndexIn(Lengths, name) ? ParseNumber<float>(value) : std::nullopt)
            value = fmt::format("{}", *length * part.innerUnit / part.unit);
    part.attributes.erase("order");
    part.attributes.erase("space");
    // Two opposite edges from the Use settle the length, so the part's own must not compete. A
    // width that the Use gives is copied below.
    if (use.Has("left") && use.Has("right")) part.attributes.erase("width");
    if (use.Has("top") && use.Has("bottom")) part.attributes.erase("height");
    for (const auto& [name, value] : use.attributes) {
        const bool places = TemplateFormat::IndexIn(Lengths, name) || name == "pivot" || name == "scale";
        if (filler.Used(name) && !places) continue;
        if (TemplateFormat::Knows(part.tag, name))
            part.attributes[name] = value;
        else
            use.Complain(fmt::format("{} has no {{{}}}", use.Word("view"), name));
    }
    part.file = use.file;
    part.line = use.line;
    part.mirroredInside = use.Flag("flip");
}

// Inner parts are expanded by now, so suffixes add up from the inside: field "a" with inner suffix
// 1 and outer suffix 2 becomes "a12". The part's outermost element keeps its field.
void AddSuffix(std::vector<TemplateNode>& nodes, std::string_view suffix) {
    for (TemplateNode& node : nodes) {
        if (node.Has("field")) node.attributes["field"] += suffix;
        AddSuffix(node.children, suffix);
    }
}

void Expand(TemplateNode& node, float unit, Expansion& expansion);

TemplateNode PartFor(TemplateNode use, float unit, Expansion& expansion) {
    const std::string_view path = use.Word("view");
    auto& open = expansion.open;
    const bool isCircle = open.size() > DeepestUse || std::ranges::count(open, path) > 0;
    if (isCircle) use.Complain("the parts use each other in a circle");
    const TemplateNode* file = isCircle ? nullptr : ReadFile(path, &use);
    // An empty Group stands in, so the rest of the template still builds; the children of the Use
    // are dropped.
    if (!file) return {.tag = "Group", .file = use.file, .line = use.line, .unit = unit, .innerUnit = unit};

    TemplateNode part = *file;
    BraceFiller filler(use, expansion);
    filler.Fill(part);
    if (part.tag == "View") part.tag = "Group";
    part.unit = unit;
    part.innerUnit = UnitOf(part, 1);
    PlaceAsUse(part, use, filler);
    TemplateFormat::Check(part);
    open.push_back(path);
    for (TemplateNode& child : part.children) Expand(child, part.innerUnit, expansion);
    open.pop_back();
    AddSuffix(part.children, use.Word("suffix"));

    // These belong to the file that wrote the Use, so they expand in its unit and after the part
    // is closed: they may use the same part again without making a circle. The suffix was added
    // earlier and does not touch them.
    for (TemplateNode& child : use.children) Expand(child, unit, expansion);
    // Where the part counts in another unit, a Group converts between the two: for a part in small
    // space used at unit 1, the Group has unit 2.25 and innerUnit 1.
    if (part.innerUnit == unit || use.children.empty())
        std::ranges::move(use.children, std::back_inserter(part.children));
    else
        part.children.push_back({.tag = "Group",
                                 .children = std::move(use.children),
                                 .file = use.file,
                                 .line = use.line,
                                 .unit = part.innerUnit,
                                 .innerUnit = unit});
    return part;
}

// Works in place and charges a node before going into it. Once the room is gone, nodes turn into
// empty Groups, which ends the growth.
void Expand(TemplateNode& node, float unit, Expansion& expansion) {
    size_t bytes = sizeof node;
    for (const auto& [name, value] : node.attributes) bytes += sizeof name + sizeof value + name.size() + value.size();
    if (!expansion.Take(bytes)) {
        node = {.tag = "Group", .file = node.file, .line = node.line, .unit = unit, .innerUnit = unit};
        return;
    }
    if (node.tag == "Use") {
        node = PartFor(std::move(node), unit, expansion);
        return;
    }
    TemplateFormat::Check(node);
    node.unit = unit;
    node.innerUnit = UnitOf(node, unit);
    for (TemplateNode& child : node.children) Expand(child, node.innerUnit, expansion);
}

// So that each can be built by itself, as a copy is.
void TellChildren(TemplateNode& parent) {
    // Mirroring twice cancels out: a flipped part directly in another flipped part ends with
    // mirroredInside false. Because of this toggle a tree may go through here once; a second pass
    // would undo it.
    for (TemplateNode& child : parent.children) {
        child.parentTag = parent.tag;
        child.parentScrollsAcross = parent.Flag("across");
        child.mirrored = parent.mirroredInside;
        child.mirroredInside ^= child.mirrored;
        TellChildren(child);
    }
}

} // namespace

std::shared_ptr<const TemplateNode> TemplateNode::Read(std::string_view path) {
    Shelf& shelf = TheShelf();
    if (const auto known = shelf.templates.find(path); known != shelf.templates.end()) return known->second;
    const TemplateNode* file = ReadFile(path, nullptr);
    if (!file) return nullptr;
    auto root = std::make_shared<TemplateNode>(*file);
    const bool isFromOutside = g_overlay && g_overlay->Has(path);
    Expansion expansion{.open = {path}, .roomBytes = isFromOutside ? shelf.roomOfOverlay : LONG_MAX};
    // Nothing surrounds the root, so its own lengths count in its inner unit too: in medium space
    // both units are 1.5.
    Expand(*root, UnitOf(*root, 1), expansion);
    if (isFromOutside) shelf.roomOfOverlay = expansion.roomBytes;
    TellChildren(*root);
    root->path = path;
    return shelf.templates.emplace(path, root).first->second;
}

const TemplateNode* TemplateNode::Of(const Object& object) {
    const Box* box = object.Get<Box>();
    return box ? box->Source.get() : nullptr;
}

std::optional<std::string_view> TemplateNode::Find(std::string_view name) const {
    const auto found = attributes.find(name);
    if (found == attributes.end()) return std::nullopt;
    return found->second;
}

std::optional<float> TemplateNode::Number(std::string_view name) const {
    return ParseNumber<float>(Word(name));
}

std::vector<float> TemplateNode::Numbers(std::string_view name) const {
    std::vector<float> numbers;
    if (!Has(name)) return numbers;
    // An unreadable word counts as 0 rather than being left out, so the numbers after it keep
    // their places.
    for (const std::string& word : Split(Word(name), ' ')) numbers.push_back(ParseNumber<float>(word).value_or(0));
    return numbers;
}

void TemplateNode::Complain(std::string_view what) const {
    // The shelf's set decides what is logged. The listener's list is checked separately, because a
    // complaint may be old to the log and new to this listener.
    const auto [text, isNew] = TheShelf().complaints.insert(fmt::format("{}.xml:{}: {}", file, line, what));
    if (isNew) Log::Error(*text);
    if (g_heard && std::ranges::find(*g_heard, *text) == g_heard->end()) g_heard->push_back(*text);
}

// Listeners nest: an inner one hears instead of the outer until its destructor puts the outer
// back, so they must end in reverse order.
TemplateComplaints::TemplateComplaints() : m_outer(std::exchange(g_heard, &m_all)) {}

TemplateComplaints::~TemplateComplaints() {
    g_heard = m_outer;
}

// The count drops the whole shelf at its next use, even if the same overlay is set again. Null
// leaves the built-in files alone.
void Template::SetOverlay(std::shared_ptr<const Resources> templates) {
    g_overlay = std::move(templates);
    ++g_overlayCount;
}

bool Template::Exists(std::string_view path) {
    return SourceOf(path)->Has(path);
}
