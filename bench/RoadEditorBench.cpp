/*
 * Measures the road editor over the map: the longest frame as it opens, and each frame while a
 * city is dragged in circles. WithoutViews waits for the start menu and then destroys all views,
 * so the editor starts on an empty screen. Input is fed in as pointer and button events.
 */
#include "bench/Limit.h"
#include "bench/WholeGame.h"
#include "campaign/map/MapCameraControl.h"
#include "editors/mod/map/ModCityPathEditorControl.h"
#include "engine/draw/Camera.h"
#include "ui/toolkit/UIManager.h"
#include "world/EraInPlay.h"

namespace {

constexpr const char* MenuButton = "ModCityPathEditor/m_buttonMenu";
constexpr Vec3 Xinzheng{1017, 844}; // five roads meet there

struct WithoutViews {
    WithoutViews() {
        StepUntil(program, "StartMenu/m_buttonStart");
        UIManager::Instance().DestroyAllView();
    }

    const Home home;
    Program program{WithoutDisplay()};
};

// The longest frame until it takes input.
void RoadEditorOpens(benchmark::State& state) {
    for (auto _ : state) {
        WithoutViews game;
        const double begun = NowMs();
        ModCityPathEditorControl::Initialize(1);
        game.program.Step();
        const double first = NowMs() - begun;
        // The first frame is timed by hand because Initialize belongs to it; StepUntil covers
        // those that follow.
        state.SetIterationTime(std::max(first, StepUntil(game.program, MenuButton)) / 1000);
    }
    LimitMs(state, 50);
}
BENCHMARK(RoadEditorOpens)->UseManualTime()->Iterations(3);

// The argument is the zoom's distance from the usual one, in map units.
void RoadEditorDragsACity(benchmark::State& state) {
    WithoutViews game;
    ModCityPathEditorControl::Initialize(1);
    MapCameraControl::Instance().OnZoom(state.range(0) / 100.0f);
    MapCameraControl::Instance().GlideTo(Utility::GetMapPosition(Xinzheng), {});
    for (int pause = 0; pause < 3; ++pause) StepUntil(game.program, MenuButton);

    // Worked out only after the glide's pauses, as the city's place on the canvas depends on the
    // camera.
    const Vec2 grip = Camera::Main()->WorldToCanvas(Utility::GetMapPosition(Xinzheng));
    Input::FeedPointer(grip);
    // The last press stays down, so the pointer's moves in the loop drag the city.
    for (const bool isDown : {true, false, true}) { // a tap selects it
        Input::FeedButton(MouseButton::Left, isDown);
        game.program.Step();
    }
    float angle = 0;
    for (auto _ : state) {
        angle += 0.1f;
        // A circle of 200 around the grip, at 0.1 radians a frame: about 63 frames a turn.
        Input::FeedPointer(grip + Vec2{std::cos(angle), std::sin(angle)} * 200);
        game.program.Step();
    }
    if (!Views::Find("ModCityPathEditor/m_markUnsaved")->Active()) state.SkipWithError("the city has not moved");
    LimitMs(state, 8);
}
BENCHMARK(RoadEditorDragsACity)->Arg(-150)->Arg(0)->Arg(264)->Iterations(200);

} // namespace
