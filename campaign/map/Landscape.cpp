/*
 * Covers a map with small pictures of fields, dwellings, woods, sights and boats, and lays bridges
 * where roads cross rivers. LayOut first takes the room of places and roads in a Ground, then sets
 * suburbs around the great places, then fills a grid of cells; the order decides who gets the
 * room, since Put refuses what is no longer free. Chance comes from Noise by position and not from
 * a running random source. At the end the things are sorted by their lower edges, so that those
 * farther down are drawn over those behind.
 */
#include "campaign/map/Landscape.h"

#include "engine/draw/PictureSheets.h"
#include "ui/map/LandPainter.h"
#include "ui/map/LandSurvey.h"
#include "ui/map/Noise.h"

#include <algorithm>
#include <cmath>

namespace {

// In map units.
constexpr Vec2 Cell{42, 23};                           // holds one thing, about as large as a field
// Level 2 reaches 85 units. KindAt clamps the level, so one above 4 still reaches 145.
constexpr float FieldsReach[] = {0, 50, 85, 115, 145}; // by the place's level
constexpr int GreatLevel = 3;
constexpr Rect PlaceRoom{-38, -54, 76, 76}; // around its foot: walls, flag and name
constexpr float BesideRoad = 6, WoodSize = 130, BareSize = 75;
constexpr Rect RoadRoom{-BesideRoad, -BesideRoad, 2 * BesideRoad, 2 * BesideRoad};
// In the order of Kind: PicturesOf stores under the index of the name, and PicturesFor reads by
// the Kind.
constexpr const char* KindNames[] = {"field", "hamlet", "suburb", "wood", "sight", "boat"};

Rect Around(Vec2 point, Rect room) {
    return {point.x + room.x, point.y + room.y, room.width, room.height};
}

// One unit apart. A damaged table may name points that lie far outside.
std::vector<Vec2> StepsAlong(const std::vector<Vec3>& road) {
    constexpr float MostUnits = 10'000;
    std::vector<Vec2> steps;
    for (size_t i = 1; i < road.size(); ++i) {
        const Vec2 from = road[i - 1].XY(), leg = road[i].XY() - from;
        const float length = leg.Length();
        // Written as a negation so that a length that is NaN ends here too. A road that is too
        // long yields no steps at all rather than a part.
        if (!(steps.size() + length < MostUnits)) return {};
        // A leg of 2.5 units gives steps at 0, 1 and 2. One of length 0 gives none, so nothing is
        // divided by 0.
        for (int step = 0; step < length; ++step) steps.push_back(from + leg * (step / length));
    }
    return steps;
}

} // namespace

// Where something may stand.
class Landscape::Ground {
public:
    // The added column and row hold the grains that the map's edge cuts: a width of 102 gives 26
    // columns, the last from 100 on.
    Ground(const Picture* map, Vec2 size)
        : m_sheet(map ? &map->Sheets().Original(0) : nullptr), m_size(size), m_width(int(size.x / Grain) + 1),
          m_isTaken(size_t(m_width) * (int(size.y / Grain) + 1)) {}

    void Take(Rect box) {
        ForEachGrain(box, [&](size_t grain) { m_isTaken[grain] = true; });
    }
    bool IsFree(Rect box) const {
        // The borders have to be tested here, because ForEachGrain passes over what lies outside
        // and would leave it as free.
        bool isFree = box.x >= 0 && box.y >= 0 && box.x + box.width <= m_size.x && box.y + box.height <= m_size.y;
        ForEachGrain(box, [&](size_t grain) { isFree &= !m_isTaken[grain]; });
        return isFree;
    }
    // All of it is bare, without mountains, banks or letters.
    bool IsEven(Rect box, bool isWater) const {
        // Without a picture everything is even land, so no boat finds a place.
        if (!m_sheet) return !isWater;
        constexpr float EveryUnits = 1.5f;
        // Rounded up, and both edges are looked at: a box 30 wide has 21 intervals of about 1.43
        // units.
        const int columns = int(box.width / EveryUnits) + 1, rows = int(box.height / EveryUnits) + 1;
        for (int row = 0; row <= rows; ++row)
            for (int column = 0; column <= columns; ++column)
                if (!IsBare(At({box.x + box.width * column / columns, box.y + box.height * row / rows}), isWater))
                    return false;
        return true;
    }
    Pixel At(Vec2 point) const {
        if (!m_sheet) return 0xFFFFFFFF;
        // The scale comes from the width and serves both axes, so the picture must have the
        // proportions of the size. Points outside read the nearest border pixel, which IsRiver may
        // ask for.
        const float scale = m_sheet->Width() / m_size.x;
        const int x = std::clamp(int(point.x * scale), 0, m_sheet->Width() - 1),
                  y = std::clamp(int(point.y * scale), 0, m_sheet->Height() - 1);
        return m_sheet->Row(y)[x];
    }
    bool IsWet(Vec2 point) const {
        const Pixel pixel = At(point);
        return LandPainter::LandIn(pixel) < 128 || LandPainter::IsMuddy(pixel);
    }
    // A river leads on from there; the blue shade on a mountain soon ends.
    bool IsRiver(Vec2 from) const {
        // Spreads from the point over wet neighbours, one unit at a time, until a wet one lies
        // more than 40 units off in x or y. If the water ends before that, it is no river; a dry
        // start ends at once.
        constexpr int Reach = 40, Side = 2 * Reach + 1; // units
        std::vector<bool> isKnown(Side * Side);
        std::vector<std::pair<int, int>> ways{{0, 0}};
        while (!ways.empty()) {
            const auto [x, y] = ways.back();
            ways.pop_back();
            if (!IsWet({from.x + x, from.y + y})) continue;
            // Must come before the index is made: within the reach the last spot is 80 * 81 + 80 =
            // 6560, the end of isKnown.
            if (std::max(std::abs(x), std::abs(y)) > Reach) return true;
            const size_t spot = (y + Reach) * Side + x + Reach;
            if (isKnown[spot]) continue;
            isKnown[spot] = true;
            ways.insert(ways.end(), {{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}});
        }
        return false;
    }

private:
    static constexpr int Grain = 4; // units

    static bool IsBare(Pixel pixel, bool isWater) {
        constexpr int LeastCover = 115; // what is paler is but a tuft
        return (LandPainter::LandIn(pixel) < 128) == isWater && LandPainter::CoverOf(pixel) >= LeastCover;
    }

    void ForEachGrain(Rect box, auto use) const {
        const Rect inside = Overlap(box, {0, 0, m_size.x, m_size.y});
        if (inside.width == 0 || inside.height == 0) return;
        // Every grain that the box touches counts: from x 3 to 9 these are 0, 1 and 2.
        for (int y = int(inside.y / Grain); y * Grain < inside.y + inside.height; ++y)
            for (int x = int(inside.x / Grain); x * Grain < inside.x + inside.width; ++x) use(size_t(y) * m_width + x);
    }

    const Sheet* m_sheet;
    Vec2 m_size;
    int m_width;
    std::vector<bool> m_isTaken;
};

Landscape::Landscape(Plan plan) : m_plan(std::move(plan)) {
    // All pictures are found here, before LayOut, which Countryside runs in a worker. PicturesFor
    // relies on an entry for the land of each place and on this common one.
    m_pictures[""] = PicturesOf("");
    for (const Place& place : m_plan.places)
        if (!m_pictures.contains(place.land)) m_pictures[place.land] = PicturesOf(place.land + "-");
}

Landscape::Pictures Landscape::PicturesOf(const std::string& land) {
    Pictures pictures;
    for (int kind = 0; kind < Kinds; ++kind)
        for (int number = 1;; ++number) {
            const PicturePtr picture = Picture::Find(fmt::format("map/land/{}{}-{}", land, KindNames[kind], number));
            // The first missing number ends a kind: with 1, 2 and 4 there, just two are found.
            if (!picture) break;
            pictures[kind].push_back(picture);
        }
    return pictures;
}

void Landscape::LayOut(const Picture* map) {
    // Things and bridges are added to what is there already, so a landscape is to be laid out
    // once.
    Ground ground(map, m_plan.size);
    for (const Place& place : m_plan.places) ground.Take(Around(place.position, PlaceRoom));
    for (const std::vector<Vec3>& road : m_plan.roads) {
        const std::vector<Vec2> steps = StepsAlong(road);
        // Every sixth step takes a box of 12 by 12, so neighbouring boxes overlap and leave no gap
        // along the road.
        for (size_t i = 0; i < steps.size(); i += int(BesideRoad)) ground.Take(Around(steps[i], RoadRoom));
        BuildBridges(ground, steps);
    }
    // Everything from here on asks HolderOf, which needs at least one place. Bridges do not and
    // are already built.
    if (m_plan.places.empty()) return;
    for (const Place& place : m_plan.places)
        if (place.level >= GreatLevel) BuildSuburbs(ground, place);
    // Starts at row 1, because pictures stand upwards from their foot and would leave the map at
    // row 0.
    for (int row = 1; row * Cell.y < m_plan.size.y; ++row)
        for (int column = 0; column * Cell.x < m_plan.size.x; ++column) Fill(ground, column, row);
    std::ranges::stable_sort(m_things, {}, [](const Thing& thing) { return thing.box.y + thing.box.height; });
}

const Landscape::Place& Landscape::HolderOf(Vec2 point) const {
    const Vec2 seen = LandSurvey::SeenAt(point, m_plan.size);
    // Distances count from the point that SeenAt gives, not from the point itself. Of places
    // equally near, the first in the list holds it.
    return *std::ranges::min_element(m_plan.places, {},
                                     [&](const Place& place) { return (place.position - seen).Length(); });
}

bool Landscape::IsHeldByOne(Rect box) const {
    // Holders are compared by address, which works because HolderOf returns references into
    // m_plan.places. Just the four corners are asked.
    const Place* holder = &HolderOf({box.x, box.y});
    const float right = box.x + box.width, bottom = box.y + box.height;
    return std::ranges::all_of(std::array<Vec2, 3>{{{right, box.y}, {box.x, bottom}, {right, bottom}}},
                               [&](Vec2 corner) { return &HolderOf(corner) == holder; });
}

// dice: from 0 to 1. Woods and bare ground lie in patches.
std::optional<Landscape::Kind> Landscape::KindAt(Vec2 point, const Place& place, float dice) {
    const auto patch = [&](float size) { return Noise::At(point.x / size, point.y / size); };
    const float reach = FieldsReach[std::clamp<int>(place.level, 0, std::size(FieldsReach) - 1)];
    // Within the reach a dice of 0.5 gives a field, 0.7 a hamlet, 0.9 a wood and 0.97 a sight.
    if ((place.position - point).Length() < reach)
        return dice < 0.66f ? Field : dice < 0.84f ? Hamlet : dice < 0.96f ? Wood : Sight;
    if (patch(BareSize) < -0.14f) return std::nullopt;
    // In a wooded patch three quarters of the cells become woods, elsewhere 15 in 100. What fails
    // here stays bare up to 0.9, so 0.8 gives nothing in either.
    if (dice < (patch(WoodSize) > 0.04f ? 0.75f : 0.15f)) return Wood;
    if (dice < 0.9f) return std::nullopt;
    return dice < 0.96f ? Hamlet : Sight;
}

const std::vector<PicturePtr>& Landscape::PicturesFor(const Place& place, Kind kind) const {
    const std::vector<PicturePtr>& own = m_pictures.at(place.land)[kind];
    return own.empty() ? m_pictures.at("")[kind] : own;
}

// The foot is the middle of the lower edge. On refusal nothing is taken or added, so the caller
// can try again elsewhere.
bool Landscape::Put(Ground& ground, const PicturePtr& picture, Vec2 foot, bool isBoat, bool isMirrored) {
    constexpr Vec2 Hem{4, 3};          // bare within each picture, so that others may come nearer
    constexpr float HullShare = 0.35f; // of a boat's height; its sail may stand before the land
    const Vec2 size = picture->Size();
    const Rect box{foot.x - size.x / 2, foot.y - size.y, size.x, size.y};
    const float stands = size.y * (isBoat ? HullShare : 1);
    // The whole box must be free, but of a boat 40 high just the lowest 14 units must be water.
    // What stands on land must also lie with one holder, so that it does not straddle a border.
    if (!ground.IsFree(box) || !ground.IsEven({box.x, foot.y - stands, size.x, stands}, isBoat) ||
        (!isBoat && !IsHeldByOne(box)))
        return false;
    ground.Take({box.x + Hem.x, box.y + Hem.y, size.x - 2 * Hem.x, size.y - 2 * Hem.y});
    m_things.push_back({picture, box, isMirrored});
    return true;
}

// With what suits the ground: in the cell's middle, so that fields lie side by side, else off it, and then smaller.
void Landscape::Fill(Ground& ground, int column, int row) {
    constexpr int Tries = 16;
    constexpr float BoatsShare = 0.06f;
    // Each column has 19 numbers of its own in a row, and 0 to 18 are used: the last try asks for
    // 3 + 15. More tries or more uses need a larger step, or neighbours would share their chances.
    const auto chance = [&](int number) { return Noise::Hash(column * (Tries + 3) + number, row); };
    // Odd rows are shifted by half a cell, as bricks are: column 2 of row 3 has its middle at 105,
    // 69.
    const Vec2 middle{(column + row % 2 * 0.5f) * Cell.x, row * Cell.y};
    const Place& place = HolderOf(middle);
    const bool isMirrored = chance(2) < 0.5f;
    const auto put = [&](Kind kind, Vec2 foot, bool isSmall) {
        const std::vector<PicturePtr>& pictures = PicturesFor(place, kind);
        if (pictures.empty()) return false;
        // Small takes from the later half of the list, so the pictures have to be numbered from
        // large to small. Of five, the indices 2 to 4 remain.
        const size_t first = isSmall ? pictures.size() / 2 : 0, any = size_t(chance(1) * (pictures.size() - first));
        return Put(ground, pictures[std::min(first + any, pictures.size() - 1)], foot, kind == Boat, isMirrored);
    };
    if (chance(0) < BoatsShare && put(Boat, middle, false)) return;
    // The same number again: a cell that wanted a boat and got none has a dice below 0.06, so it
    // turns to a field near a place and to a wood farther off, unless the ground there is to stay
    // bare.
    const std::optional<Kind> kind = KindAt(middle, place, chance(0));
    for (int number = 0; kind && number < Tries; ++number) {
        const Vec2 off{(chance(2 + number) - 0.5f) * Cell.x, (chance(3 + number) - 0.5f) * Cell.y};
        const bool isAligned = number == 0 && kind == Field;
        // The tries grow more modest: 0 to 7 with any size, 8 to 11 with small pictures of the
        // wanted kind, 12 to 15 with small woods.
        const Kind suited = number < Tries * 3 / 4 ? *kind : Wood;
        if (put(suited, isAligned ? middle : middle + off, number >= Tries / 2)) return;
    }
}

// As many as its level, on the ring that its own room leaves.
void Landscape::BuildSuburbs(Ground& ground, const Place& place) {
    constexpr float Nearest = 50, Farthest = 90, Flatness = 0.7f;
    constexpr int Directions = 24, Steps = 4;
    const std::vector<PicturePtr>& pictures = PicturesFor(place, Suburb);
    const int first = int(Noise::Hash(int(place.position.x), int(place.position.y)) * Directions);
    // Ends after 96 tries, so a place in narrow surroundings may get fewer than its level. Without
    // pictures the loop does not start, which also keeps the remainder below from dividing by 0.
    for (int built = 0, number = 0; number < Directions * Steps && built < place.level && !pictures.empty(); ++number) {
        // Steps of 7 * 15 = 105 degrees. As 7 and 24 share no divisor, 24 tries in a row meet each
        // direction once.
        const float angle = Radians(360.0f / Directions) * float(first + number * 7); // far from the one before
        // The whole-number division keeps 24 tries on one ring: number 30 is on the second, about
        // 63 units away. The rings run from 50 to 90.
        const float away = Lerp(Nearest, Farthest, float(number / Directions) / (Steps - 1));
        const Vec2 foot = place.position + Vec2{std::cos(angle), std::sin(angle) * Flatness} * away;
        built += Put(ground, pictures[(first + built) % pictures.size()], foot, false, number % 2);
    }
}

// Pieces end to end along the road. One that runs in a river for long has none.
void Landscape::BuildBridges(const Ground& ground, const std::vector<Vec2>& steps) {
    constexpr int Bank = 2, Longest = 36, Piece = 12, Gate = 16; // steps
    const auto isWet = [&](size_t step) { return ground.IsWet(steps[step]); };
    for (int step = 0; step < std::ssize(steps); ++step) {
        if (!isWet(step)) continue;
        const int from = step;
        // Up to two dry steps do not end the crossing. With water from step 100 to 109, the third
        // dry step, 112, does, and leaves step at 113.
        for (int dry = 0; step < std::ssize(steps) && dry <= Bank; ++step) dry = isWet(step) ? 0 : dry + 1;
        // In that example the length is 113 - 100 + 2 = 15, rounded up to 2 pieces.
        const int length = step - from + Bank, pieces = (length + Piece - 1) / Piece;
        // Centred over the water: first is 100 + 5 - 12 = 93 and last is 117.
        const int first = from + (step - from - Bank) / 2 - pieces * Piece / 2, last = first + pieces * Piece;
        // A bridge keeps 16 steps from both ends of the road, which also keeps every index below
        // within steps.
        if (length > Longest || first < Gate || last + Gate >= std::ssize(steps)) continue;
        const auto isRiver = [&](Vec2 point) { return ground.IsRiver(point); }; // the first may be a letter on the map
        // Asked last, since each wet point may start a search over the whole reach.
        if (std::none_of(&steps[from], &steps[step - 1], isRiver)) continue;
        std::vector<Vec3> line;
        for (int at = first; at <= last; at += Piece) line.push_back({steps[at].x, steps[at].y});
        m_bridges.Add(line);
    }
}
