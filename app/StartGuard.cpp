#include "app/StartGuard.h"

#include "core/Folders.h"
#include "core/GameStatesManager.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Frame.h"
#include "engine/Preferences.h"
#include "engine/Untrusted.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/view/Views.h"
#include "ui/front/StartMenu_New.h"
#include "ui/mods/ModViews.h"
#include "ui/mods/Mods.h"
#include "ui/platform/BuiltInMod.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ScriptButton.h"
#include "ui/toolkit/StateButton.h"

#include <algorithm>
#include <chrono>
#include <optional>

namespace {

constexpr const char* UnprovenKey = "UnprovenMOD";
constexpr Key LeftShift{0x400000E1}, RightShift{0x400000E5};
constexpr float ChangeSeconds = 1; // between two screens nothing takes input, nor while a panel comes
constexpr float HeldSeconds = 3;   // lost to slow frames: nobody can work such a screen
constexpr float LeastButtonUnits = 16;

void Note(const std::string& unprovenMod) {
    if (Preferences::GetString(UnprovenKey) == unprovenMod) return;
    Preferences::SetString(UnprovenKey, unprovenMod);
    Preferences::Save();
}

// The default MOD is the game's own, until somebody puts scripts or views into its folder.
bool IsSuspect(const std::string& mod) {
    if (!Folders::IsModName(mod)) return false; // it will not be opened
    const std::string folder = Folders::Mod(mod);
    return mod != BuiltInMod::Name() || !LuaScriptsLoader::ListScripts(folder).empty() ||
           !ModViews::FilesIn(folder).empty();
}

std::string WayOut(const std::string& mod) {
    return mod == BuiltInMod::Name() ? "不运行它的脚本" : "改用模组「" + BuiltInMod::Name() + "」";
}

Job Ask(std::string question, bool& agreed) {
    const auto answer = std::make_shared<std::optional<bool>>();
    MessageBox::Show(
        question, [answer] { *answer = true; }, [answer] { *answer = false; });
    while (!*answer && MessageBox::IsAnyOpen()) co_await NextFrame();
    agreed = answer->value_or(false);
}

// Answers what the player should read.
std::string DoWithout(const std::string& mod) {
    const std::string builtIn = BuiltInMod::Name();
    if (mod == builtIn) {
        Note("");
        Mods::LeaveOutScriptsOf(builtIn);
        return "这次没有运行它的脚本，也没有用它的界面，请修改或删除：\n" + Folders::Mod(builtIn) + "Scripts";
    }
    Mods::Choose(builtIn);
    Note(IsSuspect(builtIn) ? builtIn : "");
    return "已改用模组「" + builtIn + "」；可在「选择模组」中换回。";
}

bool IsOfGame(Object& button) {
    return InputManager::Instance().HearsClicksItself(button) && !button.Get<ScriptButton>() &&
           !Untrusted::HasMade(button);
}

bool LeadsOut(Object& button) {
    const auto* change = button.Get<StateButton>();
    const auto state = change ? GameStatesManager::Instance().GetState(change->m_state) : nullptr;
    return state && state->IsWayOut() && IsOfGame(button);
}

using Kind = bool (*)(Object& button);

// Each look lays out the whole screen, so only the first few buttons get one.
bool HasLiveButton(Object& object, Kind kind, int& looksLeft) {
    if (!object.Active() || looksLeft == 0) return false;
    if (kind(object)) {
        --looksLeft;
        const Views::Sighting seen = Views::Look(object);
        if (seen.reach == Views::Reach::Tappable && std::min(seen.size.x, seen.size.y) >= LeastButtonUnits) return true;
    }
    return std::ranges::any_of(object.Children(),
                               [&](Object* child) { return HasLiveButton(*child, kind, looksLeft); });
}

// The one that has a live button; none is also possible. Message boxes stand outside the root, and do not count: one
// may lie over no screen at all.
Object* LiveView(Kind kind) {
    int looksLeft = 16;
    for (Object* view : Views::Root().Children())
        if (HasLiveButton(*view, kind, looksLeft)) return view;
    return nullptr;
}

bool IsSeen(const char* view) {
    Object* element = Views::Find(view);
    const auto reach = element ? Views::Look(*element).reach : Views::Reach::Hidden;
    return reach != Views::Reach::Hidden && reach != Views::Reach::Covered;
}

// No object, which a script could find and destroy.
struct Watchman : Singleton<Watchman>, Mortal {
    std::optional<bool> canWork; // whether the player can work the present screen; none before the first one
    std::string hint;            // how to leave out the MOD in use; empty for none
    double hintedSince = 0;      // in real seconds
};

// On the start menu he must also find the way to another MOD.
Object* ViewToWork() {
    Object* const view = LiveView(&IsOfGame);
    return view && view->Get<StartMenu_New>() && !LiveView(&LeadsOut) ? nullptr : view;
}

// No MOD is open in the workshop, where its curtain may still hang.
Job WatchScreens(std::string mod) {
    using WallClock = std::chrono::steady_clock;
    std::string first;                 // the view that he has acted on
    float deadSeconds = ChangeSeconds; // without a view to work
    float lostSeconds = 0;             // to slow frames, less what quick ones have won back
    while (!mod.empty() && (mod == Folders::ModName() || Folders::ModName().empty())) {
        Object* const view = lostSeconds < HeldSeconds ? ViewToWork() : nullptr;
        const std::string live = view ? view->Name : "";
        const auto start = WallClock::now();
        if (view) deadSeconds = 0;
        if (view || deadSeconds > ChangeSeconds) Watchman::Instance().canWork = view;
        co_await NextFrame();
        const float seconds = std::chrono::duration<float>(WallClock::now() - start).count();
        lostSeconds = std::clamp(lostSeconds + seconds - 2 * Frame::StepSeconds, 0.0f, 2 * HeldSeconds);
        deadSeconds += std::max(seconds, Frame::StepSeconds);
        if (live.empty() || !Input::AnyWentDown()) continue;
        if (first.empty()) first = live;
        if (first != live) break;
    }
    Note("");
}

} // namespace

Job StartGuard::Begin(std::string& notice) {
    const std::string mod = Mods::Chosen();
    const bool hasFailed = Preferences::GetString(UnprovenKey) == mod, isSuspect = IsSuspect(mod);
    bool doesWithout = false;
    if (isSuspect && (hasFailed || Input::Of(LeftShift).held || Input::Of(RightShift).held)) {
        const std::string reason =
            hasFailed ? "上次以模组「" + mod + "」启动时，没有进入可以操作的画面，无法换用其他模组，或意外退出。\n"
                      : "";
        co_await Ask(reason + "这次要" + WayOut(mod) + "吗？", doesWithout);
    }
    if (doesWithout)
        notice = DoWithout(mod);
    else
        Note(isSuspect ? mod : "");
}

void StartGuard::End() {
    const bool seesFilm = IsSeen("Movie") || IsSeen("SplashScreenPanel/m_rootPoem");
    if (Watchman::Instance().canWork.value_or(seesFilm)) Note("");
}

void StartGuard::NameMod() {
    const std::string mod = Folders::ModName();
    Watchman& watchman = Watchman::Instance();
    watchman.hint = mod.empty() || !IsSuspect(mod) ? "" : "模组「" + mod + "」（启动时按住 Shift，可以不用它）";
    watchman.hintedSince = Time::Now(Clock::Real);
    Window::SetTitle(GameTitle + (watchman.hint.empty() ? "" : " · " + watchman.hint));
}

void StartGuard::DrawHint(Canvas& canvas) {
    constexpr double SecondsToRead = 8;
    constexpr float Height = 40;
    const Watchman& watchman = Watchman::Instance();
    if (watchman.hint.empty() || !Window::IsFullScreen()) return;
    if (Time::Now(Clock::Real) - watchman.hintedSince > SecondsToRead) return;
    const Vec2 strip{canvas.Size().x, Height};
    TextLayout text;
    text.Set(watchman.hint, {.tags = false, .across = Align::Middle}, strip);
    canvas.Fill({0, 0, strip.x, strip.y}, Palette::Black.WithAlpha(0.7f));
    canvas.Draw(text, {}, Palette::White);
}

void StartGuard::Watch() {
    StartJob(Watchman::Instance(), WatchScreens(Preferences::GetString(UnprovenKey)));
}
