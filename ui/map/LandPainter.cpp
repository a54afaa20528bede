/*
 * Turns a survey of the nearest places into coloured land. FindWater first fills a mask of land by
 * pixel, which the later steps sample or multiply into their alpha. Paint reads the survey's spots
 * as marks, which hold the colour here, the colour beyond the border, the depth and the strength,
 * and fills the pixels between spots with means of them. PaintLand runs survey, water and painting
 * in this order, and PaintedLand spreads the painting over workers in bands. Pack gives up the
 * mask and the sheet, so Unpack must come before further painting.
 */
#include "ui/map/LandPainter.h"

#include "core/Singleton.h"
#include "engine/Workers.h"
#include "engine/draw/PictureSheets.h"
#include "world/Pointers.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

namespace {

// In pixels.
constexpr float BandWidth = 16, LineWidth = 1.2f; // each on its side of a border
constexpr float WidestDarkBand = 50, DarkFillShare = 0.3f;
constexpr float WildernessFrom = 170, WildernessAt = 230; // from the nearest place
constexpr int Softness = int(0.8f * LandSurvey::Steps);   // of a border, on either side
constexpr float RimAlpha = 0.62f, LineAlpha = 0.92f;
constexpr float HemWidth = 1.4f; // beside a bold line
constexpr Pixel Pale = 0xFFFFF0D0, White = 0xFFFFFFFF;
constexpr float LeastSlope = 0.1f, MostSlope = 1.3f;
// Deep is the last index of the alpha tables. A mark's depth may go up to Deepest, and is cut to
// Deep before a lookup.
constexpr int Deep = int(WidestDarkBand * LandSurvey::Steps), Deepest = 2 * Deep;
constexpr float LeastRoomForTitle = 17;
constexpr float TitlePerRoom = 1.6f; // so that a character's corners lie inside it

// By the distance from the border, in the survey's steps.
std::array<std::uint8_t, Deep + 1> AlphasByDepth(float fillAlpha, float bandWidth, float rimAlpha = RimAlpha) {
    std::array<std::uint8_t, Deep + 1> alphas;
    for (int i = 0; i <= Deep; ++i) {
        const float inside = i / LandSurvey::Steps;
        // The alpha falls evenly from the rim's to the fill's. The line then covers it fully up to
        // 0.7 pixels from the border, by half at 1.2, and not at all from 1.7 on.
        const float band = Lerp(rimAlpha, fillAlpha, std::min(inside / bandWidth, 1.0f));
        alphas[i] = std::uint8_t(Lerp(band, LineAlpha, std::clamp(LineWidth + 0.5f - inside, 0.0f, 1.0f)) * 255);
    }
    return alphas;
}

bool IsDark(Pixel color) {
    constexpr Pixel Darkest = 96;
    return std::max({color >> 16 & 255, color >> 8 & 255, color & 255}) < Darkest;
}

// The warm ground swallows a cool colour, which so needs to be the stronger.
float ChosenFillAlpha(Pixel color) {
    constexpr float Least = 0.38f, MoreIfCool = 0.4f;
    const int red = color >> 16 & 255, blue = color & 255;
    // From 0.38 for a colour with no more blue than red up to 0.78 for pure blue.
    return Least + MoreIfCool * std::max(blue - red, 0) / 255;
}

// alpha: beside the colour's own.
Pixel Multiplied(Pixel color, int alpha) {
    // Each part is scaled by the final alpha, so the result can be added and mixed as it is: 200
    // at alpha 128 becomes 100. A colour whose own alpha is 0 gives 0, which leaves nobody's land
    // clear.
    alpha = alpha * int(color >> 24) / 255;
    const auto part = [&](int shift) { return ((color >> shift & 255) * alpha / 255) << shift; };
    return Pixel(alpha) << 24 | part(16) | part(8) | part(0);
}

// Two that are multiplied. share: of the second, of 255.
Pixel Mixed(Pixel a, Pixel b, int share) {
    const auto part = [&](int shift) {
        return ((a >> shift & 255) * (255 - share) + (b >> shift & 255) * share) / 255 << shift;
    };
    return part(24) | part(16) | part(8) | part(0);
}

// Around it, clear of places and borders, in pixels.
float RoomAt(Vec2 at, const LandSurvey& survey, const LandSurvey::Spot& spot, int inside) {
    constexpr float PlaceRadius = 34, BorderRadius = 8, Most = 62;
    // May become negative. A place 60 pixels away leaves at most 26, however far the border is.
    float room = std::min(inside / LandSurvey::Steps - BorderRadius, Most);
    for (const std::uint16_t place : spot.place)
        room = std::min(room, (survey.Places()[place] * survey.PixelsPerUnit() - at).Length() - PlaceRadius);
    return room;
}

// Keeps the last survey between calls, so that PaintLand need not make it again for the same
// places. PackLand swaps it for the packed one.
struct LatestSurvey : Singleton<LatestSurvey> {
    std::shared_ptr<const LandSurvey> survey;
};

} // namespace

// Water is hardly as red as green or blue, and its green is not much stronger than its blue, as that of grass is.
std::uint8_t LandPainter::LandIn(Pixel ground) {
    const int red = ground >> 16 & 255, green = ground >> 8 & 255, blue = ground & 255;
    // Either test can save a pixel as land, as the smaller value counts. Red 60, green 100, blue
    // 110 gives 1326 and 715, so 0, water. Red 90, green 140, blue 80 gives -195 for the second,
    // so 255, land.
    const int cold = (std::max(green, blue) - red + 1) * 26, notGrass = (45 - (green - blue)) * 13;
    return std::uint8_t(255 - std::clamp(std::min(cold, notGrass), 0, 255));
}

int LandPainter::CoverOf(Pixel ground) {
    constexpr int Ink = 90, Paper = 190, Least = 60;
    const int light = ((ground >> 16 & 255) + 2 * (ground >> 8 & 255) + (ground & 255)) / 4;
    // A lightness of 140 lies halfway and gives 127; 190 and more give 255. Dark ink still keeps
    // 60, so the tint never vanishes there.
    return std::clamp((light - Ink) * 255 / (Paper - Ink), Least, 255);
}

Pixel LandPainter::ToInk(Color owner) {
    // All clear colours become the same 0, since realms are told apart by comparing pixels.
    if (owner.a == 0) return 0;
    const auto byte = [](float part) { return Pixel(part * 255 + 0.5f); };
    return byte(owner.a) << 24 | byte(owner.r) << 16 | byte(owner.g) << 8 | byte(owner.b);
}

bool LandPainter::IsMuddy(Pixel ground) {
    constexpr int LeastWarmth = 60, LeastShare = 40; // of the red, in percent
    const int red = ground >> 16 & 255, warmth = red - int(ground & 255);
    // Red 200 with blue 100 passes, as 100 is more than 60 and than 40 percent of 200. With blue
    // 130 the warmth of 70 passes only the first test.
    return warmth > LeastWarmth && warmth * 100 > red * LeastShare;
}

PixelBox LandPainter::Whole() const {
    return {0, 0, Survey->Width() * LandSurvey::SpotPixels, Survey->Height() * LandSurvey::SpotPixels};
}

PixelBox LandPainter::Around(size_t place) const {
    const PixelBox reach = Survey->ReachOf(place);
    // Returned before the margin is added, which would make a box with content out of an empty
    // one.
    if (reach.IsEmpty()) return reach;
    constexpr int Spots = LandSurvey::SpotPixels, Margin = 4; // a line's slope depends on spots beside it
    return PixelBox{(reach.left - Margin) * Spots, (reach.top - Margin) * Spots, (reach.right + Margin) * Spots,
                    (reach.bottom + Margin) * Spots}
        .Within(Whole());
}

PixelBox LandPainter::Around(Border border) const {
    // Joins the reach of all places of either colour, then keeps the overlap, as a border between
    // the two needs spots that both reach.
    PixelBox first, second;
    for (size_t i = 0; i < Holders.size(); ++i) {
        if (Holders[i].color == border.first) first = first.Joined(Around(i));
        if (Holders[i].color == border.second) second = second.Joined(Around(i));
    }
    return first.Within(second);
}

float LandPainter::RadiusOf(size_t place) const {
    const PixelBox land = Survey->LandOf(place);
    // A little more than half the diagonal: land of 30 by 40 spots gives 27.5 spots, counted in
    // pixels.
    return Vec2{float(land.Width()), float(land.Height())}.Length() * LandSurvey::SpotPixels * 0.55f;
}

void LandPainter::FindWater(const Picture* map) {
    const PixelBox whole = Whole();
    // One byte for each pixel, row after row. All of it starts as land, which is also the result
    // without a map.
    m_land.assign(size_t(whole.right) * whole.bottom, 255);
    if (!map) return;
    const Sheet& ground = map->Sheets().Original(0);
    // Map pixels for each survey pixel, as a fixed-point number with 16 bits after the point. For
    // widths 3000 and 2000 it is 98304, and x 3 reads column 4. Rounding down keeps the last
    // column inside the row.
    const size_t step = (size_t(ground.Width()) << 16) / whole.right;
    const auto rowAt = [&](int y) { return ground.Row(int(std::int64_t(y) * ground.Height() / whole.bottom)); };
    const auto isMuddyAt = [&](int x, int y) {
        return IsMuddy(rowAt(std::clamp(y, 0, whole.bottom - 1))[std::clamp(x, 0, whole.right - 1) * step >> 16]);
    };
    // A river, unlike a desert, has other ground on both sides.
    const auto isNarrowAt = [&](int x, int y) {
        constexpr int Reach = 24, Aslant = 17, MostAround = 4;
        int around = 0;
        for (const auto& [right, down] : {std::pair{Reach, 0}, {0, Reach}, {Aslant, Aslant}, {Aslant, -Aslant}})
            around += isMuddyAt(x + right, y + down) + isMuddyAt(x - right, y - down);
        // Of eight probes, a straight river catches about two along its course, while the inside
        // of a desert catches all eight.
        return around <= MostAround;
    };
    for (int y = 0; y < whole.bottom; ++y) {
        const Pixel* row = rowAt(y);
        for (int x = 0; x < whole.right; ++x) {
            const Pixel here = row[x * step >> 16];
            // The eight probes are costly, and so are made only for muddy pixels.
            m_land[size_t(y) * whole.right + x] = IsMuddy(here) && isNarrowAt(x, y) ? 0 : LandIn(here);
        }
    }
    // Specks go first; after the blur they would already have spread to their neighbours.
    ClearSpecks();
    Soften();
}

// Pale water beside a shore is land here and there, but never has land around it.
void LandPainter::ClearSpecks() {
    constexpr int Reach = 5, Aslant = 4, LeastAround = 2;
    const PixelBox whole = Whole();
    const int width = whole.right;
    for (int y = Reach; y < whole.bottom - Reach; ++y)
        for (int x = Reach; x < width - Reach; ++x) {
            std::uint8_t* land = &m_land[size_t(y) * width + x];
            // Water stays as it is, and so does full land between full land, which spares most of
            // the probing.
            if (*land == 0 || (*land == 255 && land[-1] == 255 && land[1] == 255)) continue;
            // With up to two of the eight probes on land the pixel becomes water, with three it
            // gets 128 at most, and from four on it keeps its value. The loops stay Reach away
            // from the edges, so that the probes stay within the mask.
            int around = 0;
            for (const int way : {Reach, Reach * width, Aslant * (width + 1), Aslant * (width - 1)})
                around += (land[way] > 127) + (land[-way] > 127);
            *land = std::min<int>(*land, 128 * std::max(around - LeastAround, 0));
        }
}

// A picture of few colours mixes them pixel by pixel, which would be seen from near.
void LandPainter::Soften() {
    // The sums need the values from before the blur; read from m_land, they would take in pixels
    // that are already changed.
    const std::vector<std::uint8_t> sharp = m_land;
    const PixelBox whole = Whole();
    const int width = whole.right;
    for (int y = 1; y < whole.bottom - 1; ++y)
        for (int x = 1; x < width - 1; ++x) {
            const std::uint8_t* land = &sharp[size_t(y) * width + x];
            // Inside even land or water the mean changes next to nothing, so the sum is left out.
            if (land[-1] == land[0] && land[1] == land[0] && land[-width] == land[0] && land[width] == land[0])
                continue;
            int sum = 0;
            for (const int row : {-width, 0, width}) sum += land[row - 1] + land[row] + land[row + 1];
            m_land[size_t(y) * width + x] = std::uint8_t(sum / 9);
        }
}

LandPainter::Mark LandPainter::MarkAt(const LandSurvey::Spot& spot) const {
    const auto colorOf = [&](int i) {
        const Holder& holder = Holders[spot.place[i]];
        // While a holder's spread grows, its colour moves outwards from the place and pushes back
        // the former one.
        return spot.distance[i] < holder.spread * LandSurvey::Steps ? holder.color : holder.former;
    };
    const float away = spot.distance[0] / LandSurvey::Steps;
    Mark mark{colorOf(0), colorOf(0), Deepest};
    // Full up to 170 pixels from the nearest place, half at 200, nothing from 230 on.
    const float near = std::clamp((WildernessAt - away) / (WildernessAt - WildernessFrom), 0.0f, 1.0f);
    mark.strength = int(255 * near);
    // The first place of another colour sets the border. Half the difference of the distances is
    // the depth: between places 40 and 60 pixels away, the border is 10 pixels off. If no other
    // colour is near, beyond stays the own colour and the depth stays Deepest.
    for (int i = 1; i < LandSurvey::Nearest; ++i)
        if (colorOf(i) != mark.color) {
            mark.beyond = colorOf(i);
            mark.inside = std::min((spot.distance[i] - spot.distance[0]) / 2, Deepest);
            break;
        }
    return mark;
}

// In the middle between two spots. If a border runs there, the one that lies deeper in its realm reaches over.
LandPainter::Mark LandPainter::Between(const Mark& a, const Mark& b) {
    if (a.color == b.color) return {a.color, a.beyond, (a.inside + b.inside) / 2, (a.strength + b.strength) / 2};
    // Depths count down to the border and up again behind it. With 6 on one side and 2 on the
    // other, the middle lies 2 deep in the first realm.
    const Mark& deeper = a.inside > b.inside ? a : b;
    return {deeper.color, a.inside > b.inside ? b.color : a.color, std::abs(a.inside - b.inside) / 2, deeper.strength};
}

// How fast the distance from the border grows there. The noise stretches it, and would make a line thick and thin.
float LandPainter::SlopeAt(const Mark& mark, const Mark& right, const Mark& below) {
    const auto riseTo = [&](const Mark& other) {
        // Depth across the border counts as negative, so that the rise goes on evenly through it.
        return float((other.color == mark.color ? other.inside : -other.inside) - mark.inside);
    };
    // A slope of 1 means that the depth grows by one pixel for each pixel. The lower limit also
    // keeps WithBoldLine from dividing by nearly nothing.
    return std::clamp(std::hypot(riseTo(right), riseTo(below)) / (LandSurvey::SpotPixels * LandSurvey::Steps),
                      LeastSlope, MostSlope);
}

// Where a third realm lies between two, a border seems near that runs elsewhere.
bool LandPainter::IsNear(Pixel color, int x, int y) const {
    constexpr int Reach = 3, Aslant = 2; // spots
    constexpr std::pair<int, int> Around[] = {{Reach, 0},        {-Reach, 0},       {0, Reach},
                                              {0, -Reach},       {Aslant, Aslant},  {-Aslant, Aslant},
                                              {Aslant, -Aslant}, {-Aslant, -Aslant}};
    return std::ranges::any_of(Around, [&](auto way) {
        const int column = std::clamp(x + way.first, 0, Survey->Width() - 1),
                  row = std::clamp(y + way.second, 0, Survey->Height() - 1);
        return MarkAt(Survey->Row(row)[column]).color == color;
    });
}

bool LandPainter::IsByBoldLine(const Mark& mark) const {
    // The cheap test comes before the search in the list. It takes the steepest slope, so it drops
    // no pixel that WithBoldLine could still colour: at a BoldWidth of 1.8 it ends at 4.81 pixels.
    return mark.inside < (BoldWidth + HemWidth + 0.5f) * MostSlope * LandSurvey::Steps &&
           Holds(BoldBorders, BorderOf(mark.color, mark.beyond));
}

// The line, then a pale hem, then what is there without it. land: of 255.
Pixel LandPainter::WithBoldLine(Pixel usual, const Mark& mark, float slope, int land) const {
    // Undoes the stretching: a depth of 2 pixels at slope 0.5 is really 4 pixels from the border.
    const float inside = mark.inside / (LandSurvey::Steps * slope);
    const int alpha = int(LineAlpha * 255) * mark.strength * land / (255 * 255);
    const auto shareWithin = [&](float width) { return int(std::clamp(width + 0.5f - inside, 0.0f, 1.0f) * 255); };
    // At a BoldWidth of 1.8 the bold colour is full up to 1.3 pixels and gone at 2.3, where the
    // hem is still full; that ends at 3.7.
    const Pixel line = Mixed(Multiplied(Pale, alpha), Multiplied(BoldColor, alpha), shareWithin(BoldWidth));
    return Mixed(usual, line, shareWithin(BoldWidth + HemWidth));
}

// One more than was asked for, the last one twice if the map ends there.
std::vector<LandPainter::Mark> LandPainter::MarkRow(int y, int left, int right) const {
    std::vector<Mark> marks;
    marks.reserve(right - left + 1);
    // Clamped because Paint also asks for the row below its box, which does not exist at the map's
    // lower end.
    const LandSurvey::Spot* row = Survey->Row(std::min(y, Survey->Height() - 1));
    for (int x = left; x <= right; ++x) marks.push_back(MarkAt(row[std::min(x, Survey->Width() - 1)]));
    return marks;
}

// Goes from spot to spot with two rows of marks at hand. A spot's own mark fills one pixel, and
// means with its right and lower neighbours fill the other three. It only reads the members, so
// several bands can be painted at once.
Sheet LandPainter::Paint(PixelBox box) const {
    const auto alphasOf = [this](Pixel color, float fillAlpha) {
        return IsDark(color) ? AlphasByDepth(DarkFillShare * fillAlpha, DarkBandWidth, DarkRimAlpha)
                             : AlphasByDepth(fillAlpha, BandWidth);
    };
    constexpr Pixel Black = 0;
    // Worked out once for a call, not for each pixel. Black stands for all dark colours here, as
    // they share one table.
    const auto alphas = AlphasByDepth(FillAlpha, BandWidth), darkAlphas = alphasOf(Black, FillAlpha),
               chosenAlphas = alphasOf(Chosen, ChosenFillAlpha(Chosen));
    constexpr int Spots = LandSurvey::SpotPixels;
    Sheet sheet(box.Width(), box.Height());
    // The length of a row in the mask, which covers the whole map and not just the box.
    const size_t width = Whole().right;
    Pixel color = 0, ink = 0; // the latest, which most of its neighbours share
    int strength = 0;
    float slope = LeastSlope;
    const auto put = [&](int x, int y, const Mark& mark) {
        const int land = m_land[y * width + x];
        const auto& alphasHere = mark.color == Chosen ? chosenAlphas : IsDark(mark.color) ? darkAlphas : alphas;
        const int alpha = alphasHere[std::min(mark.inside, Deep)] * mark.strength * land / (255 * 255);
        // Multiplying is skipped while colour and alpha stay the same. The starting values fit
        // together, as colour 0 at alpha 0 gives ink 0.
        if (mark.color != color || alpha != strength) ink = Multiplied(color = mark.color, strength = alpha);
        Pixel& pixel = sheet.Row(y - box.top)[x - box.left];
        pixel = ink;
        if (IsByBoldLine(mark)) {
            pixel = WithBoldLine(ink, mark, slope, land);
            return;
        }
        if (mark.inside >= Softness) return;
        // At the border itself each side gives half of the alpha to the other's colour, and at
        // Softness nothing, so the two meet without a step. Both shares add up to alpha, which
        // keeps the sum below from overflowing a channel.
        const int beyond = alpha * (Softness - mark.inside) / (2 * Softness);
        pixel = Multiplied(mark.color, alpha - beyond) + Multiplied(mark.beyond, beyond);
    };
    std::vector<Mark> upper, lower = MarkRow(box.top / Spots, box.left / Spots, box.right / Spots);
    for (int y = box.top; y < box.bottom; y += Spots) {
        // The lower row becomes the next upper one, so each row of marks is made just once.
        upper = std::exchange(lower, MarkRow(y / Spots + 1, box.left / Spots, box.right / Spots));
        for (int x = box.left, i = 0; x < box.right; x += Spots, ++i) {
            const Mark top = Between(upper[i], upper[i + 1]);
            const bool hasLine = IsByBoldLine(upper[i]) && IsNear(upper[i].beyond, x / Spots, y / Spots);
            // put reads the slope by reference, so it is set before the four calls. Where no line
            // belongs, the least slope makes the depth count tenfold, which leaves a line of
            // hardly a third of a pixel.
            slope = hasLine ? SlopeAt(upper[i], upper[i + 1], lower[i]) : LeastSlope;
            put(x, y, upper[i]);
            put(x + 1, y, top);
            put(x, y + 1, Between(upper[i], lower[i]));
            put(x + 1, y + 1, Between(top, Between(lower[i], lower[i + 1])));
        }
    }
    return sheet;
}

Sheet LandPainter::Ground(const Picture* map) const {
    constexpr int Side = 2;
    const PixelBox whole = Whole();
    const Sheet* drawn = map ? &map->Sheets().Original(0) : nullptr;
    // Water and ink both lower the cover; without a map only the water does.
    const auto coverAt = [&](int x, int y) {
        const int land = m_land[size_t(y) * whole.right + x];
        if (!drawn) return land;
        return land *
               CoverOf(drawn->Row(int(std::int64_t(y) * drawn->Height() /
                                      whole.bottom))[std::int64_t(x) * drawn->Width() / whole.right]) /
               255;
    };
    Sheet ground(whole.right / Side, whole.bottom / Side);
    for (int y = 0; y < ground.Height(); ++y)
        for (int x = 0; x < ground.Width(); ++x) {
            int cover = 0;
            // The mean of two by two pixels: covers of 255, 255, 127 and 127 give 191.
            for (int i = 0; i < Side * Side; ++i) cover += coverAt(x * Side + i % Side, y * Side + i / Side);
            ground.Row(y)[x] = Multiplied(White, cover / (Side * Side));
        }
    return ground;
}

// Of a square that reaches so many pixels to each side. A river takes little of it.
float LandPainter::ShareOfLand(Vec2 middle, float reach) const {
    constexpr int Steps = 3; // from the middle to a side
    const PixelBox whole = Whole();
    int land = 0;
    for (int down = -Steps; down <= Steps; ++down)
        for (int across = -Steps; across <= Steps; ++across) {
            const int x = int(middle.x + across * reach / Steps), y = int(middle.y + down * reach / Steps);
            // Samples beyond the map count as water, which also keeps titles away from its edges.
            const bool isInside = x >= 0 && y >= 0 && x < whole.right && y < whole.bottom;
            land += isInside && m_land[size_t(y) * whole.right + x] > 127;
        }
    return float(land) / ((2 * Steps + 1) * (2 * Steps + 1));
}

std::vector<LandPainter::Part> LandPainter::LargestParts() const {
    // Looking at each sixth spot in both directions keeps the search below short.
    constexpr int Stride = 6, StridePixels = Stride * LandSurvey::SpotPixels;
    const int columns = Survey->Width() / Stride, rows = Survey->Height() / Stride;
    const auto pointOf = [&](int i) { return Vec2{float(i % columns), float(i / columns)} * StridePixels; };
    std::vector<Pixel> colors(size_t(columns) * rows); // 0: water, nobody's, or already part of something
    for (int i = 0; i < std::ssize(colors); ++i) {
        const Mark mark = MarkAt(Survey->Row(i / columns * Stride)[i % columns * Stride]);
        if (mark.strength > 0 && ShareOfLand(pointOf(i), StridePixels) > 0.5f) colors[i] = mark.color;
    }
    std::vector<Part> largest;
    for (int first = 0; first < std::ssize(colors); ++first) {
        // A cell is cleared as soon as it is reached, so it joins one part only and the search
        // ends.
        const Pixel color = std::exchange(colors[first], 0);
        if (!color) continue;
        std::vector<int> reached{first};
        const auto reach = [&](int next) {
            if (colors[next] == color) colors[next] = 0, reached.push_back(next);
        };
        for (size_t i = 0; i < reached.size(); ++i) { // it grows meanwhile
            const int at = reached[i], column = at % columns;
            // Without the tests of the column the search would leap between rows: with 10 columns,
            // cells 9 and 10 follow each other but lie at opposite ends.
            if (column > 0) reach(at - 1);
            if (column + 1 < columns) reach(at + 1);
            if (at >= columns) reach(at - columns);
            if (at + columns < std::ssize(colors)) reach(at + columns);
        }
        const auto known = std::ranges::find(largest, color, &Part::color);
        Part& part = known == largest.end() ? largest.emplace_back(Part{color}) : *known;
        // One part is kept for each colour, and only a larger one replaces it. A new one has no
        // points yet and so is always filled.
        if (part.points.size() >= reached.size()) continue;
        part.points.clear();
        for (const int i : reached) part.points.push_back(pointOf(i));
    }
    return largest;
}

// Around the point, for a title that stands on land.
float LandPainter::RoomForTitle(Vec2 at) const {
    constexpr float LeastShareOfLand = 0.9f, Smaller = 0.85f;
    // The point must lie on the map, as nothing is clamped here.
    const LandSurvey::Spot& spot = Survey->Row(int(at.y) / LandSurvey::SpotPixels)[int(at.x) / LandSurvey::SpotPixels];
    // Shrinks until 45 of the 49 samples are land. A room of 40 is tested 32 pixels to each side,
    // then 34 is tried, and so on; a result below LeastRoomForTitle means that no title fits.
    float room = RoomAt(at, *Survey, spot, MarkAt(spot).inside);
    while (room >= LeastRoomForTitle && ShareOfLand(at, room * TitlePerRoom / 2) < LeastShareOfLand) room *= Smaller;
    return room;
}

std::vector<LandPainter::Title> LandPainter::Titles() const {
    constexpr float HeartPull = 0.12f; // of the distance from there
    std::vector<Title> titles;
    for (const auto& [color, points] : LargestParts()) {
        // The mean may lie outside a bent part, so it only draws the title towards it and is no
        // place for one itself.
        const Vec2 heart = std::accumulate(points.begin(), points.end(), Vec2{}) * (1.0f / points.size());
        Title title{color};
        float best = -INFINITY;
        for (const Vec2 at : points) {
            // A room of 40 that is 100 pixels from the heart is worth 28, and loses to one of 30
            // right at it.
            const float room = RoomForTitle(at), worth = room - (at - heart).Length() * HeartPull;
            if (room < LeastRoomForTitle || worth <= best) continue;
            best = worth;
            title.middle = at * (1 / Survey->PixelsPerUnit());
            title.size = TitlePerRoom * room / Survey->PixelsPerUnit();
        }
        // The size is still 0 if no point had enough room.
        if (title.size > 0) titles.push_back(title);
    }
    return titles;
}

void LandPainter::Pack() {
    // Makes a new survey instead of changing the old one, which others may share and go on
    // reading.
    Survey = std::make_shared<LandSurvey>(Survey->Packed());
    m_packedLand = Packed<std::uint8_t>(std::exchange(m_land, {}));
}

void LandPainter::Unpack() {
    Survey = std::make_shared<LandSurvey>(Survey->Unpacked());
    // UnpackTo writes through a bare pointer, so the room must be there first.
    m_land.resize(m_packedLand.Count());
    std::exchange(m_packedLand, {}).UnpackTo(m_land.data());
}

void PaintedLand::Pack() {
    const Sheet whole = std::exchange(sheet, {});
    // The row after the last one serves as the end of the range, so the pixels are packed as one
    // run.
    m_packedSheet = Packed<Pixel>({whole.Row(0), whole.Row(whole.Height())});
    painter.Pack();
}

void PaintedLand::Unpack() {
    painter.Unpack();
    const PixelBox whole = painter.Whole();
    sheet = Sheet(whole.right, whole.bottom);
    std::exchange(m_packedSheet, {}).UnpackTo(sheet.Row(0));
}

void PaintedLand::Paint(PixelBox box) {
    constexpr int Parts = 6;
    // Rounded up, so that six bands always cover the box, and to whole spots, as Paint needs. With
    // 2 pixels a spot, a height of 100 gives bands of 18 rows, the last one cut to 10. A low box
    // leaves some bands empty.
    const int rows = (box.Height() / LandSurvey::SpotPixels / Parts + 1) * LandSurvey::SpotPixels;
    std::array<Sheet, Parts> bands;
    // Each part writes only its own element, so no lock is needed; pasting waits until all are
    // done.
    Workers::InParts(Parts, [&](int part) {
        const int top = box.top + part * rows;
        const PixelBox band = PixelBox{box.left, top, box.right, top + rows}.Within(box);
        if (!band.IsEmpty()) bands[part] = painter.Paint(band);
    });
    for (int part = 0; part < Parts; ++part) sheet.Paste(bands[part], box.left, box.top + part * rows);
}

// The job holds its own share of the land, which so outlives the waits even if the caller lets go
// of it.
Job PaintLand(std::shared_ptr<PaintedLand> land, std::vector<Vec2> places, Vec2 mapSize, PicturePtr map) {
    LandPainter& painter = land->painter;
    painter.Survey = LatestSurvey::Instance().survey;
    if (!painter.Survey || painter.Survey->Places() != places || painter.Survey->MapSize() != mapSize) {
        // The places are moved away only here, after the comparison that needs them.
        co_await InWorker([&] { painter.Survey = std::make_shared<LandSurvey>(std::move(places), mapSize); });
        LatestSurvey::Instance().survey = painter.Survey;
    } else if (painter.Survey->IsPacked()) {
        // The unpacked survey belongs to this land alone; LatestSurvey keeps the packed one.
        co_await InWorker([&] { painter.Survey = std::make_shared<LandSurvey>(painter.Survey->Unpacked()); });
    }
    co_await InWorker([&] { painter.FindWater(map.get()); });
    co_await InWorker([&] {
        const PixelBox whole = painter.Whole();
        // The sheet needs its full size first, as Paint only pastes bands into it.
        land->sheet = Sheet(whole.right, whole.bottom);
        land->Paint(whole);
    });
}

void PackLand(std::shared_ptr<PaintedLand> land) {
    land->sheet.Texture.reset(); // not by the worker: the graphics card hears only this thread
    // The old survey's pointer is captured before the worker runs, since Pack replaces it in the
    // painter.
    Workers::Run([land] { land->Pack(); },
                 [land, unpacked = land->painter.Survey] {
                     auto& latest = LatestSurvey::Instance().survey;
                     // Lets go of the unpacked survey, which would otherwise stay in memory
                     // through LatestSurvey. If another one was stored there meanwhile, that
                     // stays.
                     if (latest == unpacked) latest = land->painter.Survey;
                 });
}
