/*
 * Keeps the men of both sides and answers from them where there is most to see, who is in danger
 * and whom a blow hits. UpdateMen moves everybody and then rebuilds the grid, which the melee
 * checks and FocusX read. Melee goes through Strike, which asks the grid first; magic goes row by
 * row straight to CheckDamage, which compares the men's own locations. A hit can take a soldier
 * out of his list, so whatever hurts soldiers goes through Walk.
 */
#include "battle/field/WarField.h"

#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/rules/Pace.h"
#include "config/BaseRows.h"
#include "core/Random.h"
#include "world/GeneralInfo.h"

#include <array>

namespace {

constexpr float SeenUnits = 700; // along the field in a great battle, well within the picture

using MenAbreast = std::array<int, Grid::Columns>;

void Add(MenAbreast& men, const HumanEntity& man) {
    // Whoever stands beyond either end of the field counts for its last column, or the index would
    // leave the array.
    ++men[std::clamp(man.locationX, 0, Grid::Columns - 1)];
}

// Of as many as can be seen at once.
float MiddleOfMost(const MenAbreast& men) {
    constexpr int seen = SeenUnits / LOCATION_STEP_X;
    int count = 0, sum = 0, most = 0;
    float middle = 0;
    for (int column = 0; column < Grid::Columns; ++column) {
        // A window slides over the columns, and count and sum hold only what is inside it. One man
        // in column 4 and three in column 5 give 4 and 19, so the middle is 4.75. Of several
        // equally full windows the first from the left wins, because only a greater count replaces
        // it.
        count += men[column], sum += men[column] * column;
        if (column >= seen) count -= men[column - seen], sum -= men[column - seen] * (column - seen);
        if (count > most) most = count, middle = float(sum) / count;
    }
    // Half a step leads to the middle of the column, and the last term puts column 0 at the left
    // end of the field. With no men at all the answer would be that end, so FocusX asks only when
    // somebody fights.
    return (middle + 0.5f) * LOCATION_STEP_X - MAN_POS_MAX_X;
}

} // namespace

GeneralControl& WarField::GeneralOf(Side side) const {
    return *(side == Side::Left ? leftGeneral : rightGeneral);
}

void WarField::AddSolider(Side side, Ref<SoldierControl> soldier) {
    // Taken before he joins, so the first man of either side gets 0; then the left side counts
    // down, -1, -2, and the right side up.
    soldier->ID = -Forward(side) * int(SoldiersOf(side).size());
    SoldiersOf(side).push_back(soldier);
}

void WarField::RemoveSolider(Ref<SoldierControl> soldier) {
    const Side side = soldier->side;
    std::erase(m_front[side], soldier);
    std::erase(m_back[side], soldier);
    // The general loses a man only if the soldier was still in the list, so a second call for the
    // same one costs him nothing.
    if (!std::erase(SoldiersOf(side), soldier)) return;
    GeneralInfo& general = *GeneralOf(side).m_generalInfo;
    if (soldier->m_isCavalry)
        general.SetKnightCur(general.KnightCur() - 1);
    else
        general.SetSoldierCur(general.SoldierCur() - 1);
}

Ref<SoldierControl> WarField::GetRandomSolider(Side side) const {
    return SoldiersOf(side).empty() ? nullptr : Random::Rules().Pick(SoldiersOf(side));
}

Vec3 WarField::GetArmyCentrePoint(Side side) const {
    Vec3 sum;
    // Counted in the visit and not taken from the list's size, since Walk passes over empty
    // references.
    int count = 0;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) { sum = sum + soldier.Position(), ++count; });
    const Vec3 centre = count ? sum * (1.0f / count) : GeneralOf(side).Position();
    return {centre.x, 0, centre.z};
}

std::vector<Vec3> WarField::GetSoldierPoints(Side side) const {
    std::vector<Vec3> points;
    if (side == Side::Left || side == Side::Right)
        Walk(SoldiersOf(side), [&](SoldierControl& soldier) { points.push_back(soldier.Position()); });
    return points;
}

bool WarField::HaveMet() const {
    return !leftSoliders.empty() && !rightSoliders.empty() && FrontX(Side::Left) > FrontX(Side::Right);
}

bool WarField::DoBothWait() const {
    return !leftGeneral->armyAssaultFlag && !rightGeneral->armyAssaultFlag;
}

// Of his foremost soldier; his own edge if there is none.
float WarField::FrontX(Side side) const {
    // Starting from the side's own edge lets any soldier replace it, and gives an answer for an
    // army without soldiers.
    float x = -Forward(side) * MAN_POS_MAX_X;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        const float at = soldier.Position().x;
        x = side == Side::Left ? std::max(x, at) : std::min(x, at);
    });
    return x;
}

bool WarField::IsInDanger(Side side) const {
    constexpr float AlarmUnits = 450;
    const GeneralControl &own = GeneralOf(side), &enemy = GeneralOf(Other(side));
    // A general in flight counts as waiting until he is leaving; an enemy who himself flees or is
    // dead threatens nobody.
    const bool waits = !own.isRunning || (own.isEscape && !own.IsLeaving());
    const bool isSought = enemy.isRunning && !enemy.isEscape && !enemy.IsDead();
    return waits && isSought && !own.IsDead() && own.DistanceTo(enemy) < AlarmUnits;
}

std::optional<float> WarField::DuelX() const {
    const bool haveMet = leftGeneral->DistanceTo(*rightGeneral) < DuelUnits;
    if (!haveMet && !IsInDanger(Side::Left) && !IsInDanger(Side::Right)) return std::nullopt;
    return (leftGeneral->Position().x + rightGeneral->Position().x) / 2;
}

float WarField::FocusX(Side side, float seenShare) const {
    // The questions come in order of weight, and the first that applies decides: a duel, the
    // general's own fight, the crowd of fighting soldiers, two waiting armies, and last the way
    // between the armies.
    if (const std::optional<float> duel = DuelX()) return *duel;
    const GeneralControl& general = GeneralOf(side);
    if (general.isFighting) return general.Position().x;
    MenAbreast fighting{};
    bool isAnyFighting = false;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        const int x = soldier.locationX, reach = soldier.hitDistance1;
        // A soldier counts as fighting when the grid has an enemy within his reach on either side,
        // in his own row.
        if (m_grid.HoldsEnemyOf(side, {x - reach, x + reach, soldier.locationY}))
            Add(fighting, soldier), isAnyFighting = true;
    });
    if (isAnyFighting) return MiddleOfMost(fighting);

    const float seen = SeenUnits * seenShare;
    if (DoBothWait() && !leftSoliders.empty() && !rightSoliders.empty()) {
        constexpr float Ranks = 50; // of each side, at least
        const float left = FrontX(Side::Left), right = FrontX(Side::Right);
        // With 700 units in sight the two fronts may be up to 600 apart, which leaves 50 for the
        // ranks behind each. If they are farther apart, the rule below decides.
        if (right - left + 2 * Ranks < seen) return (left + right) / 2;
    }
    const auto depth = [&](Side each) { // from the middle of the field to his foremost
        return std::min(-Forward(each) * GetArmyCentrePoint(each).x, -Forward(each) * GeneralOf(each).Position().x);
    };
    const float gap = depth(side) + depth(Other(side));
    // Up to the width in sight this is half the gap, so both are shown from the middle between
    // them: depths of 300 and 200 give 250, and the left side looks at -50. Beyond that width it
    // shrinks, until at twice the width it is 0 and the view stays with the side's own men. Armies
    // that have passed each other can make the gap negative, hence the lower bound.
    const float towardsEnemy = std::max(0.0f, std::min(gap, 2 * seen - gap) / 2);
    return -Forward(side) * (depth(side) - towardsEnemy);
}

bool WarField::IsDeserted(float x, float seenShare) const {
    bool isAnyoneThere = false;
    const auto see = [&](const HumanEntity& man) {
        isAnyoneThere |= std::abs(man.Position().x - x) < SeenUnits * seenShare / 2;
    };
    for (Side side : BothSides) {
        see(GeneralOf(side));
        Walk(SoldiersOf(side), see);
    }
    return !isAnyoneThere;
}

const MagicEffect& WarField::EffectOf(const DataMagic& magic) const {
    // The port is asked once for each magic; the answer is then kept until ClearField.
    if (const MagicEffect* known = m_effects.Find(magic.Sequence)) return *known;
    return m_effects[magic.Sequence] = BattlePorts::Instance().effectOf(magic.Sequence);
}

bool WarField::WouldWork(const MagicEffect& effect, Side caster) const {
    const GeneralControl &general = GeneralOf(caster), &enemy = GeneralOf(Other(caster));
    if (effect.kind == MagicEffect::CallsMen) return general.m_generalInfo->MissingMen() > 0;
    if (effect.kind != MagicEffect::StrikesAround && effect.kind != MagicEffect::StabsGeneral) return true;
    // For these kinds the effect's figure is a distance from the caster. Soldiers count only for
    // StrikesAround; StabsGeneral needs the enemy general himself within it.
    const auto isNear = [&](const HumanEntity& man) { return general.DistanceTo(man) < effect.figure; };
    const auto isSoldierNear = [&](const Ref<SoldierControl>& man) { return man && isNear(*man); };
    return isNear(enemy) ||
           (effect.kind == MagicEffect::StrikesAround && std::ranges::any_of(SoldiersOf(enemy.side), isSoldierNear));
}

void WarField::SetSoldierMagicLock(Side side) {
    Walk(SoldiersOf(side), [](SoldierControl& soldier) { soldier.SetOnMagicLock(); });
}

void WarField::CheckArmyMorale(Side side) {
    const std::optional<int> period = FlightPeriod(GeneralOf(side).m_generalInfo->Morale());
    // The count falls only while there are soldiers and the morale gives a period. It starts at 0,
    // so the first such check goes through at once; after that a period of 3 lets every third one
    // through.
    if (SoldiersOf(side).empty() || !period || --m_checksToFlight[side] > 0) return;
    m_checksToFlight[side] = *period;
    // The new period has begun by now, so a draw of 50 or less spares them until it is over.
    if (DrawPercent() <= 50) return;
    if (const Ref<SoldierControl> soldier = GetRandomSolider(side)) soldier->SetEscape();
}

void WarField::ClearField() {
    leftSoliders.clear();
    rightSoliders.clear();
    m_front = m_back = {};
    m_checksToFlight = {};
    m_hitSoldier = m_maxSoldier = 0;
    m_grid.Clear();
    m_effects.Clear();
}

void WarField::UpdateMen() {
    for (Ref<GeneralControl> general : {leftGeneral, rightGeneral, m_aideLeft, m_aideRight})
        if (general) general->Update();
    // While men act in this step, the grid still shows where they stood at the last rebuild; it is
    // made anew only when all have moved.
    for (Side side : BothSides) Walk(SoldiersOf(side), [](SoldierControl& soldier) { soldier.Update(); });
    RebuildGrid();
}

// Of several on one cell the last one shows.
void WarField::RebuildGrid() {
    m_grid.Clear();
    for (Ref<GeneralControl> general : {leftGeneral, rightGeneral, m_aideLeft, m_aideRight})
        if (general && !(general->IsAide() && general->IsDead()))
            m_grid.Put(Grid::CellOf(general->Position()), general, general->side, false);
    // The generals give the starting values, and the soldiers below can only push these columns
    // outwards. Both generals must exist here, unlike the aides.
    soliderMinPosLeft = Grid::ColumnOf(leftGeneral->Position().x);
    soliderMaxPosRight = Grid::ColumnOf(rightGeneral->Position().x);

    for (Side side : BothSides) {
        Soldiers& soldiers = SoldiersOf(side);
        // Backwards, so that taking one out does not shift those still to come. It also means that
        // of two soldiers of a side on one cell the earlier in the list shows.
        for (size_t i = soldiers.size(); i-- > 0;) {
            const SoldierControl* soldier = soldiers[i].Get();
            if (!soldier || soldier->IsDead()) {
                soldiers.erase(soldiers.begin() + i);
                continue;
            }
            m_grid.Put(soldier->Location(), soldiers[i], side, true);
            if (side == Side::Left)
                soliderMinPosLeft = std::min(soliderMinPosLeft, soldier->locationX);
            else
                soliderMaxPosRight = std::max(soliderMaxPosRight, soldier->locationX);
        }
    }
}

// Hit checks.

struct WarField::Blow {
    Side side;
    DamageKind kind;
    int damage;               // to a general
    // Held by reference, so a Blow must not outlive the call that it is made for.
    const std::string& force; // what a soldier is hit by
    Side dir;
    bool isFire = false;
};

bool WarField::OnGenenralHitChecking(Side side, int damage, Side dir, int range, int xPos, int yPos) {
    return Strike({side, GeneralDamage, damage, SoldierControl::ByGeneral, dir}, Grid::Reach({xPos, yPos}, dir, range));
}

bool WarField::OnSoliderHitChecking(Side side, const std::string& force, Side dir, int range, int xPos, int yPos) {
    // A general who is hit by a soldier is given a damage of 2, whoever strikes.
    return Strike({side, SoldierDamage, 2, force, dir}, Grid::Reach({xPos, yPos}, dir, range));
}

bool WarField::OnMagicHitChecking(Side side, int gDamage, Vec3 pos, int region, bool isFire) {
    const float half = region / 2, width = region;
    return OnMagicHitChecking(side, gDamage, Rect{pos.x - half, pos.z - half, width, width}, isFire);
}

bool WarField::OnMagicHitChecking(Side side, int gDamage, Rect region, bool isFire) {
    const int first = Grid::ColumnOf(region.x), last = Grid::ColumnOf(region.x + region.width);
    const Side victims = side == Side::Right ? Side::Left : Side::Right;
    // The toll is the difference between the list before and after the strike, so it counts those
    // who left the list and not those who were merely hit. Three fewer, at five men to a soldier,
    // show as 15.
    const size_t men = SoldiersOf(victims).size();
    bool hasHit = false;
    for (int row = Grid::RowOf(region.y); row <= Grid::RowOf(region.y + region.height); ++row) {
        // Drawn once for each row, so the men of one row are all struck the same way.
        const Side dir = Random::Rules().Pick(BothSides);
        hasHit |= CheckDamage({side, MagicDamage, gDamage, SoldierControl::ByMagic, dir, isFire}, {first, last, row});
    }
    if (const int fallen = int(men - SoldiersOf(victims).size()); fallen > 0) {
        const WarControl& war = WarControl::Instance();
        const Vec2 middle = region.Middle();
        war.m_warScene->ShowToll({middle.x, 0, middle.y}, victims, fallen * war.MenPerSoldier());
    }
    return hasHit;
}

// A blow must find one enemy on the grid; then it also hits those whom the grid hides.
bool WarField::Strike(const Blow& blow, Span span) {
    // The answer rests on the grid alone: a blow that found an enemy's cell counts as a hit even
    // if he has moved on since and CheckDamage finds nobody.
    if (!m_grid.HoldsEnemyOf(blow.side, span)) return false;
    CheckDamage(blow, span);
    return true;
}

bool WarField::CheckDamage(const Blow& blow, Span span) {
    const Side victims = blow.side == Side::Right ? Side::Left : Side::Right;
    bool hasHit = false;
    Walk(SoldiersOf(victims), [&](SoldierControl& soldier) {
        if (!span.Holds(soldier.Location())) return;
        hasHit = true;
        soldier.OnDamage(blow.force, blow.dir, blow.isFire);
    });
    // The general and his aide are tested apart from the soldiers, so one blow can hurt all who
    // stand in the span.
    for (Ref<GeneralControl> general : {victims == Side::Left ? leftGeneral : rightGeneral, AideOf(victims)}) {
        if (!general || !span.Holds(general->Location())) continue;
        hasHit = true;
        general->OnDamage(blow.damage, blow.kind, blow.isFire);
    }
    return hasHit;
}
