/*
 * Measures the campaign map: frames at several zooms, frames while zooming, the bare update, the
 * way there from the capital, and memory over many years. OnTheMap prepares a calm, repeatable map
 * with slow armies, on which all but the way from the capital run. Beside times, some benchmarks
 * limit allocations, resident memory or heap growth. Workers are waited for where their unfinished
 * work would blur a figure.
 */
#include "bench/Limit.h"
#include "bench/WholeGame.h"
#include "campaign/WorldMapControl.h"
#include "campaign/map/MapCameraControl.h"
#include "core/script/ScriptRuntime.h"
#include "engine/Workers.h"
#include "tests/rules/Allocations.h"
#include "tests/rules/campaign/Unrest.h"
#include "world/EraInPlay.h"

#include <malloc.h>

namespace {

constexpr size_t Armies = 20;

// Over the middle of the realm, with no script at work.
struct OnTheMap {
    OnTheMap() {
        Enthrone(program);
        for (int step = 0; step < 30; ++step) program.Step(); // the start menu has faded away
        auto& scripts = ScriptRuntime::Instance();
        const char* calm = "local function no() end OnMonthPassed.OnMonthPassed, WorldMapState.OnUpdate = no, no";
        // The chunk has to be called, not just compiled, for its assignments to replace the two
        // hooks with an empty function. This is done before the map state is entered.
        scripts.Call(scripts.Compile("calm", calm, scripts.Globals()), {});
        Game().CameraOffset = Utility::GetMapPosition(City("大梁").Pos);
        Game().IsFirstEnter = false; // no menu
        GameStatesManager::Instance().ChangeState("WorldMapState");
        Unrest().SendArmies(Armies);
        for (const ArmyPtr& army : Game().DataManager.Armys) army->RunSpeed = 0.1f; // nobody arrives
        for (int step = 0; step < 15; ++step) program.Step();
        // Allows for two armies lost during the steps above; with fewer than 18 the map would be
        // too empty to measure.
        if (Game().DataManager.Armys.size() < Armies - 2) throw std::runtime_error("too few armies");
    }

    // Declared before the program, so the home exists when the program starts and outlasts it at
    // the end.
    const Home home;
    Program program{WithoutDisplay()};
};

// The argument is the zoom's distance from the usual one, in map units.
void MapFrame(benchmark::State& state) {
    OnTheMap map;
    // Benchmark arguments are whole numbers, so hundredths are passed: -90 zooms by -0.9 and 240
    // by 2.4.
    MapCameraControl::Instance().OnZoom(state.range(0) / 100.0f);
    for (int step = 0; step < 40; ++step) {
        Workers::WaitForAll(); // they survey the land in several turns
        map.program.Step();
    }
    long frames = 0;
    // Counts the frames with at least one allocation, however many each makes. Of 200 frames, 10
    // may allocate before the 5 percent are used up.
    for (auto _ : state) frames += CountAllocations([&] { map.program.Step(); }) > 0;
    Limit(state, "percent_that_allocate", 100.0 * frames / state.iterations(), 5); // a new second or month
    LimitMs(state, 6);
}
SIZED_BENCHMARK(MapFrame)->Arg(-90)->Arg(0)->Arg(240)->Iterations(200);

void MapFrameWhileZooming(benchmark::State& state) {
    // Read before the map exists, so the memory figure covers the whole program and not only what
    // zooming adds.
    const double before = MegabytesLeftOver();
    OnTheMap map;
    double longest = 0;
    int step = 0;
    for (auto _ : state) {
        const double begun = NowMs();
        // The direction turns every 33 steps: steps 0 to 32 add 0.1 each, 3.3 in all, and steps 33
        // to 65 take it back.
        MapCameraControl::Instance().OnZoom(step++ / 33 % 2 ? -0.1f : 0.1f);
        map.program.Step();
        longest = std::max(longest, NowMs() - begun);
    }
    Limit(state, "longest_ms", longest, 50);
    Limit(state, "memory_MB", Megabytes("VmRSS:") - before, 200);
    LimitMs(state, 6);
}
BENCHMARK(MapFrameWhileZooming)->Iterations(200);

void MapStepWithoutDrawing(benchmark::State& state) {
    OnTheMap map;
    // Calls the control's update directly instead of stepping the program, so no frame is drawn.
    for (auto _ : state) WorldMapControl::Instance().Update();
    LimitMs(state, 0.03);
}
BENCHMARK(MapStepWithoutDrawing)->Iterations(1500);

void FromTheCapitalToTheMap(benchmark::State& state) {
    for (auto _ : state) {
        const Home home;
        Program program(WithoutDisplay());
        Enthrone(program);
        for (int pause = 0; pause < 6; ++pause) StepUntil(program, "InternalAffairsPanel/m_buttonEnd"); // a second
        Tap("InternalAffairsPanel/m_buttonEnd");
        for (int pause = 0; pause < 3; ++pause) StepUntil(program, "MessageBox/m_buttonOK");
        Tap("MessageBox/m_buttonOK");
        // Only the frames after the last tap are timed; the earlier waits let the capital and the
        // message box settle.
        state.SetIterationTime(StepUntil(program, "HistoryTimePanel/m_buttonPause") / 1000);
    }
    LimitMs(state, 50);
}
BENCHMARK(FromTheCapitalToTheMap)->UseManualTime()->Iterations(1);

// Each year builds the map and the capital anew, with armies coming and going.
void MemoryOverAHundredYears(benchmark::State& state) {
    OnTheMap map;
    Unrest unrest;
    const auto playYears = [&](int years) {
        while (years--) {
            for (const char* screen : {"InternalAffairsState", "WorldMapState"}) {
                GameStatesManager::Instance().ChangeState(screen);
                map.program.Step();
                Workers::WaitForAll(); // a picture that is being decoded would not be dropped
            }
            unrest.Play(100, 5);
            map.program.Step();
        }
        // Heap bytes in use plus those in blocks mapped on their own, in megabytes.
        return (mallinfo2().uordblks + mallinfo2().hblkhd) / 1e6;
    };
    // Ten years are played first, so what is built once and then kept does not count as growth.
    // The baseline is taken once, which is why the benchmark runs a single iteration.
    const double before = playYears(10);
    for (auto _ : state) Limit(state, "growth_MB", playYears(100) - before, 3);
}
SIZED_BENCHMARK(MemoryOverAHundredYears)->Iterations(1);

} // namespace
