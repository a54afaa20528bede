/*
 * Turns orders into movement by going through a side's soldiers, its front ranks or its generals
 * and setting them running, falling back or fleeing. Spoken orders pause the battle through
 * HoldForLine, whose count of open lines decides when it goes on. Several orders pass over men
 * already in flight by asking Obeys, but an escape does not ask. Assaults and escapes also depend
 * on the phase.
 */
#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/field/FieldSounds.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/rules/Pace.h"
#include "config/ScriptRows.h"
#include "core/SoundController.h"

#include <algorithm>

namespace {

constexpr int RetreatText = 142, RideOutText = 143, ChargeText = 144;

bool Obeys(Ref<SoldierControl> soldier) {
    return soldier && !soldier->isEscape;
}

} // namespace

void WarControl::SetArmyIdle() {
    for (Ref<SoldierControl> soldier : rightSoliders)
        if (soldier) soldier->SetIdle();
}

void WarControl::SetFrontArmyRun(Side side) {
    for (Ref<SoldierControl> soldier : m_front[side])
        if (Obeys(soldier)) soldier->SetRun();
}

void WarControl::SetFrontArmyBack(Side side) {
    for (Ref<SoldierControl> soldier : m_front[side])
        if (Obeys(soldier)) soldier->SetMovingBack();
}

void WarControl::SetArmyDisperse() {
    // Even indices take the first wing and odd ones the second. Each man placed moves his wing's
    // next spot by 12, so soldiers 0, 2 and 4 get x 200, 188 and 176. Skipped men use up no spot.
    Vec3 wings[] = {{200, 0, 140}, {200, 0, -140}};
    for (size_t i = 0; i < rightSoliders.size(); ++i) {
        if (!Obeys(rightSoliders[i])) continue;
        rightSoliders[i]->SetRandomRun(wings[i % 2], true);
        wings[i % 2].x -= 12;
    }
}

void WarControl::SetArmyFallIn() {
    Vec3 point{588, 0, 0};
    for (Ref<SoldierControl> soldier : rightSoliders) {
        if (!Obeys(soldier)) continue;
        soldier->SetRandomRun(point, true);
        point.x -= 6;
    }
}

void WarControl::SetGeneralAssault(Side side) {
    if (!IsFighting()) return;
    // An aide who stayed would bar his way.
    for (Ref<GeneralControl> rider : {Ref(GeneralOf(side)), AideOf(side)}) {
        if (!rider || rider->IsDead()) continue;
        if (side != Side::Left) rider->isEscape = rider->m_isRunBack = false;
        rider->SetRun();
    }
    if (side == Side::Left) return;
    SpeakOrder(side, RideOutText);
    SoundController::Instance().PlaySound("HORSE01");
}

void WarControl::SetArmyAssault(Side side) {
    if (!m_warScene || (side != Side::Left && rightSoliders.empty())) return;
    GeneralControl& general = GeneralOf(side);
    SetCameraPosition({general.Position().x, 0, CameraRestZ});
    m_seeksFight = true;
    // In any other phase, a magic included, the order only moves the camera and sets m_seeksFight.
    if (Phase() != WarPhase::Running) return;

    bool hasWomen = false;
    for (Ref<SoldierControl> soldier : SoldiersOf(side)) {
        if (!Obeys(soldier)) continue;
        soldier->SetRun();
        hasWomen |= soldier->m_forceData->IsWoman;
    }
    general.SetArmyAssault();
    BattlePorts::Instance().showCutIn(GeneralName(side), side);
    SpeakCharge(side);
    m_warScene->Sounds->Charge(*general.m_generalInfo, hasWomen);
}

void WarControl::SetArmyEscape(Side side) {
    if (!IsFighting()) return;
    GeneralOf(side).m_isRunBack = false; // else he would stop at his own line
    GeneralOf(side).SetEscape();
    for (Ref<SoldierControl> soldier : SoldiersOf(side))
        if (soldier) soldier->SetEscape();
    SpeakOrder(side, RetreatText);
}

// One side's strategist scares the other side's men, hence the count from Wise[Other(side)].
void WarControl::SetHeZhuDiJunRun() {
    for (Side side : BothSides)
        for (int n = PanicCount(Wise[Other(side)].HeZhuDiJun, int(SoldiersOf(side).size())); n > 0; --n)
            GetRandomSolider(side)->SetEscape();
}

void WarControl::SpeakOrder(Side side, int textId) {
    Speak(side, textId, HoldForLine());
}

// When both sides charge at once, the battle waits for the first word only.
void WarControl::SpeakCharge(Side side) {
    // The second charge finds one line open and adds none, so the count is back at 0 when the
    // first line ends, even if the second is still being spoken.
    Speak(side, ChargeText, m_bout.linesOpen == 0 ? HoldForLine() : nullptr);
}

// Lines queue, and the battle goes on after the last. A general's fall meanwhile keeps its own speed.
Callback WarControl::HoldForLine() {
    SetIsPause(true);
    ++m_bout.linesOpen;
    // Has to run once for each hold. With two lines open, the first to end leaves 1 and the battle
    // stays paused; the second leaves 0 and releases it.
    return [this] {
        if (--m_bout.linesOpen == 0 && !IsDecided()) SetIsPause(false);
    };
}
