/*
 * Tints a whole battlefield in the colour of a magic and gives it back its own colours afterwards.
 * Shine and Fade only set the goal; Step moves the share towards it on the real clock and calls
 * Apply when the visible strength has changed. Apply multiplies the kept tints of ground and
 * sprites, while DrawThrough lays dusk and glow over the ground. Men are left out of this and get
 * their colour from OnMan.
 */
#include "battle/field/SpellLight.h"

#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "engine/Clock.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Ground.h"
#include "engine/draw/SpriteRenderer.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

constexpr float Seconds = 0.5f, FlashSeconds = 0.08f;
constexpr float Hue = 0.6f, HueOnSnow = 0.95f; // of the light's own, or grass would turn to sand
constexpr Color Dusk{0.07f, 0.07f, 0.27f};     // laid over what is far from the light
constexpr float DuskAlpha = 0.54f, DuskOnSnow = 0.68f;
constexpr Color DuskBeforeMen{0.45f, 0.43f, 0.55f}; // the same for what stands there: multiplied
constexpr float GlowAlpha = 0.35f;
constexpr float ReachUnits = 330; // along the field, until all is dusk
constexpr float ShareOfMen = 0.5f;

} // namespace

SpellLight::SpellLight(Ref<Ground> ground, Ref<Object> men, bool isOnSnow)
    : m_ground(ground), m_men(men), m_dusk(Picture::Find("Shape/WarScene/Dusk")),
      m_glow(isOnSnow ? nullptr : Picture::Find("Shape/WarScene/Glow")), m_near(ground->NearTint),
      m_far(ground->FarTint), m_hue(isOnSnow ? HueOnSnow : Hue), m_duskAlpha(isOnSnow ? DuskOnSnow : DuskAlpha) {
    // One below the remains, which lie one below the shadows, so the dusk darkens neither of them.
    SortingOrder = WarSceneView::ShadowOrder - 2;
    Enabled = false;
}

void SpellLight::Shine(Color color) {
    // Gathered once, while the sprites still have their own tints; gathering again under a light
    // would keep its colour as theirs. Sprites added later are not lit.
    if (m_pictures.empty()) Gather(*Ref(Owner().Parent()));
    m_color = Lerp(Palette::White, color, m_hue).WithAlpha(1);
    m_isOn = true;
}

void SpellLight::Flash() {
    m_flashUntil = Time::Now(Clock::Real) + FlashSeconds;
}

void SpellLight::Gather(const Object& object) {
    // Returning here leaves out everything below the men's object as well.
    if (&object == m_men.Get()) return;
    if (const Ref<SpriteRenderer> sprite = object.Get<SpriteRenderer>())
        m_pictures.push_back({sprite, sprite->Tint, object.Layer == Owner().Layer && sprite->SortingOrder == 0});
    for (const Object* child : object.Children()) Gather(*child);
}

void SpellLight::Step() {
    const float way = Time::Delta(Clock::Real) / Seconds;
    // A decided battle fades the light even if nobody has called Fade.
    const bool isOn = m_isOn && !WarControl::Instance().IsDecided();
    // A step of 0.1 s moves the share by 0.2. A Fade halfway up turns back from there without a
    // jump.
    m_share = std::clamp(m_share + (isOn ? way : -way), 0.0f, 1.0f);
    // The flash hides the light but lets the share run on, so afterwards it is as strong as it
    // would have been.
    const float shown = Time::Now(Clock::Real) < m_flashUntil ? 0 : m_share;
    if (std::exchange(m_shown, shown) != shown) Apply();
}

void SpellLight::Apply() {
    // Without a dusk picture nothing is drawn, and DrawThrough may rely on having one. The tints
    // below change all the same.
    Enabled = m_dusk && m_shown > 0;
    const Color light = Lerp(Palette::White, m_color, m_shown);
    const Color beforeMen = Lerp(Palette::White, DuskBeforeMen, m_shown);
    m_ground->NearTint = m_near * light;
    m_ground->FarTint = m_far * light;
    // Always worked out from the kept tint, never from the current one, so strengths do not pile
    // up and 0 restores the sprite exactly.
    for (const Lit& lit : m_pictures)
        if (lit.sprite) lit.sprite->Tint = lit.own * (lit.isBeforeMen ? beforeMen : light);
}

Color SpellLight::OnMan(Vec3 place) const {
    if (m_shown == 0) return {};
    // Squared, so that the colour holds near the middle: 165 units away a man is a quarter of the
    // way to dusk, and from 330 on wholly in it.
    const float away = std::abs(place.x - WarControl::Instance().m_warScene->SeenX()) / ReachUnits;
    return Lerp(Palette::White, Lerp(m_color, DuskBeforeMen, std::min(away * away, 1.0f)), ShareOfMen * m_shown);
}

void SpellLight::DrawThrough(const Projection&, const Placement&, Canvas& canvas, float) {
    const Vec2 size = canvas.Size();
    canvas.Draw(*m_dusk, {0, 0, size.x, size.y}, {.color = Dusk.WithAlpha(m_duskAlpha * m_shown)});
    // Added on top of the dusk, or it would be darkened by it. On snow there is none.
    if (m_glow)
        canvas.Draw(*m_glow, {size.x * 0.14f, size.y * 0.32f, size.x * 0.72f, size.y * 0.54f},
                    {.color = m_color.WithAlpha(GlowAlpha * m_shown), .add = true});
}
