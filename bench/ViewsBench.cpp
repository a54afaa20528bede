/*
 * Times the work on views: reading a template, building and destroying its elements, finding the
 * one under a point, and drawing a whole frame of map labels. Each benchmark holds a Screen for as
 * long as it runs and hangs its elements under it or under an object of its own.
 */
#include "bench/Limit.h"
#include "bench/Screen.h"
#include "engine/draw/Camera.h"
#include "engine/view/Template.h"
#include "engine/view/Text.h"

namespace {

// Two of the largest.
constexpr const char *RecordEditor = "Prefabs/UI/CheatMaker", *BattleSelect = "Prefabs/UI_New/BattleSelectPanel";

void ReadTemplate(benchmark::State& state, const char* path) {
    const Screen screen;
    for (auto _ : state) {
        state.PauseTiming();
        // Done in each pass, as otherwise only the first of the 20 would read the template; the
        // clock stands still meanwhile.
        Pack::OpenBuiltIn(); // forgets what was read
        state.ResumeTiming();
        Template::PictureNames(path);
    }
    LimitMs(state, 5);
}
BENCHMARK_CAPTURE(ReadTemplate, RecordEditor, RecordEditor)->Iterations(20);
BENCHMARK_CAPTURE(ReadTemplate, BattleSelect, BattleSelect)->Iterations(20);

void BuildAndDestroyWithSamples(benchmark::State& state, const char* path) {
    const Screen screen;
    // One round ahead of the loop keeps what only a first build costs out of the figure.
    Template::BuildWithSamples(path, Views::Root())->Destroy();
    for (auto _ : state) {
        Template::BuildWithSamples(path, Views::Root())->Destroy();
        Frame::Step();
    }
    LimitMs(state, 5);
}
BENCHMARK_CAPTURE(BuildAndDestroyWithSamples, RecordEditor, RecordEditor)->Iterations(100);
BENCHMARK_CAPTURE(BuildAndDestroyWithSamples, BattleSelect, BattleSelect)->Iterations(100);

// What a frame does twice or three times before it paints.
void LayOutAndFindThePointer(benchmark::State& state) {
    const Screen screen;
    Template::BuildWithSamples(BattleSelect, Views::Root());
    for (auto _ : state) benchmark::DoNotOptimize(Views::ElementAt({960, 540}));
    LimitMs(state, 0.2);
}
BENCHMARK(LayOutAndFindThePointer);

// A whole frame of 120 names under a moving camera; a quarter of them are in view.
void NamesOnTheMap(benchmark::State& state) {
    const Screen screen;
    Object& camera = Object::Create("camera").AddComponent<Camera>().Owner();
    const Ref<Object> names = Template::Build("Prefabs/UI/WorldMapCityName", Object::Create("map"));
    for (int i = 0; i < 120; ++i) {
        const Ref<Object> label = Template::Copy(*names->Child("NameExample"), names);
        label->Get<Text>()->SetText("函谷关");
        // Twelve to a row, 140 apart, with rows 100 apart. Label 25 is in column 1 of row 2, at
        // (-660, -250). The division i / 12 has to stay one of integers, or the rows would slant.
        label->SetPosition({i % 12 * 140.0f - 800, i / 12 * 100.0f - 450});
    }
    Input::FeedPointer({960, 540});
    for (auto _ : state) {
        // A little in each pass, so no two frames show the same view; 200 passes add up to 60
        // across and 20 up or down.
        camera.SetPosition(camera.Position() + Vec3{0.3f, 0.1f});
        screen.Step();
    }
    LimitMs(state, 5);
}
BENCHMARK(NamesOnTheMap)->Iterations(200);

} // namespace
