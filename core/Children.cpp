/*
 * Puts new or existing objects under a parent and resets their place, turn and scale. The
 * attaching always comes before the reset, so the reset has the last word. Copies of templates and
 * moved objects all go through Settle.
 */
#include "core/Children.h"

#include "engine/view/Template.h"

#include <stdexcept>

namespace {

void HandDownLayer(Object& object, int layer) {
    object.Layer = layer;
    // An inactive child is skipped with everything below it and keeps its layer.
    for (Object* child : object.Children())
        if (child->Active()) HandDownLayer(*child, layer);
}

Object& Settle(Ref<Object> parent, Object& child) {
    child.SetPosition({});
    child.Rotation = {};
    child.Scale = {1, 1, 1};
    // Without a parent there is no layer to take over, so the child keeps its own.
    if (parent) HandDownLayer(child, parent->Layer);
    return child;
}

} // namespace

void Utility::SetObjectChild(Ref<Object> parent, Ref<Object> child) {
    child->SetParent(parent);
    Settle(parent, *child);
}

Object& Utility::AddChild(Ref<Object> parent) {
    return Object::Create("Object", parent);
}

Object& Utility::AddChild(Ref<Object> parent, Ref<Object> original) {
    return Settle(parent, *Template::Copy(*original, parent));
}

Object& Utility::AddChild(Ref<Object> parent, const std::string& templatePath) {
    const Ref<Object> copy = Template::Build(templatePath, parent);
    // The others return a reference, so a null result has to end here.
    if (!copy) throw std::runtime_error("the template \"" + templatePath + "\" does not load");
    return Settle(parent, *copy);
}
