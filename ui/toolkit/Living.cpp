/*
 * Moves the scenery by the real clock: waving cloth, passers, somebody at work, smoke, and the
 * small motions of a figure. The widgets work out places and frames anew from Now in each Draw
 * instead of adding up steps, so a late frame causes no drift. Started gets the picture only if
 * Fault finds nothing; otherwise Draw has nothing to show and returns at once. AtEase and Nodding
 * act in Step instead, on the skeleton or the element that they belong to.
 */
#include "ui/toolkit/Living.h"

#include "engine/Clock.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/PictureSheets.h"
#include "engine/figure/Body.h"
#include "engine/view/Image.h"

#include <algorithm>
#include <cmath>
#include <fmt/core.h>
#include <numbers>

COMPONENT(Waving)
COMPONENT(Passers)
COMPONENT(Doing)
COMPONENT(Smoke)
COMPONENT(AtEase)
COMPONENT(Nodding)

namespace {

constexpr float BeatsPerSecond = 30;                          // one at each step
constexpr float ShareAcross = 0.618034f, ShareUp = 0.754878f; // their multiples spread evenly

// Stands still for so many of them.
float Now(int beats = 1) {
    // With beats = 3 time moves on 10 times a second, and 1.27 gives 1.2. The 0.01 keeps a time
    // that rounding puts just below a beat from falling back to the one before.
    const float perSecond = BeatsPerSecond / beats;
    return std::floor(Time::Now(Clock::Real) * perSecond + 0.01f) / perSecond;
}

// Below zero too, floor keeps the result from 0 up to 1: -0.25 gives 0.75. Passers that go to the
// left need that.
float Fraction(float value) {
    return value - std::floor(value);
}

// The part that has cloth, between its first and its last row. Most of a cape's picture is clear, and need not be
// drawn again.
Rect WithoutClearRows(const Sheet& sheet, Rect source) {
    // Rounded outwards, as a strip may begin or end within a pixel, but not past the edge of the
    // sheet.
    const int left = int(source.x), right = std::min(int(std::ceil(source.x + source.width)), sheet.Width());
    int top = int(source.y), bottom = std::min(int(std::ceil(source.y + source.height)), sheet.Height());
    const auto isClear = [&](int y) {
        return std::all_of(sheet.Row(y) + left, sheet.Row(y) + right, [](Pixel pixel) { return pixel == 0; });
    };
    while (top < bottom && isClear(top)) ++top;
    while (top < bottom && isClear(bottom - 1)) --bottom;
    // Back within the source, so that strips do not overlap. One without any cloth ends up with
    // height 0, and Draw skips it.
    const float from = std::max(float(top), source.y), to = std::min(float(bottom), source.y + source.height);
    return {source.x, from, source.width, std::max(to - from, 0.0f)};
}

std::vector<PicturePtr> Numbered(const std::string& name, int count) {
    if (count == 1) return {Picture::Get(name)};
    std::vector<PicturePtr> pictures;
    for (int number = 1; number <= count; ++number)
        pictures.push_back(Picture::Get(name + "-" + std::to_string(number)));
    return pictures;
}

struct Range {
    const char* name;
    float value, least, most;
};

// Tells of the first value out of its range; empty if there is none. The test is negated so that
// NaN, which fails every comparison, counts as a fault too.
std::string FaultIn(std::initializer_list<Range> ranges) {
    for (const auto& [name, value, least, most] : ranges)
        if (!(value >= least && value <= most))
            return fmt::format("{} is {}, and must lie between {} and {}", name, value, least, most);
    return "";
}

} // namespace

std::string Waving::Fault() const {
    return FaultIn(
        {{"m_sway", m_sway, -200, 200}, {"m_seconds", m_seconds, 0.1f, 1000}, {"m_beats", float(m_beats), 1, 100}});
}

void Waving::Started() {
    if (!Fault().empty()) return; // the image stays as it is
    m_image = Owner().Get<Image>();
    // Draw paints in its place, but still reads the picture and the tint from it, so later changes
    // to them show.
    m_image->Shown = false;
}

void Waving::Cut(const Sheet& sheet, Vec2 size) {
    constexpr float WidestStrip = 24, MostStrips = 100; // a script may ask for any size
    // The search for clear rows reads pixels, so it is repeated only for another edition of the
    // sheet or another size.
    if (m_cutEdition == sheet.Edition() && m_cutSize == size) return;
    m_cutEdition = sheet.Edition();
    m_cutSize = size;
    const float length = m_hanging ? size.y : size.x;
    const float wanted = std::ceil(length / WidestStrip);
    // A length of 100 gives 5 strips; 5000 would give 209, and stops at 100. There is at least
    // one, as their number is divided by.
    m_strips.resize(wanted > 1 ? size_t(std::min(wanted, MostStrips)) : 1);
    const Rect whole = sheet.Box().ToRect();
    const float strip = (m_hanging ? whole.height : whole.width) / m_strips.size();
    for (size_t i = 0; i < m_strips.size(); ++i)
        m_strips[i] = WithoutClearRows(sheet, m_hanging ? Rect{0, i * strip, whole.width, strip}
                                                        : Rect{i * strip, 0, strip, whole.height});
}

// The cloth is cut into strips, each sheared so that it meets its neighbours. What turns from the light is darker.
void Waving::Draw(Canvas& canvas, Vec2 size, ControlState, float) {
    constexpr float WavesAcross = 0.8f, Shade = 0.9f;
    if (!m_image || !m_image->GetPicture()) return;
    const Image& image = *m_image;
    const Affine& toPixels = canvas.ToPixels();
    const Sheet& sheet =
        image.GetPicture()->Sheets().Near({size.x * toPixels.across.Length(), size.y * toPixels.down.Length()});
    Cut(sheet, size);
    const float length = m_hanging ? size.y : size.x, strip = length / m_strips.size();
    const Affine fromSheet = Affine::Scale({size.x / sheet.Width(), size.y / sheet.Height()});
    const float wave = Now(m_beats) / m_seconds;
    // `free` is 0 where the cloth is held and 1 at the loose edge, and the sway grows with it, so
    // the held edge stays put. With m_sway 6 and wave 0, the middle moves by 6 * 0.5 * sin(0.8 *
    // pi), about 1.8.
    const auto swayAt = [&](float at) {
        const float free = m_heldRight ? 1 - at / length : at / length;
        return m_sway * free * std::sin(2 * std::numbers::pi_v<float> * (free * WavesAcross - wave));
    };
    for (size_t i = 0; i < m_strips.size(); ++i) {
        const Rect& source = m_strips[i];
        if (source.height == 0) continue;
        // The shear below moves the start of a strip by `sway`, and its end by what the next one
        // starts with. So no gap opens between them.
        const float at = i * strip, sway = swayAt(at), slope = (swayAt(at + strip) - sway) / strip;
        Affine shear;
        (m_hanging ? shear.down.x : shear.across.y) = slope;
        (m_hanging ? shear.origin.x : shear.origin.y) = sway - slope * at;
        // Only a slope above 0 darkens: 0.2 gives 0.82, and from 0.4 on it stays at 0.64.
        const float light = 1 - Shade * std::clamp(slope, 0.0f, 0.4f);
        const Color tint{image.Tint.r * light, image.Tint.g * light, image.Tint.b * light, image.Tint.a};
        // Each shear is reckoned from the unsheared box, so it must not last into the next strip.
        const Canvas::Scope scope(canvas);
        canvas.Transform(shear);
        canvas.Draw(sheet, source, fromSheet.Bounds(source), tint);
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
    m_shown = Numbered(m_picture, m_frames * m_kinds);
    if (!m_cloth.empty()) m_shownCloth = Picture::Get(m_cloth);
}

void Passers::Draw(Canvas& canvas, Vec2 size, ControlState, float) {
    if (m_shown.empty() || !(size.x > 0)) return;
    // `way` counts widths of the box. Four at even distances start at 0.125, 0.375, 0.625 and
    // 0.875 of it; after 1.2 widths the first is at 0.325.
    const float now = Now(m_beats), way = now * m_speed / size.x, step = m_even ? 1.0f / m_count : ShareAcross;
    for (int i = 0; i < m_count; ++i) {
        const float x = Fraction((i + 0.5f) * step + way) * size.x;
        // The share of i shifts the frame, so that those with several frames do not all walk in
        // step.
        const int frame = int(now * m_framesPerSecond + i * ShareAcross * m_frames + 0.01f) % m_frames;
        // The kinds take turns: with 2 kinds of 4 frames, i = 3 in frame 2 gets picture 1 * 4 + 2
        // = 6.
        const Picture& shown = *m_shown[i % m_kinds * m_frames + frame];
        const Vec2 own = shown.Size();
        const float up = Fraction(i * ShareUp) * m_depth + x / size.x * m_climb;
        const Rect box{x - own.x / 2, size.y - own.y - up, own.x, own.y};
        // x is the middle of the picture. With m_fade 30 it is half clear 15 units from an end and
        // quite clear at the end, which hides the leap to the other side.
        const float alpha = m_fade > 0 ? std::min({x / m_fade, (size.x - x) / m_fade, 1.0f}) : 1;
        const bool flip = m_speed < 0;
        canvas.Draw(shown, box, {.color = Light.WithAlpha(alpha), .flip = flip});
        if (m_shownCloth) canvas.Draw(*m_shownCloth, box, {.color = Cloth.WithAlpha(alpha), .flip = flip});
    }
}

std::string Doing::Fault() const {
    return FaultIn({{"m_frames", float(m_frames), 1, 100},
                    {"m_framesPerSecond", m_framesPerSecond, 1, 30},
                    {"m_seconds", m_seconds, 0.1f, 1000}});
}

void Doing::Started() {
    if (!Fault().empty()) return;
    m_shown = Numbered(m_picture, m_frames);
    m_began = Now();
}

// Breaks off what he is doing: Draw counts from m_began, so the first run starts at this beat.
void Doing::DoNow(int times) {
    m_began = Now();
    m_hurried = times;
}

void Doing::Draw(Canvas& canvas, Vec2 size, ControlState, float) {
    if (m_shown.empty()) return;
    const float once = m_frames / m_framesPerSecond, hurried = m_hurried * once, since = Now() - m_began;
    // Six frames at 15 a second take 0.4 seconds. After DoNow(3) the runs fill 1.2 seconds without
    // a rest; then the usual round begins, with a run of its own. max keeps a round from being
    // shorter than one run.
    const float time = since < hurried ? std::fmod(since, once) : std::fmod(since - hurried, std::max(m_seconds, once));
    const int frame = int(time * m_framesPerSecond + 0.01f);
    // Once the frames are through, he rests in the first until the round ends.
    canvas.Draw(*m_shown[frame < m_frames ? frame : 0], {0, 0, size.x, size.y}, {});
}

std::string Smoke::Fault() const {
    return FaultIn({{"m_puffs", float(m_puffs), 1, 100}, {"m_seconds", m_seconds, 0.1f, 1000}});
}

void Smoke::Started() {
    if (Fault().empty()) m_puff = Picture::Get(m_picture);
}

void Smoke::Draw(Canvas& canvas, Vec2 size, ControlState, float) {
    constexpr float LeastWidth = 0.3f;
    constexpr int Beats = 2; // it has no edge that would be seen to jump
    if (!m_puff) return;
    canvas.Glide(); // so slow a way would be seen to go in steps
    for (int i = 0; i < m_puffs; ++i) {
        // All puffs go the same way, evenly apart in age: 0.2 with five of them.
        const float age = Fraction(Now(Beats) / m_seconds + float(i) / m_puffs);
        const float width = size.x * (LeastWidth + (1 - LeastWidth) * age);
        const float height = width * m_puff->Size().y / m_puff->Size().x;
        // A puff comes in over the first fifth and thins out all the way: with m_alpha 0.6, age
        // 0.1 gives 0.27 and 0.5 gives 0.3. It is clear at both ends, so its new start is not
        // seen.
        const float alpha = m_alpha * std::min(age * 5, 1.0f) * (1 - age);
        canvas.Draw(*m_puff, {(size.x - width) * age, (size.y - height) * (1 - age), width, height},
                    {.color = Palette::White.WithAlpha(alpha)});
    }
}

void AtEase::Started() {
    m_figure = Owner().Get<Skeleton>();
}

void AtEase::Step() {
    Body* body = m_figure ? m_figure->GetBody() : nullptr;
    // Counts only while the clip has run to its end; otherwise it goes back to 0.
    m_still = body && body->IsFinished() ? m_still + Time::Delta(Clock::Real) : 0;
    if (m_still < m_seconds) return;
    m_guards = !m_guards;
    const char* clip = m_guards ? "guard" : "look";
    // "guard" comes first, then the two take turns. If the body lacks one, m_still is not set back
    // here, and the next step can try the other.
    if (body->HasClip(clip)) body->PlayAs(clip, false);
}

void Nodding::Step() {
    constexpr float NodSeconds = 1.6f;
    const float share = std::fmod(Now() + m_later, std::max(m_seconds, NodSeconds)) / NodSeconds;
    // Squared, so that the nod starts and ends softly. With m_degrees 5 it is at 5 * 0.5 = 2.5
    // after 0.4 seconds, and at the full 5 after 0.8.
    const float low = share < 1 ? std::sin(share * std::numbers::pi_v<float>) : 0;
    // Set from m_upright instead of added to the present angle, so that nothing is left over from
    // a nod.
    Owner().Rotation.z = m_upright - m_degrees * low * low;
}
