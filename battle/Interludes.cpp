/*
 * Takes the player out of the campaign for a duel or tournament and settles the result on his
 * return. BeginInterlude leaves the kind and the interrupted screen in World::Current().Interlude,
 * and EndInterlude takes that record out for Settle, which tells whoever waits for the outcome.
 */
#include "battle/Interludes.h"

#include "battle/BattlePorts.h"
#include "battle/rules/GodDuel.h"
#include "core/GameStatesManager.h"
#include "world/World.h"
#include "world/WorldScreens.h"
#include "world/events/HistoricalEventsManager.h"

namespace {

void Settle(Interlude::Kind kind, bool hasWon) {
    const World& world = World::Current();
    switch (kind) {
    case Interlude::None: break;
    case Interlude::EventDuel: HistoricalEventsManager::Instance().FollowDuel(hasWon); break;
    case Interlude::GodDuel:
        WorldScreens::Instance().inform(world.CurrentKing, SettleGodDuel(world.m_selectSoloGeneral, hasWon),
                                        hasWon ? "BeastBeaten" : "BeastWon");
        break;
    case Interlude::CourtshipDuel: BattlePorts::Instance().courtshipDuelOver(hasWon); break;
    case Interlude::Tournament: BattlePorts::Instance().tournamentOver(); break;
    }
}

} // namespace

// It stands before the screens change, because the one that is left asks for it.
bool BeginInterlude(Interlude::Kind kind, const std::string& screen) {
    auto& screens = GameStatesManager::Instance();
    const std::string interrupted = screens.CurrentName();
    World::Current().Interlude = {kind, interrupted};
    screens.ChangeState(screen);
    // The name shows whether the change took place; if it is still the old one, the record is
    // taken back.
    if (screens.CurrentName() != interrupted) return true;
    World::Current().Interlude = {};
    return false;
}

Interlude::Kind EndInterlude() {
    // Emptied before it is settled, so a second call finds nothing to settle again.
    const Interlude over = std::exchange(World::Current().Interlude, {});
    Guarded("the end of an interlude", [&] { Settle(over.kind, over.hasWon); });
    return over.kind;
}
