#include "app/StartGuard.h"

#include "campaign/panels/HistoryTimePanel_New.h"
#include "core/Folders.h"
#include "core/GameStatesManager.h"
#include "core/script/LuaScriptsLoader.h"
#include "court/people/InternalAffairsPanel_New.h"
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
#include <set>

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
    const auto* capital = button.GetAbove<InternalAffairsPanel_New>();
    const auto* map = button.GetAbove<HistoryTimePanel_New>();
    const bool isWayOut = (state && state->IsWayOut()) || (capital && capital->m_buttonSetting == button) ||
                          (map && map->m_buttonSetting == button);
    return isWayOut && IsOfGame(button);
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

// The start menu, and the two screens on which the player spends his years.
bool IsHome(Object& view) {
    return view.Get<StartMenu_New>() || view.Get<InternalAffairsPanel_New>() || view.Get<HistoryTimePanel_New>();
}

// At home he must also find the way to another MOD, or to the menu that has it.
Object* ViewToWork() {
    Object* const view = LiveView(&IsOfGame);
    return view && IsHome(*view) ? LiveView(&LeadsOut) : view;
}

bool IsSeen(const char* view) {
    Object* element = Views::Find(view);
    const auto reach = element && !Untrusted::HasMade(*element) ? Views::Look(*element).reach : Views::Reach::Hidden;
    return reach != Views::Reach::Hidden && reach != Views::Reach::Covered;
}

// No object, which a script could find and destroy.
struct Watchman : Singleton<Watchman>, Mortal {
    std::string mod;             // since its first screen
    RunningJob watch;            // until it is proven
    int presses = 0;             // meanwhile
    std::optional<bool> canWork; // whether the player can work the present screen; none before the first one

    // He may work it by all that can be told from here, and see nothing of it.
    bool PressesInVain() const { return watch.IsRunning() && presses >= 6; }
};

// No MOD is open in the workshop, where its curtain may still hang.
Job WatchScreens(std::string mod) {
    using WallClock = std::chrono::steady_clock;
    std::set<std::string> worked;      // the views that he has acted on
    bool hasWayOut = false;            // on one of them
    float deadSeconds = ChangeSeconds; // without a view to work
    float lostSeconds = 0;             // to slow frames, less what quick ones have won back
    while (mod == Folders::ModName() || Folders::ModName().empty()) {
        Object* const view = lostSeconds < HeldSeconds ? ViewToWork() : nullptr;
        const std::string live = view ? view->Name : "";
        const bool isHome = view && IsHome(*view);
        const auto start = WallClock::now();
        if (view) deadSeconds = 0;
        if (view || deadSeconds > ChangeSeconds) Watchman::Instance().canWork = view;
        co_await NextFrame();
        const float seconds = std::chrono::duration<float>(WallClock::now() - start).count();
        lostSeconds = std::clamp(lostSeconds + seconds - 2 * Frame::StepSeconds, 0.0f, 2 * HeldSeconds);
        deadSeconds += std::max(seconds, Frame::StepSeconds);
        if (live.empty() || !Input::AnyWentDown()) continue;
        worked.insert(live);
        hasWayOut |= isHome;
        if (worked.size() > 1 && hasWayOut) break;
    }
    Note("");
}

// The key first: the name may be of any length.
std::string HintFor(const std::string& mod) {
    return "启动时按住 Shift，可以不用模组「" + mod + "」";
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

void StartGuard::Watch() {
    Watchman& watchman = Watchman::Instance();
    watchman.mod = Folders::ModName();
    watchman.watch.Stop();
    watchman.presses = 0;
    if (Preferences::GetString(UnprovenKey) == watchman.mod)
        watchman.watch = StartJob(watchman, WatchScreens(watchman.mod));
}

void StartGuard::MeetMod() {
    const std::string mod = Folders::ModName(), &former = Watchman::Instance().mod;
    const bool isSuspect = !mod.empty() && IsSuspect(mod);
    Window::SetTitle(isSuspect ? GameTitle + " · " + HintFor(mod) : GameTitle);
    if (former.empty() || mod == former || mod != Mods::Chosen()) return; // the start goes on, or he only edits it
    Note(isSuspect ? mod : "");
    Watch();
}

void StartGuard::End() {
    const Watchman& watchman = Watchman::Instance();
    const bool seesFilm = IsSeen("Movie") || IsSeen("SplashScreenPanel/m_rootPoem");
    if (watchman.canWork.value_or(seesFilm) && !watchman.PressesInVain()) Note("");
}

void StartGuard::CountPresses() {
    Watchman::Instance().presses += Input::AnyWentDown();
}

void StartGuard::DrawHint(Canvas& canvas) {
    constexpr float Height = 40;
    const Watchman& watchman = Watchman::Instance();
    if (!watchman.PressesInVain()) return;
    const Vec2 strip{canvas.Size().x, Height};
    TextLayout text;
    text.Set(HintFor(watchman.mod), {.tags = false, .across = Align::Middle}, strip);
    canvas.Fill({0, 0, strip.x, strip.y}, Palette::Black.WithAlpha(0.7f));
    canvas.Draw(text, {}, Palette::White);
}
