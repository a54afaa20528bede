#include "campaign/rules/WarPreparation.h"

#include "battle/rules/WarHandover.h"
#include "campaign/rules/WarResults.h"
#include "config/Language.h"
#include "config/Spoken.h"
#include "core/Random.h"
#include "world/GamePublic.h"

namespace {

enum LanguageText { AtTheWalls = 205, CityInDanger = 206, MetOnTheRoad = 207 };

const std::string Guard = "禁卫军";

void SetComputerWiseSkill(const std::string& name) {
    const GeneralPtr wise = DataManager::Instance().Generals.ValueOr(name);
    if (!wise) return;
    for (size_t i = 0; i < std::min(wise->WiseSkill.size(), wise->WiseSkillLevel.size()); ++i)
        if (wise->WiseSkillLevel[i] <= wise->Level)
            wise->UseWiseSkill = std::max(wise->UseWiseSkill, wise->WiseSkill[i]);
}

void AddGuard(const CityInfo& city, const GeneralInfo& model) {
    const auto guard = std::make_shared<GeneralInfo>();
    const auto copy = [&](auto... members) { ((guard.get()->*members = model.*members), ...); };
    using G = GeneralInfo;
    copy(&G::Status, &G::Face, &G::SkillLevel, &G::Skill, &G::WiseSkill, &G::WiseSkillLevel, &G::Strength,
         &G::Intellect, &G::Experience, &G::Level, &G::BaseHP, &G::BaseMP, &G::SoldierMax, &G::KnightMax, &G::Weapon,
         &G::Horse, &G::Thing, &G::Force, &G::UseForce, &G::BattleArray, &G::UseBattleArray, &G::Type,
         &G::BattlePosition);
    guard->Name = Guard;
    guard->SetMorale(model.Morale());
    DataManager::Instance().SetGeneralInfo(Guard, guard);
    guard->SetKing(city.King());
    guard->SetCity(city.Name);
    RestoreFully({Guard});
}

// With a double of one of the attackers.
void AddGeneralsToComputer(const CityInfo& city, Names attackers) {
    const GamePublic& game = GamePublic::Instance();
    if (!game.IsAddGeneral || attackers.empty()) return;
    std::ranges::stable_sort(attackers, std::greater(), [](const std::string& name) { return General(name).Strength; });
    if (game.Difficulty() == Options::Hard) AddGuard(city, General(attackers.front()));
    if (game.Difficulty() == Options::Medium && city.Generals.size() < attackers.size())
        AddGuard(city, General(Random::Rules().Pick(attackers)));
}

void MakeReady(WarHandover& war) {
    SetComputerWiseSkill(war.GetWiseName(Side::Left));
    war.LetAllAct();
}

} // namespace

std::string PrepareSiege(WarHandover& war, const ArmyPtr& army, CityInfo& city, int terrain) {
    const std::string& player = World::Current().CurrentKing;
    if (city.King() == player) {
        war.BeginDefence(army, city.Name, terrain);
        MakeReady(war);
        return Utility::SpokenText(player, CityInDanger, Names{city.Name, army->Major});
    }
    if (army->King != player)
        throw std::runtime_error("Function:SetWarDialogueCityToArmy, cityName:" + city.Name + ",army:" + army->Major);
    war.BeginAttack(city.Name, army, terrain);
    AddGeneralsToComputer(city, army->Generals);
    MakeReady(war);
    if (army->Major == player) return "寡人亲率大军，已兵临" + Utility::GetLanguageText(city.Name) + "！";
    return Utility::SpokenText(player, AtTheWalls, Names{army->Major, city.Name});
}

std::string PrepareEncounter(WarHandover& war, const ArmyPtr& one, const ArmyPtr& other, int terrain) {
    const std::string& player = World::Current().CurrentKing;
    const ArmyPtr &own = one->King == player ? one : other, &enemy = one->King == player ? other : one;
    if (own->King != player) throw std::runtime_error("Function:SetWarDialogueArmyToArmy, ");
    war.BeginEncounter(enemy, own, terrain);
    MakeReady(war);
    return Utility::SpokenText(player, MetOnTheRoad, Names{own->Major, enemy->Major});
}

void DismissGuards(ArmyInfo& attacker) {
    DataManager& registry = DataManager::Instance();
    for (const char* number : {"1", "2", "3", "4", "5", ""}) {
        const std::string name = Guard + number;
        const GeneralPtr guard = registry.Generals.ValueOr(name);
        if (!guard || attacker.King != World::Current().CurrentKing) continue;
        std::erase(attacker.Prisons, name);
        guard->SetCity("");
        guard->SetKing("");
        registry.Generals.Remove(name);
    }
}

void CallWarOff(const WarHandover& war) {
    war.LetAllAct();
    DataManager& registry = DataManager::Instance();
    const GeneralPtr guard = registry.Generals.ValueOr(Guard);
    if (!guard) return;
    guard->LeavePost();
    guard->SetKing("");
    registry.Generals.Remove(Guard);
}
