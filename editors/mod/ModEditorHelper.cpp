#include "editors/mod/ModEditorHelper.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/WorkWithProgress.h"
#include "core/pack/Dm02ToModHandler.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ProgressScope.h"

Job ModEditorHelper::SaveToPak(std::string outDir, bool& saved) {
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
