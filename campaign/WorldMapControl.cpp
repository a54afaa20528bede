/*
 * Runs the campaign map from frame to frame: a step either tells one piece of waiting news or
 * moves the clock and then the armies. News waits in MapNews, is taken out when its turn comes,
 * and mostly pauses the map until a callback resumes it. Initialize and UnInitialize enclose the
 * time in which the map is shown. The flags m_isShown and m_isPause are read again within a step,
 * because a month's hook or a meeting may stop the map halfway. Picking a place works on the
 * paused map and shares its state with SetIsPause.
 */
#include "campaign/WorldMapControl.h"

#include "battle/WarControl.h"
#include "campaign/CampaignPorts.h"
#include "campaign/map/MapCameraControl.h"
#include "campaign/map/Terrain.h"
#include "campaign/map/WorldMapScene.h"
#include "campaign/panels/CommandPanels.h"
#include "campaign/panels/DeedView.h"
#include "campaign/panels/HistoryTimePanel_New.h"
#include "campaign/rules/Downfall.h"
#include "campaign/rules/MapNews.h"
#include "config/Spoken.h"
#include "core/GameStatesManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Job.h"
#include "engine/Strings.h"
#include "engine/figure/FigureParts.h"
#include "engine/view/Views.h"
#include "records/Reigns.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/FadePanel.h"
#include "ui/toolkit/FloatTipsControl.h"
#include "ui/toolkit/MessageBox.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/chronicle/Tidings.h"
#include "world/events/HistoricalEventsManager.h"

namespace {

enum LanguageText { YearIsOver = 187, Victory = 210, Defeat = 211 };

// Called only before or after the walk over the armies, not within it: StepArmies goes by index,
// and an erased entry would make it skip the next army.
void DropRemovedArmies() {
    std::erase_if(DataManager::Instance().Armys, [](const ArmyPtr& army) { return !army->IsInPlay(); });
}

// After a fault, which is mostly a name that a script has made up or removed.
void Halt(ArmyInfo& army) {
    // Names without a record go first, so that the choice of commander and the test for an empty
    // army below see only people who exist.
    for (Names* names : {&army.Generals, &army.Prisons})
        std::erase_if(*names, [](const std::string& name) { return !DataManager::Instance().Generals.Contains(name); });
    army.FindMajorWise();
    army.Generals.empty() ? Disband(army) : StandBy(army);
}

// Those of the player's that would attack it, at the end of their way or on it.
std::vector<ArmyPtr> PlayersArmiesAgainst(const CityInfo& place) {
    const std::string& player = World::Current().CurrentKing;
    if (place.King().empty() || place.King() == player) return {};
    const bool isAllys = GamePublic::Instance().CheckIsAlliance(place.King(), player);
    // A copy, since the filter below erases from it; on the registry itself it would remove armies
    // from the game.
    std::vector<ArmyPtr> armies = DataManager::Instance().Armys;
    std::erase_if(armies, [&](const ArmyPtr& army) {
        // An ally's place on the route doesn't count, only one that is the goal itself. Nor does
        // the place the army set out from, which its route may still hold.
        const bool passesIt = !isAllys && army->CityFrom != place.Name && Holds(army->Route, place.Pos);
        return army->King != player || !army->IsInPlay() || army->State == ArmyInfo::Standing ||
               !(army->CityTo == place.Name || passesIt);
    });
    return armies;
}

} // namespace

void WorldMapControl::Prefetch() {
    if (IsUnattended) return;
    for (const std::vector<PicturePtr>& pictures : {WorldMapScene::Pictures(), TerrainPictures()})
        for (const PicturePtr& picture : pictures)
            if (picture) picture->Prefetch();
    FigureParts::Prefetch(); // the riders
    HistoryTimePanel_New::Prefetch();
}

void WorldMapControl::Build(Callback then) {
    Prefetch();
    // What the caller prepares is done before the state changes, both while the screen is dark, so
    // the map is entered with it in place.
    BehindCurtain([then] {
        then();
        GameStatesManager::Instance().ChangeState("WorldMapState");
    });
}

void WorldMapControl::BehindCurtain(Callback change) {
    StartJob(this, FadePanel::FadeOutInTurn([change] {
                 change();
                 FadePanel::Instance().FadeIn(FadePanel::InSeconds);
             }));
}

void WorldMapControl::Initialize() {
    // A second call does nothing until UnInitialize has cleared the flag.
    if (std::exchange(m_isShown, true)) return;
    World& world = World::Current();
    // EndYear leaves the month at 0, which becomes 1 here; a game loaded in month 7 stays in month
    // 7.
    world.CurrentMonth = std::max(world.CurrentMonth, 1);
    m_clock = {};
    DropRemovedArmies();
    // The list is held as a copy, so the walk doesn't depend on what the checks do to the kings.
    const Names kings = world.DataManager.GetKingList();
    for (auto king = kings.rbegin(); king != kings.rend(); ++king) CheckIsKingOver(*king);

    const bool isFirstEnter = std::exchange(world.IsFirstEnter, false);
    if (IsUnattended) return;
    Prefetch();
    m_mapSceneRoot = WorldMapScene::Build();
    MapCameraControl::Instance().Initialize();
    if (isFirstEnter) OpenFirstMenu();
    // A pause set before the map was shown is kept. It is applied again because SetIsPause leaves
    // the input alone until m_isShown is set.
    SetIsPause(m_isPause);
}

// A reign begins at the ruler's seat.
void WorldMapControl::OpenFirstMenu() {
    const GeneralPtr ruler = DataManager::Instance().Generals.ValueOr(World::Current().CurrentKing);
    const CityPtr seat = ruler ? DataManager::Instance().Citys.ValueOr(ruler->City()) : nullptr;
    if (seat) CityCommandPanel_New::GlideTo(seat->Name);
}

void WorldMapControl::UnInitialize() {
    // Must come before m_isShown is cleared, or the input would stay disabled after a pause.
    SetIsPause(false);
    m_isShown = false;
    DropRemovedArmies();
    MapCameraControl::Instance().UnInitialize();
    if (m_mapSceneRoot) m_mapSceneRoot->Destroy();
}

void WorldMapControl::Update() {
    if (!m_isShown || m_isPause || MessageBox::IsAnyOpen()) return;
    GoOn(Time::Delta(Clock::Game));
    if (m_isPause) Views::Rest(Views::SurpriseSeconds); // it has stopped by itself, while he was at work on it
}

void WorldMapControl::GoOn(float seconds) {
    // News takes up the whole step: neither clock nor armies move in it. With no time passed, news
    // is still told, but the step ends before the clock.
    if (TellNews()) return;
    MapCameraControl::Instance().ReturnToView();
    TellInPassing();
    if (seconds == 0) return;
    StepClock(seconds);
    StepArmies(seconds);
    DropRemovedArmies();
}

// One thing at a time, and only here: no rule is under way, and nothing else is on the screen.
bool WorldMapControl::TellNews() {
    // The first that has something to tell ends the chain, and the others keep theirs. With a
    // report and a succession both waiting, the report is shown now and the succession in a later
    // step.
    return TellReport() || HistoricalEventsManager::Instance().TellEvents() || TellEnd() || TellKingsLines() ||
           AskWhoGoesOn() || IsOverNow();
}

// How a war went and what it has brought, before anything that has come of it.
bool WorldMapControl::TellReport() {
    MapNews& news = MapNews::Instance();
    std::optional<WarReport> report = std::exchange(news.Report, {});
    if (!report) return false;
    // Emptied here, or TellKingsLines would tell the same spoils again.
    report->spoils = Utility::AsSentence(std::exchange(news.Spoils, ""));
    WarControl::Instance().Toll = TollOf(*report); // a script may have waged the war without it
    Tidings::Instance().Note(TellBriefly(*report));
    if (!report->spoils.empty()) Tidings::Instance().Note(report->spoils);
    if (IsUnattended) return true;
    SetIsPause(true);
    CampaignPorts::Instance().showOutcome(*report, &ResumeMap);
    return true;
}

bool WorldMapControl::TellEnd() {
    // Still set only if events were waiting when CheckIsGameOver found the end. They stand earlier
    // in the chain, so the campaign closes after the last of them.
    if (MapNews::Instance().End == CampaignEnd::NotYet) return false;
    EndCampaign();
    return true;
}

bool WorldMapControl::TellKingsLines() {
    MapNews& news = MapNews::Instance();
    Names lines = std::exchange(news.Successions, {});
    // Spoils that no war report has taken along come before the successions.
    if (!news.Spoils.empty()) lines.insert(lines.begin(), Utility::AsSentence(std::exchange(news.Spoils, "")));
    if (lines.empty()) return false;
    for (const std::string& line : lines) Tidings::Instance().Note(line);
    Speak(Join(lines, "\n"), &ResumeMap);
    return true;
}

// Whose way leads to a place that another king has taken meanwhile would attack him, be he a friend.
bool WorldMapControl::AskWhoGoesOn() {
    for (Names& taken = MapNews::Instance().PlacesTaken; !taken.empty();) {
        const std::string place = std::exchange(taken.back(), {});
        taken.pop_back();
        const std::vector<ArmyPtr> armies = PlayersArmiesAgainst(City(place));
        // The place is already off the list, so one that concerns none of his armies is forgotten
        // without a question.
        if (armies.empty() || IsUnattended) continue;
        Names commanders;
        for (const ArmyPtr& army : armies) commanders.push_back(army->Major);
        const std::string line = LuaFunctionHelper::AskHook("News.GoalTaken", {place, Join(commanders, "、")}).Text();
        if (line.empty()) continue; // a MOD may lack the words
        Tidings::Instance().Note(line);
        SetIsPause(true);
        taken.push_back(place); // until he has answered: who closes the window on the question hears it again
        const auto goOn = [place] {
            // Erases by name, so a place that was noted twice is asked about once.
            std::erase(MapNews::Instance().PlacesTaken, place);
            ResumeMap();
        };
        const auto halt = [armies, goOn] {
            std::ranges::for_each(armies, [](const ArmyPtr& army) { StandBy(*army); });
            goOn();
        };
        MessageBox::Offer(line, goOn, halt, {.ok = "往攻", .cancel = "扎营"}, true);
        return true;
    }
    return false;
}

// Looked at only after a force has fallen, when all has been told of it.
bool WorldMapControl::IsOverNow() {
    World& world = World::Current();
    const bool mayBeOver = world.HasForceFallen || !world.DataManager.Kings.Contains(world.CurrentKing);
    // The flag falls back to false when the campaign goes on, so the test isn't repeated until
    // another force falls. If the player's king is no longer among the kings, it is made without
    // the flag.
    return world.HasForceFallen = mayBeOver && CheckIsGameOver();
}

// What a war has brought is told together, as far as one plate holds it.
void WorldMapControl::TellInPassing() {
    constexpr size_t PlateBytes = 3 * 40; // letters
    Names plates;
    for (const std::string& line : std::exchange(MapNews::Instance().Passing, {})) {
        // Lines of 60, 50 and 30 bytes make two plates: the first two fill 110 of 120, and the
        // third would bring it to 140. A line longer than a plate gets one to itself, uncut.
        const bool hasRoom = !plates.empty() && plates.back().size() + line.size() <= PlateBytes;
        hasRoom ? void(plates.back() += line) : plates.push_back(line);
    }
    for (const std::string& line : plates)
        if (!IsUnattended) LuaFunctionHelper::CallFunction("News.TellInPassing", {line});
    ShowDeed();
}

// One after the other.
void WorldMapControl::ShowDeed() {
    std::vector<Deed>& deeds = MapNews::Instance().Deeds;
    if (IsUnattended) deeds.clear();
    if (deeds.empty() || DeedView::Instance()) return;
    DropOldConquests();
    // Asked again because DropOldConquests may have emptied the list.
    if (!deeds.empty()) DeedView::Show(deeds.front());
}

void WorldMapControl::Speak(const std::string& line, Callback then) {
    // Away from the map this clears the pause, so that Initialize doesn't find an old one.
    SetIsPause(m_isShown);
    if (IsUnattended)
        then();
    else
        Say(World::Current().CurrentKing, line, std::move(then));
}

void WorldMapControl::StepClock(float seconds) {
    if (m_clock.Step(seconds)) LuaFunctionHelper::CallFunction("OnMonthPassed.OnMonthPassed");
    // Tested after the month's hook, which may itself have left the map.
    if (m_isShown && World::Current().CurrentMonth > CampaignClock::Months) CloseYear();
}

// There is nothing to decide, so the king's words pass by themselves.
void WorldMapControl::CloseYear() {
    const std::string& king = World::Current().CurrentKing;
    SetIsPause(true);
    if (IsUnattended) return EndYear();
    DialoguePanel::Show(king, Utility::SpokenText(king, YearIsOver), {this, &WorldMapControl::EndYear}, true);
}

void WorldMapControl::EndYear() {
    // Month 0 means that the year on the map hasn't begun; ReturnToCampaign goes by it when it
    // chooses the screen.
    World::Current().CurrentMonth = 0;
    ++World::Current().CurrentYear;
    GameStatesManager::Instance().ChangeState("InternalAffairsState");
}

// By index: the beaten flee in new armies.
void WorldMapControl::StepArmies(float seconds) {
    const std::vector<ArmyPtr>& armies = DataManager::Instance().Armys;
    for (size_t i = 0; i < armies.size() && m_isShown && !m_isPause; ++i) {
        // Holds the army by its own pointer, since a meeting may add armies and so move the list's
        // storage.
        const ArmyPtr army = armies[i];
        if (!army->IsInPlay()) continue;
        const bool isSound = Guarded(army->Major, [&] { Meet(army, StepArmy(*army, seconds)); });
        // A fault stops this army alone; the rest still take their step.
        if (!isSound) Halt(*army);
        if (World::Current().HasForceFallen) return; // the campaign may be over
    }
}

bool WorldMapControl::CheckIsGameOver() {
    const CampaignEnd end = TestCampaignEnd();
    if (end == CampaignEnd::NotYet) return false;
    MapNews::Instance().End = end;
    // With events still to be told, End stays set and TellEnd closes the campaign later. The
    // answer is true either way.
    if (HistoricalEventsManager::Instance().m_listHappenEvent.empty()) EndCampaign();
    return true;
}

void WorldMapControl::EndCampaign() {
    // Reset at once, so that TellEnd doesn't end the campaign a second time.
    const bool hasWon = std::exchange(MapNews::Instance().End, CampaignEnd::NotYet) == CampaignEnd::Won;
    // A challenge notes no reign and leads back to the campaign instead of the start menu.
    if (World::Current().FuBenID != 0) return OnFubenOverHandle(hasWon ? "End" : "GameOver");
    if (hasWon) TakeWhatIsLeft();
    Reigns::Note(hasWon);
    Speak(Utility::SpokenText(World::Current().CurrentKing, hasWon ? Victory : Defeat),
          [] { GameStatesManager::Instance().ChangeState("StartMenuState"); });
}

void WorldMapControl::SetIsPause(bool isPause) {
    m_isPause = isPause;
    if (isPause) { // they would lie over what opens now
        FloatTipsControl::DestroyView();
        DeedView::DestroyView();
    }
    // Resuming ends a pick, and without a pick the ways are dropped. The input is on while the map
    // runs or a place is being picked, and off in any other pause.
    if (!isPause) IsSetTargetCity = false;
    if (!IsSetTargetCity) m_pickWays.clear();
    if (m_isShown) InputManager::Instance().SetEnable(!isPause || IsSetTargetCity);
}

void WorldMapControl::BeginPick(Handler<const std::string&> receiver, Ways ways, ArmyInfo army) {
    // Set before SetIsPause, which would otherwise clear the ways and disable the taps that the
    // pick needs.
    IsSetTargetCity = true;
    m_pickArmy = std::move(army);
    m_pickWays = std::move(ways);
    m_pickReceiver = std::move(receiver);
    SetIsPause(true);
}

void WorldMapControl::EndPick() {
    IsSetTargetCity = false;
    m_pickReceiver = {};
    // Leaves the pause as it was, but drops the ways and sets the input anew now that the pick is
    // over.
    SetIsPause(m_isPause);
}

void WorldMapControl::DeliverPick(const std::string& city) {
    // Each receiver is taken out before it is called, so one that sets itself again during the
    // call isn't wiped afterwards.
    std::exchange(SetTargetCityCallbackLua, {})(city);
    std::exchange(m_pickReceiver, {})(city);
}

WorldMapScene* WorldMapControl::Scene() const {
    return m_mapSceneRoot ? m_mapSceneRoot->Get<WorldMapScene>() : nullptr;
}

Ref<Object> WorldMapControl::MapSceneRoot() const {
    return m_mapSceneRoot;
}

Vec3 WorldMapControl::GetCityWorldPos(const std::string& city) const {
    return Utility::GetMapPosition(City(city).Pos);
}

void WorldMapControl::SetCameraMoveToCity(const std::string& city, Callback then) {
    SetCameraMoveToPoint(GetCityWorldPos(city), std::move(then));
}

void WorldMapControl::SetCameraMoveToPoint(Vec3 point, Callback then) {
    // Without a scene the callback isn't called either, so nothing that must happen may depend on
    // it.
    if (Scene()) MapCameraControl::Instance().GlideTo(point, std::move(then));
}
