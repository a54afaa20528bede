/*
 * Carries a war from the meeting of two sides to its effects on the map. Between sets it up,
 * CanBegin checks that it still makes sense, and Attack either decides it at once or leaves it for
 * the player to fight. Settle then needs a winner and moves captives, armies, money and places
 * accordingly. The player's side is the right one, which IsPlayers and GiveUp rely on, and what he
 * should hear of goes into MapNews.
 */
#include "campaign/rules/War.h"

#include "campaign/rules/Deeds.h"
#include "campaign/rules/Downfall.h"
#include "campaign/rules/Duels.h"
#include "campaign/rules/MapNews.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/Parties.h"
#include "campaign/rules/Spoils.h"
#include "campaign/rules/WarPreparation.h"
#include "campaign/rules/WarReport.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"
#include "world/Invariants.h"
#include "world/chronicle/Accounts.h"

namespace {

bool IsPlayer(const std::string& king) {
    return king == World::Current().CurrentKing;
}

bool IsPlayers(const WarHandover& war) {
    return IsPlayer(war.KingOf(Side::Right));
}

int CountHealthy(const Names& generals) {
    return std::ranges::count_if(generals, [](const std::string& name) { return IsHealthy(General(name)); });
}

// A computer army that sees it is outnumbered, and has a home to go back to.
bool ShiesAway(const ArmyInfo& army, const CityInfo& city) {
    const GamePublic& game = GamePublic::Instance();
    if (game.Difficulty() == Options::Easy || !IsPlayer(city.King())) return false;
    const CityPtr home = game.DataManager.Citys.ValueOr(army.CityFrom);
    // The home must still belong to the army's king; one that has lost it fights on against any
    // number.
    return IsOutnumbered(CountHealthy(army.Generals), CountHealthy(city.Generals)) && home && home->King() == army.King;
}

// As a row of duels, until a side has nobody left.
void Compute(WarHandover& war) {
    const Side defender = Other(war.Attacker());
    // The defender wins unless the duels say otherwise. Against gods none are fought, so a
    // computed attack on them fails without losses.
    war.SetWinner(defender);
    if (!IsAgainstGods(war)) {
        const auto menOf = [&](Side side) { return DataManager::Instance().CountMen(*war.GetGenerals(side)); };
        // Counted before the duels, because the fallen are the difference: 400 men before and 250
        // after add 150.
        const PerSide<int> men{menOf(Side::Left), menOf(Side::Right)};
        if (FightDuels(*war.GetGenerals(war.Attacker()), *war.GetGenerals(defender))) war.SetWinner(war.Attacker());
        for (Side side : BothSides) war.MenFallen[side] += std::max(men[side] - menOf(side), 0);
        // The whole beaten side is made inactive, which is the state that IsWarOver looks for.
        for (const GeneralPtr& beaten : GeneralsOf(war, Other(war.Winner()))) beaten->IsActive = false;
    }
    if (IsPlayers(war)) MapNews::Instance().Report = ReportOfWar(war);
}

// Who has run away lives.
int DeadOf(const WarHandover& war, Side side) {
    const auto& losses = war.LostInWar[side].men;
    const auto fled = losses.find(Losses::Flight);
    return std::max(war.MenFallen[side] - (fled == losses.end() ? 0 : fled->second), 0);
}

void Resent(const std::string& loser, const std::string& winner) {
    if (const KingPtr force = DataManager::Instance().GetKingInfo(loser); force && loser != KingInfo::Bandits())
        force->OnWarCloseness(winner);
}

// What follows is the scripts' rule.
void TellOfRepulse(const std::string& city, const std::string& attacker) {
    LuaFunctionHelper::CallHook("Leagues.SiegeFails", {city, attacker});
}

void SetFree(const Names& generals) {
    for (const std::string& name : generals)
        if (!General(name).Prisoner().empty()) General(name).SetPrisoner("");
}

void Reward(const Names& generals) {
    for (const std::string& name : generals) General(name).AddExperience();
}

// Out of the list, the last first.
Names TakeCaptives(Names& generals) {
    Names captives;
    for (auto name = generals.rbegin(); name != generals.rend(); ++name)
        if (!General(*name).Prisoner().empty()) captives.push_back(*name);
    std::erase_if(generals, [&](const std::string& name) { return Holds(captives, name); });
    return captives;
}

void Imprison(const Names& generals, const CityInfo& city) {
    for (const std::string& name : generals) General(name).SetCity(city.Name);
}

// On the hardest level the computer's beaten generals are soon fit again.
void Revive(const Names& generals, const std::string& king) {
    if (GamePublic::Instance().Difficulty() != Options::Hard || IsPlayer(king)) return;
    for (const std::string& name : generals) {
        GeneralInfo& general = General(name);
        // Raises to half and never lowers: with a base of 100, 20 becomes 50 and 70 stays.
        general.SetCurHP(std::max(general.CurHP(), general.BaseHP / 2));
        general.SetCurMP(std::max(general.CurMP(), general.BaseMP / 2));
    }
}

// An army whose origin is also its goal has no other end of the road to run to.
bool HasWayBack(const ArmyInfo& army) {
    return !army.CityFrom.empty() && army.CityFrom != army.CityTo;
}

// Back where it came from, else to a neighbour of `place`.
void TurnBack(ArmyInfo& army, const std::string& place) {
    Revive(army.Generals, army.King);
    // The commander may be among the captives just taken out, so the officers are chosen again
    // from those who are left.
    army.FindMajorWise();
    // The two ends of the march change places: beaten on the way from A to B, it runs to A and has
    // B as its origin.
    Retreat(army, HasWayBack(army) ? std::exchange(army.CityFrom, army.CityTo) : GetCityEscapeTo(place, army.King));
}

// Beside which place an army looks for refuge after a battle on the road.
const std::string& PlaceBehind(const ArmyInfo& army) {
    // This is a reference into the army itself. TurnBack may overwrite CityFrom, but only in the
    // branch that does not read `place`.
    return army.CityFrom.empty() ? army.CityTo : army.CityFrom;
}

// The player had sent it farther.
void TellOfHalt(const ArmyInfo& army, const CityInfo& city) {
    if (!IsPlayer(army.King) || army.CityTo.empty() || army.CityTo == city.Name) return;
    MapNews::Instance().Passing.push_back(army.Major + "部留守" + city.Name + "，未再往" + army.CityTo + "。");
}

// With its prisoners and its money.
void DisbandIn(CityInfo& city, ArmyInfo& army) {
    // Prisoners and money are handed over first, since disbanding requires that its people have
    // been given other places.
    Imprison(army.Prisons, city);
    city.SetMoney(city.Money() + army.Money);
    Disband(army);
}

void Occupy(ArmyInfo& army, CityInfo& city) {
    for (const std::string& name : army.Generals) General(name).SetCity(city.Name);
    city.Major = army.Major;
    city.Wise = army.Wise;
    // Runs after the army's officers have been copied, and after its generals have been moved into
    // the city from which officers are chosen.
    city.FindMajorWise();
    // Told while the army still has its goal; the next step disbands it.
    TellOfHalt(army, city);
    DisbandIn(city, army);
}

void Conquer(ArmyInfo& army, CityInfo& city) {
    // Noted now, because the flight and the new owner change both the garrison and the king.
    const bool wasDefended = !city.Generals.empty();
    const std::string formerKing = city.King();
    // Taken out before the others flee, or they would escape with them.
    const Names captives = TakeCaptives(city.Generals);
    Revive(city.Generals, formerKing);
    // The place must still be the old king's here, as the garrison looks for a refuge of its own
    // king's. SetKing therefore comes later.
    FleeFrom(city);
    NoteConquest(city.Name, army.King, formerKing);
    // What the others think of it is the scripts' rule.
    if (!formerKing.empty()) LuaFunctionHelper::CallHook("Leagues.PlaceFalls", {city.Name, army.King, formerKing});
    city.SetKing(army.King);
    MapNews::Instance().PlacesTaken.push_back(city.Name);
    Names held = city.Prisons();
    Imprison(held, city);
    // What remains are the men who were held here before the war; the captives of this battle are
    // not announced among them.
    std::erase_if(held, [&](const std::string& name) { return Holds(captives, name); });
    TellOfHeldMen(held, army.King);

    // Walking into an empty place brings no experience and leaves Escape as it was.
    if (wasDefended) {
        Reward(army.Generals);
        for (const std::string& name : army.Generals) General(name).Escape = 0;
    }
    Occupy(army, city);
    // Asked last, when the place has changed hands and its loss counts.
    CheckIsKingOver(formerKing);
}

// Also the end of a victory over gods, who keep their place: the army then turns back although it
// has won.
void Repel(ArmyInfo& army, CityInfo& city) {
    Reward(city.Generals);
    Imprison(TakeCaptives(army.Generals), city);
    CheckIsKingOver(army.King); // an heir who marches with the army takes command
    // Whoever is left turns back with the army's prisoners and money. Only when nobody is left do
    // these fall to the city.
    if (!army.Generals.empty()) return TurnBack(army, city.Name);
    TellOfHeldMen(army.Prisons, city.King());
    DisbandIn(city, army);
}

void SettleSiege(const WarHandover& war, ArmyInfo& army, CityInfo& city) {
    GamePublic& game = GamePublic::Instance();
    const bool isGods = game.IsGod(city.King()), isPlayers = IsPlayer(army.King);
    if (war.Winner() != war.Attacker()) {
        // Spoils need a battle that was fought. They are given before Repel, which may choose
        // another major or disband the army whose major the line names.
        if (IsPlayer(city.King()) && war.BattlesFought > 0) AwardForDefence(army);
        TellOfRepulse(city.Name, army.King);
        Repel(army, city);
    } else if (isGods && isPlayers) { // they keep their place
        AwardForGods(city);
        // They stay as defenders, so they are made whole for the next comer.
        RestoreFully(city.Generals);
        ++game.DefeatGodNum;
        Repel(army, city);
    } else {
        if (!isGods) Resent(city.King(), army.King);
        // Before Conquer, which replaces both the major named in the line and the king asked for
        // here.
        if (isPlayers && !city.King().empty()) AwardForConquest(city);
        Conquer(army, city);
    }
}

void SettleEncounter(ArmyInfo& winner, ArmyInfo& loser) {
    Resent(loser.King, winner.King);
    if (IsPlayer(winner.King)) AwardForEncounter(loser);
    const CityPtr goal = DataManager::Instance().Citys.ValueOr(loser.CityTo);
    // The loser was marching on a place of the winner's, so its siege counts as failed although it
    // never got there.
    if (goal && goal->King() == winner.King) TellOfRepulse(goal->Name, loser.King);
    Celebrate(winner);
    Reward(winner.Generals);

    const auto lead = [&](const Names& captives) {
        // The winner's king becomes their captor and his army takes them along. This serves both
        // the men caught now and, further down, those whom the loser was leading.
        for (const std::string& name : captives) General(name).SetPrisoner(winner.King);
        winner.Prisons.insert(winner.Prisons.end(), captives.begin(), captives.end());
    };
    lead(TakeCaptives(loser.Generals));
    CheckIsKingOver(loser.King);
    // An army with generals left keeps its prisoners and money and runs; otherwise everything
    // passes to the winner.
    if (!loser.Generals.empty()) return TurnBack(loser, PlaceBehind(loser));
    TellOfHeldMen(loser.Prisons, winner.King);
    lead(loser.Prisons);
    winner.Money += loser.Money;
    Disband(loser);
}

// The player's beaten may run to a stranger's gate; he can send them elsewhere.
void TellOfStrays() {
    for (const ArmyPtr& army : DataManager::Instance().Armys) {
        const CityPtr goal = DataManager::Instance().Citys.ValueOr(army->CityTo);
        // No time spent in the state means that it fled just now, so armies already running are
        // not told of again after each war.
        const bool hasJustFled = army->State == ArmyInfo::Retreating && army->SecondsInState == 0;
        if (hasJustFled && IsPlayer(army->King) && goal && !goal->King().empty() && !IsPlayer(goal->King()))
            MapNews::Instance().Passing.push_back(TellOfStray(*army));
    }
}

} // namespace

WarHandover Between(const ArmyPtr& army, const CityInfo& city) {
    WarHandover war;
    // He defends his own cities; any other siege is set up as an attack, even one in which he has
    // no part.
    IsPlayer(city.King()) ? war.BeginDefence(army, city.Name, 0) : war.BeginAttack(city.Name, army, 0);
    return war;
}

WarHandover Between(const ArmyPtr& army, const ArmyPtr& enemy) {
    WarHandover war;
    const bool isPlayerAttacked = IsPlayer(enemy->King);
    // The first army stands on the left, the second on the right. The player, if attacked, is thus
    // moved to the right, and Comer keeps track of where `army` went.
    isPlayerAttacked ? war.BeginEncounter(army, enemy, 0) : war.BeginEncounter(enemy, army, 0);
    war.Comer = isPlayerAttacked ? Side::Left : Side::Right;
    return war;
}

// An army may have been disbanded since the meeting, so it must still be in play; a city only has
// to exist. Two sides of one king have no war.
bool CanBegin(const WarHandover& war) {
    const auto isThere = [&](Side side) {
        const ArmyPtr army = war.ArmyOf(side);
        return army ? army->IsInPlay() : bool(war.CityOf(side));
    };
    return war.WarResult == WarHandover::NoResult && std::ranges::all_of(BothSides, isThere) &&
           war.KingOf(Side::Left) != war.KingOf(Side::Right);
}

AttackOutcome Attack(WarHandover& war, bool isSkip) {
    GamePublic& game = GamePublic::Instance();
    const Side defender = Other(war.Attacker());
    const ArmyInfo& army = *war.ArmyOf(war.Attacker());
    const CityPtr city = war.CityAttacked();
    // Attacking ends the alliance whatever comes of it, even at the gate of a challenge or when
    // the army then shies away.
    game.RemoveAlliance(war.KingOf(defender), army.King);
    // Returns without a winner and without Settle: nothing on the map changes hands here.
    if (city && game.CheckIsFuben(city->Name)) return AttackOutcome::Challenge;

    // Comes before the computed war, so that a place without owner is taken without a duel.
    if (city && city->King().empty()) {
        war.SetWinner(war.Attacker());
    } else if (isSkip || !IsPlayers(war)) {
        Compute(war);
    } else if (city && ShiesAway(army, *city)) {
        MapNews::Instance().Passing.push_back(army.Major + "见" + city->Name + "守军众多，不战而退。");
        war.SetWinner(defender);
    } else {
        // The city is there, as IsAgainstGods holds only for one. The gods start each battle that
        // he fights himself at full strength.
        if (IsAgainstGods(war)) RestoreFully(city->Generals);
        // Left unsettled: Settle has to follow once the battle has a winner.
        return AttackOutcome::ForThePlayer;
    }
    Settle(war);
    return AttackOutcome::Settled;
}

// Four shy away from six but not from five, and seven come against any number.
bool IsOutnumbered(int attackers, int defenders) {
    constexpr int Host = 7, Shield = 2; // a large army comes nevertheless; so many more deter any other
    return attackers < Host && defenders >= attackers + Shield;
}

bool IsAgainstGods(const WarHandover& war) {
    const CityPtr city = war.CityAttacked();
    return city && GamePublic::Instance().IsGod(city->King());
}

// Needs the winner to be set, as it looks at the other side. A side without generals counts as
// beaten.
bool IsWarOver(const WarHandover& war) {
    return std::ranges::none_of(GeneralsOf(war, Other(war.Winner())), &GeneralInfo::IsActive);
}

// The left side wins because the player stands on the right. This sets only the winner and the
// report; the effects are left to Settle.
void GiveUp(WarHandover& war) {
    war.SetWinner(Side::Left);
    if (!World::Current().IsTournament()) MapNews::Instance().Report = ReportOfWar(war);
}

void Settle(WarHandover& war) {
    war.LetAllAct();
    DismissGuards();
    const Side winner = war.Winner(), loser = Other(winner);
    const Names *winners = war.GetGenerals(winner), *losers = war.GetGenerals(loser);
    if (war.WarResult == WarHandover::NoResult || !winners || !losers) return; // a script has named no army or city
    // A second call for the same war stops here; otherwise experience, spoils and captives would
    // be handed out twice.
    if (std::exchange(war.IsSettled, true)) return;
    if (IsPlayers(war)) Accounts::Instance().Dead += DeadOf(war, Side::Right);
    // The winner's men who were caught in battle come free before captives are taken, so that a
    // victorious army or garrison loses nobody.
    SetFree(*winners);
    if (const CityPtr city = war.CityAttacked())
        SettleSiege(war, *war.ArmyOf(war.Attacker()), *city);
    else
        SettleEncounter(*war.ArmyOf(winner), *war.ArmyOf(loser));
    // Only now are the beaten on the run, with their new goals set.
    if (IsPlayers(war)) TellOfStrays();
    WorldInspector::Instance().Inspect("after a war");
}

void TellOfHeldMen(const Names& prisoners, const std::string& captor) {
    if (!IsPlayer(captor)) return;
    // Two rounds, the captor's own men first: these are told of as rescued, the others as
    // prisoners taken over.
    for (const bool areOurs : {true, false}) {
        Names names;
        for (const std::string& name : prisoners)
            if ((General(name).King() == captor) == areOurs) names.push_back(name);
        if (names.empty()) continue;
        const std::string list = Join(names, "、");
        MapNews::Instance().Passing.push_back(areOurs ? "从敌营救回" + list + "。"
                                                      : "敌营所囚的" + list + "，如今归我看押。");
    }
}

// Fills up health, magic, soldiers and knights, but does not touch whether a general is active or
// a prisoner.
void RestoreFully(const Names& generals) {
    for (const std::string& name : generals) {
        GeneralInfo& general = General(name);
        general.SetCurHP(general.BaseHP);
        general.SetCurMP(general.BaseMP);
        general.SetSoldierCur(general.SoldierMax);
        general.SetKnightCur(general.KnightMax);
    }
}
