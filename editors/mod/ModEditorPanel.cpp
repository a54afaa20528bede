/*
 * Shows the workshop for one MOD and leads from its buttons to the separate editors. Show prepares
 * the shared editing state before the view exists, and Created then wires the buttons. Small edits
 * such as names, messages and gold are made right here, by staging a change into the open pack and
 * calling SavePack. Step compares the shown state with ModEditorHelper and the open pack, so
 * editors need not notify the panel. Ways out go through Leave, because changes that were not
 * saved live only in the open pack.
 */
#include "editors/mod/ModEditorPanel.h"

#include "config/Labels.h"
#include "config/TableTitles.h"
#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/pack/Backups.h"
#include "core/pack/Dm02ToModHandler.h"
#include "editors/import/ModCreatePanel.h"
#include "editors/mod/ModBackup.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/ModKingInfoPanel.h"
#include "editors/mod/ModPictures.h"
#include "editors/mod/ModTimesPanel.h"
#include "editors/mod/dialogs/PictureAnchorPanel.h"
#include "editors/mod/map/ModCityPathEditorControl.h"
#include "editors/mod/map/ModWorldMapPanel.h"
#include "editors/mod/rules/EventFiles.h"
#include "editors/mod/rules/ModLists.h"
#include "editors/mod/rules/PackEntries.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/tables/ModConfigEditPanel.h"
#include "engine/Resources.h"
#include "engine/Untrusted.h"
#include "engine/view/Control.h"
#include "engine/view/Text.h"
#include "events/editor/HistoricalEventsUIControl.h"
#include "ui/mods/GuidePanel.h"
#include "ui/mods/MainMenuPanel.h"
#include "ui/mods/Mods.h"
#include "ui/platform/BuiltInMod.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/QuitGuard.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "ui/toolkit/TextInputPanel.h"
#include "world/GamePublic.h"
#include "world/UserInfoControl.h"

#include <fmt/format.h>

COMPONENT(ModEditorPanel)

namespace {

using ModEditorHelper::SavePack;

// Pairs a button with the name under which EditedTable finds its table; BindTables wires them all.
// A new plain table needs its field and a row here. General is left out because its button asks
// for an era first.
constexpr std::pair<Ref<Object> ModEditorPanel::*, const char*> TableButtons[] = {
    {&ModEditorPanel::m_buttonItem, "Item"},
    {&ModEditorPanel::m_buttonMagic, "Magic"},
    {&ModEditorPanel::m_buttonWise, "Wise"},
    {&ModEditorPanel::m_buttonMagicExtend, "MagicExtend"},
    {&ModEditorPanel::m_buttonThingsFlag, "Things_Flags"},
    {&ModEditorPanel::m_buttonForce, "Force"},
    {&ModEditorPanel::m_buttonBattle, "Battle"},
    {&ModEditorPanel::m_buttonShortName, "GeneralShortName"},
    {&ModEditorPanel::m_buttonTimesYear, "TimesYear"},
    {&ModEditorPanel::m_buttonAward, "AwardConfig"},
    {&ModEditorPanel::m_buttonGeneralFace, "GeneralFace"},
    {&ModEditorPanel::m_buttonGeneralHiddenAttributes, "GeneralHiddenAttributes"},
    {&ModEditorPanel::m_buttonGeneralLevelUp, "GeneralLevelUp"},
    {&ModEditorPanel::m_buttonGeneralMagicExtend, "GeneralMagicExtend"},
    {&ModEditorPanel::m_buttonGeneralPromotion, "GeneralPromotion"},
    {&ModEditorPanel::m_buttonGeneralType, "GeneralType"},
    {&ModEditorPanel::m_buttonItemPrice, "ItemPrice"},
    {&ModEditorPanel::m_buttonLovePoem, "LovePoem"},
    {&ModEditorPanel::m_buttonObjectHiddenAttributes, "ObjectHiddenAttributes"},
    {&ModEditorPanel::m_buttonObjectMagicExtend, "ObjectMagicExtend"},
    {&ModEditorPanel::m_buttonTournamentAward, "TournamentAward"},
    {&ModEditorPanel::m_buttonCG, "AssaultCG"},
    {&ModEditorPanel::m_buttonMagicGroup, "MagicGroup"},
    {&ModEditorPanel::m_buttonFaceAnim, "GeneralFaceAnim"},
};

// Showing the main menu closes the open pack, so whoever calls this must have dealt with unsaved
// changes before.
void Close() {
    MainMenuPanel::Show();
    ModEditorPanel::DestroyView();
}

void Play() {
    // Chosen while the MOD is still open, as its name is asked for here; Close gives it up, and
    // the launch then goes by the choice.
    Mods::Choose(Folders::ModName());
    Close();
    MainMenuPanel::Launch();
}

// After a save that failed, the changes would end with the open pack.
void Leave(void (*leave)()) {
    // Saving again leaves only through the callback of SavePack, which runs after success. If that
    // save fails too, the editor stays and the changes are still there.
    if (!ModEditorHelper::HasUnsaved()) return leave();
    MessageBox::ShowChoice("还有修改没能保存。现在重新保存吗？", [leave] { SavePack(leave); }, leave,
                           {"重新保存", "放弃修改"});
}

void EditGenerals() {
    ModConfigEditPanel::Show(EditedTable::Named("General"));
}

void EditCities() {
    // Hidden and not destroyed, so the editor keeps its state, and a later Show does not begin the
    // editing anew.
    ModEditorPanel::HideView();
    MainBG::DestroyView();
    ModCityPathEditorControl::Initialize(EditedEra::Instance().TimesIndex);
}

// The events are edited in that era's world. No campaign begins, so the player keeps his gold.
Outcome LoadEra(int era) {
    auto& wallet = UserInfoControl::Instance();
    // Read before the load and set again after it, whether or not the load succeeded.
    const int gold = wallet.Money();
    const Outcome loaded = GamePublic::Instance().LoadTimesInfo(era);
    wallet.SetMoney(gold);
    return loaded;
}

// They tell which era of the game this one was.
int BuiltInEraOfCities() {
    const EditedTable& cities = EditedTable::Named("City");
    // If the table cannot be loaded, an empty one is compared instead, so the caller still gets an
    // answer.
    return cities.BuiltInEraFor(cities.Load().value_or(TableMap()));
}

void EditEvents() {
    const int era = EditedEra::Instance().TimesIndex;
    // Both checks come before the view is hidden, so a refusal leaves the player in the editor
    // with the message above it.
    if (ModEditorHelper::AreEventsDamaged(era))
        return MessageBox::Show(fmt::format(
            "本时期的历史事件 HistoryEvents{} 已损坏。\n请还原备份，或重新导入；也可以在「删除资源」里删去它。", era));
    const Outcome loaded = LoadEra(era);
    if (!loaded) return MessageBox::Show(loaded.text);

    // The event editor's save goes the same way as other edits. If staging fails, the player has
    // been told by Stage, and neither the save nor `onSaved` follows.
    const auto save = [era](Callback onSaved) {
        if (ModEditorHelper::Stage([era] { ModEditorHelper::StageSystemHistoryEvents(era); })) SavePack(onSaved);
    };
    // The view comes back through `.onClose`, whose Show finds the hidden panel and so skips the
    // backup and the question about the built-in MOD.
    ModEditorPanel::HideView();
    HistoricalEventsUIControl::Show(
        {.editsSystemEvents = true,
         .save = save,
         .onClose = &ModEditorPanel::Show,
         .dropsUnsaved = true,
         .title = "历史事件 · " + EditedEra::Title(),
         .importPictures = [](Callback onImported) { ModEditorHelper::ImportDir("SCENE", onImported); },
         .choosePicture = ModEditorHelper::ChooseEventPicture,
         .formerEvents = [era] { return ModEditorHelper::FormerEvents(BuiltInEraOfCities(), era); }});
    // All else is listed with its own table.
    Names faults = Split(loaded.text, '\n');
    std::erase_if(faults, [](const std::string& line) { return !line.starts_with(TableTitle("HistoryEvents")); });
    if (!faults.empty()) MessageBox::Show("这些事件游戏无法使用，请修改：\n" + Join(faults, "\n"));
}

constexpr const char* Messages = "Config/dm02/Message";

// Takes the texts by value, because the input is answered after this call has returned. Empty
// input changes nothing and opens the same question again.
void EditMessage(TextMap texts, const std::string& key) {
    const auto store = [texts, key](const std::string& typed) mutable {
        if (Trim(typed).empty()) return MessageBox::Show("输入不能为空!", [=] { EditMessage(texts, key); });
        // Alters the callback's own copy, which is then staged as a whole; the keys that were not
        // touched are written back with it.
        texts.Set(key, typed);
        if (ModEditorHelper::Stage([&] { ModEditorHelper::StageConfigInnerText(Messages, texts); })) SavePack();
    };
    const std::string text = texts.ValueOr(key);
    // A brace marks a place that the game fills in, so the title then warns the player to leave it
    // standing.
    const bool hasBlanks = text.find('{') != text.npos;
    TextInputPanel::ShowLong(std::string("请输入对话内容") + (hasBlanks ? " · {0} 处由游戏填入名字或数目" : ""), text,
                             store);
}

void EditMessages() {
    const auto texts = ModEditorHelper::LoadConfigInnerText(Messages);
    // Without texts there is nothing to list, and no picker opens.
    if (!texts) return;
    const auto textOf = [texts = *texts](const std::string& key) { return texts.ValueOr(key); };
    const auto edit = [texts = *texts](const std::string& key) { EditMessage(texts, key); };
    ScrollViewPanel::Show("修改对话内容", texts->Keys(), edit, {}, textOf);
    ScrollViewPanel::LeadWithNotes();
    ScrollViewPanel::TypeToSearch();
}

// `path` is the entry with the names, `table` is where they are looked up after a save, and `kind`
// is the word for them in the message. The pointers are to constants, so callbacks may copy the
// struct freely.
struct NameList {
    const char *path, *title, *inputTitle;
    const char *table, *kind; // what its names are
};
constexpr NameList HiddenCities{ModLists::HiddenCities, "初始隐藏的城市", "请输入城市名字", "City", "城市"};
constexpr NameList Gods{ModLists::Gods, "神怪势力", "请输入名字", "King", "君主"};

// A name that nothing has yet is kept: its record may be made afterwards.
void StoreName(const NameList& list, const std::string& former, const std::string& name) {
    ModLists::StageName(list.path, former, name);
    // The check waits for the save and does not prevent it. An empty name or NoName stands for no
    // entry and has no record to look for.
    SavePack([list, name] {
        if (name.empty() || name == ModLists::NoName || ModLists::IsInAnyEra(list.table, name)) return;
        MessageBox::Show("已保存。但各时期都没有叫作 " + name + " 的" + list.kind + "，请核对名字。");
    });
}

void EditNames(const NameList& list) {
    Names names = ModLists::LoadNames(list.path);
    // Added as the last row, it serves for adding: choosing it passes NoName on as the former
    // name.
    names.push_back(ModLists::NoName);
    ScrollViewPanel::Show(list.title, names, [list](std::string former) {
        // Trimmed here, so that spaces alone count as an empty name and a stray space doesn't keep
        // a name from matching its record.
        const auto store = [=](std::string name) { StoreName(list, former, std::string(Trim(name))); };
        TextInputPanel::Show(list.inputTitle, former, store, true);
    });
}

void EditGold() {
    const auto store = [](std::string typed) {
        ModLists::StageGold(typed);
        SavePack();
    };
    TextInputPanel::Show("输入初始金币数量", "0", store, false, Field::Type::Integer);
}

// Those of its pack, and its script tables.
Names OwnResources() {
    Names all;
    if (const auto pack = Dm02ToModHandler::OpenPack())
        for (const auto& [folder, keys] : KeysByFolder(*pack)) all.insert(all.end(), keys.begin(), keys.end());
    std::ranges::copy(ModEditorHelper::ScriptTablesIn(Folders::Mod()), std::back_inserter(all));
    return all;
}

// A script table is a file of its own in the MOD's folder and no pack entry. So it is gone at
// once, no SavePack is needed, and ReloadTables brings the game's tables in line. The try around
// the whole body turns a failed deletion or reload into a message.
void DeleteScriptTable(const std::string& file) try {
    Utility::DeleteFile(Files::InAnyCase(Folders::Mod() + file));
    ModEditorHelper::ReloadTables();
} catch (const std::exception& failure) {
    ModEditorHelper::TellFailure("删除失败", failure);
}

void DeleteResource() {
    const Names all = OwnResources();
    if (all.empty()) return MessageBox::Show("这个模组还没有自己的资源，用的都是游戏自带的。");
    const auto choose = [](const std::string& key) {
        const bool isScriptTable = key.starts_with("Scripts/");
        // Runs after the player has agreed. A pack entry is removed from the open pack first and
        // reaches the disk with SavePack.
        const auto remove = [key, isScriptTable] {
            if (isScriptTable) return DeleteScriptTable(key);
            Dm02ToModHandler::DeleteAssets(key);
            SavePack();
        };
        const std::string title = TitleOfEntry(key);
        // Decides which warning is shown. A script table counts as the game's own if it has a
        // title, a pack entry if the built-in resources have the same key.
        const bool isBuiltIn = isScriptTable ? !title.empty() : Resources::BuiltIn()->Has(key);
        MessageBox::Warn(
            "确定要删除资源吗, " + key + (title.empty() ? "" : "\n" + title) +
                (isBuiltIn ? "\n模组将改用游戏自带的那一份。" : "\n游戏没有同样的一份，删了只有备份能取回。"),
            remove, {"删除", ""});
    };
    ScrollViewPanel::Show("请选择删除的资源", all, choose, {}, TitleOfEntry);
}

void EditAnchor() {
    // Two pickers in a row: the folder chosen in the first decides the pictures offered in the
    // second, whose list is read at that moment.
    ScrollViewPanel::Show("请选择资源目录", ModEditorHelper::GetPictureFolders(), [](std::string folder) {
        ScrollViewPanel::Show("请选择图片资源", ModEditorHelper::GetPictureList(folder),
                              [](std::string key) { PictureAnchorPanel::Show(key); });
    });
}

Job ExportTables() {
    // Held by the job while the worker reads, so the pack stays alive even if another takes its
    // place as the open one meanwhile.
    const auto own = Dm02ToModHandler::OpenPack();
    const auto builtIn = Pack::BuiltIn();
    if (!own || !builtIn) co_return;
    const std::string folder = Folders::Mod() + "配置表";
    // Lies inside the export folder and carries the time in its name, so that one export doesn't
    // mix its leftovers with another's.
    const std::string former = folder + "/" + Backups::NameNow("导出前");
    const auto write = [&](const ReportProgress& report) { ExportConfig(*own, *builtIn, folder, former, report); };
    bool done = false;
    co_await ModEditorHelper::Attempt("正在导出...", write, "导出失败", done);
    if (!done) co_return;
    // The subfolder exists only if something was moved there, so its presence decides whether the
    // message speaks of it.
    const std::string kept = Files::IsFolder(former) ? "\n原有的文件中，与这次不同的移到了:\n" + former : "";
    MessageBox::Show("导出成功! 输出路径:\n" + folder + kept);
}

} // namespace

// Also the way back from editors that had hidden this view; then the instance exists, and nothing
// but the showing is done.
void ModEditorPanel::Show() {
    // Asked before View::Show, which creates the instance.
    const bool isNew = !Instance();
    // Comes before the view is made, so that Created and Step already find the faults, save time
    // and era of this MOD.
    if (isNew) ModEditorHelper::BeginEditing();
    MainBG::Show();
    const Ref<ModEditorPanel> panel = View::Show();
    if (!panel || !isNew) return;
    // Tied to the panel, which also runs the backup job. It is called at once for an ordinary MOD,
    // but for the built-in one only after the player has insisted on editing it.
    const Callback begin{&*panel,
                         [panel] { StartJob(panel, ModEditorHelper::AutoBackup(Dm02ToModHandler::Version())); }};
    if (Folders::ModName() != BuiltInMod::Name()) {
        begin();
        return;
    }
    // The order matters: ModCreatePanel makes a new MOD while none is open, so this one is closed
    // first.
    const auto makeAnother = [] {
        Close();
        ModCreatePanel::Show(true);
    };
    MessageBox::ShowChoice(
        "模组 " + Folders::ModName() +
            " 就是游戏本身：改了它，平常的游戏也会跟着变，游戏更新时又会换掉。\n想做自己的东西，请另建一个模组。",
        makeAnother, begin, {"新建模组", "仍要编辑"}, Close);
}

void ModEditorPanel::Created() {
    Untrusted::KeepOut(Owner());
    // Guards against quitting the program with changes that exist only in memory, as Leave does
    // for the panel's own ways out.
    QuitGuard::Instance().Watch(this, "模组的修改", ModEditorHelper::HasUnsaved);
    m_title->SetText("编辑模组 " + Folders::ModName());
    // Noted together with the first ShowGold, so that Step doesn't read the gold again until
    // another pack is open.
    m_shownPack = Dm02ToModHandler::OpenPack();
    ShowGold();
    BindTables();
    ExplainButtons();
    BindClose(m_buttonClose, [] { Leave(Close); });
    BindClick(m_buttonPlay, [] { Leave(Play); });
    BindClick(m_buttonEra, [] { ModEditorHelper::ChooseEditedEra(); });
    BindClick(m_buttonTimes, [] { ModTimesPanel::Show(); });
    BindClick(m_buttonKing, [] { ModKingInfoPanel::Show(); });
    BindClick(m_buttonCity, [] { ModEditorHelper::OpenEra(EditCities); });
    BindClick(m_buttonGeneral, [] { ModEditorHelper::OpenEra(EditGenerals); });
    // Prefetch starts before the era is asked for, so the time the player takes to choose is
    // already put to use.
    BindClick(m_buttonHistoryEvents, [] {
        HistoricalEventsUIControl::Prefetch();
        ModEditorHelper::OpenEra(EditEvents);
    });
    BindClick(m_buttonWorldMap, [] { ModWorldMapPanel::Show(); });
    BindClick(m_buttonMessage, EditMessages);
    BindClick(m_buttonHideCity, [] { EditNames(HiddenCities); });
    BindClick(m_buttonGod, [] { EditNames(Gods); });
    BindClick(m_buttonMoney, EditGold);
    BindClick(m_buttonAnchor, EditAnchor);
    BindClick(m_buttonAddResources, [] { ModCreatePanel::Show(false); });
    BindClick(m_buttonDeleteResources, DeleteResource);
    BindClick(m_buttonExportConfig, [this] { StartJob(this, ExportTables()); });
    BindClick(m_buttonBackup, [] { ModBackup::Show(); });
    // Reads the faults at the click, not when the button is wired, so the message has the latest
    // ones.
    BindClick(m_buttonFaults, [] {
        MessageBox::Show("下列内容游戏无法使用。在各自的表里，它们排在最前：\n" +
                         ModEditorHelper::TextOf(ModEditorHelper::KnownFaults()));
    });
    BindClick(m_buttonGuide, [] { GuidePanel::Show(GuidePanel::MakingAMod); });
}

void ModEditorPanel::Step() {
    // Texts are set from the current state on each call, so a save, a reload or a new era shows up
    // without any editor reporting it.
    m_textState->SetText(ModEditorHelper::SaveState());
    Utility::SetText(m_buttonEra, EditedEra::Instance().isChosen ? EditedEra::Title() : "选择时期");
    const size_t faults = ModEditorHelper::KnownFaults().size();
    m_buttonFaults->SetActive(faults > 0);
    if (faults > 0) Utility::SetText(m_buttonFaults, fmt::format("{} 处待改正", faults));
    // A weak pointer, so remembering the pack doesn't keep a replaced one in memory. The gold is
    // looked up again just when another pack has been put in place, not on each call.
    if (m_shownPack.lock() == Dm02ToModHandler::OpenPack()) return;
    m_shownPack = Dm02ToModHandler::OpenPack();
    ShowGold();
}

void ModEditorPanel::BindTables() {
    // The callback copies the pointer to the table's name, a literal, and so doesn't depend on the
    // loop variable.
    for (const auto& row : TableButtons)
        BindClick(this->*row.first, [table = row.second] { ModConfigEditPanel::Show(EditedTable::Named(table)); });
}

// Goes through all siblings of one button, so a new button under the same parent needs only a
// child "Hint" to be explained. Children without one are skipped, and the text is read once, here,
// and kept by the callback.
void ModEditorPanel::ExplainButtons() {
    for (Object* button : m_buttonItem->Parent()->Children()) {
        Object* hint = button->Child("Hint");
        if (!hint) continue;
        button->Get<Control>()->OnHover = {this, [this, text = Text::Of(*hint)->GetText()](bool isPointedAt) {
                                               m_textHint->SetText(isPointedAt ? text : "");
                                           }};
    }
}

void ModEditorPanel::ShowGold() {
    // A negative answer leaves the field blank, while 0 is shown as a real amount.
    const int gold = UserInfoControl::GoldOfMod(-1);
    m_textMoney->SetText(gold < 0 ? "" : std::to_string(gold));
}
