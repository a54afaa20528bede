#include "bench/Limit.h"
#include "core/pack/Pack.h"
#include "engine/Frame.h"
#include "engine/draw/SceneDrawing.h"
#include "engine/draw/Window.h"
#include "engine/view/Template.h"
#include "engine/view/Views.h"
#include "tests/play/Battlefield.h"
#include "tests/rules/Allocations.h"

namespace {

// A window without a graphics card, and the game's own pictures.
struct Stage {
    explicit Stage(int height) {
        Pack::OpenBuiltIn();
        Window::Open(
            {.width = height * 16 / 9, .height = height, .withoutDisplay = true, .drawing = Window::Drawing::Software});
    }
    ~Stage() {
        Frame::Reset();
        Window::Close();
    }
};

void StepAndDraw() {
    Frame::Step();
    Canvas& canvas = Window::Begin();
    DrawScene(canvas, 1);
    Views::Draw(canvas, 1);
    Window::Present();
}

// The argument is the window's height; the limits hold for 1080.
void MeasureSteadyFrames(benchmark::State& state, float secondsToSettle, double limitMs) {
    for (int i = 0; i * Frame::StepSeconds < secondsToSettle; ++i) StepAndDraw();
    long allocations = 0;
    for (auto _ : state) allocations += CountAllocations(StepAndDraw);
    state.counters["allocations"] = allocations;
    if (state.range(0) == 1080) LimitMs(state, limitMs);
}

void StartMenuFrame(benchmark::State& state) {
    const Stage stage(state.range(0));
    Template::BuildWithSamples("Prefabs/UI_New/StartMenu", Views::Root());
    MeasureSteadyFrames(state, 0.1f, 5);
}
BENCHMARK(StartMenuFrame)->Arg(720)->Arg(1080)->Arg(2160)->Iterations(200);

void BattlefieldFrameOf600(benchmark::State& state) {
    const Stage stage(state.range(0));
    ShowBattlefield("Grass", 300);
    MeasureSteadyFrames(state, 2 * BattlefieldLapSeconds, 20);
}
BENCHMARK(BattlefieldFrameOf600)->Arg(1080)->Iterations(BattlefieldLapSeconds * 30);

// With no picture decoded ahead of time.
void StartMenuFirstFrame(benchmark::State& state) {
    const Stage stage(state.range(0));
    for (auto _ : state) {
        Picture::DropAll();
        const Ref<Object> menu = Template::BuildWithSamples("Prefabs/UI_New/StartMenu", Views::Root());
        StepAndDraw();
        menu->Destroy();
    }
    LimitMs(state, 50);
}
BENCHMARK(StartMenuFirstFrame)->Arg(720)->Arg(1080)->Iterations(10);

} // namespace
