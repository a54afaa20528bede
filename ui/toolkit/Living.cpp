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

constexpr float BeatsPerSecond = 30;                          // one at each step
constexpr int SoftBeats = 2;                                  // cloth and smoke have no edge that would be seen to jump
constexpr float ShareAcross = 0.618034f, ShareUp = 0.754878f; // their multiples spread evenly

// Stands still for so many of them.
float Now(int beats) {
    const float perSecond = BeatsPerSecond / beats;
    return std::floor(Time::Now(Clock::Real) * perSecond + 0.01f) / perSecond;
}

float Fraction(float value) {
    return value - std::floor(value);
}

// The part that has cloth, between its first and its last row. Most of a cape's picture is clear, and need not be
// drawn again.
Rect WithoutClearRows(const Sheet& sheet, Rect source) {
    const int left = int(source.x), right = std::min(int(std::ceil(source.x + source.width)), sheet.Width());
    int top = int(source.y), bottom = std::min(int(std::ceil(source.y + source.height)), sheet.Height());
    const auto isClear = [&](int y) {
        return std::all_of(sheet.Row(y) + left, sheet.Row(y) + right, [](Pixel pixel) { return pixel == 0; });
    };
    while (top < bottom && isClear(top)) ++top;
    while (top < bottom && isClear(bottom - 1)) --bottom;
    const float from = std::max(float(top), source.y), to = std::min(float(bottom), source.y + source.height);
    return {source.x, from, source.width, std::max(to - from, 0.0f)};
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
    constexpr float WavesAcross = 0.8f, Shade = 0.9f, WidestStrip = 24;
    if (!m_image || !m_image->GetPicture()) return;
    const Image& image = *m_image;
    const Affine& toPixels = canvas.ToPixels();
    const Sheet& sheet =
        image.GetPicture()->Sheets().Near({size.x * toPixels.across.Length(), size.y * toPixels.down.Length()});
    const float length = m_hanging ? size.y : size.x;
    const int strips = int(std::ceil(length / WidestStrip));
    const float strip = length / strips;
    const Affine toSheet = Affine::Scale({sheet.Width() / size.x, sheet.Height() / size.y});
    const auto swayAt = [&](float at) {
        const float free = m_heldRight ? 1 - at / length : at / length;
        return m_sway * free *
               std::sin(2 * std::numbers::pi_v<float> * (free * WavesAcross - Now(SoftBeats) / m_seconds));
    };
    for (int i = 0; i < strips; ++i) {
        const float at = i * strip, sway = swayAt(at), slope = (swayAt(at + strip) - sway) / strip;
        const Rect whole = m_hanging ? Rect{0, at, size.x, strip} : Rect{at, 0, strip, size.y};
        const Rect source = WithoutClearRows(sheet, toSheet.Bounds(whole));
        if (source.height == 0) continue;
        Affine shear;
        (m_hanging ? shear.down.x : shear.across.y) = slope;
        (m_hanging ? shear.origin.x : shear.origin.y) = sway - slope * at;
        const float light = 1 - Shade * std::clamp(slope, 0.0f, 0.4f);
        const Color tint{image.Tint.r * light, image.Tint.g * light, image.Tint.b * light, image.Tint.a};
        const Canvas::Scope scope(canvas);
        canvas.Transform(shear);
        canvas.Draw(sheet, source, toSheet.Inverse().Bounds(source), tint);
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
        const float steps = now * m_framesPerSecond + i * ShareAcross * m_frames;
        const int frame = int(steps) % m_frames;
        const Picture& shown = *m_shown[i % m_kinds * m_frames + frame];
        const Vec2 own = shown.Size();
        const float up = Fraction(i * ShareUp) * m_depth + x / size.x * m_climb +
                         m_bob * std::abs(std::sin(std::numbers::pi_v<float> * steps));
        const Rect box{x - own.x / 2, size.y - own.y - up, own.x, own.y};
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
        const float age = Fraction(Now(SoftBeats) / m_seconds + float(i) / m_puffs);
        const float width = size.x * (LeastWidth + (1 - LeastWidth) * age);
        const float height = width * m_puff->Size().y / m_puff->Size().x;
        const float alpha = m_alpha * std::min(age * 5, 1.0f) * (1 - age);
        canvas.Draw(*m_puff, {(size.x - width) * age, (size.y - height) * (1 - age), width, height},
                    {.color = Palette::White.WithAlpha(alpha)});
    }
}
