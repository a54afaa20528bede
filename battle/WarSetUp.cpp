/*
 * Prepares a battle between two named generals, puts it on the field, plays its opening and takes
 * it down again. SetGeneralName clears what the last battle left and sets the seed before the
 * strategists' skills begin; their results in Wise later shape formations, places and surrenders.
 * PreLoadResource and EnterWarScene lead on to the battle state, for which Initialize builds the
 * field and PlayOpening runs the talk up to the fight or the surrender.
 */
#include "battle/BattlePorts.h"
#include "battle/Interludes.h"
#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "battle/men/SoldierControl.h"
#include "battle/rules/Formations.h"
#include "battle/rules/Pace.h"
#include "core/Debugging.h"
#include "core/GameStatesManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/TimerManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Clock.h"
#include "engine/Job.h"
#include "engine/input/Input.h"
#include "ui/Doors.h"
#include "world/GamePublic.h"

#include <climits>
#include <fmt/core.h>

namespace {

using Utility::RandomFloat, Utility::RandomInt;

constexpr int MostOfOneKind = 500; // foot, and horse, that a side brings onto the field
constexpr float AideX = 80, AdvanceUnits = 480;
constexpr float SweepSeconds = 1;
constexpr int DemandsSurrenderText = 231, SurrendersText = 232, AcceptsSurrenderText = 233, ChallengeText = 234;

void Tire(GeneralInfo& general) {
    general.SetTired(general.Tired() + RandomInt(LeastTiring, MostTiring + 1));
    // Reads the tiredness just raised, so this battle's own strain can already cost morale. A
    // general exactly at WearyAbove loses none.
    if (general.Tired() > WearyAbove)
        general.SetMorale(general.Morale() - (general.Tired() > ExhaustedAbove ? RandomInt(5, 10) : 5));
}

// One press passes all that would follow until somebody speaks.
Job RestUntilPressed(float seconds) {
    // The press is tested before the first NextFrame, so a following rest in the same frame sees
    // it too and returns at once.
    const double end = Time::Now(Clock::Real) + seconds;
    while (Time::Now(Clock::Real) < end && !Input::AnyWentDown()) co_await NextFrame();
}

} // namespace

void WarControl::SetGeneralName(std::string leftName, std::string rightName, int leftSpawnPoint, int rightSpawnPoint,
                                std::string rightAide) {
    GeneralInfo &left = General(leftName), &right = General(rightName);
    // Gives back the men of a duel still open while the old names stand, and before MenBefore
    // counts them.
    SetIsSolo(false);
    const int drawn = RandomInt(0, INT_MAX);
    // The exchange uses up a seed set beforehand: with NextSeed 7, this battle gets 7 and the one
    // after it a drawn seed again.
    Seed = std::exchange(NextSeed, {}).value_or(drawn);
    Random::Rules() = Random(Seed);
    Debugging::Note(fmt::format("{} against {}, seed {}", leftName, rightName, Seed));

    m_generalNameLeft = std::move(leftName);
    m_generalNameRight = std::move(rightName);
    m_aideNameLeft.clear();
    m_aideNameRight = std::move(rightAide);
    m_spawnPointLeft = leftSpawnPoint;
    m_spawnPointRight = rightSpawnPoint;
    IsEscape = false;
    // Has to be cleared before beginSkills, or the last battle's skills would work in this one.
    Wise = {};
    MenBefore = {left.Men(), right.Men()};
    MenCalled = {};
    for (Side side : BothSides) { // with room for the usual causes, so that a melee needs no memory
        const GeneralInfo& enemy = side == Side::Left ? right : left;
        Lost[side] = {.men = {{enemy.Name, 0}, {enemy.UseForce, 0}}};
    }
    for (GeneralInfo* general : {&left, &right}) general->SetCurHP(general->CurHP() + RestHP);
    if (!World::Current().IsTournament()) Tire(right);

    BattlePorts::Instance().beginSkills();
    BattlePorts::Instance().beginMagics();
    GameStatesManager::Instance().Prepare("WarState");
}

void WarControl::PreLoadResource() {
    // Whoever announces the skills must go on to EnterWarScene, since nothing here does so in that
    // case.
    if (const Callback& announce = BattlePorts::Instance().announceSkills)
        announce();
    else
        EnterWarScene();
}

void WarControl::EnterWarScene() {
    // Taken out at once, so that the next war is not mistaken for a duel.
    const Interlude::Kind duel = std::exchange(Duel, Interlude::None);
    if (duel == Interlude::None) return GameStatesManager::Instance().ChangeState("WarState");
    if (BeginInterlude(duel, "WarState")) return;
    // The interlude did not begin, so the skills, the men laid aside and the map's pause are
    // undone here.
    BattlePorts::Instance().endSkills();
    SetIsSolo(false);
    Doors::Instance().PauseMap(false);
}

void WarControl::Initialize() {
    // Must come before m_bout is reset, which holds the list of halved generals and whether the
    // magics have already been ended.
    UnInitialize();
    if (m_generalNameLeft.empty() && m_generalNameRight.empty()) DrawTestPair();
    m_bout = {};
    m_statesManager = {};
    m_leftGeneralSword = m_rightGeneralSword = FirstSword;
    m_isCameraMoving = m_seeksFight = false;
    m_camearFollow = 0;
    ClearField();

    // Halving changes the counts from which CreateSoldiers places the men, so it comes first.
    for (Side side : BothSides) FitTroops(side);
    Liveries = LiveriesOf(General(m_generalNameLeft), General(m_generalNameRight));
    m_warScene = WarSceneView::Make(*this);
    m_cameraPosCur = CameraPosition();
    CreateGenerals();
    for (Side side : BothSides) CreateSoldiers(side);
    // A duel or tournament draws spectators for both forces. Another battle gets them only if even
    // its larger side has fewer than ManyMen soldiers.
    if (IsSolo() || World::Current().IsTournament())
        m_warScene->GatherSpectators({General(m_generalNameLeft).UseForce, General(m_generalNameRight).UseForce});
    else if (std::max(leftSoliders.size(), rightSoliders.size()) < WarSceneView::ManyMen)
        m_warScene->GatherSpectators({});
    ApplyOpeningSkills();
    SetIsPause(true);
}

void WarControl::UnInitialize() {
    if (!m_warScene) return;
    // OnEndOver has already ended the magics if the battle was handed back.
    if (!m_bout.isHandedBack) BattlePorts::Instance().endMagics();
    m_warScene->Owner().Destroy();
    ClearField();
    m_statesManager = {};
    m_isCameraMoving = false;
    BattlePorts::Instance().endSkills();
    SetIsSolo(false);
    // Each soldier stood for two men: 200 foot enter as 100, and 70 left at the end become 140.
    // Emptying the list keeps them from being doubled twice.
    for (const GeneralPtr& general : std::exchange(m_bout.halved, {})) {
        general->SetSoldierCur(general->SoldierCur() * 2);
        general->SetKnightCur(general->KnightCur() * 2);
    }
    // The battle may have been left paused or at another speed, which would carry over to the next
    // screen.
    Time::SetScale(1);
}

// For a MOD that opens the game on a battle.
void WarControl::DrawTestPair() {
    const Names generals = DataManager::Instance().GetAllGeneralList();
    m_generalNameLeft = Random::Rules().Pick(generals);
    m_generalNameRight = Random::Rules().Pick(generals);
    LuaFunctionHelper::CallFunction("TestWarScene.Test");
}

void WarControl::FitTroops(Side side) {
    const GamePublic& game = GamePublic::Instance();
    GeneralInfo& general = General(GeneralName(side));
    // In a duel the men are laid aside and the counts are 0, so there is nothing to halve.
    if (game.IsSoldierHalf && !IsSolo()) {
        general.SetSoldierCur(general.SoldierCur() / 2);
        general.SetKnightCur(general.KnightCur() / 2);
        m_bout.halved.push_back(game.DataManager.GetGeneralInfo(GeneralName(side)));
    }
    if (!game.IsSoldierDouble && general.Men() > 100) general.GetLevelUpSoldierNum();
}

// Also tells the opening where to point the camera. The sign puts each side on its own half of the
// field.
float WarControl::StartX(Side side) const {
    const bool isInFront = side == Side::Left ? m_spawnPointLeft : m_spawnPointRight;
    return -Forward(side) * (isInFront ? GENERAL_POINT_FRONT : GENERAL_POINT_BACK);
}

void WarControl::CreateGenerals() {
    const auto aide = [&](Side side) -> Ref<GeneralControl> {
        // Without a name, or with one the data does not know, the side gets an empty reference, so
        // users of an aide must test it.
        if (AideName(side).empty() || !DataManager::Instance().GetGeneralInfo(AideName(side))) return {};
        return GeneralControl::Make(AideName(side), side, {-Forward(side) * AideX, 0, 0}, true);
    };
    rightGeneral = GeneralControl::Make(m_generalNameRight, Side::Right, {StartX(Side::Right), 0, 0}, false);
    leftGeneral = GeneralControl::Make(m_generalNameLeft, Side::Left, {StartX(Side::Left), 0, 0}, false);
    m_aideRight = aide(Side::Right);
    m_aideLeft = aide(Side::Left);
}

void WarControl::CreateSoldiers(Side side) {
    const GeneralInfo& general = General(GeneralName(side));
    // The strategist's formations go before the general's own, and IsBaoHuZhuJiang wins if both
    // are set.
    const std::string formation = Wise[side].IsBaoHuZhuJiang ? "圆"
                                  : Wise[side].IsTaiGongZhen ? "玄"
                                                             : general.UseBattleArray;
    // Foot and horse are capped separately: 700 foot and 300 horse bring 500 and 300 onto the
    // field.
    const int foot = std::clamp(general.SoldierCur(), 0, MostOfOneKind);
    const int cavalry = std::clamp(general.KnightCur(), 0, MostOfOneKind);
    for (const Place& place : Formation(formation, foot, cavalry, GamePublic::Instance().IsSoldierDouble)) {
        const Vec3 position{float(-Forward(side) * place.d), 0, float(place.z)};
        SoldierControl& soldier = SoldierControl::Make(general.UseForce, side, position, place.isCavalry);
        AddSolider(side, soldier);
        (place.isFront ? m_front : m_back)[side].push_back(soldier);
    }
}

// The order of the three skills matters. The enemy's chaos replaces the place, the advance shifts
// the result, and IsBaoWeiDiJun overrides both. A left soldier thrown to x -500 stands at -20
// after an advance of 480. The generals must already exist, as their positions are read.
void WarControl::ApplyOpeningSkills() {
    for (Side side : BothSides) {
        const Vec3 enemyGeneral = GeneralOf(Other(side)).Position();
        for (Ref<SoldierControl> soldier : SoldiersOf(side)) {
            Vec3 place = soldier->Position();
            if (Wise[Other(side)].IsArmyChaos)
                place = {float((side == Side::Left ? -800 : 100) + RandomInt(0, 700)), 0, float(RandomInt(-150, 150))};
            if (Wise[side].IsBiJinDiJun) place.x += Forward(side) * AdvanceUnits;
            if (Wise[side].IsBaoWeiDiJun)
                place = enemyGeneral + Vec3{RandomFloat(-300, 300), 0, RandomFloat(-150, 150)};
            soldier->SetPosition(place);
        }
    }
}

void WarControl::PlayOpening() {
    SetPhase(WarPhase::Beginning);
    // Bound to the scene, so the opening does not outlive the battle.
    StartJob(m_warScene, ShowGenerals());
}

// When both strategists have talked the other general into giving up, the computer's was first.
Job WarControl::ShowGenerals() {
    const auto sweepTo = [this](Side side) {
        SetCameraMoveIn({StartX(side), 0, CameraRestZ}, SweepSeconds);
        return RestUntilPressed(SweepSeconds);
    };
    co_await RestUntilPressed(0.5f);
    co_await sweepTo(Side::Left);
    if (Wise.left.IsSurrender || Wise.right.IsSurrender) {
        // The callback writes to this local, which stays alive because the loop below waits for
        // the line to end.
        bool hasSpoken = false;
        Speak(Side::Left, Wise.left.IsSurrender ? DemandsSurrenderText : SurrendersText, [&] { hasSpoken = true; });
        while (!hasSpoken) co_await NextFrame();
    } else {
        co_await RestUntilPressed(2);
    }
    co_await sweepTo(Side::Right);
    co_await NextFrame(); // or the press would close the line too
    GreetFromRight();
}

void WarControl::GreetFromRight() {
    // Asks about the left first, as the left's line and EndOpening do, so that words and result
    // agree. If Wise.left.IsSurrender is set, the left demands, the right gives in here, and
    // EndOpening records the right as beaten, even when both flags are set.
    const int text = Wise.left.IsSurrender    ? SurrendersText
                     : Wise.right.IsSurrender ? AcceptsSurrenderText
                                              : ChallengeText;
    Speak(Side::Right, text, [this] { EndOpening(); });
}

void WarControl::EndOpening() {
    if (IsDecided()) return; // by a script
    if (Wise.left.IsSurrender || Wise.right.IsSurrender) {
        Defeat(Wise.left.IsSurrender ? Side::Right : Side::Left);
        // Goes straight to the hand-back, without OnWarResult and its show of the victor.
        return OnEndOver();
    }
    // Before Running, so that the scared men are already in flight when the fight begins.
    SetHeZhuDiJunRun();
    SetPhase(WarPhase::Running);
    m_seeksFight = true;
}
