/*
 * Stores functions of the upper folders in the ports of the lower ones, so that battle, world and
 * interface code can call screens and rules that it does not include. ConnectPorts does it all in
 * one pass, partly through a function for each subject. Main::Created calls it first, before any
 * screen is registered and before the start-up job begins. Nothing is opened here: the stored
 * functions act when a port is called.
 */
#include "app/Ports.h"

#include "app/Configs.h"
#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle_ui/dispatch/CityBattlePanel_New.h"
#include "battle_ui/dispatch/SkipBattlePanel_New.h"
#include "battle_ui/display/BattleFightPanel_New.h"
#include "battle_ui/rules/TournamentManager.h"
#include "battle_ui/select/WarOutcomePanel.h"
#include "battle_ui/tournament/TournamentSelectControl.h"
#include "campaign/CampaignPorts.h"
#include "campaign/WorldMapControl.h"
#include "campaign/panels/Notices.h"
#include "campaign/rules/BattleResults.h"
#include "campaign/rules/War.h"
#include "config/Language.h"
#include "core/GameStatesManager.h"
#include "court/ConnectCourt.h"
#include "editors/import/ModCreatePanel.h"
#include "editors/mod/ModBackup.h"
#include "editors/mod/ModEditorPanel.h"
#include "editors/record/CheatMakerState.h"
#include "engine/view/Template.h"
#include "events/HistoricalEventsHappenControl.h"
#include "events/rules/EventResults.h"
#include "magic/ConnectMagic.h"
#include "magic/wise/WiseControl.h"
#include "records/RecordController.h"
#include "ui/Doors.h"
#include "ui/front/ScreenChange.h"
#include "ui/mods/Mods.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/FloatTipsControl.h"
#include "ui/toolkit/MessageBox.h"
#include "world/DataManager.h"
#include "world/StoryEvents.h"
#include "world/WorldScreens.h"

namespace {

using Words = const std::string&;

// Serves both the records' and the world's port, and leaves out the callback that MessageBox::Show
// can also take.
void ShowMessage(Words text) {
    MessageBox::Show(text);
}

void ConnectBattle() {
    ConnectStrategists();
    ConnectBattleDisplay();
    BattlePorts::Instance().say = &DialoguePanel::Show;
    // The WarControl is asked for when a duel begins, so the port holds no reference to one.
    WorldScreens::Instance().startDuel = [](Interlude::Kind kind, Words opponent, Words own) {
        WarControl::Instance().BeginDuel(kind, opponent, own);
    };
}

void ConnectCampaign() {
    Doors::Instance().PauseMap = [](bool isPause) {
        // Looked up at each call, since the screen changes after connecting. On any other screen
        // the call does nothing, so callers need not know which one is up.
        if (GameStatesManager::Instance().CurrentName() == "WorldMapState")
            WorldMapControl::Instance().SetIsPause(isPause);
    };
    Doors::Instance().PlaceTip = &PlaceTip;
    Doors::Instance().QuitChallenge = [] { WorldMapControl::Instance().OnQuitFuben(); };
    CampaignPorts::Instance().showDispatch = &CityBattlePanel_New::Show;
    CampaignPorts::Instance().sendBestFrom = &CityBattlePanel_New::ShowTargets;
    CampaignPorts::Instance().showWarPreview = &SkipBattlePanel_New::Show;
    CampaignPorts::Instance().showOutcome = &WarOutcomePanel::Show;
    // These two go into BattlePorts and not CampaignPorts, because here the battle calls and the
    // campaign answers.
    BattlePorts::Instance().battleOver = &EndBattle;
    BattlePorts::Instance().warOver = &Settle;
}

void ConnectRecordEditor() {
    Doors::Instance().OpenRecordEditor = &CheatMakerState::Open;
    // Unlike the door above, this changes the screen itself, behind the curtain. The inner lambda
    // captures nothing, so it does not matter when the curtain runs it.
    WorldScreens::Instance().openRecordEditor = [] {
        ChangeBehindCurtain([] { GameStatesManager::Instance().ChangeState("CheatMakerState"); });
    };
}

void ConnectHistory() {
    StoryEvents::Instance().carryOut = &CarryOutResults;
    StoryEvents::Instance().show = &HistoricalEventsHappenControl::Show;
    CampaignPorts::Instance().offerTournament = &TournamentSelectControl::Offer;
    // TournamentManager is reached through three ports: two from the battle, for a match's result
    // and for the end, and one from the world's screens. Each asks for the instance only when
    // called.
    BattlePorts::Instance().tournamentMatchOver = [](int result) { TournamentManager::Instance().OnWarResult(result); };
    BattlePorts::Instance().tournamentOver = [] { TournamentManager::Instance().Release(); };
    WorldScreens::Instance().endTournament = [] { TournamentManager::Instance().UnInitialize(); };
}

} // namespace

void ConnectPorts() {
    // Template belongs to the engine and gets its texts by id through this function, so it need
    // not know where they come from.
    Template::SetLanguageTexts([](int id) { return Utility::GetLanguageText(id); });
    // The same function that OpenMod runs at the start, so a later change of MOD loads everything
    // in the same order. The other port here, RenewScene, is filled in Main::Created, because its
    // function is private to Main.cpp.
    ModPorts::Instance().ReloadConfigs = LoadConfigs;
    Doors::Instance().OpenModEditor = &ModEditorPanel::Show;
    Doors::Instance().OpenModBackups = [] { ModBackup::Show(); };
    Doors::Instance().OpenModCreation = [] { ModCreatePanel::Show(true); };

    auto& records = RecordScreens::Instance();
    records.showTip = [](Words text) { FloatTipsControl::Show(text); };
    records.hideTip = &FloatTipsControl::Hide;
    records.showMessage = &ShowMessage;

    auto& world = WorldScreens::Instance();
    world.showMessage = &ShowMessage;
    // The port carries a single callback, so the third argument of Offer stays empty.
    world.ask = [](Words question, Callback onOK) { MessageBox::Offer(question, onOK, {}); };
    world.inform = [](Words general, Words notice, Words situation) { Inform(general, notice, situation); };

    // ConnectBattle, ConnectCampaign and ConnectHistory all write to BattlePorts, but each to
    // members of its own, so none overwrites another's. A new entry should keep to that.
    ConnectBattle();
    ConnectMagic();
    ConnectCourt();
    ConnectCampaign();
    ConnectRecordEditor();
    ConnectHistory();
}
