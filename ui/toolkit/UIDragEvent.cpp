/*
 * Turns drags on the canvas into movements in the scene for its listeners.
 */
#include "ui/toolkit/UIDragEvent.h"

#include "engine/draw/Camera.h"
#include "ui/toolkit/InputManager.h"

#include <utility>

namespace {

// Without a camera each point is the origin, so onDrag stays silent.
Vec3 InScene(Vec2 canvasPoint) {
    const Ref<Camera> camera = InputManager::Instance().SceneCamera();
    return camera ? camera->CanvasToWorld(canvasPoint) : Vec3{};
}

} // namespace

void UIDragEvent::DragBegan(const PointerEvent& event) {
    m_mousePoint = InScene(event.point);
    onBeginDrag(Owner());
}

void UIDragEvent::Dragged(const PointerEvent& event) {
    // The exchange stores the new point even when nothing is reported.
    const Vec3 point = InScene(event.point), way = point - std::exchange(m_mousePoint, point);
    if (way != Vec3{}) onDrag(Owner(), way);
}
