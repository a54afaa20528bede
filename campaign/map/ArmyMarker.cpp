/*
 * Keeps the picture of an army on the map in line with its record. Build sets up the disc and the
 * rider; Follow then moves the whole and compares the king, state and commander last shown with
 * the record's, so that flag, animation and figure are made anew only on a change. ShowName treats
 * the plate in the same way, by comparing what it was last written about. A script may remove the
 * sprites, so the methods test their references before use.
 */
#include "campaign/map/ArmyMarker.h"

#include "battle/men/Looks.h"
#include "campaign/map/Dashes.h"
#include "campaign/map/Decorations.h"
#include "campaign/map/MapView.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "core/pack/Pack.h"
#include "engine/figure/BodyRenderer.h"
#include "engine/view/Text.h"
#include "world/DataManager.h"

namespace {

constexpr Vec3 ChariotsFlag{-13, 38, 0.1f}, RidersFlag{-11, 27, 0.1f}; // for who faces right
constexpr int FirstRightFacing = 3;
constexpr float FigureScale = 0.25f, SignHeight = 62;
constexpr float BesideRoad = 4; // so that two that march towards each other show both their ways

Vec3 PlaceOf(const ArmyInfo& army) {
    // Depth follows the place on the map: an army at y 120 gets z -120.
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
    // The army is moved away here, so whatever is read from it has to come before. The shown state
    // still is -1, which makes the first Follow show any state from 0 up.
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
    // A new commander needs ShowState too, because it ends in ShowCommander, which builds his
    // figure.
    if (m_shownState != m_army->State || m_shownMajor != m_army->Major) ShowState();
    // Set after the rebuilding above, so that a figure made during a pause stands still at once.
    isPaused ? m_animation->Pause() : m_animation->Resume();
    if (m_commander) m_commander->Speed = isPaused ? 0 : 1;

    const float facing = m_army->Direction >= FirstRightFacing ? 1 : -1;
    // Facing right gives -1 and so mirrors the picture; the commander's figure below takes the
    // sign as it is.
    m_rider->Owner().Scale.x = -facing; // the pictures face left
    if (m_commander) m_commander->Owner().Scale = {facing * FigureScale, FigureScale, 1};
    if (!m_flag) return;
    m_flag->IsStill = isPaused;
    const Vec3 place = m_isOnHorse ? RidersFlag : ChariotsFlag;
    // The sign keeps the flag behind the back: a rider's is at x -11 when he faces right and at 11
    // when he faces left.
    m_flag->Owner().SetPosition({place.x * facing, place.y, place.z});
}

void ArmyMarker::ShowKing() {
    // Noted before the search, so that a king who is not found is not looked up again at each
    // Follow. The disc then keeps its former tint.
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
    // A state outside 0 to 3 takes the nearest clip, so 5 plays Lose. ShowCommander follows
    // because it judges by the picture that the rider bears.
    m_animation->Play(figure->Directory, *strings[std::clamp(m_shownState, 0, 3)], true);
    ShowCommander();
}

void ArmyMarker::ShowCommander() {
    m_shownMajor = m_army->Major;
    if (m_commander) m_commander->Owner().Destroy();
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(m_shownMajor);
    const bool isOurPicture = m_rider->Sprite && Pack::IsGamesOwn(m_rider->Sprite->Name());
    // The rider stays when the general is unknown, when there is no sprite yet or when the picture
    // is not the game's own; otherwise the figure below replaces it.
    m_rider->Enabled = !general || !isOurPicture;
    // Reset before the return, so that an army shown by its rider has its flag at the chariots'
    // height.
    m_isOnHorse = false;
    if (m_rider->Enabled) return;
    const Look look = LookOfGeneral(*general, Side::Left, LiveryOf(*general));
    const Dress& dress = look.dress;
    m_isOnHorse = !look.standard.isOnChariot;
    m_commander = Object::Create("Commander", Owner()).AddComponent<BodyRenderer>(dress.figure, dress.wear);
    m_commander->SortingOrder = MapView::ArmyLayer;
    // In the order of the states: 1 and 3 both run.
    const std::string* const clips[] = {&dress.idle, &dress.run, &dress.spell, &dress.run};
    m_commander->PlayAs(*clips[std::clamp(m_shownState, 0, 3)], true);
}

void ArmyMarker::ShowName(MapView& map, bool isPointed) {
    if (!m_base) return; // a script has taken it apart
    const bool isNew = !m_name;
    if (isNew) m_name = map.AddPlate();
    const Named named{m_army->Major, m_army->CityTo, m_army->State == ArmyInfo::Standing, isPointed};
    // m_named is empty at first and then equals nothing, so a new plate gets its text in any case.
    if (m_named != named) {
        m_named = named;
        WriteName();
    }
    // PutPlate decides where the plate belongs and sets it there at once. That place is read back
    // as the goal, the plate is returned to where it was, and MoveTo takes it over. A new plate
    // has no former place worth starting from and stays where it was put.
    const Vec3 from = m_name->Position();
    map.PutPlate(*m_name, m_army->Position.XY());
    if (isNew) return;
    const Vec3 place = m_name->Position();
    m_name->SetPosition(from);
    m_name->MoveTo(place); // as the army does
}

void ArmyMarker::WriteName() {
    const bool isWaiting = m_named->isWaiting, isPointed = m_named->isPointed;
    std::string name = m_named->major + "部" + (isWaiting ? "　待命" : "");
    // The goal is written for an army that is both pointed at and under way; one that waits shows
    // none.
    if (isPointed) name += isWaiting ? "：点之可改道" : "　往" + m_named->goal + "，点之可改道、扎营";
    const Ref<Text> text = m_name->Get<Text>();
    text->SetText(name);
    text->Tint = isWaiting ? Palette::CinnabarL : Palette::Silk0;
    Ref(m_name->Child("Owner"))->SetActive(false);
    m_base->Owner().Scale = Vec3{1, 1, 1} * (isPointed ? 1.25f : 1);
    // The sign is made when the waiting begins and removed when it ends; a change of pointing
    // alone leaves it as it is.
    if (isWaiting == bool(m_sign)) return;
    if (!isWaiting) return m_sign->Owner().Destroy();
    m_sign = AddSprite(Owner(), "Sign", -0.1f);
    m_sign->Sprite = Picture::Get("map/awaits-order");
    m_sign->Owner().SetPosition({0, SignHeight, -0.1f});
}

void ArmyMarker::Destroyed() {
    // The plate was added through the map and not under this marker, so it has to be removed here.
    if (m_name) m_name->Destroy();
}

void ArmyMarker::AddWay(Dashes& ways) {
    if (!m_base || m_army->Route.empty()) return;
    // The way starts where the army stands now, followed by the points still ahead. m_way is a
    // member so that its storage serves again at the next call.
    m_way.assign(1, m_army->Position);
    m_way.insert(m_way.end(), m_army->Route.begin(), m_army->Route.end());
    ways.Add(m_way, m_base->Tint, BesideRoad);
}

bool ArmyMarker::IsNamedAt(Vec2 point) const {
    return m_name && MapView::IsOnPlate(*m_name, point);
}

bool ArmyMarker::Covers(const MapView& map, Vec2 point) const {
    if (IsNamedAt(point)) return true;
    // Parts that are missing are passed over: an army whose king was not found has no flag.
    for (const Ref<SpriteRenderer>& part : {m_base, m_rider, Ref<SpriteRenderer>(m_flag)})
        if (part && map.Covers(*part, point)) return true;
    return false;
}
