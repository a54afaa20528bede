/*
 * Carries the state of the campaign to the map view in each frame, and turns taps on the map into
 * panels or a picked target. Kings come before places, because places take their land colours from
 * m_landColors, and armies come before pointing, which reads their markers. A place is known to
 * the view by its position in the order of Citys, hidden ones included. Pointing and tapping both
 * ask FindTargets, so what opens is chosen by the same rules as what is highlighted.
 */
#include "campaign/map/WorldMapScene.h"

#include "campaign/WorldMapControl.h"
#include "campaign/map/ArmyMarker.h"
#include "campaign/map/Dashes.h"
#include "campaign/map/MapCameraControl.h"
#include "campaign/panels/CommandPanels.h"
#include "campaign/panels/InfoPanels.h"
#include "campaign/rules/Hostilities.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/Parties.h"
#include "config/AnimationComponent.h"
#include "config/GlobalConfig.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/SoundController.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/draw/Camera.h"
#include "engine/draw/HitArea.h"
#include "engine/input/Input.h"
#include "engine/view/SceneView.h"
#include "engine/view/Views.h"
#include "ui/map/HandCursor.h"
#include "ui/toolkit/RealmFlag.h"
#include "ui/toolkit/ScreenControl.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/MyPathfinding.h"
#include "world/World.h"
#include "world/WorldMapPicture.h"

namespace {

enum LanguageText { ArmyWord = 192, CityWord = 193, WhichOne = 194 };
constexpr float SiegeSeconds = 6, LossSeconds = 20; // in which a place is seen to burn

PicturePtr MapPicture() {
    return Picture::Find(WorldMapPicture::NameFor(World::Current().CurrentTimes));
}

// For good, so that it is said once.
void ReplaceUnknownFlag(KingInfo& king) {
    const int standIn = Utility::GetDataInt(GlobalConfig::Data.TroopFlag);
    if (king.FlagNum != standIn && !LuaDataManager::ThingsFlags.GetInfoByName(std::to_string(king.FlagNum)))
        king.FlagNum = standIn;
}

// Open also uses this text to find the chosen target again, so it must come out the same while the
// list is open.
std::string LabelOf(const WorldMapScene::Target& target) {
    using Utility::GetLanguageText;
    if (target.army) return GetLanguageText(target.army->Major) + " " + GetLanguageText(ArmyWord);
    return GetLanguageText(target.city->Name) + (target.city->IsPass() ? "" : " " + GetLanguageText(CityWord));
}

// The view has the places in their order.
const CityPtr& CityAt(size_t place) {
    // The index must be below the number of cities, and must come from a view filled in this same
    // order by FollowPlaces.
    return std::next(DataManager::Instance().Citys.begin(), place)->second;
}

// A campaign that began before the MOD gave its places shapes has none.
std::string_view ShapeOf(const CityInfo& city) {
    const auto row = city.SHAPE.empty() ? EraInPlay::Tables().City.Get(city.Name) : nullptr;
    return row ? row->SHAPE : city.SHAPE;
}

// What lies on the land: snow, fresh grass, dry leaves.
Color SeasonIn(int month) {
    constexpr auto snow = [](float alpha) { return Color::Hex(0xEDF2FA, alpha); };
    constexpr auto grass = [](float alpha) { return Color::Hex(0xA9C977, alpha); };
    constexpr auto leaves = [](float alpha) { return Color::Hex(0xE8A040, alpha); };
    // January comes first, so month 11 reads index 10, snow of 0.74. The clamp keeps a month
    // outside 1 to 12 within the table, and the alpha of 0 leaves June bare.
    constexpr std::array Months{snow(0.45f),  grass(0.1f),  grass(0.2f),  grass(0.2f), grass(0.14f), grass(0),
                                leaves(0.1f), leaves(0.2f), leaves(0.3f), snow(0.45f), snow(0.74f),  snow(0.74f)};
    return Months[std::clamp<int>(month, 1, Months.size()) - 1];
}

bool IsThePlayersConcern(const ArmyInfo& army) {
    const std::string& player = World::Current().CurrentKing;
    // An army may have no target, or one that is not among the cities; then its own king alone
    // decides.
    const CityPtr target = DataManager::Instance().Citys.ValueOr(army.CityTo);
    return army.King == player || (target && target->King() == player);
}

void OpenOne(const WorldMapScene::Target& target) {
    const auto& [city, army] = target;
    // A target has either a city or an army, and the city is asked first. The player's own get the
    // panel for commands, others the one for information.
    if ((city ? city->King() : army->King) == World::Current().CurrentKing)
        city ? CityCommandPanel_New::Show(city) : ArmyCommandPanel_New::Show(army);
    else
        city ? CityInfoPanel_New::Show(city, false) : ArmyInfoPanel_New::Show(army, false);
}

} // namespace

std::vector<PicturePtr> WorldMapScene::Pictures() {
    std::vector<PicturePtr> pictures = MapView::PlacePictures();
    pictures.push_back(MapPicture());
    return pictures;
}

Object& WorldMapScene::Build() {
    const PicturePtr picture = MapPicture();
    if (picture)
        GlobalConfig::Data.IsMapSizeSet = false;
    else
        Log::Error("缺少地图 " + WorldMapPicture::NameFor(World::Current().CurrentTimes));
    const Vec2 size = EraInPlay::MapSize();
    // Must precede FollowForces and FollowPlaces below, which read the flag numbers.
    for (const auto& [name, king] : DataManager::Instance().Kings) ReplaceUnknownFlag(*king);

    MapView& view = MapView::Build(picture, size);
    Object& root = view.Owner();
    if (const Ref<Object> clouds = Template::Build("Prefabs/WorldMapCloup", root)) {
        clouds->SetPosition({size.x / 2, size.y / 2});
        // The map's object is turned over, so the clouds are turned once more to stand upright.
        clouds->Scale = {1, -1, 1};
        Ref(clouds->Get<SceneView>())->SortingOrder = MapView::CloudLayer;
    }
    auto& scene = root.AddComponent<WorldMapScene>();
    scene.m_view = view;
    root.GetOrAdd<HandCursor>().Stops = [&scene] { return scene.Stops(); };
    // Filled once here, so that the map is complete before its first LateStep.
    scene.FollowForces();
    scene.FollowPlaces();
    scene.FollowSeason(); // lies there at once; only the next one fades in
    // Covers the whole map, so that taps on bare ground reach OnTap too.
    root.AddComponent<HitArea>().Box = {0, 0, size.x, size.y};
    InputManager::Instance().AddOnClickEvent(root, {&scene, &WorldMapScene::OnTap});
    return root;
}

void WorldMapScene::LateStep() {
    const bool isPaused = WorldMapControl::Instance().IsPause();
    MapCameraControl::Instance().Check();
    FollowForces();
    FollowPlaces();
    FollowArmies(isPaused);
    ShowPointed();
    m_view->SetFlagsStill(isPaused);
    FollowSeason();
}

void WorldMapScene::FollowSeason() {
    const int month = World::Current().CurrentMonth;
    m_view->SetSeason(SeasonIn(month));
    m_view->SetSnowy(EraInPlay::IsSnowy(month));
}

void WorldMapScene::FollowForces() {
    size_t shown = 0;
    // Sums up names and flags in one number, in which order counts too. The land colours are
    // worked out anew when it changes, not in each frame.
    for (const auto& [name, king] : DataManager::Instance().Kings)
        shown = shown * 31 + std::hash<std::string>()(name) + king->FlagNum;
    if (std::exchange(m_shownForces, shown) != shown) m_landColors = RealmColors::OfLands();
    m_view->SetOwnLand(m_landColors.ValueOr(World::Current().CurrentKing, Palette::Clear));
    FollowWars();
}

void WorldMapScene::FollowWars() {
    m_wars.clear();
    ForEachWar([this](const std::string& one, const std::string& other) {
        const Color *ours = m_landColors.Find(one), *theirs = m_landColors.Find(other);
        // A realm without a land colour has no border to show, so its wars are left out here, and
        // IsEnemys does not see them either.
        if (ours && theirs) m_wars.emplace_back(*ours, *theirs);
    });
    m_view->SetWars(m_wars);
}

bool WorldMapScene::IsEnemys(const CityInfo& city) const {
    const Color *ours = m_landColors.Find(World::Current().CurrentKing), *theirs = m_landColors.Find(city.King());
    // A war is listed once, with its sides in whatever order ForEachWar named them, so both orders
    // are tried.
    return ours && theirs && (Holds(m_wars, std::pair(*ours, *theirs)) || Holds(m_wars, std::pair(*theirs, *ours)));
}

void WorldMapScene::FollowPlaces() {
    const DataManager& registry = DataManager::Instance();
    const Ways& offered = WorldMapControl::Instance().PickWays();
    size_t index = 0, shown = 0;
    for (const auto& [name, city] : registry.Citys) {
        const KingPtr owner = registry.GetKingInfo(city->King());
        // m_place is used again for each city, so every field has to be set here; one left out
        // would keep the value of the city before.
        m_place.name = name;
        m_place.position = city->Pos.XY();
        m_place.shape = ShapeOf(*city);
        m_place.level = city->GetCityLevel();
        m_place.flag = owner ? std::optional(owner->FlagNum) : std::nullopt;
        m_place.land = m_landColors.ValueOr(city->King(), Palette::Clear);
        m_place.isHidden = city->IsHide;
        m_place.isFree = city->King().empty() && !GamePublic::Instance().CheckIsFuben(name);
        // Places are faint while ways are offered and theirs is not among them. With nothing
        // offered, none is.
        m_place.isFaint = !offered.empty() && !offered.contains(name);
        m_view->SetPlace(index, m_place);
        // Asked for each city in each frame, since it also remembers the owner. It comes after
        // SetPlace, so that a new place is there to burn.
        if (HasJustFallen(index, city->King())) m_view->SetOnFire(index, LossSeconds);
        ++index;
        // The index has been raised already, so the first city counts as 1; as 0 it could be
        // hidden without changing the sum. Two visible cities give 1 * 31 + 2 = 33, the second
        // alone gives 2.
        if (!city->IsHide) shown = shown * 31 + index;
    }
    m_view->SetPlaceCount(index);
    // Roads are fetched again when the set of visible places changes.
    if (std::exchange(m_shownPlaces, shown) != shown) ShowRoads();
}

// To another king, also if the player's men had left it before.
bool WorldMapScene::HasJustFallen(size_t place, const std::string& owner) {
    if (place >= m_ours.size()) m_ours.resize(place + 1);
    // Returns before the memory is touched: a place that goes from the player to nobody and then
    // to another king still counts as fallen at the last step. In the first frame nothing is
    // remembered as his, so no place burns merely because the map opens.
    if (owner.empty()) return false;
    const bool wasOurs = m_ours[place];
    m_ours[place] = owner == World::Current().CurrentKing;
    return wasOurs && !m_ours[place];
}

void WorldMapScene::ShowRoads() {
    m_view->SetRoads(MyPathfinding::Instance().OpenRoads());
}

void WorldMapScene::FollowArmies(bool isPaused) {
    const std::vector<ArmyPtr>& armies = DataManager::Instance().Armys;
    std::erase_if(m_markers, [&](const Ref<ArmyMarker>& marker) {
        // An army may be out of play and still listed, or be gone from the list; either ends its
        // marker.
        if (marker && !(marker->Army()->IsInPlay() && Holds(armies, marker->Army()))) marker->Owner().Destroy();
        return !marker;
    });
    for (const ArmyPtr& army : armies) {
        if (!army->IsInPlay()) continue;
        auto marker = std::ranges::find_if(m_markers, [&](const auto& one) { return one->Army() == army; });
        // The iterator is taken from insert, because the vector may have moved its elements.
        if (marker == m_markers.end()) marker = m_markers.insert(marker, ArmyMarker::Build(*m_view, army));
        (*marker)->Follow(isPaused);
    }
}

Vec2 WorldMapScene::ToMap(Vec2 canvasPoint) const {
    return Placement::Of(Owner()).ToLocal(InputManager::Instance().SceneCamera()->CanvasToWorld(canvasPoint)).XY();
}

std::optional<Vec2> WorldMapScene::PointerOnMap() const {
    const WorldMapControl& map = WorldMapControl::Instance();
    // A paused map ignores the pointer, except while a target city is being picked. A view under
    // the pointer hides the map from it in both cases.
    if ((map.IsPause() && !map.IsSetTargetCity) || Views::HasPointer()) return std::nullopt;
    return ToMap(Input::Pointer());
}

// All places, and the player's armies unless a place is to be picked.
std::vector<Vec3> WorldMapScene::Stops() const {
    // These are points in the scene, so the armies' own origins are turned into scene points as
    // well.
    std::vector<Vec3> stops = m_view->Places();
    for (const Ref<ArmyMarker>& marker : m_markers)
        if (marker && marker->Army()->King == World::Current().CurrentKing &&
            !WorldMapControl::Instance().IsSetTargetCity)
            stops.push_back(Placement::Of(marker->Owner()).ToWorld({}));
    return stops;
}

// The place under the pointer, and the ways of armies: the player's, those that threaten him, and the one that is
// pointed at. While a target is chosen there is only the way to it.
void WorldMapScene::ShowPointed() {
    const std::optional<Vec2> pointer = PointerOnMap();
    // Fills m_targets, which the lines below read. Without a pointer it must be emptied, or the
    // last targets would stay lit; this is also why the pointer may be read wherever a place was
    // found.
    pointer ? void(FindTargets()) : m_targets.clear();
    const bool isPlace = !m_targets.empty() && m_targets.front().city;
    const std::optional<size_t> place = isPlace ? m_view->PlaceAt(*pointer) : std::nullopt;
    const bool mayOpen = !isPlace && !WorldMapControl::Instance().IsSetTargetCity;
    for (const Ref<ArmyMarker>& marker : m_markers)
        if (marker->Army()->King == World::Current().CurrentKing)
            marker->ShowName(*m_view, mayOpen && Holds(m_targets, Target{.army = marker->Army()}));
    Dashes& ways = m_view->Ways();
    ways.Clear();
    if (!WorldMapControl::Instance().PickWays().empty()) {
        // The detour and its note are worked out when another place is pointed at. The way is
        // added in each frame, since all ways have just been cleared.
        if (std::exchange(m_noted, place) != place) NoteGoal(place ? CityAt(*place) : nullptr);
        ways.Add(m_wayToNoted, Palette::CinnabarL);
        return m_view->SetPointed(place, m_note);
    }
    // Forgotten, so that the next pick works out its note anew even for the same place.
    m_noted.reset();
    static const std::string atWar = "正与我国交兵", nothing;
    m_view->SetPointed(place, place && IsEnemys(*CityAt(*place)) ? atWar : nothing);
    for (const Ref<ArmyMarker>& marker : m_markers)
        if (IsThePlayersConcern(*marker->Army()) || (pointer && marker->Covers(*m_view, *pointer)))
            marker->AddWay(ways);
}

void WorldMapScene::NoteGoal(const CityPtr& city) {
    // Cleared first, so that pointing at no place leaves neither note nor way behind.
    m_note.clear();
    m_wayToNoted.clear();
    if (!city) return;
    const ArmyInfo& army = WorldMapControl::Instance().PickArmy();
    const Names detour = FindDetour(army, city->Name);
    m_note = WhatAwaits(army, *city, detour);
    // The note also tells about places that are not offered, but a way is drawn to offered ones
    // alone.
    if (!WorldMapControl::Instance().PickWays().contains(city->Name)) return;
    m_wayToNoted = WayOver(detour, army, city->Name);
    // The line begins where the army stands now.
    m_wayToNoted.insert(m_wayToNoted.begin(), army.Position);
}

void WorldMapScene::SetOnFire(const std::string& city) {
    const auto& cities = DataManager::Instance().Citys;
    const auto place = std::ranges::find(cities, city, [](const auto& entry) { return entry.first; });
    // The distance from the beginning is the view's index for this city; an unknown name is
    // ignored.
    if (place != cities.end()) m_view->SetOnFire(std::distance(cities.begin(), place), SiegeSeconds);
}

Ref<AnimationComponent> WorldMapScene::FlagOf(const ArmyInfo& army) const {
    for (const Ref<ArmyMarker>& marker : m_markers)
        if (marker && marker->Army().get() == &army) return marker->FlagAnimation();
    return {};
}

// The place first. On a name only what it names is meant, however much lies beneath.
const std::vector<WorldMapScene::Target>& WorldMapScene::FindTargets() {
    const Vec2 point = ToMap(Input::Pointer());
    Target named;
    int names = 0;
    m_targets.clear();
    const auto add = [&](Target target, bool isNamed) {
        if (isNamed) named = target, ++names;
        m_targets.push_back(std::move(target));
    };
    if (const auto index = m_view->PlaceAt(point)) add({.city = CityAt(*index)}, m_view->NameAt(point).has_value());
    for (const Ref<ArmyMarker>& marker : m_markers)
        if (marker && marker->Covers(*m_view, point)) add({.army = marker->Army()}, marker->IsNamedAt(point));
    // One name hit among a city and two armies leaves just what it names; two names that overlap
    // leave all targets in the list. While a target is picked nothing is narrowed, so that an
    // army's name cannot cover the place beneath it.
    if (names == 1 && !WorldMapControl::Instance().IsSetTargetCity) m_targets.assign(1, named);
    return m_targets;
}

void WorldMapScene::OnTap() {
    // A copy, since m_targets is filled again by the next call.
    std::vector<Target> targets = FindTargets();
    WorldMapControl& map = WorldMapControl::Instance();
    // A place stands first if there is one, so the front is enough. Without a place the tap goes
    // on to Open, which does nothing on a paused map.
    if (map.IsSetTargetCity && !targets.empty() && targets.front().city)
        return map.DeliverPick(targets.front().city->Name);
    Open(std::move(targets));
}

void WorldMapScene::OpenBeside(const Target& left) {
    std::vector<Target> targets = FindTargets();
    // Bare ground and the target that was just left open nothing; if that target is still among
    // those under the pointer, the others stay closed too.
    if (!targets.empty() && std::ranges::find(targets, left) == targets.end()) Open(std::move(targets));
}

// What a tap on bare ground opens, and when the map goes on, is for a MOD to say. It hears the place in units of the
// design, from the middle of the window.
void WorldMapScene::TellScripts() {
    // The middle becomes 0 and the edges half the design: 0.75 across a width of 1000 gives 250.
    const Vec2 place = Camera::CanvasToViewport(Input::Pointer()) - Vec2{0.5f, 0.5f};
    const float width = GlobalConfig::Data.DesignScreenWidth * ScreenControl::Instance().ScaleRatio();
    const Vec3 inDesign{place.x * width, place.y * GlobalConfig::Data.DesignScreenHeight, 0};
    // Open has paused the map before this call. If the script does not take it, the map has to go
    // on from here.
    if (!LuaFunctionHelper::CallFunction("AllInstructionsControl.Initialize", {inDesign}))
        WorldMapControl::Instance().SetIsPause(false);
}

void WorldMapScene::Open(std::vector<Target> targets) {
    WorldMapControl& map = WorldMapControl::Instance();
    // While the map is paused, a second tap opens nothing over what the first one opened.
    if (map.IsPause()) return;
    map.SetIsPause(true);
    if (targets.empty()) return TellScripts();
    SoundController::Instance().PlaySound("ACCEPT");
    if (targets.size() == 1) return OpenOne(targets.front());

    Names labels;
    for (const Target& target : targets) labels.push_back(LabelOf(target));
    // The choice is made later, so the function keeps its own copy of the targets.
    ScrollViewPanel::Show(
        Utility::GetLanguageText(WhichOne), labels,
        [targets](const std::string& label) { OpenOne(*std::ranges::find(targets, label, LabelOf)); }, &ResumeMap);
}
