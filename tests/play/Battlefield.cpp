#include "tests/play/Battlefield.h"

#include "engine/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Ground.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/figure/BodyRenderer.h"

#include <algorithm>

namespace {

constexpr int DistanceLayer = 30, FieldLayer = 29;
constexpr float SceneUnitsPerCanvasUnit = 1 / 2.25f; // in the middle of the view
constexpr int MenInAColumn = 20;
constexpr float ColumnStep = 21, RankStep = 19, MarchUnits = 70;

struct Troop {
    const char *figure, *wear, *fight;
    float shadowWidth;
};
constexpr Troop Spears{"infantry", "spear", "attack", 20}, Swords{"infantry", "sword", "attack", 20};
constexpr Troop Crossbows{"infantry", "crossbow", "attack", 20}, Lancers{"rider", "lancer,horse.bay", "attack", 48};
constexpr Troop General{"general", "general,horse.black,weapon.ji", "attack-front", 68};
constexpr const Troop* FrontToBack[] = {&Spears, &Swords, &Swords, &Crossbows, &Lancers};

// A quarter of the lap each: forward, fighting, back, waiting.
class Drill : public Component {
public:
    Drill(const Troop& troop, BodyRenderer& body, float side, float lead)
        : m_troop(troop), m_body(body), m_side(side), m_lead(lead) {}

protected:
    void Created() override { m_home = Owner().Position(); }

    void Step() override {
        const float quarters =
            std::fmod(float(Time::Now(Clock::Game)) + m_lead, BattlefieldLapSeconds) * 4 / BattlefieldLapSeconds;
        const float advance = std::clamp(std::min(quarters, 3 - quarters), 0.0f, 1.0f);
        Owner().MoveTo(m_home - Vec3{m_side * advance * MarchUnits, 0, 0});
        Owner().Scale.x = int(quarters) == 2 ? m_side : -m_side;
        const char* clips[] = {"run", m_troop.fight, "run", "idle"};
        if (const char* clip = clips[int(quarters) % 4]; m_body->Clip() != clip || m_body->IsFinished())
            m_body->Play(clip);
    }

private:
    const Troop& m_troop;
    Ref<BodyRenderer> m_body;
    float m_side, m_lead;
    Vec3 m_home;
};

SpriteRenderer& AddSprite(Object& parent, const std::string& picture) {
    auto& sprite = Object::Create(picture, parent).AddComponent<SpriteRenderer>();
    sprite.Sprite = Picture::Get(picture);
    return sprite;
}

void AddCamera(Object& parent, Vec3 position, bool isForDistance) {
    auto& camera = Object::Create("Camera", parent).AddComponent<Camera>();
    camera.Owner().SetPosition(position);
    camera.Owner().Rotation.x = isForDistance ? 0 : 20;
    camera.Orthographic = isForDistance;
    camera.Order = isForDistance ? 1 : 2;
    camera.Layers = 1u << parent.Layer;
}

void AddDistance(Object& root, const std::string& folder) {
    Object& distance = Object::Create("Distance", root);
    distance.Layer = DistanceLayer;
    AddCamera(distance, {0, -158, 0}, true);
    for (const char* layer : {"Background", "Midground", "Foreground"})
        AddSprite(distance, folder + layer).Owner().SetPosition({0, -128, 0});
}

void AddMan(Object& field, const Troop& troop, float side, Vec3 place, float lead) {
    Object& man = Object::Create("Man", field);
    man.SetPosition({place.x * side, 0, place.z});

    SpriteRenderer& shadow = AddSprite(man, "Shape/Shadow");
    shadow.SortingOrder = -1;
    shadow.Tint = Color::Hex(0x2A1E14, 0.4f);
    shadow.Owner().Rotation.x = -90;
    shadow.Owner().Scale = Vec3{1, 0.75f, 1} * (troop.shadowWidth / shadow.Bounds().width);

    const std::string wear = troop.wear + std::string(side < 0 ? ",red" : ",blue");
    auto& body = Object::Create("Body", man).AddComponent<BodyRenderer>(troop.figure, wear);
    body.Owner().Scale = Vec3{1, 1, 1} * SceneUnitsPerCanvasUnit;
    body.SharesPoses = &troop != &General;
    man.AddComponent<Drill>(troop, body, side, lead);
}

void AddArmy(Object& field, float side, int men) {
    const int columns = (men + MenInAColumn - 1) / MenInAColumn;
    for (int i = 0; i < men; ++i) {
        const int column = i / MenInAColumn, rank = i % MenInAColumn;
        const Vec3 place{MarchUnits + 16 + ColumnStep * (column + rank % 2 * 0.5f), 0, 190 - RankStep * rank};
        AddMan(field, *FrontToBack[column * std::size(FrontToBack) / columns], side, place, i * 37 % 100 / 200.0f);
    }
    AddMan(field, General, side, {MarchUnits + 48, 0, -225}, 0);
}

} // namespace

Object& ShowBattlefield(const std::string& name, int menASide) {
    const std::string folder = "Shape/WarScene/" + name + '/';
    Object& root = Object::Create("Battlefield");
    AddDistance(root, folder);

    Object& field = Object::Create("Field", root);
    field.Layer = FieldLayer;
    AddCamera(field, {0, 238, -685}, false);
    auto& ground = field.AddComponent<Ground>();
    ground.Tile = Picture::Get(folder + "Floor");
    ground.NearTint = Color::Hex(0xD8C79A);
    for (float side : {-1, 1}) AddArmy(field, side, menASide);
    return root;
}
