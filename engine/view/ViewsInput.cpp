#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/input/Input.h"
#include "engine/view/Button.h"
#include "engine/view/Field.h"
#include "engine/view/Ring.h"
#include "engine/view/Scroll.h"
#include "engine/view/Stage.h"
#include "engine/view/Views.h"

#include <utility>

namespace {

constexpr float DragThreshold = 10; // canvas units; a hand that clicks in passing slips a little

Views::Listener g_listener;

// The life of the pointer, from step to step.
struct {
    Ref<Object> hovered;
    Ref<Object> pressed;  // gets the click if the press ends on it
    Ref<Object> reported; // the listener has heard that it went down
    Ref<Object> grabbed;  // where the search for a taker of drags begins
    Ref<PointerListener> dragged;
    Vec2 draggedTo;
    bool pressBeganOnViews = false;
    long restBeganInStep = 0, restSteps = 0;
} g_pointer;

struct Under {
    Ref<Object> taker, topmost; // none inside a deaf box
    bool covered = false;
};

Under UnderPoint(Vec2 point) {
    const Stage::Hit hit = Stage::HitAt(Stage::LayOut(), point);
    const auto ifHearing = [](const Stage::Entry* entry) {
        return entry && entry->hears == Hearing::Hears ? &entry->Element() : nullptr;
    };
    return {hit.stopping && hit.stopping->takesPointer ? ifHearing(hit.stopping) : nullptr, ifHearing(hit.topmost),
            hit.topmost != nullptr};
}

template<class... Args>
void Tell(Ref<Object> element, void (PointerListener::*call)(const Args&...), const Args&... args) {
    Stage::ForEachComponent<PointerListener>(
        element, [&](PointerListener& listener) { Guarded("pointer event", [&] { (listener.*call)(args...); }); });
}

// Here or above, within the piece that is drawn together.
PointerListener* Nearest(Ref<Object> element, bool (PointerListener::*takes)() const) {
    PointerListener* found = nullptr;
    for (Object* object = element.Get(); object && !found; object = object->Parent()) {
        Stage::ForEachComponent<PointerListener>(object, [&](PointerListener& listener) {
            if (!found && (listener.*takes)()) found = &listener;
        });
        if (const Box* box = object->Get<Box>(); box && box->LiesAt) break;
    }
    return found;
}

bool ReportsClicks(Ref<Object> element) {
    if (!element) return false;
    const Control* control = element->Get<Control>();
    return (!control || control->Interactable) && (element->Get<Button>() || element->GetOrAdd<Box>().Clickable);
}

void Hover(Ref<Object> element) {
    if (g_pointer.hovered == element) return;
    Tell(std::exchange(g_pointer.hovered, element), &PointerListener::PointerLeft);
    Tell(element, &PointerListener::PointerEntered);
}

void BeginPress() {
    if (Views::IsResting()) {
        g_pointer.pressBeganOnViews = true; // so the scene leaves it alone too
        return;
    }
    const Under under = UnderPoint(Input::PressedAt());
    g_pointer.pressBeganOnViews = under.covered;
    g_pointer.pressed = under.taker;
    g_pointer.grabbed = under.topmost;
    const Ref<Scroll> list = under.topmost ? under.topmost->GetAbove<Scroll>() : nullptr;
    if (const Ref<Field> field = Field::Focused()) {
        // Not before a tap on a list that the field may search: another row would slip under the pointer.
        if (!list || !field->OnSubmit) field->FinishComposing();
        if (field && &field->Owner() != under.taker.Get()) field->Blur();
    }
    if (list) list->StopGliding();

    Hover(under.taker);
    g_pointer.reported = ReportsClicks(under.taker) ? under.taker : nullptr;
    Tell(under.taker, &PointerListener::PointerDown, PointerEvent{Input::PressedAt()});
    if (g_pointer.reported) g_listener.pressed(g_pointer.reported, true);
}

void LetGo() {
    Tell(std::exchange(g_pointer.pressed, {}), &PointerListener::PointerUp, PointerEvent{Input::Pointer()});
    if (const Ref<Object> reported = std::exchange(g_pointer.reported, {})) g_listener.pressed(reported, false);
}

void BeginDrag() {
    const Ref<PointerListener> taker = Nearest(std::exchange(g_pointer.grabbed, {}), &PointerListener::TakesDrags);
    if (!taker) return;
    g_pointer.dragged = taker;
    g_pointer.draggedTo = Input::PressedAt();
    if (&taker->Owner() != g_pointer.pressed.Get()) LetGo();
    if (taker) taker->DragBegan(PointerEvent{Input::PressedAt()});
}

void EndDrag() {
    if (const auto dragged = std::exchange(g_pointer.dragged, {})) dragged->DragEnded(PointerEvent{Input::Pointer()});
}

void FollowPress() {
    const Vec2 point = Input::Pointer();
    if (g_pointer.grabbed && (point - Input::PressedAt()).Length() > DragThreshold) BeginDrag();
    const Ref<PointerListener> dragged = g_pointer.dragged;
    if (!dragged) return;
    if (dragged->Owner().GetOrAdd<Box>().IsListening())
        return dragged->Dragged({point, point - std::exchange(g_pointer.draggedTo, point)});
    LetGo();
    EndDrag();
}

void EndPress(bool mayClick) {
    const Ref<Object> pressed = g_pointer.pressed;
    const bool clicks = mayClick && pressed && !g_pointer.dragged && UnderPoint(Input::Pointer()).taker == pressed;
    g_pointer.grabbed = {};
    LetGo();
    EndDrag();
    if (clicks) Views::Tap(pressed);
}

void DeliverPress() {
    const Press button = Input::Of(MouseButton::Left);
    if (button.wentDown) BeginPress();
    if (button.held || button.wentUp) FollowPress();
    if (!button.held) EndPress(button.wentUp);
    if (!button.held && !button.wentUp) g_pointer.pressBeganOnViews = false;
}

// While the button is held, only the element on which it went down lights up.
void DeliverHoverAndWheel() {
    const Under under = Input::PointerIsInWindow() ? UnderPoint(Input::Pointer()) : Under{};
    const bool isHeld = Input::Of(MouseButton::Left).held;
    Hover(Ring::On() ? Ring::On() : !isHeld || under.taker == g_pointer.pressed ? under.taker : nullptr);
    if (Input::Wheel() == Vec2{}) return;
    if (PointerListener* taker = Nearest(under.topmost, &PointerListener::TakesWheel)) taker->Wheeled(Input::Wheel());
}

} // namespace

void Views::Listen(Listener listener) {
    g_listener = std::move(listener);
}

const Views::Listener& Views::Listening() {
    return g_listener;
}

void Views::DeliverInput() {
    Field::DeliverKeys(); // first: what was typed before a tap on "OK" must count
    DeliverPress();
    DeliverHoverAndWheel();
}

void Views::Rest(float seconds) {
    g_pointer.restBeganInStep = Time::StepCount();
    g_pointer.restSteps = std::lround(seconds / Frame::StepSeconds);
}

bool Views::IsResting() {
    const long passed = Time::StepCount() - g_pointer.restBeganInStep;
    if (passed < 0 || passed >= g_pointer.restSteps) g_pointer.restSteps = 0; // the steps may have begun anew
    return g_pointer.restSteps > 0;
}

void Views::Tap(Ref<Object> element) {
    const bool reports = ReportsClicks(element); // before its own handler can disable it
    Tell(element, &PointerListener::PointerClicked);
    if (reports && element) g_listener.clicked(element);
}

void Views::PointAt(Ref<Object> element) {
    Ring::PutOn(element);
}

Ref<Object> Views::PointedAt() {
    return Ring::On();
}

bool Views::HasPointer() {
    return g_pointer.pressBeganOnViews || Covers(Input::Pointer());
}
