/*
 * Builds the scene of a map and keeps it in step with its places. Build makes one root whose units
 * are the map's, with y downwards; under it lie the ground, the places' pictures and a layer of
 * name plates. SetPlace compares new data with what is shown and rebuilds a place only if more
 * than its position or faintness changed. m_places, the realms' Places and the land's places share
 * one index, so they must grow and shrink together. LateStep then puts pictures and names anew, as
 * their size depends on the camera, and moves the snow and the raised place on.
 */
#include "campaign/map/MapView.h"

#include "campaign/map/Countryside.h"
#include "campaign/map/Decorations.h"
#include "campaign/map/MapCameraControl.h"
#include "campaign/map/MapGround.h"
#include "campaign/map/RealmLand.h"
#include "config/AnimationComponent.h"
#include "config/GlobalConfig.h"
#include "config/Labels.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "engine/Tween.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Window.h"
#include "engine/view/Box.h"
#include "engine/view/SceneView.h"
#include "engine/view/Template.h"
#include "engine/view/Text.h"
#include "ui/map/HandCursor.h"
#include "ui/toolkit/Tweens.h"
#include "world/WorldMapPicture.h"

#include <cstdio>

namespace {

constexpr const char* LevelPictures[] = {"Point", "City01", "City02", "City03", "City04"};
// Turns y over. The root has this scale, and so do the objects right under it: the two cancel out,
// and pictures stand upright while positions still count downwards.
constexpr Vec3 Upright{1, -1, 1};
constexpr float NameBelowUnits = 11;
constexpr float LeastTapUnits = 30, LargeMapUnits = 3000;
constexpr float NamesAsDrawnAtSize = 240; // half the view's height
constexpr float RaisedUnits = 2, RaisedScale = 0.08f, RaiseSeconds = 0.12f;
constexpr Color Faint{0.7f, 0.66f, 0.62f, 0.75f}, Glow{1, 0.85f, 0.6f, 0.3f};
constexpr float SnowSeconds = 4;
constexpr const char* FireRow = "16011"; // of ThingsMagic
constexpr float FireUnits = 24;

PicturePtr PictureOf(const std::string& shape) {
    return Picture::Find("Shape/Map/" + shape);
}

// A MOD's table may name another.
PicturePtr PictureOfLevel(int level) {
    // Levels out of range take the nearest picture: -1 gives Point, 7 gives City04.
    const std::string name = LevelPictures[std::clamp<int>(level, 0, std::size(LevelPictures) - 1)];
    const auto row = LuaDataManager::ResourcePath.Get(name);
    const PicturePtr picture = row ? Picture::Find(row->Path) : nullptr;
    return picture ? picture : PictureOf(name);
}

PicturePtr PictureOf(const MapView::Place& place) {
    PicturePtr own;
    // The most exact name comes first: shape "south" at level 2 looks for south02, then for south,
    // and at last takes the common picture of level 2.
    if (!place.shape.empty() && !(own = PictureOf(place.shape + "0" + std::to_string(place.level))))
        own = PictureOf(place.shape);
    return own ? own : PictureOfLevel(place.level);
}

std::string TitleOf(const MapView::Place& place) {
    return Utility::GetLanguageText(place.name) + (place.isFree ? "　无主" : "");
}

// Of the game's own map; any other's mountains stand elsewhere.
std::vector<Rect> PeaksOf(const PicturePtr& map, Vec2 size) {
    // The peaks are written for a map this wide. On one 2048 wide all four numbers are halved; the
    // height follows the width's scale too.
    constexpr float DrawnWidth = 4096;
    std::vector<Rect> peaks;
    if (!map || map->Name() != WorldMapPicture::OwnName(0) || !WorldMapPicture::IsBuiltIn(0)) return peaks;
    for (const std::string& line : Split(Resources::BuiltIn()->ReadText("map/peaks").value_or(""), '\n')) {
        float x, y, width, height;
        // Lines without four numbers, such as an empty last one, are passed over.
        if (std::sscanf(line.c_str(), "%f %f %f %f", &x, &y, &width, &height) != 4) continue;
        const float scale = size.x / DrawnWidth;
        peaks.push_back({x * scale, y * scale, width * scale, height * scale});
    }
    return peaks;
}

// Only the snow that would lie on it: on all that is open to the sky, within its outline. A pixel is a unit.
PicturePtr SnowOn(const Picture& place) {
    constexpr int Height = 8, MostOutline = 4;
    constexpr float Ink = 0.24f;
    constexpr Color White = Color::Hex(0xF8FAFD);
    const Bitmap own = place.ToBitmap();
    Bitmap snow(own.width, own.height);
    for (int x = 0; x < own.width; ++x) {
        // Each column is taken by itself. If its first solid pixel is at row 10 and two dark ones
        // follow from there, snow covers rows 12 to 19.
        int y = 0;
        while (y < own.height && own.At(x, y).a < 0.5f) ++y;
        for (int i = 0; i < MostOutline && own.At(x, y).a > 0 && own.At(x, y).g < Ink; ++i) ++y;
        for (const int end = std::min(y + Height, own.height); y < end; ++y) snow.Set(x, y, White);
    }
    // The anchor goes in as a share of the size, so the snow meets the picture at the same spot
    // even if its bitmap has more pixels than the picture has units.
    return Picture::FromBitmap(snow, {place.Anchor().x / place.Size().x, place.Anchor().y / place.Size().y});
}

// Under a wider view names grow on the map, and so shrink less on the screen.
float NameScale() {
    const Camera* camera = Camera::Main();
    // At twice the usual height names are 2^0.7 = 1.62 times as large on the map, which is 0.81 of
    // their usual size on the screen instead of half.
    return camera ? std::pow(camera->HalfHeight / NamesAsDrawnAtSize, 0.7f) : 1;
}

// The plate goes beyond its letters.
Vec2 SizeOfPlate(const Object& plate) {
    constexpr float Ends = 14;
    // Scale.x serves for both axes, since plates have a negative Scale.y.
    return (Ref(plate.Get<Box>())->Size() + Vec2{Ends, 0}) * plate.Scale.x;
}

// Sideways if little is covered, else below it. Answers whether anything was. All plates are equally high.
bool StepAside(Object& plate, Vec2 size, const Object& other) {
    constexpr float MostAside = 0.3f, Gap = 1.1f; // of the plate's size
    const Vec3 at = plate.Position(), off = at - other.Position();
    if (std::abs(off.y) >= size.y) return false;
    // How far the two overlap across. Widths of 100 and 80 with middles 70 apart give 90 - 70 =
    // 20: less than 30, so the plate moves 20 sideways. With middles 40 apart it would be 50, and
    // the plate goes below.
    const float aside = (SizeOfPlate(other).x + size.x) / 2 - std::abs(off.x);
    if (aside <= 0) return false;
    plate.SetPosition(aside < size.x * MostAside ? Vec3{at.x + std::copysign(aside, off.x), at.y}
                                                 : Vec3{at.x, other.Position().y + size.y * Gap});
    return true;
}

// At the edge of the view it moves inwards, to be read whole.
void KeepInSight(Object& label) {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    const Vec2 canvas = Window::CanvasSize();
    constexpr Vec2 Plate{16, 8}; // that lies behind it is larger
    const Vec2 size = (label.GetOrAdd<Box>().Size() + Plate) * label.Scale.x;
    const Placement fromNames = Placement::Of(*Ref(label.Parent()));
    // The camera's position is the scene's, while labels are placed in their parent's units with y
    // downwards, so it is converted before the two are compared.
    const Vec3 middle = fromNames.ToLocal(camera->Owner().Position()), place = label.Position();
    // Not below 0: a label wider than the view is put in its middle, and the clamp keeps its
    // bounds in order.
    const float across = std::max(camera->HalfHeight * canvas.x / canvas.y - size.x / 2, 0.0f);
    const float down = std::max(camera->HalfHeight - size.y / 2, 0.0f);
    label.SetPosition({std::clamp(place.x, middle.x - across, middle.x + across),
                       std::clamp(place.y, middle.y - down, middle.y + down)});
}

Shared<const DataThingsFlags> FlagRow(int number) {
    // Falls back on the flag for troops if the number has no row; that may be lacking too, so
    // callers check the result.
    const auto row = LuaDataManager::ThingsFlags.Get(std::to_string(number));
    return row ? row : LuaDataManager::ThingsFlags.Get(GlobalConfig::Data.TroopFlag);
}

// Three fires along its walls.
void BurnDown(Ref<SpriteRenderer> place, const DataThingsMagic& fire, float seconds) {
    const Rect walls = place->Bounds();
    std::vector<Ref<SpriteRenderer>> flames;
    for (const float across : {0.05f, 0.5f, 0.95f}) {
        auto& flame = Utility::AddAnimationObject(place->Owner(), fire.Directory, fire.Wait, true);
        // Gives 0, 5 and 9, so that the three fires do not flicker in step.
        flame.SetAnimationIndex(int(across * 10));
        const Ref<SpriteRenderer> sprite = flame.Owner().Get<SpriteRenderer>();
        sprite->SortingOrder = MapView::PlaceLayer;
        // Brings the flame to a height of FireUnits whatever its picture's size; one without
        // height is left as it is, for it would divide by zero.
        if (sprite->Bounds().height > 0) flame.Owner().Scale = Vec3{1, 1, 1} * (FireUnits / sprite->Bounds().height);
        flame.Owner().SetPosition(
            {walls.x + walls.width * across, walls.y + walls.height * (across == 0.5f ? 0.7f : 0.25f), -1});
        flames.push_back(sprite);
    }
    const auto fade = [flames, seconds](float share) {
        // What is in the brackets times seconds is the time left, so the fires burn in full until
        // their last second. Of 5 seconds, a share of 0.5 leaves 2.5, held to 1; a share of 0.9
        // leaves 0.5.
        for (const Ref<SpriteRenderer>& flame : flames)
            if (flame) flame->Tint.a = std::min(1.0f, (1 - share) * seconds);
        // The flames hang from the place's object, which may be destroyed before the tween ends;
        // hence each Ref is tested first.
        for (const Ref<SpriteRenderer>& flame : flames)
            if (flame && share == 1) flame->Owner().Destroy();
    };
    StartTween(place, {.seconds = seconds, .apply = fade});
}

} // namespace

MapView& MapView::Build(PicturePtr picture, Vec2 size) {
    Object& root = Object::Create("MapSceneRoot", Scene::Find("Scene Root"));
    // Puts the map's upper left corner where its middle falls on the scene's (0, 0). For 2000 by
    // 1200 the root stands at (-1000, 600), and the map's point (1000, 600) comes out at the
    // origin.
    root.SetPosition({-size.x / 2, size.y / 2});
    root.Scale = Upright;
    auto& view = root.AddComponent<MapView>();
    view.m_size = size;
    view.m_ground = view.AddUpright("Map").AddComponent<MapGround>();
    view.m_ground->Size = size;
    view.m_realms = view.m_ground->Realms = view.m_ground->Owner().AddComponent<RealmLand>();
    view.m_realms->MapSize = size;
    view.m_land = view.m_ground->Land = view.m_ground->Owner().AddComponent<Countryside>();
    view.m_land->SetSize(size);
    // Needs m_size, m_ground, m_realms and m_land, so it comes after all of them are set.
    view.SetPicture(std::move(picture));
    root.AddComponent<HandCursor>().OnPush = [](Vec2 way) {
        const Camera* camera = Camera::Main();
        // The view's whole height in map units over the canvas's height: a push across the full
        // canvas moves the camera by one view, at any zoom.
        const float unitsPerCanvas = camera ? camera->HalfHeight * 2 / Canvas::Height : 1;
        MapCameraControl::Instance().OnMouseMove({way.x * unitsPerCanvas, way.y * unitsPerCanvas});
    };
    view.m_names = Template::Build("Prefabs/UI/WorldMapCityName", root);
    Ref(view.m_names->Get<SceneView>())->SortingOrder = NameLayer;
    // Stays hidden as the pattern that AddPlate copies; PutPlate passes over it because it is not
    // active.
    Ref(view.m_names->Child("NameExample"))->SetActive(false);
    return view;
}

std::vector<PicturePtr> MapView::PlacePictures() {
    std::vector<PicturePtr> pictures;
    // Pictures of a place's own shape are not among these, only those for the levels and the
    // frames of the fire.
    for (size_t level = 0; level < std::size(LevelPictures); ++level) pictures.push_back(PictureOfLevel(level));
    if (const auto fire = LuaDataManager::ThingsMagic.Get(FireRow))
        for (PicturePtr& flame : AnimationComponent::PicturesOf(fire->Directory, fire->Wait))
            pictures.push_back(std::move(flame));
    return pictures;
}

Object& MapView::AddUpright(std::string name) {
    Object& object = Object::Create(std::move(name), Owner());
    object.Scale = Upright;
    return object;
}

FlagFloatControl& MapView::AddFlag(Object& parent, int number, Layer layer) {
    Object& object = Object::Create("Flag", parent);
    auto& flag = object.AddComponent<FlagFloatControl>();
    flag.SortingOrder = layer;
    if (const auto row = FlagRow(number))
        object.AddComponent<AnimationComponent>().Play(row->Directory, row->Wait, true);
    return flag;
}

void MapView::SetPicture(PicturePtr picture) {
    // Must come first: the next line moves the picture away.
    m_ground->Peaks = PeaksOf(picture, m_size);
    m_ground->Map = m_realms->Map = m_land->Map = std::move(picture);
}

void MapView::SetRoads(const std::vector<std::vector<Vec3>>& roads) {
    m_ground->Roads.Clear();
    for (const std::vector<Vec3>& road : roads) m_ground->Roads.Add(road);
    // The ground draws the roads, while the land gets them for itself; both must know the same
    // ones.
    m_land->SetRoads(roads);
}

Dashes& MapView::Ways() {
    return m_ground->Ways;
}

void MapView::SetPlaceCount(size_t count) {
    // The objects belong to the scene, so dropping the entries alone would leave them standing.
    // When the count grows, this loop does nothing.
    for (size_t i = count; i < m_places.size(); ++i) Remove(m_places[i]);
    m_places.resize(count);
    m_realms->Places.resize(count);
    m_land->SetPlaceCount(count);
}

void MapView::Remove(Shown& shown) {
    // Flag, light and snow hang from the picture's object, but the label hangs from m_names and
    // needs a call of its own.
    if (shown.picture) shown.picture->Owner().Destroy();
    if (shown.label) shown.label->Destroy();
}

void MapView::SetPlace(size_t index, const Place& place) {
    if (index >= m_places.size()) SetPlaceCount(index + 1);
    Shown& shown = m_places[index];
    if (shown.place == place) return;
    // These two can change without a rebuild. Once they are copied, any difference left in the
    // next comparison means that the picture, flag or name may be another.
    shown.place.position = place.position;
    shown.place.isFaint = place.isFaint;
    if (!shown.picture || shown.place != place) {
        Remove(shown);
        // Starts afresh: the references to flag, light and snow and the raised height of the old
        // picture go too.
        shown = {place};
        m_realms->Places[index] = {.isHidden = place.isHidden};
        // Takes the place off the land first, so that a hidden one, for which the method ends
        // here, leaves nothing there.
        m_land->SetPlace(index, {LandSurvey::Nowhere});
        if (place.isHidden) return;
        // Add builds the objects and answers with the owner's colour, which may come from the
        // flag's cloth and so is known only afterwards.
        m_realms->Places[index].owner = Add(shown);
        if (const auto flag = place.flag ? FlagRow(*place.flag) : nullptr) m_realms->Places[index].realm = flag->FLAGS;
    }
    m_realms->Places[index].position = place.position;
    m_land->SetPlace(index, {place.position, place.shape, place.level});
    const Color tint = place.isFaint ? Faint : Palette::White;
    shown.picture->Tint = tint;
    if (shown.flag) shown.flag->Tint = tint;
    if (shown.label) Ref(shown.label->Get<Box>())->Alpha = tint.a;
    Put(shown, NameScale());
}

Ref<Object> MapView::AddPlate() {
    const Ref<Object> plate = Template::Copy(*Ref(m_names->Child("NameExample")), m_names);
    plate->SetActive(true);
    return plate;
}

void MapView::PutPlate(Object& plate, Vec2 above) const {
    constexpr int Tries = 4;
    PutPlate(plate, above, NameScale());
    const Vec2 size = SizeOfPlate(plate);
    bool isFree = false;
    // Stepping away from one plate may cover another, so all are checked again until a round
    // passes without a move. After the fourth round the plate stays where it is, even if it still
    // covers something.
    for (int i = 0; i < Tries && !isFree; ++i) {
        isFree = true;
        for (const Shown& shown : m_places)
            if (shown.label && StepAside(plate, size, *shown.label)) isFree = false;
        for (const Object* other : m_names->Children()) { // whoever was there first stays
            if (other == &plate) break;
            if (other->Active() && StepAside(plate, size, *other)) isFree = false;
        }
    }
}

void MapView::PutPlate(Object& plate, Vec2 above, float scale) {
    // The negative y undoes the root's turn, as Upright does for pictures. At scale 1 a place at
    // (300, 200) has its plate at (300, 211), below it.
    plate.Scale = {scale, -scale, 1};
    plate.SetPosition({above.x, above.y + NameBelowUnits * scale});
}

bool MapView::IsOnPlate(const Object& plate, Vec2 point) {
    const Vec2 off = point - plate.Position().XY(), size = Ref(plate.Get<Box>())->Size() * plate.Scale.x;
    return std::abs(off.x) <= size.x / 2 && std::abs(off.y) <= size.y / 2;
}

void MapView::Put(Shown& shown, float nameScale) const {
    const Vec2 at = shown.place.position;
    if (shown.picture) {
        const float scale = 1 + RaisedScale * shown.raised;
        shown.picture->Owner().Scale = Upright * scale;
        // y counts downwards, so taking from it lifts the picture. z is minus the map's y: of two
        // places, the lower one on the map has the smaller z.
        shown.picture->Owner().SetPosition({at.x, at.y - RaisedUnits * shown.raised, -at.y});
    }
    if (!shown.label) return;
    // Begins from the place each time, so the shifts by UncoverFlags and KeepInSight do not add up
    // from step to step.
    PutPlate(*shown.label, at, nameScale);
    UncoverFlags(shown);
}

// Those of other places, if its name needs to step aside by no more than its height.
void MapView::UncoverFlags(const Shown& shown) const {
    const Vec2 size = SizeOfPlate(*shown.label), at = shown.label->Position().XY();
    for (const Shown& other : m_places) {
        if (!other.flag || &other == &shown) continue;
        // flagBox is kept relative to its place with y downwards, as the label's position is.
        const Vec2 off = at - other.place.position - other.flagBox.Middle();
        const float aside = (size.x + other.flagBox.width) / 2 - std::abs(off.x);
        // A plate 90 wide and 16 high beside a cloth 20 wide, with middles 45 apart, overlaps by
        // 10 and moves by 10; at 30 apart it would need 25 and stays. Only the first such flag is
        // cleared.
        if (std::abs(off.y) < (size.y + other.flagBox.height) / 2 && aside > 0 && aside < size.y)
            return shown.label->SetPosition({at.x + std::copysign(aside, off.x), at.y});
    }
}

void MapView::SetWars(const std::vector<std::pair<Color, Color>>& wars) {
    m_realms->Wars = wars;
}

void MapView::SetOwnLand(Color color) {
    m_realms->Own = color;
}

void MapView::SetSeason(Color color) {
    m_realms->Season = color;
}

void MapView::SetPointed(std::optional<size_t> index, const std::string& note) {
    if (index == m_pointed && note == m_note) return;
    // While m_pointed is still the old place, this gives it back its plain name.
    ShowNote("");
    m_pointed = index;
    m_note = note;
    ShowNote(note);
}

void MapView::ShowNote(const std::string& note) const {
    // m_pointed may outlast its place, as SetPlaceCount can shrink the list without touching it.
    if (!m_pointed || *m_pointed >= m_places.size() || !m_places[*m_pointed].label) return;
    const Shown& shown = m_places[*m_pointed];
    const std::string name = TitleOf(shown.place);
    if (!note.empty()) shown.label->SetParent(m_names); // again, before all others
    Ref(shown.label->Get<Text>())->SetText(note.empty() ? name : name + "　" + note);
}

void MapView::Raise(Shown& shown, bool isPointed) {
    const float step = Time::Delta(Clock::Real) / RaiseSeconds;
    shown.raised = std::clamp(shown.raised + (isPointed ? step : -step), 0.0f, 1.0f);
    // LateStep calls this as long as raised is above 0, so the step that brings a place down to 0
    // also ends up here and removes its light.
    if (shown.raised == 0 || !shown.picture) {
        if (shown.light) shown.light->Owner().Destroy();
        return;
    }
    if (!shown.light) {
        // The same picture once more, added as light on top. As a child of the picture it grows
        // and rises with it.
        shown.light = Object::Create("Light", shown.picture->Owner()).AddComponent<SpriteRenderer>();
        shown.light->Sprite = shown.picture->Sprite;
        shown.light->SortingOrder = PlaceLayer;
        shown.light->AddsLight = true;
    }
    shown.light->Tint = Glow.WithAlpha(Glow.a * shown.raised);
}

void MapView::SetOnFire(size_t index, float seconds) {
    const auto fire = LuaDataManager::ThingsMagic.Get(FireRow);
    if (!fire || index >= m_places.size() || !m_places[index].picture) return;
    BurnDown(*m_places[index].picture, *fire, seconds);
}

Color MapView::Add(Shown& shown) {
    const Place& place = shown.place;
    Object& object = AddUpright("City" + place.name);
    shown.picture = object.AddComponent<SpriteRenderer>();
    shown.picture->SortingOrder = PlaceLayer;
    shown.picture->Sprite = PictureOf(place);
    if (place.flag) {
        const Rect walls = shown.picture->Bounds();
        shown.flag = AddFlag(object, *place.flag, PlaceLayer);
        // Taken as shares of the picture's right and upper edges, so the flag moves with the size
        // of the place.
        const Vec3 foot{(walls.x + walls.width) * 0.6f, (walls.y + walls.height) * 0.55f, 0.1f};
        shown.flag->Owner().SetPosition(foot);
        const Rect cloth = shown.flag->Bounds();
        // Turned from the picture's upward y to the map's: with the foot at 10 and the cloth from
        // 2 to 10 above it, the box runs from -20 to -12, which is above the place.
        shown.flagBox = {foot.x + cloth.x, -foot.y - cloth.y - cloth.height, cloth.width, cloth.height};
    }
    // Clear stands for land without a colour of its own: the cloth then decides, and without a
    // flag it stays clear.
    const Color owner = shown.flag && place.land == Palette::Clear ? shown.flag->ClothColor() : place.land;
    AddLabel(shown, owner);
    return owner;
}

void MapView::AddLabel(Shown& shown, Color owner) {
    shown.label = AddPlate();
    shown.label->Name = shown.place.name;
    Ref(shown.label->Get<Text>())->SetText(TitleOf(shown.place));
    Utility::SetImageColor(shown.label->Child("Owner/Colour"), owner);
    Ref(shown.label->Child("Owner"))->SetActive(bool(shown.flag));
}

void MapView::LateStep() {
    const float scale = NameScale();
    LetSnow();
    for (size_t i = 0; i < m_places.size(); ++i) {
        // The place pointed at rises, and any other that is still raised sinks back.
        if (m_pointed == i || m_places[i].raised > 0) Raise(m_places[i], m_pointed == i);
        Put(m_places[i], scale);
        // After Put, which would otherwise set the label back to its place.
        if (m_pointed == i && m_places[i].label) KeepInSight(*m_places[i].label);
    }
}

void MapView::LetSnow() {
    const float goal = m_isSnowy, step = Time::Delta(Clock::Real) / SnowSeconds;
    // Full snow does not end here, so places built in winter still get theirs, and a change to
    // faint still reaches it. Before the first call m_snow is empty and equals no goal.
    if (m_snow == goal && goal == 0) return;
    // The first time the goal holds at once, so a map opened in winter is white already; later
    // changes take SnowSeconds for the whole way.
    m_snow = m_snow ? *m_snow + std::clamp(goal - *m_snow, -step, step) : goal;
    m_ground->Snow = *m_snow;
    for (Shown& shown : m_places) {
        if (!shown.picture || !shown.picture->Sprite) continue;
        if (!shown.snow) {
            // Kept by picture, so that places which look alike share one and the pixels are read
            // once for each.
            PicturePtr& snow = m_snowOn[shown.picture->Sprite];
            if (!snow) snow = SnowOn(*shown.picture->Sprite);
            shown.snow = Object::Create("Snow", shown.picture->Owner()).AddComponent<SpriteRenderer>();
            shown.snow->Sprite = snow;
            shown.snow->SortingOrder = PlaceLayer;
            // The snow has one unit for each pixel of the bitmap: for a picture 64 units wide with
            // 128 pixels across, it is scaled by 0.5.
            shown.snow->Owner().Scale = Vec3{1, 1, 1} * (shown.picture->Sprite->Size().x / snow->Size().x);
        }
        // Fades along with a faint place: half the snow on a tint of 0.75 gives 0.375.
        shown.snow->Tint = Palette::White.WithAlpha(*m_snow * shown.picture->Tint.a);
    }
}

void MapView::SetFlagsStill(bool isStill) {
    // Reaches the flags shown now; one that SetPlace builds later is a new object which this call
    // has not touched.
    for (const Shown& shown : m_places)
        if (shown.flag) shown.flag->IsStill = isStill;
}

bool MapView::Covers(const SpriteRenderer& sprite, Vec2 point, float leastUnits) const {
    // From the map's units through the scene into the sprite's own, so scale and turned axes are
    // accounted for.
    const Vec3 local = Placement::Of(sprite.Owner()).ToLocal(Placement::Of(Owner()).ToWorld({point.x, point.y}));
    const Rect box = sprite.Bounds();
    const Vec2 off = local.XY() - box.Middle();
    // Small pictures count as at least leastUnits wide and high: one 12 wide is hit up to 15 from
    // its middle when that is 30.
    return std::abs(off.x) <= std::max(box.width, leastUnits) / 2 &&
           std::abs(off.y) <= std::max(box.height, leastUnits) / 2;
}

std::optional<size_t> MapView::NameAt(Vec2 point) const {
    const auto isOnName = [&](const Shown& shown) { return shown.label && IsOnPlate(*shown.label, point); };
    const auto found = std::ranges::find_if(m_places, isOnName);
    return found == m_places.end() ? std::nullopt : std::optional<size_t>(found - m_places.begin());
}

std::optional<size_t> MapView::PlaceAt(Vec2 point) const {
    if (const auto named = NameAt(point)) return named; // names lie on top
    // On maps wider than LargeMapUnits the least target is 60 units instead of 30.
    const float leastUnits = m_size.x > LargeMapUnits ? 2 * LeastTapUnits : LeastTapUnits;
    const auto isOnPicture = [&](const Shown& shown) {
        return (shown.picture && Covers(*shown.picture, point, leastUnits)) ||
               (shown.flag && Covers(*shown.flag, point));
    };
    // Where widened boxes overlap, the place with the lower index is found.
    const auto found = std::ranges::find_if(m_places, isOnPicture);
    return found == m_places.end() ? std::nullopt : std::optional<size_t>(found - m_places.begin());
}

std::vector<Vec3> MapView::Places() const {
    std::vector<Vec3> places;
    for (const Shown& shown : m_places) {
        // Hidden places have no picture and are left out, so positions in this list are not
        // indices of places.
        if (!shown.picture) continue;
        const Vec2 middle = shown.picture->Bounds().Middle();
        places.push_back(Placement::Of(shown.picture->Owner()).ToWorld({middle.x, middle.y}));
    }
    return places;
}
