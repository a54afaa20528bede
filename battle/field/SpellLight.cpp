#include "battle/field/SpellLight.h"

#include "battle/field/WarSceneView.h"
#include "engine/Clock.h"
#include "engine/draw/Ground.h"
#include "engine/draw/SpriteRenderer.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float Seconds = 1;
constexpr float Dusk = 0.9f, DuskOnSnow = 0.6f; // of the usual light, so that what shines stands out
constexpr float GlowAlpha = 0.4f;
constexpr float Hue = 0.5f, HueOnSnow = 0.2f; // of the light's own, or grass would turn to sand

} // namespace

SpellLight::SpellLight(Ref<Ground> ground, Ref<Object> men, bool isOnSnow)
    : m_ground(ground), m_men(men), m_near(ground->NearTint), m_far(ground->FarTint), m_hue(isOnSnow ? HueOnSnow : Hue),
      m_dusk(isOnSnow ? DuskOnSnow : Dusk) {
    const PicturePtr glow = Picture::Find("Shape/WarScene/Glow");
    if (!glow) return;
    m_glow = Object::Create("Glow", men).AddComponent<SpriteRenderer>();
    m_glow->Sprite = glow;
    m_glow->AddsLight = true;
    m_glow->SortingOrder = WarSceneView::ShadowOrder - 2;
    m_glow->Owner().SetActive(false);
}

void SpellLight::Shine(Color color) {
    if (m_pictures.empty()) Gather(Owner());
    m_color = color;
    m_isOn = true;
}

void SpellLight::Gather(const Object& object) {
    if (&object == m_men.Get()) return;
    if (const Ref<SpriteRenderer> sprite = object.Get<SpriteRenderer>()) m_pictures.push_back({sprite, sprite->Tint});
    for (const Object* child : object.Children()) Gather(*child);
}

void SpellLight::Step() {
    const float way = Time::Delta(Clock::Real) / Seconds;
    const float share = std::clamp(m_share + (m_isOn ? way : -way), 0.0f, 1.0f);
    if (m_glow && share > 0) m_glow->Owner().MoveTo({Ref(Owner().Get<WarSceneView>())->SeenX(), 0, 0});
    if (std::exchange(m_share, share) != share) Apply();
}

void SpellLight::Apply() {
    const Color seen = Lerp(Palette::White, m_color, m_hue);
    const Color light = Lerp(Palette::White, (seen * m_dusk).WithAlpha(1), m_share);
    m_ground->NearTint = m_near * light;
    m_ground->FarTint = m_far * light;
    for (const Lit& lit : m_pictures)
        if (lit.sprite) lit.sprite->Tint = lit.own * light;
    if (!m_glow) return;
    m_glow->Owner().SetActive(m_share > 0);
    m_glow->Tint = m_color.WithAlpha(GlowAlpha * m_share);
}
