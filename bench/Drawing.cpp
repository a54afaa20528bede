/*
 * Measures how the start menu is drawn, both in steady frames once it has settled and in its very
 * first frame. Both build the menu from its template under the root of the views and step a screen
 * of the given height.
 */
#include "bench/Limit.h"
#include "bench/Screen.h"
#include "engine/view/Template.h"
#include "tests/rules/Allocations.h"

namespace {

// The argument is the window's height; the limits hold for 1080.
void MeasureSteadyFrames(benchmark::State& state, const Screen& screen, float secondsToSettle, double limitMs) {
    for (int i = 0; i * Frame::StepSeconds < secondsToSettle; ++i) screen.Step();
    long allocations = 0;
    for (auto _ : state) allocations += CountAllocations([&] { screen.Step(); });
    // Allocations are held to zero at any height, but time only at 1080.
    Limit(state, "allocations", allocations, 0);
    if (state.range(0) == 1080) LimitMs(state, limitMs);
}

void StartMenuFrame(benchmark::State& state) {
    const Screen screen(state.range(0));
    Template::BuildWithSamples("Prefabs/UI_New/StartMenu", Views::Root());
    MeasureSteadyFrames(state, screen, 0.1f, 5);
}
SIZED_BENCHMARK(StartMenuFrame)->Arg(720)->Arg(1080)->Arg(2160)->Iterations(200);

// With no picture decoded ahead of time.
void StartMenuFirstFrame(benchmark::State& state) {
    const Screen screen(state.range(0));
    for (auto _ : state) {
        // Without this, only the first iteration would decode pictures. The menu is destroyed
        // below so that the next one is not drawn over it.
        Picture::DropAll();
        const Ref<Object> menu = Template::BuildWithSamples("Prefabs/UI_New/StartMenu", Views::Root());
        screen.Step();
        menu->Destroy();
    }
    LimitMs(state, 50);
}
BENCHMARK(StartMenuFirstFrame)->Arg(720)->Arg(1080)->Iterations(10);

} // namespace
