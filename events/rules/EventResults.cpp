/*
 * Carries out the results of an event on the campaign's world. CarryOutResults takes the entries
 * in order, so a later result meets the world as an earlier one left it, and overload resolution
 * picks the Apply for each record. An Apply checks its cells for empty names first, then looks the
 * names up, and answers a refusal with its reason. A refusal ends in the log as a warning, while a
 * lookup that throws is left to Guarded; neither keeps the next result from its turn.
 */
#include "events/rules/EventResults.h"

#include "campaign/rules/MapNews.h"
#include "campaign/rules/Marches.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Log.h"
#include "world/MyPathfinding.h"
#include "world/Succession.h"
#include "world/ThroneName.h"
#include "world/events/HistoricalEventsManager.h"

using namespace HistoricalEventsDefine;

namespace {

// Bounds of the share that a disaster takes away, not of what is left.
constexpr float LeastDisasterShare = 0.3f, MostDisasterShare = 0.7f;

Outcome Incomplete() {
    return Outcome::Refused("a name is missing");
}

// One empty Value among the cells is enough for false.
bool AreNamed(const auto&... cells) {
    return (!cells.Value.empty() && ...);
}

// None when it has fallen or not yet risen. Throws for a name that nobody has.
KingPtr ForceOf(const std::string& ruler) {
    const KingPtr force = DataManager::Instance().GetKingInfo(ruler);
    // Called for its exception alone, which tells a name that nobody has from a general who merely
    // rules no force.
    if (!force) General(ruler);
    return force;
}

Outcome NoForce(const std::string& ruler) {
    return Outcome::Refused(ruler + " rules no force");
}

// From wherever he is, a prison too.
Outcome Enlist(GeneralInfo& general, const KingInfo& force) {
    if (force.Generals.empty()) return Outcome::Refused(force.Name + " has neither city nor army");
    // A general of another king changes sides. One who already belongs to this force but is held
    // prisoner only has to be brought back to it. One who serves it at liberty is left as he is,
    // and that counts as success.
    if (general.King() != force.Name)
        general.ChangeTheKing(std::string(force.Name));
    else if (!general.Prisoner().empty())
        general.JoinToTheKing(force.Name);
    return {};
}

// Taken by a result that has none of its own.
template<class Record> Outcome Apply(const Record&) {
    // The condition depends on Record, so it fails only when this template is chosen for a result.
    // An overload written for the record's own type is preferred to the template, and
    // CarryOutResults calls Apply for results alone.
    static_assert(
        Record::Kind.role != Role::Result,
        "this result does nothing: write its `Outcome Apply(const ...Data&)` in events/rules/EventResults.cpp");
    return {};
}

Outcome Apply(const KingUpData& succession) {
    if (!AreNamed(succession.OldKingName, succession.NewKingName)) return Incomplete();
    const std::string& oldName = General(succession.OldKingName.Value).Name;
    GeneralInfo& heir = General(succession.NewKingName.Value);
    const KingPtr old = ForceOf(oldName);
    if (!old) return NoForce(oldName);
    if (heir.Name == oldName) return Outcome::Refused("he would succeed himself");
    // The heir has to belong to the old king's force before it passes to him. One who is a ruler
    // already is not enlisted.
    if (!heir.IsRuler())
        if (Outcome enlisted = Enlist(heir, *old); !enlisted) return enlisted;

    TransferForce(oldName, heir.Name, Inheritance::Banner);
    // The player goes on as the heir when his own king is succeeded; otherwise CurrentKing would
    // name one whose force has passed on.
    if (std::string& player = World::Current().CurrentKing; player == oldName) player = heir.Name;
    TakeThroneName(General(oldName)); // that of a king who has given his throne up
    return {};
}

// The loss is cut to a whole number: with a share of 0.5, 1001 loses 500 and keeps 501. A single
// one always stays, and 0 remains 0. The share is drawn anew at each call, so people, morale and
// troops shrink by different parts.
int AfterDisaster(int number) {
    return number - int(number * Random::Rules().Between(LeastDisasterShare, MostDisasterShare));
}

Outcome Apply(const CityNatureData& disaster) {
    if (!AreNamed(disaster.Name)) return Incomplete();
    CityInfo& city = City(disaster.Name.Value);
    city.Population = AfterDisaster(city.Population);
    city.Reservist = 0;
    for (const std::string& name : city.Generals) {
        GeneralInfo& general = General(name);
        general.SetMorale(AfterDisaster(general.Morale()));
        general.SetSoldierCur(AfterDisaster(general.SoldierCur()));
        general.SetKnightCur(AfterDisaster(general.KnightCur()));
    }
    return {};
}

Outcome Apply(const CityMoraleData& elation) {
    if (!AreNamed(elation.Name)) return Incomplete();
    CityInfo& city = City(elation.Name.Value);
    // Refused before the reservists are touched, so a city without king or generals stays as it
    // was.
    if (city.King().empty() || city.Generals.empty()) return Outcome::Refused("nobody holds it");
    city.Reservist = city.ReservistMax;
    for (const std::string& name : city.Generals) {
        GeneralInfo& general = General(name);
        general.SetSoldierCur(general.SoldierMax);
        general.SetKnightCur(general.KnightMax);
        general.SetMorale(100);
        general.SetLoyal(100);
    }
    return {};
}

// Also when he cannot join, he is kept for this no longer.
Outcome Apply(const GeneralStatusData& joining) {
    if (!AreNamed(joining.Name)) return Incomplete();
    // A reference, so the erase reaches the manager's own list. It comes before the lookups below,
    // which may throw or refuse.
    Names& reserved = HistoricalEventsManager::Instance().m_listGeneralStatus;
    if (const auto kept = std::ranges::find(reserved, joining.Name.Value); kept != reserved.end()) reserved.erase(kept);

    // An entry that names no king means the player's.
    const bool isPlayers = joining.KingName.Type == DataNameType::None || !AreNamed(joining.KingName);
    const std::string king = isPlayers ? World::Current().CurrentKing : joining.KingName.Value;
    GeneralInfo& general = General(joining.Name.Value);
    const KingPtr force = ForceOf(king);
    return force ? Enlist(general, *force) : NoForce(king);
}

// A wedding is only told.
Outcome Apply(const GeneralMarryData& wedding) {
    return AreNamed(wedding.Name1, wedding.Name2) ? Outcome{} : Incomplete();
}

Outcome Apply(const ThingAwardData& award) {
    if (!AreNamed(award.Name)) return Incomplete();
    // The gift goes to the force of the current player, so it is refused while he rules none.
    const std::string &item = LuaDataManager::Item.At(award.Name.Value).Name, &player = World::Current().CurrentKing;
    const KingPtr force = DataManager::Instance().GetKingInfo(player);
    if (!force) return NoForce(player);
    force->ObjectsAdd(item);
    return {};
}

Outcome Apply(const KingStatusData& rising) {
    if (!AreNamed(rising.Name, rising.CityName, rising.Flag)) return Incomplete();
    GeneralInfo& founder = General(rising.Name.Value);
    CityInfo& city = City(rising.CityName.Value);
    if (ForceOf(founder.Name)) return Outcome::Refused("he rules a force already");

    TakeThroneName(founder);
    DataManager::Instance().AddForce(founder.Name, Utility::GetDataInt(rising.Flag.Value));
    // A copy, because the steps below move these generals to another king and may change the
    // city's own list during the loops.
    const Names garrison = city.Generals;
    // The city gets its new king before its people do. The prisoners in it then belong to him, and
    // the garrison is entered under the founder and this city.
    city.SetKing(founder.Name);
    city.Major = city.Wise = founder.Name;
    for (const std::string& name : city.Prisons()) General(name).SetPrisoner(founder.Name);
    for (const std::string& name : garrison) {
        // A ruler is passed over here, as his force still hangs on him; the last loop brings him
        // over once the founder has his force and city.
        if (General(name).IsRuler()) continue;
        General(name).SetKing(founder.Name);
        General(name).SetCity(city.Name);
    }
    founder.ChangeTheKing(founder.Name);
    // A ruler who is in the city comes over last, so that his force passes to one who stays with it.
    for (const std::string& name : garrison) General(name).ChangeTheKing(founder.Name);
    return {};
}

Outcome Apply(const AllianceData& feud) {
    if (!AreNamed(feud.King, feud.EnemyKing)) return Incomplete();
    const KingPtr force = ForceOf(feud.King.Value), enemy = ForceOf(feud.EnemyKing.Value);
    // Names the side that is missing: the enemy if the first force exists, otherwise the first,
    // even when both are gone.
    if (!force || !enemy) return NoForce((force ? feud.EnemyKing : feud.King).Value);
    // The enmity is entered on this side alone; the other king's list of enemies is not written
    // here.
    force->Enemy.push_back(enemy->Name);
    force->OnWarCloseness(enemy->Name);
    // The city becomes a target only while the enemy holds it. If it has changed hands, the feud
    // stands without it and the hook is not called.
    if (const std::string city = feud.EnemyCity.Particular(); !city.empty() && City(city).King() == enemy->Name) {
        force->EnemyCity.push_back(city);
        LuaFunctionHelper::CallHook("Leagues.OrderWar", {force->Name, city});
    }
    return {};
}

// A new oath takes the place of an old one. Against whom it is, feuds say.
Outcome Apply(const LeagueData& oath) {
    if (!AreNamed(oath.King, oath.Ally)) return Incomplete();
    const KingPtr force = ForceOf(oath.King.Value), ally = ForceOf(oath.Ally.Value);
    if (!force || !ally) return NoForce((force ? oath.Ally : oath.King).Value);
    // Has to come before the removal and the new oath, which would otherwise be made with himself.
    if (force == ally) return Outcome::Refused("he would be his own ally");
    force->RemoveAlliance(ally->Name);
    force->AddAlliance(oath.Years.Value, ally->Name, "", "");
    return {};
}

Outcome Apply(const GeneralDeadData& death) {
    if (!AreNamed(death.Name)) return Incomplete();
    GeneralInfo& general = General(death.Name.Value);
    if (!general.IsServing()) return Outcome::Refused("he is not in play");
    // Death is a change to the empty king; the note on it in ChangesForPlayer then goes by
    // IsServing.
    general.ChangeTheKing("");
    return {};
}

// It is fought when the event has been told.
Outcome Apply(const SoloData& duel) {
    if (!AreNamed(duel.Name1, duel.Name2)) return Incomplete();
    // Compares the generals themselves, not the texts of the two cells.
    if (&General(duel.Name1.Value) == &General(duel.Name2.Value)) return Outcome::Refused("he would fight himself");
    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    // The duel is only handed to the manager here. A second one in the same event replaces the
    // first.
    events.IsSoloMode = true;
    events.m_soloData = duel;
    return {};
}

// Nothing changes before the player has answered.
Outcome Apply(const ChoiceData& choice) {
    return AreNamed(choice.Message, choice.Yes, choice.No) ? Outcome{} : Incomplete();
}

Outcome Apply(const CityShowData& showing) {
    if (!AreNamed(showing.Name) || showing.IsShow.Type == DataBoolType::None) return Incomplete();
    // The entry says whether to show and the city whether to hide, so the value is turned round.
    // An undecided entry was refused above, or it would count as show.
    City(showing.Name.Value).IsHide = showing.IsShow.Type == DataBoolType::False;
    return {};
}

Outcome Apply(const GeneralMoveData& move) {
    if (!AreNamed(move.Name, move.CityName) || move.CityName.Type == DataNameType::None) return Incomplete();
    const GeneralInfo& general = General(move.Name.Value);
    const std::string& target = City(move.CityName.Value).Name;
    if (!general.IsServing() || !general.Prisoner().empty()) return Outcome::Refused("he is not at liberty");
    // If he is in an army already, that whole army is given the new target.
    if (const ArmyPtr army = DataManager::Instance().FindArmyOf(general.Name)) return SendArmy(*army, target);

    CityInfo& home = City(general.City());
    if (home.Name == target) return Outcome::Refused("he is there already");
    // Checked while he is still in the city: once MarchOut has run, a refusal would leave him
    // outside with an army and nowhere to go.
    if (MyPathfinding::Instance().GetRouteFrom(home.Pos, target).empty())
        return Outcome::Refused("no road leads there");
    const ArmyPtr army = MarchOut(home, {general.Name});
    // Read after the march out: if he was the last general, nobody is left to keep the city's
    // money, and he takes it along.
    if (home.Generals.empty()) army->Money = home.Money();
    return SendArmy(*army, target);
}

} // namespace

// Takes the pointer by value, so the event lives until its last result is done, even if the list
// drops it meanwhile.
void CarryOutResults(EventPtr event) {
    for (const ConditionData& entry : event->ListCondition) {
        VisitRecord(entry, [&]<class Record>(const Record& record) {
            if constexpr (Record::Kind.role == Role::Result) {
                const std::string where = "event \"" + event->Name + "\", " + entry.ToString();
                // Guards each result by itself, so that a name which throws costs this one and not
                // the rest.
                Guarded(where, [&] {
                    if (const Outcome applied = Apply(record); !applied) Log::Warning(where + ": " + applied.text);
                });
            }
        });
    }
}
