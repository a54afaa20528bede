#include "world/Recruiting.h"

#include "world/Accounts.h"
#include "world/GamePublic.h"

namespace {

constexpr int Cost = 100; // a second

int Recruits(const CityInfo& city) {
    const GamePublic& game = GamePublic::Instance();
    const int base = city.King() != game.CurrentKing ? game.Difficulty() + 2 : city.Rate > 0 ? 2 : 0;
    const int generals = std::ssize(city.Generals);
    return base + (generals > 5 ? generals / 5 : 0);
}

struct Ranks {
    int places = 0, men = 0;
    int Lacking() const { return std::max(0, places - men); }
};

Ranks RanksIn(const CityInfo& city) {
    Ranks ranks;
    for (const std::string& name : city.Generals) {
        const GeneralInfo& general = General(name);
        ranks.places += general.SoldierMax + general.KnightMax;
        ranks.men += general.Men();
    }
    return ranks;
}

// How many the player wants to stand ready there, beside those whom its generals lack.
int Reserve(const CityInfo& city, int percent) {
    return std::min(city.ReservistMax, RanksIn(city).places * percent / 100);
}

bool HasEnough(const CityInfo& city) {
    if (city.Reservist >= city.ReservistMax) return true;
    const int percent = Accounts::Instance().ReservePercent;
    if (percent < 0 || city.King() != World::Current().CurrentKing) return false;
    return Recruits(city) == 0 || city.Reservist >= RanksIn(city).Lacking() + Reserve(city, percent);
}

} // namespace

void RecruitReservists() {
    const GamePublic& game = GamePublic::Instance();
    for (const auto& [name, city] : game.DataManager.Citys) {
        if (city->King().empty() || city->King() == KingInfo::Bandits() || game.IsGod(city->King())) continue;
        if (city->Money() <= Cost || HasEnough(*city)) continue;
        city->Reservist += Recruits(*city);
        city->SetMoney(city->Money() - Cost);
        if (city->King() == game.CurrentKing) Accounts::Instance().Add("募兵", -Cost);
    }
}

std::string WhyNoReservists(const CityInfo& city) {
    if (city.Reservist > 0 || city.ReservistMax <= 0) return "";
    if (city.Money() <= Cost) return "府库之钱不过一百，募不起预备兵";
    if (Recruits(city) == 0) return "小邑须驻将过五，方募得预备兵";
    if (HasEnough(city)) return "诸将兵额已满，依国库之令不另募兵";
    return "新募之兵先补诸将，补满方有预备";
}

int CostOfRecruiting(int reservePercent) {
    int sum = 0;
    const KingPtr player = DataManager::Instance().GetKingInfo(World::Current().CurrentKing);
    for (const std::string& name : player ? player->Citys : Names()) {
        const CityInfo& city = City(name);
        const bool isLimited = reservePercent >= 0;
        const int reserve = isLimited ? Reserve(city, reservePercent) : city.ReservistMax;
        const int wanted = RanksIn(city).Lacking() + reserve - city.Reservist, recruits = Recruits(city);
        if (wanted <= 0 || (isLimited && recruits == 0)) continue;
        const int seconds = recruits > 0 ? (wanted + recruits - 1) / recruits : RecruitingSecondsAYear;
        const int affordable = std::max(0, (city.Money() - 1) / Cost);
        sum += Cost * std::min({seconds, affordable, RecruitingSecondsAYear});
    }
    return sum;
}
