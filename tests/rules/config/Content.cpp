#include "tests/rules/config/Content.h"

#include "config/LuaDataManager.h"
#include "core/pack/Pack.h"
#include "core/script/LuaScriptsLoader.h"
#include "tests/rules/Support.h"

void LoadRealTables() {
    Pack::OpenBuiltIn();
    LuaScriptsLoader::Load();
    EXPECT_THAT(LuaDataManager::LoadConfigs(), testing::IsEmpty());
}
