/*
 * Adds reservists to each ruled place in exchange for its money, and explains to the player why a
 * place has none. Both functions share Recruits and Cost, so the explanation follows the same
 * figures.
 */
#include "world/Recruiting.h"

#include "world/GamePublic.h"
#include "world/chronicle/Accounts.h"

namespace {

constexpr int Cost = 100; // a second

int Recruits(const CityInfo& city) {
    const GamePublic& game = GamePublic::Instance();
    // On Medium another king's city has a base of 1 + 2 = 3; with 12 generals it gets 12 / 5 = 2
    // more.
    const int base = city.King() != game.CurrentKing ? game.Difficulty() + 2 : city.Rate > 0 ? 2 : 0;
    const int generals = std::ssize(city.Generals);
    return base + (generals > 5 ? generals / 5 : 0);
}

} // namespace

void RecruitReservists() {
    const GamePublic& game = GamePublic::Instance();
    for (const auto& [name, city] : game.DataManager.Citys) {
        if (city->King().empty() || city->King() == KingInfo::Bandits() || game.IsGod(city->King())) continue;
        // Exactly 100 is not enough: something must remain after paying.
        if (city->Money() <= Cost || city->Reservist >= city->ReservistMax) continue;
        city->Reservist += Recruits(*city);
        city->SetMoney(city->Money() - Cost);
        if (city->King() == game.CurrentKing) Accounts::Instance().Add("募兵", -Cost);
    }
}

std::string WhyNoReservists(const CityInfo& city) {
    if (city.Reservist > 0 || city.ReservistMax <= 0) return "";
    if (city.Money() <= Cost) return "府库之钱不过一百，募不起预备兵";
    if (Recruits(city) == 0) return "小邑须驻将过五，方募得预备兵";
    return "新募之兵先补诸将，补满方有预备";
}
