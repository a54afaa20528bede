#pragma once
#include "core/Singleton.h"
#include "engine/CallbackPair.h"
#include "engine/Describe.h"
#include "engine/Handler.h"
#include "engine/Object.h"

#include <unordered_map>

using OnClickDelegate = Handler<Ref<Object>>;
using OnPressDelegate = Handler<Ref<Object>, bool>;  // pressed, or let go
using OnToggleDelegate = Handler<Ref<Object>, bool>; // on
using OnDraggingDelegate = Handler<Ref<Object>, Vec3>;

class Camera;

// The hub through which every screen hears the pointer and the back key: from buttons and toggles, and from objects
// of the scene that have a hit area.
// An object has one native and one script handler of each kind, called in that order; a later one replaces the
// earlier. Handlers go with their object and with their owner, so nobody needs to remove them.
// Who reads the pointer himself asks Views::HasPointer whether it is over the interface.
class InputManager : public Singleton<InputManager>, public Mortal {
public:
    InputManager();

    // Forgets every handler.
    void Initialize();
    // The same, but zoom listeners and the back key's handlers stay.
    void UnInitialize();
    // Each frame, late: keys and gamepad (KeyController), the back key of the pointer, then the pointer on the scene.
    void Update();

    void AddOnClickEvent(Ref<Object> go, OnClickDelegate handler);
    void RemoveClickEvent(Ref<Object> go);
    bool HearsClicksOn(Ref<Object> go) const;
    bool HearsClicksItself(Ref<Object> go) const; // and not only a script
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

    // Of a button or toggle; not of what is clicked in the scene.
    static void PlayClickSound();
    // In place of that sound: the press was heard, and does nothing.
    static void PlayRefusalSound();

    void OnClick(Ref<Object> go);
    void OnPress(Ref<Object> go, bool state);
    void OnToggle(Ref<Object> go, bool state);
    void OnEscapeEvent();

    // Switches the pointer on the scene; views and the back key are not affected.
    void SetEnable(bool enable);
    // Ends the press or drag that is under way, without a click.
    void ResetInput();
    // Begins to drag the object with the press that is under way.
    void SetDragBegin(Ref<Object> go);
    // The present press has become a drag or a pan.
    bool IsMouseMove() const { return m_isMouseMove; }

    void SetSceneCamera(Ref<Camera> camera) { m_cameraScene = camera; }
    Ref<Camera> SceneCamera() const { return m_cameraScene; }
    // Tried before the scene's camera when looking for what was hit.
    void SetCameraUI(Ref<Camera> camera) { m_cameraUI = camera; }

private:
    struct Handlers {
        CallbackPair<Ref<Object>> click, dragBegin, dragEnd;
        CallbackPair<Ref<Object>, bool> press, toggle;
        CallbackPair<Ref<Object>, Vec3> dragging;
    };
    struct BackEntry {
        Callback handler;
        Ref<Object> view;
    };

    Handlers& Register(Ref<Object> go);
    // Empty ones for an object that is gone or has none.
    const Handlers& HandlersOf(Ref<Object> go) const;

    void StepPointer();
    void StepPinch();
    void BeginPress();
    void FollowPress();
    void BeginMove();
    void EndPress();
    void LetGo();
    Ref<Object> HitAt(Vec2 canvasPoint) const;
    Vec3 ScenePosition() const;

    long m_refusedInStep = -1;
    std::unordered_map<Ref<Object>, Handlers> m_handlers;
    size_t m_sweepAtCount = 0;
    std::vector<OnClickDelegate> m_listOnMouseHitObject;
    std::vector<Handler<Vec3>> m_listOnMouseMove;
    std::vector<Handler<float>> m_listOnMouseZoom;
    std::vector<BackEntry> m_listOnEscapeCallback;

    bool m_enable = true;
    Ref<Camera> m_cameraScene, m_cameraUI;
    bool m_isMouseDown = false, m_isMouseMove = false;
    bool m_beganOnView = false;   // such a press may drag its element, but never pans or clicks the scene
    bool m_isCancelInput = false; // a press that begins in the next step is ignored
    Ref<Object> m_objPress, m_objDragging;
    Vec3 m_posBackup;               // the pointer's place in the scene a step ago
    float m_multiTouchDistance = 0; // between two fingers a step ago, in viewport units
};
DESCRIBE(InputManager, Instance, Initialize, UnInitialize, Update, AddOnClickEvent, RemoveClickEvent, AddOnPressEvent,
         RemoveOnPressEvent, AddOnToggleEvent, RemoveOnToggleEvent, AddOnDragEvent, RemoveOnDragEvent,
         AddOnMouseHitObjectEvent, RemoveOnMouseHitObjectEvent, AddOnMouseMoveEvent, RemoveOnMouseMoveEvent,
         AddOnMouseZoomEvent, RemoveOnMouseZoomEvent, PushOnEscapeEvent, PopOnEscapeEvent, OnClick, OnPress, OnToggle,
         OnEscapeEvent, SetEnable, ResetInput, SetDragBegin, IsMouseMove, SetSceneCamera, SetCameraUI)
