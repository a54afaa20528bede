// What scripts see of the start-up and of the scene that it sets up.
#include "app/Configs.h"
#include "core/GameStatesManager.h"
#include "core/script/Bind.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/draw/Camera.h"
#include "engine/view/Views.h"
#include "world/GamePublic.h"

// A screen that is not in the game is nil.
SCRIPT_MORE(GameStatesManager) {
// The name is turned into text twice, so the field a script reads and the state looked up are
// spelled alike. The lambda needs no capture for it.
#define SCREEN(name) script.Field(#name, [](GameStatesManager& self) { return self.GetState(#name); });
    SCREEN(StartMenuState)
    SCREEN(SelectTimesState)
    SCREEN(SelectKingState)
    SCREEN(InternalAffairsState)
    SCREEN(WorldMapState)
    SCREEN(WarState)
    SCREEN(SurrenderGeneralsState)
    SCREEN(EndState)
    SCREEN(SelectMODState)
    SCREEN(CheatMakerState)
    SCREEN(TournamentState)
    SCREEN(MODEditorState)
    script.Field("ChoiceGeneralState", [](GameStatesManager& self) { return self.GetState("BattleSelectState"); });
}

SCRIPT_MORE(GamePublic) {
    script.Field("UIRoot", Views::Root);
    script.Field("SceneRoot", [] { return Scene::Find("Scene Root"); });
    script.Field("SceneCamera", [] {
        // Found by its path instead of being kept, since RenewScene destroys "Scene Root" and
        // makes another.
        const Object* object = Scene::Find("Scene Root/SceneCamera");
        return object ? object->Get<Camera>() : nullptr;
    });
    // Part of LoadConfigs: the tables and the settings, without running a script or reading the
    // wallet.
    script.Add("InitConfigs", [] {
        LoadTables();
        GamePublic::Instance().GetSetting();
    });
    // The same order as in LoadConfigs.
    script.Add("InitLua", [] {
        LuaScriptsLoader::Load();
        LuaScriptsLoader::LoadExtendConfig();
    });
    // Does nothing, but a script that calls it finds a function and not nil.
    script.Add("Check2", [] {});
}
