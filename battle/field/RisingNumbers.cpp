#include "battle/field/RisingNumbers.h"

#include "core/Random.h"
#include "engine/Clock.h"
#include "engine/Tween.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"

#include <algorithm>
#include <fmt/format.h>

namespace {

constexpr std::string_view Signs = "0123456789-+!"; // the last stands for a word
constexpr std::string_view KillWord = "一击毙敌";
constexpr float Seconds = 1.1f, RiseUnits = 60; // canvas units
constexpr float UsualSize = 46, LargestSize = 72;
constexpr float LossOfLargest = 60;
constexpr Color Loss = Color::Hex(0xFFC069), Gain = Color::Hex(0x9BE3B4);

} // namespace

RisingNumbers::RisingNumbers() {
    SortingOrder = 200; // before any effect
    for (size_t i = 0; i < Signs.size(); ++i) {
        const TextStyle style{.size = LargestSize, .bold = true, .outline = true, .tags = false};
        const std::string_view text = Signs[i] == '!' ? KillWord : Signs.substr(i, 1);
        m_signs[i].Set(text, style, TextLayout::Measure(text, style));
    }
}

void RisingNumbers::Add(Vec3 place, int loss) {
    if (loss == 0) return;
    // Blows that fall together count as one.
    constexpr float TogetherSeconds = 0.25f, TogetherUnits = 40;
    const double now = Time::Now(Clock::Real);
    for (Number& number : m_numbers)
        if (!number.isKill && number.startTime > now - TogetherSeconds &&
            (number.place - place).Length() < TogetherUnits) {
            number.loss += loss;
            return;
        }
    const Vec3 aside{Random::Looks().Between(-14, 14), 0, 0}; // or two blows would hide each other
    m_numbers[m_added++ % m_numbers.size()] = {place + aside, loss, now};
}

void RisingNumbers::AddKill(Vec3 place) {
    m_numbers[m_added++ % m_numbers.size()] = {place, 0, Time::Now(Clock::Real), true};
}

void RisingNumbers::DrawThrough(const Projection& camera, const Placement& field, Canvas& canvas, float) {
    for (const Number& number : m_numbers) {
        const float passed = float(Time::Now(Clock::Real) - number.startTime) / Seconds;
        if (number.startTime < 0 || passed >= 1) continue;
        std::array<char, 16> text;
        std::string_view shown = Signs.substr(Signs.size() - 1);
        if (!number.isKill)
            shown = {text.data(), fmt::format_to_n(text.data(), text.size(), "{:+}", -number.loss).size};
        const auto signOf = [&](char sign) -> const TextLayout& { return m_signs[Signs.find(sign)]; };
        float width = 0;
        for (char sign : shown) width += signOf(sign).Bounds().width;

        // It springs up a little too large, and fades at the end.
        const float size =
            std::min(UsualSize + std::abs(number.loss) / LossOfLargest * (LargestSize - UsualSize), LargestSize);
        const float scale = size / LargestSize * (1 + 0.5f * std::max(0.0f, 1 - passed * 8));
        const Canvas::Scope scope(canvas);
        canvas.Transform(Affine::Move(camera.ToCanvas(field.ToWorld(number.place)) -
                                      Vec2{0, RiseUnits * Eased(Ease::OutQuad, passed)}) *
                         Affine::Scale({scale, scale}));
        float x = -width / 2;
        for (char sign : shown) {
            const Rect bounds = signOf(sign).Bounds();
            canvas.Draw(signOf(sign), {x - bounds.x, -bounds.height},
                        (number.loss > 0 || number.isKill ? Loss : Gain).WithAlpha(std::min(1.0f, 3 * (1 - passed))));
            x += bounds.width;
        }
    }
}
