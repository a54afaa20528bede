#pragma once
#include "campaign/rules/CampaignClock.h"
#include "campaign/rules/Marches.h"
#include "core/Singleton.h"
#include "engine/Describe.h"
#include "engine/Handler.h"
#include "engine/Object.h"
#include "world/ArmyInfo.h"
#include "world/Pointers.h"

class WorldMapScene;
struct WarHandover;
struct XMLDataFuben;

// The year on the map: it runs the clock and the armies, stops them for the player, and hands his wars over.
class WorldMapControl : public Singleton<WorldMapControl>, public Mortal {
public:
    // For a game that plays itself: nothing is shown or said, and every war is computed.
    bool IsUnattended = false;

    // While it is set, the paused map takes taps on places. A receiver hears one, and may set itself again.
    bool IsSetTargetCity = false;
    Handler<const std::string&> SetTargetCityCallbackLua;

    // Has the pictures decoded that the map will need.
    void Prefetch();
    void Initialize();
    void UnInitialize();
    void Update();
    // Enters the map behind the curtain.
    void Build(Callback then);

    // Whoever opens something over the map pauses it, and resumes it on closing.
    bool IsPause() const { return m_isPause; }
    void SetIsPause(bool isPause);
    // Where this army shall go, which may not have left yet. Ends with the next SetIsPause(false), or with EndPick.
    // Only places with a way are offered.
    void BeginPick(Handler<const std::string&> receiver, Ways ways, ArmyInfo army);
    // None while all may be picked, or nothing is.
    const Ways& PickWays() const { return m_pickWays; }
    const ArmyInfo& PickArmy() const { return m_pickArmy; }
    void EndPick();
    void DeliverPick(const std::string& city);

    // None while it is not shown.
    WorldMapScene* Scene() const;
    Ref<Object> MapSceneRoot() const;
    // In the scene.
    Vec3 GetCityWorldPos(const std::string& city) const;
    void SetCameraMoveToCity(const std::string& city, Callback then);
    void SetCameraMoveToPoint(Vec3 point, Callback then);

    void Meet(const ArmyPtr& army, const Meeting& met);
    void Attack(WarHandover& war, bool isSkip);
    // One of the player's: his king announces it, then he fights or skips it.
    void Announce(const WarHandover& war);
    void FightBattle();
    void SkipBattle();

    bool CheckIsGameOver();
    // Tells how the challenge has ended, "End" (won) or "GameOver", and leads back to the campaign.
    void OnFubenOverHandle(const std::string& state);
    // Gives the challenge up, on its map or in its capital.
    void OnQuitFuben();

private:
    void OpenFirstMenu();
    void GoOn(float seconds);
    // Each of these tells of one thing, if there is any; then the map stands still.
    bool TellNews();
    bool TellReport();
    bool TellEnd();
    bool TellKingsLines();
    bool AskWhoGoesOn();
    bool IsOverNow();
    void TellInPassing();
    void ShowDeed();
    void EndCampaign();
    void Speak(const std::string& line, Callback then); // the player's king
    void StepClock(float seconds);
    void CloseYear();
    void EndYear();
    void StepArmies(float seconds);
    void OfferChallenge(ArmyPtr army, const std::string& gate);
    void OnFubenEnterOK(ArmyPtr army, const XMLDataFuben& challenge);
    void EndChallenge(bool hasWon);
    void BehindCurtain(Callback change);

    bool m_isShown = false, m_isPause = false;
    Handler<const std::string&> m_pickReceiver;
    Ways m_pickWays;
    ArmyInfo m_pickArmy;
    CampaignClock m_clock;
    Ref<Object> m_mapSceneRoot;
};
DESCRIBE(WorldMapControl, Instance, IsSetTargetCity, SetTargetCityCallbackLua, Initialize, UnInitialize, Update, Build,
         IsPause, SetIsPause, GetCityWorldPos, SetCameraMoveToCity, SetCameraMoveToPoint, CheckIsGameOver, OnQuitFuben)
COMPUTED(WorldMapControl, MapSceneRoot)
