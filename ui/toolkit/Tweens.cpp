/*
 * Builds the toolkit's fades, blinking, turns and scalings out of single tweens, and starts frame
 * animations. The fades and the blink go through Fade, which changes only the tint's alpha;
 * turning and scaling go through TweenMember, which writes one vector of the object. Each hands
 * StartTween a function that sets the value for a given share of the way.
 */
#include "ui/toolkit/Tweens.h"

#include "config/AnimationComponent.h"
#include "core/Children.h"
#include "engine/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/view/Image.h"

#include <cmath>

namespace {

// One way only: 0.1 s out and 0.1 s back make a cycle of 0.2 s.
constexpr float BlinkSeconds = 0.1f;

// The other end is 1 - fromAlpha, so fromAlpha has to be 0 or 1 for a full fade.
template<class Tinted> void Fade(Ref<Object> go, float fromAlpha, Tween tween) {
    const Ref<Tinted> target = go ? go->Get<Tinted>() : nullptr;
    tween.clock = Clock::Game;
    tween.apply = [target, fromAlpha](float share) { target->Tint.a = Lerp(fromAlpha, 1 - fromAlpha, share); };
    StartTween(target, std::move(tween));
}

// `apply` captures by value because it runs long after this call has returned.
void TweenMember(Ref<Object> go, Vec3 Object::*member, float seconds, Clock clock, Vec3 from, Vec3 to, Callback done) {
    const auto apply = [=](float share) { (*go).*member = Lerp(from, to, share); };
    StartTween(go, {seconds, Ease::OutCubic, clock, apply, std::move(done)});
}

// The result lies between -180 and 180: 340 becomes -20, and a full 360 becomes 0, which is no
// turn.
float ShortestTurn(float degrees) {
    return std::remainder(degrees, 360.0f);
}

} // namespace

void Utility::SetSpriteFadeIn(Ref<Object> go, float seconds, Callback done) {
    Fade<SpriteRenderer>(go, 0, {.seconds = seconds, .done = std::move(done)});
}

void Utility::SetSpriteFadeOut(Ref<Object> go, float seconds, Callback done) {
    Fade<SpriteRenderer>(go, 1, {.seconds = seconds, .done = std::move(done)});
}

void Utility::SetImageFadeIn(Ref<Object> go, float seconds, Callback done) {
    Fade<Image>(go, 0, {.seconds = seconds, .done = std::move(done)});
}

void Utility::SetImageFadeOut(Ref<Object> go, float seconds, Callback done) {
    Fade<Image>(go, 1, {.seconds = seconds, .done = std::move(done)});
}

void Utility::SetImageBlink(Ref<Object> go) {
    Fade<Image>(go, 1, {.seconds = BlinkSeconds, .backAndForth = true});
}

void Utility::DoTweenRotate(Ref<Object> go, float seconds, Clock clock, Vec3 from, Vec3 to, Callback done) {
    // Going from 10 to 350 ends at -10, the same angle as 350 but not the same number.
    const Vec3 turn{ShortestTurn(to.x - from.x), ShortestTurn(to.y - from.y), ShortestTurn(to.z - from.z)};
    TweenMember(go, &Object::Rotation, seconds, clock, from, from + turn, std::move(done));
}

void Utility::DoTweenScale(Ref<Object> go, float seconds, Clock clock, Vec3 from, Vec3 to, Callback done) {
    TweenMember(go, &Object::Scale, seconds, clock, from, to, std::move(done));
}

AnimationComponent& Utility::PlayAnimation(Ref<Object> go, const std::string& directory, const std::string& animation,
                                           bool loop) {
    // A second call on the same object reuses its player instead of adding another.
    auto& player = go->GetOrAdd<AnimationComponent>();
    player.Play(directory, animation, loop);
    return player;
}

AnimationComponent& Utility::AddAnimationObject(Ref<Object> parent, const std::string& directory,
                                                const std::string& animation, bool loop) {
    return PlayAnimation(AddChild(parent), directory, animation, loop);
}
