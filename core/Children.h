#pragma once
#include "engine/Object.h"

// Putting objects under a parent: at its origin, unturned, at scale 1 and on its layer.
namespace Utility {

void SetObjectChild(Ref<Object> parent, Ref<Object> child);

// An empty object.
Object& AddChild(Ref<Object> parent);
// A copy of an element of a template, active if the original is.
Object& AddChild(Ref<Object> parent, Ref<Object> original);
// A copy of a whole template. Throws when it does not load.
Object& AddChild(Ref<Object> parent, const std::string& templatePath);

} // namespace Utility
