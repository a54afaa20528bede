/*
 * Turns clicks, presses and toggles of views, and the pointer's doings on the scene, into calls to
 * the handlers registered per object or in listener lists. Views report through the callbacks
 * given to Views::Listen; for the scene, Update runs StepPointer, which takes a press through
 * BeginPress, FollowPress and EndPress. Both ways meet in OnPress and OnClick and share m_objPress
 * and m_objDragging. LetGo is the common end of a press, and runs in each update that finds the
 * left button up, so it must do no harm when nothing is under way.
 */
#include "ui/toolkit/InputManager.h"

#include "core/SoundController.h"
#include "engine/Untrusted.h"
#include "engine/draw/Camera.h"
#include "engine/draw/HitArea.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/view/Control.h"
#include "engine/view/Views.h"
#include "ui/toolkit/Closing.h"
#include "ui/toolkit/KeyController.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float LongestClickPixels = 5;
constexpr float ZoomPerViewport = 4; // for fingers that close by the whole screen
constexpr float ZoomPerNotch = 0.3f;

bool IsPresent(Ref<Object> go, const std::string& function) {
    if (!go) Log::Error("Function:" + function + ", go == null");
    return bool(go);
}

// A face or an icon takes clicks too, once somebody waits for them.
void LetElementTakeClicks(Object& element) {
    if (Box* box = element.Get<Box>(); box && !element.Get<Control>()) box->Clickable = true;
}

// Sweeps out listeners that have gone, then adds the new one unless it is empty or already listed,
// so adding twice still brings one call.
template<class H> void AddListener(std::vector<H>& listeners, H listener) {
    std::erase_if(listeners, [](const H& listed) { return !listed; });
    if (listener && std::ranges::find(listeners, listener) == listeners.end()) listeners.push_back(std::move(listener));
}

// Walks a copy, because listeners come and go on the way; one that has gone hears no more.
template<class H, class Arg> void Tell(const std::vector<H>& listeners, Arg arg) {
    const std::vector<H> before = listeners;
    // Native listeners hear it first, then scripts. The count looks in the live list, so one
    // removed by an earlier listener is skipped, and one added on the way waits for the next call.
    for (bool scripts : {false, true})
        for (const H& listener : before)
            if (listener.IsScript() == scripts && std::ranges::count(listeners, listener)) listener(arg);
}

bool SecondFingerLanded() {
    const auto& touches = Input::Touches();
    return touches.size() >= 2 && (touches[0].press.wentDown || touches[1].press.wentDown);
}

// Measured in screen pixels, whatever the canvas scale: at 2 pixels a unit, 2 units make 4 and are
// still a click, 3 make 6 and are not.
bool PressHasTravelled() {
    return (Input::Pointer() - Input::PressedAt()).Length() * Window::PixelsPerUnit() > LongestClickPixels;
}

// No view, or one without a box, counts as Order::Screen, and nothing ranks lower.
Order OrderOf(Ref<Object> view) {
    const Box* box = view ? view->Get<Box>() : nullptr;
    return box ? std::max(box->DrawnAt(), Order::Screen) : Order::Screen;
}

} // namespace

InputManager::InputManager() {
    // The handler runs before the sound, so that it can call PlayRefusalSound and silence the
    // click sound for this step.
    const auto clicked = [this](Ref<Object> go) {
        OnClick(go);
        PlayClickSound();
    };
    const auto toggled = [this](Ref<Object> go, bool on, bool byPlayer) {
        OnToggle(go, on);
        if (byPlayer) PlayClickSound();
    };
    Views::Listen({{this, clicked}, {this, &InputManager::OnPress}, {this, toggled}});
}

void InputManager::PlayClickSound() {
    if (Instance().m_refusedInStep != Time::StepCount()) SoundController::Instance().PlaySound("ACCEPT");
}

void InputManager::PlayRefusalSound() {
    Instance().m_refusedInStep = Time::StepCount();
    SoundController::Instance().PlaySound("CANCEL");
}

void InputManager::Initialize() {
    UnInitialize();
    m_listOnMouseZoom.clear();
    m_listOnEscapeCallback.clear();
}

void InputManager::UnInitialize() {
    m_objPress = m_objDragging = nullptr;
    m_handlers.clear();
    m_listOnMouseHitObject.clear();
    m_listOnMouseMove.clear();
}

// Dead objects are swept out whenever the map has doubled.
InputManager::Handlers& InputManager::Register(Ref<Object> go) {
    // The limit starts at 0, so the first call sets it to 1. If a sweep leaves 10 entries, the
    // next comes at 21, which keeps its cost small per registration.
    if (m_handlers.size() >= m_sweepAtCount) {
        std::erase_if(m_handlers, [](const auto& entry) { return !entry.first; });
        m_sweepAtCount = 2 * m_handlers.size() + 1;
    }
    return m_handlers[go];
}

const InputManager::Handlers& InputManager::HandlersOf(Ref<Object> go) const {
    static const Handlers none;
    const auto found = m_handlers.find(go);
    // An entry may outlive its object until the next sweep, hence the test of go as well.
    return go && found != m_handlers.end() ? found->second : none;
}

void InputManager::AddOnClickEvent(Ref<Object> go, OnClickDelegate handler) {
    if (!IsPresent(go, "AddOnClickEvent")) return;
    LetElementTakeClicks(*go);
    Register(go).click.Set(std::move(handler));
}

void InputManager::AddOnPressEvent(Ref<Object> go, OnPressDelegate handler) {
    if (!IsPresent(go, "AddOnPressEvent")) return;
    LetElementTakeClicks(*go);
    Register(go).press.Set(std::move(handler));
}

void InputManager::AddOnToggleEvent(Ref<Object> go, OnToggleDelegate handler) {
    if (IsPresent(go, "AddOnToggleEvent")) Register(go).toggle.Set(std::move(handler));
}

void InputManager::AddOnDragEvent(Ref<Object> go, OnClickDelegate begin, OnDraggingDelegate dragging,
                                  OnClickDelegate end) {
    if (!go) return;
    LetElementTakeClicks(*go);
    Handlers& handlers = Register(go);
    handlers.dragBegin.Set(std::move(begin));
    handlers.dragging.Set(std::move(dragging));
    handlers.dragEnd.Set(std::move(end));
}

void InputManager::RemoveClickEvent(Ref<Object> go) {
    Register(go).click = {};
}

void InputManager::RemoveOnPressEvent(Ref<Object> go) {
    Register(go).press = {};
}

void InputManager::RemoveOnToggleEvent(Ref<Object> go) {
    Register(go).toggle = {};
}

void InputManager::RemoveOnDragEvent(Ref<Object> go) {
    Register(go).dragBegin = {};
    Register(go).dragging = {};
    Register(go).dragEnd = {};
}

void InputManager::AddOnMouseHitObjectEvent(OnClickDelegate listener) {
    AddListener(m_listOnMouseHitObject, std::move(listener));
}

void InputManager::RemoveOnMouseHitObjectEvent(OnClickDelegate listener) {
    std::erase(m_listOnMouseHitObject, listener);
}

void InputManager::AddOnMouseMoveEvent(Handler<Vec3> listener) {
    AddListener(m_listOnMouseMove, std::move(listener));
}

void InputManager::RemoveOnMouseMoveEvent(Handler<Vec3> listener) {
    std::erase(m_listOnMouseMove, listener);
}

void InputManager::AddOnMouseZoomEvent(Handler<float> listener) {
    AddListener(m_listOnMouseZoom, std::move(listener));
}

void InputManager::RemoveOnMouseZoomEvent(Handler<float> listener) {
    std::erase(m_listOnMouseZoom, listener);
}

void InputManager::PushOnEscapeEvent(Callback handler, Ref<Object> view) {
    auto& stack = m_listOnEscapeCallback;
    // An Id without an object means that the view was named and has died; an entry that never
    // named one stays.
    std::erase_if(stack, [](const BackEntry& entry) { return !entry.handler || (entry.view.Id() && !entry.view); });
    // A handler pushed again keeps its old place and its old view. To bring it to the top, pop it
    // first.
    if (std::ranges::find(stack, handler, &BackEntry::handler) == stack.end())
        stack.push_back({std::move(handler), view});
}

void InputManager::PopOnEscapeEvent(Callback handler) {
    std::erase_if(m_listOnEscapeCallback, [&](const BackEntry& entry) { return entry.handler == handler; });
}

void InputManager::OnEscapeEvent() {
    const BackEntry* top = nullptr;
    for (const BackEntry& entry : m_listOnEscapeCallback) {
        const bool isShown = !entry.view.Id() || (entry.view && entry.view->ActiveInTree());
        // Among equal orders the later push wins: with orders 3, 5, 5 the third entry is taken.
        if (entry.handler && isShown && (!top || OrderOf(entry.view) >= OrderOf(top->view))) top = &entry;
    }
    // When the top entry is covered or kept from the caller, nothing runs at all; the key does not
    // fall through to the entry below.
    if (top && !Closing::Covers(top->view) && !Untrusted::IsKeptFrom(top->view.Get())) top->handler();
}

// What a button needs may be missing while it is disabled, so a script does not get further with it than the player.
void InputManager::OnClick(Ref<Object> go) {
    const Control* control = go ? go->Get<Control>() : nullptr;
    if (Untrusted::IsRunning() && control && !control->Interactable)
        throw std::runtime_error("\"" + go->Name + "\" is disabled");
    HandlersOf(go).click(go);
}

bool InputManager::HearsClicksOn(Ref<Object> go) const {
    return bool(HandlersOf(go).click);
}

bool InputManager::HearsClicksItself(Ref<Object> go) const {
    return HandlersOf(go).click.HasNative();
}

void InputManager::OnToggle(Ref<Object> go, bool state) {
    HandlersOf(go).toggle(go, state);
}

void InputManager::OnPress(Ref<Object> go, bool state) {
    if (!state) {
        // A release goes to the object that took the press, whatever go says. The field is emptied
        // first, so a handler that ends the press again does not cause a second release.
        const Ref<Object> pressed = std::exchange(m_objPress, nullptr);
        return HandlersOf(pressed).press(pressed, false);
    }
    if (m_objPress) return;
    m_objPress = go;
    // Set before the press handler runs, and for a view's element before BeginPress, which reads
    // it to decide whether to follow the press.
    if (!m_objDragging && HandlersOf(go).dragging) m_objDragging = go;
    HandlersOf(go).press(go, true);
}

void InputManager::SetEnable(bool enable) {
    m_enable = enable;
    ResetInput();
}

void InputManager::ResetInput() {
    // Must come before LetGo, which clears m_isMouseDown. A press already followed needs no
    // cancelling, since holding on does not begin a new one.
    m_isCancelInput = !m_isMouseDown;
    LetGo();
}

// Skips the distance that FollowPress waits for, so dragBegin is called at once. Without a scene
// camera, a held button and a dragBegin handler it does nothing.
void InputManager::SetDragBegin(Ref<Object> go) {
    if (!m_cameraScene || !Input::Of(MouseButton::Left).held || !HandlersOf(go).dragBegin) return;
    m_isMouseDown = true;
    m_objDragging = go;
    BeginMove();
}

void InputManager::Update() {
    KeyController::Instance().Update();
    if (Input::Of(MouseButton::Right).wentDown || SecondFingerLanded()) OnEscapeEvent();
    if (m_enable && m_cameraScene) StepPointer();
    // Also ends presses that StepPointer does not follow: those on plain buttons, and those made
    // while the scene is switched off. It must come after StepPointer, because LetGo wipes what
    // EndPress needs to tell a click.
    if (!Input::Of(MouseButton::Left).held) LetGo();
}

void InputManager::StepPointer() {
    if (Input::Touches().size() == 2) return StepPinch();
    if (Input::Touches().size() > 2) return;
    if (const float notches = Input::Wheel().y; notches && !Views::ScreenCovers(Input::Pointer()))
        Tell(m_listOnMouseZoom, -notches * ZoomPerNotch);

    const Press button = Input::Of(MouseButton::Left);
    // The flag is read and cleared first, so it lasts one step whether or not a press begins in
    // it.
    if (!std::exchange(m_isCancelInput, false) && button.wentDown && !m_isMouseDown) BeginPress();
    if (m_isMouseDown) FollowPress();
    // Press and release may fall into one step, and then all three stages run here. A button that
    // is down again already does not end the press.
    if (m_isMouseDown && button.wentUp && !button.held) EndPress();
}

void InputManager::StepPinch() {
    const auto& touches = Input::Touches();
    const float distance =
        (Camera::CanvasToViewport(touches[0].position) - Camera::CanvasToViewport(touches[1].position)).Length();
    const float before = std::exchange(m_multiTouchDistance, distance);
    // The stored distance belongs to an earlier pinch when a finger has just landed, so this step
    // only records the new one and drops the first finger's press without a click. Later, closing
    // from 0.5 to 0.4 sends 0.4, a wider view.
    if (SecondFingerLanded()) return LetGo();
    if (!Views::HasPointer()) Tell(m_listOnMouseZoom, (before - distance) * ZoomPerViewport);
}

// An element's press has already come through OnPress.
void InputManager::BeginPress() {
    m_beganOnView = Views::HasPointer();
    // A press on a view is followed only if its element can be dragged; one on the scene always
    // is, as it may become a pan or a click.
    m_isMouseDown = !m_beganOnView || m_objDragging;
    if (!m_beganOnView) OnPress(HitAt(Input::PressedAt()), true);
}

void InputManager::FollowPress() {
    if (!m_isMouseMove) {
        if (PressHasTravelled()) BeginMove();
        return;
    }
    const Vec3 moved = ScenePosition() - m_posBackup;
    // Asks for the Id and not the object: if the dragged object dies on the way, the drag goes
    // quiet instead of turning into a pan.
    if (m_objDragging.Id())
        HandlersOf(m_objDragging).dragging(m_objDragging, moved);
    else
        Tell(m_listOnMouseMove, moved * -1);
    m_posBackup = ScenePosition(); // anew: a pan has moved the camera
}

void InputManager::BeginMove() {
    m_isMouseMove = true;
    m_posBackup = ScenePosition();
    HandlersOf(m_objDragging).dragBegin(m_objDragging);
}

void InputManager::EndPress() {
    // Taken before LetGo clears m_isMouseMove. Letting go first means that the press handler hears
    // the release before the click handler runs.
    const bool isClick = !m_isMouseMove && !m_beganOnView;
    LetGo();
    const Ref<Object> hit = isClick ? HitAt(Input::Pointer()) : nullptr;
    if (!hit) return;
    OnClick(hit);
    Tell(m_listOnMouseHitObject, hit);
}

// All state is cleared before any handler is called, so a handler may start something new or let
// go again. The release comes before dragEnd, which is called only if the press had begun to move.
void InputManager::LetGo() {
    m_isMouseDown = false;
    const bool wasMoving = std::exchange(m_isMouseMove, false);
    const Ref<Object> dragged = std::exchange(m_objDragging, nullptr);
    OnPress({}, false);
    if (wasMoving) HandlersOf(dragged).dragEnd(dragged);
}

Ref<Object> InputManager::HitAt(Vec2 canvasPoint) const {
    for (Ref<Camera> camera : {m_cameraUI, m_cameraScene})
        if (const HitArea* area = camera ? HitArea::At(camera->CanvasToWorld(canvasPoint).XY()) : nullptr)
            return area->Owner();
    return {};
}

// A camera that looks down at the ground points at that; the map's camera does not.
Vec3 InputManager::ScenePosition() const {
    // Needs m_cameraScene; StepPointer and SetDragBegin run only when it is set.
    const Vec2 pointer = Input::Pointer();
    return m_cameraScene->CanvasToGround(pointer).value_or(m_cameraScene->CanvasToWorld(pointer));
}
