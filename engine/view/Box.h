#pragma once
#include "engine/Object.h"
#include "engine/draw/Affine.h"

#include <optional>

struct TemplateNode;

// What a view lies above. Within one order the one made last is on top.
enum class Order { Hud, Screen, Cutin, Event, Dialogue, Command, Splash, Message, Fade };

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
};

// What an element offers to those inside it. An object without a Box passes on the size and unit of its parent.
struct Room {
    Vec2 size; // in canvas units, before any scale
    Vec2 pivot{0.5f, 0.5f};
    std::optional<float> unit; // none directly on the canvas, where each view counts in its own

    static Room OfCanvas();
    static Room Inside(const Object* object);
    // From the origin, y downwards.
    Rect Bounds() const { return {-pivot.x * size.x, (pivot.y - 1) * size.y, size.x, size.y}; }
};

// An object laid out in the room of its parent.
struct Spot {
    Room room;
    Affine toParent; // between the two origins, in canvas units, y downwards

    // Also brings the object's position up to date. blend: as for Object::DrawnPosition.
    static Spot Of(Object& object, const Room& around, float blend = 1);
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

    bool Clips = false;       // cuts off what its children show outside it
    bool Unclipped = false;   // its parent does not cut it off: a scroll bar
    std::optional<bool> When; // shown only while the toggle around it is on, or off

    // Moves it to where the margins say.
    void Place(Placing across, Placing down);
    // Its position counts from this point of the parent instead of the parent's origin; as a pivot.
    void CountFrom(Vec2 anchor) { m_anchor = anchor; }
    // The position that its margins give it.
    Vec2 Home() const { return m_home; }
    // After what it shows has changed its size.
    void Relayout();
    // Place, size and scale.
    void TakeOver(const Box& other);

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
    void SetUnits(float own, float inner);

    // Canvas units from the upper left corner, with every scale above it, before any clipping.
    Rect OnCanvas() const;
    // From a point of the canvas to the place that a child would need to stand there.
    Vec2 FromCanvas(Vec2 point) const;
    // From its upper left corner, in canvas units and y downwards, as its widget draws.
    Affine ToCanvas() const;
    // The order that it is drawn at.
    Order DrawnAt() const;
    // It is active, and neither it nor a box around it is deaf or lets the pointer through.
    bool IsListening() const;
    long Serial() const { return m_serial; } // rises with each that is made

    std::shared_ptr<const TemplateNode> Source; // none if no template made it

protected:
    void Created() override;

private:
    friend struct Spot;
    friend struct Room;

    Vec2 SizeIn(const Room& around) const;
    Vec2 AnchorIn(const Room& around) const;
    Vec2 HomeIn(const Room& around, Vec2 size) const;
    void Follow(Vec2 home);

    Placing m_across = Placing::Filling(), m_down = Placing::Filling();
    std::optional<Vec2> m_anchor;
    Vec2 m_home;
    Ref<Object> m_homeParent; // under which m_home was found
    float m_unit = 1, m_innerUnit = 1;
    long m_serial = 0;
};
