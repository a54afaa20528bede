#include "world/Hardship.h"

#include "world/DataManager.h"
#include "world/KingInfo.h"
#include "world/MyPathfinding.h"

#include <numeric>

namespace {

// At least one, to be divided by.
float MenOf(const Names& kings) {
    const auto add = [](int men, const std::string& name) {
        const KingPtr king = DataManager::Instance().GetKingInfo(name);
        return king ? men + king->TotalSoldier() : men;
    };
    return std::max(std::accumulate(kings.begin(), kings.end(), 0, add), 1);
}

Names NeighboursOf(const KingInfo& king) {
    Names owners;
    for (const std::string& place : king.Citys)
        for (const std::string& next : MyPathfinding::Instance().VisibleNeighbours(place))
            if (const std::string owner = City(next).King(); owner != king.Name && !Holds(owners, owner))
                owners.push_back(owner);
    return owners;
}

} // namespace

// The strength is what its men are to those of an average force, times what they are to those of all its neighbours.
// Forces that play themselves keep their land the longer, the higher it is.
Hardship HardshipOf(const KingInfo& king) {
    const Names kings = DataManager::Instance().GetKingList();
    const float men = MenOf({king.Name});
    const float strength = men * kings.size() / MenOf(kings) * men / MenOf(NeighboursOf(king));
    if (strength > 0.4f) return Hardship::Light;
    if (strength > 0.17f) return Hardship::Fair;
    return strength > 0.1f ? Hardship::Heavy : Hardship::Crushing;
}
