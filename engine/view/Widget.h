#pragma once
#include "engine/view/Box.h"

class Canvas;

// In canvas units from the upper left corner.
struct PointerEvent {
    Vec2 point;
    Vec2 moved; // since the last event of this drag
};

// Hears what the pointer does to its element: a control, or one whose Box is `Clickable`.
// Every such component of the element hears, also while a control is disabled; none does inside a deaf box.
class PointerListener : public Component {
public:
    virtual void PointerEntered() {}
    virtual void PointerLeft() {}
    virtual void PointerDown(const PointerEvent&) {}
    virtual void PointerUp(const PointerEvent&) {} // also when a drag of something else takes the press away
    virtual void PointerClicked() {}

    // A press that travels goes to the nearest listener that takes drags, here or above, and gives no click.
    virtual bool TakesDrags() const { return false; }
    virtual void DragBegan(const PointerEvent&) {}
    virtual void Dragged(const PointerEvent&) {}
    virtual void DragEnded(const PointerEvent&) {}

    // The wheel goes to the nearest listener that takes it, here or above.
    virtual bool TakesWheel() const { return false; }
    virtual void Wheeled(Vec2 /*notches*/) {}
};

enum class ControlState { Normal, Highlighted, Pressed, Disabled };

// What buttons and toggles hand down to the elements inside them.
struct HandedDown {
    ControlState state = ControlState::Normal;
    bool toggleIsOn = false;
};

// What an element shows. It brings a Box along if its object has none.
class Widget : public PointerListener {
public:
    bool Shown = true; // false: draws nothing itself; what lies inside is still drawn

    Box& Area() const { return Owner().GetOrAdd<Box>(); }

    // The canvas has its origin at the element's upper left corner; size is in canvas units.
    virtual void Draw(Canvas&, Vec2 /*size*/, ControlState /*around*/, float /*blend*/) {}
    // For a Box without a length, in canvas units; width: its own, if it has one.
    virtual std::optional<Vec2> NaturalSize(std::optional<float> /*width*/) const { return {}; }
    virtual bool TakesPointer() const { return false; }
    virtual void HandDown(HandedDown&) const {}

protected:
    void Created() override { Area(); }

    // A point of the canvas as Draw counts, and the size that Draw is given.
    Vec2 InDrawing(Vec2 point) const { return Area().ToCanvas().Inverse()(point); }
    Vec2 DrawingSize() const { return Area().Size() * Area().Unit(); }

    static constexpr float PressedSinking = 2; // canvas units that the label of a pressed button stands lower
};
