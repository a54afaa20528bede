/*
 * Finds a man for a place without owner and sends him there. FindGovernorFor searches outward from
 * the place, CountSpareGenerals says how many a city can do without, and SendGovernor lets the
 * chosen one march out as an army of his own.
 */
#include "campaign/rules/Takeover.h"

#include "campaign/rules/Marches.h"
#include "world/DataManager.h"
#include "world/MyPathfinding.h"
#include "world/World.h"

namespace {

// His capture ends the campaign.
constexpr size_t LeastBesideRuler = 3;

GeneralPtr SpareManIn(const CityInfo& city) {
    if (city.Generals.size() < 2 || CountSpareGenerals(city) == 0) return nullptr;
    // The count tells only how many may go. The ruler and the major are never sent, and of the
    // others the one with the lowest sum of strength and intellect goes.
    Names spare = city.Generals;
    std::erase(spare, city.King());
    std::erase(spare, city.Major);
    if (spare.empty()) return nullptr;
    return DataManager::Instance().GetGeneralInfo(*std::ranges::min_element(
        spare, {}, [](const std::string& name) { return General(name).Strength + General(name).Intellect; }));
}

} // namespace

size_t CountSpareGenerals(const CityInfo& city) {
    const bool hasRuler = Holds(city.Generals, city.King());
    // Of six men five may leave, but only two if the ruler is among them. The minimum keeps the
    // unsigned difference from wrapping: two men, one of them the ruler, give 0.
    const size_t kept = hasRuler ? 1 + LeastBesideRuler : 1, all = city.Generals.size();
    return all - std::min(all, kept);
}

GeneralPtr FindGovernorFor(const CityInfo& place) {
    const std::string& player = World::Current().CurrentKing;
    Names reached{place.Name}; // the nearest first
    // The list is both the queue and the record of places seen. It grows while it is walked, hence
    // the index instead of an iterator.
    for (size_t i = 0; i < reached.size(); ++i) {
        for (const std::string& next : MyPathfinding::Instance().VisibleNeighbours(reached[i])) {
            const CityInfo& city = City(next);
            const bool isOwn = city.King() == player;
            // Only own places and those without owner are passed, so the search does not reach
            // through another king's land. Ownerless ones lead on but give nobody.
            if (Holds(reached, next) || !(isOwn || city.King().empty())) continue;
            if (GeneralPtr man = isOwn ? SpareManIn(city) : nullptr) return man;
            reached.push_back(next);
        }
    }
    return nullptr;
}

ArmyPtr FindArmyBoundFor(const CityInfo& place) {
    const std::vector<ArmyPtr>& armies = DataManager::Instance().Armys;
    const auto army = std::ranges::find_if(armies, [&](const ArmyPtr& one) {
        return one->IsInPlay() && one->State != ArmyInfo::Standing && one->King == World::Current().CurrentKing &&
               one->CityTo == place.Name;
    });
    return army == armies.end() ? nullptr : *army;
}

Outcome SendGovernor(const GeneralInfo& general, const CityInfo& place) {
    const ArmyPtr army = MarchOut(City(general.City()), {general.Name});
    // The detour is searched from where the new army stands, so he must have marched out first. An
    // empty one means the straight way.
    return SendArmy(*army, place.Name, FindDetour(*army, place.Name));
}
