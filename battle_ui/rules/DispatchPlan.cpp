/*
 * Holds the choice of who marches and who stays, and turns it into an army. Each man of the
 * garrison is in either Going or Staying, and Toggle moves him between them. FillUp and HandBack
 * move soldiers at once, while the four offices are only names in the plan until Send writes the
 * city's two and marches the army out.
 */
#include "battle_ui/rules/DispatchPlan.h"

#include "campaign/rules/Levy.h"
#include "world/DataManager.h"
#include "world/GeneralNames.h"
#include "world/MyPathfinding.h"

#include <fmt/format.h>

namespace {

std::string Best(const Names& generals, int GeneralInfo::*figure) {
    // Of equals the first in the list wins. An empty list gives an empty name, which the callers
    // pass on as an office without a holder.
    const auto best = std::ranges::max_element(generals, {}, [&](auto& name) { return General(name).*figure; });
    return best == generals.end() ? "" : *best;
}

} // namespace

DispatchPlan::DispatchPlan(CityPtr city) : City(city), Listed(city->Generals), Staying(city->Generals) {
    // The garrison's own order changes with every return.
    for (const char* key : {"name", "strength"}) Utility::SortGenerals(Listed, key);
    // Stable, so the others keep the order just given to them and only the ruler moves to the end.
    std::ranges::stable_partition(Listed, [&](const std::string& name) { return name != City->King(); });
}

bool DispatchPlan::Toggle(const std::string& name) {
    const bool isGoing = Holds(Going, name);
    if (!isGoing && std::ssize(Going) >= MostGeneralsInArmy) return false;
    std::erase(isGoing ? Going : Staying, name);
    (isGoing ? Staying : Going).push_back(name);
    return true;
}

// Expects an army that is still empty, since Toggle would take out a man who is already going.
bool DispatchPlan::MusterBest() {
    Names best = FindSpares(*City);
    best.resize(std::min<size_t>(best.size(), MostGeneralsInArmy));
    if (best.empty()) return false;
    for (const std::string& name : best) {
        Toggle(name);
        ::FillUp(*City, General(name));
    }
    // Called for the city's two offices; the army's two are then chosen anew from the best men
    // alone.
    ProposeOfficers();
    ArmyMajor = best.front();
    ArmyWise = Best(best, &GeneralInfo::Intellect);
    return true;
}

std::string DispatchPlan::WhyOthersStay() const {
    if (Staying.empty() || std::ssize(Going) == MostGeneralsInArmy) return "";
    return WhyTheyStay(Staying);
}

std::string DispatchPlan::WhereTheBestIs() const {
    constexpr int Nearly = 10; // points of strength
    Names free = King(City->King()).Generals;
    std::erase_if(free, [](const std::string& name) {
        return General(name).City().empty() || !General(name).Prisoner().empty();
    });
    if (free.empty() || Listed.empty()) return "";
    const GeneralInfo &best = General(Best(free, &GeneralInfo::Strength)),
                      &bestHere = General(Best(Listed, &GeneralInfo::Strength));
    // With 80 the best here, a man of 89 elsewhere goes unmentioned and one of 90 is named. If the
    // realm's best is in this garrison the two figures are equal, and the text stays empty.
    if (best.Strength < bestHere.Strength + Nearly) return "";
    return fmt::format("国中最善战者{}（武力{}）在{}", best.Name, best.Strength, best.City());
}

void DispatchPlan::FillUp() {
    for (const std::string& name : Listed)
        if (Holds(Going, name)) ::FillUp(*City, General(name));
}

void DispatchPlan::HandBack() {
    for (const std::string& name : Listed) {
        if (!Holds(Going, name)) continue;
        GeneralInfo& general = General(name);
        // Worked out anew for each man, as the reservists grow with every return. With 950 of 1000
        // places taken, a general with 30 knights and 40 soldiers gives back 30 and 20, and keeps
        // 20 soldiers. The max keeps a city that is over its limit from yielding a negative room.
        const int room = std::max(City->ReservistMax - City->Reservist, 0),
                  knights = std::min(general.KnightCur(), room),
                  soldiers = std::min(general.SoldierCur(), room - knights);
        general.SetKnightCur(general.KnightCur() - knights);
        general.SetSoldierCur(general.SoldierCur() - soldiers);
        City->Reservist += knights + soldiers;
    }
}

void DispatchPlan::ProposeOfficers() {
    // Gives the army's officer first and the city's second. A holder who goes leaves his post to
    // the best of those who stay; one who stays keeps it, and the army gets the best of those who
    // go.
    const auto propose = [&](const std::string& present, int GeneralInfo::*figure) {
        return Holds(Going, present) ? std::pair(present, Best(Staying, figure))
                                     : std::pair(Best(Going, figure), present);
    };
    std::tie(ArmyMajor, CityMajor) = propose(City->Major, &GeneralInfo::Strength);
    std::tie(ArmyWise, CityWise) = propose(City->Wise, &GeneralInfo::Intellect);
}

std::string DispatchPlan::AblerCommander() const {
    return AblerThan(ArmyMajor, City->Major, &GeneralInfo::Strength);
}

std::string DispatchPlan::AblerStrategist() const {
    return AblerThan(ArmyWise, City->Wise, &GeneralInfo::Intellect);
}

std::string DispatchPlan::AblerThan(const std::string& named, const std::string& holder,
                                    int GeneralInfo::*figure) const {
    const std::string ablest = Best(Going, figure);
    // Speaks up only while the army's officer is the city's own holder, so another choice is not
    // questioned. An equal figure is not abler.
    return named == holder && !ablest.empty() && General(ablest).*figure > General(named).*figure ? ablest : "";
}

ArmyInfo DispatchPlan::Prospect() const {
    return {.King = City->King(),
            .CityFrom = City->Name,
            .Wise = ArmyWise,
            .Position = City->Pos,
            .NextPosition = City->Pos,
            .Generals = Going};
}

Ways DispatchPlan::WaysOut() const {
    Ways ways = WaysOf(Prospect());
    ways.erase(City->Name);
    return ways;
}

Outcome DispatchPlan::Send(const std::string& target, const Names& detour) {
    // Both refusals come before the first change to the city, whose officers are replaced just
    // below.
    if (target == City->Name) return Outcome::Refused("");
    if (MyPathfinding::Instance().GetRoute(City->Name, target).empty())
        return Outcome::Refused("没有道路通往" + target + "。");
    City->Major = CityMajor;
    City->Wise = CityWise;
    const Names prisoners = TakesPrisoners ? City->Prisons() : Names();
    return SendArmy(*MarchOut(*City, Going, prisoners, ArmyMajor, ArmyWise), target, detour);
}
