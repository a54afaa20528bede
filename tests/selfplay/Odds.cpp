/*
 * Measures generals before a war: PowerOf adds up the power of duelists, and ChanceForPlayer
 * fights the war out 50 times on copies and counts the victories.
 */
#include "tests/selfplay/Odds.h"

#include "campaign/rules/BattleOdds.h"
#include "world/DataManager.h"

namespace {

constexpr int Wars = 50;

} // namespace

Duelists DuelistsOf(const Names& generals) {
    Duelists duelists;
    for (const std::string& name : generals) duelists.emplace_back(General(name));
    return duelists;
}

int PowerOf(const Duelists& duelists) {
    int power = 0;
    for (const Duelist& duelist : duelists) power += duelist.Power();
    return power;
}

int ChanceForPlayer(const Names& own, const Names& enemies, int walls) {
    PerSide<std::vector<Fighter>> before;
    for (const std::string& name : enemies) before.left.emplace_back(General(name));
    for (const std::string& name : own) before.right.emplace_back(General(name));
    // The fixed seed gives the same answer to the same question.
    Random lots(1);
    int won = 0;
    for (int war = 0; war < Wars; ++war) {
        PerSide<std::vector<Fighter>> sides = before;
        FightOut(sides, walls, lots, [](const Fighter&, const Fighter&, bool) {});
        // The enemies stand on the left, so an empty left side is a victory.
        won += sides.left.empty();
    }
    // Each war weighs 2 %: 37 won give 74.
    return 100 * won / Wars;
}
