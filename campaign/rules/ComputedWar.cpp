/*
 * Foretells how a war would end without touching the real generals. Names become Duelist copies,
 * which FightDuels wears down, or figures for a formula that fights nothing. The sampling
 * functions fight the same war a hundred times, each with its own Random started from 1, so the
 * same forces give the same answer whenever they are asked about. The formula runs from
 * LeadInField through ChanceInField to ForecastBattles. CountNeeded draws no lots, and the last
 * two functions put a percentage into words.
 */
#include "campaign/rules/ComputedWar.h"

#include "campaign/rules/Duels.h"
#include "campaign/rules/War.h"
#include "core/Random.h"
#include "world/DataManager.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

namespace {

constexpr int Trials = 100;

// Names that the registry doesn't know are skipped. The rest keep their order, which matters
// because duels are fought in it.
std::vector<GeneralPtr> Known(const Names& names) {
    std::vector<GeneralPtr> generals;
    for (const std::string& name : names)
        if (GeneralPtr general = DataManager::Instance().GetGeneralInfo(name)) generals.push_back(std::move(general));
    return generals;
}

std::vector<Duelist> CopiesOf(const Names& generals) {
    std::vector<Duelist> copies;
    for (const GeneralPtr& general : Known(generals)) copies.emplace_back(*general);
    return copies;
}

int MenOf(const std::vector<Duelist>& duelists) {
    int men = 0;
    for (const Duelist& duelist : duelists) men += duelist.Men();
    return men;
}

// Starts at 1, so that an empty host still leaves LeadInField something to divide by and to take a
// logarithm of. A general with 100 men, 100 HP, 50 MP and a Strength of 50 adds (100 + 115 + 15) *
// e, about 625.
double WorthOfHost(const std::vector<GeneralPtr>& generals) {
    constexpr double OfHealth = 1.15, OfMagic = 0.3; // counted in men
    constexpr double StrengthForMore = 50;           // by which all of it is worth 2.7 times as much
    double worth = 1;
    for (const GeneralPtr& general : generals)
        worth += (general->Men() + OfHealth * general->CurHP() + OfMagic * general->CurMP()) *
                 std::exp(general->Strength / StrengthForMore);
    return worth;
}

// How far the men of the first beat those of the other by their kind: from -1 to 1.
float EdgeOfTroops(const std::vector<GeneralPtr>& own, const std::vector<GeneralPtr>& enemy) {
    float edge = 0, pairs = 0;
    for (const GeneralPtr& one : own)
        for (const GeneralPtr& other : enemy) {
            const int kinds = DataManager::GetForceAgainst(one->UseForce, other->UseForce);
            // Each pair weighs as much as the product of its men, and only the sign of the
            // advantage counts. If 100 men beat a troop of 100 and are beaten by one of 300, the
            // edge is (10000 - 30000) / 40000 = -0.5.
            const float men = float(one->Men()) * other->Men();
            edge += men * ((kinds > 0) - (kinds < 0));
            pairs += men;
        }
    return pairs > 0 ? edge / pairs : 0;
}

} // namespace

Forecast ForecastWar(const WarHandover& war) {
    if (IsAgainstGods(war)) return {.isAgainstGods = true};
    const auto copies = [&](Side side) {
        const Names* generals = war.GetGenerals(side);
        return CopiesOf(generals ? *generals : Names());
    };
    const PerSide<std::vector<Duelist>> before{copies(Side::Left), copies(Side::Right)};
    Random lots(1);
    int won = 0;
    const int men = MenOf(before.right);
    PerSide<std::vector<int>> fallen; // of his, by the winner
    for (int trial = 0; trial < Trials; ++trial) {
        // Fresh copies for each trial, since FightDuels leaves the losses in the lists it is
        // given.
        PerSide<std::vector<Duelist>> sides = before;
        const bool hasAttackerWon = FightDuels(sides[war.Attacker()], sides[Other(war.Attacker())], lots);
        // The player is the right side. When he defends, he wins just when the attackers have not:
        // false == false.
        const bool hasWon = hasAttackerWon == (war.Attacker() == Side::Right);
        won += hasWon;
        fallen[hasWon ? Side::Right : Side::Left].push_back(men - MenOf(sides.right));
    }
    // If he won no trial, all hundred stand under the left, so the chosen list is never empty.
    std::vector<int>& all = won ? fallen.right : fallen.left;
    // Index 80 of 100 entries, or 0 of a single one: below the size of any list that isn't empty,
    // so reading *dear is valid. nth_element puts there what a full sort would.
    const auto dear = all.begin() + all.size() * 4 / 5;
    std::ranges::nth_element(all, dear);
    return {.chance = 100 * won / Trials, .men = men, .fallen = *dear};
}

// As a logarithm the lead is symmetric: twice the worth adds about 0.69, half of it takes as much
// away. Walls of 10000 add 0.075.
float LeadInField(const Names& own, const Names& enemy, int walls) {
    constexpr float OfTroops = 0.23f, OfWalls = 0.075f / 10000;
    const std::vector<GeneralPtr> ours = Known(own), theirs = Known(enemy);
    return std::log(WorthOfHost(ours) / WorthOfHost(theirs)) + OfTroops * EdgeOfTroops(ours, theirs) + OfWalls * walls;
}

// A logistic curve: a lead of 0 gives 50, 0.5 gives 91 and -0.5 gives 9.
int ChanceInField(float lead) {
    constexpr float Steepness = 4.6f;
    return std::lround(100 / (1 + std::exp(-Steepness * lead)));
}

Forecast ForecastBattles(const WarHandover& war) {
    constexpr float FallenForEachLeft = 5, FewerByLead = 1.75f;   // of his men, between equals
    constexpr float ForEachEnemy = 1.2f, ForEachOfTheirHP = 0.4f; // no more fall, however many he has
    const Names *own = war.GetGenerals(Side::Right), *enemy = war.GetGenerals(Side::Left);
    if (!own || !enemy) return {};
    const float lead = LeadInField(*own, *enemy, war.GetCityDefense(Side::Right) - war.GetCityDefense(Side::Left));
    const int men = MenOf(CopiesOf(*own));
    // How many fall for each man left, which r / (1 + r) below turns into a share of all his men.
    // At a lead of 0 that is 5, so five in six fall; at 1 it is about 0.87, so some 46 in a
    // hundred do.
    const float fallenForEachLeft = FallenForEachLeft * std::exp(-FewerByLead * lead);
    float most = 0;
    for (const Duelist& one : CopiesOf(*enemy)) most += ForEachEnemy * one.Men() + ForEachOfTheirHP * one.hp;
    return {.chance = ChanceInField(lead),
            .men = men,
            .fallen = int(std::min(men * fallenForEachLeft / (1 + fallenForEachLeft), most))};
}

int ChanceToWin(const Names& attackers, const Names& defenders) {
    const std::vector<Duelist> coming = CopiesOf(attackers), there = CopiesOf(defenders);
    Random lots(1);
    int won = 0;
    for (int trial = 0; trial < Trials; ++trial) {
        std::vector<Duelist> attacking = coming, defending = there;
        won += FightDuels(attacking, defending, lots);
    }
    return 100 * won / Trials;
}

// The defenders' losses last from one army to the next, the attackers' only within their own. With
// a caution of 150, a defender of power 90 counts as (90 + 10) * 150 / 100 = 150, and an attacker
// who gets past him pays that much.
std::optional<int> CountNeeded(const std::vector<Names>& armies, const Names& defenders, int caution) {
    constexpr int Luck = Duelist::LuckBelow / 2;
    std::vector<Duelist> there = CopiesOf(defenders);
    int fought = 0;
    for (const Names& army : armies) {
        // Each army begins again at the first defender. One who has fallen before still stands
        // there, worth little more than twice his strength.
        auto defender = there.begin();
        for (Duelist& attacker : CopiesOf(army)) {
            ++fought;
            for (; defender != there.end(); ++defender) {
                const int attack = attacker.Power() + Luck, defence = (defender->Power() + Luck) * caution / 100;
                if (attack <= defence) {
                    defender->Pay(attack);
                    break;
                }
                attacker.Pay(defence);
                defender->Fall();
            }
            if (defender == there.end()) return fought;
        }
    }
    return std::nullopt;
}

std::string InTenths(int percent) {
    constexpr const char* Tenths[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九"};
    constexpr int Sure = 99; // one lost war in twenty is a disaster that nobody has been told of
    // Rounds to the nearest tenth: 34 gives 3, 4 gives none. 95 to 98 would give 10 and are held
    // at nine tenths.
    const int tenths = (percent + 5) / 10;
    return tenths < 1 || percent >= Sure ? "" : fmt::format("约{}成", Tenths[std::min(tenths, 9) - 1]);
}

std::string WordOnChance(int percent) {
    const std::string tenths = InTenths(percent);
    return !tenths.empty() ? tenths + "胜算" : percent < 50 ? "几无胜算" : "胜券在握";
}
