#include "app/StartGuard.h"

#include "core/Folders.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Preferences.h"
#include "engine/input/Input.h"
#include "engine/view/Views.h"
#include "ui/mods/ModViews.h"
#include "ui/mods/Mods.h"
#include "ui/platform/BuiltInMod.h"
#include "ui/toolkit/InputManager.h"

#include <algorithm>

namespace {

constexpr const char* UnprovenKey = "UnprovenMOD";

void Note(const std::string& unprovenMod) {
    if (Preferences::GetString(UnprovenKey) == unprovenMod) return;
    Preferences::SetString(UnprovenKey, unprovenMod);
    Preferences::Save();
}

// The default MOD is the game's own, until somebody puts scripts or views into its folder.
bool IsSuspect(const std::string& mod) {
    const std::string folder = Folders::Mod(mod);
    return mod != BuiltInMod::Name() || !LuaScriptsLoader::ListScripts(folder).empty() ||
           !ModViews::FilesIn(folder).empty();
}

// Each look lays out the whole screen, so only the first few buttons get one.
bool HasLiveButton(Object& object, int& looksLeft) {
    if (!object.Active() || looksLeft == 0) return false;
    if (InputManager::Instance().HearsClicksOn(object)) {
        --looksLeft;
        if (Views::Look(object).reach == Views::Reach::Tappable) return true;
    }
    return std::ranges::any_of(object.Children(), [&](Object* child) { return HasLiveButton(*child, looksLeft); });
}

// Message boxes stand outside the root, and do not count: one may lie over no screen at all.
bool TakesInput() {
    int looksLeft = 16;
    return HasLiveButton(Views::Root(), looksLeft);
}

bool IsSeen(const char* view) {
    Object* element = Views::Find(view);
    const auto reach = element ? Views::Look(*element).reach : Views::Reach::Hidden;
    return reach != Views::Reach::Hidden && reach != Views::Reach::Covered;
}

} // namespace

std::string StartGuard::Begin() {
    const std::string chosen = Mods::Chosen(), builtIn = BuiltInMod::Name();
    if (Preferences::GetString(UnprovenKey) != chosen) {
        Note(IsSuspect(chosen) ? chosen : "");
        return {};
    }
    Mods::Choose(builtIn);
    const std::string failed = "上次以模组「" + chosen + "」启动时，游戏没能进入可以操作的画面。";
    if (chosen != builtIn) {
        Note(IsSuspect(builtIn) ? builtIn : "");
        return failed + "已改用模组「" + builtIn + "」；可在「选择模组」中换回。";
    }
    Note("");
    Mods::LeaveOutScriptsOf(builtIn);
    return failed + "这次没有运行它的脚本，也没有用它的界面，请修改或删除：\n" + Folders::Mod(builtIn) + "Scripts";
}

// Only then, and not from the beginning: a film may also bring the program down.
Job StartGuard::ExcuseLeaving() {
    while (!Input::WantsToQuit()) co_await NextFrame();
    if (IsSeen("Movie") || IsSeen("SplashScreenPanel/m_rootPoem")) Note("");
}

// A timer may spoil the screen a moment later, so the note comes back until the player has acted.
Job StartGuard::Watch() {
    const std::string mod = Preferences::GetString(UnprovenKey);
    while (!mod.empty() && mod == Folders::ModName()) {
        const bool takesInput = TakesInput();
        Note(takesInput ? "" : mod);
        co_await NextFrame();
        if (takesInput && Input::AnyWentDown()) break;
    }
    if (!mod.empty()) Note("");
}
