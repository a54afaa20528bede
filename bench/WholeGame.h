#pragma once
// For benchmarks that run the real program.
#include "app/Program.h"
#include "core/GameStatesManager.h"
#include "core/script/ScriptRuntime.h"
#include "engine/Frame.h"
#include "engine/draw/Picture.h"
#include "engine/input/Input.h"
#include "engine/view/Views.h"
#include "world/GamePublic.h"

#include <chrono>
#include <filesystem>
#include <fstream>
#include <malloc.h>
#include <thread>

// The same clock in every process.
inline double NowMs() {
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

inline Program::Options WithoutDisplay() {
    setenv("SDL_AUDIODRIVER", "dummy", true);
    return {.window = {.width = 1920, .height = 1080, .withoutDisplay = true, .drawing = Window::Drawing::Software}};
}

class Home {
public:
    Home() { setenv("DUNMERE_HOME", mkdtemp(m_path.data()), true); }
    ~Home() { std::filesystem::remove_all(m_path); }

private:
    std::string m_path = std::filesystem::temp_directory_path() / "dunmere-bench-XXXXXX";
};

inline bool CanTap(const char* path) {
    Object* element = Views::Find(path);
    return element && Views::Look(*element).reach == Views::Reach::Tappable;
}

// field: "VmRSS:" for now, "VmHWM:" for the peak.
inline double Megabytes(const char* field) {
    malloc_trim(0); // what earlier benchmarks have freed
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word && word != field;) {
    }
    double kilobytes = 0;
    status >> kilobytes;
    return kilobytes / 1024;
}

// What earlier benchmarks have left in this process. Some of it gets used again, so figures are true only in a run of
// one benchmark alone.
inline double MegabytesLeftOver() {
    constexpr double OfNewProcess = 20;
    Picture::DropAll();
    return std::max(Megabytes("VmRSS:") - OfNewProcess, 0.0);
}

// At the game's own pace, so that workers have the time that they have in play. Answers how long the frame took.
inline double StepInTime(Program& program) {
    const double begun = NowMs();
    program.Step();
    const double took = NowMs() - begun;
    std::this_thread::sleep_for(std::chrono::duration<double, std::milli>(Frame::StepSeconds * 1000 - took));
    return took;
}

// Answers the longest frame.
inline double StepUntil(Program& program, const char* tappable) {
    double longest = 0;
    for (int steps = 0, rest = 5; rest > 0; rest -= CanTap(tappable) && !Views::IsResting()) {
        if (++steps > 300) throw std::runtime_error(std::string("never reached ") + tappable);
        longest = std::max(longest, StepInTime(program));
    }
    return longest;
}

inline void Tap(const char* path) {
    Input::FeedPointer(Views::Look(*Views::Find(path)).point);
    for (bool down : {true, false}) Input::FeedButton(MouseButton::Left, down);
}

// From the start to the first king's capital in the first era, where nobody speaks or asks.
inline void Enthrone(Program& program, int era = 1) {
    StepUntil(program, "StartMenu/m_buttonStart");
    if (!GamePublic::Instance().LoadTimesInfo(era)) throw std::runtime_error("no such era");
    World::Current().TournamentTime = World::Current().SoloYear = World::Current().CurrentYear;
    auto& scripts = ScriptRuntime::Instance();
    scripts.Call(scripts.Compile("reign", "Realm.Kept('Told').Reign = true", scripts.Globals()), {});
    GameStatesManager::Instance().ChangeState("InternalAffairsState");
}
