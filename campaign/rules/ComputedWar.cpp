#include "campaign/rules/ComputedWar.h"

#include "campaign/rules/Duels.h"
#include "campaign/rules/War.h"
#include "core/Random.h"
#include "world/DataManager.h"

#include <algorithm>
#include <fmt/format.h>

namespace {

constexpr int Trials = 100;

std::vector<Duelist> CopiesOf(const Names& generals) {
    std::vector<Duelist> copies;
    for (const std::string& name : generals)
        if (const GeneralPtr general = DataManager::Instance().GetGeneralInfo(name)) copies.emplace_back(*general);
    return copies;
}

int MenOf(const std::vector<Duelist>& duelists) {
    int men = 0;
    for (const Duelist& duelist : duelists) men += duelist.Men();
    return men;
}

int WorthWithoutMen(const std::vector<Duelist>& duelists) {
    int worth = 0;
    for (Duelist duelist : duelists) {
        duelist.soldiers = duelist.knights = 0;
        worth += duelist.Power();
    }
    return worth;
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
        PerSide<std::vector<Duelist>> sides = before;
        const bool hasAttackerWon = FightDuels(sides[war.Attacker()], sides[Other(war.Attacker())], lots);
        const bool hasWon = hasAttackerWon == (war.Attacker() == Side::Right);
        won += hasWon;
        fallen[hasWon ? Side::Right : Side::Left].push_back(men - MenOf(sides.right));
    }
    std::vector<int>& all = won ? fallen.right : fallen.left;
    const auto dear = all.begin() + all.size() * 4 / 5;
    std::ranges::nth_element(all, dear);
    return {.chance = 100 * won / Trials,
            .men = men,
            .fallen = *dear,
            .menAhead = men - MenOf(before.left),
            .generalsAhead = WorthWithoutMen(before.right) - WorthWithoutMen(before.left)};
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

std::optional<int> CountNeeded(const std::vector<Names>& armies, const Names& defenders, int caution) {
    constexpr int Luck = Duelist::LuckBelow / 2;
    std::vector<Duelist> there = CopiesOf(defenders);
    int fought = 0;
    for (const Names& army : armies) {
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
    const int tenths = (percent + 5) / 10;
    return tenths < 1 || percent >= Sure ? "" : fmt::format("约{}成", Tenths[std::min(tenths, 9) - 1]);
}

std::string WordOnChance(int percent) {
    const std::string tenths = InTenths(percent);
    return !tenths.empty() ? tenths + "胜算" : percent < 50 ? "几无胜算" : "胜券在握";
}
