#include "campaign/rules/BattleOdds.h"

#include "battle/rules/Orders.h"
#include "battle/rules/Summons.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int MostCalls = 2;

// Soldiers have it over each other only.
int TroopsEdge(const Fighter& own, const Fighter& enemy) {
    const bool bothLead = own.men >= 1 && enemy.men >= 1;
    return bothLead ? DataManager::GetForceAgainst(own.who->UseForce, enemy.who->UseForce) : 0;
}

float ShareOfLifeLost(float chanceToWin) {
    const float ease = std::max(chanceToWin - 0.7f, 0.0f) / 0.3f;
    return 0.5f - 0.45f * ease * ease;
}

} // namespace

Fighter::Fighter(const GeneralInfo& general)
    : who(&general), hp(general.CurHP()), men(general.Men()), mp(general.CurMP()) {
    if (const auto magic = MagicOfSummons(general))
        summoned = MostSummoned(*magic), price = std::max(Utility::GetDataInt(magic->MP), 1);
}

int Fighter::Calls() const {
    return std::min(int(mp) / price, MostCalls);
}

// Not each call finds its moment, or ranks to fill.
float Fighter::Reserve() const {
    return 0.5f * Calls() * summoned;
}

void Fighter::EndBattle(float menLost, float lifeLeft) {
    men -= menLost;
    hp *= lifeLeft;
    mp -= Calls() * price;
}

// The weights here and below are fits to 7000 battles of whole wars, every other one among worn men;
// `dunmere_battles 300 wars` tests them.
float ChanceInBattle(const Fighter& own, const Fighter& enemy, int walls) {
    const bool canShoot = LeadsBowmen(*own.who) && own.men >= 1 && enemy.men >= 1; // the computer lets his charge
    const float lead = 0.119f * std::clamp(own.who->Strength - enemy.who->Strength, -20, 20) +
                       0.014f * std::clamp(own.who->Intellect - enemy.who->Intellect, -40, 40) +
                       2.09f * std::log((own.hp + 10) / (enemy.hp + 10)) +
                       2.06f * std::log((own.men + own.Reserve() + 2) / (enemy.men + enemy.Reserve() + 2)) +
                       0.032f * TroopsEdge(own, enemy) + 0.17f * walls / DefensePerPoint + 1.58f * canShoot;
    return 1 / (1 + std::exp(-lead));
}

// Only the player's bowmen stay out of the melee.
float MenLost(const Fighter& winner, const Fighter& loser, bool isPlayers) {
    const float enemies = loser.men + loser.Reserve() + 1, care = isPlayers && LeadsBowmen(*winner.who) ? 0.65f : 1;
    const float fallen = 0.8f * care * winner.men * enemies / (enemies + winner.men / 10);
    const float missing = winner.who->SoldierMax + winner.who->KnightMax - winner.men;
    return fallen - std::min(winner.Reserve(), missing + fallen);
}

void FightOut(PerSide<std::vector<Fighter>>& sides, int walls, Random& lots,
              const std::function<void(const Fighter& winner, const Fighter& loser, bool isPlayers)>& onBattle) {
    while (!sides.left.empty() && !sides.right.empty()) {
        const auto enemy = sides.left.begin() + lots.Range(0, int(sides.left.size()));
        const auto chance = [&](const Fighter& own) { return ChanceInBattle(own, *enemy, walls); };
        const auto own = std::ranges::max_element(sides.right, {}, chance);
        const float ours = chance(*own);
        const bool hasWon = lots.Range(0, 1000) < 1000 * ours;
        Fighter &winner = hasWon ? *own : *enemy, &loser = hasWon ? *enemy : *own;
        winner.EndBattle(MenLost(winner, loser, hasWon), 1 - ShareOfLifeLost(hasWon ? ours : 1 - ours));
        onBattle(winner, loser, hasWon);
        hasWon ? sides.left.erase(enemy) : sides.right.erase(own);
    }
}
