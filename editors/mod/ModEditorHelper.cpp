#include "editors/mod/ModEditorHelper.h"

#include "config/LuaDataManager.h"
#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/TimerManager.h"
#include "core/WorkWithProgress.h"
#include "core/pack/Dm02ToModHandler.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Strings.h"
#include "ui/mods/Mods.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ProgressScope.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/GamePublic.h"

namespace {

struct Saving : Singleton<Saving> {
    std::weak_ptr<void> underWay;
    std::string toldFaults;
};

Job SaveAndReload(Callback onSaved) {
    bool saved = false;
    co_await ModEditorHelper::SaveToPak(Folders::Mod(), saved);
    if (!saved) co_return;
    ModEditorHelper::ReloadTables();
    onSaved();
}

} // namespace

void ModEditorHelper::SavePack(Callback onSaved) {
    StartJob(TimerManager::Instance(), SaveAndReload(std::move(onSaved)));
}

void ModEditorHelper::ReloadTables() {
    ContentErrors faults = SplitTrimmed(ModPorts::Instance().ReloadConfigs().text, '\n');
    const int era = EditedEra::Instance().TimesIndex;
    if (era <= std::ssize(GamePublic::Instance().TimesList)) LuaDataManager::ReadEra(era, faults);
    const std::string text = Join(faults, "\n");
    if (std::exchange(Saving::Instance().toldFaults, text) != text && !text.empty())
        MessageBox::Show("已保存。但下列内容游戏无法使用，请修改：\n" + text);
}

void ModEditorHelper::ChooseEra(Handler<int> onChosen) {
    const Names eras = GamePublic::Instance().TimesList;
    ScrollViewPanel::Show("请选择时期", eras, [eras, onChosen](std::string name) {
        onChosen(static_cast<int>(std::ranges::find(eras, name) - eras.begin()) + 1);
    });
}

Job ModEditorHelper::SaveToPak(std::string outDir, bool& saved) {
    while (!Saving::Instance().underWay.expired()) co_await NextFrame();
    const auto turn = std::make_shared<int>();
    Saving::Instance().underWay = turn;

    ProgressScope progress("正在保存...");
    saved = false;
    try {
        co_await Dm02ToModHandler::SaveToPak_Enum(outDir, progress.Shower());
        saved = true;
    } catch (const std::exception& failure) {
        Log::Error(std::string("保存失败: ") + failure.what());
        MessageBox::Show("保存失败, 请重新保存!");
    }
}

Job ModEditorHelper::AutoBackup(int version) {
    const std::string pack = Dm02ToModHandler::FullPakPath();
    const std::string backup = Folders::BackupDir(Folders::ModName()) + "原始资源备份 V" + std::to_string(version);
    if (Files::Exists(backup)) co_return;

    ProgressScope progress("正在备份...");
    const auto copy = [&](const ReportProgress& report) { Utility::CopyFile(pack, backup, report); };
    try {
        co_await WorkWithProgress(copy, progress.Shower());
        MessageBox::Show("已自动备份原始资源, 修改过程中请及时备份, 以免数据损坏丢失!");
    } catch (const std::exception& failure) {
        Log::Error(failure.what());
        MessageBox::Show(std::string("未能备份原始资源: ") + failure.what());
    }
}
