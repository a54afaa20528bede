#pragma once
#include "engine/view/Stage.h"

// What keys and gamepads point with: it breathes around one element, over the view in which that lies. For engine/view
// only; others go through Views::PointAt.
namespace Ring {

void PutOn(Ref<Object> element);
Ref<Object> On();

// The element's among those that are drawn; mostly none.
const Stage::Entry* Find(const std::vector<Stage::Entry>& entries);
void Draw(const Stage::Entry& around, Canvas& canvas);

} // namespace Ring
