/*
 * Flattens the object tree into one list of entries, lowest first, which Draw walks forwards and
 * HitAt backwards. Add works out an element's place, AddAt goes on to the children, and AddBox
 * turns what the parent handed down into the element's own entry. The three LayOut functions clear
 * and refill the one list g_entries, so a result must be used up before the next of them is
 * called.
 */
#include "engine/view/Stage.h"

#include "engine/draw/Canvas.h"
#include "engine/draw/Placement.h"
#include "engine/view/Ring.h"
#include "engine/view/SceneView.h"

#include <algorithm>
#include <span>
#include <tuple>
#include <utility>

using Stage::Entry;

namespace {

std::vector<Entry> g_entries;

Rect WholeCanvas() {
    const Vec2 size = Room::OfCanvas().size;
    return {0, 0, size.x, size.y};
}

// entry: comes as the parent's, and leaves as what the children are handed.
void AddBox(Box& box, Entry& entry, const Spot& onCanvas) {
    // A box with its own order, or the first box on the way down, begins a view: what lies below
    // it inherits the order, the serial and the fresh clip.
    if (box.LiesAt || !entry.box) {
        entry.order = box.LiesAt.value_or(Order::Screen);
        entry.view = box.Serial();
        entry.clip = WholeCanvas();
    } else if (entry.box->Clips && !box.Unclipped) {
        // Reckoned while toCanvas and size are still the parent's; after the lines below, the
        // element would be clipped by itself.
        entry.clip = entry.VisiblePart();
    }
    const Rect bounds = onCanvas.room.Bounds();
    entry.box = &box;
    entry.toCanvas = onCanvas.toParent * Affine::Move({bounds.x, bounds.y});
    entry.size = onCanvas.room.size;
    entry.alpha *= box.Alpha;
    entry.hears = std::max(entry.hears, box.Hears);
    entry.index = int(g_entries.size());

    // The stored copy alone gets the two pointer flags, so children do not inherit them. HandDown
    // changes entry after the copy is taken, so it reaches the children and not the element
    // itself.
    Entry& added = g_entries.emplace_back(entry);
    added.takesPointer = box.Clickable;
    Stage::ForEachComponent<Widget>(box.Owner(), [&](const Widget& widget) {
        added.takesPointer |= widget.TakesPointer();
        added.scrolls |= widget.TakesWheel();
        widget.HandDown(entry.around);
    });
}

void Add(Object& object, const Entry& entry, const Spot& above, float blend);

void AddAt(Object& object, Entry entry, const Spot& onCanvas, float blend) {
    // A place squashed to nothing drops out with all its children. IsUnder needs this too, as such
    // a transform has no inverse.
    if (onCanvas.toParent.Area() == 0) return;
    if (Box* box = object.Get<Box>()) AddBox(*box, entry, onCanvas);
    for (Object* child : object.Children()) Add(*child, entry, onCanvas, blend);
}

// above: the parent's room, and the way from its origin to the canvas.
void Add(Object& object, const Entry& entry, const Spot& above, float blend) {
    if (!object.Active()) return;
    if (const Box* box = object.Get<Box>(); box && box->When && *box->When != entry.around.toggleIsOn) return;
    const Spot own = Spot::Of(object, above.room, blend);
    AddAt(object, entry, {own.room, above.toParent * own.toParent}, blend);
}

// In the order in which a camera draws them.
void AddSceneViews() {
    static std::vector<const SceneView*> views; // kept, so that a frame need not allocate
    const auto rank = [](const SceneView* view) {
        // Equal sorting orders go by z, the larger first: z 5 and 2 rank as -5 and -2. upper_bound
        // keeps equals in the order they came.
        return std::pair(view->SortingOrder, -WorldPosition(view->Owner()).z);
    };
    views.clear();
    SceneView::ForEachActive([&](const SceneView& view) {
        if (view.IsInScene()) views.insert(std::ranges::upper_bound(views, rank(&view), {}, rank), &view);
    });
    for (const SceneView* view : views) AddAt(view->Owner(), {}, view->OnCanvas(), 1);
}

void AddScreen(float blend) {
    const size_t before = g_entries.size();
    const Spot canvas{Room::OfCanvas(), Affine::Move(WholeCanvas().Middle())};
    for (Object* root : Scene::Roots())
        if (root->Name == Stage::RootName || root->Get<Box>()) Add(*root, {}, canvas, blend);
    // Just what this call added is sorted, so the scene's views stay below. No two entries share
    // an index, so an unstable sort still keeps the tree's order within a view.
    const std::span added = std::span(g_entries).subspan(before);
    const auto rank = [](const Entry& entry) { return std::tuple(entry.order, entry.view, entry.index); };
    if (!std::ranges::is_sorted(added, {}, rank)) std::ranges::sort(added, {}, rank);
}

// In canvas units: outlines, plates, knobs and overlong texts reach beyond their box.
constexpr float Overhang = 200;

void DrawEntry(Canvas& canvas, const Entry& entry, Widget& widget, float blend) {
    Canvas::Scope scope(canvas);
    // The clip is in canvas units, so it goes before the transform.
    canvas.Clip(entry.clip);
    canvas.Transform(entry.toCanvas);
    // The overhang counts on both sides: a width of 100 is tested from -200 to 300.
    if (!canvas.Shows({-Overhang, -Overhang, entry.size.x + 2 * Overhang, entry.size.y + 2 * Overhang})) return;
    canvas.Tint(Palette::White.WithAlpha(entry.alpha));
    widget.Draw(canvas, entry.size, entry.around.state, blend);
}

} // namespace

bool Entry::FillsCanvas() const {
    const Rect part = VisiblePart(), canvas = WholeCanvas();
    return part.width >= canvas.width - 1 && part.height >= canvas.height - 1;
}

bool Entry::IsUnder(Vec2 point) const {
    return hears != Hearing::Through && !box->Untouchable && clip.Contains(point) &&
           Rect{0, 0, size.x, size.y}.Contains(toCanvas.Inverse()(point));
}

const std::vector<Entry>& Stage::LayOut() {
    g_entries.clear();
    AddSceneViews();
    AddScreen(1);
    return g_entries;
}

const std::vector<Entry>& Stage::LayOutScreen(float blend) {
    g_entries.clear();
    AddScreen(blend);
    return g_entries;
}

const std::vector<Entry>& Stage::LayOutView(Object& root, const Spot& onCanvas, float blend) {
    g_entries.clear();
    // AddAt, not Add: the caller gives the place, and the root's active flag and When are not
    // asked. Nothing is sorted here.
    AddAt(root, {}, onCanvas, blend);
    return g_entries;
}

void Stage::Draw(const std::vector<Entry>& entries, Canvas& canvas, float blend) {
    const Entry* ringed = Ring::Find(entries);
    for (const Entry& entry : entries) {
        ForEachComponent<Widget>(entry.Element(), [&](Widget& widget) {
            if (widget.Shown && entry.alpha > 0) DrawEntry(canvas, entry, widget, blend);
        });
        const bool endsView = &entry == &entries.back() || (&entry + 1)->view != entry.view;
        // Lies over the run of entries that share its view and under what follows; the exchange
        // lets it be drawn once.
        if (ringed && endsView && entry.view == ringed->view) Ring::Draw(*std::exchange(ringed, nullptr), canvas);
    }
}

// Where a scrolling window that does not stop the pointer lies over a button, topmost is the
// window and stopping the button. Both are null where nothing is hit.
Stage::Hit Stage::HitAt(const std::vector<Entry>& entries, Vec2 point) {
    Hit hit;
    for (auto entry = entries.rbegin(); entry != entries.rend() && !hit.stopping; ++entry) {
        if (!(entry->StopsPointer() || entry->scrolls) || !entry->IsUnder(point)) continue;
        if (!hit.topmost) hit.topmost = &*entry;
        if (entry->StopsPointer()) hit.stopping = &*entry;
    }
    return hit;
}
