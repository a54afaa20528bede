/*
 * Swells the loaded world to the wanted numbers by cloning what it holds. Places come first, each
 * with one serving general and a road to its model; then generals are dealt round the places until
 * the total is reached. The world must already hold a place and a general, as both old counts
 * serve as divisors.
 */
#pragma once
#include "world/DataManager.h"
#include "world/MyPathfinding.h"

#include <fmt/format.h>

// Makes the current world as large as a big MOD's. Each new place hangs on an old one, whose king mans it; of the other
// new generals every third waits to be found.
inline void CrowdTheWorld(size_t generals, size_t places) {
    DataManager& registry = DataManager::Instance();
    const Names oldPlaces = registry.GetCityList(), oldGenerals = registry.GetAllGeneralList();
    const auto addGeneral = [&](const CityInfo& place, bool serves) {
        // Taken before the new general is entered, so the next one gets another number and name.
        const size_t number = registry.Generals.size();
        auto general = std::make_shared<GeneralInfo>();
        general->Clone(oldGenerals[number % oldGenerals.size()]);
        general->Name = fmt::format("士{}", number);
        general->Status = serves && !place.King().empty() ? GeneralStatus::Serving : GeneralStatus::Free;
        registry.SetGeneralInfo(general->Name, general);
        general->SetKing(place.King());
        general->SetCity(place.Name);
        general->SetLoyal(80);
    };

    Table<DataPath> roads = MyPathfinding::Instance().Roads();
    for (size_t number = oldPlaces.size(); number < places; ++number) {
        const CityInfo& old = City(oldPlaces[number % oldPlaces.size()]);
        auto place = std::make_shared<CityInfo>(old);
        place->Name = fmt::format("邑{}", number);
        // The division is whole: with 40 old places, numbers 40 to 79 shift by 25 and 80 to 119 by
        // 50, so copies of one place don't coincide.
        place->Pos = old.Pos + Vec3{25.0f * (number / oldPlaces.size()), 30};
        // The copy still lists its model's generals, who stay where they were.
        place->Generals.clear();
        registry.SetCityInfo(place->Name, place);
        place->SetKing(old.King());
        addGeneral(*place, true);
        place->FindMajorWise();
        const Vec3 half = (old.Pos + place->Pos) * 0.5f;
        roads.Put({.Sequence = place->Name,
                   .Start = old.Name,
                   .End = place->Name,
                   .Point = fmt::format("{},{}", int(half.x), int(half.y))});
    }
    MyPathfinding::Instance().SetRoads(std::move(roads));

    const Names allPlaces = registry.GetCityList();
    for (size_t i = 0; registry.Generals.size() < generals; ++i) addGeneral(City(allPlaces[i % places]), i % 3 != 0);
}
