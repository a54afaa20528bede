/*
 * Works out which of the player's generals can march to a place, how long they need and how many
 * men they bring, and sends them off. AbleIn ranks a garrison, FindSpares cuts that down to those
 * who can be missed, and Gather collects them place by place until the goal has no more room.
 * FindLevy and FindHelp differ in which places Gather may ask and in the time limit. The searches
 * only reckon with recruits; FillUp really takes them from the city, so both must go through the
 * generals in the same order.
 */
#include "campaign/rules/Levy.h"

#include "campaign/rules/CampaignClock.h"
#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Duels.h"
#include "campaign/rules/Marches.h"
#include "campaign/rules/Takeover.h"
#include "engine/Log.h"
#include "engine/Strings.h"
#include "world/Friendship.h"
#include "world/GamePublic.h"
#include "world/MyPathfinding.h"

#include <fmt/format.h>
#include <ranges>
#include <set>

namespace {

struct Ranks {
    int knights, soldiers;
};

// What he lacks, as far as there are so many men.
Ranks RecruitsFor(const GeneralInfo& general, int men) {
    // Knights are served first and soldiers get the remainder: one who lacks 30 knights and 100
    // soldiers takes 30 and 50 out of 80 men. The count must not be negative, so callers raise
    // reservists to 0 first.
    const int knights = std::min(general.KnightMax - general.KnightCur(), men);
    return {knights, std::min(general.SoldierMax - general.SoldierCur(), men - knights)};
}

// Once he has taken them in.
int PowerWithRecruits(const GeneralInfo& general, int men) {
    const Ranks recruits = RecruitsFor(general, men);
    Duelist duelist(general);
    duelist.knights += recruits.knights;
    duelist.soldiers += recruits.soldiers;
    return duelist.Power();
}

// Begun months count as whole ones: a way of 2.1 months takes 3, and no distance takes 0.
int MonthsFor(float units, float speed) {
    return int(std::ceil(units / speed / CampaignClock::MonthSeconds));
}

// How far the player's men march to a place without a fight, by the usual way or, around foreign land, over his own.
class Approach {
public:
    explicit Approach(const CityInfo& goal) : m_goal(goal.Name), m_ways(WaysOf(ArmyIn(goal))) {}

    // None when others' land lies between.
    std::optional<float> From(const CityInfo& place) {
        const auto way = m_ways.find(place.Name);
        if (way == m_ways.end()) return std::nullopt;
        if (PlacesInTheWay(ArmyIn(place), m_goal).empty()) return LengthOf(way->second);
        // Needed only once a usual way is blocked. The goal itself is entered with 0 units, so the
        // map isn't empty afterwards and this runs once.
        if (m_overOwnLand.empty()) Measure();
        const auto detour = m_overOwnLand.find(place.Name);
        return detour == m_overOwnLand.end() ? std::nullopt : std::optional(detour->second);
    }

private:
    // The nearest first.
    void Measure() {
        const MyPathfinding& roads = MyPathfinding::Instance();
        const Names& own = King(World::Current().CurrentKing).Citys;
        // Dijkstra's search from the goal: the set is ordered by distance, so the first time a
        // place comes up its distance is final. It may be queued several times; the later, longer
        // entries fail to emplace and are skipped. The goal needn't be the player's, but each step
        // beyond it must be.
        for (std::set<std::pair<float, std::string>> next{{0, m_goal}}; !next.empty();) {
            const auto [units, place] = *next.begin();
            next.erase(next.begin());
            if (!m_overOwnLand.emplace(place, units).second) continue;
            for (const std::string& neighbour : roads.VisibleNeighbours(place))
                if (Holds(own, neighbour) && !m_overOwnLand.contains(neighbour))
                    next.emplace(units + LengthOf(roads.GetRoute(place, neighbour)), neighbour);
        }
    }

    std::string m_goal;
    Ways m_ways;
    std::unordered_map<std::string, float> m_overOwnLand;
};

// A king who leaves the player's places alone, unless the player breaks the peace.
bool IsFriendOfThePlayer(const std::string& king, const std::string& owner) {
    const KingPtr force = owner == World::Current().CurrentKing ? DataManager::Instance().Kings.ValueOr(king) : nullptr;
    return force && (force->CheckIsAlliance(owner) || force->GetCloseness(owner) >= FriendsCloseness);
}

// Who is marched on needs all whom he has.
Names SparesFor(const CityInfo& giver) {
    return KingsMarchingOn(giver).empty() ? FindSpares(giver) : Names();
}

// From those of the player's places that may give some. Another king's garrison will be gone when they arrive.
Levy Gather(const CityInfo& goal, int mostMonths, const std::function<bool(const CityInfo&)>& mayGive) {
    const std::string& player = World::Current().CurrentKing;
    const float speed = MarchSpeed(ArmyIn(goal));
    Approach approach(goal);
    std::multimap<int, CityPtr> givers; // by months
    for (const std::string& name : King(player).Citys) {
        if (name == goal.Name || !mayGive(City(name))) continue;
        const std::optional<float> units = approach.From(City(name));
        if (units && MonthsFor(*units, speed) <= mostMonths)
            givers.emplace(MonthsFor(*units, speed), DataManager::Instance().GetCityInfo(name));
    }
    Levy levy;
    int room = goal.King() == player ? RoomIn(goal) : goal.GeneralMax;
    for (const auto& [months, place] : givers) {
        Names spares = SparesFor(*place);
        // Room may be below 0 and then counts as none. With 4 seats, two places with 3 spares each
        // give 3 and 1, the strongest first.
        spares.resize(std::clamp<int>(room, 0, spares.size()));
        if (spares.empty()) continue;
        int men = 0, lacking = 0;
        for (const std::string& name : spares) {
            const GeneralInfo& general = General(name);
            men += general.Men();
            lacking += general.MissingMen();
        }
        room -= std::ssize(spares);
        levy.generals += std::ssize(spares);
        // Counts the recruits that FillUp will add on departure: 200 men with 100 lacking and 60
        // reservists make 260.
        levy.men += men + std::min(lacking, std::max(place->Reservist, 0));
        // Givers come by ascending months, so the last one to give sets the arrival of the whole
        // levy.
        levy.months = months;
        levy.parties.push_back({place, std::move(spares)});
    }
    return levy;
}

// Who could fight, the strongest first, once each has filled his ranks in this order. Never the ruler.
Names AbleIn(const CityInfo& city) {
    int reservists = std::max(city.Reservist, 0);
    Names able = city.Generals;
    std::erase_if(able, [&](const std::string& name) { return name == city.King() || !IsHealthy(General(name)); });
    // Each is weighed as if he had all the reservists to himself; who really gets them follows
    // from this order and is settled in the next step.
    std::ranges::stable_sort(able, std::greater(),
                             [&](const std::string& name) { return PowerWithRecruits(General(name), reservists); });
    // The pool shrinks from general to general. With 100 reservists and three without men who lack
    // 80 each, the first takes 80, the second 20, and the third is dropped.
    std::erase_if(able, [&](const std::string& name) {
        const Ranks recruits = RecruitsFor(General(name), reservists);
        reservists -= recruits.knights + recruits.soldiers;
        return General(name).Men() + recruits.knights + recruits.soldiers == 0;
    });
    return able;
}

std::string NameParty(const std::string& from, const Names& generals) {
    const std::string others = generals.size() > 1 ? fmt::format("等{}将", generals.size()) : "";
    return from + "之" + generals.front() + others;
}

} // namespace

void FillUp(CityInfo& city, GeneralInfo& general) {
    const Ranks recruits = RecruitsFor(general, std::max(city.Reservist, 0));
    general.SetKnightCur(general.KnightCur() + recruits.knights);
    general.SetSoldierCur(general.SoldierCur() + recruits.soldiers);
    city.Reservist -= recruits.knights + recruits.soldiers;
}

// Cuts from the end, so the strongest go and the weaker ones stay as guards.
Names FindSpares(const CityInfo& city) {
    Names able = AbleIn(city);
    able.resize(std::min(able.size(), CountSpareGenerals(city)));
    return able;
}

std::string WhoCouldHelp(const CityInfo& place) {
    constexpr int MostNamed = 3;
    const Levy help = FindHelp(place);
    Names parties;
    for (const auto& [from, generals] : help.parties | std::views::take(MostNamed))
        parties.push_back(NameParty(from->Name, generals));
    return Join(parties, "、");
}

std::string WhyNoHelp(const CityInfo& place) {
    Names guards;
    for (const std::string& name : MyPathfinding::Instance().VisibleNeighbours(place.Name)) {
        const bool isOurs = City(name).King() == World::Current().CurrentKing;
        // Asks AbleIn and not FindSpares, for those who must stay as guards are the ones to be
        // named.
        if (const Names able = isOurs ? AbleIn(City(name)) : Names(); !able.empty())
            guards.push_back(NameParty(name, able) + (KingsMarchingOn(City(name)).empty() ? "" : "（其地亦有敌来）"));
    }
    if (guards.empty()) return "邻近各城无将可援。";
    return RoomIn(place) <= 0 ? place.Name + "城中已满，容不下援军。"
                              : "邻近只余留守之将：" + Join(guards, "、") + "。";
}

std::string WhyTheyStay(const Names& generals) {
    const std::string seat = General(World::Current().CurrentKing).City();
    size_t wounded = 0, withoutMen = 0, besideRuler = 0, others = 0;
    for (const std::string& name : generals) {
        const GeneralInfo& general = General(name);
        // The first reason that applies counts: one who is wounded and has no men adds only to the
        // wounded.
        ++(!IsHealthy(general)      ? wounded
           : general.Men() == 0     ? withoutMen
           : general.City() == seat ? besideRuler
                                    : others);
    }
    Names reasons;
    const auto add = [&](size_t count, const std::string& reason) {
        if (count > 0) reasons.push_back(std::to_string(count) + "将" + reason);
    };
    add(wounded, "带伤");
    add(withoutMen, "无兵");
    add(besideRuler, "随" + World::Current().CurrentKing + "留守");
    add(others, "留守");
    return Join(reasons, "，");
}

bool IsBehindBorders(const CityInfo& city, const std::string& king) {
    return std::ranges::none_of(MyPathfinding::Instance().VisibleNeighbours(city.Name), [&](const std::string& name) {
        const std::string& other = City(name).King();
        return !other.empty() && other != king && other != KingInfo::Bandits() &&
               !GamePublic::Instance().IsGod(other) && !IsFriendOfThePlayer(other, king);
    });
}

Levy FindLevy(const CityInfo& goal, int mostMonths) {
    // With 3 months left and a limit of 5, only places at most 3 months away may give.
    const int monthsLeft = CampaignClock::Months - World::Current().CurrentMonth;
    return Gather(goal, std::min(monthsLeft, mostMonths),
                  [&](const CityInfo& place) { return IsBehindBorders(place, goal.King()); });
}

Levy FindHelp(const CityInfo& goal, int mostMonths) {
    // Border places may give here too, unlike in FindLevy, and the year's end sets no limit.
    // SparesFor still holds back a garrison that is itself marched on.
    const Names neighbours = MyPathfinding::Instance().VisibleNeighbours(goal.Name);
    return Gather(goal, mostMonths, [&](const CityInfo& place) { return Holds(neighbours, place.Name); });
}

bool CallsForHelp(const CityInfo& place, const ArmyInfo& enemy) {
    constexpr int EvenChance = 50;
    Names defenders = place.Generals;
    for (const ArmyPtr& army : DataManager::Instance().Armys)
        if (army->IsInPlay() && army->King == place.King() && army->CityTo == place.Name)
            defenders.insert(defenders.end(), army->Generals.begin(), army->Generals.end());
    if (ChanceToWin(enemy.Generals, defenders) <= EvenChance) return false;
    std::vector<Vec3> way = enemy.Route;
    // The route holds just the points ahead, so the position goes first, or the leg that the enemy
    // is on would not count.
    way.insert(way.begin(), enemy.Position);
    // Help must be a month quicker: against an enemy 3 months away it may take 2. Against one who
    // needs a single month the limit is 0, which rules out a march of any length.
    return !FindHelp(place, MonthsFor(LengthOf(way), MarchSpeed(enemy)) - 1).parties.empty();
}

Names FindComers(const CityInfo& goal, int months) {
    Names comers;
    for (const Levy::Party& party : FindLevy(goal, months).parties)
        comers.insert(comers.end(), party.generals.begin(), party.generals.end());
    return comers;
}

std::string WhyNoLevy(const CityInfo& goal) {
    const KingInfo& realm = King(goal.King());
    Names rear, elsewhere;
    size_t rearPlaces = 0, late = 0, cutOff = 0;
    Approach approach(goal);
    for (const std::string& name : realm.Citys) {
        const CityInfo& place = City(name);
        const size_t spares = name == goal.Name ? 0 : SparesFor(place).size();
        // Meant for when FindComers has found nobody: if there is room, spares in the rear with a
        // way to the goal can only be too late, and the others are cut off.
        if (name != goal.Name && IsBehindBorders(place, goal.King())) {
            ++rearPlaces;
            (approach.From(place) ? late : cutOff) += spares;
            rear.insert(rear.end(), place.Generals.begin(), place.Generals.end());
        } else if (spares > 0) {
            elsewhere.push_back(name + std::to_string(spares) + "将");
        }
    }
    // The order matters: a full place comes before lateness, since spares who lack only room would
    // otherwise be called late.
    std::string why = rearPlaces == 0     ? "我土处处临敌，没有腹地之将可调。"
                      : RoomIn(goal) <= 0 ? "城中已无处安置更多武将。"
                      : late > 0          ? "腹地有" + std::to_string(late) + "将可调，但年内到不了。"
                      : cutOff > 0 ? "腹地有" + std::to_string(cutOff) + "将可调，但道路为他国所隔。"
                                   : "腹地" + std::to_string(rearPlaces) + "城无将可调来" + goal.Name + "：" +
                                         WhyTheyStay(rear) + "。";
    if (!elsewhere.empty()) why += "边城余将，可自其城发兵：" + Join(elsewhere, "、") + "。";
    // Too few for one in each city and a full army besides: with 4 cities and armies of five, 8
    // generals or fewer.
    if (realm.Generals.size() < realm.Citys.size() + MostGeneralsInArmy)
        why += fmt::format("我有{}城，仅{}将：岁首宜「搜寻」贤士，劝降狱中之将。", realm.Citys.size(),
                           realm.Generals.size());
    return why;
}

void SendLevy(const Levy& levy, const CityInfo& goal) {
    for (const auto& [from, generals] : levy.parties) {
        // Before the first army leaves and in the order of the list, so that each gets the
        // recruits that Gather counted on.
        for (const std::string& name : generals) FillUp(*from, General(name));
        for (size_t first = 0; first < generals.size(); first += MostGeneralsInArmy) {
            // Seven generals march as five and two, each army led by the first of its share.
            const auto party = generals | std::views::drop(first) | std::views::take(MostGeneralsInArmy);
            const ArmyPtr army = MarchOut(*from, Names(party.begin(), party.end()), {}, generals[first]);
            if (const Outcome sent = SendArmy(*army, goal.Name, FindDetour(*army, goal.Name)); !sent)
                Log::Error("Levy: " + sent.text);
        }
    }
}
