/*
 * Sends the computer's generals from city to city in armies. ConcentrateTroops asks FoesOf whom a
 * king faces and RallyCity where to gather, then has SetArmyMove empty his other cities towards
 * that place. SetArmyMove splits the number into armies, and SendOneArmy picks the men and marches
 * them out. PickStrongest reorders the garrison itself, not a copy.
 */
#include "campaign/rules/Gathering.h"

#include "campaign/rules/Marches.h"
#include "core/Random.h"
#include "world/ExchangeSort.h"
#include "world/GamePublic.h"
#include "world/MyPathfinding.h"

namespace {

constexpr int FitAboveHP = 50;
constexpr float PrisonersStayShare = 0.6f;

// The garrison keeps this order: the ruler, then the weakest.
Names PickStrongest(CityInfo& city, int num) {
    Names& garrison = city.Generals;
    ExchangeSort(garrison, [](auto& first, auto& later) { return General(later).Strength < General(first).Strength; });
    if (const auto ruler = std::ranges::find(garrison, city.King()); ruler != garrison.end())
        std::iter_swap(garrison.begin(), ruler);
    Names picked;
    for (auto name = garrison.rbegin(); name != garrison.rend() && std::ssize(picked) < num; ++name)
        if (General(*name).CurHP() > FitAboveHP && !General(*name).IsRuler()) picked.push_back(*name);
    return picked;
}

bool SendOneArmy(CityInfo& city, const std::string& toCity, int num) {
    // Drawn even if nobody turns out fit to go. Moving it below that test would shift the draws
    // that follow.
    const int money = Random::Rules().Range(0, city.Money());
    const Names generals = PickStrongest(city, num);
    if (generals.empty()) return false;
    Names prisoners = city.Prisons();
    // The roll is made only if there are prisoners. About six times in ten they are left behind in
    // the city.
    if (!prisoners.empty() && Random::Rules().Between(0, 1) <= PrisonersStayShare) prisoners.clear();
    const ArmyPtr army = MarchOut(city, generals, prisoners, city.Major, city.Wise);
    army->Money = money;
    return bool(SendArmy(*army, toCity));
}

// Named enemies come first. Without them the player is the foe, but only from 5 cities on at the
// hardest level and from 10 at others; until then the list is empty and the king stays put.
Names FoesOf(const KingInfo& force) {
    if (!force.Enemy.empty()) return force.Enemy;
    const GamePublic& game = GamePublic::Instance();
    const size_t dangerousFrom = game.Difficulty() == Options::Hard ? 5 : 10;
    return King(game.CurrentKing).Citys.size() < dangerousFrom ? Names{} : Names{game.CurrentKing};
}

std::string RallyCity(const KingInfo& force, const Names& foes) {
    OrderedMap<std::string, std::string> border; // by the foe's city: the first own one beside it
    Names borderCities, besideOthers;
    for (const std::string& own : force.Citys) {
        for (const std::string& neighbour : MyPathfinding::Instance().GetNearbyCitys(own)) {
            const std::string& owner = City(neighbour).King();
            if (owner != force.Name) besideOthers.push_back(own);
            if (!Holds(foes, owner) || border.Contains(neighbour)) continue;
            border.Set(neighbour, own);
            // One entry for each foe's city, so an own city that is first beside two of them
            // stands here twice and is likelier to be picked below.
            borderCities.push_back(own);
        }
    }
    // Cities the king is after go before chance, in the order of his list.
    for (const std::string& wanted : force.EnemyCity)
        if (border.Contains(wanted)) return border.ValueOr(wanted);
    if (!borderCities.empty()) return Random::Rules().Pick(borderCities);
    const bool gathersAnyway = GamePublic::Instance().Difficulty() == Options::Hard && force.Citys.size() > 4;
    return gathersAnyway && !besideOthers.empty() ? besideOthers.front() : "";
}

} // namespace

// For 12 men in armies of at most 5, the armies have 5, 5 and 2. It ends early when an army can't
// be raised or sent.
void SetArmyMove(const std::string& fromCity, const std::string& toCity, int num, int maxNum) {
    // With a maxNum below 1 the count would never go down and the loop could run on.
    if (maxNum < 1 || MyPathfinding::Instance().GetRoute(fromCity, toCity).empty()) return;
    while (num > 0 && SendOneArmy(City(fromCity), toCity, std::min(num, maxNum))) num -= maxNum;
}

void ConcentrateTroops() {
    const GamePublic& game = GamePublic::Instance();
    if (game.Difficulty() == Options::Easy) return;
    for (const auto& [name, force] : game.DataManager.Kings) {
        if (name == game.CurrentKing || name == KingInfo::Bandits() || game.IsGod(name)) continue;
        const Names foes = FoesOf(*force);
        if (foes.empty()) continue;
        const std::string rally = RallyCity(*force, foes);
        if (rally.empty()) return; // for the kings after him too: MODs are balanced on that
        // Walks a copy, so the loop holds even if a march changes the king's list. One general
        // fewer than the garrison is asked for, so somebody stays behind.
        for (const std::string& city : Names(force->Citys))
            if (city != rally) SetArmyMove(city, rally, std::ssize(City(city).Generals) - 1, MostGeneralsInArmy);
    }
}
