#include "campaign/year/InternalAffairsState.h"

#include "campaign/CampaignPorts.h"
#include "campaign/WorldMapControl.h"
#include "core/GameStatesManager.h"
#include "core/Random.h"
#include "core/SoundController.h"
#include "core/pack/ResourcesManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "court/people/InternalAffairsPanel_New.h"
#include "court/rules/Affairs.h"
#include "engine/view/Views.h"
#include "records/RecordController.h"
#include "records/RecordSection.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/MessageBox.h"
#include "world/GamePublic.h"
#include "world/events/HistoricalEventsManager.h"

#include <pugixml.hpp>

namespace {

constexpr int DuelEveryYears = 3, DuelPercent = 30;
constexpr int StepsBeforeAQuestion = 3; // in which scripts that wait for quiet have their say first

// Questions that the player is still to be asked. They outlast whatever interrupts the year's affairs, and are saved:
// the year's own save is made before he has heard them.
struct Agenda {
    static Agenda& Current() { return World::Current().Part<Agenda>(); }

    bool tournament = false, duel = false;
    bool isAsking = false; // the first of them
};

void WriteAgenda(pugi::xml_node body) {
    const Agenda agenda = Agenda::Current();
    if (!agenda.tournament && !agenda.duel) return;
    pugi::xml_node element = body.append_child("Agenda");
    element.append_attribute("Tournament") = agenda.tournament;
    element.append_attribute("Duel") = agenda.duel;
}

void ReadAgenda(pugi::xml_node body) {
    const pugi::xml_node element = body.child("Agenda");
    Agenda::Current() = {element.attribute("Tournament").as_bool(), element.attribute("Duel").as_bool()};
}

const RecordSection::Registration
    Section({.order = 1110, .write = WriteAgenda, .read = ReadAgenda, .comesAgain = "Agenda"});

// Once in each year that is a multiple.
bool TakeTurn(int everyYears, int& lastYear) {
    const int year = World::Current().CurrentYear;
    return year % everyYears == 0 && std::exchange(lastYear, year) != year;
}

// One of the two at each entry.
void NoteOffers(World& world) {
    if (TakeTurn(Affairs::TournamentEveryYears, world.TournamentTime))
        Agenda::Current().tournament = true;
    else if (!world.ListGod.empty() && TakeTurn(DuelEveryYears, world.SoloYear))
        Agenda::Current().duel = DrawPercent() < DuelPercent;
}

// Only now, so that whoever closes the window on a question hears it again.
void DropAnswered() {
    Agenda& agenda = Agenda::Current();
    if (std::exchange(agenda.isAsking, false)) (agenda.tournament ? agenda.tournament : agenda.duel) = false;
}

void AskNextOffer() {
    DropAnswered();
    Agenda& agenda = Agenda::Current();
    agenda.isAsking = agenda.tournament || agenda.duel;
    if (agenda.tournament)
        CampaignPorts::Instance().offerTournament();
    else if (agenda.duel)
        GamePublic::Instance().ShowSoloDialogue();
}

// An event may have taken it from him.
bool HasPlayerAForce() {
    return DataManager::Instance().Kings.Contains(World::Current().CurrentKing);
}

// Also in a menu that he has opened: a question would cover it.
bool IsPlayerEngaged() {
    const Ref<InternalAffairsPanel_New> court = InternalAffairsPanel_New::Instance();
    const bool isInMenu = court && !Views::IsWithinReach(*court->m_buttonEnd);
    return isInMenu || DialoguePanel::Instance() || MessageBox::IsAnyOpen();
}

} // namespace

void InternalAffairsState::Prepare() {
    InternalAffairsPanel_New::Prefetch();
}

void InternalAffairsState::Open(Interlude::Kind ended) {
    GamePublic& game = GamePublic::Instance();
    std::erase_if(game.ListGod, [&](const std::string& god) { return !game.DataManager.Kings.Contains(god); });
    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    // What follows a duel was looked for at its end. One that waits, in a loaded game, must not be overtaken.
    if (ended != Interlude::EventDuel && !events.IsSoloMode) events.CheckEvents();
    events.TellEvents();

    // Also after a tournament. Those of a loaded game had begun when it was saved.
    if (ended == Interlude::None && !game.IsLoadRecord) {
        LuaFunctionHelper::CallFunction("OnInternamAffairsEnter.OnInternamAffairsEnter");
        game.CheakNewChild();
    }
    const bool isUnattended = WorldMapControl::Instance().IsUnattended;
    if (!isUnattended && ended != Interlude::EventDuel) NoteOffers(game);
    m_quietSteps = 0;
    if (const GeneralPtr ruler = game.DataManager.Generals.ValueOr(game.CurrentKing)) ruler->GetTitle();
    if (isUnattended) return;

    if (game.IsAutoSave && !game.IsLoadRecord && HasPlayerAForce())
        RecordController::Instance().SaveRecord(RecordController::AUTO_SAVE_INDEX);
    LuaFunctionHelper::CallFunction("InternalAffairsState.OnEnter");
    InternalAffairsPanel_New::Show();
    SoundController::Instance().PlayBackgroundMusic("14");
    WorldMapControl::Instance().Prefetch();
}

// One after the other: the events with their duels, what the scripts have to say, the tournament, the gods.
void InternalAffairsState::Update() {
    const bool isBusy = HistoricalEventsManager::Instance().TellEvents() || IsPlayerEngaged();
    m_quietSteps = isBusy ? 0 : m_quietSteps + 1;
    if (m_quietSteps != StepsBeforeAQuestion) return;
    if (HasPlayerAForce()) return AskNextOffer();
    Affairs::End(); // the map tells him that he has lost
    GameStatesManager::Instance().ChangeState("WorldMapState");
}

void InternalAffairsState::Close(bool isItsWorld) {
    InternalAffairsPanel_New::DestroyView();
    if (isItsWorld) DropAnswered();
    if (isItsWorld && World::Current().Interlude.kind == Interlude::None)
        LuaFunctionHelper::CallFunction("OnInternamAffairsExit.OnInternamAffairsExit");
    ResourcesManager::Instance().UnloadUnusedAssets();
}
