/*
 * Lets the player fill in a form and turns it into a MOD, or into new content for the open one. OK
 * runs through CheckForm, AskToReplace and Begin to the job Make, and each of the first three can
 * end the chain with a message. Begin opens the target pack for a new MOD, so what follows in Make
 * works on the open pack in both modes. Make then backs up, sets the version, imports or saves,
 * and reports. The mode decides where the name comes from and whether the pack is closed at the
 * end.
 */
#include "editors/import/ModCreatePanel.h"

#include "config/Labels.h"
#include "core/Folders.h"
#include "core/pack/Backups.h"
#include "core/pack/Dm02ToModHandler.h"
#include "editors/import/Importer.h"
#include "editors/mod/ModEditorHelper.h"
#include "engine/Strings.h"
#include "engine/Untrusted.h"
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "engine/view/Toggle.h"
#include "ui/mods/MainMenuPanel.h"
#include "ui/mods/Mods.h"
#include "ui/toolkit/BrowserControl.h"
#include "ui/toolkit/MessageBox.h"

#include <fmt/core.h>

COMPONENT(ModCreatePanel)

namespace {

constexpr size_t LongestNameCharacters = 40;

// Outlives the panel: Created reads the choice into the toggle and Make stores it again, so the
// next panel starts with what was last used.
struct LastImport : Singleton<LastImport> {
    bool IsCompressed = true;
};

bool IsInstalled(const std::string& name) {
    return Files::Exists(Dm02ToModHandler::PakPath(Folders::Mod(name)));
}

// With the pack that it has, else with an empty one.
Outcome OpenTarget(const std::string& name) {
    // SetModName comes last, so a pack that could not be read never becomes the MOD in use.
    Mods::Close();
    if (!Guarded("读取资源出错", [&] { Dm02ToModHandler::ReadPak(Folders::Mod(name)); }))
        return Outcome::Refused("模组 " + name + " 的资源包已损坏。请先删除它或恢复备份，或换一个名称。");
    Folders::SetModName(name);
    return {};
}

// What a folder brings may take the place of the modder's own.
Job KeepFormer(bool& isSafe, std::string& notice) {
    // Both references point into the frame of Make, which awaits this job, so they stay valid
    // throughout. An empty MOD counts as safe without a backup and leaves the notice empty. If the
    // backup fails, Attempt leaves `isSafe` false and Make stops before it would show the notice.
    const Backups backups(Folders::ModName());
    isSafe = backups.Contents().empty();
    if (isSafe) co_return;
    const std::string name = Backups::NameNow("导入前");
    const auto copy = [&](const ReportProgress& report) { backups.Make(name, report); };
    co_await ModEditorHelper::Attempt("正在备份...", copy, "未能备份原有内容，没有导入", isSafe);
    notice = "\n导入前的内容已存为备份「" + name + "」。";
}

// As the player knows it.
std::string Shown(const std::string& path) {
    const std::string home = Folders::Home();
    return path.starts_with(home) ? "~/" + path.substr(home.size()) : path;
}

std::string CreatedText(const std::string& name) {
    return fmt::format("模组「{}」已建好。\n在「编辑模组」中修改它；启动游戏后，在「选择模组」中游玩。", name);
}

} // namespace

void ModCreatePanel::Show(bool isNew) {
    if (const Ref<ModCreatePanel> panel = View::Show()) panel->SetMode(isNew);
}

void ModCreatePanel::Created() {
    Untrusted::KeepOut(Owner());
    BindClick(m_buttonSrc, [this] {
        BrowserControl::Show("选择PC版源目录", BrowserControl::Type::Directory, "", {this, &ModCreatePanel::SetSrcDir});
    });
    BindClick(m_buttonOK, &ModCreatePanel::OnButtonOK);
    BindClose(m_buttonCancel, &DestroyView);
    m_inputName->OnSubmit = {this, &ModCreatePanel::OnButtonOK};
    m_toggleFolder->OnChanged = {this, &ModCreatePanel::ShowSource};
    m_toggleCompress->SetOn(LastImport::Instance().IsCompressed);
    SetMode(false);
}

// Runs twice when a panel is opened: Created sets the adding mode as a start, then Show sets the
// one that was asked for. It has to set whatever differs between the modes, since nothing else
// resets it.
void ModCreatePanel::SetMode(bool isNew) {
    m_isNew = isNew;
    m_textTitle->SetText(isNew ? "新建模组" : "添加资源");
    m_whenNew->SetActive(isNew);
    m_whenAdding->SetActive(!isNew);
    Utility::SetText(m_whenAdding, "并入模组 " + Folders::ModName());
    m_inputName->SetText(isNew ? "" : Folders::ModName());
    m_inputVersion->SetText(std::to_string(isNew ? 1 : Dm02ToModHandler::Version()));
    (isNew ? m_toggleBuiltIn : m_toggleFolder)->SetOn(true);
    ShowSource();
    if (isNew) m_inputName->Focus();
}

void ModCreatePanel::ShowSource() {
    m_whenBuiltIn->SetActive(!m_toggleFolder->IsOn());
    m_whenFolder->SetActive(m_toggleFolder->IsOn());
    Utility::SetText(m_buttonOK, m_toggleFolder->IsOn() ? "导入" : "创建");
}

void ModCreatePanel::SetSrcDir(std::string folder) {
    m_srcDir = std::move(folder);
    m_textSrcDir->SetText(Shown(m_srcDir));
}

// When adding, the name comes from the MOD in use and not from the field, so text typed there
// cannot redirect the import.
std::string ModCreatePanel::ModName() const {
    return m_isNew ? std::string(Trim(m_inputName->GetText())) : Folders::ModName();
}

// An installed name is refused here just when no folder is given. With a folder it passes, and
// AskToReplace asks about it later.
Outcome ModCreatePanel::CheckForm() const {
    const std::string name = ModName();
    if (name.empty()) return Outcome::Refused("请输入模组名称!");
    // The length is counted in characters, not bytes: 40 Chinese characters take 120 bytes in
    // UTF-8 and still fit.
    if (m_isNew && (!Folders::IsModName(name) || ToCharacters(name).size() > LongestNameCharacters))
        return Outcome::Refused(fmt::format(
            "这个名称不能用，请换一个。\n名称不能是路径，不能含有 / 或 \\，最多 {} 个字。", LongestNameCharacters));
    if (m_toggleFolder->IsOn()) {
        if (m_srcDir.empty()) return Outcome::Refused("请选择PC版源文件目录!");
        if (!Files::IsFolder(m_srcDir)) return Outcome::Refused("源目录不存在!");
    } else if (IsInstalled(name)) {
        return Outcome::Refused(name + "模组已经存在，请换一个名称。");
    }
    if (m_inputVersion->GetText().empty()) return Outcome::Refused("版本号不能为空!");
    return {};
}

void ModCreatePanel::OnButtonOK() {
    // Puts the cursor back into the name field once the message is closed; when adding, the name
    // is fixed and there is nothing to type again.
    const Callback typeAgain{this, [this] {
                                 if (m_isNew) m_inputName->Focus();
                             }};
    if (const Outcome form = CheckForm(); !form) return MessageBox::Show(form.text, typeAgain);
    // A chosen folder that has a pack file of its own is a finished MOD, so the player is first
    // told that copying it would do, and may still go on.
    if (!m_toggleFolder->IsOn() || !Files::Exists(Dm02ToModHandler::PakPath(m_srcDir))) return AskToReplace();
    MessageBox::Warn("这个目录本身就是一个模组，不用导入。\n把整个目录复制到这里，就能玩它、改它：\n" +
                         Shown(Folders::Mods()) + "\n导入只会得到其中散放的文件。",
                     {this, &ModCreatePanel::AskToReplace}, {"仍要导入", ""});
}

void ModCreatePanel::AskToReplace() {
    if (m_isNew && IsInstalled(ModName()))
        return MessageBox::Warn(ModName() + "模组已经存在, 是否确定要覆盖?", {this, &ModCreatePanel::Begin},
                                {"覆盖", ""});
    Begin();
}

// A new MOD needs its target opened first, for Make reads the version and contents of whatever
// pack is open. When adding, the open pack is already the target.
void ModCreatePanel::Begin() {
    if (const Outcome opened = m_isNew ? OpenTarget(ModName()) : Outcome{}; !opened)
        return MessageBox::Show(opened.text);
    StartJob(this, Make());
}

Job ModCreatePanel::Make() {
    const bool isFromFolder = m_toggleFolder->IsOn();
    // One assignment serves both this run and the memory for the next panel.
    const bool isCompressed = LastImport::Instance().IsCompressed = m_toggleCompress->IsOn();
    bool isSafe = true;
    std::string notice;
    if (isFromFolder) co_await KeepFormer(isSafe, notice);
    // Nothing has been changed yet at this point. A new MOD's target was opened by Begin, so it is
    // closed again here, as at the end of the job.
    if (!isSafe) co_return m_isNew ? Mods::Close() : void();
    // Kept because the new number is set before the import has shown any success; if nothing could
    // be imported, it is put back below.
    const std::string formerVersion = std::to_string(Dm02ToModHandler::Version());
    Dm02ToModHandler::SetVersion(m_inputVersion->GetText());
    ImportReport report;
    if (isFromFolder)
        co_await Dm02ToModHandler::Import(m_srcDir, Folders::Mod(), isCompressed, report);
    else
        co_await ModEditorHelper::SaveToPak(Folders::Mod(), report.isSaved);

    if (report.HaveAllFailed()) {
        Dm02ToModHandler::SetVersion(formerVersion);
        MessageBox::Show(report.Text());
    } else if (report.isSaved && isFromFolder) {
        ModEditorHelper::ReloadTables(); // its faults are read after the report, which lies above them
        MessageBox::Show((m_isNew ? CreatedText(ModName()) + "\n" : "") + report.Text() + notice);
    } else if (report.isSaved) {
        // The name is copied into the callback, because the panel and its input field are
        // destroyed right below, before the player answers.
        MessageBox::Show(CreatedText(ModName()), [name = ModName()] { MainMenuPanel::Edit(name); }, {},
                         {"现在编辑", "以后再说"});
        DestroyView();
    }
    if (m_isNew) Mods::Close();
}
