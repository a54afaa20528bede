#include "app/StartGuard.h"

#include "core/Folders.h"
#include "core/GameStatesManager.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Frame.h"
#include "engine/Preferences.h"
#include "engine/Untrusted.h"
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

constexpr const char *UnprovenKey = "UnprovenMOD", *AnswersKey = "UnprovenMODAnswers";
constexpr Key LeftShift{0x400000E1}, RightShift{0x400000E5};
constexpr float ChangeSeconds = 1;     // between two screens nothing takes input
constexpr float EntranceSeconds = 0.7; // of a panel that covers some of the menu first
constexpr float LeastButtonUnits = 16;
constexpr float HeldSeconds = 3; // that frames have lasted too long: nobody can work such a screen

void Note(const std::string& unprovenMod, bool itselfAnswers = false) {
    if (Preferences::GetString(UnprovenKey) == unprovenMod && Preferences::GetInt(AnswersKey) == itselfAnswers) return;
    Preferences::SetString(UnprovenKey, unprovenMod);
    Preferences::SetInt(AnswersKey, itselfAnswers);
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

bool IsAny(Object& button) {
    return InputManager::Instance().HearsClicksOn(button);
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
struct Watchman : Singleton<Watchman>, Mortal {};

// A timer may spoil the screen a moment later, so the note comes back until the player has acted. No MOD is open in the
// workshop, where its curtain may still hang.
Job WatchScreens(std::string mod) {
    std::string first;                // the view that he has acted on
    int deadSteps = 0, shutSteps = 0; // without any button of the game's; without a way out on the start menu
    float lostSeconds = 0;            // to slow frames, less what quick ones have won back
    const auto noteLife = [&] {
        const bool isShutIn = shutSteps > EntranceSeconds / Frame::StepSeconds;
        Note(isShutIn ? mod : "", isShutIn);
    };
    while (!mod.empty() && (mod == Folders::ModName() || Folders::ModName().empty())) {
        const bool isHeld = lostSeconds > HeldSeconds;
        Object* const view = isHeld ? nullptr : LiveView(&IsOfGame);
        const std::string live = view ? view->Name : "";
        deadSteps = live.empty() ? deadSteps + 1 : 0;
        if (view && view->Get<StartMenu_New>()) shutSteps = LiveView(&LeadsOut) ? 0 : shutSteps + 1;
        if (view)
            noteLife();
        else if (isHeld || first.empty() || deadSteps > ChangeSeconds / Frame::StepSeconds)
            Note(mod, !isHeld && LiveView(&IsAny));
        const auto start = std::chrono::steady_clock::now();
        co_await NextFrame();
        const std::chrono::duration<float> lasted = std::chrono::steady_clock::now() - start;
        lostSeconds = std::clamp(lostSeconds + lasted.count() - 2 * Frame::StepSeconds, 0.0f, 2 * HeldSeconds);
        if (live.empty() || !Input::AnyWentDown()) continue;
        if (first.empty()) first = live;
        if (first != live) break;
    }
    if (!mod.empty()) noteLife();
}

} // namespace

Job StartGuard::Begin(std::string& notice) {
    const std::string mod = Mods::Chosen();
    const bool hasFailed = Preferences::GetString(UnprovenKey) == mod, isSuspect = IsSuspect(mod);
    bool doesWithout = hasFailed && !Preferences::GetInt(AnswersKey);
    if (doesWithout) {
        notice = "上次以模组「" + mod + "」启动时，游戏没能进入可以操作的画面。";
    } else if (isSuspect && (hasFailed || Input::Of(LeftShift).held || Input::Of(RightShift).held)) {
        const std::string reason =
            hasFailed ? "上次以模组「" + mod + "」启动时，没有进入游戏自己的画面，或无法换用其他模组。\n" : "";
        co_await Ask(reason + "这次要" + WayOut(mod) + "吗？", doesWithout);
    }
    if (doesWithout)
        notice += DoWithout(mod);
    else
        Note(isSuspect ? mod : "");
}

// Only then, and not from the beginning: a film may also bring the program down.
Job StartGuard::ExcuseLeaving() {
    while (!Input::WantsToQuit()) co_await NextFrame();
    if (IsSeen("Movie") || IsSeen("SplashScreenPanel/m_rootPoem")) Note("");
}

std::string StartGuard::Title() {
    const std::string title = "竹帛山河 · Dunmere", mod = Folders::ModName();
    if (mod.empty() || !IsSuspect(mod)) return title;
    return title + " · 模组「" + mod + "」（启动时按住 Shift，可以不用它）";
}

void StartGuard::Watch() {
    StartJob(Watchman::Instance(), WatchScreens(Preferences::GetString(UnprovenKey)));
}
