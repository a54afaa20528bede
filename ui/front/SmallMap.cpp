#include "ui/front/SmallMap.h"

#include "core/Children.h"
#include "engine/draw/PictureSheets.h"
#include "engine/draw/Window.h"
#include "engine/view/Box.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/CityInfo.h"
#include "world/World.h"
#include "world/WorldMapPicture.h"

#include <algorithm>

COMPONENT(SmallMapGround)
COMPONENT(SmallMap)

void SmallMapGround::Started() {
    if (m_era == NoEra) ShowEra(World::Current().CurrentTimes);
}

void SmallMapGround::ShowEra(int era) {
    if (std::exchange(m_era, era) == era) return;
    const Ref<Image> image = Owner().Get<Image>();
    if (!m_builtIn) m_builtIn = image->GetPicture();
    const bool isCommon = WorldMapPicture::NameFor(era) == WorldMapPicture::OwnName(0);
    if (isCommon && WorldMapPicture::IsBuiltIn(era)) return image->SetPicture(m_builtIn);
    if (PicturePtr map = Picture::Find(WorldMapPicture::NameFor(era)))
        StartJob(this, ShowOnceDecoded(std::move(map), era));
}

Job SmallMapGround::ShowOnceDecoded(PicturePtr picture, int era) {
    const Ref<Image> image = Owner().Get<Image>();
    const Vec2 pixels = Ref(Owner().Get<Box>())->Size() * Window::PixelsPerUnit();
    image->SetPicture(nullptr);
    co_await InWorker([&] { picture->Sheets().Near(pixels); });
    if (m_era == era) image->SetPicture(picture);
}

std::vector<SmallMap::Place> SmallMap::Places() {
    std::vector<Place> places;
    for (const auto& [name, city] : DataManager::Instance().Citys)
        places.push_back({name, city->Pos.XY(), city->Rate > 1, RealmColors::Of(city->King()).cloth});
    return places;
}

void SmallMap::SetPlaces(const std::vector<Place>& places, int era) {
    Ref(Ref(Owner().Parent()->Child("Ground"))->Get<SmallMapGround>())->ShowEra(era);
    const Vec2 mapSize = WorldMapPicture::SizeFor(era);
    for (const Mark& mark : m_marks) mark.image->Owner().Destroy();
    m_marks.clear();
    const Vec2 size = Ref(Owner().Get<Box>())->Size();
    for (const Place& place : places) {
        if (!Rect{0, 0, mapSize.x + 1, mapSize.y + 1}.Contains(place.position)) continue;
        Object& example = (place.isCity ? m_cityExample : m_pointExample)->Owner();
        Object& mark = Utility::AddChild(Owner(), example);
        mark.Name = place.name;
        mark.Scale = example.Scale;
        mark.SetPosition({size.x / mapSize.x * place.position.x, size.y / mapSize.y * place.position.y});
        mark.SetActive(true);
        m_marks.push_back({place.name, mark.Get<Image>(), place.color});
    }
}

void SmallMap::Highlight(const Names& owned) {
    for (const auto& [name, mark, color] : m_marks) {
        const bool isOwned = std::find(owned.begin(), owned.end(), name) != owned.end();
        mark->SetPicture((isOwned ? m_cityExample : m_pointExample)->GetPicture());
        mark->Tint = isOwned ? m_cityExample->Tint : color;
    }
}
