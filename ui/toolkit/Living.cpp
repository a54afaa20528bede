#include "ui/toolkit/Living.h"

#include "engine/Clock.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/PictureSheets.h"
#include "engine/view/Image.h"

#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <numbers>

COMPONENT(Waving)
COMPONENT(Passers)
COMPONENT(Smoke)

namespace {

constexpr float BeatsPerSecond = 7.5f;                        // one at each fourth step
constexpr float ShareAcross = 0.618034f, ShareUp = 0.754878f; // their multiples spread evenly

// Stands still between the beats, or between each second one.
float Now(int beats = 1) {
    const float perSecond = BeatsPerSecond / beats;
    return std::floor(Time::Now(Clock::Real) * perSecond + 0.01f) / perSecond;
}

float Fraction(float value) {
    return value - std::floor(value);
}

struct Range {
    const char* name;
    float value, least, most;
};

std::string FaultIn(std::initializer_list<Range> ranges) {
    for (const auto& [name, value, least, most] : ranges)
        if (!(value >= least && value <= most))
            return fmt::format("{} is {}, and must lie between {} and {}", name, value, least, most);
    return "";
}

} // namespace

std::string Waving::Fault() const {
    return FaultIn({{"m_sway", m_sway, -200, 200}, {"m_seconds", m_seconds, 0.1f, 1000}});
}

void Waving::Started() {
    if (!Fault().empty()) return; // the image stays as it is
    m_image = Owner().Get<Image>();
    m_image->Shown = false;
}

// The cloth is cut into strips, each sheared so that it meets its neighbours. What turns from the light is darker.
void Waving::Draw(Canvas& canvas, Vec2 size, ControlState, float) {
    constexpr float WavesAcross = 0.8f, Shade = 0.9f, WidestStrip = 12;
    if (!m_image || !m_image->GetPicture()) return;
    const Image& image = *m_image;
    const Affine& toPixels = canvas.ToPixels();
    const Sheet& sheet =
        image.GetPicture()->Sheets().Near({size.x * toPixels.across.Length(), size.y * toPixels.down.Length()});
    const float length = m_hanging ? size.y : size.x;
    const int strips = int(std::ceil(length / WidestStrip));
    const float strip = length / strips;
    const Vec2 perUnit{sheet.Width() / size.x, sheet.Height() / size.y};
    const auto swayAt = [&](float at) {
        const float free = m_heldRight ? 1 - at / length : at / length;
        return m_sway * free * std::sin(2 * std::numbers::pi_v<float> * (free * WavesAcross - Now() / m_seconds));
    };
    for (int i = 0; i < strips; ++i) {
        const float at = i * strip, sway = swayAt(at), slope = (swayAt(at + strip) - sway) / strip;
        const Rect part = m_hanging ? Rect{0, at, size.x, strip} : Rect{at, 0, strip, size.y};
        Affine shear;
        (m_hanging ? shear.down.x : shear.across.y) = slope;
        (m_hanging ? shear.origin.x : shear.origin.y) = sway - slope * at;
        const float light = 1 - Shade * std::clamp(slope, 0.0f, 0.4f);
        const Color tint{image.Tint.r * light, image.Tint.g * light, image.Tint.b * light, image.Tint.a};
        const Canvas::Scope scope(canvas);
        canvas.Transform(shear);
        canvas.Draw(sheet, {part.x * perUnit.x, part.y * perUnit.y, part.width * perUnit.x, part.height * perUnit.y},
                    part, tint);
    }
}

std::string Passers::Fault() const {
    return FaultIn({{"m_frames", float(m_frames), 1, 100},
                    {"m_kinds", float(m_kinds), 1, 100},
                    {"m_count", float(m_count), 1, 100},
                    {"m_beats", float(m_beats), 1, 100},
                    {"m_framesPerSecond", m_framesPerSecond, 0, 30},
                    {"m_speed", m_speed, -1000, 1000}});
}

void Passers::Started() {
    if (!Fault().empty()) return;
    const int pictures = m_frames * m_kinds;
    for (int number = 1; number <= pictures; ++number)
        m_shown.push_back(Picture::Get(pictures == 1 ? m_picture : m_picture + "-" + std::to_string(number)));
    if (!m_cloth.empty()) m_shownCloth = Picture::Get(m_cloth);
}

void Passers::Draw(Canvas& canvas, Vec2 size, ControlState, float) {
    if (m_shown.empty() || !(size.x > 0)) return;
    const float now = Now(m_beats), way = now * m_speed / size.x, step = m_even ? 1.0f / m_count : ShareAcross;
    for (int i = 0; i < m_count; ++i) {
        const float x = Fraction((i + 0.5f) * step + way) * size.x;
        const int frame = int(now * m_framesPerSecond + i * ShareAcross * m_frames) % m_frames;
        const Picture& shown = *m_shown[i % m_kinds * m_frames + frame];
        const Vec2 own = shown.Size();
        const Rect box{x - own.x / 2, size.y - own.y - Fraction(i * ShareUp) * m_depth - x / size.x * m_climb, own.x,
                       own.y};
        const float alpha = m_fade > 0 ? std::min({x / m_fade, (size.x - x) / m_fade, 1.0f}) : 1;
        const bool flip = m_speed < 0;
        canvas.Draw(shown, box, {.color = Light.WithAlpha(alpha), .flip = flip});
        if (m_shownCloth) canvas.Draw(*m_shownCloth, box, {.color = Cloth.WithAlpha(alpha), .flip = flip});
    }
}

std::string Smoke::Fault() const {
    return FaultIn({{"m_puffs", float(m_puffs), 1, 100}, {"m_seconds", m_seconds, 0.1f, 1000}});
}

void Smoke::Started() {
    if (Fault().empty()) m_puff = Picture::Get(m_picture);
}

void Smoke::Draw(Canvas& canvas, Vec2 size, ControlState, float) {
    constexpr float LeastWidth = 0.3f;
    if (!m_puff) return;
    canvas.Glide(); // so slow a way would be seen to go in steps
    for (int i = 0; i < m_puffs; ++i) {
        const float age = Fraction(Now() / m_seconds + float(i) / m_puffs);
        const float width = size.x * (LeastWidth + (1 - LeastWidth) * age);
        const float height = width * m_puff->Size().y / m_puff->Size().x;
        const float alpha = m_alpha * std::min(age * 5, 1.0f) * (1 - age);
        canvas.Draw(*m_puff, {(size.x - width) * age, (size.y - height) * (1 - age), width, height},
                    {.color = Palette::White.WithAlpha(alpha)});
    }
}
