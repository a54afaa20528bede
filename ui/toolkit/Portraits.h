#pragma once
#include "engine/Handler.h"
#include "engine/Object.h"

// A general is shown the same way everywhere.
namespace Utility {

// On the object's image: his animated face, the face of the present year, or his own; with a badge when he has won a
// challenge. An empty or unknown name hides the object.
void SetGeneralFace(Ref<Object> go, const std::string& name);
// An empty slot hides its image.
void SetGeneralItemsIcon(const std::string& name, Ref<Object> weapon, Ref<Object> horse, Ref<Object> thing);

} // namespace Utility
