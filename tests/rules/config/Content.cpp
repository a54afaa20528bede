/*
 * Turns the errors of a table load into lines that tests can compare; the real tables go through
 * it too, so a failure prints each complaint.
 */
#include "tests/rules/config/Content.h"

#include "config/LuaDataManager.h"
#include "core/pack/Pack.h"
#include "core/script/LuaScriptsLoader.h"
#include "tests/rules/Support.h"

void LoadRealTables() {
    Pack::OpenBuiltIn();
    LuaScriptsLoader::Load();
    EXPECT_THAT(LinesOf(LuaDataManager::LoadConfigs()), testing::IsEmpty());
}

std::vector<std::string> LinesOf(const ContentErrors& errors) {
    std::vector<std::string> lines;
    for (const ContentError& error : errors) lines.push_back(error.LogLine());
    return lines;
}
