/*
 * Turns a running tick into the alpha of an object's views, and lets a frame animation call back
 * at each index change so that the new picture is sized and placed.
 */
#include "ui/toolkit/Effects.h"

#include "config/AnimationComponent.h"
#include "engine/Clock.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/view/Elements.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"

#include <algorithm>

COMPONENT(BlinkEffect)
COMPONENT(ImageAnimationView)

namespace {

constexpr float MostFrameHeight = 400;

template<class... Tinted> void SetAlpha(const Object& object, float alpha) {
    const auto set = [alpha](auto* target) {
        if (target) target->Tint.a = alpha;
    };
    (set(object.Get<Tinted>()), ...);
}

} // namespace

void BlinkEffect::Step() {
    if (!Enabled) return;
    m_timeTick += Time::Delta(Clock::Real) * m_speed;
    if (m_timeTick >= 2) m_timeTick = 0;
    // Smooth alpha falls from 1 to 0 and climbs back, so ticks of 0.5 and 1.5 both give 0.5;
    // otherwise it jumps at 1.
    SetAlpha<Image, Text, SpriteRenderer>(Owner(), m_isSmooth ? std::abs(1 - m_timeTick) : m_timeTick < 1);
}

void ImageAnimationView::Play(const std::string& directory, const std::string& animString) {
    auto& animation = Owner().GetOrAdd<AnimationComponent>();
    animation.Play(directory, animString, true, false);
    animation.SetOnIndexChange({this, &ImageAnimationView::PlaceFrame});
    PlaceFrame(0);
}

void ImageAnimationView::PlaceFrame(int index) {
    auto* image = Owner().Get<Image>();
    if (!image || !image->GetPicture()) return;
    const Vec2 size = image->GetPicture()->Size();
    const Vec2 centre = size * 0.5f - image->GetPicture()->Anchor();
    // Frame 0 sets the measure for the later ones, so Play places it at once.
    if (index == 0) m_firstCentre = centre;
    const Vec2 place = centre - m_firstCentre * 2;
    // Higher frames shrink as a whole: a height of 800 gives a factor of 0.5; lower ones keep
    // their size.
    image->Area().SetSize(size * std::min(1.0f, MostFrameHeight / size.y));
    Owner().SetPosition({place.x, place.y});
}
