#include "campaign/rules/BattleOdds.h"

#include "battle/rules/Summons.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <numeric>

namespace {

// What a strategist changes before the two meet, of all that counts here; his other plans don't.
struct Plan {
    int id;       // in the table Wise
    float chance; // that it comes off
    void (*apply)(Fighter& own, Fighter& enemy);
};
const Plan Plans[] = {
    {14, 1, [](Fighter& own, Fighter&) { own.hp += 0.2f * own.who->BaseHP; }},
    {43, 1, [](Fighter& own, Fighter&) { own.hp += 0.35f * own.who->BaseHP; }},
    {61, 1, [](Fighter& own, Fighter&) { own.hp += 0.5f * own.who->BaseHP; }},
    {22, 1, [](Fighter& own, Fighter&) { own.strength += 5; }},
    {49, 1, [](Fighter& own, Fighter&) { own.strength += 8; }},
    {67, 1, [](Fighter& own, Fighter&) { own.strength += 15; }},
    {74, 0.5f, [](Fighter& own, Fighter&) { own.strength += 30; }},
    {75, 0.5f, [](Fighter&, Fighter& enemy) { enemy.strength /= 2; }},
    {76, 0.5f, [](Fighter&, Fighter& enemy) { enemy.hp /= 2; }},
    {30, 1, [](Fighter&, Fighter& enemy) { enemy.men /= 4; }},
    {73, 1, [](Fighter& own, Fighter&) { own.men = own.who->SoldierMax + own.who->KnightMax; }},
};

const Plan* PlanOf(const Fighter& fighter) {
    const Plan* plan = std::ranges::find(Plans, fighter.plan, &Plan::id);
    return plan == std::end(Plans) ? nullptr : plan;
}

template<class ChanceIf> float MeanOf(const Plan* plan, const ChanceIf& chanceIf) {
    if (!plan) return chanceIf(false);
    return plan->chance * chanceIf(true) + (1 - plan->chance) * chanceIf(false);
}

// The first twenty points count for most.
float LeadByStrength(const Fighter& own, const Fighter& enemy) {
    const float points = own.strength - enemy.strength, first = std::clamp(points, -20.0f, 20.0f);
    return 0.19f * first + 0.06f * (points - first);
}

// The weights here and in MenLost are fits to 8,000 battles, half of them among worn men; `dunmere_battles 300 wars`
// and `heroes` test them. `own` are the player's.
Leads LeadsAsTheyStand(const Fighter& own, const Fighter& enemy, int walls) {
    Leads leads{};
    leads[ByStrength] = LeadByStrength(own, enemy);
    leads[ByHealth] = 3.6f * std::log((own.hp + 10) / (enemy.hp + 10));
    leads[ByMen] = 2.73f * std::log((own.men + own.Reserve() + 25) / (enemy.men + enemy.Reserve() + 25));
    leads[ByTroops] = LeadByTroops(own, enemy);
    leads[ByWalls] = 0.39f * walls / DefensePerPoint;
    leads[ByMagic] = 1.2f * std::log((own.mp + 30) / (enemy.mp + 30));
    return leads;
}

float ChanceAsTheyStand(const Fighter& own, const Fighter& enemy, int walls) {
    const Leads leads = LeadsAsTheyStand(own, enemy, walls);
    return 1 / (1 + std::exp(-std::accumulate(leads.begin(), leads.end(), 0.0f)));
}

// Of the loser's men to the winner's.
float SquareOfRatio(const Fighter& winner, const Fighter& loser) {
    const float ratio = (loser.men + loser.Reserve()) / std::max(winner.men, 1.0f);
    return ratio * ratio;
}

float Varied(float usual, int spread, Random& lots) {
    return usual * lots.Range(100 - spread, 101 + spread) / 100;
}

// How sure the victory was beforehand: 0 where each could win, 7 for one in a thousand lost.
float SurenessOf(const Fighter& winner, const Fighter& loser, bool isPlayers) {
    const float chance = isPlayers ? ChanceInBattle(winner, loser, 0) : 1 - ChanceInBattle(loser, winner, 0);
    const float bounded = std::clamp(chance, 0.5f, 0.9999f);
    return std::log(bounded / (1 - bounded));
}

// Equals wound each other; who was sure to win is hardly touched.
float ShareOfLifeLost(const Fighter& winner, const Fighter& loser, bool isPlayers) {
    return 0.7f / (1 + std::exp(SurenessOf(winner, loser, isPlayers) / 2 - 1.75f));
}

} // namespace

Fighter::Fighter(const GeneralInfo& general, int plan)
    : who(&general), hp(general.CurHP()), men(general.Men()), mp(general.CurMP()), strength(general.Strength),
      plan(plan) {
    if (const auto magic = MagicOfSummons(general))
        summoned = MostSummoned(*magic), price = std::max(Utility::GetDataInt(magic->MP), 1);
}

int Fighter::Calls() const {
    constexpr int MostCalls = 2; // the gauge hardly fills oftener in a battle
    return std::min(int(mp) / price, MostCalls);
}

// Not each call finds its moment, or ranks to fill.
float Fighter::Reserve() const {
    return 0.25f * Calls() * summoned;
}

void Fighter::EndBattle(float menLost, float lifeLeft) {
    men -= menLost;
    hp *= lifeLeft;
    mp *= 0.25f;
}

// Soldiers have it over each other only.
float LeadByTroops(const Fighter& own, const Fighter& enemy) {
    const bool bothLead = own.men >= 1 && enemy.men >= 1;
    return bothLead ? 0.031f * DataManager::GetForceAgainst(own.who->UseForce, enemy.who->UseForce) : 0;
}

float ChanceInBattle(const Fighter& own, const Fighter& enemy, int walls) {
    const Plan *ours = PlanOf(own), *theirs = PlanOf(enemy);
    return MeanOf(ours, [&](bool oursWorks) {
        return MeanOf(theirs, [&](bool theirsWorks) {
            Fighter first = own, second = enemy;
            if (oursWorks) ours->apply(first, second);
            if (theirsWorks) theirs->apply(second, first);
            return ChanceAsTheyStand(first, second, walls);
        });
    });
}

Leads LeadsInBattle(const Fighter& own, const Fighter& enemy, int walls) {
    Leads leads = LeadsAsTheyStand(own, enemy, walls);
    const float chance = std::clamp(ChanceInBattle(own, enemy, walls), 0.001f, 0.999f);
    leads[ByPlans] = std::log(chance / (1 - chance)) - std::accumulate(leads.begin(), leads.end(), 0.0f);
    return leads;
}

// Even without men the other's general cuts down most of them before he falls.
float MenLost(const Fighter& winner, const Fighter& loser, bool isPlayers) {
    const float square = SquareOfRatio(winner, loser);
    const float spared = 0.05f * std::max(SurenessOf(winner, loser, isPlayers) - 3, 0.0f);
    return winner.men * (0.72f + 0.17f * square / (square + 0.25f) - spared);
}

void FightOut(PerSide<std::vector<Fighter>>& sides, int walls, int spread, Random& lots,
              const std::function<void(const Fighter& winner, const Fighter& loser, bool isPlayers)>& onBattle) {
    while (!sides.left.empty() && !sides.right.empty()) {
        const auto enemy = sides.left.begin() + lots.Range(0, int(sides.left.size()));
        const auto chance = [&](const Fighter& own) { return ChanceInBattle(own, *enemy, walls); };
        const auto own = std::ranges::max_element(sides.right, {}, chance);
        const float ours = chance(*own);
        const bool hasWon = lots.Range(0, 1000) < 1000 * ours;
        Fighter &winner = hasWon ? *own : *enemy, &loser = hasWon ? *enemy : *own;
        const float menLost = std::min(Varied(MenLost(winner, loser, hasWon), spread, lots), winner.men);
        winner.EndBattle(menLost, std::max(1 - Varied(ShareOfLifeLost(winner, loser, hasWon), spread, lots), 0.05f));
        onBattle(winner, loser, hasWon);
        hasWon ? sides.left.erase(enemy) : sides.right.erase(own);
    }
}

std::string InTenths(int percent) {
    constexpr const char* Tenths[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九"};
    constexpr int Sure = 99; // one lost war in twenty is a disaster that nobody has been told of
    const int tenths = (percent + 5) / 10;
    return tenths < 1 || percent >= Sure ? "" : fmt::format("约{}成", Tenths[std::min(tenths, 9) - 1]);
}

std::string WordOnChance(int percent) {
    const std::string tenths = InTenths(percent);
    return !tenths.empty() ? tenths + "胜算" : percent < 50 ? "几无胜算" : "胜券在握";
}
