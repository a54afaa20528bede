#include "campaign/map/ArmyMarker.h"

#include "campaign/map/Decorations.h"
#include "campaign/map/MapView.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "world/DataManager.h"

namespace {

constexpr Vec3 FlagPlace{-10, 36, 0.1f}; // for a rider who faces right
constexpr int FirstRightFacing = 3;

Vec3 PlaceOf(const ArmyInfo& army) {
    return {army.Position.x, army.Position.y, -army.Position.y};
}

SpriteRenderer& AddSprite(Object& parent, const char* name, float z) {
    auto& sprite = Object::Create(name, parent).AddComponent<SpriteRenderer>();
    sprite.SortingOrder = MapView::ArmyLayer;
    sprite.Owner().SetPosition({0, 0, z});
    return sprite;
}

} // namespace

ArmyMarker& ArmyMarker::Build(MapView& map, ArmyPtr army) {
    Object& object = map.AddUpright(army->Major);
    object.SetPosition(PlaceOf(*army));
    auto& marker = object.AddComponent<ArmyMarker>();
    marker.m_army = std::move(army);
    marker.m_base = AddSprite(object, "Base", 0.2f);
    marker.m_base->Sprite = Picture::Get("map/army-base");
    marker.m_rider = AddSprite(object, "Rider", 0);
    marker.m_animation = marker.m_rider->Owner().AddComponent<AnimationComponent>();
    return marker;
}

Ref<AnimationComponent> ArmyMarker::FlagAnimation() const {
    return m_flag ? m_flag->Owner().Get<AnimationComponent>() : nullptr;
}

void ArmyMarker::Follow(bool isPaused) {
    if (!m_rider || !m_base || !m_animation) return; // a script has taken it apart
    Owner().MoveTo(PlaceOf(*m_army));
    if (m_shownKing != m_army->King) ShowKing();
    if (m_shownState != m_army->State) ShowState();
    isPaused ? m_animation->Pause() : m_animation->Resume();

    const float facing = m_army->Direction >= FirstRightFacing ? 1 : -1; // the pictures face left
    m_rider->Owner().Scale.x = -facing;
    if (!m_flag) return;
    m_flag->IsStill = isPaused;
    m_flag->Owner().SetPosition({FlagPlace.x * facing, FlagPlace.y, FlagPlace.z});
}

void ArmyMarker::ShowKing() {
    m_shownKing = m_army->King;
    if (m_flag) m_flag->Owner().Destroy();
    const KingPtr king = DataManager::Instance().GetKingInfo(m_shownKing);
    if (!king) return;
    m_flag = MapView::AddFlag(Owner(), king->FlagNum, MapView::ArmyLayer);
    m_base->Tint = m_flag->ClothColor();
}

void ArmyMarker::ShowState() {
    m_shownState = m_army->State;
    const auto figure = LuaDataManager::ThingsTroop.Get(FigureRow);
    if (!figure) return;
    const std::string* const strings[] = {&figure->Wait, &figure->Walk, &figure->Win, &figure->Lose};
    m_animation->Play(figure->Directory, *strings[std::clamp(m_shownState, 0, 3)], true);
}

bool ArmyMarker::Covers(const MapView& map, Vec2 point) const {
    for (const Ref<SpriteRenderer>& part : {m_base, m_rider, Ref<SpriteRenderer>(m_flag)})
        if (part && map.Covers(*part, point)) return true;
    return false;
}
