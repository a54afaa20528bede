/*
 * Decides what becomes of an attack on a city or on another army. Each function first ends the
 * alliance between the two kings, then either settles the matter by computed duels or hands it
 * back. On Settled the result has already been passed on; on ForThePlayer or Challenge nothing is
 * settled yet, and the caller has to go on from there.
 */
#include "campaign/rules/Attacks.h"

#include "campaign/rules/Duels.h"
#include "campaign/rules/MapNews.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/WarResults.h"
#include "config/Language.h"
#include "world/GamePublic.h"

namespace {

long CountHealthy(const Names& generals) {
    return std::ranges::count_if(generals, [](const std::string& name) { return IsHealthy(General(name)); });
}

// A computer army that sees it is outnumbered, and has a home to go back to.
bool ShiesAway(const ArmyInfo& army, const CityInfo& city) {
    const GamePublic& game = GamePublic::Instance();
    if (game.Difficulty() == Options::Easy || city.King() != game.CurrentKing) return false;
    const long attackers = CountHealthy(army.Generals);
    const CityPtr home = game.DataManager.Citys.ValueOr(army.CityFrom);
    // Five healthy attackers turn back before seven healthy defenders, but not before six; seven
    // or more attackers never do. The home must still belong to the army's king.
    return attackers <= 6 && CountHealthy(city.Generals) >= attackers + 2 && home && home->King() == army.King;
}

} // namespace

AttackOutcome AttackCity(ArmyInfo& army, CityInfo& city, bool isSkip) {
    GamePublic& game = GamePublic::Instance();
    // Stands before the check for a gate, so attacking one ends the alliance too.
    game.RemoveAlliance(city.King(), army.King);
    if (game.CheckIsFuben(city.Name)) return AttackOutcome::Challenge;

    const bool isGods = game.IsGod(city.King());
    const bool isPlayers = !isSkip && (city.King() == game.CurrentKing || army.King == game.CurrentKing);
    // Asked before whose war it is: a place without a king falls without a fight, to the player as
    // well.
    if (city.King().empty()) {
        SettleSiege(army, city, true, false);
    } else if (!isPlayers) {
        // Against gods the duels are not even fought; the attacker has simply lost.
        const bool hasWon = !isGods && FightDuels(army.Generals, city.Generals);
        SettleSiege(army, city, hasWon, false);
    } else if (ShiesAway(army, city)) {
        using Utility::GetLanguageText;
        MapNews::Instance().Passing.push_back(GetLanguageText(army.Major) + "见" + GetLanguageText(city.Name) +
                                              "守军众多，不战而退。");
        // Turning back is settled as a lost siege.
        SettleSiege(army, city, false, false);
    } else {
        if (isGods) RestoreFully(city.Generals);
        return AttackOutcome::ForThePlayer;
    }
    return AttackOutcome::Settled;
}

AttackOutcome AttackArmy(ArmyInfo& army, ArmyInfo& enemy, bool isSkip) {
    GamePublic& game = GamePublic::Instance();
    game.RemoveAlliance(enemy.King, army.King);
    if (!isSkip && (army.King == game.CurrentKing || enemy.King == game.CurrentKing))
        return AttackOutcome::ForThePlayer;
    const bool hasWon = FightDuels(army.Generals, enemy.Generals);
    // The winner goes first; hasWon speaks for army, whose generals were the first list.
    SettleEncounter(hasWon ? army : enemy, hasWon ? enemy : army);
    return AttackOutcome::Settled;
}
