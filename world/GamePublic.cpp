// The hub's part of the program and the MOD.
#include "world/GamePublic.h"

#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/ResourcesManager.h"
#include "engine/Strings.h"

namespace {

// Empty when it is missing or damaged.
std::string TextOf(const std::string& resource) {
    try {
        // A missing text and a damaged one look the same to callers, so an optional list simply
        // stays empty.
        return ResourcesManager::Instance().LoadText(resource).value_or("");
    } catch (const std::runtime_error&) {
        return ""; // the look-up has logged it
    }
}

// One a line. A pack holds no empty entry, so "空" stands for none.
Names NamesOf(const std::string& resource) {
    Names names = SplitTrimmed(TextOf(resource), '\n');
    std::erase(names, "空");
    return names;
}

} // namespace

void GamePublic::GetVersion() {
    Guarded("游戏自带的版本文件 Version 已损坏，请重新安装游戏", [this] {
        // A missing file is read as empty text; if LoadConfig refuses what it gets, the throw
        // hands Guarded the reason to report.
        if (!Version.LoadConfig(Resources::BuiltIn()->ReadText("Version").value_or("")))
            throw std::runtime_error("应是数字的一行不是数字");
    });
}

std::string GamePublic::Address(std::string VersionInfo::*field) const {
    // The server's entry goes first, but an empty one falls back to the built-in version's.
    return VersionServer && !((*VersionServer).*field).empty() ? (*VersionServer).*field : Version.*field;
}

void GamePublic::InitFromTables() {
    InitTimesList();
    InitGodList();
    InitHideCitys();
}

void GamePublic::InitTimesList() {
    TimesList.clear();
    for (const std::string& line : LuaDataManager::DunmereSystem.Times) {
        const int era = static_cast<int>(TimesList.size()) + 1;
        // Stops at the first gap, so that a title's place always gives its era: if the third era
        // has no System table, the list ends at two, even if a fourth exists.
        if (!ResourcesManager::Instance().IsResourcesExist(LuaDataManager::EraFile(era, "System"))) return;
        const Names fields = Split(line, ','); // "Times1.INI, title"
        // A line without a comma is taken whole as the title; after a second comma the text is
        // dropped.
        TimesList.emplace_back(Trim(fields.size() > 1 ? fields[1] : line));
    }
}

void GamePublic::InitGodList() {
    ListGod = NamesOf("Config/Extend/God");
}

void GamePublic::InitHideCitys() {
    ListHideCitys = NamesOf("Config/Extend/CityHide");
}

std::string GamePublic::GetUpdateInfo() const {
    return std::string(Trim(TextOf("Config/Extend/UpdateInfo")));
}

int GamePublic::GetResourcesVersion() const {
    return Dm02ToModHandler::Version();
}

void GamePublic::GetSetting() {
    ReadOptions();
    // Selected after the options are read, and always CN.
    SelectLanguage(LanguageType::CN);
}
