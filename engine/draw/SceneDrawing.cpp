/*
 * Draws the scene once for each active camera onto one canvas, cameras of lower order first. For
 * each, the visible drawables are gathered with their placements, sorted and drawn; unless
 * overridden, DrawThrough lays the canvas on the object's plane and calls Draw.
 */
#include "engine/draw/SceneDrawing.h"

#include "engine/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"

#include <algorithm>
#include <tuple>

namespace {

struct Seen {
    SceneDrawable* drawable;
    Placement place;
    size_t age;

    // The age makes each rank unique, so the unstable sort cannot swap equals from frame to frame.
    auto Rank() const { return std::tuple(drawable->SortingOrder, -place.origin.z, age); }
};

void DrawThrough(const Camera& camera, Canvas& canvas, float blend) {
    static std::vector<Seen> seen; // kept, so that a frame need not allocate
    seen.clear();
    SceneDrawable::ForEachActive([&](SceneDrawable& drawable) {
        if (!drawable.IsSeenBy(camera)) return;
        const Placement place = Placement::Of(drawable.Owner(), blend);
        // A depth that is no number would break the ordering that the sort relies on.
        if (std::isfinite(place.origin.z)) seen.push_back({&drawable, place, seen.size()});
    });
    std::ranges::sort(seen, {}, &Seen::Rank);

    const Projection projection = camera.Project(blend);
    for (const Seen& one : seen) {
        const Canvas::Scope scope(canvas);
        canvas.Glide();
        Guarded(one.drawable->Owner().Name, [&] { one.drawable->DrawThrough(projection, one.place, canvas, blend); });
    }
}

} // namespace

bool SceneDrawable::IsSeenBy(const Camera& camera) const {
    return Enabled && camera.Layers >> (Owner().Layer & 31) & 1;
}

void SceneDrawable::DrawThrough(const Projection& camera, const Placement& place, Canvas& canvas, float blend) {
    const auto plane = camera.PlaneToCanvas(place);
    if (!plane) return;
    canvas.Transform(*plane);
    Draw(canvas, blend);
}

void DrawScene(Canvas& canvas, float blend) {
    static std::vector<const Camera*> cameras;
    cameras.clear();
    Camera::ForEachActive([](const Camera& camera) {
        // Cameras of equal order keep the order in which they are visited.
        cameras.insert(std::ranges::upper_bound(cameras, camera.Order, {}, &Camera::Order), &camera);
    });
    for (const Camera* camera : cameras) DrawThrough(*camera, canvas, blend);
}
