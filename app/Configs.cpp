/*
 * Loads the settings, scripts and tables in a fixed order and judges whether a campaign can be
 * begun with them. LoadConfigs collects the failures of each stage instead of stopping at the
 * first. Its verdict rests on the lists that were filled, not on whether there were failures.
 */
#include "app/Configs.h"

#include "config/GlobalConfig.h"
#include "config/LuaDataManager.h"
#include "core/SoundController.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Strings.h"
#include "ui/mods/ModViews.h"
#include "ui/mods/Mods.h"
#include "ui/toolkit/ScreenControl.h"
#include "world/ExceptionItems.h"
#include "world/GamePublic.h"
#include "world/UserInfoControl.h"

namespace {

bool CanBeginCampaign() {
    return !GamePublic::Instance().TimesList.empty() && !LuaDataManager::TimesInfo.empty() &&
           !LuaDataManager::Force.empty() && !LuaDataManager::Battle.empty();
}

} // namespace

Outcome LoadConfigs() {
    UserInfoControl::Instance().ReadInfo();
    GamePublic::Instance().GetSetting(); // before the scripts, which may set some for their MOD
    SoundController::Instance().Initialize();
    // Kept apart from the other errors, because a refusal names these alone when there are any.
    const Names ownFailures = LuaScriptsLoader::Load();
    Names errors = ownFailures;
    if (!Mods::AreScriptsLeftOut())
        for (std::string& failure : LuaScriptsLoader::LoadExtendConfig()) errors.push_back(std::move(failure));
    if (std::string told = LoadTables(); !told.empty()) errors.push_back(std::move(told));
    ModViews::Forget();
    if (!Mods::AreScriptsLeftOut()) std::ranges::move(ModViews::Load(), std::back_inserter(errors));

    // Success can still carry a text: if one extending script fails but all four lists are filled,
    // the answer is true with that failure as its line.
    if (CanBeginCampaign()) return {true, Join(errors, "\n")};
    if (!ownFailures.empty()) // all else follows from them
        return Outcome::Refused(OwnScriptsLostText + Join(ownFailures, "\n"));
    errors.push_back("模组中没有可用的时代、兵种或阵法，无法开始游戏。");
    return Outcome::Refused(Join(errors, "\n"));
}

std::string LoadTables() {
    std::string errors = LogAndTell(LuaDataManager::LoadConfigs());
    GamePublic::Instance().InitFromTables();
    LoadExceptionItems();
    ScreenControl::Instance().Initialize(GlobalConfig::Data.DesignScreenWidth, GlobalConfig::Data.DesignScreenHeight);
    return errors;
}
