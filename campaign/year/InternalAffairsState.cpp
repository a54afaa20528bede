#include "campaign/year/InternalAffairsState.h"

#include "campaign/CampaignPorts.h"
#include "campaign/WorldMapControl.h"
#include "core/GameStatesManager.h"
#include "core/Random.h"
#include "core/SoundController.h"
#include "core/pack/ResourcesManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "court/people/InternalAffairsPanel_New.h"
#include "records/RecordController.h"
#include "ui/toolkit/MessageBox.h"
#include "world/GamePublic.h"
#include "world/WorldScreens.h"
#include "world/events/HistoricalEventsManager.h"

namespace {

constexpr int TournamentEveryYears = 5, TournamentTeam = 5;
constexpr int DuelEveryYears = 3, DuelPercent = 30;

// The year's affairs go on afterwards, or did before.
bool IsInterlude(const World& world) {
    return world.IsTournament || world.IsLoadRecord || world.IsInternalAffairsSolo || world.IsMarrySolo;
}

void OnButtonTournamentOK() {
    if (std::ssize(King(World::Current().CurrentKing).Generals) < TournamentTeam)
        return MessageBox::Show("参赛势力武将数不能小于5人...");
    CampaignPorts::Instance().showTournament();
}

bool OfferTournament(World& world) {
    if (world.CurrentYear % TournamentEveryYears != 0 || world.TournamentTime == world.CurrentYear) return false;
    if (!CampaignPorts::Instance().showTournament) return false;
    world.TournamentTime = world.CurrentYear;
    MessageBox::Show("五年一度的比武大赛开始了, 是否参加比赛?", &OnButtonTournamentOK, {});
    return true;
}

void MayOfferDuel(GamePublic& game) {
    if (game.ListGod.empty() || game.CurrentYear % DuelEveryYears != 0 || game.SoloYear == game.CurrentYear) return;
    game.SoloYear = game.CurrentYear;
    if (Random::Rules().Range(0, 100) < DuelPercent && WorldScreens::Instance().startDuel) game.ShowSoloDialogue();
}

} // namespace

void InternalAffairsState::Prepare() {
    InternalAffairsPanel_New::Prefetch();
}

void InternalAffairsState::OnEnter() {
    GamePublic& game = GamePublic::Instance();
    std::erase_if(game.ListGod, [&](const std::string& god) { return !game.DataManager.Kings.Contains(god); });
    game.CheckHistoricalEvent();
    if (GameStatesManager::Instance().CurrentName() != Name()) return; // an event has begun a duel

    const bool isBackFromDuel = HistoricalEventsManager::Instance().IsComebackFromSoloMode;
    if (!IsInterlude(game) && !isBackFromDuel) {
        LuaFunctionHelper::CallFunction("OnInternamAffairsEnter.OnInternamAffairsEnter");
        game.CheakNewChild();
    }
    const bool isUnattended = WorldMapControl::Instance().IsUnattended;
    if (!isBackFromDuel && !isUnattended && !OfferTournament(game)) MayOfferDuel(game);
    game.IsTournament = false;
    if (const GeneralPtr ruler = game.DataManager.Generals.ValueOr(game.CurrentKing)) ruler->GetTitle();
    if (isUnattended) return;

    if (game.IsAutoSave && !game.IsLoadRecord)
        RecordController::Instance().SaveRecord(RecordController::AUTO_SAVE_INDEX);
    LuaFunctionHelper::CallFunction("InternalAffairsState.OnEnter");
    InternalAffairsPanel_New::Show();
    SoundController::Instance().PlayBackgroundMusic("14");
    WorldMapControl::Instance().Prefetch();
}

void InternalAffairsState::OnExit() {
    InternalAffairsPanel_New::DestroyView();
    if (!IsInterlude(World::Current()) && !HistoricalEventsManager::Instance().IsSoloMode)
        LuaFunctionHelper::CallFunction("OnInternamAffairsExit.OnInternamAffairsExit");
    ResourcesManager::Instance().UnloadUnusedAssets();
}
