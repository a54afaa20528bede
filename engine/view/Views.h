#pragma once
#include "engine/Handler.h"
#include "engine/Object.h"

class Canvas;
class Scroll;

// All elements that are on the screen: those below the "UI Root", and top-level objects that have a Box.
// The pointer and the searches also reach the views in the scene (SceneView.h), which cameras draw.
// Points are canvas units from the upper left corner.
namespace Views {

// "UI Root", which fills the canvas; made anew when it is gone.
Object& Root();

// For the frame: after Input::BeginStep, and when drawing (blend as for Object::DrawnPosition).
void DeliverInput();
void Draw(Canvas& canvas, float blend);

// One listener for all elements; it hears after the element's own handler, unless that destroyed the element.
// An element that is no control takes clicks once its Box is `Clickable`. Disabled and deaf ones report nothing.
struct Listener {
    Handler<Ref<Object>> clicked;       // buttons and clickable elements, not toggles
    Handler<Ref<Object>, bool> pressed; // the same; true when it goes down, false when it is let go
    Handler<Ref<Object>, bool /*on*/, bool /*byPlayer*/> toggled;
};
void Listen(Listener listener);
const Listener& Listening();

// The topmost element that takes or stops the pointer there.
Object* ElementAt(Vec2 point);
// Something there takes or stops the pointer, or scrolls.
bool Covers(Vec2 point);
// The same without the views in the scene.
bool ScreenCovers(Vec2 point);
// The pointer is over the interface, or its present press began there (up to and with the step of its release).
bool HasPointer();

// A press that begins within this time reaches nothing: it was meant for what was there before.
void Rest(float seconds);
bool IsResting();
constexpr float SurpriseSeconds = 0.5f; // for what comes unasked, under a hand that is about to press

// "View/element": the last part of an open template's path, then a field or a name; more of those may follow, each
// inside the one before. Without a slash: the view itself, which may also be given by its whole path.
// A shown element is preferred to a hidden one.
Object* Find(std::string_view path);

enum class Reach { Tappable, Hidden, Covered, Disabled, TakesNoClicks };

// What a player would make of an element. A tap on a label counts for the control that it lies in or on.
struct Sighting {
    Ref<Object> element;
    std::string text; // its own or that of the first Text inside, without colour tags
    Reach reach = Reach::Hidden;
    Vec2 point;            // where to tap
    Vec2 size;             // of what can be seen of it
    Ref<Object> coveredBy; // for Reach::Covered
};
Sighting Look(Object& element);
// Every text and text field that is drawn, the topmost first.
std::vector<Sighting> VisibleTexts();

// For keys and gamepads. What lies beneath something that fills the screen and stops the pointer is out of their reach.
struct Target {
    Ref<Object> element;
    long view = 0;            // the same for those that are drawn as one piece
    bool isFirst = false;     // its template wants the keys to begin there
    bool fillsScreen = false; // the ground behind a panel, or the whole of a dialogue
};
// All controls and clickable elements that a tap would reach now, in the order of their templates.
std::vector<Target> Targets();
bool IsTarget(const Object& element);
// Also for an object of the scene, which is within reach while no view covers it all.
bool IsWithinReach(const Object& object);
// The windows within reach that have somewhere to scroll, the largest first.
std::vector<Scroll*> Scrolls();
// As a click there.
void Tap(Ref<Object> element);
// Puts the ring around it, and lights it up in place of what lies under the pointer. None: the pointer counts again.
void PointAt(Ref<Object> element);
Ref<Object> PointedAt();

} // namespace Views
