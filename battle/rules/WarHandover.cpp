/*
 * Keeps the two sides of a war, each an army or a city's garrison, and answers for either in the
 * same way. A Begin call wipes the record and sets the war type, which then decides whether a
 * side's army or city field is read. Getters that need a party ask IsThere first, so a missing one
 * is logged and gives an empty result. The free functions turn the names on those lists into
 * generals.
 */
#include "battle/rules/WarHandover.h"

#include "engine/Log.h"
#include "world/DataManager.h"

namespace {

bool HoldsCity(int warType, Side side) {
    return warType == (side == Side::Left ? WarHandover::AttackCity : WarHandover::CityBeAttacked);
}

// None, or a number that is no side, must stop here, since the left-or-right choices elsewhere
// would take it for the right side.
bool IsSide(Side side) {
    if (side == Side::Left || side == Side::Right) return true;
    Log::Error("Function GetGenerals, side:" + std::to_string(int(side)));
    return false;
}

} // namespace

// The reset drops all that the last war left, so callers fill in their parties after it. They hold
// these by value, and so keep them even if they came from this record.
void WarHandover::Begin(int type, int terrain) {
    *this = {};
    WarType = type;
    Terrain = terrain;
}

void WarHandover::BeginEncounter(ArmyPtr enemy, ArmyPtr own, int terrain) {
    Begin(ArmyEncounters, terrain);
    LeftArmy = std::move(enemy);
    RightArmy = std::move(own);
}

void WarHandover::BeginAttack(std::string enemyCity, ArmyPtr own, int terrain) {
    Begin(AttackCity, terrain);
    LeftCity = std::move(enemyCity);
    RightArmy = std::move(own);
}

void WarHandover::BeginDefence(ArmyPtr enemy, std::string ownCity, int terrain) {
    Begin(CityBeAttacked, terrain);
    LeftArmy = std::move(enemy);
    RightCity = std::move(ownCity);
}

Side WarHandover::Attacker() const {
    return WarType == AttackCity ? Side::Right : WarType == CityBeAttacked ? Side::Left : Comer;
}

ArmyPtr WarHandover::ArmyOf(Side side) const {
    if (HoldsCity(WarType, side)) return nullptr;
    return side == Side::Left ? LeftArmy : RightArmy;
}

CityPtr WarHandover::CityOf(Side side) const {
    if (!HoldsCity(WarType, side)) return nullptr;
    return DataManager::Instance().Citys.ValueOr(side == Side::Left ? LeftCity : RightCity);
}

std::string WarHandover::KingOf(Side side) const {
    if (const CityPtr city = CityOf(side)) return city->King();
    const ArmyPtr army = ArmyOf(side);
    return army ? army->King : "";
}

bool WarHandover::IsThere(Side side) const {
    if (!IsSide(side)) return false;
    // Without a war there is no party to miss, so this fails without a log entry.
    if (WarType < ArmyEncounters || WarType > CityBeAttacked) return false;
    if (ArmyOf(side) || CityOf(side)) return true;
    if (HoldsCity(WarType, side))
        Log::Error(side == Side::Left ? "LeftCity is Null" : "RightCity is null");
    else
        Log::Error(side == Side::Left ? "LeftArmy is null" : "RightArmy is null");
    return false;
}

// The pointer leads into the army's or city's own list, so it is good only while that record
// lives.
Names* WarHandover::GetGenerals(Side side) const {
    if (!IsThere(side)) return nullptr;
    // IsThere has shown that one of the two exists, so without an army the city can be read
    // unchecked.
    return ArmyOf(side) ? &ArmyOf(side)->Generals : &CityOf(side)->Generals;
}

std::string WarHandover::GetWiseName(Side side) const {
    if (!IsThere(side)) return {};
    return ArmyOf(side) ? ArmyOf(side)->Wise : CityOf(side)->Wise;
}

std::string WarHandover::GetMajorName(Side side) const {
    if (!IsThere(side)) return {};
    return ArmyOf(side) ? ArmyOf(side)->Major : CityOf(side)->Major;
}

int WarHandover::GetSoldierNum(Side side) const {
    int men = 0;
    for (const GeneralPtr& general : GeneralsOf(*this, side))
        if (general->IsActive) men += general->Men();
    return men;
}

int WarHandover::GetCityDefense(Side side) const {
    // An army has no walls, which is no error, so this does without IsThere and its log.
    const CityPtr city = IsSide(side) ? CityOf(side) : nullptr;
    return city ? city->Defense : 0;
}

void WarHandover::LetAllAct() const {
    for (Side side : BothSides)
        for (const GeneralPtr& general : GeneralsOf(*this, side)) general->IsActive = true;
}

// Names without a record are dropped, so the result can be shorter than the side's list.
std::vector<GeneralPtr> GeneralsOf(const WarHandover& war, Side side) {
    std::vector<GeneralPtr> generals;
    if (const Names* names = war.GetGenerals(side))
        for (const std::string& name : *names)
            if (GeneralPtr general = DataManager::Instance().GetGeneralInfo(name)) generals.push_back(general);
    return generals;
}

std::vector<GeneralPtr> CaptivesOf(const WarHandover& war, Side side) {
    std::vector<GeneralPtr> captives = GeneralsOf(war, side);
    std::erase_if(captives, [](const GeneralPtr& general) { return general->Prisoner().empty(); });
    return captives;
}

ArmyPtr LoneArmy(const std::string& general) {
    auto army = std::make_shared<ArmyInfo>();
    army->King = General(general).King();
    army->Major = army->Wise = general;
    army->Generals = {general};
    return army;
}
