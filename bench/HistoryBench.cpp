/*
 * Times the check of historical events and the longest frames in two scenes where the player taps
 * through dialogues. The check needs only a Screen and calls the events manager directly. The
 * other two boot a whole Program in a Home, enthrone a king, change the game's state and then tap
 * views by their paths. They report the longest single frame as manual time, so their limit of 50
 * ms applies to one hitch and not to the scene's length.
 */
#include "bench/Limit.h"
#include "bench/Screen.h"
#include "bench/WholeGame.h"
#include "config/LuaDataManager.h"
#include "core/script/LuaScriptsLoader.h"
#include "world/events/HistoricalEventsManager.h"

using namespace HistoricalEventsDefine;

namespace {

NameData Is(std::string name) {
    return {DataNameType::Particular, std::move(name)};
}

// Each tests a king, a city, a general and the date, and fails only at its last condition, which walks all events.
void CheckTwoHundredEvents(benchmark::State& state) {
    // Comes first because it opens the built-in pack; when the benchmark returns, its destructor
    // resets the singletons filled here.
    const Screen screen;
    LuaScriptsLoader::Load();
    LuaDataManager::LoadConfigs();
    if (!GamePublic::Instance().LoadTimesInfo(1)) throw std::runtime_error("the first era does not load");
    // Replaces the manager's content with a fresh value and keeps a reference to that same
    // instance, so the list holds just the 200 events pushed below.
    HistoricalEventsManager& events = HistoricalEventsManager::Instance() = {};
    const Data event{.ListCondition = {KingData{.Name = Is("秦昭襄王")}, CityData{.Name = Is("咸阳")},
                                       GeneralData{.Name = Is("白起")}, HistoryTimeData{}, HappenEventData{Is("无")}}};
    for (int i = 0; i < 200; ++i) events.m_listEvent.push_back(std::make_shared<Data>(event));
    for (auto _ : state)
        if (events.CheckEvents()) throw std::runtime_error("an event has happened");
    LimitMs(state, 1);
}
BENCHMARK(CheckTwoHundredEvents);

// Runs 30 steps and returns the longest in milliseconds. Callers that only need time to pass
// ignore the result.
double StepASecond(Program& program) {
    double longest = 0;
    for (int steps = 0; steps < 30; ++steps) longest = std::max(longest, StepInTime(program));
    return longest;
}

// The longest frame from the map's last words through the two events of 前299年, with no picture decoded before.
void TellAYearsEvents(benchmark::State& state) {
    for (auto _ : state) {
        const Home home;
        Program program(WithoutDisplay());
        Enthrone(program);
        StepASecond(program);
        World::Current().IsFirstEnter = false;
        GameStatesManager::Instance().ChangeState("WorldMapState");
        StepASecond(program);
        World::Current().CurrentMonth = 13;
        StepUntil(program, "DialoguePanel/m_buttonMask");
        double longest = 0;
        // A tap goes out on every 20th step only, which leaves the panels time to change in
        // between. That gives at most 50 rounds of taps before the loop gives up after step 1000.
        // The step after a tap is timed, so the work it sets off counts.
        for (int steps = 1; !CanTap("InternalAffairsPanel/m_buttonEnd"); ++steps) {
            if (steps > 1000) throw std::runtime_error("the events do not end");
            for (const char* onward : {"DialoguePanel/m_buttonMask", "HistoricalEventsHappen/m_buttonYes",
                                       "HistoricalEventsHappen/m_buttonBack"})
                if (steps % 20 == 0 && CanTap(onward)) Tap(onward);
            longest = std::max(longest, StepInTime(program));
        }
        if (DataManager::Instance().Kings.Contains("楚怀王")) throw std::runtime_error("nothing has happened");
        state.SetIterationTime(longest / 1000);
    }
    LimitMs(state, 50);
}
// Each iteration boots a whole program, so one is enough; without the fixed count the library
// would repeat it to fill its minimum time.
BENCHMARK(TellAYearsEvents)->UseManualTime()->Iterations(1);

// The longest frame from the question through the choice of five and the bracket to the first match.
void EnterTheTournament(benchmark::State& state) {
    for (auto _ : state) {
        const Home home;
        Program program(WithoutDisplay());
        Enthrone(program);
        World::Current().TournamentTime = 0; // he is asked now
        GameStatesManager::Instance().ChangeState("InternalAffairsState");
        StepASecond(program);
        double longest = 0;
        // Takes in the frames of the wait for the view as well as the second after the tap, so a
        // hitch on either side counts.
        const auto tap = [&](const std::string& what) {
            longest = std::max(longest, StepUntil(program, what.c_str()));
            Tap(what.c_str());
            longest = std::max(longest, StepASecond(program));
        };
        tap("MessageBox/m_buttonOK");
        for (const char slot : std::string("01234")) {
            tap(std::string("TournamentSelect/Slot") + slot + "/m_buttonSelectGeneral");
            tap("GeneralSelectPanel/Row1");
        }
        tap("TournamentSelect/m_buttonOK");
        tap("TournamentResult/m_buttonStart");
        state.SetIterationTime(longest / 1000);
    }
    LimitMs(state, 50);
}
BENCHMARK(EnterTheTournament)->UseManualTime()->Iterations(1);

} // namespace
