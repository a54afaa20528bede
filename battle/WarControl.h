#pragma once
#include "battle/field/WarCamera.h"
#include "battle/field/WarField.h"
#include "battle/men/Looks.h"
#include "battle/phases/DragPan.h"
#include "battle/phases/WarStatesManager.h"
#include "battle/rules/WarHandover.h"
#include "core/Singleton.h"

#include <optional>

class Job;

// The war that was handed over, and the field battle that is being fought in it. Its bases hold the hand-over, the men
// with the hit checks, and the camera.
//   SetGeneralName -> PreLoadResource -> WarState: Initialize, the opening, Update ... -> OnWarResult -> OnEndOver
//   -> the next pair, or WarOverResult
class WarControl : public WarHandover, public WarField, public WarCamera, public Singleton<WarControl> {
public:
    int m_spawnPointLeft = 0, m_spawnPointRight = 0; // 0: behind his men; else in front
    int Seed = 0;                                    // all the draws of a battle follow from it
    std::optional<int> NextSeed;                     // for a battle that is to be fought again
    PerSide<Livery> Liveries;                        // of the battle that is being fought
    WarStatesManager m_statesManager;

    // WarSetUp.cpp
    // Names the next pair, who rest a little, and begins their strategists' skills.
    void SetGeneralName(std::string leftName, std::string rightName, int leftSpawnPoint, int rightSpawnPoint,
                        std::string rightAide = {});
    // Lets the strategists speak, then EnterWarScene.
    void PreLoadResource();
    void EnterWarScene();
    // Builds the battle, standing still; takes it down.
    void Initialize();
    void UnInitialize();
    // The camera's sweep, which a press cuts short, and the first words; then it runs, or ends in a surrender.
    void PlayOpening();

    // WarControl.cpp
    void Update();
    // The player has chosen what he sees. For a while the battle gives it back after it has shown him something else.
    void KeepView();
    WarPhase Phase() const { return m_statesManager.Current(); }
    void SetPhase(WarPhase phase) { m_statesManager.Enter(phase); }
    std::string state() const { return m_statesManager.CurrentName(); }
    bool IsFighting() const { return Phase() == WarPhase::Running || Phase() == WarPhase::Magic; }
    bool IsDecided() const { return Phase() == WarPhase::Dead || Phase() == WarPhase::End; }
    // From the fall of a general on, or when one has left the field; else none.
    Side Loser() const;
    // Once the camera has come to him, after the end; before that none.
    Side Victor() const { return m_bout.victor; }
    // Two when only half of them are on the field.
    int MenPerSoldier() const { return m_bout.halved.empty() ? 1 : 2; }
    // For Losses. force: as for a soldier's OnDamage.
    std::string NameOfAttacker(Side victims, const std::string& force) const;
    bool IsPause() const;
    void SetIsPause(bool isPause);

    // The gauges fill from 0 to 100 by themselves; a magic needs a full one.
    float m_leftGeneralSword = 0, m_rightGeneralSword = 0;
    float& Sword(Side side) { return side == Side::Left ? m_leftGeneralSword : m_rightGeneralSword; }
    // After a magic.
    void ResetSword(Side side) { Sword(side) = Wise[side].RetainSword; }
    void ReduceGeneralSword(Side side);
    // The gauge is full, no strategist has sealed it, and the camera rests.
    bool IsCanReleaseMagic(Side side);
    // Magics that the general has through his aide.
    std::vector<int> GetAideGroupSkill(Side side) const;

    // WarOrders.cpp. Those without a side are the player's. Those with a line hold the battle while it is spoken, and
    // are not heard before the opening is over or after a general has fallen.
    void SetArmyIdle();
    void SetFrontArmyRun(Side side);
    void SetFrontArmyBack(Side side);
    void SetArmyDisperse();
    void SetArmyFallIn();
    void SetArmyProtectGeneral() { SetArmyFallIn(); }
    void SetGeneralAssault(Side side);
    void SetArmyAssault(Side side);
    void SetArmyEscape(Side side);
    // The soldiers whom a strategist has scared take flight.
    void SetHeZhuDiJunRun();

    // WarEnd.cpp
    void OnGeneralDead(Side side);
    // Only the first of a battle counts.
    void OnWarResult(Side loser, bool isEscape);
    // Leaves for the choice of generals, or for where a duel came from.
    void OnEndOver();
    // The whole war is over: hands its outcome on, and leaves for the map or the tournament.
    void WarOverResult();

    // WarDuels.cpp. In a duel both generals' men wait aside, until its end.
    bool IsSolo() const { return !m_menAside.empty(); }
    void SetIsSolo(bool isSolo);
    bool IsEventSolo() const;
    // Enters a duel outside any war, the player's general on the right. Scripts do it without telling its kind.
    void BeginDuel(Interlude::Kind kind, std::string general1, std::string general2);
    void SetEventSolo(std::string general1, std::string general2);
    // Back to the screen that it has interrupted.
    void EndDuel();

private:
    struct Troops {
        GeneralPtr general;
        int foot = 0, cavalry = 0;
    };
    // What begins anew with each battle.
    struct Bout {
        float moraleSeconds = 0, targetSeconds = 0; // since the last check
        int linesOpen = 0;
        int drumBeats = 0;
        Vec3 keptView;
        float keepSeconds = 0;  // still to come
        Vec3 cameraSpeed;       // on its way back; units a second
        bool hasRidden = false; // the camera, along the waiting ranks
        bool hasResult = false, isHandedBack = false;
        Side victor = Side::None;
        std::vector<GeneralPtr> halved;
        DragPan pan;
    };

    void DrawTestPair();
    void FitTroops(Side side);
    void CreateGenerals();
    void CreateSoldiers(Side side);
    void ApplyOpeningSkills();
    float StartX(Side side) const;
    Job ShowGenerals();
    void GreetFromRight();
    void EndOpening();

    Clock GlideClock() const override;
    void MoveCamera(float seconds);
    void FillSwords(float seconds);
    void BeatDrums();
    void LiftWeapons(Side side, int beat);
    void Speak(Side side, int textId, Callback then, bool isAutoHide = true);
    void SpeakOrder(Side side, int textId);
    void SpeakCharge(Side side);
    Callback HoldForLine();
    void Defeat(Side loser);
    Job ShowVictor(Side side);
    void Gather(Side side, bool isUnseen);

    Bout m_bout;
    std::vector<Troops> m_menAside;
    bool m_isLeavingWar = false;
};
