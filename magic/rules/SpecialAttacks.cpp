/*
 * Works from the two generals' attributes and the configured tables, and keeps no state between
 * calls. Chance and CoolDown weigh one general against the other; Of gathers the ids that he may
 * use, without regard to the enemy.
 */
#include "magic/rules/SpecialAttacks.h"

#include "config/LuaDataManager.h"
#include "world/World.h"

namespace {

// The chance where his intellect leads by more than so much.
constexpr std::pair<int, int> ChanceAboveLead[] = {{200, 35}, {150, 33}, {130, 30}, {120, 28}, {100, 25},
                                                   {80, 22},  {60, 18},  {40, 15},  {20, 10}};

// Strength counts for half: intellect 60 with strength 160 gives 80.
int Power(const GeneralInfo& general, bool byIntellect) {
    return byIntellect ? general.Intellect : std::max(general.Intellect, general.Strength / 2);
}

} // namespace

int SpecialAttacks::Chance(const GeneralInfo& own, const GeneralInfo& enemy, bool byIntellect) {
    if (Power(own, byIntellect) <= Power(enemy, byIntellect)) return 0;
    // Highest lead first, so the first match is the best one. A lead of 125 passes 120 and gives
    // 28; a lead of exactly 20 gives 0, even where strength won the test above.
    for (const auto& [lead, percent] : ChanceAboveLead)
        if (own.Intellect - enemy.Intellect > lead) return percent;
    return 0;
}

int SpecialAttacks::CoolDown(const GeneralInfo& own, const GeneralInfo& enemy, bool byIntellect) {
    // A lead of 100 gives 5 seconds, and from 140 on it stays at 3. Being behind lengthens it:
    // -100 gives 15.
    return byIntellect ? 0 : std::max(3, 10 - (own.Intellect - enemy.Intellect) / 20);
}

std::vector<int> SpecialAttacks::Of(const GeneralInfo& general) {
    using Tables = LuaDataManager;
    std::vector<int> attacks;
    bool hasSource = false;
    const auto add = [&](const std::vector<int>& ids) {
        attacks.insert(attacks.end(), ids.begin(), ids.end());
        hasSource = true;
    };
    if (const auto row = general.RowIn(Tables::GeneralMagicExtend)) add(row->Magic);
    for (const std::string* item : {&general.Weapon, &general.Horse, &general.Thing})
        if (const auto row = Tables::ObjectMagicExtend.Get(*item)) add(row->Magic);
    if (const int* id = World::Current().GeneralMustKillMagic.Find(general.Name)) add({*id});
    // Has to come after the other sources, since hasSource decides whether the title counts.
    if (const auto title = Tables::GeneralPromotion.Get(general.Title); title && hasSource) add({title->MagicExtend});
    std::erase_if(attacks, [](int id) { return id == 0 || !Tables::MagicExtend.Contains(id); });
    return attacks;
}
