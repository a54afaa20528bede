#include "battle/field/WarField.h"

#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/rules/Orders.h"
#include "battle/rules/Pace.h"
#include "battle/rules/Reach.h"
#include "core/Random.h"
#include "world/GeneralInfo.h"
#include "world/Options.h"

#include <array>
#include <map>
#include <span>

namespace {

// The visit may take the soldier out of the list.
template<class F> void Walk(const Soldiers& soldiers, F visit) {
    for (size_t i = 0; i < soldiers.size();) {
        const Ref<SoldierControl> soldier = soldiers[i];
        if (SoldierControl* man = soldier.Get()) visit(*man);
        i += i < soldiers.size() && soldiers[i] == soldier;
    }
}

constexpr float SeenUnits = 700; // along the field, well within the picture
constexpr float DuelUnits = 200; // generals so near each other are left room

using MenAbreast = std::array<int, Grid::Columns>;

void Add(MenAbreast& men, const HumanEntity& man) {
    ++men[std::clamp(man.locationX, 0, Grid::Columns - 1)];
}

// Of as many as stand within so many units along the field.
float MiddleOfMost(const MenAbreast& men, float units) {
    const int seen = int(units / LOCATION_STEP_X);
    int count = 0, sum = 0, most = 0;
    float middle = 0;
    for (int column = 0; column < Grid::Columns; ++column) {
        count += men[column], sum += men[column] * column;
        if (column >= seen) count -= men[column - seen], sum -= men[column - seen] * (column - seen);
        if (count > most) most = count, middle = float(sum) / count;
    }
    return (middle + 0.5f) * LOCATION_STEP_X - MAN_POS_MAX_X;
}

// Around the enemy from behind him on, each in the direction from which he comes.
void FormRing(Side side, HumanEntity& enemy, std::span<Ref<SoldierControl>> men, float radius, float arc) {
    constexpr float Flatness = 0.7f; // as the field is seen
    std::ranges::stable_sort(men, {}, [&](Ref<SoldierControl> man) {
        const Vec3 way = man->Position() - enemy.Position();
        return std::atan2(way.z / Flatness, Forward(side) * way.x);
    });
    const float step = arc / men.size();
    float angle = (step - arc) / 2;
    for (Ref<SoldierControl> man : men) {
        man->SetTargetEnemy(enemy);
        man->ringPlace = Vec3{Forward(side) * std::cos(angle), 0, std::sin(angle) * Flatness} * radius;
        angle += step;
    }
}

} // namespace

GeneralControl& WarField::GeneralOf(Side side) const {
    return *(side == Side::Left ? leftGeneral : rightGeneral);
}

void WarField::AddSolider(Side side, Ref<SoldierControl> soldier) {
    soldier->ID = -Forward(side) * int(SoldiersOf(side).size());
    SoldiersOf(side).push_back(soldier);
}

void WarField::RemoveSolider(Ref<SoldierControl> soldier) {
    const Side side = soldier->side;
    std::erase(m_front[side], soldier);
    std::erase(m_back[side], soldier);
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
    int count = 0;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) { sum = sum + soldier.Position(), ++count; });
    const Vec3 centre = count ? sum * (1.0f / count) : GeneralOf(side).Position();
    return {centre.x, 0, centre.z};
}

Vec3 WarField::AimPoint(Side side) const {
    constexpr float BodyUnits = 300;
    const Vec3 centre = GetArmyCentrePoint(side);
    MenAbreast men{};
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) { Add(men, soldier); });
    const float thickest = MiddleOfMost(men, BodyUnits);
    Vec3 body;
    int atCentre = 0, inBody = 0;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        const Vec3 place = soldier.Position();
        atCentre += std::abs(place.x - centre.x) < BodyUnits / 2;
        if (std::abs(place.x - thickest) < BodyUnits / 2) body = body + place, ++inBody;
    });
    return 2 * atCentre >= inBody ? centre : body * (1.0f / inBody);
}

std::vector<Vec3> WarField::GetSoldierPoints(Side side) const {
    std::vector<Vec3> points;
    if (side == Side::Left || side == Side::Right)
        Walk(SoldiersOf(side), [&](SoldierControl& soldier) { points.push_back(soldier.Position()); });
    return points;
}

bool WarField::IsInDanger(Side side) const {
    constexpr float AlarmUnits = 450;
    const GeneralControl &own = GeneralOf(side), &enemy = GeneralOf(Other(side));
    const bool waits = !own.isRunning || (own.isEscape && !own.IsLeaving());
    const bool isSought = enemy.isRunning && !enemy.isEscape && !enemy.IsDead();
    return waits && isSought && !own.IsDead() && own.DistanceTo(enemy) < AlarmUnits;
}

std::optional<float> WarField::DuelX() const {
    const bool haveMet = leftGeneral->DistanceTo(*rightGeneral) < DuelUnits;
    if (!haveMet && !IsInDanger(Side::Left) && !IsInDanger(Side::Right)) return std::nullopt;
    return (leftGeneral->Position().x + rightGeneral->Position().x) / 2;
}

float WarField::FocusX(Side side) const {
    if (const std::optional<float> duel = DuelX()) return *duel;
    const GeneralControl& general = GeneralOf(side);
    if (general.isFighting) return general.Position().x;
    MenAbreast fighting{};
    bool isAnyFighting = false;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        const int x = soldier.locationX, reach = soldier.hitDistance1;
        if (m_grid.HoldsEnemyOf(side, {x - reach, x + reach, soldier.locationY}))
            Add(fighting, soldier), isAnyFighting = true;
    });
    if (isAnyFighting) return MiddleOfMost(fighting, SeenUnits);

    const auto depth = [&](Side each) { // from the middle of the field to his foremost
        return std::min(-Forward(each) * GetArmyCentrePoint(each).x, -Forward(each) * GeneralOf(each).Position().x);
    };
    const float gap = depth(side) + depth(Other(side));
    const float towardsEnemy = std::max(0.0f, std::min(gap, 2 * SeenUnits - gap) / 2);
    return -Forward(side) * (depth(side) - towardsEnemy);
}

bool WarField::Reaches(const DataMagic& magic, Side caster) const {
    const std::optional<Reach> reach = ReachOf(magic);
    if (!reach) return true;
    const GeneralControl &general = GeneralOf(caster), &enemy = GeneralOf(Other(caster));
    const auto isNear = [&](const HumanEntity& man) { return general.DistanceTo(man) < reach->units; };
    return isNear(enemy) || (!reach->isForGeneral && std::ranges::any_of(SoldiersOf(enemy.side), [&](const auto& man) {
               return man && isNear(*man);
           }));
}

void WarField::SetSoldierMagicLock(Side side) {
    Walk(SoldiersOf(side), [](SoldierControl& soldier) { soldier.SetOnMagicLock(); });
}

void WarField::CheckArmyMorale(Side side) {
    const std::optional<int> period = FlightPeriod(GeneralOf(side).m_generalInfo->Morale());
    if (SoldiersOf(side).empty() || !period || --m_checksToFlight[side] > 0) return;
    m_checksToFlight[side] = *period;
    if (DrawPercent() <= 50) return;
    if (const Ref<SoldierControl> soldier = GetRandomSolider(side)) soldier->SetEscape();
}

void WarField::ClearField() {
    leftSoliders.clear();
    rightSoliders.clear();
    m_front = m_back = {};
    m_checksToFlight = {};
    m_areAllCalled = m_hasGuards = {};
    m_hitSoldier = m_maxSoldier = 0;
    m_grid.Clear();
}

void WarField::UpdateMen() {
    for (Ref<GeneralControl> general : {leftGeneral, rightGeneral, m_aideLeft, m_aideRight})
        if (general) general->Update();
    for (Side side : BothSides) Walk(SoldiersOf(side), [](SoldierControl& soldier) { soldier.Update(); });
    RebuildGrid();
}

// Of several on one cell the last one shows.
void WarField::RebuildGrid() {
    m_grid.Clear();
    for (Ref<GeneralControl> general : {leftGeneral, rightGeneral, m_aideLeft, m_aideRight})
        if (general && !(general->IsAide() && general->IsDead()))
            m_grid.Put(Grid::CellOf(general->Position()), general, general->side, false);
    soliderMinPosLeft = Grid::ColumnOf(leftGeneral->Position().x);
    soliderMaxPosRight = Grid::ColumnOf(rightGeneral->Position().x);

    for (Side side : BothSides) {
        Soldiers& soldiers = SoldiersOf(side);
        for (size_t i = soldiers.size(); i-- > 0;) {
            const SoldierControl* soldier = soldiers[i].Get();
            if (!soldier || soldier->IsDead()) {
                soldiers.erase(soldiers.begin() + i);
                continue;
            }
            m_grid.Put(soldier->Location(), soldiers[i], side, !soldier->isEscape);
            if (side == Side::Left)
                soliderMinPosLeft = std::min(soliderMinPosLeft, soldier->locationX);
            else
                soliderMaxPosRight = std::max(soliderMaxPosRight, soldier->locationX);
        }
    }
}

void WarField::Retarget() {
    for (Side side : BothSides)
        Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
            if (soldier.State() == ManState::Idle && soldier.isRunning) soldier.CarryOn(); // he has stood at bay
            if (soldier.State() == ManState::Run) ChooseTarget(soldier);
        });
    for (Side side : BothSides) {
        const bool isEnemyAlone = IsAlone(*GeneralOf(Other(side)).m_generalInfo), isInDanger = IsInDanger(side);
        if (isEnemyAlone) TurnToGeneral(side);
        isInDanger ? SendGuards(side) : DismissGuards(side);
        StrikeRider(side);
        if (isEnemyAlone)
            for (Ref<SoldierControl> last : SoldiersOf(Other(side)))
                if (last) HemIn(side, *last);
        for (Ref<GeneralControl> general : {Ref(GeneralOf(Other(side))), AideOf(Other(side))})
            if (general && (isEnemyAlone || isInDanger)) HemIn(side, *general);
    }
    if (Options::Current().Difficulty() == Options::Easy) return;
    for (Side side : BothSides)
        Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
            if (side == Side::Left || soldier.State() == ManState::Run) PreferNearGeneral(soldier);
        });
}

void WarField::ChooseTarget(SoldierControl& soldier) const {
    constexpr float EngagedUnits = 96;
    const Side enemy = Other(soldier.side);
    soldier.ringPlace.reset();
    if (SoldiersOf(enemy).empty()) {
        const Ref<GeneralControl> aide = AideOf(enemy);
        return soldier.SetTargetEnemy(aide && !aide->IsDead() ? *aide : GeneralOf(enemy));
    }
    if (const Ref<HumanEntity> target = soldier.GetTargetEnemy()) {
        const bool isWorthIt = target->manType == ManType::Soldier && !target->IsDead() && !target->isEscape;
        if (!isWorthIt) soldier.SetTargetEnemy(nullptr);
        if (soldier.DistanceTo(*target) < EngagedUnits) return;
    }
    if (const std::optional<Cell> found = m_grid.FindTarget(soldier.side, soldier.Location()))
        soldier.SetTargetEnemy(m_grid.At(*found));
    else if (!soldier.GetTargetEnemy()) {
        const Ref<SoldierControl> other = GetRandomSolider(enemy);
        soldier.SetTargetEnemy(other->isEscape ? Ref<HumanEntity>(GeneralOf(enemy)) : Ref<HumanEntity>(other));
    }
}

void WarField::PreferNearGeneral(SoldierControl& soldier) const {
    constexpr float NearerUnits = 100;
    GeneralControl& general = GeneralOf(Other(soldier.side));
    const Ref<HumanEntity> target = soldier.GetTargetEnemy();
    if (!target || soldier.DistanceTo(*target) - NearerUnits > soldier.DistanceTo(general))
        soldier.SetTargetEnemy(general);
}

// Three men are enough for each soldier who is left to the enemy; the others go for the general.
void WarField::TurnToGeneral(Side side) const {
    constexpr int MenForEach = 3;
    GeneralControl& general = GeneralOf(Other(side));
    std::map<const HumanEntity*, int> hunters;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        const Ref<HumanEntity> target = soldier.GetTargetEnemy();
        const bool isFree = soldier.State() == ManState::Run && target && target->manType == ManType::Soldier;
        if (target && ++hunters[target.Get()] > MenForEach && isFree) soldier.SetTargetEnemy(general);
    });
}

// A few who have no enemy at hand, once; everybody when they are called, or when nobody else is left to fight.
void WarField::SendGuards(Side side) {
    constexpr size_t Guards = 5;
    constexpr float EngagedUnits = 96;
    GeneralControl& intruder = GeneralOf(Other(side));
    const bool mayAllCome = m_areAllCalled[side] || IsAlone(*intruder.m_generalInfo);
    const bool mayMoreCome = mayAllCome || !m_hasGuards[side];
    Soldiers guards;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        const bool stands = soldier.State() == ManState::Idle, runs = soldier.State() == ManState::Run;
        const Ref<HumanEntity> target = soldier.GetTargetEnemy();
        const bool isFree = stands || m_areAllCalled[side] || !target || soldier.DistanceTo(*target) > EngagedUnits;
        if ((stands || runs) && (soldier.isGuard || (mayMoreCome && isFree && !soldier.KeepsAway())))
            guards.push_back(soldier);
    });
    const auto distance = [&](Ref<SoldierControl> man) { return man->DistanceTo(intruder); };
    std::ranges::stable_sort(guards, {}, distance);
    if (!mayAllCome && guards.size() > Guards) guards.resize(Guards);
    for (Ref<SoldierControl> man : guards) man->SetGuard(intruder);
    m_hasGuards[side] |= !guards.empty();
}

// They do again what the army does.
void WarField::DismissGuards(Side side) {
    m_areAllCalled[side] = m_hasGuards[side] = false;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        if (soldier.State() == ManState::Magic || !std::exchange(soldier.isGuard, false) || soldier.isEscape) return;
        GeneralOf(side).armyAssaultFlag ? soldier.SetRun() : soldier.SetIdle();
    });
}

// Whoever rides through the enemy's men without enough of his own takes their blows, each of which holds him up.
void WarField::StrikeRider(Side side) const {
    constexpr float NearUnits = 60;
    constexpr int MostBlows = 3;
    GeneralControl& rider = GeneralOf(side);
    if (rider.State() != ManState::Run) return;
    int lead = 0;
    for (Side each : BothSides)
        Walk(SoldiersOf(each), [&](SoldierControl& soldier) {
            if (soldier.DistanceTo(rider) < NearUnits) lead += each == side ? -1 : 1;
        });
    for (int blow = std::min(lead, MostBlows); blow > 0; --blow) rider.OnDamage(0, SoldierDamage);
}

// Those who charge at him close in on an enemy who is all but alone, the nearest first, ring after ring.
void WarField::HemIn(Side side, HumanEntity& enemy) const {
    constexpr float FirstRing = 44, NextRing = 26, UnitsPerMan = 36;
    const bool isGeneral = enemy.manType == ManType::General;
    Soldiers men;
    Walk(SoldiersOf(side), [&](SoldierControl& soldier) {
        const bool seeksRoom = soldier.runState == SoldierControl::Scattering && !soldier.KeepsAway();
        if (soldier.State() == ManState::Run && seeksRoom) soldier.SetRun();
        const bool charges = soldier.isRunning && !soldier.isEscape && soldier.runState == SoldierControl::Advancing;
        if (charges && soldier.GetTargetEnemy().Get() == &enemy) men.push_back(soldier);
    });
    if (men.empty() || (men.size() == 1 && !isGeneral)) return; // a fair fight
    std::ranges::stable_sort(men, {}, [&](Ref<SoldierControl> man) { return man->DistanceTo(enemy); });
    // If he ran on, all would drift along with him.
    if (!isGeneral && enemy.State() == ManState::Run && men.front()->DistanceTo(enemy) < FirstRing + NextRing)
        enemy.ChangeState(ManState::Idle);
    // In front of him they leave room for their own general.
    const bool isInDuel = isGeneral && leftGeneral->DistanceTo(*rightGeneral) < DuelUnits;
    const float arc = isInDuel ? Radians(235) : Radians(360);
    float radius = FirstRing;
    for (std::span<Ref<SoldierControl>> rest = men; !rest.empty(); radius += NextRing) {
        const size_t count = std::min(rest.size(), size_t(arc * radius / UnitsPerMan));
        FormRing(side, enemy, rest.first(count), radius, arc);
        rest = rest.subspan(count);
    }
}

// Hit checks.

struct WarField::Blow {
    Side side;
    DamageKind kind;
    int damage;               // to a general
    const std::string& force; // what a soldier is hit by
    Side dir;
    bool isFire = false;
};

bool WarField::OnGenenralHitChecking(Side side, int damage, Side dir, int range, int xPos, int yPos) {
    return Strike({side, GeneralDamage, damage, SoldierControl::ByGeneral, dir}, Grid::Reach({xPos, yPos}, dir, range));
}

bool WarField::OnSoliderHitChecking(Side side, const std::string& force, Side dir, int range, int xPos, int yPos) {
    return Strike({side, SoldierDamage, 2, force, dir}, Grid::Reach({xPos, yPos}, dir, range));
}

bool WarField::OnMagicHitChecking(Side side, int gDamage, Vec3 pos, int region, bool isFire) {
    const float half = region / 2, width = region;
    return OnMagicHitChecking(side, gDamage, Rect{pos.x - half, pos.z - half, width, width}, isFire);
}

bool WarField::OnMagicHitChecking(Side side, int gDamage, Rect region, bool isFire) {
    const int first = Grid::ColumnOf(region.x), last = Grid::ColumnOf(region.x + region.width);
    bool hasHit = false;
    for (int row = Grid::RowOf(region.y); row <= Grid::RowOf(region.y + region.height); ++row) {
        const Side dir = Random::Rules().Pick(BothSides);
        hasHit |= CheckDamage({side, MagicDamage, gDamage, SoldierControl::ByMagic, dir, isFire}, {first, last, row});
    }
    return hasHit;
}

// A blow must find one enemy on the grid; then it also hits those whom the grid hides.
bool WarField::Strike(const Blow& blow, Span span) {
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
    for (Ref<GeneralControl> general : {victims == Side::Left ? leftGeneral : rightGeneral, AideOf(victims)}) {
        if (!general || !span.Holds(general->Location())) continue;
        hasHit = true;
        general->OnDamage(blow.damage, blow.kind, blow.isFire);
    }
    return hasHit;
}
