/*
 * Readies a war in which the player holds the right side, and clears up after it. Prepare copies
 * the war, may lend a computer's city one guard, picks a skill for the left side's wise and
 * returns the announcing line. The guard is registered in DataManager under his own name, and by
 * that name DismissGuards and CallOff find him again.
 */
#include "campaign/rules/WarPreparation.h"

#include "campaign/rules/War.h"
#include "config/Spoken.h"
#include "core/Random.h"
#include "world/GamePublic.h"
#include "world/GeneralNames.h"

namespace {

enum LanguageText { AtTheWalls = 205, CityInDanger = 206, MetOnTheRoad = 207 };

// Takes the highest skill that his level allows, pairing the two lists up to the end of the
// shorter. With skills {3, 7, 9} from levels {1, 5, 20}, a general of level 10 gets 7. A higher
// value already in UseWiseSkill stays.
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
    guard->Name = Utility::GuardName;
    guard->SetMorale(model.Morale());
    DataManager::Instance().SetGeneralInfo(guard->Name, guard);
    guard->SetKing(city.King());
    guard->SetCity(city.Name);
    // Must follow the copying above, since it fills the current values up to the copied maxima.
    RestoreFully({guard->Name});
}

// Answers a list of its own, so that DismissGuards can remove from Generals while it loops.
std::vector<GeneralPtr> Guards() {
    std::vector<GeneralPtr> guards;
    for (const char* number : {"1", "2", "3", "4", "5", ""})
        if (const GeneralPtr guard = DataManager::Instance().Generals.ValueOr(Utility::GuardName + std::string(number)))
            guards.push_back(guard);
    return guards;
}

// With a double of one of the attackers.
void AddGeneralsToComputer(const CityInfo& city, Names attackers) {
    const GamePublic& game = GamePublic::Instance();
    if (!game.IsAddGeneral || attackers.empty()) return;
    // Puts the strongest in front for the hard level; equals keep their order in the army.
    std::ranges::stable_sort(attackers, std::greater(), [](const std::string& name) { return General(name).Strength; });
    if (game.Difficulty() == Options::Hard) AddGuard(city, General(attackers.front()));
    // Here the city must be short of generals: two against three get a guard, three against three
    // don't.
    if (game.Difficulty() == Options::Medium && city.Generals.size() < attackers.size())
        AddGuard(city, General(Random::Rules().Pick(attackers)));
}

std::string Announcement(const WarHandover& war) {
    const std::string &player = World::Current().CurrentKing, own = war.GetMajorName(Side::Right),
                      enemy = war.GetMajorName(Side::Left);
    const CityPtr city = war.CityAttacked();
    if (!city) return Utility::SpokenText(player, MetOnTheRoad, Names{own, enemy});
    if (war.CityOf(Side::Right)) return Utility::SpokenText(player, CityInDanger, Names{city->Name, enemy});
    return Utility::SpokenText(player, AtTheWalls, Names{own, city->Name});
}

} // namespace

std::string Prepare(WarHandover& war, const WarHandover& begun, int terrain) {
    // Checked before `war` is written, so a throw leaves the caller's war as it was.
    if (begun.KingOf(Side::Right) != World::Current().CurrentKing)
        throw std::runtime_error(begun.LeftCity.empty() ? "Function:SetWarDialogueArmyToArmy, "
                                                        : "Function:SetWarDialogueCityToArmy, cityName:" +
                                                              begun.LeftCity + ",army:" + begun.RightArmy->Major);
    war = begun;
    war.Terrain = terrain;
    if (const CityPtr city = war.CityOf(Side::Left)) AddGeneralsToComputer(*city, war.RightArmy->Generals);
    SetComputerWiseSkill(war.GetWiseName(Side::Left));
    war.LetAllAct();
    return Announcement(war);
}

void DismissGuards() {
    for (const GeneralPtr& guard : Guards()) {
        guard->SetCity(""); // which keeps its owner, though he has been alone there
        guard->LeavePost();
        guard->SetKing("");
        DataManager::Instance().Generals.Remove(guard->Name);
    }
}

void CallOff(const WarHandover& war) {
    war.LetAllAct();
    // Has to happen while the guard still has his city, which DismissGuards clears before its own
    // LeavePost.
    for (const GeneralPtr& guard : Guards()) guard->LeavePost(); // a place that he has held alone is nobody's
    DismissGuards();
}
