/*
 * Builds the battlefield that is seen, and shows on it what the fight reports. A flat camera draws
 * the three distant pictures, a second one in perspective the ground and the men. Make builds
 * distance and field, and Started then chooses the first eye and looks. Afterwards both WarCamera
 * and LateStep go through LookFrom, which turns a position into places for cameras and layers.
 * That position is the one the battle reckons with; m_leanZ and m_eyePlace shift what is shown
 * without altering it.
 */
#include "battle/field/WarSceneView.h"

#include "battle/WarControl.h"
#include "battle/field/FieldSounds.h"
#include "battle/field/Puffs.h"
#include "battle/field/RangedWeapon.h"
#include "battle/field/Remains.h"
#include "battle/field/RisingNumbers.h"
#include "battle/field/Spectators.h"
#include "battle/field/SpellLight.h"
#include "battle/field/Surroundings.h"
#include "battle/field/Walls.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "core/TimerManager.h"
#include "core/pack/Pack.h"
#include "engine/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/Ground.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/figure/FigureParts.h"
#include "engine/input/Input.h"
#include "engine/view/Views.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/Tweens.h"
#include "world/DataManager.h"

namespace {

constexpr int DistanceLayer = 30, FieldLayer = 29;
// From the point that it looks at. The other two are nearer and lower, so that the last rows still fit below.
constexpr Vec3 Eye{0, 238, -655}, EyeOnFew{0, 185, -545}, EyeOnDuel{0, 160, -400};
constexpr float Pitch = 20, FieldOfView = 38, GroundEndZ = 200;
constexpr float DepthStretch = 1.42f; // rows are shown farther apart than they are, or they would hide each other
constexpr float DistanceFootY = -128, FlatHalfHeight = 240;
constexpr float SightUnits = 650; // along the field
constexpr float ForefrontX = 1350, ForefrontFarZ = -300, ForefrontNearZ = -540;
constexpr int MistOrder = -50'000; // over the ground, under the men
constexpr float MistZ = 195;

struct Scenery {
    const char *name, *ambience;
    bool isDusty;

    std::string Folder() const { return std::string("Shape/WarScene/") + name + '/'; }
};

const Scenery& SceneryOf(int terrain) {
    static constexpr Scenery All[] = {
        {"Grass", "BG04A", true}, {"Boat", "BG03A", false}, {"Desert", "BG09A", true}, {"Tree", "BG07A", true}};
    // Three terrains in a row share a scenery: 7 / 3 is 2, the desert. Any number outside 0 to 11
    // falls back to grass.
    return All[terrain >= 0 && terrain < 12 ? terrain / 3 : 0];
}

SpriteRenderer& AddSprite(const char* name, Object& parent, PicturePtr picture, Color tint) {
    auto& sprite = Object::Create(name, parent).AddComponent<SpriteRenderer>();
    sprite.Sprite = std::move(picture);
    sprite.Tint = tint;
    return sprite;
}

// The special picture takes the place of the usual one, if there is one, but ours never that of a MOD's own.
std::string SpecialOr(const std::string& special, const std::string& usual) {
    // A special picture of the game's own gives way only where the usual one comes from a MOD; a
    // MOD's special picture is taken in any case.
    const bool fits = Picture::Find(special) && (Pack::IsGamesOwn(usual) || !Pack::IsGamesOwn(special));
    return fits ? special : usual;
}

std::string ForegroundOf(const std::string& folder, const Surroundings& around) {
    // The folder is cut off again, since PictureOf adds it and may put the winter folder in
    // between.
    return SpecialOr(folder + around.site, folder + "Foreground").substr(folder.size());
}

// Under snow, where the scenery has such a picture.
std::string InSeason(const std::string& folder, const std::string& name, const Surroundings& around) {
    return around.isSnowy ? SpecialOr(folder + "Winter/" + name, folder + name) : folder + name;
}

PicturePtr PictureOf(const std::string& folder, const std::string& name, const Surroundings& around) {
    return Picture::Get(InSeason(folder, name, around));
}

Camera& AddCamera(Object& parent, int order) {
    auto& camera = Object::Create("Camera", parent).AddComponent<Camera>();
    camera.Order = order;
    // One bit for the parent's layer, so the camera of the distance does not draw the field, nor
    // the other way round.
    camera.Layers = 1u << parent.Layer;
    return camera;
}

// Of a ground that ends so far away; from the middle of a flat view, upwards.
float HorizonY(Vec3 eye, float end) {
    // The pitch less the angle down to the ground's end tells how far above the middle of the view
    // that end lies. For the usual eye and an end at 200 the angle is about 15.6 degrees, which
    // leaves 4.4 and gives about 54 of the 240 units.
    const float degrees = Pitch - std::atan2(eye.y, end - eye.z) / Radians(1);
    return FlatHalfHeight * std::tan(Radians(degrees)) / std::tan(Radians(FieldOfView / 2));
}

// Of the ground, in the middle of the usual view.
float LowestSeenZ(Vec3 eye) {
    // Follows the lowest ray of the view, 20 + 19 degrees down, to the ground. The usual eye meets
    // it at about -361, the one on a duel at about -202.
    return eye.z + eye.y / std::tan(Radians(Pitch + FieldOfView / 2));
}

bool IsFieldHeld() {
    return Input::Of(MouseButton::Left).held && !Views::HasPointer();
}

Vec3 Around(Vec3 place, float height) {
    return place + Vec3{Random::Looks().Between(-8, 8), height + Random::Looks().Between(-6, 6), 0};
}

} // namespace

void WarSceneView::Prefetch(const WarHandover& war) {
    // Names the pictures by the same helpers as the building of the scene does, or others would be
    // fetched than are shown.
    const std::string folder = SceneryOf(war.Terrain).Folder();
    const Surroundings around = Surroundings::Of(war);
    PictureOf(folder, "Floor", around)->Prefetch({{1, 0.5f}, {0.5f, 0.25f}}); // its farther rows
    for (const std::string& part : {std::string("Background"), std::string("Midground"), ForegroundOf(folder, around)})
        PictureOf(folder, part, around)->Prefetch();
    FigureParts::Prefetch();
}

WarSceneView& WarSceneView::Make(const WarHandover& war) {
    const Scenery& scenery = SceneryOf(war.Terrain);
    const Surroundings around = Surroundings::Of(war);
    auto& scene = Object::Create(std::string("WarScene_") + scenery.name).AddComponent<WarSceneView>();
    scene.m_isDusty = scenery.isDusty;
    scene.AddDistance(scenery.Folder(), around);
    scene.AddField(scenery.Folder(), scenery.ambience, around);
    // Possible only now, because AddField has made this object.
    scene.m_cameraFloor->SetPosition({0, 0, CameraRestZ});
    if (const Ref<Camera> own = InputManager::Instance().SceneCamera(); own && own->Owner().Active()) {
        // Remembered only if it was active, so that Destroyed does not switch on a camera that was
        // already off.
        scene.m_restingCamera = own->Owner();
        own->Owner().SetActive(false);
    }
    return scene;
}

void WarSceneView::Started() {
    // The eye starts where it is wanted instead of drifting there, and must be set before LookFrom
    // reads it. The forefront is moved by as much as the lower end of the view differs from the
    // usual: for a duel about 159 units towards the men.
    m_eyePlace = WantedEye();
    m_forefront->SetPosition({0, 0, LowestSeenZ(m_eyePlace) - LowestSeenZ(Eye)});
    LookFrom(m_cameraFloor->Position(), &Object::SetPosition);
}

void WarSceneView::Destroyed() {
    if (m_restingCamera) m_restingCamera->SetActive(true);
}

void WarSceneView::AddDistance(const std::string& folder, const Surroundings& around) {
    Object& distance = Object::Create("Distance", Owner());
    distance.Layer = DistanceLayer;
    m_cameraBackgroud = Object::Create("CameraBackground", distance);
    m_farSight = AddCamera(*m_cameraBackgroud, 1);
    const auto layer = [&](const std::string& part, Color tint) -> Object& {
        return AddSprite(part.c_str(), distance, PictureOf(folder, part, around), tint).Owner();
    };
    m_background = layer("Background", around.sky);
    // In mist the middle picture lets more than half of the farthest one through.
    m_midground = layer("Midground", around.sky.WithAlpha(around.isMisty ? 0.4f : 1));
    const std::string foreground = ForegroundOf(folder, around);
    m_foreground = layer(foreground, around.land);
    if (foreground != "Foreground") DressWalls(*m_foreground, folder, around); // that one has no walls
}

void WarSceneView::AddField(const std::string& folder, const char* ambience, const Surroundings& around) {
    Object& field = Object::Create("Field", Owner());
    field.Layer = FieldLayer;
    auto& ground = field.AddComponent<Ground>();
    ground.Tile = PictureOf(folder, "Floor", around);
    ground.FarEdge = GroundEndZ;
    ground.FarTint = around.land;
    ground.NearTint = around.nearGround * around.land;

    m_cameraFloor = Object::Create("CameraFloor", field);
    Camera& camera = AddCamera(*m_cameraFloor, 2);
    camera.Orthographic = false;
    camera.FieldOfView = FieldOfView;
    camera.Owner().Rotation.x = Pitch;
    m_eye = camera.Owner();

    if (around.isMisty || around.isSnowy) {
        auto& mist = AddSprite("Mist", field, Picture::Find("Shape/WarScene/Mist"), around.sky);
        mist.SortingOrder = MistOrder;
        mist.Owner().SetPosition({0, 0, MistZ});
        // As wide as the field is seen. Over snow it is low, and only hides where that ends.
        mist.Owner().Scale = {13, around.isMisty ? 2.6f : 0.7f, 1};
    }

    m_manRoot = Object::Create("ManRoot", field);
    m_manRoot->Scale.z = DepthStretch;
    // Puts the far end of the stretched rows at the end of the ground: a man's z of MAN_POS_MAX_Z
    // + 10 would land exactly at GroundEndZ, so the last row, at MAN_POS_MAX_Z, lies 14.2 units
    // before it.
    m_manRoot->SetPosition({0, 0, GroundEndZ - DepthStretch * (MAN_POS_MAX_Z + 10)});
    Arrows = Object::Create("Arrows", m_manRoot).AddComponent<RangedWeaponCreator>();
    Sounds = field.AddComponent<FieldSounds>(ambience, camera.Owner());
    // Asks which floor was really found and not which month it is: a snowy month without a winter
    // floor keeps its brown dust.
    const bool isUnderSnow = InSeason(folder, "Floor", around) != folder + "Floor";
    m_dust = m_manRoot->AddComponent<Puffs>(isUnderSnow ? "snow-dust" : "dust", 8, 0.6f);
    m_dustTint = isUnderSnow ? Color::Hex(0xFFFFFF, 0.6f) : Color::Hex(0xFFF0CC, 0.4f);
    m_dust->SortingOrder = ShadowOrder + 1;
    m_sparks = m_manRoot->AddComponent<Puffs>("flash", 6, 0.12f);
    m_sparks->SortingOrder = 1;
    m_wounds = m_manRoot->AddComponent<RisingNumbers>();
    m_remains = m_manRoot->AddComponent<Remains>(WarControl::Instance().Liveries);
    AddForefront(field, folder, around, ground.NearTint);
    Light = field.AddComponent<SpellLight>(ground, m_manRoot, around.isSnowy);
}

// Grass and stones, where the field has such pictures: Near1 most often, the last one only once. Most lie before the
// men.
void WarSceneView::AddForefront(Object& field, const std::string& folder, const Surroundings& around, Color tint) {
    std::vector<PicturePtr> things;
    // Stops at the first number that is missing, so Near4 is not found without Near3.
    while (const PicturePtr thing = Picture::Find(InSeason(folder, "Near" + std::to_string(things.size() + 1), around)))
        things.push_back(thing);
    // Made before the return below, since Started moves it even if nothing lies in it.
    m_forefront = Object::Create("Forefront", field);
    if (things.size() < 2) return;

    Random& places = Random::Looks();
    const auto put = [&](Object& parent, const PicturePtr& thing, Vec3 place, float scale) {
        Object& object = AddSprite("Near", parent, thing, tint).Owner();
        object.SetPosition(place);
        object.Scale = {places.Range(0, 2) ? scale : -scale, scale, 1};
    };
    const auto putInFront = [&](const PicturePtr& thing, float x) {
        const float nearer = places.Between(0, 1); // most lie where the usual view ends
        // Squaring draws them to the far end: a draw of 0.5 becomes 0.25 and gives -360, so half
        // of them lie between there and -300.
        const Vec3 place{x, 0, Lerp(ForefrontFarZ, ForefrontNearZ, nearer * nearer)};
        put(*m_forefront, thing, place, places.Between(0.6f, 0.9f));
    };
    putInFront(things.back(), places.Between(-350, 350));
    const int others = int(things.size()) - 1;
    for (float x = -ForefrontX; x < ForefrontX; x += places.Between(25, 65))
        putInFront(things[std::min(places.Range(0, others), places.Range(0, others))], x);

    // Small plants all over the field, unless it is full of men.
    constexpr int Most = 150;
    const WarControl& war = WarControl::Instance();
    const int men = std::max(General(war.m_generalNameLeft).Men(), General(war.m_generalNameRight).Men());
    // The larger army counts. At half of ManyMen 75 plants remain, and from ManyMen on the loop
    // does not run.
    for (int left = Most * (ManyMen - men) / ManyMen; left > 0; --left) {
        // The root, unlike the square above, draws them towards the viewer: 0.25 becomes 0.5 and
        // gives a z of -50.
        const float nearer = std::sqrt(places.Between(0, 1));
        const Vec3 place{places.Between(-ForefrontX, ForefrontX), 0, Lerp(GroundEndZ, ForefrontFarZ, nearer)};
        put(field, things[places.Range(0, 2)], place, places.Between(0.3f, 0.5f));
    }
}

// The farther a layer, the less it moves. Wherever the eye is, the distance stands where the ground ends.
void WarSceneView::LookFrom(Vec3 position, void (Object::*put)(Vec3)) {
    // Must be asked before the floor moves, since it depends on the floor's z. If a magic makes
    // the camera leap from z 0 to 80, the wanted lean goes from -30 to -110; adding the -80 leaves
    // the shown place where it was.
    const float wantedLeanZ = WantedLeanZ();
    (*m_cameraFloor.*put)(position);
    m_leanZ += WantedLeanZ() - wantedLeanZ; // or each leap of a magic would jolt the view
    const Vec3 lean{0, 0, m_leanZ}, usual = Eye + lean, eye = m_eyePlace + lean;
    (*m_eye.*put)(eye);
    (*m_cameraBackgroud.*put)({0, (position.z + m_leanZ) / CAMERA_POS_MAX_Z * 50 - 150, 0});
    // The flat pictures must grow as much as the end of the ground does when the eye comes nearer.
    // From position 0 the eye on a duel has 600 units to that end instead of 855, so they grow
    // 1.425 times and the half height falls from 240 to about 168.
    const float end = GroundEndZ - position.z, nearness = (end - usual.z) / (end - eye.z);
    const float halfHeight = FlatHalfHeight / nearness;
    if (put == &Object::MoveTo)
        m_farSight->ZoomTo(halfHeight);
    else
        m_farSight->HalfHeight = halfHeight;
    (m_farSight->Owner().*put)({0, HorizonY(usual, end) - HorizonY(eye, end) / nearness, 0});
    // At x 500 the three layers move by 50, 100 and 150 units against the camera.
    const float share = position.x / CAMERA_POS_MAX_X;
    (*m_background.*put)({-100 * share, DistanceFootY, 0});
    (*m_midground.*put)({-200 * share, DistanceFootY, 0});
    (*m_foreground.*put)({-300 * share, DistanceFootY, 0});
}

// Magics wait for the camera, so where it is counts. What is shown may differ: the men stay in the middle of the view
// while a magic looks over them, and few are seen from nearer than many, the more so while nobody stands in front.
void WarSceneView::LateStep() {
    constexpr float FartherUnitsASecond = 120, NearerUnitsASecond = 50; // or it would sway with each man who runs
    const float leanUnitsASecond = IsFieldHeld() ? 900 : 150; // it follows his hand, but leaves a magic gently
    const float seconds = Time::Delta(Clock::Real), way = leanUnitsASecond * seconds;
    // At most one step of the way: with 150 units a second and a sixtieth of a second that is 2.5
    // units.
    const float lean = m_leanZ + std::clamp(WantedLeanZ() - m_leanZ, -way, way);
    const Vec3 wanted = WantedEye();
    // A smaller z lies farther back, so this tells drawing away from coming closer.
    const float eyeSpeed = wanted.z < m_eyePlace.z ? FartherUnitsASecond : NearerUnitsASecond;
    const Vec3 eye = Utility::MoveTowards(m_eyePlace, wanted, eyeSpeed * seconds);
    if (lean == m_leanZ && eye == m_eyePlace) return;
    m_leanZ = lean;
    m_eyePlace = eye;
    LookFrom(m_cameraFloor->Position(), &Object::MoveTo);
}

// Until the camera has come back by itself, or the player takes hold of the field.
float WarSceneView::WantedLeanZ() const {
    const float z = m_cameraFloor->Position().z;
    if (WarControl::Instance().Phase() == WarPhase::Magic) return CameraRestZ - z;
    // Once the lean has gone it stays 0 until the next magic. Before that the view is held within
    // the range of rest and fight: with the camera at z 100 it is wanted at 25, a lean of -75, and
    // a camera inside the range needs none.
    return m_leanZ == 0 || IsFieldHeld() ? 0 : std::clamp(z, CameraRestZ, CameraFightZ) - z;
}

Vec3 WarSceneView::WantedEye() const {
    constexpr int Few = 60, Many = 100; // men of a side
    const WarControl& war = WarControl::Instance();
    // At the end the winner's army decides: a general left without soldiers is seen from as near
    // as in a duel.
    if (war.Phase() == WarPhase::End) return war.SoldiersOf(Other(war.Loser())).empty() ? EyeOnDuel : EyeOnFew;
    const size_t men = std::max(war.leftSoliders.size(), war.rightSoliders.size());
    // Both sides must be without soldiers, as the larger one is counted.
    if (men == 0 && war.Phase() != WarPhase::Magic && !war.IsDecided()) return EyeOnDuel;
    // With 80 men on the larger side the eye is halfway between the near place and the usual one;
    // up to 60 it is wholly near, from 100 on wholly usual.
    return Lerp(Lerp(EyeOnFew, EyeOnDuel, RoomInFront()), Eye,
                std::clamp((float(men) - Few) / (Many - Few), 0.0f, 1.0f));
}

// Bare ground before the men in sight: from 0 for none to 1 for half the field's depth.
float WarSceneView::RoomInFront() const {
    constexpr float NoRoomZ = -0.6f * MAN_POS_MAX_Z, MuchRoomZ = -0.2f * MAN_POS_MAX_Z;
    const WarControl& war = WarControl::Instance();
    // Starts at the middle row, so men behind it change nothing, and with nobody in sight the
    // result is 1. A foremost man at -0.4 of the depth gives 0.5.
    float nearest = 0;
    for (const auto* men : {&war.leftSoliders, &war.rightSoliders})
        for (const auto& man : *men)
            if (IsInSight(man->Position())) nearest = std::min(nearest, man->Position().z);
    return std::clamp((nearest - NoRoomZ) / (MuchRoomZ - NoRoomZ), 0.0f, 1.0f);
}

float WarSceneView::SeenX() const {
    return m_cameraFloor->Position().x;
}

float WarSceneView::SeenShare() const {
    // The eye's distance stands for the width in sight. On a duel it is about 431 against 697, a
    // share of 0.62, so FocusX reckons with some 433 units instead of 700.
    return m_eyePlace.Length() / Eye.Length();
}

bool WarSceneView::IsInSight(Vec3 place) const {
    return std::abs(place.x - SeenX()) < SightUnits;
}

void WarSceneView::ShowHit(Vec3 place, bool isGeneral) {
    if (!IsInSight(place)) return;
    m_sparks->Add(Around(place, isGeneral ? 56 : 26), isGeneral ? 0.5f : 0.18f, Color::Hex(0xFFF2DC, 0.85f));
    Sounds->Blow("HIT01", place);
    // One soldier's hit in three brings a cry, in one of two voices; a general's brings none.
    if (!isGeneral && Random::Looks().Range(0, 3) == 0)
        Sounds->PlayAt(Random::Looks().Range(0, 2) ? "CRY01" : "CRY02", place);
}

void WarSceneView::ShowWound(Vec3 place, int loss, bool isHeavy) {
    constexpr float HoldSeconds = 0.06f, HeadHeight = 74;
    m_wounds->Add(place + Vec3{0, HeadHeight, 0}, loss);
    if (!isHeavy) return;
    // Measured on the real clock, as IsHeld does, so both must keep to the same one.
    m_heldUntil = Time::Now(Clock::Real) + HoldSeconds;
    Sounds->PlayAt("HIT03", place);
    LetSpectatorsCheer();
}

void WarSceneView::ShowToll(Vec3 place, Side victims, int men) {
    constexpr float HeadHeight = 50;
    m_wounds->AddToll(place + Vec3{0, HeadHeight, 0}, victims, men);
}

void WarSceneView::MarkAim(std::optional<Vec3> place) {
    constexpr float Width = 200;
    // The ring is made at the first call and hidden, even if there is no place to mark yet, so the
    // lines below can rely on it.
    if (!m_aim) {
        auto& ring = Object::Create("Aim", *m_manRoot).AddComponent<SpriteRenderer>();
        ring.Sprite = Picture::Get("Army/RingLeft")->Dyed(Palette::Cinnabar);
        ring.SortingOrder = ShadowOrder;
        m_aim = ring.Owner();
        m_aim->Rotation.x = -90;
        // Laid flat by the turn above, the ring's height runs along the field's depth, where 0.45
        // narrows it. A picture 50 units wide would be enlarged four times.
        m_aim->Scale = Vec3{1, 0.45f, 1} * (Width / ring.Bounds().width);
        m_aim->SetActive(false);
    }
    // A hidden ring is put down at once, or it would slide in from where it was last seen. This
    // has to look at Active before the next line changes it.
    if (place) m_aim->Active() ? m_aim->MoveTo(*place) : m_aim->SetPosition(*place);
    m_aim->SetActive(place.has_value());
}

void WarSceneView::GatherSpectators(PerSide<std::string> kinds) {
    m_spectators = m_manRoot->AddComponent<Spectators>(std::move(kinds));
}

void WarSceneView::LetSpectatorsCheer() {
    // There may be no spectators, as they come only with GatherSpectators; then this does nothing.
    if (m_spectators) m_spectators->Cheer();
}

bool WarSceneView::IsHeld() const {
    return Time::Now(Clock::Real) < m_heldUntil;
}

void WarSceneView::ClearBehind(Vec3 place) {
    if (m_spectators) m_spectators->ClearDrumsBehind(place.x);
}

void WarSceneView::ShowFallen(Vec3 place, Side side) {
    m_remains->Add(place, side);
}

void WarSceneView::ShowFled(Vec3 place, Side side) {
    m_remains->AddBanner(place, side);
}

void WarSceneView::ShowParry(Vec3 place) {
    if (!IsInSight(place)) return;
    m_sparks->Add(Around(place, 32), 0.16f, Palette::White);
    Sounds->Blow("DEFENSE", place);
}

void WarSceneView::ShowTread(Vec3 place, bool isMounted) {
    if (!IsInSight(place)) return;
    // Where the ground raises no dust, as on boats, the steps are still heard.
    if (m_isDusty) m_dust->Add(place, isMounted ? 0.45f : 0.25f, m_dustTint);
    Sounds->PlayAt(isMounted ? "HOOVES01" : "MARCH01", place);
}

void WarSceneView::ShowSeckill(Vec3 place) {
    m_wounds->AddKill(place + Vec3{0, 110, 0});
    AddCircle(place);
    // The second circle follows the first by 0.2 s, so that two rings spread one behind the other.
    TimerManager::Instance().WaitForSeconds(0.2f, {this, [this, place] { AddCircle(place); }});
}

void WarSceneView::AddCircle(Vec3 place) {
    const auto row = LuaDataManager::ThingsMagic.Get("18002");
    if (!row) return;
    const Ref<Object> circle = Utility::AddAnimationObject(m_manRoot, row->Directory, row->Wait, true).Owner();
    circle->SetPosition(place + Vec3{0, 45, 0});
    Utility::DoTweenScale(circle, 0.5f, Clock::Game, {0.4f, 0.4f, 0.4f}, {1.2f, 1.2f, 1.2f});
    // The fade outlasts the growth by 0.3 s, and the circle is destroyed only at its end; each one
    // thus clears itself away.
    Utility::SetSpriteFadeOut(circle, 0.8f, {circle, [circle] { circle->Destroy(); }});
}
