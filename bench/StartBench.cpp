#include "bench/Start.h"

#include "bench/Limit.h"
#include "bench/WholeGame.h"
#include "core/Folders.h"
#include "engine/Files.h"
#include "engine/Job.h"
#include "engine/Preferences.h"
#include "engine/Workers.h"

namespace {

Job WatchStart() {
    co_await EndOfFrame();
    const double firstPixels = NowMs();
    while (!CanTap("StartMenu/m_buttonStart") && !CanTap("HistoryTimePanel/m_buttonPause")) co_await EndOfFrame();
    co_await EndOfFrame(); // and it has been drawn
    const double usable = NowMs();
    co_await Seconds(1.2f, Clock::Real); // the splash is gone
    std::printf("%f %f %f\n", firstPixels, usable, Megabytes("VmHWM:"));
    Frame::Quit();
}

struct StartFigures {
    double firstPixelsMs = 0, usableMs = 0, megabytes = 0;
};

StartFigures StartInProcess(bool logo = false) {
    const std::string command =
        "exec '" + Files::ProgramFolder() + "/dunmere_bench' " + StartOnceWord + (logo ? " --logo" : "");
    StartFigures figures;
    const double begun = NowMs();
    std::unique_ptr<FILE, int (*)(FILE*)> child(popen(command.c_str(), "r"), pclose);
    if (std::fscanf(child.get(), "%lf %lf %lf", &figures.firstPixelsMs, &figures.usableMs, &figures.megabytes) != 3)
        throw std::runtime_error("the game did not start");
    return {figures.firstPixelsMs - begun, figures.usableMs - begun, figures.megabytes};
}

void StartToMenu(benchmark::State& state, bool firstRun) {
    for (auto _ : state) {
        const Home home;
        if (!firstRun) StartInProcess();
        const StartFigures figures = StartInProcess();
        state.SetIterationTime(figures.usableMs / 1000);
        Limit(state, "first_pixels_ms", figures.firstPixelsMs, 100);
        Limit(state, "memory_MB", figures.megabytes, 120);
    }
    LimitMs(state, firstRun ? 800 : 400);
}
BENCHMARK_CAPTURE(StartToMenu, again, false)->UseManualTime()->Iterations(1);
BENCHMARK_CAPTURE(StartToMenu, unpacking, true)->UseManualTime()->Iterations(1);

void TurnFilmOff() {
    Preferences::Open(Folders::Data() + "Preferences.xml");
    GamePublic::Instance().SetIsShowFilm(false);
}

// The whole logo and the film at the first start, a glimpse of the logo alone at the second.
void StartWithLogo(benchmark::State& state) {
    for (auto _ : state) {
        const Home home;
        const StartFigures first = StartInProcess(true);
        TurnFilmOff();
        const StartFigures second = StartInProcess(true);
        state.SetIterationTime(second.usableMs / 1000);
        Limit(state, "first_pixels_ms", second.firstPixelsMs, 100);
        Limit(state, "memory_MB", std::max(first.megabytes, second.megabytes), 125); // the film needs some
    }
    LimitMs(state, 1400);
}
SIZED_BENCHMARK(StartWithLogo)->UseManualTime()->Iterations(1);

// Straight into a campaign, as a MOD's script may ask: all that lies between the player and the map but his own taps
// and the fades.
void StartToMap(benchmark::State& state) {
    for (auto _ : state) {
        const Home home;
        StartInProcess();
        const std::string scripts = Folders::Mod("Dunmere") + "Scripts/";
        std::filesystem::create_directories(scripts);
        std::ofstream(scripts + "Map.lua") << "function EnterScene.EnterScene() return 'WorldMapScene' end";
        state.SetIterationTime(StartInProcess().usableMs / 1000);
    }
    LimitMs(state, 300);
}
BENCHMARK(StartToMap)->UseManualTime()->Iterations(1);

// From the start menu to a throne, past the minister's first words and the tournament, and into the save screen: the
// longest frame on the way to each.
void OpenEachScreen(benchmark::State& state) {
    const char* const way[] = {"StartMenu/m_buttonStart",
                               "RecordPanel/m_buttonNewGame",
                               "SelectTimes/m_buttonFight",
                               "SelectKingPanel/m_buttonFight",
                               "DialoguePanel/m_buttonMask",
                               "MessageBox/m_buttonCancel",
                               "InternalAffairsPanel/m_buttonSetting",
                               "SettingPanel/m_buttonSave",
                               "RecordPanel/m_buttonFight"};
    for (auto _ : state) {
        const Home home;
        Program program(WithoutDisplay());
        StepUntil(program, way[0]);
        double worst = 0;
        for (size_t i = 1; i < std::size(way); ++i) {
            Tap(way[i - 1]);
            const double longest = StepUntil(program, way[i]);
            const std::string_view path = way[i];
            state.counters[std::to_string(i) + "_" + std::string(path.substr(0, path.find('/')))] = longest;
            worst = std::max(worst, longest);
        }
        state.SetIterationTime(worst / 1000);
    }
    LimitMs(state, 50);
}
BENCHMARK(OpenEachScreen)->UseManualTime()->Iterations(1);

Job QuitAfter(float seconds) {
    co_await Seconds(seconds, Clock::Real);
    Frame::Quit();
}

// The real loop, on a screen where nobody does anything: only flags, smoke and people move.
void StandStill(benchmark::State& state, Program& program) {
    for (int step = 0; step < 90; ++step) {
        program.Step();
        Workers::WaitForAll(); // the save, and pictures for the next screens
    }
    StartJob(Object::Create("Watcher"), QuitAfter(3));
    const double begun = NowMs(), cpu = std::clock();
    program.Run();
    Limit(state, "percent_of_a_core", 100 * (std::clock() - cpu) * 1000 / CLOCKS_PER_SEC / (NowMs() - begun), 3);
}

void StillMenu(benchmark::State& state) {
    for (auto _ : state) {
        const Home home;
        Program program(WithoutDisplay());
        StepUntil(program, "StartMenu/m_buttonStart");
        StandStill(state, program);
    }
}
BENCHMARK(StillMenu)->Iterations(1);

// The largest capital.
void StillScreen(benchmark::State& state) {
    for (auto _ : state) {
        const Home home;
        Program program(WithoutDisplay());
        Enthrone(program, 2);
        World::Current().CurrentKing = "秦昭襄王";
        StandStill(state, program);
    }
}
BENCHMARK(StillScreen)->Iterations(1);

} // namespace

int StartOnce(bool logo) {
    // Before the start-up's own job, which begins to load at the end of the first frame.
    StartJob(Object::Create("Watcher"), WatchStart());
    Program::Options options = WithoutDisplay();
    options.logo = logo;
    Program(options).Run();
    return 0;
}
