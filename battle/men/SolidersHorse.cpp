/*
 * Keeps a horse hidden from Make until Bolt places and shows it; Step then gallops it along x,
 * fades it and hides it again.
 */
#include "battle/men/SolidersHorse.h"

#include "battle/men/Looks.h"
#include "battle/rules/Pace.h"
#include "engine/Clock.h"

namespace {

constexpr float FadesAtX = 800, FarthestUnits = 1000, FadeSeconds = 0.5f;

} // namespace

SolidersHorse& SolidersHorse::Make(Object& parent, const ::Dress& dress, float scale) {
    auto& horse = Object::Create("Horse", parent).AddComponent<SolidersHorse>(dress.figure, dress.wear);
    horse.SharesPoses = true;
    horse.Play(dress.run);
    horse.Owner().Scale = {scale, scale, scale};
    horse.Owner().SetActive(false);
    return horse;
}

void SolidersHorse::Bolt(Vec3 from, int direction) {
    m_startX = from.x;
    Owner().SetPosition(from);
    // The sign turns the figure and tells Step which way to run; the size comes from y, which
    // stays unsigned.
    Owner().Scale.x = direction * Owner().Scale.y;
    Owner().SetActive(true);
}

void SolidersHorse::Step() {
    BodyRenderer::Step();
    const float seconds = Time::Delta(Clock::Game);
    const Vec3 place = Owner().Position() + Vec3{std::copysign(RUN_SPEED * seconds, Owner().Scale.x), 0, 0};
    Owner().MoveTo(place);
    // Bolting right from -700, it starts to fade just past 300; once begun, the fade goes on by
    // itself.
    if (Tint.a < 1 || std::abs(place.x) >= FadesAtX || std::abs(place.x - m_startX) > FarthestUnits)
        Tint.a -= seconds / FadeSeconds;
    if (Tint.a <= 0) Owner().SetActive(false);
}
