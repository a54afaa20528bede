/*
 * Carries a battle forward step by step and answers questions about it. Update takes the player's
 * panning, fills the swords, checks morale, moves the men and then the camera, and about once a
 * second finds new targets and beats the drums. Timers and camera motion live in m_bout, so these
 * steps share them and depend on their order. Strategists and spoken lines are reached through
 * BattlePorts.
 */
#include "battle/WarControl.h"

#include "battle/BattlePorts.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/rules/Pace.h"
#include "config/LuaDataManager.h"
#include "config/Spoken.h"
#include "core/SoundController.h"
#include "core/TimerManager.h"
#include "engine/Clock.h"
#include "engine/Untrusted.h"
#include "engine/input/Input.h"
#include "engine/view/Views.h"
#include "world/DataManager.h"
#include "world/Options.h"

void WarControl::Update() {
    if (!m_warScene || !(IsFighting() || Phase() == WarPhase::Dead)) return;
    // Nobody thinks during a pause, so its length changes nothing.
    const float seconds = Time::Delta(Clock::Game);
    if (seconds == 0) return;

    if (Phase() == WarPhase::Running && !m_isCameraMoving) {
        // The order matters: following ends first, or the camera would be drawn back to a general,
        // and KeepView comes last because it stores the position just reached.
        if (const std::optional<Vec3> way = m_bout.pan.Step()) {
            StopFollowing();
            TrackCamera(m_cameraPosCur + *way);
            KeepView();
        }
    }
    if (IsFighting()) {
        FillSwords(seconds);
        BattlePorts::Instance().updateSkills();
    }
    if ((m_bout.moraleSeconds += seconds) > 1) {
        m_bout.moraleSeconds = 0;
        for (Side side : BothSides) CheckArmyMorale(side);
    }
    UpdateMen();
    MoveCamera(seconds);
    // The phase is asked again, since the men have moved since the check at the top.
    if (Phase() != WarPhase::Dead && (m_bout.targetSeconds += seconds) >= 1) {
        m_bout.targetSeconds = 0;
        Retarget();
        BeatDrums();
    }
}

// All who do not run or fight, a third of them at each beat.
void WarControl::LiftWeapons(Side side, int beat) {
    // Beats 0, 1 and 2 call the men whose ID leaves that remainder, and beat 3 starts over.
    // Without abs an ID of -4 would leave -1, which matches no beat.
    constexpr int Thirds = 3;
    for (Ref<SoldierControl> soldier : SoldiersOf(side))
        if (soldier && (soldier->State() == ManState::Idle || IsDecided()) &&
            std::abs(soldier->ID) % Thirds == beat % Thirds)
            soldier->Cheer();
}

// Until one side charges.
void WarControl::BeatDrums() {
    if (Phase() != WarPhase::Running || !DoBothWait()) return;
    if (leftSoliders.empty() || rightSoliders.empty()) return;
    for (Side side : BothSides) LiftWeapons(side, m_bout.drumBeats);
    ++m_bout.drumBeats;
    SoundController::Instance().PlaySound("DRUM01");
}

// Before the fight and after it nothing runs, and the camera shows the men all the same; also while a script holds the
// battle to show something.
Clock WarControl::GlideClock() const {
    const bool isShown = IsPause() && Untrusted::IsRunning();
    return (IsFighting() || Phase() == WarPhase::Dead) && !isShown ? Clock::Unpaused : Clock::Real;
}

void WarControl::KeepView() {
    constexpr float KeepSeconds = 10;
    m_bout.keptView = m_cameraPosCur;
    m_bout.keepSeconds = KeepSeconds;
}

void WarControl::MoveCamera(float seconds) {
    constexpr float Pull = 4, LookAroundSeconds = 4; // pull: it is there after some 5 / Pull seconds
    // The speed is taken out at once, so each early return below leaves the camera at rest, and a
    // later glide starts gently.
    const Vec3 speed = std::exchange(m_bout.cameraSpeed, {});
    m_restSeconds += seconds;
    m_bout.keepSeconds -= seconds;
    // Once set it stays set, even if both armies should wait again.
    m_bout.hasRidden |= !DoBothWait() || Phase() == WarPhase::Magic;
    const bool hasLookedAround = m_restSeconds > LookAroundSeconds;
    if (Phase() == WarPhase::Magic ||
        (hasLookedAround && (DuelX() || IsDeserted(m_cameraPosCur.x, m_warScene->SeenShare()))))
        m_seeksFight = true;
    const bool restsOnSpeaker = m_bout.linesOpen > 0 && IsPause(); // he has just begun
    if (Phase() != WarPhase::Running || restsOnSpeaker || m_isCameraMoving) return;
    if (Input::Of(MouseButton::Left).wentDown && !Views::HasPointer()) return; // he takes hold of the field
    const Side side = Side(m_camearFollow);
    const bool onlyWatches = Options::Current().IsAutoFight && side == Side::Right;
    if ((side == Side::Left || side == Side::Right) && !onlyWatches) {
        m_seeksFight = false;
        TrackCamera(GeneralOf(side).Position() + Vec3{0, 0, CameraRestZ});
    } else if (onlyWatches || m_seeksFight) {
        // While both armies wait at first, it rides along his ranks until the enemy's are in sight.
        constexpr float RideUnitsASecond = 110;
        // At a steady pace the speed is Pull / 2 times the distance to the goal. Holding that
        // distance to 2 * 110 / 4 = 55 units therefore gives 55 * 2 = 110 units a second.
        const float most = m_bout.hasRidden ? 2 * CAMERA_POS_MAX_X : 2 * RideUnitsASecond / Pull;
        const float way = FocusX(Side::Right, m_warScene->SeenShare()) - m_cameraPosCur.x;
        const Vec3 fight{m_cameraPosCur.x + std::clamp(way, -most, most), 0, CameraFightZ};
        // For ten seconds after the player has panned, his view wins over the fight, except in a
        // duel or when he only watches.
        const Vec3 goal = m_bout.keepSeconds > 0 && !onlyWatches && !DuelX() ? m_bout.keptView : fight;
        // Gently off and gently in, without swinging past it.
        m_bout.cameraSpeed = speed + ((goal - m_cameraPosCur) * Pull - speed * 2) * (Pull * seconds);
        TrackCamera(m_cameraPosCur + m_bout.cameraSpeed * seconds);
    }
}

// None until a general is dead or the battle has ended. WarResult is told from the right side, so
// a Win means that the left has lost.
Side WarControl::Loser() const {
    if (Phase() == WarPhase::Dead) return leftGeneral->IsDead() ? Side::Left : Side::Right;
    if (Phase() != WarPhase::End) return Side::None;
    return WarResult == Win ? Side::Left : Side::Right;
}

std::string WarControl::NameOfAttacker(Side victims, const std::string& force) const {
    if (force == SoldierControl::ByMagic) return "「" + SpellName + "」";
    return force == SoldierControl::ByGeneral ? GeneralName(Other(victims)) : force;
}

bool WarControl::IsPause() const {
    return Time::Scale() == 0;
}

void WarControl::SetIsPause(bool isPause) {
    Time::SetScale(isPause ? 0 : RunningTimeScale());
}

void WarControl::FillSwords(float seconds) {
    for (Side side : BothSides) {
        const GeneralControl& general = GeneralOf(side);
        Sword(side) = FilledSword(Sword(side), *general.m_generalInfo, Wise[side], general.IsLeaving(), seconds);
    }
}

// A sword at 80 falls to 30, and one at 30 to 5, not below.
void WarControl::ReduceGeneralSword(Side side) {
    Sword(side) = std::max(Sword(side) - 50, 5.0f);
}

bool WarControl::IsCanReleaseMagic(Side side) {
    return Sword(side) >= FullSword && !Wise[side].IsSealMagic && !m_isCameraMoving;
}

// At most five skills, in the order of the table; zeros are skipped, and without an aide there are
// none.
std::vector<int> WarControl::GetAideGroupSkill(Side side) const {
    constexpr size_t Most = 5;
    std::vector<int> skills;
    if (AideName(side).empty()) return skills;
    const auto isCalled = [](const std::string& general, const std::string& name) { // by any of his names
        const GeneralPtr called = DataManager::Instance().Generals.ValueOr(name);
        return called && called->Name == general;
    };
    for (const auto& [id, group] : LuaDataManager::AideGroup)
        if (isCalled(GeneralName(side), group->Major) && isCalled(AideName(side), group->Aide))
            for (int skill : group->Skill)
                if (skill != 0 && skills.size() < Most) skills.push_back(skill);
    return skills;
}

void WarControl::Speak(Side side, int textId, Callback then, bool isAutoHide) {
    const Callback inThisBattle(m_warScene, std::move(then));
    // With nobody to show the line, `then` still runs, by way of the timer; otherwise a battle
    // that waits for the end of the speech would stand still.
    if (const auto& say = BattlePorts::Instance().say)
        say(GeneralName(side), Utility::SpokenText(GeneralName(side), textId), inThisBattle, isAutoHide);
    else
        TimerManager::Instance().WaitForSeconds(0, inThisBattle); // not while the men still take their step
}
