#pragma once
#include "core/Singleton.h"
#include "engine/Describe.h"
#include "engine/Handler.h"
#include "engine/Object.h"

using OnClickDelegate = Handler<Ref<Object>>;
using OnPressDelegate = Handler<Ref<Object>, bool>;  // pressed, or let go
using OnToggleDelegate = Handler<Ref<Object>, bool>; // on
using OnDraggingDelegate = Handler<Ref<Object>, Vec3>;

class Camera;

// The hub through which every screen hears the pointer and the back key: from buttons and toggles, and from objects
// of the scene that have a hit area.
// An object has one native and one script handler of each kind, called in that order; a later one replaces the
// earlier. Handlers go with their object and with their owner, so nobody needs to remove them.
class InputManager : public Singleton<InputManager> {
public:
    // Forgets every handler.
    void Initialize();
    // Each frame, late: the back key, then the pointer on the scene.
    void Update();

    void AddOnClickEvent(Ref<Object> go, OnClickDelegate handler);
    void RemoveClickEvent(Ref<Object> go);
    void AddOnPressEvent(Ref<Object> go, OnPressDelegate handler);
    void RemoveOnPressEvent(Ref<Object> go);
    void AddOnToggleEvent(Ref<Object> go, OnToggleDelegate handler);
    void RemoveOnToggleEvent(Ref<Object> go);
    void AddOnDragEvent(Ref<Object> go, OnClickDelegate begin, OnDraggingDelegate dragging, OnClickDelegate end);
    void RemoveOnDragEvent(Ref<Object> go);

    // Whatever object of the scene is clicked.
    void AddOnMouseHitObjectEvent(OnClickDelegate listener);
    void RemoveOnMouseHitObjectEvent(OnClickDelegate listener);
    // A pan: the pointer's last place in the scene minus its present one.
    void AddOnMouseMoveEvent(Handler<Vec3> listener);
    void RemoveOnMouseMoveEvent(Handler<Vec3> listener);
    // Wheel or pinch; above 0 asks for a wider view.
    void AddOnMouseZoomEvent(Handler<float> listener);
    void RemoveOnMouseZoomEvent(Handler<float> listener);

    // Escape, the right button or a second finger runs the handler pushed last, which stays until it is popped.
    // One that names its view is passed over while that is hidden, and comes before those of views that it covers.
    void PushOnEscapeEvent(Callback handler, Ref<Object> view = {});
    void PopOnEscapeEvent(Callback handler);

    void OnClick(Ref<Object> go);
    void OnPress(Ref<Object> go, bool state);
    void OnToggle(Ref<Object> go, bool state);
    void OnEscapeEvent();

    // Switches the pointer on the scene; views and the back key are not affected.
    void SetEnable(bool enable);
    // Ends the press or drag that is under way, without a click.
    void ResetInput();
    void SetSceneCamera(Ref<Camera> camera);
};
