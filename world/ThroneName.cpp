/*
 * Renames a general to his throne name and carries the change through the world. TakeThroneName
 * changes the registry key and the general's own fields, then the two Follow overloads apply one
 * Renaming to the holders of names listed in them. A new field that stores a general's name has to
 * be added there, or it keeps the former one.
 */
#include "world/ThroneName.h"

#include "world/OwnFaces.h"
#include "world/events/HistoricalEventsManager.h"

namespace {

struct Renaming {
    std::string from, to;

    void operator()(std::string& name) const {
        if (name == from) name = to;
    }
    void operator()(Names& names) const { std::ranges::replace(names, from, to); }
    // Only keys change here. Names inside the values need their own call, as with the fields of
    // each ListRelation record.
    template<class Value> void operator()(OrderedMap<std::string, Value>& byName) const { byName.Rename(from, to); }
};

void Follow(const Renaming& renaming, const DataManager& registry) {
    const auto follow = [&](auto&... holders) { (renaming(holders), ...); };
    for (const auto& [name, general] : registry.Generals) follow(general->Blood, general->LoyalKing);
    for (const auto& [name, king] : registry.Kings) follow(king->Generals, king->Marry);
    for (const auto& [name, city] : registry.Citys) follow(city->Generals, city->Major, city->Wise);
    for (const ArmyPtr& army : registry.Armys) follow(army->Generals, army->Prisons, army->Major, army->Wise);
}

void Follow(const Renaming& renaming, World& world) {
    const auto follow = [&](auto&... holders) { (renaming(holders), ...); };
    Follow(renaming, world.DataManager);
    for (const auto& [name, relation] : world.ListRelation)
        follow(relation->m_name, relation->m_king, relation->m_marryKing);
    follow(world.ListRelation, world.GeneralMustKillMagic, world.DicEnchant, world.FuBenGenerals,
           world.FuBenCompleteGenerals, world.m_selectSoloGeneral, OwnFaces::Instance().Generals);
    HistoricalEventsManager::Instance().FollowNames();
}

} // namespace

void TakeThroneName(GeneralInfo& heir) {
    World& world = World::Current();
    if (heir.ThroneName.empty() || !world.DataManager.Generals.Rename(heir.Name, heir.ThroneName)) return;
    // With Name A and ThroneName B this leaves FormerName A, Name B and an empty ThroneName, so a
    // second call returns above.
    heir.FormerName = std::exchange(heir.Name, std::exchange(heir.ThroneName, ""));
    Follow({heir.FormerName, heir.Name}, world);
}
