/*
 * Shows one list view for several purposes, chosen by the current game state. In SelectTimesState
 * the rows are eras; otherwise they are MODs, which a click switches to in SelectMODState and
 * downloads or offers for editing elsewhere. ListEras and ShowMods both build rows with a callback
 * each and leave the display to ShowRows. Work that must outlast the view, such as restoring the
 * default MOD, runs on the TimerManager.
 */
#include "ui/mods/SelectTimesCS.h"

#include "config/GlobalConfig.h"
#include "config/Labels.h"
#include "core/Folders.h"
#include "core/GameStatesManager.h"
#include "core/TimerManager.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Untrusted.h"
#include "engine/view/Text.h"
#include "ui/mods/MainMenuPanel.h"
#include "ui/mods/Mods.h"
#include "ui/platform/BuiltInMod.h"
#include "ui/platform/PlatformManager.h"
#include "ui/toolkit/FadePanel.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ProgressScope.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/GamePublic.h"

COMPONENT(SelectTimesCS)

namespace {

constexpr int FirstRowY = -12, RowUnits = 32;
constexpr size_t RowsInSight = 5;
constexpr float FadeSeconds = 0.5f;

bool IsIn(std::string_view state) {
    return GameStatesManager::Instance().CurrentName() == state;
}

void GoHome() {
    GameStatesManager::Instance().ChangeState("StartMenuState");
}

// Stays clear of the view's members, because the view is on its way out when this job starts.
Job RenewBuiltIn() {
    ProgressScope progress("正在恢复...");
    std::string notice;
    co_await Mods::RenewBuiltIn(progress.Shower(), notice);
    if (!notice.empty()) MessageBox::Show(notice);
}

std::string ModPage() {
    return GamePublic::Instance().Address(&VersionInfo::ModUrl);
}

} // namespace

void SelectTimesCS::Created() {
    // Bound before the state is asked, so that both kinds of list can be left.
    BindClose(m_buttonReturn, &SelectTimesCS::Return);
    if (IsIn("SelectTimesState")) return ListEras();

    Untrusted::KeepOut(Owner());
    m_title->SetText("选择模组");
    BindClick(m_buttonDownloadMod, [] { PlatformManager::Instance().OpenURL(ModPage()); });
    m_bgDownloadMod->SetActive(!ModPage().empty());
    // The installed MODs are read at the click, not when the view opens, so the choice matches the
    // folders of that moment.
    BindClick(m_buttonDelete, [this] {
        ScrollViewPanel::Show("请选择要删除的模组", Mods::Installed(), {this, &SelectTimesCS::AskToDelete});
    });
    StartJob(this, ListMods());
}

void SelectTimesCS::ShowRows(std::vector<Row> rows) {
    // Five rows fit and need no bar; a sixth brings it up.
    m_scrollBar->SetActive(rows.size() > RowsInSight);
    Utility::ShowScrowView(
        m_buttonsRoot, m_buttonExample, FirstRowY, RowUnits, rows.size(), [rows](Ref<Object> row, int index) {
            Utility::SetText(row, rows[index].label);
            Ref(row->Child("BuiltIn"))->SetActive(rows[index].isBuiltIn);
            Ref(row->Child("InUse"))->SetActive(rows[index].isInUse);
            // The callback is copied out of the rows, since the click comes long after this
            // function has returned.
            InputManager::Instance().AddOnClickEvent(row, [choose = rows[index].choose] { choose(); });
        });
}

void SelectTimesCS::Return() {
    // Here the view lies over the editor, so closing it is enough; from the other states the way
    // leads back to the start menu.
    if (IsIn("MODEditorState")) return DestroyView();
    FadePanel::Instance().FadeOut(FadeSeconds, GoHome);
}

// Eras are numbered from 1: the row count is read before the new row is added, so the first name
// gets 0 + 1.
void SelectTimesCS::ListEras() {
    m_title->SetText("选择时期");
    m_bgDownloadMod->SetActive(false);
    m_bgDelete->SetActive(false);
    std::vector<Row> rows;
    for (const std::string& name : GamePublic::Instance().TimesList)
        rows.push_back({.label = name, .choose = {this, [this, era = rows.size() + 1] { ChooseEra(era); }}});
    ShowRows(std::move(rows));
}

void SelectTimesCS::ChooseEra(int era) {
    // A refused era leaves the state as it is, so the player can pick another row.
    if (const Outcome loaded = GamePublic::Instance().LoadTimesInfo(era); !loaded) return MessageBox::Show(loaded.text);
    GameStatesManager::Instance().ChangeState("SelectKingState");
    LuaFunctionHelper::CallFunction("SelectKingState.OnEnter");
}

// What is installed can be chosen at once, however long the server takes.
Job SelectTimesCS::ListMods() {
    // Lives in the job itself, so the reference given to AddOffers stays valid while the server is
    // awaited.
    auto items = Mods::LocalItems();
    ShowMods(items);
    const bool hasServer = !GlobalConfig::ServerDress.empty();
    const char* hint = IsIn("SelectMODState") ? "选一行，即换用该模组；各模组的进度分开保存"
                       : hasServer            ? "选一行，即可下载该模组或其更新"
                                   : "在「编辑模组」中修改；启动游戏后，在「选择模组」中换用";
    m_status->SetText(hint);
    if (!hasServer) co_return;
    m_status->SetText("正在连接模组服务器……");
    bool answered = false;
    co_await Mods::AddOffers(items, answered);
    m_status->SetText(answered ? hint : "未能连接模组服务器，只列出已安装的模组");
    // Without an answer the rows from the first ShowMods simply stay.
    if (answered) ShowMods(items);
}

void SelectTimesCS::ShowMods(const std::vector<PakItemInfo>& items) {
    // The state is asked once for the whole list; each row then copies its item, because the
    // vector ends with ListMods.
    const auto choose = IsIn("SelectMODState") ? &SelectTimesCS::SwitchTo : &SelectTimesCS::Download;
    std::vector<Row> rows;
    for (const PakItemInfo& item : items)
        rows.push_back({.label = item.Label(),
                        .isBuiltIn = item.Name == BuiltInMod::Name(),
                        .isInUse = item.Name == Folders::ModName(),
                        .choose = {this, [=, this] { (this->*choose)(item); }}});
    ShowRows(std::move(rows));
}

void SelectTimesCS::SwitchTo(const PakItemInfo& item) {
    if (item.Name == Folders::ModName()) return MessageBox::Show("已经是当前选择的模组");
    if (!item.IsExist) return MessageBox::Show("该模组尚未安装, 请自行下载或者使用游戏修改器自动安装!");
    // Runs after the fade and so takes a copy of the name. A switch that succeeds may still bring
    // a text with lesser faults, hence the message does not depend on failure.
    FadePanel::Instance().FadeOut(FadeSeconds, [name = item.Name] {
        const Outcome switched = Mods::Switch(name);
        if (switched) GoHome();
        if (!switched.text.empty()) MessageBox::Show(switched.text);
    });
}

void SelectTimesCS::Download(const PakItemInfo& item) {
    // An installed MOD without an offer has IsUpdate false and also lands here, so it is offered
    // for editing and not downloaded with an empty Url.
    if (item.IsExist && !item.IsUpdate)
        MessageBox::Show("该模组已存在!\n要打开它来编辑吗？", [name = item.Name] { MainMenuPanel::Edit(name); }, {});
    else
        Mods::Install(item);
    DestroyView();
}

void SelectTimesCS::AskToDelete(const std::string& name) {
    // Asked before the question, for otherwise the refusal from Mods::Delete would reach Delete
    // below and be followed by an offer to delete without a backup.
    if (Mods::IsRunning(name)) return MessageBox::Show(Mods::RunningText);
    std::string question = "确定要删除模组 " + name + " 吗?";
    question += "\n它现在的内容会先存为备份，可在「模组备份」中还原；存档也保留。";
    if (name == BuiltInMod::Name()) question += "\n这就是游戏本身，会马上恢复成原样。";
    MessageBox::Warn(question, {this, [this, name] { Delete(name); }}, {"删除", ""});
}

// On a full disk there may be no room for a folder, and he deletes it to make some.
void SelectTimesCS::Delete(const std::string& name, bool withBackup) {
    const Outcome deleted = Mods::Delete(name, withBackup);
    // Offered once only: the second attempt comes with withBackup false, and if that fails too its
    // text is just shown.
    if (!deleted && withBackup)
        return MessageBox::Warn(deleted.text + "\n要不留备份，直接删除吗？",
                                {this, [this, name] { Delete(name, false); }}, {"删除", ""});
    if (deleted) Return();
    MessageBox::Show(deleted.text);
    // The default MOD is unpacked again at once, as the other MODs fall back on it.
    if (deleted && name == BuiltInMod::Name()) StartJob(TimerManager::Instance(), RenewBuiltIn());
}
