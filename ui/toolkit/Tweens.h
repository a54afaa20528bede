#pragma once
#include "core/MyTween.h"
#include "engine/Clock.h"

class AnimationComponent;

namespace Utility {

// From clear to full or the other way, evenly, on the game's clock. Without the sprite or image nothing happens, and
// `done` is not called.
void SetSpriteFadeIn(Ref<Object> go, float seconds, Callback done = {});
void SetSpriteFadeOut(Ref<Object> go, float seconds, Callback done = {});
void SetImageFadeIn(Ref<Object> go, float seconds, Callback done = {});
void SetImageFadeOut(Ref<Object> go, float seconds, Callback done = {});
// Five times a second, for as long as the image lives.
void SetImageBlink(Ref<Object> go);

// Slowing down towards the end. A turn takes the shortest way.
void DoTweenRotate(Ref<Object> go, float seconds, Clock clock, Vec3 from, Vec3 to, Callback done = {});
void DoTweenScale(Ref<Object> go, float seconds, Clock clock, Vec3 from, Vec3 to, Callback done = {});

// A frame animation in the scene: on the object itself, or on a new child.
AnimationComponent& PlayAnimation(Ref<Object> go, const std::string& directory, const std::string& animation,
                                  bool loop);
AnimationComponent& AddAnimationObject(Ref<Object> parent, const std::string& directory, const std::string& animation,
                                       bool loop);

} // namespace Utility
