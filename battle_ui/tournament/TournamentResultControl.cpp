/*
 * Fills the tournament's bracket with the armies that reached each stage, then either offers the
 * player his next match or tells him how the tournament ended for him. The ClosingWords of the
 * TournamentManager decide between the two: while they are empty, both buttons show and a battle
 * may follow; otherwise the buttons are hidden and a message closes the tournament. The rounds and
 * the armies stay in that manager, and this view only reads them when it is created. Both ways out
 * go through Leave, which uninitializes the manager.
 */
#include "battle_ui/tournament/TournamentResultControl.h"

#include "battle/WarControl.h"
#include "battle_ui/rules/TournamentManager.h"
#include "config/Labels.h"
#include "core/GameStatesManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "court/rules/Player.h"
#include "engine/view/Image.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"
#include "world/ArmyInfo.h"

COMPONENT(TournamentResultControl)

namespace {

constexpr int RingTerrain = 0; // grass

TournamentManager& Tournament() {
    return TournamentManager::Instance();
}

void OnButtonStart() {
    const ArmyPtr opponent = Tournament().PrepareMatch();
    if (!opponent) return;
    WarControl::Instance().BeginEncounter(opponent, Tournament().MyArmy, RingTerrain);
    GameStatesManager::Instance().ChangeState("BattleSelectState");
}

// A lost final is no defeat to grieve over.
const char* SituationAtEnd() {
    // Being in the last round means that the army won, and being in the one before means that it
    // played the final. The winner may stand in both, so the win has to be asked for first.
    const TournamentManager& tournament = Tournament();
    if (Holds(tournament.GetRound(tournament.Stages), tournament.MyArmy)) return "TournamentWon";
    const bool wasInFinal = Holds(tournament.GetRound(tournament.Stages - 1), tournament.MyArmy);
    return wasInFinal ? "TournamentSecond" : "TournamentOver";
}

void Leave() {
    Tournament().UnInitialize();
}

} // namespace

void TournamentResultControl::Created() {
    ShowBracket();
    BindClick(m_buttonStart, OnButtonStart);
    BindClose(m_buttonCancel, [] { MessageBox::Show("是否退出战场?", &Leave, {}); });

    const std::string& closingWords = Tournament().ClosingWords;
    for (const Ref<Object> button : {m_buttonStart, m_buttonCancel}) button->SetActive(closingWords.empty());
    GameStatesManager::Instance().Prepare(closingWords.empty() ? "BattleSelectState" : "InternalAffairsState");
    if (closingWords.empty()) return;
    Inform(PlayerKing(), closingWords, SituationAtEnd(), {this, Leave});
}

void TournamentResultControl::ShowBracket() {
    int stages = 0;
    // The columns go in with 0, 1, 2 and 3 stages played, so their order in this list is their
    // meaning.
    for (const auto& column : {m_listName1, m_listName2, m_listName3, m_listName4}) ShowColumn(column, stages++);
}

void TournamentResultControl::ShowColumn(const std::vector<Ref<Object>>& places, int stagesPlayed) {
    const TournamentManager& tournament = Tournament();
    const auto armies =
        tournament.IsDecided(stagesPlayed) ? tournament.GetRound(stagesPlayed) : TournamentManager::Armies();
    // A place beyond the number of armies is disabled and otherwise left as the prefab has it,
    // which also keeps armies[i] in range below.
    for (size_t i = 0; i < places.size(); ++i) {
        Utility::SetButtonEnable(places[i], i < armies.size());
        if (i >= armies.size()) continue;
        const ArmyInfo& army = *armies[i];
        Ref(places[i]->Child("Unknown"))->SetActive(false);
        Utility::SetGeneralFace(places[i]->Child("Face"), army.Major);
        Utility::SetText(places[i], army.Major + "军");
        Utility::SetText(places[i]->Child("Realm"), army.Major == army.King ? "君主亲征" : army.King + "麾下");
        if (armies[i] == tournament.MyArmy) Ref(places[i]->Get<Image>())->SetPictureNamed("ui/button-primary");
        // The names are copied into the handler, which may run long after this loop's references
        // are gone.
        BindClick(places[i], [generals = army.Generals] {
            LuaFunctionHelper::CallFunction("SelectGeneralDataControl.Initialize",
                                            {Value(), Value::NewTable(Values(generals.begin(), generals.end()))});
        });
    }
}
