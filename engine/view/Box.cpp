/*
 * Works out where the elements of a view stand: their size from margins, a length or what a widget
 * draws, and the way from the parent's origin to their own. Room carries size, pivot and unit down
 * the tree, and Spot::Of turns an object's place in such a room into an affine. Since a size can
 * depend on the parent's, questions about the canvas first climb to the root or to a view in a
 * scene and then come down. Spot::Of also shifts a box whose margins have moved it, so asking for
 * a place can change a position.
 */
#include "engine/view/Box.h"

#include "engine/draw/Window.h"
#include "engine/view/SceneView.h"
#include "engine/view/Widget.h"

#include <algorithm>
#include <numbers>

namespace {

// A script may ask for any length, but what is drawn piece by piece has to come to its end.
float Bounded(float length) {
    constexpr float Longest = 1e7f;
    // A NaN fails the comparison and so becomes -Longest as well.
    return length > -Longest ? std::min(length, Longest) : -Longest;
}

// All in canvas units.
std::optional<float> LengthOn(const Placing& placing, float room, float unit) {
    if (placing.length) return Bounded(*placing.length * unit);
    // In a room of 800 with margins 20 and 30 and a unit of 2, that leaves 800 - 100 = 700.
    if (placing.low && placing.high) return Bounded(std::max(0.0f, room - (*placing.low + *placing.high) * unit));
    return std::nullopt;
}

// From the parent's low edge; none if no margin says. One that stretched and was given a length keeps its origin.
std::optional<float> OriginOn(const Placing& placing, float room, float length, float pivot, float unit) {
    if (placing.low && placing.high) return Lerp(*placing.low * unit, room - *placing.high * unit, pivot);
    if (placing.low) return *placing.low * unit + pivot * length;
    if (placing.high) return room - *placing.high * unit - (1 - pivot) * length;
    return std::nullopt;
}

Affine TurnAndScale(const Object& object) {
    if (object.Rotation == Vec3{}) return Affine::Scale(object.Scale.XY());
    const auto seen = [](float degrees) { return std::cos(degrees * std::numbers::pi_v<float> / 180); };
    // Applied from right to left: scale, turn, then the tilts about x and y, which show as
    // narrowing: 60 degrees about y halves the width. The turn is negated because y runs downwards
    // here.
    return Affine::Scale({seen(object.Rotation.y), seen(object.Rotation.x)}) * Affine::Turn(-object.Rotation.z) *
           Affine::Scale(object.Scale.XY());
}

// toParent leads all the way to the canvas.
Spot SpotOnCanvas(Object* object) {
    if (!object) return {Room::OfCanvas(), Affine::Move(Window::CanvasSize() * 0.5f)};
    if (const auto* view = object->Get<SceneView>(); view && view->IsInScene()) return view->OnCanvas();
    const Spot above = SpotOnCanvas(object->Parent());
    const Spot own = Spot::Of(*object, above.room);
    return {own.room, above.toParent * own.toParent};
}

// Spot::Of is called for its moving of the object as well as for its room. Parents come first,
// since a child's home depends on the room around it.
void LayOut(Object& object, const Room& around) {
    const Room room = Spot::Of(object, around).room;
    for (Object* child : object.Children()) LayOut(*child, room);
}

} // namespace

Room Room::OfCanvas() {
    return {Window::CanvasSize()};
}

Room Room::Inside(const Object* object) {
    if (!object) return OfCanvas();
    const Room around = Inside(object->Parent());
    const Box* box = object->Get<Box>();
    return box ? Room{box->SizeIn(around), box->Pivot, box->m_innerUnit}
               : Room{.size = around.size, .unit = around.unit};
}

Spot Spot::Of(Object& object, const Room& around, float blend) {
    Room room{.size = around.size, .unit = around.unit};
    Vec2 from;
    Box* box = object.Get<Box>();
    if (box) {
        room = {box->SizeIn(around), box->Pivot, box->m_innerUnit};
        // Done before the position is read below, so that a move of the home already counts there.
        box->Follow(box->HomeIn(around, room.size));
        // An anchor of 0 in a parent 800 wide with its pivot at 0.5 gives (0 - 0.5) * 800 = -400,
        // the left edge.
        const Vec2 anchor = box->AnchorIn(around) - around.pivot;
        from = {anchor.x * around.size.x, anchor.y * around.size.y};
    }
    const Vec2 way = from + object.DrawnPosition(blend).XY() * around.unit.value_or(box ? box->m_unit : 1);
    return {room, Affine::Move({way.x, -way.y}) * TurnAndScale(object)};
}

void Box::Created() {
    static long made = 0;
    m_serial = ++made;
    const Box* above = Owner().Parent() ? Owner().Parent()->GetAbove<Box>() : nullptr;
    if (above)
        m_unit = m_innerUnit = above->m_innerUnit;
    else
        Owner().GetOrAdd<SceneView>();
    // Makes the first Follow count as under the same parent, so that it moves the box by its whole
    // home.
    m_homeParent = Owner().Parent();
}

void Box::SetUnits(float own, float inner) {
    m_unit = own;
    m_innerUnit = inner;
}

Vec2 Box::SizeIn(const Room& around) const {
    const auto width = LengthOn(m_across, around.size.x, m_unit), height = LengthOn(m_down, around.size.y, m_unit);
    if (width && height) return {*width, *height};
    const Widget* widget = Owner().Get<Widget>();
    const Vec2 natural = widget ? widget->NaturalSize(width).value_or(Vec2{}) : Vec2{};
    return {width.value_or(natural.x), height.value_or(natural.y)};
}

Vec2 Box::AnchorIn(const Room& around) const {
    return m_anchor.value_or(around.pivot);
}

Vec2 Box::HomeIn(const Room& around, Vec2 size) const {
    const Vec2 anchor = AnchorIn(around);
    const auto along = [&](const Placing& placing, float room, float length, float pivot, float from) {
        const auto origin = OriginOn(placing, room, length, pivot, m_unit);
        // With a left margin of 20, a length of 100, a pivot and anchor of 0.5, units of 2 and a
        // room of 800, the origin is at 40 + 50 = 90 and the anchor at 400, so the home is -310 /
        // 2 = -155.
        return origin ? (*origin - from * room) / around.unit.value_or(m_unit) : 0;
    };
    return {along(m_across, around.size.x, size.x, Pivot.x, anchor.x),
            along(m_down, around.size.y, size.y, Pivot.y, anchor.y)};
}

// Moving by the difference keeps whatever way code has moved it from its home.
void Box::Follow(Vec2 home) {
    const Vec2 way = home - m_home;
    const bool sameParent = m_homeParent == Ref(Owner().Parent());
    m_home = home;
    m_homeParent = Owner().Parent();
    // If the home goes from 10 to 25 while code has put the box at 13, it lands at 28. Under a new
    // parent the old home means nothing, so just the new one is noted.
    if (sameParent && way != Vec2{}) Owner().SetPosition(Owner().Position() + Vec3{way.x, way.y});
}

void Box::Place(Placing across, Placing down) {
    m_across = across;
    m_down = down;
    const Room around = Room::Inside(Owner().Parent());
    // Set before LayOut, whose Follow then finds no difference for this box and leaves the
    // position set below alone.
    m_home = HomeIn(around, SizeIn(around));
    m_homeParent = Owner().Parent();
    Vec3 position = Owner().Position();
    if (across.low || across.high) position.x = m_home.x;
    if (down.low || down.high) position.y = m_home.y;
    Owner().SetPosition(position);
    LayOut(Owner(), around);
}

void Box::Relayout() {
    LayOut(Owner(), Room::Inside(Owner().Parent()));
}

void Box::TakeOver(const Box& other) {
    // Place needs the pivot to find the home, and it sets the position, which is why the copied
    // position comes after it.
    Pivot = other.Pivot;
    Place(other.m_across, other.m_down);
    Owner().SetPosition(other.Owner().Position());
    Owner().Scale = other.Owner().Scale;
}

Vec2 Box::Size() const {
    const Vec2 size = SizeIn(Room::Inside(Owner().Parent()));
    return {m_across.length.value_or(size.x / m_unit), m_down.length.value_or(size.y / m_unit)};
}

void Box::SetWidth(float width) {
    m_across.length = width;
    Relayout();
}

void Box::SetHeight(float height) {
    m_down.length = height;
    Relayout();
}

void Box::SetSize(Vec2 size) {
    // Goes straight to the length, so that there is one layout instead of two.
    m_across.length = size.x;
    SetHeight(size.y);
}

Affine Box::ToCanvas() const {
    const Spot spot = SpotOnCanvas(&Owner());
    const Rect bounds = spot.room.Bounds();
    return spot.toParent * Affine::Move({bounds.x, bounds.y});
}

Rect Box::OnCanvas() const {
    const Spot spot = SpotOnCanvas(&Owner());
    return spot.toParent.Bounds(spot.room.Bounds());
}

Vec2 Box::FromCanvas(Vec2 point) const {
    const Affine toCanvas = SpotOnCanvas(&Owner()).toParent;
    // A scale of 0 leaves nothing to invert.
    if (toCanvas.Area() == 0) return {};
    const Vec2 local = toCanvas.Inverse()(point);
    return {local.x / m_innerUnit, -local.y / m_innerUnit};
}

Order Box::DrawnAt() const {
    for (const Object* object = &Owner(); object; object = object->Parent())
        if (const Box* box = object->Get<Box>(); box && box->LiesAt) return *box->LiesAt;
    return Order::Screen;
}

bool Box::IsListening() const {
    for (const Object* object = &Owner(); object; object = object->Parent())
        if (const Box* box = object->Get<Box>(); box && box->Hears != Hearing::Hears) return false;
    return Owner().ActiveInTree();
}
