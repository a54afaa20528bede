/*
 * Finds elements by path and judges what a tap on them would reach. Searches by name walk the
 * object tree, while questions of sight and reach use the entries of Stage::LayOut, where a later
 * entry lies above an earlier one. Aim tries points on an element and AimAt judges each; Look,
 * VisibleTexts and the target searches build on that. Entry pointers are compared by position, so
 * both must come from the same vector.
 */
#include "engine/Strings.h"
#include "engine/view/Field.h"
#include "engine/view/Scroll.h"
#include "engine/view/Stage.h"
#include "engine/view/Template.h"
#include "engine/view/TemplateNode.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"

#include <algorithm>
#include <span>

using Stage::Entry;
using Views::Reach;
using Views::Sighting;

namespace {

// Depth first, a parent before its children. The search goes on below a match, so nested matches
// are found too.
template<class F> void Collect(const std::vector<Object*>& objects, F matches, std::vector<Object*>& found) {
    for (Object* object : objects) {
        if (matches(*object)) found.push_back(object);
        Collect(object->Children(), matches, found);
    }
}

// The one made last comes first.
std::vector<Object*> ViewsCalled(std::string_view name) {
    std::vector<Object*> views;
    const auto matches = [name](const Object& object) {
        const std::string_view path = Template::PathOf(object);
        return !path.empty() && (path == name || TemplateNode::LastPart(path) == name);
    };
    Collect(Scene::Roots(), matches, views);
    std::ranges::sort(views, std::greater(), [](Object* view) { return view->GetOrAdd<Box>().Serial(); });
    return views;
}

// Looks at any depth below the parents, not at the parents themselves. If one parent lies inside
// another, an element can come twice; Find takes only one result, so that does no harm.
std::vector<Object*> ElementsCalled(std::string_view name, const std::vector<Object*>& parents) {
    std::vector<Object*> elements;
    const auto matches = [name](const Object& object) {
        const TemplateNode* node = TemplateNode::Of(object);
        return object.Name == name || (node && node->Find("field") == name);
    };
    for (const Object* parent : parents) Collect(parent->Children(), matches, elements);
    return elements;
}

bool LiesIn(const Object& inner, const Object* outer) {
    for (const Object* object = &inner; object; object = object->Parent())
        if (object == outer) return true;
    return false;
}

bool IsVisible(const Entry& entry) {
    const Rect part = entry.VisiblePart();
    return entry.alpha > 0 && part.width > 0 && part.height > 0;
}

// The result points into `entries` and lasts no longer than that vector. Null means not laid out,
// fully transparent or without a visible part.
const Entry* VisibleEntry(const std::vector<Entry>& entries, const Object& element) {
    const auto entry = std::ranges::find(entries, &element, [](const Entry& each) { return &each.Element(); });
    return entry != entries.end() && IsVisible(*entry) ? &*entry : nullptr;
}

// Whether a tap that reaches `hit` does what a player who aims at `aim` means.
bool Answers(const Entry& hit, const Entry& aim) {
    // What takes the pointer itself is answered only by itself.
    if (aim.takesPointer) return &hit == &aim;
    if (!hit.takesPointer || hit.view != aim.view) return false;
    // For a label, the hit may lie beneath it, as a button does under its caption, or inside it,
    // or beside it under the same parent. The view must be the same, so a button of another view
    // behind the label doesn't count.
    return &hit < &aim || LiesIn(hit.Element(), &aim.Element()) || hit.Element().Parent() == aim.Element().Parent();
}

// `aim` must be an element of `entries`, since its address is compared with that of the hit.
// TakesNoClicks stays when nothing stops the pointer there, or when only something lower that
// doesn't answer for `aim` does.
Sighting AimAt(const std::vector<Entry>& entries, const Entry& aim, Vec2 point) {
    Sighting sighting{.element = aim.Element(), .reach = Reach::TakesNoClicks, .point = point};
    const Entry* hit = Stage::HitAt(entries, point).stopping;
    if (hit && Answers(*hit, aim)) {
        const Control* control = hit->Element().Get<Control>();
        const bool listens = hit->hears == Hearing::Hears && (!control || control->Interactable);
        sighting.reach = listens ? Reach::Tappable : Reach::Disabled;
    } else if (hit && hit > &aim && (aim.takesPointer || !LiesIn(hit->Element(), &aim.Element()))) {
        sighting.reach = Reach::Covered;
        sighting.coveredBy = hit->Element();
    }
    return sighting;
}

// At its middle; if that is covered, wherever else it can be reached.
Sighting Aim(const std::vector<Entry>& entries, const Entry& aim) {
    const Rect part = aim.VisiblePart();
    const Sighting middle = AimAt(entries, aim, part.Middle());
    if (middle.reach != Reach::Covered) return middle;
    // Tries a grid of 25 points, the central row and column first. With x = 100 and width = 200, a
    // share of 0.3 gives x = 160. The first point that isn't covered wins, even if the answer
    // there is Disabled.
    for (float down : {0.5f, 0.3f, 0.7f, 0.1f, 0.9f})
        for (float across : {0.5f, 0.3f, 0.7f, 0.1f, 0.9f}) {
            const Sighting other = AimAt(entries, aim, {part.x + across * part.width, part.y + down * part.height});
            if (other.reach != Reach::Covered) return other;
        }
    // Covered everywhere: `coveredBy` then names what lies over the middle.
    return middle;
}

std::string TextOf(const Object& element) {
    // A field answers even when it is empty; its children are not searched then.
    if (const Field* field = element.Get<Field>()) return field->GetText();
    if (const Text* text = Text::Of(element)) return text->PlainText();
    // The first active child with any text wins, depth first. `element` itself may be inactive.
    for (const Object* child : element.Children())
        if (std::string text = child->Active() ? TextOf(*child) : ""; !text.empty()) return text;
    return {};
}

// The topmost that fills the screen and stops the pointer; else the end.
std::vector<Entry>::const_iterator Ground(const std::vector<Entry>& entries) {
    const auto found = std::find_if(entries.rbegin(), entries.rend(), [](const Entry& entry) {
        return entry.StopsPointer() && entry.hears != Hearing::Through && !entry.box->Untouchable &&
               entry.FillsCanvas();
    });
    // base() lies one past the entry found, so it takes a step back: for a match at index 3 it is
    // index 4, and prev gives 3 again.
    return found == entries.rend() ? entries.end() : std::prev(found.base());
}

// That one and all above it.
std::span<const Entry> WithinReach(const std::vector<Entry>& entries) {
    // Without a ground, every entry is within reach.
    const auto ground = Ground(entries);
    return {ground == entries.end() ? entries.begin() : ground, entries.end()};
}

// For a control only `Interactable` counts; `Clickable` decides for elements without one. Aim
// comes last because it can need 26 hit tests, the middle and then the grid.
bool IsTargetIn(const std::vector<Entry>& entries, const Entry& entry) {
    const Control* control = entry.Element().Get<Control>();
    const bool takesTaps = control ? control->Interactable : entry.box->Clickable;
    return takesTaps && entry.hears == Hearing::Hears && IsVisible(entry) &&
           Aim(entries, entry).reach == Reach::Tappable;
}

// Or something around it.
bool IsMarkedFirst(const Object* element) {
    const TemplateNode* node = element ? TemplateNode::Of(*element) : nullptr;
    return element && ((node && node->Flag("first")) || IsMarkedFirst(element->Parent()));
}

} // namespace

Object* Views::Find(std::string_view path) {
    // The whole path is tried first, since a template's path may itself contain slashes. Only then
    // is it split: "Shop/list/price" takes all views called Shop, everything called list in them,
    // and everything called price in those. All matches are kept at each step, so a shown element
    // can win over a hidden one in a newer view.
    std::vector<Object*> found = ViewsCalled(path);
    if (found.empty()) {
        const std::vector<std::string> names = Split(path, '/');
        found = ViewsCalled(names[0]);
        for (size_t i = 1; i < names.size(); ++i) found = ElementsCalled(names[i], found);
    }
    const std::vector<Entry>& entries = Stage::LayOut();
    const auto shown = std::ranges::find_if(found, [&](Object* each) { return VisibleEntry(entries, *each); });
    if (shown != found.end()) return *shown;
    return found.empty() ? nullptr : found.front();
}

Sighting Views::Look(Object& element) {
    const std::vector<Entry>& entries = Stage::LayOut();
    const Entry* entry = VisibleEntry(entries, element);
    // An element out of sight keeps the default Hidden, with no point or size, but its text is
    // still looked up.
    Sighting sighting = entry ? Aim(entries, *entry) : Sighting{element};
    sighting.text = TextOf(element);
    if (entry) sighting.size = {entry->VisiblePart().width, entry->VisiblePart().height};
    return sighting;
}

std::vector<Sighting> Views::VisibleTexts() {
    const std::vector<Entry>& entries = Stage::LayOut();
    std::vector<Sighting> texts;
    // Backwards, because the last entry is the topmost.
    for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
        const Text* label = entry->Element().Get<Text>();
        const Field* field = entry->Element().Get<Field>();
        if (!field && !(label && label->Shown && label->Tint.a > 0)) continue;
        if (entry->hears == Hearing::Through) continue; // it is fading away
        // An empty field counts with its hint, which is what the player reads there.
        std::string text = field && field->GetText().empty() ? field->Hint : TextOf(entry->Element());
        if (text.empty() || !VisibleEntry(entries, entry->Element())) continue;
        texts.push_back(Aim(entries, *entry));
        texts.back().text = std::move(text);
    }
    return texts;
}

std::vector<Views::Target> Views::Targets() {
    const std::vector<Entry>& entries = Stage::LayOut();
    std::vector<Target> targets;
    // Starting at the ground leaves out all that lies beneath a full-screen panel.
    for (const Entry& entry : WithinReach(entries))
        if (IsTargetIn(entries, entry))
            targets.push_back({entry.Element(), entry.view, IsMarkedFirst(&entry.Element()), entry.FillsCanvas()});
    return targets;
}

bool Views::IsTarget(const Object& element) {
    const std::vector<Entry>& entries = Stage::LayOut();
    const Entry* entry = VisibleEntry(entries, element);
    return entry && IsTargetIn(entries, *entry);
}

std::vector<Scroll*> Views::Scrolls() {
    std::vector<std::pair<float, Scroll*>> scrolls; // with their areas
    for (const Entry& entry : WithinReach(Stage::LayOut())) {
        const Rect part = entry.VisiblePart();
        Scroll* scroll = entry.scrolls ? entry.Element().Get<Scroll>() : nullptr;
        if (scroll && part.width * part.height > 0) scrolls.emplace_back(part.width * part.height, scroll);
    }
    // Stable, so windows of equal area keep their drawing order.
    std::ranges::stable_sort(scrolls, std::greater(), &std::pair<float, Scroll*>::first);
    std::vector<Scroll*> sorted;
    for (const auto& [area, scroll] : scrolls) sorted.push_back(scroll);
    return sorted;
}

bool Views::IsWithinReach(const Object& object) {
    const std::vector<Entry>& entries = Stage::LayOut();
    const Box* box = object.GetAbove<Box>(); // of a view that holds it
    // An object without a Box above it belongs to the scene, which is reachable only while no
    // ground exists. An inactive one never is.
    if (!object.ActiveInTree() || !box) return object.ActiveInTree() && Ground(entries) == entries.end();
    return std::ranges::any_of(WithinReach(entries),
                               [box](const Entry& entry) { return entry.box == box && entry.hears == Hearing::Hears; });
}
