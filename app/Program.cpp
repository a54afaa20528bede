#include "app/Program.h"

#include "app/Main.h"
#include "app/StartGuard.h"
#include "app/StartTroubles.h"
#include "core/Debugging.h"
#include "core/Folders.h"
#include "core/Random.h"
#include "core/Singleton.h"
#include "engine/Frame.h"
#include "engine/Preferences.h"
#include "engine/Workers.h"
#include "engine/draw/DisplayLoss.h"
#include "engine/draw/SceneDrawing.h"
#include "engine/input/Input.h"
#include "engine/sound/Audio.h"
#include "engine/view/Views.h"
#include "ui/platform/BuiltInMod.h"
#include "ui/toolkit/QuitGuard.h"
#include "world/Invariants.h"

#include <SDL_events.h>
#include <SDL_video.h>
#include <atomic>
#include <chrono>
#include <csignal>
#include <fmt/core.h>
#include <malloc.h>
#include <random>
#include <thread>
#include <utility>

namespace {

using WallClock = std::chrono::steady_clock;

constexpr int StepsUntilLookedAgain = 10; // or until the player does something
constexpr int MostFramesInSoftware = 60;  // a second; more would only warm the processor

std::atomic<bool> g_isToClose = false; // a signal says so

// Nobody sees his armies march, or his men fall, behind a window that is minimised or on a hidden workspace.
void HoldWhileHidden(int windowEvent) {
    const bool isHidden = windowEvent == SDL_WINDOWEVENT_HIDDEN || windowEvent == SDL_WINDOWEVENT_MINIMIZED;
    const bool isShown = windowEvent == SDL_WINDOWEVENT_SHOWN || windowEvent == SDL_WINDOWEVENT_RESTORED;
    if (isHidden || isShown) Time::Hold(isHidden || QuitGuard::Instance().IsAsking());
    // Meanwhile the desktop may blank and lock the screen, which SDL prevents.
    if (isHidden) SDL_EnableScreenSaver();
    if (isShown) SDL_DisableScreenSaver();
}

// Tells whether there was any.
bool ReadInput() {
    bool hasCome = false;
    const bool isAlone = DisplayLoss::HasHappened();
    // The terminal also closes when the player logs out, just before the desktop ends: that answers no question.
    const bool isToClose = g_isToClose.exchange(false) && (DisplayLoss::IsNear() || !QuitGuard::Instance().IsAsking());
    // As if it were closed; once the desktop has ended, again and again, since nobody can answer a question.
    if (isToClose || isAlone) {
        SDL_Event closing{.type = SDL_QUIT};
        SDL_PushEvent(&closing);
    }
    // Without a desktop SDL might look for events without end.
    const auto take = [isAlone](SDL_Event* event) {
        return isAlone ? SDL_PeepEvents(event, 1, SDL_GETEVENT, SDL_FIRSTEVENT, SDL_LASTEVENT) : SDL_PollEvent(event);
    };
    for (SDL_Event event; take(&event) > 0; hasCome = true) {
        if (event.type == SDL_WINDOWEVENT) HoldWhileHidden(event.window.event);
        if (event.type == SDL_AUDIODEVICEREMOVED) Audio::Reopen(event.adevice.which);
        if (event.type == SDL_WINDOWEVENT || event.type == SDL_RENDER_DEVICE_RESET) Window::ForgetFrame();
        if (event.type != SDL_QUIT || !QuitGuard::Instance().Intercept()) Input::Feed(event);
    }
    Input::BeginStep();
    StartGuard::CountPresses();
    for (const Stroke& stroke : Input::Strokes())
        if (stroke.key == Key::Enter && stroke.alt && Input::Of(Key::Enter).wentDown)
            Window::SetFullScreen(!Window::IsFullScreen());
    Views::DeliverInput();
    return hasCome;
}

WallClock::duration Duration(double seconds) {
    return std::chrono::duration_cast<WallClock::duration>(std::chrono::duration<double>(seconds));
}

WallClock::duration FrameLength() {
    const int most = Window::UsesOpenGL() ? INT_MAX : MostFramesInSoftware;
    return Duration(1.0 / std::clamp(Window::FramesPerSecond(), 30, most));
}

} // namespace

Program::Program(Options options) {
    std::signal(SIGXFSZ, SIG_IGN); // a limit on the size of files then fails the write, like a full disk
    std::signal(SIGTERM, [](int) { // the end of the desktop, for many
        DisplayLoss::Announce();
        g_isToClose = true;
    });
    // Its terminal has been closed: as if the window were, unless it was started to outlast that.
    if (std::signal(SIGHUP, [](int) { g_isToClose = true; }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    mallopt(M_MMAP_THRESHOLD, 1 << 20); // or each worker's heap keeps the room of the pictures that it once decoded
    const std::uint64_t seed = options.seed.value_or(std::random_device()());
    Random::SeedAll(seed);
    Workers::SetWaitEachFrame(options.byHand);
    WorldInspector::Instance().IsOn |= options.byHand;
    Debugging::Init();
    Debugging::Note(fmt::format("the program's seed is {}", seed));
    StartTroubles::Instance().Listen();
    Preferences::Open(Folders::Data() + "Preferences.xml");
    StartTroubles::Instance().Add(BuiltInMod::OpenResources());
    options.window.title = StartGuard::GameTitle;
    Window::Open(options.window);
    Input::OpenGamepads();
    if (const PicturePtr seal = Picture::Find("ui/seal-chu")) Window::SetIcon(seal->ToBitmap());
    if (!options.byHand) Audio::Open();
    Object::Create("Main").AddComponent<Main>(options.workshop, options.logo);
}

Program::~Program() {
    Guarded("the end of the start", StartGuard::End);
    Frame::Reset();
    ResetSingletons();
    Input::Reset();
    Input::CloseGamepads();
    Audio::Close();
    Window::Close();
}

void Program::Run() {
    const auto start = WallClock::now();
    Frame::Pace pace(0);
    bool isMoving = true, hasMoved = false;
    int stepsWithoutMore = 0; // since nothing was new between two of them
    const auto readInput = [&] {
        if (ReadInput()) stepsWithoutMore = 0;
    };
    while (!IsOver()) {
        const auto now = WallClock::now();
        const double seconds = std::chrono::duration<double>(now - start).count();
        const int due = pace.TakeDue(seconds);
        const auto draw = [&] { isMoving = Draw(pace.Blend(seconds)); };
        for (int step = 1; step < due; ++step) Step(false);
        if (due > 0) {
            TakeHurriedSteps();
            Frame::Step({readInput, draw});
            // What moves now and then has nothing to show between the steps.
            isMoving = std::exchange(hasMoved, isMoving) && isMoving && stepsWithoutMore-- <= 0;
        } else {
            Guarded("drawing", draw);
            stepsWithoutMore = isMoving ? 0 : StepsUntilLookedAgain;
        }
        std::this_thread::sleep_until(isMoving ? now + FrameLength() : start + Duration(pace.NextStep()));
    }
}

void Program::TakeHurriedSteps() {
    constexpr int MostAtOnce = 30; // between two pictures
    for (int steps = 0; steps < MostAtOnce && Frame::IsNextHurried(); ++steps) Frame::Step({ReadInput});
}

void Program::Step(bool draw) {
    TakeHurriedSteps();
    Frame::Step({ReadInput, [&] {
                     if (draw) Draw();
                 }});
}

bool Program::Draw(float blend) {
    return Window::ShowIfChanged([blend](Canvas& canvas) {
        DrawScene(canvas, blend);
        Views::Draw(canvas, blend);
        StartGuard::DrawHint(canvas);
    });
}

bool Program::IsOver() const {
    return Frame::IsQuitting() || Input::WantsToQuit();
}
