/*
 * Judges how the player's realm fares by looking at the world just before and just after each step
 * of a campaign. LookAhead must come first: it resets the war type and notes who is about to
 * besiege and who has no men left, since a war in the step may change both. LookBack sets the war
 * found in WarControl against those notes and adds it to the Reign it is given. CloseYear sorts
 * the year's counts by the size of the realm and clears the notes on besiegers.
 */
#include "tests/selfplay/Reign.h"

#include "battle/WarControl.h"
#include "campaign/rules/Duels.h"
#include "world/GamePublic.h"
#include "world/UserInfoControl.h"

namespace {

constexpr float AtTheWalls = 8; // map units; nobody turns back from there

int PowerOf(const Names& generals) {
    int power = 0;
    for (const std::string& name : generals) power += DuelPower(General(name));
    return power;
}

// Neither side has a quarter less than the other: whoever fights well may win it.
bool IsOpen(int power, int other) {
    // Whole numbers keep the edge exact: 75 against 100 is open, as 300 >= 300, while 74 is not,
    // as 296 < 300.
    return 4 * power >= 3 * other && 4 * other >= 3 * power;
}

// Null once the king has left the registry, which LookBack takes for his fall.
KingPtr Player() {
    return DataManager::Instance().Kings.ValueOr(World::Current().CurrentKing);
}

} // namespace

void ReignWatch::LookAhead() {
    WarControl::Instance().WarType = WarHandover::NoWar; // the next one of the player's sets it
    m_beaten.clear();
    for (const ArmyPtr& army : DataManager::Instance().Armys) {
        if (army->State == ArmyInfo::Marching && army->King != World::Current().CurrentKing) ExpectSiege(army);
        // Noted before the step, because an army may also lose its last men in the war itself.
        if (army->SoldierNum() == 0) m_beaten.insert(army);
    }
}

void ReignWatch::ExpectSiege(const ArmyPtr& army) {
    const DataManager& registry = DataManager::Instance();
    const CityPtr goal = registry.Citys.ValueOr(army->CityTo);
    // An army is judged once, when it first comes near; its entry keeps it from being judged again
    // until CloseYear clears the map.
    if (!goal || goal->King() != World::Current().CurrentKing || m_besiegers.contains(army)) return;
    if ((goal->Pos - army->Position).Length() > AtTheWalls) return;
    Names attackers = army->Generals;
    for (const ArmyPtr& other : registry.Armys) {
        // Companions bound for the same place count wherever they are: their generals add to the
        // power, and they are entered as Counted, so that three armies make one siege. An entry
        // that one of them already has stays as it is.
        if (other == army || !other->IsInPlay() || other->King != army->King || other->CityTo != goal->Name) continue;
        attackers.insert(attackers.end(), other->Generals.begin(), other->Generals.end());
        m_besiegers.emplace(other, Siege{Siege::Counted});
    }
    const bool isOpen = IsOpen(PowerOf(attackers), PowerOf(goal->Generals));
    m_besiegers[army] = {isOpen ? Siege::Open : Siege::Decided, int(attackers.size()), army->Major};
}

void ReignWatch::LookBack(Reign& reign) {
    const WarControl& war = WarControl::Instance();
    // LookAhead has reset the type, so anything but NoWar comes from this step.
    m_isQuiet &= war.WarType == WarHandover::NoWar;
    m_attacks += war.WarType == WarHandover::AttackCity;
    m_wars += war.WarType != WarHandover::NoWar && war.Attacker() == Side::Left;
    reign.beaten += war.WarType != WarHandover::NoWar && m_beaten.contains(war.LeftArmy);
    const bool isSiege = war.WarType == WarHandover::CityBeAttacked && m_besiegers.contains(war.LeftArmy);
    if (isSiege) { // not by the beaten, who only look for a refuge
        Siege& siege = m_besiegers[war.LeftArmy];
        reign.sieges += siege.state != Siege::Counted;
        reign.openSieges += siege.state == Siege::Open;
        // This must come before the state turns to Counted; afterwards further wars of the same
        // army add nothing.
        if (siege.state != Siege::Counted) CountSiege(reign.attacks, siege, war.RightCity);
        siege.state = Siege::Counted;
    }
    CountWarnings(reign.attacks);
    const KingPtr player = Player();
    // Kept from step to step, so that the last known number remains when the player has fallen.
    if (player) m_places = player->Citys.size();
    reign.hasFallen = !player;
    reign.places = m_places;
    if (player && reign.start.years < Reign::Start::Years) WatchMonth(reign.start);
}

void ReignWatch::CountWarnings(Reign::Attacks& attacks) {
    std::erase_if(m_announced, [](const ArmyPtr& army) { return !army->IsInPlay(); });
    if (attacks.years >= Reign::Attacks::Years) return;
    for (const ArmyPtr& army : DataManager::Instance().Armys) {
        const CityPtr goal = DataManager::Instance().Citys.ValueOr(army->CityTo);
        const std::string& player = World::Current().CurrentKing;
        if (army->State != ArmyInfo::Marching || army->King == player || !goal || goal->King() != player) continue;
        // The insertion tells whether the army is new to the set, so a march of many steps gives
        // one warning.
        attacks.warnings += m_announced.insert(army).second;
    }
}

void ReignWatch::CountSiege(Reign::Attacks& attacks, const Siege& siege, const std::string& place) {
    if (attacks.years >= Reign::Attacks::Years) return;
    ++attacks.sieges;
    attacks.generals += siege.generals;
    // The exchange stores this place and answers the one before: sieges of A, A, B, A give one
    // match.
    attacks.samePlace += std::exchange(m_lastBesieged, place) == place;
    attacks.sameLeader += std::exchange(m_lastBesieger, siege.leader) == siege.leader;
    // The war is over by now, so another king here means that the place was lost.
    attacks.placesLost += City(place).King() != World::Current().CurrentKing;
}

void ReignWatch::WatchMonth(Reign::Start& start) {
    const World& world = World::Current();
    // Month 0 is the year's affairs: a change from 3 to 4 closes a month, from 12 to 0 the last
    // one, and from 0 to 1 none.
    if (const int month = std::exchange(m_month, world.CurrentMonth); month > 0 && month != m_month) {
        const bool wasBusy = std::exchange(m_isMonthBusy, false);
        ++start.months;
        start.busyMonths += wasBusy;
        // The lull runs on across the year's end; busy, quiet, quiet, busy give 2 as the longest.
        m_lull = wasBusy ? 0 : m_lull + 1;
        start.longestLull = std::max(start.longestLull, m_lull);
    }
    m_isMonthBusy |= WarControl::Instance().WarType != WarHandover::NoWar;
    for (const ArmyPtr& army : DataManager::Instance().Armys) {
        const CityPtr goal = DataManager::Instance().Citys.ValueOr(army->CityTo);
        if (army->State != ArmyInfo::Marching || !goal || goal->King() == army->King) continue;
        const bool isAttack = goal->King() == world.CurrentKing;
        m_isAttacked |= isAttack;
        m_isMonthBusy |= isAttack || army->King == world.CurrentKing;
    }
}

// Needs a player who is still in the registry; CloseYear has checked that.
void ReignWatch::CloseAge(Reign& reign) {
    const KingInfo& player = *Player();
    // Taken out before the early return, so that what happened in a year with fewer than 5 places
    // is not added to a later age.
    const int attacks = std::exchange(m_attacks, 0), wars = std::exchange(m_wars, 0);
    // Finds the first size above the number of places; the age is the one before it. 4 places have
    // no age, 14 belong to size 5, 15 to size 15, and 40 to size 25.
    const auto next = std::ranges::upper_bound(Reign::Sizes, int(player.Citys.size()));
    if (next == std::begin(Reign::Sizes)) return;
    Reign::Age& age = reign.ages[next - std::begin(Reign::Sizes) - 1];
    ++age.years;
    age.places += player.Citys.size();
    age.generals += player.Generals.size();
    age.attacks += attacks;
    age.wars += wars;
    for (const std::string& name : player.Citys) {
        const CityInfo& place = City(name);
        const int fit = std::ranges::count_if(place.Generals, [](const std::string& name) {
            const GeneralInfo& general = General(name);
            return IsHealthy(general) && 2 * general.Men() >= general.SoldierMax + general.KnightMax;
        });
        age.fit += std::min<int>(fit, place.Generals.size() - 1);
    }
}

void ReignWatch::CloseYear(Reign& reign, int year) {
    m_besiegers.clear();
    // Both flags are reset before the return below, so each year begins without the marks of the
    // last.
    const bool wasQuiet = std::exchange(m_isQuiet, true);
    const bool wasAttacked = std::exchange(m_isAttacked, false);
    const KingPtr player = Player();
    if (!player || player->Citys.empty()) return;
    if (reign.start.years < Reign::Start::Years) {
        ++reign.start.years;
        reign.start.attackedYears += wasAttacked;
    }
    // Adds 1 until the limit is reached, and then 0; the other counts of attacks stop at the same
    // limit.
    reign.attacks.years += reign.attacks.years < Reign::Attacks::Years;
    reign.quietYears += wasQuiet;
    reign.gold = UserInfoControl::Instance().Money();
    CloseAge(reign);
    const int places = player->Citys.size();
    if (!reign.decidedYear && 2 * places >= std::ssize(DataManager::Instance().Citys)) reign.decidedYear = year;
    for (const auto& [name, relation] : World::Current().ListRelation)
        if (!reign.weddingYear && relation->m_marryKing == player->Name) reign.weddingYear = year;
    // A realm that leaps from 4 places to 16 fills the first two entries with the same mean. An
    // entry above 0 is not written again.
    for (size_t i = 0; i < std::size(Reign::Sizes); ++i)
        if (!reign.money[i] && places >= Reign::Sizes[i]) reign.money[i] = player->TotalMoney() / places;
}
