/*
 * Lists the backups of the MOD in use and makes, restores or deletes them by name. Copying runs in
 * jobs through ModEditorHelper::Attempt, which tells of failures itself, so the code after it
 * handles success alone. The rows are drawn from a list of names that is read anew after a backup
 * is made or a deletion is tried. Restoring ends this panel and the editor and leads back to the
 * main menu.
 */
#include "editors/mod/ModBackup.h"

#include "config/Labels.h"
#include "core/Folders.h"
#include "core/TimerManager.h"
#include "core/pack/Backups.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/ModEditorPanel.h"
#include "engine/Untrusted.h"
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "ui/mods/MainMenuPanel.h"
#include "ui/mods/Mods.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"

COMPONENT(ModBackup)

namespace {

constexpr int FirstRowY = -30, RowStep = 50;

// With the editor still there, its pack must stay open; it is closed just when this panel was
// opened without the editor.
void Close() {
    ModBackup::DestroyView();
    if (!ModEditorPanel::Instance()) Mods::Close(); // back in the workshop's menu
}

// Takes its strings by value, since the job goes on after the callback that started it has
// returned. On failure it leaves both panels as they are.
Job Restore(std::string name, std::string keptAs) {
    const Backups backups(Folders::ModName());
    const auto copy = [&](const ReportProgress& report) { backups.Restore(name, keptAs, report); };
    bool done = false;
    co_await ModEditorHelper::Attempt("正在还原...", copy, "还原失败", done);
    if (!done) co_return;
    ModBackup::DestroyView();
    ModEditorPanel::DestroyView();
    MainMenuPanel::Show(); // which closes the former pack
    MessageBox::Show("还原成功!");
}

void AskToRestore(const std::string& name) {
    // The name is fixed when the question is asked, so the backup named in the message is the one
    // Restore is given, however long the player waits.
    const std::string keptAs = Backups::NameNow("还原前");
    // Runs on TimerManager and not on this panel, because the job destroys the panel before it is
    // done.
    const auto restore = [=] { StartJob(TimerManager::Instance(), Restore(name, keptAs)); };
    const bool isKept = !Backups(Folders::ModName()).Contents().empty();
    MessageBox::Show("是否确定要还原?" + (isKept ? "\n现在的内容会先存为一个备份：\n" + keptAs : ""), restore, {});
}

} // namespace

void ModBackup::Created() {
    Untrusted::KeepOut(Owner());
    m_title->SetText("模组备份 " + Folders::ModName());
    // Taken in before ShowList, so that they appear in the first list.
    for (const std::string& folder : Mods::DeletedBackups(Folders::ModName()))
        Backups(Folders::ModName()).TakeIn(folder);
    BindClose(m_buttonClose, Close);
    BindClick(m_buttonBackup, &ModBackup::OnButtonBackup);
    m_inputName->OnSubmit = {this, &ModBackup::OnButtonBackup};
    ShowList();
}

void ModBackup::ShowList() {
    // Must be filled before the rows are shown, for ShowRow looks its name up by index.
    m_listModName = Backups(Folders::ModName()).List();
    m_empty->SetActive(m_listModName.empty());
    Utility::ShowScrowView(m_root, m_example, FirstRowY, RowStep, m_listModName.size(), {this, &ModBackup::ShowRow});
}

void ModBackup::ShowRow(Ref<Object> row, int index) {
    // A copy, which the callbacks below keep: ShowList replaces the list, and an index or
    // reference could then mean another backup.
    const std::string name = m_listModName[index];
    row->Name = name;
    Utility::SetText(row->Child("Text"), name);
    Utility::SetText(row->Child("Date"), Backups(Folders::ModName()).DayAndTime(name));
    BindClick(row->Child("BGRestore/ButtonRestore"), [name] { AskToRestore(name); });
    BindClick(row->Child("BGDelete/ButtonDelete"), [this, name] {
        MessageBox::Warn("是否确定要删除备份?\n" + name, {this, [this, name] { Delete(name); }}, {"删除", ""});
    });
}

void ModBackup::OnButtonBackup() {
    const std::string name(Trim(m_inputName->GetText()));
    if (name.empty()) return MessageBox::Show("请输入备份名称");
    if (!Backups::IsName(name))
        return MessageBox::Show("备份名称就是文件名：不能含有 / 或 \\，不能以 . 开头。请换一个。");
    const Callback make{this, [this, name] { StartJob(this, Make(name)); }};
    // An existing name is overwritten only after the player agrees; a free one goes straight to
    // the job.
    if (Backups(Folders::ModName()).Has(name))
        MessageBox::Warn("已经存在备份 " + name + ", 是否要覆盖?", make, {"覆盖", ""});
    else
        make();
}

Job ModBackup::Make(std::string name) {
    m_inputName->Blur();
    const Backups backups(Folders::ModName());
    const auto copy = [&](const ReportProgress& report) { backups.Make(name, report); };
    bool done = false;
    co_await ModEditorHelper::Attempt("正在备份...", copy, "备份失败", done);
    if (!done) co_return;
    m_inputName->SetText("");
    ShowList();
    // ShowList has just read the names again, so the position found is the new backup's place in
    // the list as shown.
    Utility::SetScrollToItem(m_root, std::ranges::find(m_listModName, name) - m_listModName.begin(), RowStep);
}

void ModBackup::Delete(const std::string& name) {
    try {
        Backups(Folders::ModName()).Delete(name);
    } catch (const std::exception& failure) {
        ModEditorHelper::TellFailure("删除失败", failure);
    }
    // Read again after a failure too, so the rows match what is there.
    ShowList();
}
