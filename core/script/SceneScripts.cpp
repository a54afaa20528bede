// Objects, and the engine's components on them, as scripts see them.
#include "core/script/Bind.h"
#include "engine/draw/Camera.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/figure/Body.h"
#include "engine/view/Button.h"
#include "engine/view/Elements.h"
#include "engine/view/Field.h"
#include "engine/view/Scroll.h"
#include "engine/view/ScrollBar.h"
#include "engine/view/Skeleton.h"
#include "engine/view/Slider.h"
#include "engine/view/Text.h"
#include "engine/view/Toggle.h"

// The names after each class are its own C++ members; what needs a lambda, a free function or
// another name is added in the SCRIPT_MORE blocks below.
DESCRIBE(Object, Create, Destroy, Name, Position, Rotation, Scale, Layer, Active, SetActive, SetParent, DestroyChildren,
         Child)
COMPUTED(Object, ActiveInTree, Parent)
DESCRIBE(Color, r, g, b, a, Parse)
DESCRIBE(Rect, x, y, width, height)
DESCRIBE(Camera, CanvasToWorld, WorldToCanvas)
DESCRIBE(SpriteRenderer, Sprite, Tint)
DESCRIBE(Box, Alpha, Clickable, Size, Width, Height)
DESCRIBE(Widget, Shown)
DESCRIBE(Image, Tint, Flip, SetPicture, SetPictureNamed, SetNativeSize)
DESCRIBE(Text, Tint, GetText, SetText)
DESCRIBE(Control, Interactable)
DESCRIBE(Button, OnClick, OnPress)
DESCRIBE(Toggle, OnChanged, SetOn, SetOnSilently)
COMPUTED(Toggle, IsOn)
DESCRIBE(Field, Hint, OnChanged, OnSubmit, GetText, SetText)
DESCRIBE(Slider, Interactable, OnChanged, Value)
DESCRIBE(Scroll, Content, OnScrolled, Offset)
DESCRIBE(ScrollBar, OnChanged, Value)
DESCRIBE(Skeleton, Flip)

namespace {

// By the name of an offered class.
Component* GetComponent(Object& object, const std::string& className) {
    // A name that is offered but has no cast from Mortal passes this check and then matches no
    // component, so it gives null; only an unknown name is an error.
    const ScriptClass* type = ScriptClass::Named(className);
    if (!type) throw ScriptError("there is no class " + className);
    // The first match in the object's own order wins, so further components of the same class are
    // out of reach here.
    for (const auto& component : object.Components())
        if (type->FromMortal(*component)) return component.get();
    return nullptr;
}

} // namespace

SCRIPT_CLASS(Object)
SCRIPT_MORE(Object) {
    script.Add("Find", Scene::Find);
    // Takes a bare Value and not an Object&, because binding a destroyed object to a reference
    // would raise an error. Nil, a number or a class itself gives false too.
    script.Add("IsAlive", [](Value object) { return object.IfNative() && object.IfNative()->Find(); });
    script.Field("Children", [](Object& self) { return self.Children(); });
    // The object is the function's first parameter, so a script gives only the class name.
    script.Method("GetComponent", GetComponent);
    script.Method("AddComponent", AddComponentByName);
}

SCRIPT_CLASS(Component)
SCRIPT_MORE(Component) {
    script.Field("Owner", &Component::Owner);
    script.Add("Remove", &Component::Remove);
}

SCRIPT_CLASS(Color)
SCRIPT_MORE(Color) {
    // Color.New(1, 0, 0) is opaque, with a = 1, while an alpha of 0 that is given stays 0.
    script.Add("New", [](float r, float g, float b, std::optional<float> a) { return Color{r, g, b, a.value_or(1)}; });
}

SCRIPT_CLASS(Rect)
SCRIPT_MORE(Rect) {
    script.Add("New", [](float x, float y, float width, float height) { return Rect{x, y, width, height}; });
}

// A second name is the base class, whose members are found as well: a Button gets SetPicture
// through Control and Image, and Shown through Widget.
SCRIPT_CLASS(Camera)
SCRIPT_CLASS(Picture)
SCRIPT_CLASS(SpriteRenderer)
SCRIPT_CLASS(Box)
SCRIPT_CLASS(Widget)
SCRIPT_CLASS(Image, Widget)
SCRIPT_CLASS(Text, Widget)
SCRIPT_CLASS(Control, Image)
SCRIPT_CLASS(Button, Control)
SCRIPT_CLASS(Toggle, Control)
SCRIPT_CLASS(Field, Control)
SCRIPT_CLASS(Slider, Widget)
SCRIPT_CLASS(Scroll, Widget)
SCRIPT_CLASS(ScrollBar, Widget)
SCRIPT_CLASS(Skeleton, Widget)
SCRIPT_MORE(Skeleton) {
    // GetBody may give null, so a skeleton without a body must be answered without asking one for
    // its clip.
    script.Field("Clip", [](Skeleton& self) { return self.GetBody() ? self.GetBody()->Clip() : ""; });
}
