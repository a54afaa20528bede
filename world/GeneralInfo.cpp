/*
 * Makes a general from his row in the era's tables, and can later copy another general's figures
 * onto him. What the tables leave out or get wrong is mended on the way in, so the rest of the
 * game finds usable skills, arts and equipment. The constructor's order counts: first his figures,
 * then his king and city, then what his items give, and last the career that fills his gauges and
 * troops from the result.
 */
#include "world/GeneralInfo.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/Strings.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/ItemValue.h"

using Utility::GetDataInt;

namespace {

constexpr int DefaultSkill = 11;
constexpr int StartingMorale = 80;
constexpr int FirstLevel = 2;

// "level,id,level,id". Ids that the table lacks are skipped; there is always one skill, and the first is usable at
// once.
template<class Row>
void ReadSkills(const std::string& text, const Table<Row>& table, const std::string& complaint,
                std::vector<int>& levels, std::vector<int>& skills) {
    const Names items = text.empty() ? Names{} : Split(text, ',');
    if (items.size() % 2) Log::Debug(complaint);
    // A last item without a partner is left out. If the table has both ids, "3,5,7,12" gives
    // skills 5 and 12 with levels 1 and 7.
    for (size_t i = 0; i + 1 < items.size(); i += 2) {
        const std::string id(Trim(items[i + 1]));
        if (items[i].empty() || !table.Contains(id)) continue;
        levels.push_back(GetDataInt(items[i]));
        skills.push_back(GetDataInt(id));
    }
    if (skills.empty()) skills.push_back(DefaultSkill);
    // Adds the missing level when only the default skill was put in, so the two lists have the
    // same length.
    levels.resize(skills.size());
    levels.front() = 1;
}

template<class Row> void RepairChoice(Names& learnt, std::string& inUse, const Table<Row>& table, Names (*listAll)()) {
    // With nothing in the table there is nothing to draw from, so the names stay as they are.
    if (table.empty()) return;
    const auto repair = [&](std::string& name) {
        if (table.Contains(name)) return;
        const Names all = listAll();
        name = Random::Rules().Pick(all);
    };
    repair(inUse);
    for (std::string& name : learnt) repair(name);
    // The one in use must also be among those he has learnt.
    if (!Holds(learnt, inUse)) learnt.push_back(inUse);
}

// With what his experience has earned him.
void BeginCareer(GeneralInfo& general) {
    general.IsActive = true;
    general.SetMorale(StartingMorale);
    general.SetTired(0);
    general.SetCurHP(general.BaseHP); // before he grows: a veteran starts below his maximum
    general.SetCurMP(general.BaseMP);
    // Growth is counted from level 2: experience of 400 is over the 377 for level 3 but not over
    // the 771 for level 4, so he climbs one level.
    general.Level = FirstLevel;
    if (const int earned = general.GetLevel(general.Experience) - general.Level; earned > 0) general.AddLevelUp(earned);
    // AddLevelUp does this too, but is skipped for a general who has earned nothing. At level 2 he
    // gets 10 men.
    general.GetLevelUpSoldierNum();
    general.SetSoldierCur(general.SoldierMax);
    general.SetKnightCur(general.KnightMax);
}

} // namespace

GeneralInfo::GeneralInfo(const std::string& name) : Name(name) {
    const Shared<const DataGeneral> row = EraInPlay::Tables().General.GetInfoByName(name);
    // Without a row he is left with his name and the members' defaults.
    if (!row) return;

    Status = row->Status;
    Face = row->FACE;
    Description = row->Description;
    ThroneName = row->ThroneName;
    LoyalKing = row->LoyalKing;
    Blood = row->BLOOD;
    Pos = row->POS.empty() ? Names{} : Split(row->POS, ' ');
    Strength = GetDataInt(row->STR);
    Intellect = GetDataInt(row->INT);
    Spirit = GetDataInt(row->Spirit);
    Constancy = GetDataInt(row->CONSTANCY);
    BaseHP = GetDataInt(row->BaseHP);
    BaseMP = GetDataInt(row->BaseMP);
    Experience = GetDataInt(row->BaseEXP);
    SetLoyal(Random::Rules().Range(80, 90));

    BattleArray = SplitTrimmed(row->BattleArray, ' ');
    UseBattleArray = row->UseBattleArray;
    Force = SplitTrimmed(row->Force, ' ');
    UseForce = row->UseForce;
    CheckBattleData();
    CheckForceData();
    Type = GetDataInt(row->TYPE);
    if (Type < 1) Type = Random::Rules().Range(1, 5);
    ReadSkills(row->SKILL, LuaDataManager::Magic, "武将技配置错误:" + name, SkillLevel, Skill);
    ReadSkills(row->WISESKILL, LuaDataManager::Wise, "军师技配置错误:" + name, WiseSkillLevel, WiseSkill);
    // There is a front to read because ReadSkills leaves at least one skill.
    UseWiseSkill = WiseSkill.front();

    TakeStartingPlace(row->CITY);

    Weapon = row->Weapon;
    Horse = row->Horse;
    Thing = row->Thing;
    CheckEquipment();
    // Before BeginCareer, so that his starting HP and MP include what the items add. Morale and
    // tiredness from them are overwritten there, while loyalty stays.
    for (const std::string& item : {Weapon, Thing, Horse}) AddGeneralThingProperty(item);
    BeginCareer(*this);
}

// He serves whoever owns the city.
void GeneralInfo::TakeStartingPlace(const std::string& cityName) {
    const DataManager& registry = DataManager::Instance();
    // A king serves whatever his row says. Others keep the status of their row, and only the
    // serving get a place.
    if (registry.Kings.Contains(Name)) Status = GeneralStatus::Serving;
    if (!IsServing()) return;

    const CityPtr city = registry.Citys.ValueOr(cityName);
    if (city && !city->King().empty()) {
        // King before city: SetCity compares the two and would otherwise make him a prisoner in
        // his own town.
        SetKing(city->King());
        SetCity(cityName);
        return;
    }
    // A city that is unknown or has no king leaves him out of the campaign for now. An empty city
    // name is not logged.
    Status = GeneralStatus::Absent;
    if (city)
        Log::Error("generalInfo: " + Name + " ,City: " + cityName);
    else if (!cityName.empty())
        Log::Error("City not found: " + cityName);
}

// Takes over the source's figures, skills and equipment but not his king or city, so the copy
// stays where it is. An unknown name changes nothing.
void GeneralInfo::Clone(const std::string& srcGeneralName) {
    const GeneralPtr source = DataManager::Instance().GetGeneralInfo(srcGeneralName);
    if (!source) return;
    const auto copy = [&](auto... members) { ((this->*members = (*source).*members), ...); };
    using G = GeneralInfo;
    // The members are written directly, without the setters. The items' gifts are already in the
    // copied figures and must not be added again.
    copy(&G::Face, &G::m_loyal, &G::Spirit, &G::Pos, &G::SkillLevel, &G::Skill, &G::WiseSkillLevel, &G::WiseSkill,
         &G::UseWiseSkill, &G::Strength, &G::Intellect, &G::Experience, &G::Level, &G::SoldierMax, &G::KnightMax,
         &G::Weapon, &G::Horse, &G::Thing, &G::Force, &G::UseForce, &G::BattleArray, &G::UseBattleArray, &G::Constancy,
         &G::Escape, &G::m_morale, &G::m_tired);

    // His own growth takes the place of the source's.
    BaseHP = source->BaseHP - source->LevelUpHP / 10 + LevelUpHP / 10;
    // Growth is kept in tenths. A source with 120 MP, 250 tenths of it grown, began with 95; a
    // copy with 100 tenths of his own gets 105.
    BaseMP = source->BaseMP - source->LevelUpMP / 10 + LevelUpMP / 10;
    SetCurHP(BaseHP);
    SetCurMP(BaseMP);
    SetSoldierCur(SoldierMax);
    SetKnightCur(KnightMax);

    // Ends a captivity and, through SetKing, puts him back in his king's list if he serves.
    SetPrisoner("");
    Title = LoyalKing = Blood = "";
    DPWin = DPLose = 0;
    IsActive = true;
}

void GeneralInfo::CheckBattleData() {
    RepairChoice(BattleArray, UseBattleArray, LuaDataManager::Battle, DataManager::GetBattleList);
}

void GeneralInfo::CheckForceData() {
    RepairChoice(Force, UseForce, LuaDataManager::Force, DataManager::GetForceList);
}

// Weapon and horse are replaced when the item table lacks them, but the third slot may stay empty.
void GeneralInfo::CheckEquipment() {
    const ItemTable& items = LuaDataManager::Item;
    if (!items.Contains(Weapon)) Weapon = DataManager::GetItemWithType(ItemKind::Weapon, false);
    if (!items.Contains(Horse)) Horse = DataManager::GetItemWithType(ItemKind::Horse, false);
    if (!items.Contains(Thing)) Thing.clear();
}

Names GeneralInfo::GetListPos() const {
    Names places;
    for (size_t period : GamePublic::Instance().CurrentPeriods())
        if (period < Pos.size()) places.push_back(Pos[period]);
    // The city where he is now comes last, and may repeat a place already listed.
    if (!m_city.empty()) places.push_back(m_city);
    return places;
}
