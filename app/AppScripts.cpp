// What scripts see of the start-up and of the scene that it sets up.
#include "app/Configs.h"
#include "core/script/Bind.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/draw/Camera.h"
#include "engine/view/Views.h"

SCRIPT_MORE(GamePublic) {
    script.Field("UIRoot", Views::Root);
    script.Field("SceneRoot", [] { return Scene::Find("Scene Root"); });
    script.Field("SceneCamera", [] {
        const Object* object = Scene::Find("Scene Root/SceneCamera");
        return object ? object->Get<Camera>() : nullptr;
    });
    script.Add("InitConfigs", LoadConfigs);
    script.Add("InitLua", [] {
        LuaScriptsLoader::Load();
        LuaScriptsLoader::LoadExtendConfig();
    });
    script.Add("Check2", [] {});
}
