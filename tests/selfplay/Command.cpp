/*
 * Gives a computer player's armies their orders for one turn. CommandArmies builds a Commander
 * from the plan; it first turns back armies that wait or would lose, then relieves threatened
 * places and hides the ruler, attacks, and finally moves idle generals towards the next front.
 * These steps draw on the same spare generals, so their order is their priority. Armies already
 * under way are counted everywhere, which lets each order take account of those before it.
 * Neighbours::Find picks a friend and a foe among the bordering realms.
 */
#include "battle_ui/rules/DispatchPlan.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Duels.h"
#include "court/rules/Player.h"
#include "tests/selfplay/Player.h"
#include "world/GamePublic.h"
#include "world/MyPathfinding.h"

#include <map>

namespace {

constexpr int HopelessBelow = 30, DangerFrom = 20; // percent
constexpr int MostColumns = 4;
constexpr int PartsForFoe = 4; // a neighbour who holds more than one such part of all places is nobody's friend
constexpr int BorderRisk = 10, BesiegedRisk = 100;
constexpr int PlacesForRally = 15; // one rally place, and one more for so many places
constexpr int BasePower = 500;     // of any garrison, when targets are compared

float Distance(Vec3 a, Vec3 b) {
    return (a - b).Length();
}

bool IsOwn(const CityInfo& place) {
    return place.King() == PlayerKing();
}

// Somebody lives there whom he may fight, or nobody.
bool IsStrange(const CityInfo& place) {
    const GamePublic& game = GamePublic::Instance();
    return !IsOwn(place) && !game.IsGod(place.King()) && !game.CheckIsFuben(place.Name) &&
           !PlayerForce().CheckIsAlliance(place.King());
}

std::vector<CityInfo*> Around(const CityInfo& place) {
    std::vector<CityInfo*> neighbours;
    for (const std::string& name : MyPathfinding::Instance().VisibleNeighbours(place.Name))
        neighbours.push_back(&City(name));
    return neighbours;
}

int PowerOf(const Names& generals) {
    int power = 0;
    for (const std::string& name : generals) power += Duelist(General(name)).Power();
    return power;
}

struct Column {
    CityInfo* from;
    Names generals;
    int power;
};

// One look at the map, and the orders that follow.
class Commander {
public:
    explicit Commander(const Plan& plan) : m_plan(plan), m_friend(plan.befriends ? Neighbours::Find().friendly : "") {
        // Pointers to the player's places, gathered once; the orders only send armies and rely on
        // this list staying valid for the turn.
        for (const std::string& name : PlayerForce().Citys) m_own.push_back(&City(name));
    }

    void Command() {
        for (const ArmyPtr& army : OwnArmies()) Redirect(*army);
        // While resting, at most one target is attacked, and neither relief nor the ruler's flight
        // is ordered.
        if (m_plan.restMonths > 0) {
            Attack();
        } else {
            for (CityInfo* place : m_own) Relieve(*place);
            HideRuler();
            // Ends because a success puts an army on its way to the target, and Attack skips
            // targets that have one.
            while (Attack()) {
            }
        }
        Gather();
    }

private:
    static std::vector<ArmyPtr> OwnArmies() {
        // A copy, since Redirect gives orders to armies while the list is walked.
        std::vector<ArmyPtr> armies = DataManager::Instance().Armys;
        std::erase_if(armies, [](const ArmyPtr& army) { return !army->IsInPlay() || army->King != PlayerKing(); });
        return armies;
    }

    // The generals under way to a place: its owner's, or the others.
    static Names Bound(const CityInfo& place, bool areOwners) {
        // Sides are seen from the place: the player's army counts among the others at a foe's
        // city. Retreating armies count for neither side.
        Names generals;
        for (const ArmyPtr& army : DataManager::Instance().Armys)
            if (army->IsInPlay() && army->State != ArmyInfo::Retreating && army->CityTo == place.Name &&
                (army->King == place.King()) == areOwners)
                generals.insert(generals.end(), army->Generals.begin(), army->Generals.end());
        return generals;
    }

    static Names Defenders(const CityInfo& place) {
        Names defenders = place.Generals;
        for (const std::string& name : Bound(place, true)) defenders.push_back(name);
        return defenders;
    }

    static int Danger(const CityInfo& place) {
        const Names attackers = Bound(place, false);
        if (attackers.empty()) return 0;
        return ChanceToWin(attackers, Defenders(place));
    }

    // Men on their way take up room too: with a limit of 10, 6 inside and 2 coming, 2 more fit but
    // 3 don't.
    static bool HasRoom(const CityInfo& place, size_t generals) {
        return std::ssize(Defenders(place)) + long(generals) <= place.GeneralMax;
    }

    // Who waits on the road goes home; so does who would lose.
    void Redirect(ArmyInfo& army) {
        const CityPtr goal = DataManager::Instance().Citys.ValueOr(army.CityTo);
        // Danger weighs all columns bound for the goal together, so one weak column marches on if
        // the joint chance is at least 30 percent.
        const bool isHopeless = army.State == ArmyInfo::Marching && goal && IsStrange(*goal) && !goal->King().empty() &&
                                Danger(*goal) < HopelessBelow;
        if (army.State != ArmyInfo::Standing && !isHopeless) return;
        // The first refuge that has room, a free way and a successful order is taken. If none
        // does, the army keeps its old order.
        for (const auto& [order, home] : Refuges(army.Position, Holds(army.Generals, PlayerKing())))
            if (HasRoom(*home, army.Generals.size()) && PlacesInTheWay(army, home->Name).empty() &&
                SendArmy(army, home->Name))
                return;
    }

    // Who may leave, the strongest first. One stays, or the place would be lost.
    static Names Spares(const CityInfo& place) {
        if (!Bound(place, false).empty()) return {};
        Names able = place.Generals;
        std::erase_if(able, [](const std::string& name) { return name == PlayerKing() || !IsHealthy(General(name)); });
        std::ranges::stable_sort(able, std::greater(),
                                 [](const std::string& name) { return DuelPower(General(name)); });
        // Of 4 able men 3 may go and the weakest stays; if the ruler is there with 3 able men, all
        // 3 may go. In an empty place the subtraction wraps to a huge number, and min still gives
        // 0.
        able.resize(std::min(able.size(), place.Generals.size() - 1));
        return able;
    }

    static bool Send(CityInfo& from, const Names& generals, const std::string& to) {
        DispatchPlan plan(DataManager::Instance().GetCityInfo(from.Name));
        for (const std::string& name : generals) plan.Toggle(name);
        if (!PlacesInTheWay(plan.Prospect(), to).empty()) return false;
        plan.FillUp();
        plan.ProposeOfficers();
        return bool(plan.Send(to));
    }

    // From next door, whoever is there in time.
    void Relieve(const CityInfo& place) {
        float distance = 0;
        // Keeps the distance of the farthest army: with foes at 60 and 100, a helper 80 away still
        // counts as in time.
        for (const ArmyPtr& army : DataManager::Instance().Armys)
            if (army->IsInPlay() && army->CityTo == place.Name && army->King != PlayerKing())
                distance = std::max(distance, Distance(army->Position, place.Pos));
        if (distance == 0) return;
        for (CityInfo* helper : Around(place)) {
            // Asked anew for each helper, because relief already sent counts among the defenders
            // and may have been enough.
            if (Danger(place) < DangerFrom) return;
            if (!IsOwn(*helper) || Distance(helper->Pos, place.Pos) > distance) continue;
            Names relief = Spares(*helper);
            relief.resize(std::min<size_t>(relief.size(), MostGeneralsInArmy));
            if (!relief.empty()) Send(*helper, relief, place.Name);
        }
    }

    // For the ruler, with whom the realm would fall.
    static int Risk(const CityInfo& place) {
        // Two own neighbours and one hostile give 10 - 2 = 8, and a siege makes it 108. Allies and
        // places without an owner add nothing, and deep inland the sum is negative.
        int risk = Bound(place, false).empty() ? 0 : BesiegedRisk;
        for (const CityInfo* neighbour : Around(place))
            risk += IsOwn(*neighbour) ? -1 : IsStrange(*neighbour) && !neighbour->King().empty() ? BorderRisk : 0;
        return risk;
    }

    // His places by their distance; for the ruler, by their risk first.
    std::multimap<std::pair<int, float>, CityInfo*> Refuges(Vec3 from, bool isForRuler) const {
        std::multimap<std::pair<int, float>, CityInfo*> refuges;
        for (CityInfo* place : m_own)
            refuges.emplace(std::pair(isForRuler ? Risk(*place) : 0, Distance(place->Pos, from)), place);
        return refuges;
    }

    void HideRuler() {
        const std::string& name = General(PlayerKing()).City();
        if (name.empty()) return;
        CityInfo& seat = City(name);
        const int risk = Risk(seat);
        // With others to hold the seat he leaves from a risk of 10. Alone he would give the place
        // up, so he waits for 100.
        if (risk < (seat.Generals.size() > 1 ? BorderRisk : BesiegedRisk)) return;
        for (const auto& [order, refuge] : Refuges(seat.Pos, true)) {
            // A refuge must be at least 5 better: from 18 he moves to 13, not to 14. Refuges come
            // by rising risk, so the first that fails ends the search, at the latest the seat
            // itself.
            if (order.first + BorderRisk / 2 > risk) return;
            if (HasRoom(*refuge, 1) && Send(seat, {PlayerKing()}, refuge->Name)) return;
        }
    }

    bool Wants(const CityInfo& target) {
        if (!IsStrange(target)) return false;
        // Must come before the friend is compared: without a friend m_friend is empty and would
        // match a place without an owner.
        if (target.King().empty()) return true;
        if (target.King() == m_friend) return false;
        const KingInfo& realm = PlayerForce();
        // Crowd is in hundredths of a general per place: at 250, a realm of 4 places goes to war
        // with 10 generals but not with 9.
        return 100 * std::ssize(realm.Generals) >= m_plan.crowd * std::ssize(realm.Citys);
    }

    // He looks for men, his prisoners to be, and for realms that are near their end.
    static float Worth(const CityInfo& target) {
        // Four men of power 1500 in a realm of two places give 5 / 5 / 2000 = 0.0005, as much as
        // an empty place without an owner, 1 / 4 / 500. The base power keeps weak garrisons from
        // outweighing everything.
        const float men = 1 + target.Generals.size(), power = PowerOf(Defenders(target));
        const size_t places = target.King().empty() ? 1 : King(target.King()).Citys.size();
        return men / (3 + places) / (BasePower + power);
    }

    // Those who will surely take it, or nobody.
    std::vector<Column> Muster(const CityInfo& target) {
        std::vector<Column> columns;
        for (CityInfo* from : Around(target)) {
            if (!IsOwn(*from)) continue;
            const Names spares = Spares(*from);
            for (size_t first = 0; first < spares.size(); first += MostGeneralsInArmy) {
                const Names generals(spares.begin() + first,
                                     spares.begin() + std::min(spares.size(), first + MostGeneralsInArmy));
                columns.push_back({from, generals, PowerOf(generals)});
            }
        }
        if (columns.empty()) return {};
        // Nobody has to be beaten here, so one man goes, the weakest of the first column found.
        if (target.King().empty()) return {{columns.front().from, {columns.front().generals.back()}, 0}};

        std::ranges::stable_sort(columns, std::greater(), &Column::power);
        Names attackers;
        // Adds the strongest columns one by one, four at most, and stops as soon as the chance
        // suffices, so no more men leave than needed.
        for (size_t count = 0; count < std::min<size_t>(columns.size(), MostColumns);) {
            const Names& more = columns[count++].generals;
            attackers.insert(attackers.end(), more.begin(), more.end());
            if (ChanceToWin(attackers, Defenders(target)) >= m_plan.sureFrom)
                return {columns.begin(), columns.begin() + count};
        }
        return {};
    }

    std::vector<CityInfo*> Targets() {
        std::vector<CityInfo*> targets;
        for (CityInfo* place : m_own)
            for (CityInfo* neighbour : Around(*place))
                if (!Holds(targets, neighbour) && Wants(*neighbour)) targets.push_back(neighbour);
        std::ranges::stable_sort(targets, std::greater(), [](CityInfo* target) { return Worth(*target); });
        return targets;
    }

    bool Attack() {
        for (CityInfo* target : Targets()) {
            if (!Bound(*target, false).empty()) continue;
            bool isUnderWay = false;
            // Each column is sent even after one has succeeded, since the chance was reckoned for
            // all of them together.
            for (const Column& column : Muster(*target))
                isUnderWay |= Send(*column.from, column.generals, target->Name);
            if (isUnderWay) return true;
        }
        return false;
    }

    // Where the next wars begin.
    std::vector<CityInfo*> Goals() {
        std::vector<CityInfo*> goals;
        // One rally place up to 14 own places, two from 15, three from 30.
        const size_t most = 1 + m_own.size() / PlacesForRally;
        for (const CityInfo* target : Targets()) {
            if (goals.size() == most) break;
            CityInfo* rally = nullptr;
            for (CityInfo* place : Around(*target))
                if (IsOwn(*place) && (!rally || place->Generals.size() > rally->Generals.size())) rally = place;
            if (rally && !Holds(goals, rally)) goals.push_back(rally);
        }
        return goals;
    }

    // Step by step through own land.
    void Gather() {
        std::vector<CityInfo*> reached = Goals();
        const size_t goals = reached.size();
        // Searches outwards from the goals, so each place reached gets the neighbour one step
        // nearer to a goal. A place keeps its first entry, and land not joined to a goal has none
        // and stays put.
        std::map<CityInfo*, CityInfo*> next;
        for (CityInfo* goal : reached) next[goal] = goal;
        for (size_t i = 0; i < reached.size(); ++i)
            for (CityInfo* place : Around(*reached[i]))
                if (IsOwn(*place) && next.emplace(place, reached[i]).second) reached.push_back(place);
        // Runs from the farthest place back and stops before the goals, whose men stay: with 2
        // goals among 5 places, i is 4, 3, 2.
        for (size_t i = reached.size(); i-- > goals;) {
            Names spares = Spares(*reached[i]);
            spares.resize(std::min<size_t>(spares.size(), MostGeneralsInArmy));
            CityInfo& stop = *next[reached[i]];
            if (!spares.empty() && HasRoom(stop, spares.size())) Send(*reached[i], spares, stop.Name);
        }
    }

    const Plan& m_plan;
    const std::string m_friend;
    std::vector<CityInfo*> m_own;
};

} // namespace

Neighbours Neighbours::Find() {
    Names kings;
    for (const std::string& own : PlayerForce().Citys)
        for (const CityInfo* place : Around(City(own)))
            if (const std::string& king = place->King(); !king.empty() && king != PlayerKing() &&
                                                         king != KingInfo::Bandits() && !Holds(kings, king) &&
                                                         !GamePublic::Instance().IsGod(king))
                kings.push_back(king);
    if (kings.empty()) return {};
    const auto places = [](const std::string& king) { return King(king).Citys.size(); };
    std::ranges::stable_sort(kings, {}, places);
    const std::string largest = kings.back();
    // Of 100 places, 26 make a realm too large and 25 don't. Otherwise the smallest neighbour
    // becomes the foe.
    const bool isTooLarge = PartsForFoe * places(largest) > DataManager::Instance().Citys.size();
    const std::string foe = isTooLarge ? largest : kings.front();
    std::erase(kings, foe);
    const auto closeness = [](const std::string& king) { return King(king).GetCloseness(PlayerKing()); };
    // A stable sort keeps the order by size, so of equally close kings the larger realm is
    // befriended. The foe is already out, so a sole neighbour is never a friend.
    std::ranges::stable_sort(kings, {}, closeness);
    return {kings.empty() || closeness(kings.back()) < 0 ? "" : kings.back(), foe};
}

void CommandArmies(const Plan& plan) {
    // Without a place there is nowhere to send anybody from or back to, so even armies on the road
    // get no orders.
    if (!PlayerForce().Citys.empty()) Commander(plan).Command();
}
