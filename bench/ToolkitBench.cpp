#include "bench/Limit.h"
#include "bench/Screen.h"
#include "engine/view/Template.h"
#include "ui/toolkit/BrowserControl.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/FocusRing.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ScrollViewPanel.h"

#include <algorithm>
#include <ctime>

namespace {

constexpr double FrameMs = 1000.0 / 60;

// What the dialogs open over.
struct StartMenu : Screen {
    StartMenu() {
        Template::BuildWithSamples("Prefabs/UI_New/StartMenu", Views::Root());
        Step();
    }
};

// Of three characters each, out of 3,500, so that scrolling keeps meeting new ones.
std::vector<std::string> ManyNames(int count) {
    std::vector<std::string> names;
    const auto character = [](int number) { return char32_t(0x4E00 + number % 3500); };
    for (int i = 0; i < count; ++i)
        names.push_back(ToUtf8(std::u32string{character(i), character(i * 7 + 1), character(i * 13 + 2)}));
    return names;
}

double ThreadMs() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return now.tv_sec * 1e3 + now.tv_nsec / 1e6;
}

// A step and its frame, with the wheel turning five rows a step from one end to the other.
void ScrollList(benchmark::State& state) {
    const StartMenu screen;
    const int rows = state.range(0);
    ScrollViewPanel::Show("武将", ManyNames(rows), {});
    Input::FeedPointer({960, 540});
    for (int i = 0; i < 20; ++i) screen.Step();
    int step = 0, dropped = 0;
    double worst = 0;
    for (auto _ : state) {
        const double start = ThreadMs();
        Input::FeedWheel(step++ / (rows / 5) % 2 ? 3 : -3);
        screen.Step();
        const double took = ThreadMs() - start;
        worst = std::max(worst, took);
        dropped += took > FrameMs;
    }
    state.counters["worst_ms"] = worst;
    state.counters["dropped"] = dropped;
    LimitMs(state, FrameMs);
}
BENCHMARK(ScrollList)->Arg(50)->Arg(2000)->Iterations(400);

// What the keys cost in a step in which nothing moves: on one of the largest screens, with a ring.
void RestingRing(benchmark::State& state) {
    const Screen screen;
    Template::BuildWithSamples("Prefabs/UI_New/BattleSelectPanel", Views::Root());
    FocusRing::Instance().Tab(1);
    for (auto _ : state) InputManager::Instance().Update();
    if (!Views::PointedAt()) state.SkipWithError("there is no ring");
    LimitMs(state, 0.1);
}
BENCHMARK(RestingRing);

// From the call to the first frame, the first time in a run.
void OpenDialog(benchmark::State& state, void (*open)()) {
    const StartMenu screen;
    for (auto _ : state) {
        open();
        screen.Step();
    }
    LimitMs(state, 50);
}
BENCHMARK_CAPTURE(OpenDialog, ListOf2000, [] { ScrollViewPanel::Show("武将", ManyNames(2000), {}); })->Iterations(1);
BENCHMARK_CAPTURE(OpenDialog, Message, [] { MessageBox::Show("是否放弃当前战局？"); })->Iterations(1);
BENCHMARK_CAPTURE(OpenDialog, MessageOf2000Lines, [] { MessageBox::Show(Join(ManyNames(2000), "\n")); })->Iterations(1);
BENCHMARK_CAPTURE(OpenDialog, Dialogue, [] { Say("", "大王，韩魏之兵已屯伊阙。"); })->Iterations(1);
BENCHMARK_CAPTURE(OpenDialog, FilePicker, [] { BrowserControl::Show("图片", {}, "*.png", {}); })->Iterations(1);

} // namespace
