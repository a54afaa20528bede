/*
 * Lists the tunes of MusicInfo in columns and lets a file of the player's stand in for each. A
 * click on a name opens the file picker, and a job then copies the chosen file to OwnTuneFile; the
 * restore button deletes that copy after a warning. The copy on disk is the only lasting state, so
 * a reopened panel can tell that a tune was replaced, but not by which file.
 */
#include "ui/toolkit/ChangeMusicPanel.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "core/Children.h"
#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/SoundController.h"
#include "core/TimerManager.h"
#include "engine/Files.h"
#include "engine/Job.h"
#include "engine/Untrusted.h"
#include "ui/toolkit/BrowserControl.h"
#include "ui/toolkit/MessageBox.h"

#include <fmt/core.h>

COMPONENT(ChangeMusicPanel)

namespace {

constexpr int RowsInColumn = 9;
constexpr Vec3 FirstPlace{-150, 200}, ColumnStep{300, 0}, RowStep{0, -50};

std::string TuneFile(int id) {
    // At least two digits: 7 gives "Music/07.mp3", 12 gives "Music/12.mp3".
    return fmt::format("Music/{:02}.mp3", id);
}

std::string OwnTuneFile(int id) {
    return Folders::Data() + TuneFile(id);
}

// A MOD's own tune goes before the player's, who would wait for his in vain.
void TellIfModHasIt(int id) {
    const std::string& mod = Folders::ModName();
    if (mod.empty() || !Files::Exists(Folders::Mod() + TuneFile(id))) return;
    MessageBox::Show("已更换，其他模组中都会听到。\n模组「" + mod +
                     "」自带这一首，玩它时仍是它的；要换掉，请替换它文件夹里的 " + TuneFile(id) + "。");
}

// own: what serves instead of the game's tune; empty for none.
void ShowTune(Ref<Object> row, const std::string& own) {
    if (!row) return;
    Utility::SetText(row->Child("ShowPath"), own.empty() ? "原曲" : own);
    Ref(row->Child("ButtonRestore"))->SetActive(!own.empty());
}

void RestoreTune(int id, Ref<Object> row) {
    try {
        Utility::DeleteFile(OwnTuneFile(id));
        ShowTune(row, "");
    } catch (const std::runtime_error& error) {
        MessageBox::Show(std::string("未能换回原曲：\n") + Utility::Reason(error));
    }
}

// Goes on when the panel is closed meanwhile.
Job ReplaceTune(int id, std::string path, Ref<Object> row) {
    // Path and row are taken by value and live in the coroutine's frame, so the worker's lambda
    // can reach them by reference while the job is suspended.
    std::optional<Bytes> tune;
    try {
        co_await InWorker([&] {
            if ((tune = Utility::ReadUpTo(SoundController::LargestFileBytes, path)))
                Files::Replace(OwnTuneFile(id), *tune);
        });
        // Nothing was read and nothing written, so the row keeps its text.
        if (!tune) co_return;
        ShowTune(row, Utility::FileNameOf(path));
        TellIfModHasIt(id);
    } catch (const std::runtime_error& error) {
        MessageBox::Show(std::string("更换乐曲失败：\n") + Utility::Reason(error));
    }
}

} // namespace

void ChangeMusicPanel::Created() {
    Untrusted::KeepOut(Owner());
    BindClose(m_buttonClose, &DestroyView);
    m_itemExample->SetActive(false);
    int place = 0;
    for (const auto& [id, tune] : LuaDataManager::MusicInfo) AddRow(place++, id, tune->Description);
    if (place > RowsInColumn) return; // a single column stands in the middle
    // FirstPlace.x is -150, so this moves the root right by 150 times its scale, which brings the
    // lone column to where the root's origin was. With ten tunes the columns stand at -150 and 150
    // and need no shift.
    m_itemsRoot->SetPosition(m_itemsRoot->Position() - Vec3{FirstPlace.x * m_itemsRoot->Scale.x, 0});
}

void ChangeMusicPanel::AddRow(int place, int id, const std::string& description) {
    Object& row = Utility::AddChild(m_itemsRoot, m_itemExample);
    // Columns fill from the top: place 10 is column 1, row 1, and so lies at (150, 150).
    row.SetPosition(FirstPlace + ColumnStep * (place / RowsInColumn) + RowStep * (place % RowsInColumn));
    row.SetActive(true);
    Utility::SetText(row.Child("Name"), fmt::format("{:02}.{}:", id, description));
    ShowTune(row, Files::Exists(OwnTuneFile(id)) ? "已更换" : "");
    // The handlers hold a Ref because the answer can come after the row has gone; ShowTune then
    // does nothing.
    BindClick(row.Child("ButtonRestore"), [id, shown = Ref(row)] {
        MessageBox::Warn("换回原曲后，这个文件会被删除：\n" + OwnTuneFile(id), [=] { RestoreTune(id, shown); },
                         {"换回原曲", ""});
    });
    BindClick(row.Child("Name"), [id, shown = Ref(row)] {
        BrowserControl::Show("请选择音乐", BrowserControl::Type::File, "*.mp3", [id, shown](std::string path) {
            StartJob(TimerManager::Instance(), ReplaceTune(id, std::move(path), shown));
        });
    });
}
