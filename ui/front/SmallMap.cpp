#include "ui/front/SmallMap.h"

#include "core/Children.h"
#include "engine/view/Box.h"
#include "world/CityInfo.h"
#include "world/DataManager.h"

#include <algorithm>

COMPONENT(SmallMap)

std::vector<SmallMap::Place> SmallMap::Places() {
    std::vector<Place> places;
    for (const auto& [name, city] : DataManager::Instance().Citys)
        places.push_back({name, city->Pos.XY(), city->Rate > 1});
    return places;
}

void SmallMap::SetPlaces(const std::vector<Place>& places, Vec2 mapSize) {
    for (auto& [name, mark] : m_marks) mark->Owner().Destroy();
    m_marks.clear();
    const Vec2 size = Ref(Owner().Get<Box>())->Size();
    for (const Place& place : places) {
        Object& example = (place.isCity ? m_cityExample : m_pointExample)->Owner();
        Object& mark = Utility::AddChild(Owner(), example);
        mark.Name = place.name;
        mark.Scale = example.Scale;
        mark.SetPosition({size.x / mapSize.x * place.position.x, size.y / mapSize.y * place.position.y});
        mark.SetActive(true);
        m_marks.emplace_back(place.name, mark.Get<Image>());
    }
}

void SmallMap::Highlight(const Names& owned) {
    for (auto& [name, mark] : m_marks) {
        const bool isOwned = std::find(owned.begin(), owned.end(), name) != owned.end();
        const Image& look = isOwned ? *m_cityExample : *m_pointExample;
        mark->SetPicture(look.GetPicture());
        mark->Tint = look.Tint;
    }
}
