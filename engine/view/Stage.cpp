#include "engine/view/Stage.h"

#include <algorithm>
#include <tuple>

using Stage::Entry;

namespace {

std::vector<Entry> g_entries;

Rect WholeCanvas() {
    const Vec2 size = Room::OfCanvas().size;
    return {0, 0, size.x, size.y};
}

// entry: comes as the parent's, and leaves as what the children are handed.
void AddBox(Box& box, Entry& entry, const Spot& onCanvas) {
    if (box.LiesAt || !entry.box) {
        entry.order = box.LiesAt.value_or(Order::Screen);
        entry.view = box.Serial();
        entry.clip = WholeCanvas();
    } else if (entry.box->Clips && !box.Unclipped) {
        entry.clip = entry.VisiblePart();
    }
    const Rect bounds = onCanvas.room.Bounds();
    entry.box = &box;
    entry.toCanvas = onCanvas.toParent * Affine::Move({bounds.x, bounds.y});
    entry.size = onCanvas.room.size;
    entry.alpha *= box.Alpha;
    entry.hears = std::max(entry.hears, box.Hears);
    entry.index = int(g_entries.size());

    Entry& added = g_entries.emplace_back(entry);
    added.takesPointer = box.Clickable;
    Stage::ForEachComponent<Widget>(box.Owner(), [&](const Widget& widget) {
        added.takesPointer |= widget.TakesPointer();
        added.scrolls |= widget.TakesWheel();
        widget.HandDown(entry.around);
    });
}

// above: the parent's room, and the way from its origin to the canvas.
void Add(Object& object, Entry entry, const Spot& above, float blend) {
    if (!object.Active()) return;
    Box* box = object.Get<Box>();
    if (box && box->When && *box->When != entry.around.toggleIsOn) return;
    const Spot own = Spot::Of(object, above.room, blend), onCanvas{own.room, above.toParent * own.toParent};
    if (onCanvas.toParent.Area() == 0) return;
    if (box) AddBox(*box, entry, onCanvas);
    for (Object* child : object.Children()) Add(*child, entry, onCanvas, blend);
}

} // namespace

bool Entry::IsUnder(Vec2 point) const {
    return hears != Hearing::Through && !box->Untouchable && clip.Contains(point) &&
           Rect{0, 0, size.x, size.y}.Contains(toCanvas.Inverse()(point));
}

const std::vector<Entry>& Stage::LayOut(float blend) {
    g_entries.clear();
    const Spot canvas{Room::OfCanvas(), Affine::Move(WholeCanvas().Middle())};
    for (Object* root : Scene::Roots())
        if (root->Name == RootName || root->Get<Box>()) Add(*root, {}, canvas, blend);
    const auto rank = [](const Entry& entry) { return std::tuple(entry.order, entry.view, entry.index); };
    if (!std::ranges::is_sorted(g_entries, {}, rank)) std::ranges::sort(g_entries, {}, rank);
    return g_entries;
}

Stage::Hit Stage::HitAt(const std::vector<Entry>& entries, Vec2 point) {
    Hit hit;
    for (auto entry = entries.rbegin(); entry != entries.rend() && !hit.stopping; ++entry) {
        if (!(entry->StopsPointer() || entry->scrolls) || !entry->IsUnder(point)) continue;
        if (!hit.topmost) hit.topmost = &*entry;
        if (entry->StopsPointer()) hit.stopping = &*entry;
    }
    return hit;
}
