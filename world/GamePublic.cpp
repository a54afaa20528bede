// The hub's part of the program, the MOD and the player's options.
#include "world/GamePublic.h"

#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/ResourcesManager.h"
#include "engine/Preferences.h"
#include "engine/Strings.h"
#include "engine/Untrusted.h"

#include <algorithm>

namespace {

constexpr const char* DifficultyKey = "Difficulty";

struct Option {
    bool GamePublic::*flag;
    const char* key;
};

constexpr Option Options[] = {
    {&GamePublic::IsWorldMapSpeedUp, "WorldMapSpeedUp"},
    {&GamePublic::IsSpeedUp, "SpeedUp"},
    {&GamePublic::IsAutoFight, "AutoFight"},
    {&GamePublic::IsSoldierHalf, "SoldierHalf"},
    {&GamePublic::IsSoldierDouble, "IsSoldierDouble"},
    {&GamePublic::IsLevelUp, "IsLevelUp"},
    {&GamePublic::IsAddGeneral, "IsAddGeneral"},
    {&GamePublic::IsSeckill, "IsSeckill"},
    {&GamePublic::IsShowScene, "IsShowScene"},
    {&GamePublic::IsHelper, "IsHelper"},
    {&GamePublic::IsGeneralStatus, "IsGeneralStatus"},
    {&GamePublic::IsIntellect, "IsIntellect"},
    {&GamePublic::IsBattleSkip, "IsBattleSkip"},
    {&GamePublic::IsSoldier, "IsSoldier"},
    {&GamePublic::IsAutoSave, "IsAutoSave"},
};

// Empty when it is missing or damaged.
std::string TextOf(const std::string& resource) {
    try {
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
        if (!Version.LoadConfig(Resources::BuiltIn()->ReadText("Version").value_or("")))
            throw std::runtime_error("应是数字的一行不是数字");
    });
}

std::string GamePublic::Address(std::string VersionInfo::*field) const {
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
        if (!ResourcesManager::Instance().IsResourcesExist(LuaDataManager::EraFile(era, "System"))) return;
        const Names fields = Split(line, ','); // "Times1.INI, title"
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

void GamePublic::SetOption(bool GamePublic::*option, bool on) {
    this->*option = on;
    if (Untrusted::IsRunning()) return;
    for (const auto& [flag, key] : Options)
        if (flag == option) Preferences::SetString(key, on ? "True" : "False");
    Preferences::Save();
}

void GamePublic::GetSetting() {
    const GamePublic defaults;
    for (const auto& [flag, key] : Options)
        this->*flag = ParseBool(Preferences::GetString(key)).value_or(defaults.*flag);
    m_difficulty = std::clamp(Preferences::GetInt(DifficultyKey), 0, HardestDifficulty);
    SelectLanguage(LanguageType::CN);
}

void GamePublic::SetDifficulty(int difficulty) {
    m_difficulty = std::clamp(difficulty, 0, HardestDifficulty);
    if (Untrusted::IsRunning()) return;
    Preferences::SetInt(DifficultyKey, m_difficulty);
    Preferences::Save();
}
