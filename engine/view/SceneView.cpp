/*
 * Puts a view that stands in the scene on the canvas by projecting its object's plane through a
 * camera. SpotThrough works out that way for one camera: OnCanvas asks it for the last camera that
 * sees the view, DrawThrough for the one that is drawing.
 */
#include "engine/view/SceneView.h"

#include "engine/draw/Camera.h"
#include "engine/view/Stage.h"

namespace {

const Affine Unseen = Affine::Scale({0, 0});

} // namespace

bool SceneView::IsInScene() const {
    const Object* top = Owner().Parent();
    if (!top || top->GetAbove<Box>() || !Owner().Get<Box>()) return false;
    while (top->Parent()) top = top->Parent();
    return top->Name != ::Stage::RootName;
}

Spot SceneView::OnCanvas() const {
    const Camera* last = nullptr;
    Camera::ForEachActive([&](const Camera& camera) {
        // Of cameras with equal Order, the one visited later wins.
        if (IsSeenBy(camera) && (!last || camera.Order >= last->Order)) last = &camera;
    });
    return last ? SpotThrough(last->Project(), Placement::Of(Owner())) : Spot{Room::Inside(&Owner()), Unseen};
}

Spot SceneView::SpotThrough(const Projection& camera, const Placement& place) const {
    const Room room = Room::Inside(&Owner());
    const float scale = 1 / room.unit.value_or(1);
    // A plane the camera cannot project gets zero scale, thus no area.
    return {room, camera.PlaneToCanvas(place).value_or(Unseen) * Affine::Scale({scale, scale})};
}

void SceneView::DrawThrough(const Projection& camera, const Placement& place, Canvas& canvas, float blend) {
    if (IsInScene()) ::Stage::Draw(::Stage::LayOutView(Owner(), SpotThrough(camera, place), blend), canvas, blend);
}
