/*
 * Turns a child of the player's king into a general who serves him. The typed name is checked
 * first, then the marriage, and only then is the child cloned from an existing general, registered
 * and joined to the king, so a refused name changes nothing. The type is drawn by sex, and it
 * narrows down whose clone the child becomes.
 */
#include "court/rules/Children.h"

#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "court/rules/Courtship.h"
#include "court/rules/Player.h"
#include "engine/Strings.h"
#include "world/GeneralNames.h"
#include "world/World.h"

namespace {

constexpr int GrowUpYears = 5, LastType = 15;
constexpr int FirstLevel = 2, FirstExperience = 200;

// A type without a row counts as male, so a MOD may leave no type for a girl; she then gets type
// 1.
int DrawType(bool isBoy) {
    std::vector<int> types;
    for (int type = 1; type <= LastType; ++type)
        if (Courtship::IsFemale(type) != isBoy) types.push_back(type);
    return types.empty() ? 1 : Random::Rules().Pick(types);
}

// Whose face, skills and arms the child gets.
std::string DrawModel(int type) {
    const Names all = DataManager::Instance().GetCheakerGeneralList();
    Names alike = all;
    std::erase_if(alike, [&](const std::string& name) { return General(name).Type != type; });
    // With nobody of that type, anyone on the list will do; with an empty list the king himself is
    // the model.
    return all.empty() ? PlayerKing() : Random::Rules().Pick(alike.empty() ? all : std::as_const(alike));
}

void AddGeneralOnType(const std::string& name, int type) {
    const GeneralPtr child = std::make_shared<GeneralInfo>();
    // This has to come first, since the lines below replace what was copied.
    child->Clone(DrawModel(type));
    child->Name = name;
    child->Type = type;
    child->Strength = Random::Rules().Range(100, 150);
    child->Intellect = Random::Rules().Range(100, 150);
    child->Blood = PlayerKing();
    child->Level = FirstLevel;
    child->Experience = FirstExperience;
    child->GetLevelUpSoldierNum(); // else his model's troop would vanish at his next level
    if (const std::vector<int> attacks = LuaDataManager::MagicExtend.Keys(); !attacks.empty())
        World::Current().GeneralMustKillMagic.Set(name, Random::Rules().Pick(attacks));

    DataManager::Instance().SetGeneralInfo(name, child);
    child->JoinToTheKing(PlayerKing());
}

} // namespace

// The comparison is strict: a child born in year 200 is grown in 206, not yet in 205.
bool Children::HasGrownOne(const RelationshipInfo& marriage) {
    return std::ranges::any_of(marriage.m_child,
                               [](int born) { return World::Current().CurrentYear - born > GrowUpYears; });
}

Outcome Children::Name(const std::string& spouse, std::string_view typedName, bool isBoy) {
    const std::string name(Trim(typedName));
    if (name.empty()) return Outcome::Refused("请输入名字!");
    if (!Utility::IsFreeOfSeparators(name) || name.find_first_of("<>") != name.npos) // a text may hold colour tags
        return Outcome::Refused("名字里不能有逗号、竖线或尖括号，请重新取名！");
    // The bandits are a king without a general, and guards are left out of saved games.
    const DataManager& registry = DataManager::Instance();
    if (registry.Generals.Contains(name) || registry.Kings.Contains(name) || Utility::IsNamedAsGuard(name))
        return Outcome::Refused("名字已使用, 请重新取名!");

    const RelationPtr marriage = World::Current().ListRelation.ValueOr(spouse);
    // A missing marriage or child is the caller's error and no refusal for the player to read,
    // hence the exception.
    if (!marriage || !HasGrownOne(*marriage)) throw std::runtime_error(spouse + " has no grown child");
    AddGeneralOnType(name, DrawType(isBoy));
    // The named child leaves the list, so the next call is for the one after.
    marriage->m_child.erase(marriage->m_child.begin());
    return {true, name + " 加入我方势力!"};
}
