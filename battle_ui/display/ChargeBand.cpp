/*
 * Animates the band behind a charging general. Show gathers the runners, Step advances the clocks
 * and the bodies, and Draw lays ground, men, dark part with lines and finally the rims over one
 * another. Opening follows from the time since the start; Close merely starts a countdown, and
 * IsClosed tells when it has run out. Draw adds the part of a step already gone by, so that motion
 * is smooth between steps.
 */
#include "battle_ui/display/ChargeBand.h"

#include "battle/WarControl.h"
#include "battle/men/SoldierControl.h"
#include "core/Random.h"
#include "engine/Frame.h"
#include "engine/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/figure/Body.h"

#include <algorithm>
#include <cmath>

COMPONENT(ChargeBand)

// It is drawn for a general at the left end, who charges to the right, and mirrored for the other.
namespace {

constexpr float OpenSeconds = 0.3f;
constexpr float GroundFrom = 1030, Slope = 0.26f; // where the open ground begins above, and farther for each unit down
// 21 men in 3 ranks make 7 files.
constexpr int Ranks = 3, MostMen = 21;
constexpr float ShareAcross = 0.618034f, ShareUp = 0.754878f; // their multiples spread evenly

float Fraction(float value) {
    return value - std::floor(value);
}

} // namespace

void ChargeBand::Show(Side side) {
    const WarControl& war = WarControl::Instance();
    m_side = side;
    for (Ref<SoldierControl> soldier : war.SoldiersOf(side)) {
        // Empty entries take no place, so ranks and files fill without gaps.
        if (!soldier || m_men.size() == MostMen) continue;
        const Look look = LookOfSoldier(*soldier->m_forceData, soldier->m_isCavalry, side, war.Liveries[side]);
        const auto body = std::make_shared<Body>(look.dress.figure, look.dress.wear);
        body->PlayAs(look.dress.run, true);
        // A random start keeps the men from running in step.
        body->Advance(Random::Looks().Between(0, 1));
        // Both numbers come from the count before this man is added: the fifth, at count 4, gets
        // rank 1 and file 1.
        m_men.push_back({body, int(m_men.size()) % Ranks, int(m_men.size()) / Ranks});
    }
    // The highest rank is farthest from the viewer, so it must be drawn first for nearer men to
    // cover it.
    std::ranges::stable_sort(m_men, std::greater(), &Man::rank);
}

void ChargeBand::Close() {
    m_isClosing = true;
}

void ChargeBand::Step() {
    const float seconds = Time::Delta(Clock::Real);
    m_seconds += seconds;
    if (m_isClosing) m_leftOpen -= seconds;
    for (const Man& man : m_men) man.body->Advance(seconds);
}

void ChargeBand::Draw(Canvas& canvas, Vec2 size, ControlState, float blend) {
    constexpr float RushUnits = 900, Edge = 5;
    const float ahead = blend * Frame::StepSeconds, seconds = m_seconds + ahead;
    // Runs from 0 to 1 while the countdown falls from CloseSeconds to 0; clamped because drawing
    // may look past its end.
    const float closed = m_isClosing ? std::clamp(1 - (m_leftOpen - ahead) / CloseSeconds, 0.0f, 1.0f) : 0;
    const float opened = Eased(Ease::OutCubic, std::min(seconds / OpenSeconds, 1.0f));
    const float height = size.y * opened * (1 - Eased(Ease::InQuad, closed));
    // Below this height the two rims would overlap.
    if (height < 2 * Edge) return;
    const Canvas::Scope scope(canvas);
    // Turns x into size.x - x, so all that follows can be reckoned for the left end.
    if (m_side == Side::Right) canvas.Transform({.across = {-1, 0}, .origin = {size.x, 0}});
    canvas.Clip({0, (size.y - height) / 2, size.x, height});
    DrawGround(canvas, size, seconds);
    // The men start 900 units behind their places, reach them as the band has opened, and run up
    // to 900 ahead while it closes.
    DrawMen(canvas, ahead, RushUnits * (opened - 1 + Eased(Ease::InQuad, closed)));
    DrawLines(canvas, size, seconds);
    for (const float y : {(size.y - height) / 2, (size.y + height) / 2 - Edge})
        canvas.Fill({0, y, size.x, Edge}, Palette::Cinnabar);
}

// It flies past beneath them.
void ChargeBand::DrawGround(Canvas& canvas, Vec2 size, float seconds) const {
    constexpr float UnitsASecond = 1100;
    const float width = m_ground->Size().x * size.y / m_ground->Size().y;
    // Starts up to one picture width left of GroundFrom, so that no gap opens as the tiles move
    // left; the dark part drawn later covers the surplus.
    for (float x = GroundFrom - width * Fraction(seconds * UnitsASecond / width); x < size.x; x += width)
        canvas.Draw(*m_ground, {x, 0, width, size.y});
}

// rush: units that they are ahead of their places.
void ChargeBand::DrawMen(Canvas& canvas, float ahead, float rush) const {
    constexpr float FirstX = 1110, FileUnits = 175, RankUnits = 58, FarY = 352, RankY = 112, UnitsASecond = 22;
    constexpr float FarSize = 1.6f, Nearer = 0.38f;
    for (const auto& [body, rank, file] : m_men) {
        const int near = Ranks - 1 - rank;
        const float size = FarSize + Nearer * near;
        // The ranks are shifted by 0, 116 and 58 units from far to near, lest the men stand in
        // straight columns.
        const float x = FirstX + FileUnits * file + RankUnits * ((near * 2) % Ranks) + UnitsASecond * m_seconds + rush;
        const Canvas::Scope scope(canvas);
        canvas.Glide();
        canvas.Transform(Affine::Move({x + UnitsASecond * ahead, FarY + RankY * near}) * Affine::Scale({size, size}));
        body->Draw(canvas, {}, ahead);
    }
}

// The dark part, where he stands and speaks, with its lines.
void ChargeBand::DrawLines(Canvas& canvas, Vec2 size, float seconds) const {
    constexpr int Lines = 46;
    constexpr float RimWidth = 8;
    {
        const Canvas::Scope scope(canvas);
        // Shears the two upright rectangles below: at y = 100 their edge lies 26 units farther
        // right.
        canvas.Transform({.down = {Slope, 1}, .origin = {GroundFrom, 0}});
        canvas.Fill({-2 * GroundFrom, 0, 2 * GroundFrom, size.y}, Palette::Lacquer0);
        canvas.Fill({-RimWidth, 0, RimWidth, size.y}, Palette::CinnabarL);
    }
    constexpr std::array Colors{Palette::Cinnabar, Color::Hex(0x7E231A), Palette::Bronze2};
    for (int i = 0; i < Lines; ++i) {
        const float along = Fraction(i * ShareAcross), up = Fraction(i * ShareUp);
        const float length = 240 + 620 * up, speed = 1500 + 1500 * along, way = size.x + length;
        // A line enters just beyond the right edge and has wholly passed the left one when the
        // fraction wraps, so its jump back isn't seen.
        const float x = way * (1 - Fraction(along + seconds * speed / way)) - length;
        // Few in the middle, where there are words.
        const float off = std::pow(Fraction(i * ShareAcross * ShareUp), 1.7f) / 2;
        canvas.Draw(*m_line, {x, size.y * (i % 2 ? off : 1 - off), length, 2 + 8 * up},
                    {.color = Colors[i % Colors.size()].WithAlpha(0.3f + 0.5f * along)});
    }
}
