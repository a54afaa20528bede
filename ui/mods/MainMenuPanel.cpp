/*
 * Leads from the workshop's menu to its editors and to the game. Both editors take one path:
 * SelectMode finds the MOD, OnSelectMod darkens the screen, and OpenForEditor opens the MOD and
 * lights the screen again. Launch darkens it too, then LaunchGame opens the chosen MOD again and
 * changes the state. Show closes the open MOD first; while a script runs it puts that off to the
 * end of the frame.
 */
#include "ui/mods/MainMenuPanel.h"

#include "core/Folders.h"
#include "core/GameStatesManager.h"
#include "core/TimerManager.h"
#include "engine/Frame.h"
#include "engine/Untrusted.h"
#include "engine/view/Text.h"
#include "ui/Doors.h"
#include "ui/mods/GuidePanel.h"
#include "ui/mods/Mods.h"
#include "ui/mods/SelectTimesCS.h"
#include "ui/platform/BuiltInMod.h"
#include "ui/platform/PlatformManager.h"
#include "ui/toolkit/ErrorLogView.h"
#include "ui/toolkit/FadePanel.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ProgressScope.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/GamePublic.h"

COMPONENT(MainBG)
COMPONENT(MainMenuPanel)

namespace {

constexpr float FadeSeconds = 0.5f;

void OpenForEditor(const std::string& name, const Callback& openEditor) {
    const Outcome opened = Mods::OpenToEdit(name);
    // The menu goes only if opening worked, since openEditor is what removes it. A text may come
    // with either outcome, and the screen lights up after both, or it would stay dark.
    if (opened) openEditor();
    if (!opened.text.empty()) MessageBox::Show(opened.text);
    FadePanel::Instance().FadeIn(FadeSeconds);
}

void OpenRecordEditor() {
    MainMenuPanel::DestroyView();
    GameStatesManager::Instance().ChangeState("CheatMakerState");
}

void OpenModEditor() {
    MainMenuPanel::HideView();
    Doors::Instance().OpenModEditor();
}

// There is none when the very first start leads into the workshop.
void ChooseMod(const std::vector<std::string>& names, Handler<std::string> onChosen) {
    if (names.empty()) return MessageBox::Show("还没有模组。请先「新建模组」，或先「启动游戏」一次。");
    // The installed names are read once for all rows. A name that isn't among them comes from the
    // list of backups.
    const auto note = [installed = Mods::Installed()](const std::string& name) {
        if (!std::ranges::count(installed, name)) return "已删除，可还原";
        return name == BuiltInMod::Name() ? "游戏自带" : "";
    };
    ScrollViewPanel::Show("选择模组", names, std::move(onChosen), {}, note);
}

// A script that leads to the workshop has to return before its MOD can close.
void ShowAfterScript() {
    // The state may have changed by the end of the frame, and the menu belongs to this one.
    if (GameStatesManager::Instance().CurrentName() == "MODEditorState") MainMenuPanel::Show();
}

void OpenBackups() {
    ChooseMod(Mods::WithBackups(), [](std::string name) {
        // Set first, as OpenModBackups is given no name.
        Folders::SetModName(std::move(name));
        Doors::Instance().OpenModBackups();
    });
}

} // namespace

void MainBG::Created() {
    m_version->SetText(GamePublic::Instance().Version.VersionBundle);
}

void MainMenuPanel::Show() {
    if (Untrusted::IsRunning()) return TimerManager::Instance().WaitForEndOfFrame(&ShowAfterScript);
    Mods::Close();
    View::Show();
}

void MainMenuPanel::Created() {
    Untrusted::KeepOut(Owner());
    BindClick(m_buttonCheaker, [this] { SelectMode(OpenRecordEditor); });
    BindClick(m_buttonMODEditor, [this] { SelectMode(OpenModEditor); });
    BindClick(m_buttonMODCreate, [] { Doors::Instance().OpenModCreation(); });
    BindClick(m_buttonBackup, OpenBackups);
    BindClick(m_buttonTutorial, &Utility::OpenMODTutorial);
    BindClick(m_buttonRecordTutorial, [] {
        GuidePanel::ShowUnless(PlatformManager::Instance().RecordTutorialUrl, GuidePanel::EditingARecord);
    });
    BindClick(m_buttonLog, [] { ErrorLogView::Show(); });
    BindClick(m_buttonMODDownload, [] { SelectTimesCS::Show(); });
    BindClick(m_buttonExit, &Frame::Quit);
    BindClose(m_buttonOpenGame, &Launch);
}

void MainMenuPanel::Edit(const std::string& mod) {
    if (const Ref<MainMenuPanel> menu = Instance()) menu->OnSelectMod(mod, OpenModEditor);
}

void MainMenuPanel::Launch() {
    const Ref<MainMenuPanel> menu = Instance();
    if (!menu) return;
    FadePanel::Instance().FadeOut(FadeSeconds, {&*menu, [menu] { StartJob(menu, menu->LaunchGame()); }});
}

void MainMenuPanel::SelectMode(Callback then) {
    const auto names = Mods::Installed();
    // With none at all it goes on to ChooseMod, which shows a message instead of a list.
    if (names.size() == 1) return OnSelectMod(names.front(), then);
    ChooseMod(names, {this, [this, then](std::string name) { OnSelectMod(name, then); }});
}

void MainMenuPanel::OnSelectMod(const std::string& name, Callback then) {
    // Both are copied, since the caller's own may be gone when the fade ends.
    FadePanel::Instance().FadeOut(FadeSeconds, {this, [name, then] { OpenForEditor(name, then); }});
}

Job MainMenuPanel::LaunchGame() {
    // Lives in the job's frame, so it lasts through the unpacking and the change of state, until
    // the job ends.
    ProgressScope progress("正在解压...");
    std::string notice;
    co_await Mods::OpenChosenAgain(progress.Shower(), notice);
    GameStatesManager::Instance().ChangeState("StartMenuState");
    if (!notice.empty()) MessageBox::Show(notice);
}
