/*
 * Turns a formation's name and the numbers of foot and cavalry into one place per man. Formation
 * picks a routine of Drill, which alternates two steps: an Add method appends bare places, then
 * Man shares them out between foot and cavalry and marks the front block. The batches must add up
 * to all the men. The general himself stands at d 600, z 0; a smaller d is nearer the enemy, so
 * columns with a negative step grow forward.
 */
#include "battle/rules/Formations.h"

#include <algorithm>
#include <span>

namespace {

using Columns = std::vector<int>; // how many men stand in each

constexpr int General = 600, ColumnStep = 48, BlockStep = 42;
constexpr int Ahead = General - ColumnStep, Behind = General + ColumnStep;

enum class Order { FootFirst, CavalryFirst, FootWhileAny };
enum class Block { Front, Back, FootInFront };

// Outward from the middle: 0, 1, -1, 2, -2 ...
int Alternating(int place) {
    return place % 2 ? (place + 1) / 2 : -place / 2;
}

// What one of so many gets when they are served in turn.
int Dealt(int men, int among, int which) {
    return men / among + (which < men % among);
}

int RoundedUp(int men, int among) {
    return (men + among - 1) / among;
}

Columns EvenSplit(int men, int count) {
    Columns columns;
    for (int i = 0; i < count; ++i) columns.push_back(Dealt(men, count, i));
    return columns;
}

Columns FilledWith(int men, int each) {
    Columns columns;
    for (; men > 0; men -= each) columns.push_back(std::min(men, each));
    return columns;
}

// Small groups stand four abreast.
Columns Ranks(int men, int countIfMany) {
    return men < 13 ? FilledWith(men, 4) : EvenSplit(men, countIfMany);
}

// As near a square as may be; what is left over goes to its head.
Columns Square(int men) {
    if (men < 13 || men > 48) return Ranks(men, 7);
    int count = 3;
    while ((count + 1) * (count + 1) <= men) ++count;
    // 18 men don't fill four columns of 5, so they are split 5, 5, 4, 4; 22 make four columns of 5
    // and a head of 2.
    if (count > 3 && men < count * (count + 1)) return EvenSplit(men, count);
    Columns columns(count, men / count);
    columns.push_back(men % count);
    return columns;
}

// Up to four columns, each about three shorter than the one before.
Columns Staircase(int men) {
    Columns columns(4);
    for (; men > 0; --men) {
        // A man goes to the first column that isn't yet three longer than the next: 10 men end as
        // 6, 3, 1.
        size_t at = 0;
        while (at < 3 && columns[at] - columns[at + 1] > 2) ++at;
        ++columns[at];
    }
    std::erase(columns, 0);
    return columns;
}

class Drill {
public:
    Drill(int foot, int cavalry, bool isDense)
        : m_men(foot + cavalry), m_foot(foot), m_cavalry(cavalry), m_density(isDense ? 2 : 1),
          m_spacing(32 / m_density), m_step(ColumnStep / m_density) {}

    std::vector<Place> Places;

    void Blocks() {
        AddColumns(Square(FrontShare()), Ahead, -ColumnStep);
        Man(Order::FootFirst, Block::Front);
        AddColumns(Ranks(m_men - FrontShare(), 3), Behind, ColumnStep);
        Man(Order::CavalryFirst, Block::Back);
    }

    void Ring() {
        // Of 100 men 40 are detached; the other 60 and the general's place make 61, and the halves
        // get 31 and 30.
        const int around = m_men - Detached() + (m_men > 1); // with the general's own place
        AddColumns(Ranks(Detached(), 4), 312, -ColumnStep);
        Man(Order::FootFirst, Block::Front);
        AddColumns(Staircase(Dealt(around, 2, 0)), Ahead, -ColumnStep);
        Man(Order::FootFirst, Block::Back);
        AddColumns(Staircase(Dealt(around, 2, 1)), General, ColumnStep);
        // The general stands there himself. This must come before Man, which would otherwise find
        // one place more than there are men, and which sets the flags that the comparison
        // includes.
        std::erase(Places, Place{General, 0});
        Man(Order::CavalryFirst, Block::Back);
    }

    void Wedge() {
        const Columns reserve = Ranks(Detached(), 4), rear = Staircase(Dealt(m_men - Detached(), 2, 1));
        // The rear half tapers back from here, the front half forward from one step ahead. With
        // four rear columns this is 552 - 192 = 360, and the last of them stands at 504, still
        // before the general.
        const int widest = Ahead - ColumnStep * int(rear.size());
        AddColumns(reserve, Behind + ColumnStep * int(reserve.size()), -ColumnStep);
        Man(Order::FootFirst, Block::Back);
        AddColumns(Staircase(Dealt(m_men - Detached(), 2, 0)), widest - ColumnStep, -ColumnStep);
        Man(Order::FootFirst, Block::Front);
        AddColumns(rear, widest, ColumnStep);
        Man(Order::CavalryFirst, Block::Front);
    }

    void Geese() {
        AddChevrons(FrontShare(), Ahead);
        Man(Order::FootFirst, Block::Front);
        AddChevrons(m_men - FrontShare(), General + 3 * m_step);
        Man(Order::FootFirst, Block::FootInFront);
    }

    void FiveBlocks() {
        constexpr int Anchors[][2] = {{-5, 0}, {1, 0}, {1, -6}, {1, 6}, {7, 0}};
        for (int group = 0; group < 5; ++group) {
            const int men = Dealt(m_men, 5, group);
            // 23 men stand five abreast in five columns. Below 20 the width is 1 to 4, never 0,
            // with which FilledWith would not end.
            const int abreast = men >= 20 ? RoundedUp(men, 5) : 1 + (men > 1) + (men > 4) + (men > 9);
            AddGroup(FilledWith(men, abreast), Anchors[group][0], Anchors[group][1], 24);
            Man(Order::FootWhileAny, group == 0 ? Block::Back : Block::Front);
        }
    }

    void Scales() {
        for (int group = 0; group < 20; ++group) {
            const int men = Dealt(m_men, 20, group);
            const int abreast = men >= 5 ? RoundedUp(men, 3) : 1 + (men > 1);
            // Five groups to a rank. The ranks begin at d 726, 558, 390 and 222, so the first is
            // behind the general and the others are before him.
            AddGroup(FilledWith(men, abreast), group / 5 * 4 - 3, 4 * Alternating(group % 5), 20);
            Man(Order::FootWhileAny, group < 4 ? Block::Back : Block::Front);
        }
    }

    void Hooks() {
        const int rear = m_men - FrontShare();
        AddColumns(rear < 5 ? FilledWith(rear, 2) : EvenSplit(rear, 3), Behind, ColumnStep, 0, -m_spacing);
        Man(Order::FootWhileAny, Block::Back);

        // Three nested hooks, filled from the outside: of 100 men in open order 70 go to the
        // front, as 30, 24 and 16.
        const int outer = std::min(FrontShare(), 30 * m_density);
        const int middle = std::min(FrontShare() - outer, 24 * m_density), inner = FrontShare() - outer - middle;
        // The width leaves an even number for the two arms: 10 men make a bow of 4 and arms of 3.
        AddHook(outer, outer < 5 ? outer : outer / 3 + (outer % 3 == 1), Ahead);
        AddHook(middle, std::min(middle, 8 * m_density), Ahead - m_step);
        AddHook(inner, std::min(inner, 6 * m_density), Ahead - 2 * m_step);
        Man(Order::FootWhileAny, Block::Front);
    }

private:
    int FrontShare() const { return RoundedUp(7 * m_men, 10); }
    int Detached() const { return m_men > 1 ? RoundedUp(4 * m_men, 10) : 0; }

    void AddColumns(const Columns& columns, int d, int step) { AddColumns(columns, d, step, 0, m_spacing); }
    void AddColumns(const Columns& columns, int d, int step, int z, int spacing) {
        for (int men : columns) {
            for (int i = 0; i < men; ++i) Places.push_back({d, z + Alternating(i) * spacing});
            d += step;
        }
    }

    void AddGroup(const Columns& columns, int stepsAhead, int unitsAside, int unit) {
        AddColumns(columns, General - BlockStep * stepsAhead, -BlockStep, unit * unitsAside, unit / m_density);
    }

    void AddChevrons(int men, int point) {
        constexpr int Each = 14, Spacing = 24;
        // Farther from the middle is nearer the enemy, so a chevron opens towards him; the
        // fifteenth man begins the next one, a step ahead.
        for (int i = 0; i < men; ++i)
            Places.push_back({point - m_step * (i / Each + i % Each / 2), Alternating(i % Each) * Spacing});
    }

    // A bow across the field, and an arm from each of its ends towards the enemy.
    void AddHook(int men, int bow, int d) {
        AddColumns({bow}, d, 0, 0, -m_spacing);
        // The ends of a bow of even width: 10 men at spacing 32 reach from z -160 to 128, because
        // the negative spacing puts the odd man on the negative side.
        const int armZ[] = {-bow * m_spacing / 2, (bow - 1) / 2 * m_spacing};
        for (int arm : {0, 1}) AddColumns(Columns(Dealt(men - bow, 2, arm), 1), d - m_step, -m_step, armZ[arm], 0);
    }

    // Gives the places that were added since the last call their men.
    void Man(Order order, Block block) {
        // Skips the men already placed, who are gone from the two counts.
        const std::span group = std::span(Places).subspan(m_men - m_foot - m_cavalry);
        int left = int(group.size());
        for (Place& place : group) {
            // FootFirst keeps the last places of the group for the cavalry: with 5 places and 2
            // riders, left is 5, 4, 3 for foot and 2, 1 for riders. If there are more riders than
            // places, they take them all.
            place.isCavalry = order == Order::FootFirst      ? left-- <= m_cavalry
                              : order == Order::CavalryFirst ? m_cavalry > 0
                                                             : m_foot == 0;
            place.isFront = block == Block::Front || (block == Block::FootInFront && !place.isCavalry);
            --(place.isCavalry ? m_cavalry : m_foot);
        }
    }

    const int m_men;
    int m_foot, m_cavalry; // who have no place yet
    // m_density must stay declared before the other two, which are initialised from it.
    const int m_density, m_spacing, m_step;
};

} // namespace

std::vector<Place> Formation(std::string_view name, int foot, int cavalry, bool isDense) {
    constexpr std::pair<std::string_view, void (Drill::*)()> Routines[] = {
        {"圆", &Drill::Ring},  {"冲", &Drill::Ring},       {"锥", &Drill::Wedge},  {"箭", &Drill::Wedge},
        {"雁", &Drill::Geese}, {"玄", &Drill::FiveBlocks}, {"鱼", &Drill::Scales}, {"钩", &Drill::Hooks}};
    auto routine = &Drill::Blocks;
    for (const auto& [known, itsRoutine] : Routines)
        if (known == name) routine = itsRoutine;
    Drill drill(foot, cavalry, isDense);
    (drill.*routine)();
    return std::move(drill.Places);
}
