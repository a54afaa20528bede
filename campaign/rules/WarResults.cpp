/*
 * Carries the result of a war over to generals, armies and cities. SettleSiege ends in Conquer or
 * Repel, and SettleEncounter deals with two armies on the road. The battles have left captives
 * marked by Prisoner() in their own side's lists; TakeCaptives separates them from those who can
 * still flee or march, while the winner's marks are cleared. Awards and resentment come before the
 * changes of owner, and CheckIsKingOver comes last, when the loser's losses are complete.
 */
#include "campaign/rules/WarResults.h"

#include "campaign/rules/Deeds.h"
#include "campaign/rules/Downfall.h"
#include "campaign/rules/MapNews.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/Spoils.h"
#include "campaign/rules/WarPreparation.h"
#include "config/Language.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"
#include "world/GeneralNames.h"
#include "world/Victory.h"

namespace {

bool IsPlayer(const std::string& king) {
    return king == World::Current().CurrentKing;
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
    SetFree(generals);
    for (const std::string& name : generals) General(name).AddExperience();
}

// Out of the list, the last first.
Names TakeCaptives(Names& generals) {
    Names captives;
    // Collects first and erases afterwards, so the walk isn't disturbed. Generals left in the list
    // are free to flee or turn back.
    for (auto name = generals.rbegin(); name != generals.rend(); ++name)
        if (!General(*name).Prisoner().empty()) captives.push_back(*name);
    std::erase_if(generals, [&](const std::string& name) { return Holds(captives, name); });
    return captives;
}

// Sets the place alone; who holds them is not changed here.
void Imprison(const Names& generals, const CityInfo& city) {
    for (const std::string& name : generals) General(name).SetCity(city.Name);
}

// On the hardest level the computer's beaten generals are soon fit again.
void Revive(const Names& generals, const std::string& king) {
    if (GamePublic::Instance().Difficulty() != Options::Hard || IsPlayer(king)) return;
    for (const std::string& name : generals) {
        GeneralInfo& general = General(name);
        // Lifts to half and never lowers: with a base of 120, 20 becomes 60 and 80 stays 80.
        general.SetCurHP(std::max(general.CurHP(), general.BaseHP / 2));
        general.SetCurMP(std::max(general.CurMP(), general.BaseMP / 2));
    }
}

bool HasWayBack(const ArmyInfo& army) {
    return !army.CityFrom.empty() && army.CityFrom != army.CityTo;
}

// Back where it came from, else to a neighbour of `place`.
void TurnBack(ArmyInfo& army, const std::string& place) {
    Revive(army.Generals, army.King);
    // Captives have been taken out of the list by now, and the major or the wise may have been
    // among them.
    army.FindMajorWise();
    // The exchange hands Retreat the old origin and makes the old goal the new origin: an army
    // from A to B goes to A with CityFrom set to B. Without a way back, CityFrom stays as it is.
    Retreat(army, HasWayBack(army) ? std::exchange(army.CityFrom, army.CityTo) : GetCityEscapeTo(place, army.King));
}

// Beside which place an army looks for refuge after a battle on the road.
const std::string& PlaceBehind(const ArmyInfo& army) {
    // The reference points into the army. TurnBack reads it only where it leaves CityFrom alone.
    return army.CityFrom.empty() ? army.CityTo : army.CityFrom;
}

// The player had sent it farther.
void TellOfHalt(const ArmyInfo& army, const CityInfo& city) {
    using Utility::GetLanguageText;
    if (!IsPlayer(army.King) || army.CityTo.empty() || army.CityTo == city.Name) return;
    MapNews::Instance().Passing.push_back(GetLanguageText(army.Major) + "部留守" + GetLanguageText(city.Name) +
                                          "，未再往" + GetLanguageText(army.CityTo) + "。");
}

// Gods keep their place when they are beaten.
void AwardForSiege(const ArmyInfo& army, const CityInfo& city, bool hasArmyWon, bool wasFought) {
    if (!hasArmyWon) {
        if (IsPlayer(city.King()) && wasFought) AwardForDefence(army);
    } else if (IsPlayer(army.King) && !city.King().empty()) {
        GamePublic::Instance().IsGod(city.King()) ? AwardForGods(city) : AwardForConquest(city);
    }
}

void Conquer(ArmyInfo& army, CityInfo& city) {
    // Both are kept from before the conquest: the list of generals and the owner change below, yet
    // experience, news and the last check depend on them.
    const bool wasDefended = !city.Generals.empty();
    const std::string formerKing = city.King();
    // Must come before FleeFrom, so that captives don't flee with the rest.
    const Names captives = TakeCaptives(city.Generals);
    Revive(city.Generals, formerKing);
    FleeFrom(city);
    NoteConquest(city.Name, army.King, formerKing);
    // What the others think of it is the scripts' rule.
    if (!formerKing.empty()) LuaFunctionHelper::CallHook("Leagues.PlaceFalls", {city.Name, army.King, formerKing});
    city.SetKing(army.King);
    Names held = city.Prisons();
    Imprison(held, city);
    // The report of the war has told of those just captured; what remains are prisoners from
    // before.
    std::erase_if(held, [&](const std::string& name) { return Holds(captives, name); });
    TellOfHeldMen(held, army.King);

    SetFree(army.Generals);
    for (const std::string& name : army.Generals) {
        GeneralInfo& general = General(name);
        // Walking into an empty place earns no experience and leaves Escape as it was.
        if (wasDefended) {
            general.Escape = 0;
            general.AddExperience();
        }
        general.SetCity(city.Name);
    }
    city.Major = army.Major;
    city.Wise = army.Wise;
    city.FindMajorWise();
    Imprison(army.Prisons, city);
    city.SetMoney(city.Money() + army.Money);
    // Needs the army's goal, so it is told before Disband.
    TellOfHalt(army, city);
    Disband(army);
    CheckIsKingOver(formerKing);
}

void Repel(ArmyInfo& army, CityInfo& city) {
    Reward(city.Generals);
    // Taking the captives out decides the branch below: an army with nobody left loses its
    // prisoners and money to the city, any other keeps them and turns back.
    Imprison(TakeCaptives(army.Generals), city);
    if (army.Generals.empty()) {
        Imprison(army.Prisons, city);
        TellOfHeldMen(army.Prisons, city.King());
        city.SetMoney(city.Money() + army.Money);
        Disband(army);
    } else {
        TurnBack(army, city.Name);
    }
    CheckIsKingOver(army.King);
}

} // namespace

void TellOfHeldMen(const Names& prisoners, const std::string& captor) {
    if (!IsPlayer(captor)) return;
    // Own men and strangers get a message each, and a group without names gets none.
    for (const bool areOurs : {true, false}) {
        Names names;
        for (const std::string& name : prisoners)
            if ((General(name).King() == captor) == areOurs) names.push_back(Utility::GetLanguageText(name));
        if (names.empty()) continue;
        const std::string list = Join(names, "、");
        MapNews::Instance().Passing.push_back(areOurs ? "从敌营救回" + list + "。"
                                                      : "敌营所囚的" + list + "，如今归我看押。");
    }
}

void RestoreFully(const Names& generals) {
    for (const std::string& name : generals) {
        GeneralInfo& general = General(name);
        general.SetCurHP(general.BaseHP);
        general.SetCurMP(general.BaseMP);
        general.SetSoldierCur(general.SoldierMax);
        general.SetKnightCur(general.KnightMax);
    }
}

void SettleSiege(ArmyInfo& army, CityInfo& city, bool hasArmyWon, bool wasFought) {
    GamePublic& game = GamePublic::Instance();
    // Asked while the city still has its former owner, whom Conquer replaces.
    const bool isGods = game.IsGod(city.King());
    if (hasArmyWon && !isGods) Resent(city.King(), army.King);
    DismissGuards(army);

    // Has to run before Conquer, as it reads whose city it was.
    AwardForSiege(army, city, hasArmyWon, wasFought);

    if (!hasArmyWon) {
        TellOfRepulse(city.Name, army.King);
        return Repel(army, city);
    }
    if (IsPlayer(army.King) && isGods) {
        // The marks are cleared before Repel, so TakeCaptives finds nobody and the victorious army
        // turns back with all its generals.
        SetFree(army.Generals);
        RestoreFully(city.Generals);
        ++game.DefeatGodNum;
        return Repel(army, city);
    }
    Conquer(army, city);
}

void SettleEncounter(ArmyInfo& winner, ArmyInfo& loser) {
    Resent(loser.King, winner.King);
    if (IsPlayer(winner.King)) AwardForEncounter(loser);
    const CityPtr goal = DataManager::Instance().Citys.ValueOr(loser.CityTo);
    // An army beaten on its way to a place of the winner's counts as repulsed from there.
    if (goal && goal->King() == winner.King) TellOfRepulse(goal->Name, loser.King);
    Celebrate(winner);
    Reward(winner.Generals);

    Names captives = TakeCaptives(loser.Generals);
    if (loser.Generals.empty()) {
        // With no general left to guard them, the loser's own prisoners change hands too. They are
        // copied before Disband and get the winner's mark in the loop below.
        captives.insert(captives.end(), loser.Prisons.begin(), loser.Prisons.end());
        // Tells of the earlier prisoners alone, not of the generals just captured.
        TellOfHeldMen(loser.Prisons, winner.King);
        winner.Money += loser.Money;
        Disband(loser);
    } else {
        TurnBack(loser, PlaceBehind(loser));
    }
    for (const std::string& name : captives) {
        General(name).SetPrisoner(winner.King);
        winner.Prisons.push_back(name);
    }
    // Waits until the army is disbanded or turned back and its captives are handed over.
    CheckIsKingOver(loser.King);
}
