/*
 * Measures how long the mod editor's picture panels take to open and how smoothly frames run
 * during a large import. OpenPictures gets the opening action as a function, so one body serves
 * several panels. The import runs as a job on the TimerManager while the benchmark itself steps
 * the screen, and it reports the longest frame beside the number of cores kept busy.
 */
#include "bench/Limit.h"
#include "bench/Screen.h"
#include "bench/WholeGame.h"
#include "core/Folders.h"
#include "core/TimerManager.h"
#include "editors/import/Importer.h"
#include "editors/mod/ModPictures.h"
#include "editors/mod/dialogs/PictureAnchorPanel.h"
#include "editors/mod/dialogs/PictureSelectPanel.h"
#include "engine/Workers.h"

namespace {

// From the tap to the first frame; `all_shown_ms` until the workers have brought every picture.
void OpenPictures(benchmark::State& state, std::function<void()> open) {
    const Screen screen;
    // Draws one frame before the clock starts, so the costs of a first frame are not charged to
    // the panel.
    screen.Step();
    const double begun = NowMs();
    for (auto _ : state) {
        open();
        screen.Step();
    }
    Workers::WaitForAll();
    screen.Step();
    state.counters["all_shown_ms"] = NowMs() - begun;
    LimitMs(state, 50);
}

// The list is read inside the returned function: its cost is then timed, and the pack is already
// open, whereas PageOf itself runs before OpenPictures has made its Screen.
std::function<void()> PageOf(std::string folder) {
    return [folder] { PictureSelectPanel::Show(ModEditorHelper::GetPictureList(folder), {}, folder); };
}

BENCHMARK_CAPTURE(OpenPictures, Faces, PageOf("FACE"))->Iterations(1);
BENCHMARK_CAPTURE(OpenPictures, Scenes, PageOf("SCENE"))->Iterations(1);
BENCHMARK_CAPTURE(OpenPictures, AnchorOfMap, [] { PictureAnchorPanel::Show("SHAPE/MAP/CHINAMAP"); })->Iterations(1);

// With the save, while frames go on at the game's pace.
void Import2000Faces(benchmark::State& state) {
    const Home home;
    const Screen screen;
    const std::string source = Folders::Storage() + "source/";
    const Names faces = ModEditorHelper::GetPictureList("FACE");
    std::filesystem::create_directories(source + "Shape/Face");
    // The modulo reuses faces when there are fewer than 2000: with 500 of them, file 1999.png
    // would get face 499.
    for (size_t i = 0; i < 2000; ++i)
        std::ofstream(source + "Shape/Face/" + std::to_string(i) + ".png")
            << Resources::BuiltIn()->FindPicture(faces[i % faces.size()]).value().readFile();

    ImportReport report;
    double longestMs = 0;
    const double begun = NowMs();
    const std::clock_t processor = std::clock();
    for (auto _ : state) {
        const RunningJob import =
            StartJob(TimerManager::Instance(), Dm02ToModHandler::Import(source, Folders::Mod("m"), true, report));
        while (import.IsRunning()) {
            const double frameBegun = NowMs();
            screen.Step();
            const double took = NowMs() - frameBegun;
            longestMs = std::max(longestMs, took);
            // A frame that overran gives a negative duration, for which sleep_for returns at once.
            std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(Frame::StepSeconds * 1000 - took));
        }
    }
    if (!report.isSaved || report.imported != 2000) state.SkipWithError("not all were imported");
    // std::clock adds up the processor time of all threads, so 8 s of it within 2 s of real time
    // means 4 busy cores.
    state.counters["busy_cores"] = (std::clock() - processor) * 1000.0 / CLOCKS_PER_SEC / (NowMs() - begun);
    state.counters["least_busy_cores"] = 0.75 * std::thread::hardware_concurrency();
    Limit(state, "longest_frame_ms", longestMs, 50);
}
BENCHMARK(Import2000Faces)->UseRealTime()->Iterations(1);

} // namespace
