/*
 * Draws the battlefield in small and the bar that compares both sides, reading their state from
 * WarControl at each draw. MarkOf turns field places into map places for dots, crosses and flags
 * alike, so these agree with one another. LateStep fits the camera frame to what is seen, while
 * Dragged goes the other way and sends the camera where the pointer is. Map drawing and frame
 * placing wait until there is a war scene.
 */
#include "battle_ui/display/BattleMinimap.h"

#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "engine/draw/Canvas.h"
#include "world/GeneralInfo.h"

COMPONENT(BattleMinimap)
COMPONENT(BattleBalance)

namespace {

constexpr Vec2 FrameReach{65, 7};                          // from the middle, in the minimap's units
constexpr float DotSize = 4, FlagSize = 22, CrossSize = 8; // canvas units

// Around where the man stands on a minimap of that size.
Rect MarkOf(const HumanEntity& man, Vec2 map, float size) {
    // Maps -most..most to 0..1, clamped so that a man beyond the limit stays on the rim. At half
    // the limit the share is (1 + 0.5) / 2 = 0.75, or 106.5 on a map 142 wide. Depth is negated
    // because canvas y grows downward.
    const auto share = [](float place, float most) { return (1 + std::clamp(place / most, -1.0f, 1.0f)) / 2; };
    const Vec3 place = man.Position();
    return {map.x * share(place.x, MAN_POS_MAX_X) - size / 2, map.y * share(-place.z, MAN_POS_MAX_Z) - size / 2, size,
            size};
}

} // namespace

void BattleMinimap::Draw(Canvas& canvas, Vec2 size, ControlState, float) {
    const WarControl& war = WarControl::Instance();
    if (!war.m_warScene) return;
    for (Side side : BothSides)
        for (Ref<SoldierControl> soldier : war.SoldiersOf(side))
            if (soldier) {
                // The dark square is 2 units larger, which leaves a rim of 1 around the coloured
                // dot drawn over it.
                canvas.Fill(MarkOf(*soldier, size, DotSize + 2), Palette::Ink0); // grey cloth is no darker than the map
                canvas.Fill(MarkOf(*soldier, size, DotSize), war.Liveries[side].cloth);
            }
    // Where men fall, be it out of sight.
    for (Object* object : war.m_warScene->m_manRoot->Children()) {
        const auto* man = object->Get<SoldierControl>();
        if (!man || !man->IsDead()) continue;
        for (const Vec2 bar : {Vec2{CrossSize, 2}, {2, CrossSize}}) {
            // A mark of size 0 is the bare point, on which both bars of the cross are centred.
            const Vec2 middle = MarkOf(*man, size, 0).Middle();
            canvas.Fill({middle.x - bar.x / 2, middle.y - bar.y / 2, bar.x, bar.y}, Palette::Cinnabar);
        }
    }
    // Flags come after dots and crosses so that these can't hide them, and both leading generals
    // after their aides.
    for (Ref<GeneralControl> general : {war.m_aideLeft, war.m_aideRight, war.leftGeneral, war.rightGeneral})
        if (general && general->IsOnField())
            canvas.Draw(*m_flag, MarkOf(*general, size, FlagSize),
                        {.color = Palette::Ink0, .flip = general->side == Side::Right});
}

void BattleMinimap::Started() {
    // Kept once as the full width, since LateStep scales it anew; scaling the current width would
    // shrink the frame further at each step.
    m_frameWidth = Ref(m_MinimapFrame->Get<Box>())->Width();
}

void BattleMinimap::LateStep() {
    const WarControl& war = WarControl::Instance();
    if (!war.m_warScene) return;
    Ref(m_MinimapFrame->Get<Box>())->SetWidth(m_frameWidth * war.m_warScene->SeenShare());
    const Vec3 camera = war.CameraPosition();
    m_MinimapFrame->MoveTo({camera.x * FrameReach.x / MAN_POS_MAX_X, camera.z * FrameReach.y / MAN_POS_MAX_Z, 0});
}

// Depth counts by the long reach too, so that the armies stay in the picture.
void BattleMinimap::Dragged(const PointerEvent& event) {
    WarControl& war = WarControl::Instance();
    if (war.Phase() != WarPhase::Running) return;
    const Vec2 point = Area().FromCanvas(event.point);
    // A drag may leave the map, so the point is held within reach first. At the far edge, y = 7
    // gives 7 / 65 of MAN_POS_MAX_Z, about a ninth.
    const float x = std::clamp(point.x, -FrameReach.x, FrameReach.x),
                y = std::clamp(point.y, -FrameReach.y, FrameReach.y);
    war.SetCameraPosition({x * MAN_POS_MAX_X / FrameReach.x, 0, y * MAN_POS_MAX_Z / FrameReach.x});
    war.KeepView();
}

void BattleBalance::Draw(Canvas& canvas, Vec2 size, ControlState, float) {
    constexpr float Rim = 2, Notch = 4;
    const WarControl& war = WarControl::Instance();
    if (!war.leftGeneral || !war.rightGeneral) return;
    const GeneralInfo &enemy = *war.leftGeneral->m_generalInfo, &own = *war.rightGeneral->m_generalInfo;
    const bool isDuel = enemy.Men() + own.Men() == 0;
    const float theirs = isDuel ? enemy.CurHP() : enemy.Men(), ours = isDuel ? own.CurHP() : own.Men();
    // With 300 men against 100 on a bar 200 wide, the parting lies at 150. The floor of 1 prevents
    // a division by zero when both counts are 0.
    const float middle = size.x * theirs / std::max(theirs + ours, 1.0f);
    canvas.Fill({-Rim, -Rim, size.x + 2 * Rim, size.y + 2 * Rim}, Palette::Bronze2);
    canvas.Fill({0, 0, middle, size.y}, war.Liveries.left.cloth);
    canvas.Fill({middle, 0, size.x - middle, size.y}, war.Liveries.right.cloth);
    canvas.Fill({middle - Notch / 2, -Rim, Notch, size.y + 2 * Rim}, Palette::Silk0);
}
