#pragma once
#include "engine/Object.h"

#include <optional>

struct TemplateNode;

// What a view lies above. Within one order the one made last is on top.
enum class Order { Hud, Screen, Cutin, Event, Dialogue, Splash, Message, Fade };

enum class Hearing {
    Hears,
    Deaf,    // stops the pointer where it would, but nothing answers: a closing panel
    Through, // the pointer reaches what lies beneath: a fading splash
};

// How an element finds its place on one axis. With both margins it stretches; with one it keeps to that edge; with
// none it stands where its object's position says.
struct Placing {
    std::optional<float> low, high; // margins: left and right, or bottom and top
    std::optional<float> length;    // none: as large as it is drawn

    static Placing Filling() { return {0.0f, 0.0f}; }
    static Placing Sized(float length) { return {.length = length}; }
};

// The rectangle of an element. Its object's position is the way from the parent's origin to its own, in the parent's
// units, y upwards. Code may set that position on any element: one that keeps to an edge then follows the edge from
// there. A new Box fills its parent.
class Box final : public Component {
public:
    Vec2 Pivot{0.5f, 0.5f}; // the origin, 0 to 1 from the lower left corner

    // These hold for all that lies inside too.
    float Alpha = 1;
    Hearing Hears = Hearing::Hears;
    std::optional<Order> LiesAt; // lifts it out of its view; a view without one lies at Order::Screen

    bool Solid = false;       // stops the pointer
    bool Clickable = false;   // takes presses, clicks and drags, whatever it shows
    bool Untouchable = false; // never under the pointer, even as a button; what lies inside still is

    void Place(Placing across, Placing down);

    // In its own units, up to date whenever asked.
    Vec2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    // The edge that it keeps to stays where it is; else its origin does.
    void SetWidth(float width);
    void SetHeight(float height);
    void SetSize(Vec2 size);

    // Canvas units in one of its own, and in one of those of its children.
    float Unit() const { return m_unit; }
    float InnerUnit() const { return m_innerUnit; }

    // Canvas units from the upper left corner, with every scale above it, before any clipping.
    Rect OnCanvas() const;
    // From a point of the canvas to the place that a child would need to stand there.
    Vec2 FromCanvas(Vec2 point) const;
    // The order that it is drawn at.
    Order DrawnAt() const;

private:
    Placing m_across = Placing::Filling(), m_down = Placing::Filling();
    float m_unit = 1, m_innerUnit = 1;
};
