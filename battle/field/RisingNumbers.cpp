/*
 * Shows losses, gains and short words that rise and fade over the field. The constructor lays out
 * every sign once, and drawing puts numbers together from these. The public calls go through one
 * private Add, which joins a blow to a recent one nearby or takes the next of 12 slots.
 * DrawThrough works out age, size and fading from the real clock, so nothing is stepped.
 */
#include "battle/field/RisingNumbers.h"

#include "core/Random.h"
#include "engine/Clock.h"
#include "engine/Tween.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"

#include <algorithm>
#include <fmt/format.h>

namespace {

constexpr std::string_view Signs = "0123456789-+!<>"; // the last three stand for words
constexpr std::string_view Words[] = {"一击致命", "敌兵", "我兵"};
// 15 signs less 3 words gives 12, the place of '!'. The last signs, the words and the values of
// Word must keep the same order, and m_signs needs a slot for each sign.
constexpr size_t FirstWord = Signs.size() - std::size(Words);
constexpr float Seconds = 1.1f, TollSeconds = 2;
constexpr float RiseUnits = 60; // canvas units
constexpr float UsualSize = 46, LargestSize = 72;
constexpr float LossOfLargest = 60;
constexpr Color Loss = Color::Hex(0xFFC069), Gain = Color::Hex(0x9BE3B4);

} // namespace

RisingNumbers::RisingNumbers() {
    SortingOrder = 200; // before any effect
    for (size_t i = 0; i < Signs.size(); ++i) {
        // Laid out at the largest size so that a usual number stays sharp even when it springs up:
        // 46 / 72 * 1.5 is still below 1.
        const TextStyle style{.size = LargestSize, .bold = true, .outline = true, .tags = false};
        const std::string_view text = i < FirstWord ? Signs.substr(i, 1) : Words[i - FirstWord];
        m_signs[i].Set(text, style, TextLayout::Measure(text, style));
    }
}

// Blows that fall together count as one.
void RisingNumbers::Add(Number added, float togetherUnits, float togetherSeconds) {
    if (added.loss == 0 && added.word == None) return;
    added.startTime = Time::Now(Clock::Real);
    for (Number& number : m_numbers)
        if (added.loss != 0 && number.word == added.word && number.startTime > added.startTime - togetherSeconds &&
            (number.place - added.place).Length() < togetherUnits) {
            // The older number keeps its place and start, so 12 and then 9 within the time show as
            // -21 without rising anew. Unbroken blows thus start a fresh number now and then. A
            // kill has no loss and is never joined.
            number.loss += added.loss;
            return;
        }
    added.place.x += Random::Looks().Between(-14, 14); // or two blows would hide each other
    m_numbers[m_added++ % m_numbers.size()] = added;
}

void RisingNumbers::Add(Vec3 place, int loss) {
    Add({place, loss}, 40, 0.25f);
}

void RisingNumbers::AddKill(Vec3 place) {
    Add({.place = place, .word = Kill}, 0, 0);
}

void RisingNumbers::AddToll(Vec3 place, Side victims, int men) {
    // The player's army is the right one here, so victims on the left are the enemy's. The wider
    // reach and longer time gather the many deaths of one magic into one toll.
    Add({.place = place, .loss = men, .word = victims == Side::Left ? Theirs : Ours}, 160, 0.6f);
}

void RisingNumbers::DrawThrough(const Projection& camera, const Placement& field, Canvas& canvas, float) {
    for (const Number& number : m_numbers) {
        const bool isToll = number.word == Theirs || number.word == Ours;
        const float passed = float(Time::Now(Clock::Real) - number.startTime) / (isToll ? TollSeconds : Seconds);
        if (number.startTime < 0 || passed >= 1) continue;
        std::array<char, 16> text{number.word};
        // A word takes the first character and the digits follow; without one they overwrite the
        // zero there. A loss of 120 on the left gives "<-120", a gain of 8 gives "+8", and a kill
        // just "!".
        char* const digits = text.data() + (number.word != None);
        char* end = digits;
        if (number.loss != 0) end = fmt::format_to_n(digits, text.end() - digits, "{:+}", -number.loss).out;
        const std::string_view shown{text.data(), end};
        // The search must succeed, so whatever the format can produce has to be among Signs.
        const auto signOf = [&](char sign) -> const TextLayout& { return m_signs[Signs.find(sign)]; };
        float width = 0;
        for (char sign : shown) width += signOf(sign).Bounds().width;

        // It springs up a little too large, and fades at the end.
        const float size =
            std::min(UsualSize + std::abs(number.loss) / LossOfLargest * (LargestSize - UsualSize), LargestSize);
        // A loss of 30 has size 59, and 60 or more has 72. The extra half is gone after an eighth
        // of the time, about 0.14 s for a blow.
        const float scale = size / LargestSize * (1 + 0.5f * std::max(0.0f, 1 - passed * 8));
        const Canvas::Scope scope(canvas);
        canvas.Transform(Affine::Move(camera.ToCanvas(field.ToWorld(number.place)) -
                                      Vec2{0, RiseUnits * Eased(Ease::OutQuad, passed)}) *
                         Affine::Scale({scale, scale}));
        // Ours is tested first, so the player's own dead are red whatever the number.
        const Color color = number.word == Ours ? Palette::CinnabarL : number.loss < 0 ? Gain : Loss;
        float x = -width / 2;
        for (char sign : shown) {
            const Rect bounds = signOf(sign).Bounds();
            // Taking off bounds.x removes the sign's own left margin, so that widths add up to the
            // measured total. Opacity stays full for two thirds of the time and then falls to 0.
            canvas.Draw(signOf(sign), {x - bounds.x, -bounds.height},
                        color.WithAlpha(std::min(1.0f, 3 * (1 - passed))));
            x += bounds.width;
        }
    }
}
