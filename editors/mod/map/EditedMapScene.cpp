/*
 * Puts an EraMap on a MapView, lays grips and road lines over it, and turns pointer positions back
 * into cities and road points. Open builds the view and its overlay; each Show then fills them
 * anew, and HitAt and ShowHovered read what the last Show left. A grip and its point share one
 * index, and cities come first, so that a city's index is also its place number in the view.
 * FitCamera has to follow when something may lie outside the former range.
 */
#include "editors/mod/map/EditedMapScene.h"

#include "campaign/map/MapCameraControl.h"
#include "config/GlobalConfig.h"
#include "core/Numbers.h"
#include "editors/mod/map/RoadOverlay.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Untrusted.h"
#include "engine/draw/Camera.h"
#include "engine/draw/HitArea.h"
#include "engine/draw/PictureSheets.h"
#include "engine/draw/Window.h"
#include "ui/toolkit/InputManager.h"
#include "world/WorldMapPicture.h"

namespace {

constexpr float LeastHalfHeight = 25;
constexpr float GripReachCanvasUnits = 16, WellInViewCanvasUnits = 160;
constexpr float BesideMapUnits = 120; // of room around what lies outside the picture

Camera& TheCamera() {
    return *InputManager::Instance().SceneCamera();
}

// A smaller picture may have left cities and roads outside.
Rect ReachOf(const EraMap& map, Vec2 size) {
    Vec2 least, most = size;
    const auto include = [&](Vec2 place) {
        // One more than the size, so that a point dragged to exactly the right or lower edge still
        // counts as inside and adds no room.
        if (Rect{0, 0, size.x + 1, size.y + 1}.Contains(place)) return;
        // With a picture 1000 wide, a city at x = -30 moves the left end to -150, and one at x =
        // 1100 moves the right end to 1220.
        least = {std::min(least.x, place.x - BesideMapUnits), std::min(least.y, place.y - BesideMapUnits)};
        most = {std::max(most.x, place.x + BesideMapUnits), std::max(most.y, place.y + BesideMapUnits)};
    };
    for (const auto& [name, city] : *map.Cities()) include(map.PlaceOf({name}));
    for (const PathInfo& road : map.Roads()) std::ranges::for_each(road.Point, include);
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

} // namespace

EditedMapScene& EditedMapScene::Open() {
    const int era = EditedEra::Instance().TimesIndex;
    MapView& view = MapView::Build(nullptr, WorldMapPicture::SizeFor(era));
    Untrusted::KeepOut(view.Owner());
    view.Owner().AddComponent<HitArea>();

    auto& scene = view.Owner().AddComponent<EditedMapScene>();
    scene.m_view = view;
    scene.m_overlay = view.AddUpright("Overlay").AddComponent<RoadOverlay>();
    scene.m_overlay->SortingOrder = MapView::ArmyLayer;
    // Without a readable King table no flags are known, and the cities are shown without them.
    for (const auto& [name, king] : ModEditorHelper::LoadConfig(EditedEra::File("King"), "NAME").value_or(TableMap()))
        scene.m_flags.Set(name, Utility::GetDataInt(king.ValueOr("FLAGNUM")));
    MapCameraControl::Instance().Initialize();
    if (PicturePtr picture = Picture::Find(WorldMapPicture::NameFor(era))) {
        GlobalConfig::Data.IsMapSizeSet = false;
        StartJob(scene, scene.ShowPictureOnceDecoded(std::move(picture)));
    }
    return scene;
}

void EditedMapScene::Close() {
    MapCameraControl::Instance().UnInitialize();
    Owner().Destroy();
}

Job EditedMapScene::ShowPictureOnceDecoded(PicturePtr picture) {
    const Vec2 pixels = picture->Size() * (TheCamera().Project().zoom * Window::PixelsPerUnit());
    // The costly part runs in a worker, for the size the picture has on the screen now; the map
    // can be used before its picture appears.
    co_await InWorker([&] { picture->Sheets().Near(pixels); });
    m_view->SetPicture(picture);
}

void EditedMapScene::Show(const EraMap& map, const std::optional<PointInfo>& selected, bool withRoads) {
    m_points.clear();
    m_overlay->Grips.clear();
    m_overlay->Lines.clear();
    // Before the roads: ShowCities numbers the view's places by the length of m_points, which must
    // start from 0.
    ShowCities(map);

    std::vector<std::vector<Vec3>> openRoads;
    for (const PathInfo& road : map.Roads()) {
        std::vector<Vec3> line = map.LineOf(road);
        // A road without a line gets no grips either, so it can't be selected on the map.
        if (line.empty() || !withRoads) continue;
        for (size_t i = 0; i < road.Point.size(); ++i) {
            m_points.push_back({.road = road.Sequence, .index = i});
            m_overlay->Grips.push_back({road.Point[i]});
        }
        // A selected point marks its own road, a selected city all roads that touch it.
        const bool isSelected = selected && (selected->road == road.Sequence || road.Touches(selected->city));
        // A closed road is drawn by the overlay alone. An open one goes to the view, and to the
        // overlay too when selected, so the line is copied here before it is moved below.
        if (isSelected || road.IsClosed()) m_overlay->Lines.push_back({line, isSelected});
        if (!road.IsClosed()) openRoads.push_back(std::move(line));
    }
    m_view->SetRoads(openRoads);
    m_overlay->Enabled = withRoads;
    m_overlay->Selected.reset();
    if (selected) m_overlay->Selected = {map.PlaceOf(*selected), selected->IsCity()};
}

void EditedMapScene::FitCamera(const EraMap& map) {
    // The hit area gets the same reach as the camera, so that grips beside the picture can be
    // pressed too.
    const Rect reach = Ref(Owner().Get<HitArea>())->Box = ReachOf(map, Size());
    // Map places count down from the upper left corner, the scene counts up from the centre. For a
    // map of 1000 x 800 with nothing outside, this gives x = -500 and y = 400 - 0 - 800 = -400.
    const Rect inScene{reach.x - Size().x / 2, Size().y / 2 - reach.y - reach.height, reach.width, reach.height};
    MapCameraControl::Instance().SetRange({inScene, LeastHalfHeight, INFINITY});
}

void EditedMapScene::ShowCities(const EraMap& map) {
    for (const auto& [name, city] : *map.Cities()) {
        const int* flag = map.IsHeld(name) ? m_flags.Find(city.ValueOr("KING")) : nullptr;
        const MapView::Place place{name, map.PlaceOf({name}), city.ValueOr("SHAPE"), EraMap::GetCityLevel(city),
                                   flag ? std::optional(*flag) : std::nullopt};
        m_view->SetPlace(m_points.size(), place);
        m_points.push_back({name});
        m_overlay->Grips.push_back({place.position, true});
    }
    m_view->SetPlaceCount(m_points.size());
    m_view->SetFlagsStill(true);
}

void EditedMapScene::ShowHovered(const std::optional<PointInfo>& point) {
    const auto found = point ? std::ranges::find(m_points, *point) : m_points.end();
    m_overlay->Hovered.reset();
    // The same index in both lists. A point that the last Show didn't include leaves nothing
    // hovered.
    if (found != m_points.end()) m_overlay->Hovered = m_overlay->Grips[found - m_points.begin()];
}

void EditedMapScene::LateStep() {
    MapCameraControl::Instance().Check();
}

void EditedMapScene::GlideTo(Vec2 place) const {
    // On a canvas of 1280 x 720, a place within the middle 960 x 400 leaves the camera where it
    // is.
    const Vec2 margin{WellInViewCanvasUnits, WellInViewCanvasUnits}, inner = Window::CanvasSize() - margin * 2;
    if (!Rect{margin.x, margin.y, inner.x, inner.y}.Contains(OnCanvas(place)))
        MapCameraControl::Instance().GlideTo(Placement::Of(Owner()).ToWorld({place.x, place.y}), {});
}

Vec2 EditedMapScene::OnCanvas(Vec2 place) const {
    return TheCamera().WorldToCanvas(Placement::Of(Owner()).ToWorld({place.x, place.y}));
}

Vec2 EditedMapScene::PlaceUnder(Vec2 canvasPoint) const {
    return Placement::Of(Owner()).ToLocal(TheCamera().CanvasToWorld(canvasPoint)).XY();
}

std::optional<EditedMapScene::Hit> EditedMapScene::HitAt(Vec2 place) const {
    const auto& grips = m_overlay->Grips;
    const auto distance = [&](const RoadOverlay::Grip& grip) { return (grip.place - place).Length(); };
    // From the end: of two in one place, the newer.
    const auto nearest = std::ranges::min_element(grips.rbegin(), grips.rend(), {}, distance);
    // The reach is fixed on the canvas, so it shrinks on the map as one zooms in: at zoom 2 it is
    // 8 map units.
    const bool isInReach =
        nearest != grips.rend() && distance(*nearest) <= GripReachCanvasUnits / TheCamera().Project().zoom;
    if (m_overlay->Enabled && isInReach && !m_view->NameAt(place)) // names lie on top
        return Hit{m_points[grips.rend() - nearest - 1], true};
    if (const auto city = m_view->PlaceAt(place)) return Hit{m_points[*city]};
    return std::nullopt;
}
