/*
 * Plays a campaign unattended and keeps a Chronicle of it. The constructor seeds chance, loads the
 * era and enters the game's own states; PlayToEnd then goes on year by year, and each year is made
 * of steps. A step lets the player's plan act, moves the game on, and compares armies, flags and
 * duels with what was remembered from before. Once the month is back at 0, the year is closed and
 * its sums are drawn. The world lies in singletons shared by the whole process, so two campaigns
 * cannot run side by side in one.
 */
#include "tests/selfplay/SelfPlay.h"

#include "campaign/WorldMapControl.h"
#include "campaign/rules/CampaignClock.h"
#include "campaign/year/InternalAffairsState.h"
#include "campaign/year/WorldMapState.h"
#include "config/LuaDataManager.h"
#include "core/GameStatesManager.h"
#include "core/Random.h"
#include "core/pack/Pack.h"
#include "core/script/LuaFunctionHelper.h"
#include "core/script/LuaScriptsLoader.h"
#include "core/script/ScriptRuntime.h"
#include "court/rules/Affairs.h"
#include "engine/Frame.h"
#include "events/rules/EventResults.h"
#include "world/GamePublic.h"
#include "world/Invariants.h"
#include "world/StoryEvents.h"
#include "world/events/HistoricalEventsManager.h"

namespace {

constexpr int PoorMoney = 100, NoFlag = -1;

// Answers a table that gathers the milliseconds of each call, by hook.
constexpr const char* TimeHooks = R"(
local times = {}
for _, name in ipairs({ "OnMonthPassed", "OnWorldMapSceneExit", "OnInternamAffairsExit" }) do
  local hook, taken = _G[name][name], {}
  times[name], _G[name][name] = taken, function()
    local start = os.clock()
    hook()
    taken[#taken + 1] = (os.clock() - start) * 1000
  end
end
return times)";

// Takes the sorted number at index (count - 1) * centile / 100, rounded down: of 12 numbers, 99
// takes index 10, the last but one, and 100 the greatest. Without numbers it is 0.
float Centile(const Value& numbers, int centile) {
    std::vector<float> sorted;
    for (const Value& number : numbers.Items()) sorted.push_back(number.Number());
    std::ranges::sort(sorted);
    return sorted.empty() ? 0 : sorted[(sorted.size() - 1) * centile / 100];
}

// Forces are told apart by flag, because the name changes with the ruler. A king who is not found
// gives NoFlag.
int FlagOf(const std::string& kingName) {
    const KingPtr king = DataManager::Instance().GetKingInfo(kingName);
    return king ? king->FlagNum : NoFlag;
}

// The flags stand in the registry's order, so that two such lists can be compared index by index.
std::vector<int> FlagsOverPlaces() {
    std::vector<int> flags;
    for (const auto& [name, city] : DataManager::Instance().Citys) flags.push_back(FlagOf(city->King()));
    return flags;
}

// WatchWars knows by the growth of this sum that a war was fought.
int CountDuels() {
    int duels = 0;
    for (const auto& [name, general] : DataManager::Instance().Generals) duels += general->DPWin;
    return duels;
}

bool IsInAffairs() {
    return World::Current().CurrentMonth == 0;
}

void PassOverEvents() {
    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    while (!events.m_listHappenEvent.empty()) {
        // The list is emptied before it is walked, since answers may bring up further events;
        // those are met in the next round.
        for (const EventPtr& event : std::exchange(events.m_listHappenEvent, {}))
            if (event->Find<HistoricalEventsDefine::ChoiceData>())
                events.FollowAnswer(*event, Random::Rules().Range(0, 2));
        // Duels and follow-ups have their turn only when the answers brought up nothing new. The
        // loop ends when these too leave the list empty.
        if (!events.m_listHappenEvent.empty()) continue;
        if (events.IsSoloMode)
            events.FollowDuel(Random::Rules().Range(0, 2));
        else
            events.CheckFollowingEvents();
    }
}

Chronicle::Census TakeCensus() {
    const DataManager& registry = DataManager::Instance();
    Chronicle::Census census{.isTaken = true, .prisoners = float(registry.GetPrisons().size())};
    float generals = 0, men = 0, mostMen = 0, places = 0, reservists = 0, mostReservists = 0;
    for (const auto& [name, general] : registry.Generals) {
        // Prisoners are counted apart, above, and would distort the means of those who serve.
        if (!general->IsServing() || !general->Prisoner().empty()) continue;
        ++generals;
        census.meanLevel += general->Level;
        census.topLevel = std::max<float>(census.topLevel, general->Level);
        census.meanLoyal += general->Loyal();
        men += general->Men();
        mostMen += general->SoldierMax + general->KnightMax;
    }
    for (const auto& [name, city] : registry.Citys) {
        if (city->King().empty()) continue;
        ++places;
        census.meanMoney += city->Money();
        reservists += city->Reservist, mostReservists += city->ReservistMax;
        // Each poor place adds 100, so that the division below gives percent: 3 of 40 make 7.5. A
        // place with exactly PoorMoney is poor.
        census.poorPercent += city->Money() <= PoorMoney ? 100 : 0;
    }
    census.meanLevel /= generals, census.meanLoyal /= generals;
    census.meanMoney /= places, census.poorPercent /= places;
    // A share of the sums, not a mean of shares: 50 men of 100 and 900 of 900 give 95 percent, not
    // 75.
    census.menPercent = 100 * men / mostMen;
    census.reservistPercent = 100 * reservists / mostReservists;
    return census;
}

} // namespace

// Must run before the first SelfPlay, whose TimeHooks look up the hooks among the scripts'
// globals.
void LoadBuiltInGame() {
    Pack::OpenBuiltIn();
    LuaScriptsLoader::Load();
    LogAndTell(LuaDataManager::LoadConfigs());
    GamePublic::Instance().InitFromTables();
}

// The listener counts each logged error as a fault for as long as this object lives. It holds the
// object's address, and m_chronicle is declared before it, so that there is something to count in
// from the start.
SelfPlay::SelfPlay(const Options& options)
    : m_plan(options.plan),
      m_listener([this](Log::Level level, std::string_view) { m_chronicle.faults += level == Log::Level::Error; }) {
    GamePublic& game = GamePublic::Instance();
    auto& screens = GameStatesManager::Instance();
    WorldMapControl::Instance().IsUnattended = true;
    StoryEvents::Instance().carryOut = &CarryOutResults;
    StoryEvents::Instance().show = &PassOverEvents;
    // The states are added once for the process; a later campaign finds them there.
    if (!screens.ContainsState("WorldMapState")) {
        screens.AddState(std::make_shared<InternalAffairsState>());
        screens.AddState(std::make_shared<WorldMapState>());
    }
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    // The script puts timed wrappers in place of three hooks and answers its table of times, which
    // fills while the campaign runs and is read in PlayToEnd.
    m_hookTimes = runtime.Compile("self-play", TimeHooks, runtime.Globals()).Call().at(0);

    // Seeded before the era is loaded, so that chance used in loading it follows from the seed
    // too.
    Random::SeedAll(options.seed);
    game.SetDifficulty(options.difficulty);
    game.SetIsScene(options.events);
    if (const Outcome begun = game.LoadTimesInfo(options.era); !begun) throw std::runtime_error(begun.text);
    // Without a player the bandits take his part, so that no real king is treated as his.
    game.CurrentKing = options.player.empty() ? KingInfo::Bandits() : King(options.player).Name;
    // Remembers who led each force at the start; the winner, the conquests and the land of the
    // states are later traced by these flags.
    for (const std::string& name : game.DataManager.GetKingList()) m_founders[FlagOf(name)] = name;
    m_flags = FlagsOverPlaces();
    // A reign begins with old friends and old scores. The ranges of games without a player are for kings who have none.
    if (!options.player.empty()) LuaFunctionHelper::CallHook("Leagues.Begin");
    Resume();
}

// The month of the world decides where the game goes on: 0 leads to the affairs, any other to the
// map. The mark of a loaded record is set before the state is entered.
void SelfPlay::Resume() {
    World::Current().IsLoadRecord = true;
    GameStatesManager::Instance().ChangeState(IsInAffairs() ? "InternalAffairsState" : "WorldMapState");
}

bool SelfPlay::IsOver() const {
    const GamePublic& game = GamePublic::Instance();
    // With two entries in ListGod there are 3 outsiders, so the campaign is over at 4 kings or
    // fewer.
    const size_t outsiders = 1 + game.ListGod.size(); // with the bandits
    return game.DataManager.Kings.size() <= outsiders + 1 || !game.DataManager.Kings.Contains(game.CurrentKing);
}

void SelfPlay::PlaySeconds(float seconds) {
    for (long steps = std::lround(seconds / Frame::StepSeconds); steps > 0 && !IsOver(); --steps) Step();
}

void SelfPlay::PlayYear() {
    // CloseYear raises the number of years, which ends the loop. Begun in the middle of a year, it
    // plays the rest of that year.
    for (const int year = m_chronicle.years; year == m_chronicle.years && !IsOver();) Step();
}

Chronicle SelfPlay::PlayToEnd(int mostYears) {
    while (m_chronicle.years < mostYears && !IsOver()) PlayYear();
    m_chronicle.isOver = IsOver();
    // A campaign that ends on the map in midyear does not reach the next affairs, where Step would
    // have closed the year.
    if (m_chronicle.isOver) CloseYear();
    // The flag leads back to the first ruler, even if an heir has won. The copy stops at 63 bytes,
    // so that the last zero of the array remains.
    if (const Names kings = DataManager::Instance().GetKingList(); kings.size() == 1)
        m_founders[FlagOf(kings.front())].copy(m_chronicle.winner, sizeof m_chronicle.winner - 1);
    const std::vector<EventPtr>& events = HistoricalEventsManager::Instance().m_listEvent;
    for (size_t i = 0; i < std::min(events.size(), std::size(m_chronicle.events)); ++i) {
        events[i]->Name.copy(m_chronicle.events[i].name, sizeof Chronicle::Event::name - 1);
        m_chronicle.events[i].hasHappened = events[i]->IsHappen;
    }
    // For the months the slowest hundredth is left out; for the two rarer hooks the slowest call
    // counts.
    m_chronicle.secondMs99 = Centile(m_hookTimes["OnMonthPassed"], 99);
    m_chronicle.yearEndMs = Centile(m_hookTimes["OnWorldMapSceneExit"], 100);
    m_chronicle.affairsMs = Centile(m_hookTimes["OnInternamAffairsExit"], 100);
    return m_chronicle;
}

void SelfPlay::LetPlayerAct() {
    if (m_plan.sureFrom == 0) return;
    // A plan without rest months gives orders once a second, the least pause there is; one with 4
    // waits four months of the map's time.
    const float secondsBetweenOrders = std::max(m_plan.restMonths * CampaignClock::MonthSeconds, 1.0f);
    if (IsInAffairs())
        HoldCourt(m_plan);
    else if (++m_steps % std::lround(secondsBetweenOrders / Frame::StepSeconds) == 0)
        CommandArmies(m_plan);
}

void SelfPlay::Step() {
    auto& screens = GameStatesManager::Instance();
    LetPlayerAct();
    // After the player's orders and before the game moves, so that LookBack finds only the wars of
    // this step.
    m_reign.LookAhead();
    if (IsInAffairs()) {
        Affairs::End();
        screens.ChangeState("WorldMapState");
        // Nothing is left to move; PlayToEnd sees the same and closes the year.
        if (IsOver()) return;        // the last have submitted
        // Taken anew, so that such a place is not counted as a conquest at the next look.
        m_flags = FlagsOverPlaces(); // a plot may have emptied a place
    }
    Frame::Step();
    screens.Update();
    m_reign.LookBack(m_chronicle.reign);
    WatchArmies();
    // The month is 0 again, so the map has given way to the next year's affairs.
    if (IsInAffairs()) CloseYear();
}

void SelfPlay::WatchArmies() {
    const GamePublic& game = GamePublic::Instance();
    // An army that is gone may have fallen in a war, so its removal is a reason to look for one.
    bool mayHaveFought = std::erase_if(m_armyAges, [](const auto& entry) { return !entry.first->IsInPlay(); });
    for (const ArmyPtr& army : game.DataManager.Armys) {
        if (!army->IsInPlay()) continue;
        const auto [entry, isNew] = m_armyAges.try_emplace(army);
        const bool awaitsOrders = army->King == game.CurrentKing && army->State == ArmyInfo::Standing;
        if (!awaitsOrders) entry->second += Frame::StepSeconds; // nobody gives them here
        m_chronicle.longestArmySeconds = std::max(m_chronicle.longestArmySeconds, entry->second);
        mayHaveFought |= army->State == ArmyInfo::Retreating;
        // A march counts when the army is first seen, and only if it is marching then; later
        // marches of the same army add nothing.
        if (!isNew || army->State != ArmyInfo::Marching) continue;
        ++m_chronicle.marches;
        m_chronicle.attacksOnPlayer += City(army->CityTo).King() == game.CurrentKing && army->King != game.CurrentKing;
    }
    m_chronicle.mostArmies = std::max<int>(m_chronicle.mostArmies, m_armyAges.size());
    // WatchWars goes through all generals and places, so it is spared in steps without a sign of a
    // war.
    if (mayHaveFought) WatchWars();
}

// Two wars in one step count as one.
void SelfPlay::WatchWars() {
    const int duels = CountDuels();
    m_chronicle.wars += std::exchange(m_duels, duels) < duels;
    // A place counts when its flag differs from the last look and the new one belongs to a force
    // from the start. Going from flag 2 to such a flag 5 is one conquest; falling to nobody is
    // none.
    const std::vector<int> former = std::exchange(m_flags, FlagsOverPlaces());
    for (size_t i = 0; i < m_flags.size(); ++i)
        m_chronicle.conquests += m_flags[i] != former[i] && m_founders.contains(m_flags[i]);
}

void SelfPlay::WatchCrowds() {
    constexpr int Crowd = 12;
    std::set<std::string> crowded;
    for (const auto& [name, city] : DataManager::Instance().Citys)
        if (city->Generals.size() > Crowd && city->King() != World::Current().CurrentKing) crowded.insert(name);
    // Only places that were crowded a year ago as well are counted: 13 generals at three years'
    // ends in a row add 2.
    for (const std::string& name : crowded) m_chronicle.crowdedPlaces += m_crowded.contains(name);
    m_crowded = std::move(crowded);
}

void SelfPlay::WatchLand() {
    // Relies on CloseYear having raised the number of years already; in years other than those
    // listed nothing is done.
    const auto year = std::ranges::find(Chronicle::LandYears, m_chronicle.years);
    if (year == std::end(Chronicle::LandYears)) return;
    for (const int flag : FlagsOverPlaces())
        for (size_t state = 0; state < std::size(Chronicle::States); ++state)
            if (const auto founder = m_founders.find(flag);
                founder != m_founders.end() && founder->second.starts_with(Chronicle::States[state]))
                ++m_chronicle.land[year - std::begin(Chronicle::LandYears)][state];
}

void SelfPlay::WatchMaster() {
    const GamePublic& game = GamePublic::Instance();
    // Exactly half is enough: 20 places of 40. The player's own realm is left out.
    const bool isMastered = std::ranges::any_of(game.DataManager.Kings, [&](const auto& entry) {
        return entry.first != game.CurrentKing && 2 * entry.second->Citys.size() >= game.DataManager.Citys.size();
    });
    // The number is raised in each such year, also after a break, but the year is noted only the
    // first time.
    if (isMastered && m_chronicle.yearsMastered++ == 0) m_chronicle.masteredYear = m_chronicle.years;
}

void SelfPlay::CloseYear() {
    Chronicle& chronicle = m_chronicle;
    // The year is raised first, because all that follows goes by the new number.
    m_reign.CloseYear(chronicle.reign, ++chronicle.years);
    WatchCrowds();
    WatchLand();
    WatchMaster();
    // The exchange answers the total of a year ago; if it equals today's, no place was conquered
    // in between.
    chronicle.yearsWithoutConquest += std::exchange(m_conquestsBefore, chronicle.conquests) == chronicle.conquests;
    const KingPtr player = DataManager::Instance().GetKingInfo(World::Current().CurrentKing);
    if (player && !player->Citys.empty()) chronicle.yearsWithLand = chronicle.years;
    // The total less that of a year ago: 17 after 12 means 5 armies this year.
    const int attacks = chronicle.attacksOnPlayer - std::exchange(m_attacksBefore, chronicle.attacksOnPlayer);
    chronicle.mostAttacksInAYear = std::max(chronicle.mostAttacksInAYear, attacks);
    if (chronicle.years == Chronicle::CensusYear) chronicle.census = TakeCensus();
    // Broken invariants are logged as errors, and so reach the faults through the listener.
    if (!IsOver()) // a fallen player's places are left as they are
        for (const std::string& fault : CheckInvariants()) Log::Error("at the year's end: " + fault);

    // The rest is done once, at the end of the third year. A state has fallen if no living king
    // bears its founder's flag; a change of ruler under the same flag is no fall.
    if (chronicle.years != Chronicle::EarlyYears) return;
    std::set<int> standing;
    for (const std::string& name : DataManager::Instance().GetKingList()) standing.insert(FlagOf(name));
    for (const auto& [flag, founder] : m_founders)
        for (const char* state : Chronicle::States)
            chronicle.hasEarlyFall |= founder.starts_with(state) && !standing.contains(flag);
}
