/*
 * Reads and stages the parts of a MOD that are plain lists of names or a single number. Both Stage
 * functions rewrite a whole entry from its present content or from typed text, and LoadNames is
 * the common way to read a list, so NoName does not reach its callers.
 */
#include "editors/mod/rules/ModLists.h"

#include "config/LuaDataManager.h"
#include "core/pack/ByteReader.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"
#include "world/UserInfoControl.h"

#include <algorithm>

Names ModLists::LoadNames(const std::string& path) {
    Names names = SplitTrimmed(ModEditorHelper::LoadText(path).value_or(""), '\n');
    std::erase(names, NoName);
    return names;
}

void ModLists::StageName(const std::string& path, const std::string& former, const std::string& name) {
    Names names = LoadNames(path);
    // NoName was erased on loading, so it is not found as a former name and the new name is
    // appended; so is one whose former name is not listed.
    const auto place = std::ranges::find(names, former);
    (place == names.end() ? names.emplace_back() : *place) = Trim(name);

    std::string text;
    for (const std::string& each : names)
        if (!each.empty() && each != NoName) text += each + "\r\n";
    ModEditorHelper::StageText(path, text.empty() ? NoName : text);
}

bool ModLists::IsInAnyEra(const std::string& table, const std::string& name) {
    for (int era = 1; era <= std::ssize(GamePublic::Instance().TimesList); ++era) {
        const auto records = ModEditorHelper::LoadConfig(LuaDataManager::EraFile(era, table), "NAME");
        if (records && records->Contains(name)) return true;
    }
    return false;
}

void ModLists::StageGold(const std::string& typed) {
    ByteWriter number;
    // Nine digits fit an int: "12345678901" is cut to 123456789. The entry holds the four raw
    // bytes, not the digits.
    number.WriteInt32(std::max(0, ParseNumber<int>(typed.substr(0, 9)).value_or(0)));
    ModEditorHelper::StageText(UserInfoControl::GoldEntry, number.Written());
}
