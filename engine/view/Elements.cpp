/*
 * Keeps the component classes by name and makes components from them. A class has to be registered
 * before AddComponentByName can find it; the new component is attached to its object before Create
 * runs.
 */
#include "engine/view/Elements.h"

#include <map>

namespace {

// Classes register while statics are still being made.
std::map<std::string_view, ComponentClass>& Classes() {
    static std::map<std::string_view, ComponentClass> classes;
    return classes;
}

} // namespace

void ComponentClass::Add(ComponentClass added) {
    // A second class of the same name replaces the first.
    Classes()[added.name] = std::move(added);
}

const ComponentClass* ComponentClass::Find(std::string_view name) {
    const auto found = Classes().find(name);
    return found == Classes().end() ? nullptr : &found->second;
}

Component* AddComponentByName(Object& object, std::string_view className) {
    const ComponentClass* found = ComponentClass::Find(className);
    if (!found) return nullptr;
    Component& component = object.Attach(found->make());
    component.Create();
    return &component;
}
