/*
 * Draws a small map in layers: the ground picture of the era, the land painted in the owners'
 * colours, and a mark for each place within the map. SetPlaces sets up all three for an era, and
 * Highlight then repaints the land and changes the marks for one force. Decoding and scaling run
 * in workers, so a job may finish after the map has moved on. The ground therefore checks its era
 * again, and a new land painting stops the one before.
 */
#include "ui/front/SmallMap.h"

#include "core/Children.h"
#include "engine/draw/PictureSheets.h"
#include "engine/draw/Window.h"
#include "engine/view/Box.h"
#include "ui/toolkit/LandPainter.h"
#include "ui/toolkit/Portraits.h"
#include "world/CityInfo.h"
#include "world/KingInfo.h"
#include "world/World.h"
#include "world/WorldMapPicture.h"

#include <algorithm>

COMPONENT(SmallMapGround)
COMPONENT(SmallMap)

namespace {

Color ColorOf(const KingPtr& king) {
    return Utility::GetClothColor(king ? Utility::GetFlagPicture(king->FlagNum) : nullptr);
}

} // namespace

void SmallMapGround::Started() {
    // Whoever called ShowEra before the start has already chosen the era, and it must not be
    // overwritten.
    if (m_era == NoEra) ShowEra(World::Current().CurrentTimes);
}

void SmallMapGround::ShowEra(int era) {
    if (std::exchange(m_era, era) == era) return;
    const Ref<Image> image = Owner().Get<Image>();
    // Kept at the first change of era, while the image still holds the template's picture; later
    // it may hold another map.
    if (!m_builtIn) m_builtIn = image->GetPicture();
    const bool isCommon = WorldMapPicture::NameFor(era) == WorldMapPicture::OwnName(0);
    const bool isBuiltIn = isCommon && WorldMapPicture::IsBuiltIn(era);
    m_map = isBuiltIn ? m_builtIn : Picture::Find(WorldMapPicture::NameFor(era));
    if (isBuiltIn) return image->SetPicture(m_builtIn);
    if (m_map) StartJob(this, ShowOnceDecoded(m_map, era));
}

Job SmallMapGround::ShowOnceDecoded(PicturePtr picture, int era) {
    const Ref<Image> image = Owner().Get<Image>();
    const Vec2 pixels = Ref(Owner().Get<Box>())->Size() * Window::PixelsPerUnit();
    // Takes the former map away at once, so that it does not lie under the new era's marks while
    // the new one is decoded.
    image->SetPicture(nullptr);
    co_await InWorker([&] { picture->Sheets().Near(pixels); });
    // Another era may have been asked for during the decoding; its picture must not be replaced by
    // this late one.
    if (m_era == era) image->SetPicture(picture);
}

std::vector<SmallMap::Place> SmallMap::Places() {
    std::vector<Place> places;
    const DataManager& registry = DataManager::Instance();
    for (const auto& [name, city] : registry.Citys)
        places.push_back(
            {name, city->Pos.XY(), city->Rate > 1, ColorOf(registry.GetKingInfo(city->King())), city->IsHide});
    return places;
}

void SmallMap::SetPlaces(const std::vector<Place>& places, int era) {
    // PaintLandOf reads m_places, m_era and the ground's Map(), so these are set and ShowEra is
    // called before it.
    m_places = places;
    m_era = era;
    Element<SmallMapGround>("Ground")->ShowEra(era);
    Element<Image>("Land")->SetPicture(nullptr);
    PaintLandOf({});
    const Vec2 mapSize = WorldMapPicture::SizeFor(era);
    for (auto& [name, mark] : m_marks) mark->Owner().Destroy();
    m_marks.clear();
    const Vec2 size = Ref(Owner().Get<Box>())->Size();
    for (const Place& place : places) {
        // The added 1 lets in a place that lies exactly on the right or far edge. Places outside
        // get no mark.
        if (!Rect{0, 0, mapSize.x + 1, mapSize.y + 1}.Contains(place.position)) continue;
        Object& example = (place.isCity ? m_cityExample : m_pointExample)->Owner();
        Object& mark = Utility::AddChild(Owner(), example);
        mark.Name = place.name;
        mark.Scale = example.Scale;
        // Scales from the world map to this box: on a map 2000 wide and a box 500 wide, x = 800
        // lands at 200.
        mark.SetPosition({size.x / mapSize.x * place.position.x, size.y / mapSize.y * place.position.y});
        mark.SetActive(true);
        m_marks.emplace_back(place.name, mark.Get<Image>());
    }
}

void SmallMap::PaintLandOf(const Names& owned) {
    constexpr float OthersAlpha = 0.4f;
    // Stops a painting still under way, so it cannot cover the newer one. When Highlight follows
    // SetPlaces in the same frame, the first job is still waiting for the frame's end and paints
    // nothing.
    m_land.Stop();
    if (std::ranges::all_of(m_places, [](const Place& place) { return place.owner == Palette::Clear; })) return;
    // Fades a copy, so that repeated calls do not multiply: an alpha of 1 becomes 0.4 each time,
    // not 0.16 at the second. An empty owned fades nobody.
    std::vector<Place> places = m_places;
    for (Place& place : places)
        if (!owned.empty() && !std::ranges::count(owned, place.name)) place.owner.a *= OthersAlpha;
    m_land = StartJob(
        this, ShowLand(std::move(places), WorldMapPicture::SizeFor(m_era), Element<SmallMapGround>("Ground")->Map()));
}

Job SmallMap::ShowLand(std::vector<Place> places, Vec2 mapSize, PicturePtr map) {
    co_await EndOfFrame(); // by then it is known whose land shall stand out
    const auto land = std::make_shared<PaintedLand>();
    std::vector<Vec2> positions;
    for (const Place& place : places) {
        // A hidden place keeps its entry, with a position of Nowhere; leaving it out would shift
        // the positions against the Holders, which are matched by index.
        positions.push_back(place.isHidden ? LandSurvey::Nowhere : place.position);
        land->painter.Holders.push_back({LandPainter::ToInk(place.owner)});
    }
    co_await PaintLand(land, std::move(positions), mapSize, std::move(map));
    const Vec2 pixels = Ref(Owner().Get<Box>())->Size() * Window::PixelsPerUnit();
    Bitmap small;
    co_await InWorker([&] { small = land->sheet.Resized(int(pixels.x), int(pixels.y)).ToBitmap(); });
    Element<Image>("Land")->SetPicture(Picture::FromBitmap(small));
}

// Changes picture and tint alone, so a small place that is owned looks like a city but keeps the
// scale it got in SetPlaces.
void SmallMap::Highlight(const Names& owned) {
    PaintLandOf(owned);
    for (auto& [name, mark] : m_marks) {
        const bool isOwned = std::find(owned.begin(), owned.end(), name) != owned.end();
        const Image& look = isOwned ? *m_cityExample : *m_pointExample;
        mark->SetPicture(look.GetPicture());
        mark->Tint = look.Tint;
    }
}
