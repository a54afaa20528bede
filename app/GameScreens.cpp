/*
 * Makes the game's screens, enters them into GameStatesManager and chooses the first one. Screens
 * with more to do have classes of their own; simple ones are rows of a table that become
 * PlainState, and two leave everything to scripts. Screens are found by name, so
 * RegisterGameScreens has to run before EnterFirstScreen; Main does the one in Created and the
 * other at the end of its start-up job.
 */
#include "app/GameScreens.h"

#include "battle/phases/WarState.h"
#include "battle_ui/select/BattleSelectState.h"
#include "battle_ui/tournament/TournamentState.h"
#include "campaign/year/InternalAffairsState.h"
#include "campaign/year/WorldMapState.h"
#include "core/GameStatesManager.h"
#include "core/pack/ResourcesManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "editors/record/CheatMakerState.h"
#include "engine/Frame.h"
#include "engine/view/Template.h"
#include "ui/front/SelectKingPanel_New.h"
#include "ui/front/SelectTimes_New.h"
#include "ui/front/StartMenu_New.h"
#include "ui/mods/MainMenuPanel.h"
#include "ui/mods/Mods.h"
#include "ui/mods/SelectTimesCS.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/QuitGuard.h"
#include "world/GamePublic.h"

#include <algorithm>

namespace {

// A screen that only opens and closes views.
struct PlainState : IState {
    PlainState(std::string name, const char* view, Callback enter, Callback exit = {})
        : name(std::move(name)), view(view), enter(std::move(enter)), exit(std::move(exit)) {}

    std::string Name() const override { return name; }
    void Prepare() override { Template::Prefetch(view); }
    void OnEnter() override { enter(); }
    void OnExit() override { exit(); }
    // Decided by the name, so renaming one of these rows in RegisterGameScreens would change the
    // answer.
    bool IsWayOut() const override { return name == "SelectMODState" || name == "MODEditorState"; }

    std::string name;
    // Only the pointer is kept, so the text must outlive the screen.
    const char* view;
    Callback enter, exit;
};

// All the scripts' own: they hear "<name>.OnEnter" and "<name>.OnExit".
struct ScriptedState : IState {
    explicit ScriptedState(std::string name) : name(std::move(name)) {}

    std::string Name() const override { return name; }
    void OnEnter() override { LuaFunctionHelper::CallFunction(name + ".OnEnter"); }
    void OnExit() override { LuaFunctionHelper::CallFunction(name + ".OnExit"); }

    std::string name;
};

void EnterModList() {
    // Set first, so that the script and the view both find it set.
    Mods::SetChoosing(true);
    LuaFunctionHelper::CallFunction("SelectMODState.OnEnter");
    SelectTimesCS::Show();
}

// The script hears of the exit while the view still stands, and the choosing ends only after both.
void LeaveModList() {
    LuaFunctionHelper::CallFunction("SelectMODState.OnExit");
    SelectTimesCS::DestroyView();
    Mods::SetChoosing(false);
}

void EnterStartMenu() {
    QuitGuard::Instance().KeepCampaign = {};
    // Without this menu there is no way on, so the message is given Frame::Quit as its callback.
    if (!StartMenu_New::Show()) MessageBox::Show("开始界面已损坏，请重新安装游戏。", &Frame::Quit);
    // After Show, so that what the menu needs is already in use.
    ResourcesManager::Instance().UnloadUnusedAssets();
}

void EnterWorkshop() {
    MainBG::Show();
    MainMenuPanel::Show();
}

// Takes down SelectTimesCS too, which EnterWorkshop does not show, and then the other two in the
// reverse order of their coming.
void LeaveWorkshop() {
    SelectTimesCS::DestroyView();
    MainMenuPanel::DestroyView();
    MainBG::DestroyView();
}

// Scripts can open the game on a later screen; a campaign of the first era then lies behind it.
bool EnterCampaign(const std::string& scene) {
    // Any other text from a script is refused before anything is loaded, and EnterFirstScreen
    // falls back on the start menu.
    if (!std::ranges::count(Names{"InternalAffairsScene", "WorldMapScene", "BattleSelectScene", "WarScene"}, scene))
        return false;
    // "WarScene" is cut at 3 to "War" and becomes "WarState". The list above makes sure that
    // "Scene" is found.
    const std::string state = scene.substr(0, scene.rfind("Scene")) + "State";
    auto& screens = GameStatesManager::Instance();
    // For a state that is not registered no era is loaded, and the last line answers false. If the
    // era cannot be loaded, the screen is not changed at all.
    if (screens.ContainsState(state) && !GamePublic::Instance().LoadTimesInfo(1)) return false;
    // Decided before the change of screen, so that the new screen finds it set: true for
    // "InternalAffairsScene", false for the other three.
    World::Current().IsFirstEnter = state == "InternalAffairsState";
    screens.ChangeState(state);
    return screens.ContainsState(state);
}

} // namespace

// Scripts reach the screens by these same names through the fields in AppScripts.cpp, so a name
// changed here must be changed there too.
void RegisterGameScreens() {
    // Each row is copied into a shared state below, so this table may end with the function.
    const PlainState plainStates[] = {
        {"StartMenuState", StartMenu_New::PrefabPath, &EnterStartMenu, &StartMenu_New::DestroyView},
        {"SelectTimesState", SelectTimes_New::PrefabPath, &SelectTimes_New::Show},
        {"SelectKingState", SelectKingPanel_New::PrefabPath, &SelectKingPanel_New::Show},
        {"SelectMODState", SelectTimesCS::PrefabPath, &EnterModList, &LeaveModList},
        {"MODEditorState", MainBG::PrefabPath, &EnterWorkshop, &LeaveWorkshop},
    };
    auto& screens = GameStatesManager::Instance();
    screens.AddState(std::make_shared<BattleSelectState>());
    screens.AddState(std::make_shared<WarState>());
    screens.AddState(std::make_shared<TournamentState>());
    for (const PlainState& state : plainStates) screens.AddState(std::make_shared<PlainState>(state));
    screens.AddState(std::make_shared<InternalAffairsState>());
    screens.AddState(std::make_shared<WorldMapState>());
    screens.AddState(std::make_shared<CheatMakerState>());
    for (const char* name : {"EndState", "SurrenderGeneralsState"})
        screens.AddState(std::make_shared<ScriptedState>(name));
}

void EnterFirstScreen() {
    // A call that gives no answer counts as an empty one, which leads to the start menu. Only the
    // first value is looked at.
    const Values answer = LuaFunctionHelper::CallFunction("EnterScene.EnterScene").value_or(Values());
    if (answer.empty() || !EnterCampaign(answer[0].Text())) GameStatesManager::Instance().ChangeState("StartMenuState");
}
