/*
 * Puts marks on a small map for the places within it, lays names beside the chosen ones and has
 * the land painted in its owners' colours. SetPlaces comes first: it keeps the places and the era
 * that the later steps read, and makes the marks. Highlight and HandOver then only change how
 * those look, write the names anew and start another painting. Ground and land come from jobs that
 * wait for workers, so each has its own guard against showing what has been overtaken.
 */
#include "ui/map/SmallMap.h"

#include "config/Labels.h"
#include "core/Children.h"
#include "engine/draw/PictureSheets.h"
#include "engine/draw/Window.h"
#include "engine/view/Box.h"
#include "ui/map/LandPainter.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/CityInfo.h"
#include "world/World.h"
#include "world/WorldMapPicture.h"

#include <algorithm>

COMPONENT(SmallMapGround)
COMPONENT(SmallMap)

namespace {

Rect Around(Vec2 middle, Vec2 size) {
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

// The middle of a name of that size: below the mark, else above it, right or left.
std::optional<Vec2> RoomBeside(Vec2 mark, Vec2 size, const std::vector<Rect>& taken, Vec2 whole) {
    // Must not fall below 9, half the box that WriteNames puts around a mark, or each name would
    // collide with its own mark.
    constexpr float Radius = 12; // of a mark
    const float down = Radius + size.y / 2, across = Radius + size.x / 2;
    // A name of 60 by 20 goes 22 below or above its mark, or 42 to a side.
    for (const Vec2 off : {Vec2{0, down}, {0, -down}, {across, 0}, {-across, 0}}) {
        const Rect box = Around(mark + off, size);
        const auto isFree = [&](Rect other) {
            const Rect shared = Overlap(box, other);
            return shared.width == 0 || shared.height == 0;
        };
        if (Overlap(box, {0, 0, whole.x, whole.y}) == box && std::ranges::all_of(taken, isFree)) return mark + off;
    }
    return std::nullopt;
}

struct Label {
    Ref<Object> name;
    Vec2 mark, size;
    std::optional<Vec2> place = {};
};

std::vector<Label> Arrange(std::vector<Label> labels, const std::vector<Rect>& marks, Vec2 whole) {
    std::vector<Label> best;
    const auto isHomeless = [](const Label& label) { return !label.place; };
    // In each try the labels choose in turn. The first without room moves to the front for the
    // next try, so that A, B, C becomes C, A, B if only C found none. The tries are bounded, as
    // two labels may push each other out again and again.
    for (size_t tries = 0; tries <= labels.size(); ++tries) {
        std::vector<Rect> taken = marks;
        for (Label& label : labels)
            if ((label.place = RoomBeside(label.mark, label.size, taken, whole)))
                taken.push_back(Around(*label.place, label.size));
        if (best.empty() || std::ranges::count_if(labels, isHomeless) < std::ranges::count_if(best, isHomeless))
            best = labels;
        const auto homeless = std::ranges::find_if(labels, isHomeless);
        if (homeless == labels.end()) break;
        std::rotate(labels.begin(), homeless, homeless + 1);
    }
    return best;
}

} // namespace

void SmallMapGround::Started() {
    if (m_era == NoEra) ShowEra(World::Current().CurrentTimes);
}

void SmallMapGround::ShowEra(int era) {
    if (std::exchange(m_era, era) == era) return;
    const Ref<Image> image = Owner().Get<Image>();
    // Taken once, while the image still has its template's picture.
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
    // Blank while decoding, so that the former era's map isn't taken for this one.
    image->SetPicture(nullptr);
    co_await InWorker([&] { picture->Sheets().Near(pixels); });
    // ShowEra may have run again during the wait; only the era asked for last may set the picture.
    if (m_era == era) image->SetPicture(picture);
}

std::vector<SmallMap::Place> SmallMap::Places() {
    std::vector<Place> places;
    const auto colors = RealmColors::OfLands();
    for (const auto& [name, city] : DataManager::Instance().Citys)
        places.push_back(
            {name, city->Pos.XY(), city->Rate > 1, colors.ValueOr(city->King(), Palette::Clear), city->IsHide});
    return places;
}

void SmallMap::SetPlaces(const std::vector<Place>& places, int era) {
    m_places = places;
    if (std::exchange(m_era, era) != era) Element<Image>("Land")->SetPicture(nullptr);
    Element<SmallMapGround>("Ground")->ShowEra(era);
    PaintLandOf({});
    const Vec2 mapSize = WorldMapPicture::SizeFor(era);
    for (const Mark& mark : m_marks) mark.image->Owner().Destroy();
    m_marks.clear();
    const Vec2 size = Ref(Owner().Get<Box>())->Size();
    for (const Place& place : places) {
        // The one more unit keeps a place at the very edge, such as x 1000 on a map 1000 wide.
        // Those farther out get no mark, but stay in m_places.
        if (!Rect{0, 0, mapSize.x + 1, mapSize.y + 1}.Contains(place.position)) continue;
        Object& example = (place.isCity ? m_cityExample : m_pointExample)->Owner();
        Object& mark = Utility::AddChild(Owner(), example);
        mark.Name = place.name;
        mark.Scale = example.Scale;
        // On a small map 400 wide of a world 2000 wide, x 500 comes to 100.
        mark.SetPosition({size.x / mapSize.x * place.position.x, size.y / mapSize.y * place.position.y});
        mark.SetActive(true);
        m_marks.push_back({place.name, place.isCity, mark.Get<Image>()});
        // The name is copied, as `place` is gone when the tap comes.
        if (OnPicked)
            InputManager::Instance().AddOnClickEvent(mark, {this, [this, name = place.name] { OnPicked(name); }});
    }
}

void SmallMap::PaintLandOf(const Names& owned) {
    // Ends the painting before. As ShowLand waits for the end of the frame, SetPlaces and a
    // Highlight right after it paint just once.
    m_land.Stop();
    if (std::ranges::all_of(m_places, [](const Place& place) { return place.owner == Palette::Clear; }))
        return Element<Image>("Land")->SetPicture(nullptr);
    const auto land = std::make_shared<PaintedLand>();
    // One holder for each place, in the order of m_places; LetStandOut and ShowLand count on the
    // same index.
    for (const Place& place : m_places) land->painter.Holders.push_back({LandPainter::ToInk(place.owner)});
    if (!owned.empty()) LetStandOut(land->painter, owned);
    m_land = StartJob(this, ShowLand(land));
}

// Pale land would be lost among the others without a line around it.
void SmallMap::LetStandOut(LandPainter& painter, const Names& owned) const {
    constexpr float ChosenFillAlpha = 0.62f, OthersAlpha = 0.5f, LinePixels = 4;
    painter.FillAlpha = ChosenFillAlpha;
    painter.DarkBandWidth = 50;
    painter.DarkRimAlpha = 0.6f;
    painter.BoldWidth = LinePixels;
    painter.BoldColor = LandPainter::ToInk(Palette::Ink0);
    std::vector<Pixel> chosen, others;
    for (size_t i = 0; i < m_places.size(); ++i) {
        const bool isOwned = Holds(owned, m_places[i].name);
        Pixel& color = painter.Holders[i].color;
        if (!isOwned) color = LandPainter::ToInk(m_places[i].owner * Palette::White.WithAlpha(OthersAlpha));
        std::vector<Pixel>& colors = isOwned ? chosen : others;
        // BoldBorders pairs colours, not places, so each colour is kept once: one of ours and five
        // others give five borders.
        if (!Holds(colors, color)) colors.push_back(color);
    }
    for (const Pixel ours : chosen)
        for (const Pixel theirs : others) painter.BoldBorders.push_back(LandPainter::BorderOf(ours, theirs));
}

Job SmallMap::ShowLand(std::shared_ptr<PaintedLand> land) {
    co_await EndOfFrame(); // by then it is known whose land shall stand out
    std::vector<Vec2> positions;
    // A hidden place isn't left out but moved far away, so that positions and holders still match
    // by index.
    for (const Place& place : m_places) positions.push_back(place.isHidden ? LandSurvey::Nowhere : place.position);
    co_await PaintLand(land, std::move(positions), WorldMapPicture::SizeFor(m_era),
                       Element<SmallMapGround>("Ground")->Map());
    const Vec2 pixels = Ref(Owner().Get<Box>())->Size() * Window::PixelsPerUnit();
    Bitmap small;
    co_await InWorker([&] { small = land->sheet.Resized(int(pixels.x), int(pixels.y)).ToBitmap(); });
    Element<Image>("Land")->SetPicture(Picture::FromBitmap(small));
}

void SmallMap::Highlight(const Names& owned) {
    PaintLandOf(owned);
    for (const Mark& mark : m_marks) {
        // Only picture and tint change with the owner; scale and isCity stay, so WriteNames still
        // knows the cities.
        const Image& look = Holds(owned, mark.name) ? *m_cityExample : *m_pointExample;
        mark.image->SetPicture(look.GetPicture());
        mark.image->Tint = look.Tint;
    }
    WriteNames(owned);
}

void SmallMap::HandOver(const std::vector<Place>& places) {
    // No marks are made here, so names and positions have to be those given to SetPlaces.
    m_places = places;
    Names owned;
    for (const Place& place : places)
        if (place.owner != Palette::Clear) owned.push_back(place.name);
    Highlight(owned);
}

// Each beside its mark, on the first side that has room. Who finds none chooses before the others in another try; where
// that doesn't help, a small place's name is left out.
void SmallMap::WriteNames(const Names& owned) {
    for (const Ref<Object>& name : m_names) name->Destroy();
    m_names.clear();
    if (!m_nameExample) return;
    constexpr float Gap = 8; // between two names
    std::vector<Rect> marks;
    std::vector<Label> labels;
    // Cities come first in the list, so in the first try they choose their sides before the small
    // places.
    for (const bool isCity : {true, false})
        for (const Mark& mark : m_marks) {
            if (mark.isCity != isCity || !Holds(owned, mark.name)) continue;
            Object& name = *m_names.emplace_back(Utility::AddChild(Owner(), m_nameExample->Owner()));
            name.Scale = m_nameExample->Owner().Scale;
            Utility::SetLanguageText(name.Get<Text>(), mark.name);
            // Measured once the text is set. The gap widens each box by 4 on either side, which
            // leaves 8 between neighbours.
            const Vec2 size{Ref(name.Get<Text>())->PreferredWidth() + Gap, Ref(name.Get<Box>())->Size().y};
            labels.push_back({name, mark.image->Owner().Position().XY(), size});
            marks.push_back(Around(labels.back().mark, {18, 18}));
        }
    for (const Label& label : Arrange(std::move(labels), marks, Ref(Owner().Get<Box>())->Size())) {
        // A name without room is only switched off; it stays in m_names and goes with the rest at
        // the next call.
        label.name->SetActive(label.place.has_value());
        if (label.place) label.name->SetPosition({label.place->x, label.place->y});
    }
}
