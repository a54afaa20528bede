#include "battle_ui/rules/DispatchPlan.h"

#include "campaign/rules/Duels.h"
#include "campaign/rules/Takeover.h"
#include "world/DataManager.h"
#include "world/GeneralNames.h"
#include "world/MyPathfinding.h"

namespace {

std::string Best(const Names& generals, int GeneralInfo::*figure) {
    const auto best = std::ranges::max_element(generals, {}, [&](auto& name) { return General(name).*figure; });
    return best == generals.end() ? "" : *best;
}

struct Ranks {
    int knights, soldiers;
};

// What he lacks, as far as there are so many men.
Ranks RecruitsFor(const GeneralInfo& general, int men) {
    const int knights = std::min(general.KnightMax - general.KnightCur(), men);
    return {knights, std::min(general.SoldierMax - general.SoldierCur(), men - knights)};
}

// Once he has taken them in.
int PowerWithRecruits(const GeneralInfo& general, int men) {
    const Ranks recruits = RecruitsFor(general, men);
    Duelist duelist(general);
    duelist.knights += recruits.knights;
    duelist.soldiers += recruits.soldiers;
    return duelist.Power();
}

// From the reservists; below 0, back to them.
void MoveMen(CityInfo& city, GeneralInfo& general, int knights, int soldiers) {
    general.SetKnightCur(general.KnightCur() + knights);
    general.SetSoldierCur(general.SoldierCur() + soldiers);
    city.Reservist -= knights + soldiers;
}

} // namespace

DispatchPlan::DispatchPlan(CityPtr city) : City(city), Listed(city->Generals), Staying(city->Generals) {
    // The garrison's own order changes with every return.
    for (const char* key : {"name", "strength"}) Utility::SortGenerals(Listed, key);
    std::ranges::stable_partition(Listed, [&](const std::string& name) { return name != City->King(); });
}

bool DispatchPlan::Toggle(const std::string& name) {
    const bool isGoing = Holds(Going, name);
    if (!isGoing && std::ssize(Going) >= MostGeneralsInArmy) return false;
    std::erase(isGoing ? Going : Staying, name);
    (isGoing ? Staying : Going).push_back(name);
    return true;
}

bool DispatchPlan::MusterBest() {
    Names best = City->Generals;
    std::erase_if(best, [&](auto& name) { return name == City->King() || !IsHealthy(General(name)); });
    const int men = std::max(City->Reservist, 0);
    std::ranges::stable_sort(best, std::greater(), [&](auto& name) { return PowerWithRecruits(General(name), men); });
    best.resize(std::min({best.size(), CountSpareMen(*City), size_t(MostGeneralsInArmy)}));
    if (best.empty()) return false;
    for (const std::string& name : best) Toggle(name);
    FillUp();
    ProposeOfficers();
    ArmyMajor = best.front();
    ArmyWise = Best(best, &GeneralInfo::Intellect);
    return true;
}

void DispatchPlan::FillUp() {
    for (const std::string& name : Listed) {
        if (!Holds(Going, name)) continue;
        GeneralInfo& general = General(name);
        const Ranks recruits = RecruitsFor(general, std::max(City->Reservist, 0));
        MoveMen(*City, general, recruits.knights, recruits.soldiers);
    }
}

void DispatchPlan::HandBack() {
    for (const std::string& name : Listed) {
        if (!Holds(Going, name)) continue;
        GeneralInfo& general = General(name);
        const int room = std::max(City->ReservistMax - City->Reservist, 0),
                  knights = std::min(general.KnightCur(), room);
        MoveMen(*City, general, -knights, -std::min(general.SoldierCur(), room - knights));
    }
}

void DispatchPlan::ProposeOfficers() {
    const auto propose = [&](const std::string& present, int GeneralInfo::*figure) {
        return Holds(Going, present) ? std::pair(present, Best(Staying, figure))
                                     : std::pair(Best(Going, figure), present);
    };
    std::tie(ArmyMajor, CityMajor) = propose(City->Major, &GeneralInfo::Strength);
    std::tie(ArmyWise, CityWise) = propose(City->Wise, &GeneralInfo::Intellect);
}

ArmyInfo DispatchPlan::Prospect() const {
    return {.King = City->King(),
            .CityFrom = City->Name,
            .Position = City->Pos,
            .NextPosition = City->Pos,
            .Generals = Going};
}

Ways DispatchPlan::WaysOut() const {
    Ways ways = WaysOf(Prospect());
    ways.erase(City->Name);
    return ways;
}

Names DispatchPlan::PlacesInTheWay(const std::string& target) const {
    return ::PlacesInTheWay(Prospect(), target);
}

Outcome DispatchPlan::Send(const std::string& target) {
    if (target == City->Name) return Outcome::Refused("");
    if (MyPathfinding::Instance().GetRoute(City->Name, target).empty())
        return Outcome::Refused("没有道路通往" + target + "。");
    City->Major = CityMajor;
    City->Wise = CityWise;
    return SendArmy(*MarchOut(*City, Going, TakesPrisoners ? City->Prisons() : Names(), ArmyMajor, ArmyWise), target);
}
