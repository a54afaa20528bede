#include "campaign/rules/ComputedRest.h"

#include "campaign/rules/Duels.h"
#include "world/GamePublic.h"

namespace {

constexpr int Trials = 100;

// Computing never beats them at home.
bool IsAgainstGods(const WarHandover& war) {
    return war.WarType == WarHandover::AttackCity && GamePublic::Instance().IsGod(City(war.LeftCity).King());
}

// Whoever comes to a city attacks it. Between two armies it decides only a tie.
Side AttackerOf(const WarHandover& war) {
    return war.WarType == WarHandover::CityBeAttacked ? Side::Left : Side::Right;
}

Names WhoMayFight(const WarHandover& war, Side side) {
    Names names;
    for (const GeneralPtr& general : GeneralsOf(war, side))
        if (general->IsActive) names.push_back(general->Name);
    return names;
}

std::vector<Duelist> CopiesOf(const Names& generals) {
    std::vector<Duelist> copies;
    for (const std::string& name : generals) copies.emplace_back(General(name));
    return copies;
}

int MenOf(const std::vector<Duelist>& duelists) {
    int men = 0;
    for (const Duelist& duelist : duelists) men += duelist.soldiers + duelist.knights;
    return men;
}

} // namespace

Forecast ForecastRest(const WarHandover& war) {
    if (IsAgainstGods(war)) return {};
    const Side attacker = AttackerOf(war);
    const PerSide<std::vector<Duelist>> before{CopiesOf(WhoMayFight(war, Side::Left)),
                                               CopiesOf(WhoMayFight(war, Side::Right))};
    Random lots(1);
    int won = 0, menLeft = 0;
    for (int trial = 0; trial < Trials; ++trial) {
        PerSide<std::vector<Duelist>> sides = before;
        const bool hasAttackerWon = FightDuels(sides[attacker], sides[Other(attacker)], lots);
        won += hasAttackerWon == (attacker == Side::Right);
        menLeft += MenOf(sides.right);
    }
    const int men = MenOf(before.right);
    return {100 * won / Trials, men, men - menLeft / Trials};
}

void ComputeRest(WarHandover& war) {
    const Side attacker = AttackerOf(war);
    const bool hasAttackerWon =
        !IsAgainstGods(war) && FightDuels(WhoMayFight(war, attacker), WhoMayFight(war, Other(attacker)));
    war.WarResult = hasAttackerWon == (attacker == Side::Right) ? WarHandover::Win : WarHandover::Lose;
}
