/*
 * Moves the map's ornaments by the game's clock: flags that wave and clouds that drift. Created
 * draws the chance values and Step carries them on. A flag's shape follows from m_offset, so it is
 * held still by not advancing that; a cloud that has left on one side is given a new speed and
 * height and comes in again.
 */
#include "campaign/map/Decorations.h"

#include "core/Random.h"
#include "engine/Clock.h"
#include "engine/draw/Canvas.h"
#include "ui/toolkit/Portraits.h"

COMPONENT(WorldMapCloupControl)

namespace {

constexpr int FlagStrips = 3;
constexpr float WaveRadiansPerSecond = 5, WaveRadiansPerStrip = 1.5f;
constexpr float CloudsAcross = 1200, CloudsUp = 550; // either way from the middle

float AnyCloudSpeed() {
    return Random::Looks().Between(10, 50) * (Random::Looks().Range(0, 2) ? 1 : -1);
}

float AnyCloudHeight() {
    return Random::Looks().Between(-CloudsUp, CloudsUp);
}

} // namespace

void FlagFloatControl::Created() {
    m_strength = Random::Looks().Between(2, 4);
    m_offset = Random::Looks().Between(0, 10);
}

void FlagFloatControl::Step() {
    if (!IsStill) m_offset += Time::Delta(Clock::Game);
}

Color FlagFloatControl::ClothColor() const {
    return Utility::GetClothColor(Sprite);
}

// Upright strips, each sheared so that its edges meet its neighbours'.
void FlagFloatControl::Draw(Canvas& canvas, float) {
    const Rect box = Affine::Scale({1, -1}).Bounds(Bounds());
    if (!Sprite || !canvas.Shows(box)) return;
    const float width = box.width / FlagStrips, swing = box.height * m_strength / 100;
    const auto lift = [&](int edge) {
        // The root is 0 at edge 0, so the cloth stays fast at the pole, and grows outwards; each
        // edge follows the one before by 1.5 radians.
        return swing * std::sqrt(float(edge)) * std::sin(m_offset * WaveRadiansPerSecond - edge * WaveRadiansPerStrip);
    };
    for (int strip = 0; strip < FlagStrips; ++strip) {
        const Canvas::Scope scope(canvas);
        const float left = box.x + strip * width, slope = (lift(strip + 1) - lift(strip)) / width;
        // Clipped before the shear, in upright strips. The last edge swings by at most √3, about
        // 1.73 times swing, so a margin of 2 cuts nothing off.
        canvas.Clip({left, box.y - 2 * swing, width, box.height + 4 * swing});
        // At x = left the shift is lift(strip), at left + width it is lift(strip + 1), which is
        // where the next strip begins.
        canvas.Transform({{1, slope}, {0, 1}, {0, lift(strip) - slope * left}});
        canvas.Draw(*Sprite, box, {.color = Tint});
    }
}

void WorldMapCloupControl::Created() {
    for (const Ref<Object>& cloud : m_clouds) {
        cloud->SetPosition({Random::Looks().Between(-CloudsAcross, CloudsAcross), AnyCloudHeight()});
        // One speed for each cloud, under the same index; Step relies on this.
        m_speed.push_back(AnyCloudSpeed());
    }
}

void WorldMapCloupControl::Step() {
    for (size_t i = 0; i < m_clouds.size(); ++i) {
        if (!m_clouds[i]) continue;
        Object& cloud = *m_clouds[i];
        cloud.MoveTo(cloud.Position() + Vec3{m_speed[i] * Time::Delta(Clock::Game), 0});
        // Measured along the drift: at speed -20 and x -1201 this is 1201, so the cloud is out.
        if (cloud.Position().x * std::copysign(1, m_speed[i]) <= CloudsAcross) continue;
        m_speed[i] = AnyCloudSpeed();
        // The new speed must be drawn first, as its sign picks the side: at 30 the cloud starts
        // from -1200.
        cloud.SetPosition({std::copysign(CloudsAcross, -m_speed[i]), AnyCloudHeight()});
    }
}
