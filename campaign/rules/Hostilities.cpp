#include "campaign/rules/Hostilities.h"

#include "world/DataManager.h"
#include "world/Friendship.h"
#include "world/KingInfo.h"

namespace {

// A lost battle or an alliance against him leaves -100, less 25 as a year ends; an era may begin with an old war, and
// then both think so.
bool HaveFought(const KingInfo& king, const std::string& other, int closeness) {
    constexpr int MostOfBoth = -50;
    if (closeness > MostOfBoth) return false;
    const KingPtr rival = DataManager::Instance().Kings.ValueOr(other);
    return closeness <= FoesCloseness || (rival && rival->GetCloseness(king.Name) <= MostOfBoth);
}

} // namespace

void ForEachWar(const std::function<void(const std::string& one, const std::string& other)>& call) {
    const DataManager& registry = DataManager::Instance();
    for (const auto& [name, king] : registry.Kings)
        for (const auto& [other, closeness] : king->Closeness)
            if (name != other && HaveFought(*king, other, closeness)) call(name, other);
    for (const ArmyPtr& army : registry.Armys) {
        const CityPtr* target = army->IsInPlay() ? registry.Citys.Find(army->CityTo) : nullptr;
        if (target && (*target)->King() != army->King) call(army->King, (*target)->King());
    }
}
