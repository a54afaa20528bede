/*
 * Lists the records of one table, lets the player search, change, add, delete and restore them,
 * and stores the table on OK. Rows come from `m_found`, the keys that the search has left, while
 * the data lie in `m_data`, which the record form shares. After a change the code settles
 * `m_isChange` and then passes the result of `FindRows` to the list, which also renews the status
 * line. Renames and deletions are noted in `m_renames` beside the data, so that the store can make
 * other tables follow. `Open` has to run before the buttons are of use, as it loads the table and
 * its descriptions.
 */
#include "editors/mod/tables/ModConfigEditPanel.h"

#include "config/Labels.h"
#include "core/pack/Dm02ToModHandler.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/tables/FlagSigns.h"
#include "editors/mod/tables/Legend.h"
#include "editors/mod/tables/ModConfigEditPropertyPanel.h"
#include "editors/mod/tables/PriceOffer.h"
#include "engine/Untrusted.h"
#include "engine/view/Box.h"
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/QuitGuard.h"
#include "ui/toolkit/ScrollViewPanel.h"

#include <fmt/format.h>

COMPONENT(RecordRow)
COMPONENT(ModConfigEditPanel)

namespace {

constexpr int RowStep = 40;

// The era is named for a table that belongs to one, and also for a table with a field whose Param1
// holds "{0}", as the people offered there come from the era. Without an edited era the plain
// title stands.
std::string HeadingOf(const EditedTable& table) {
    const std::string era = EditedEra::Title();
    const FieldDescriptions descriptions = DescriptionsOf(table.name);
    const bool offersPeople = std::ranges::any_of(
        descriptions, [](const auto& field) { return field.second.Param1.find("{0}") != std::string::npos; });
    if (era.empty() || (!table.IsOfEra() && !offersPeople)) return table.title;
    return table.title + (table.IsOfEra() ? " · " : " · 人物取自") + era;
}

// What follows the row's name in 武将「白起」的武器「柳叶剑」不是已有的物品.
TextMap FaultsOfRows(const EditedTable& table) {
    // A fault is matched by its beginning, so the table's title and the brackets must be written
    // just as in the fault texts. In the example above the key is 白起, and 武器「柳叶剑」不是已有的物品 is left
    // once the leading 的 is cut.
    const std::string start = table.title + "「", end = "」";
    TextMap faults;
    for (const auto& [era, text] : ModEditorHelper::KnownFaults()) {
        const size_t nameEnd = text.find(end, start.size());
        // A fault with era 0 counts whichever era is edited, one with another number just in its
        // own era. A text shorter than `start` gives `npos` and is passed over too.
        if (!text.starts_with(start) || nameEnd == text.npos || (era && era != EditedEra::Instance().TimesIndex))
            continue;
        std::string what = text.substr(nameEnd + end.size());
        if (what.starts_with("的")) what = what.substr(std::string_view("的").size());
        std::string& told = faults[text.substr(start.size(), nameEnd - start.size())];
        // Several faults of one row end up in one text, parted by ；.
        told += (told.empty() ? "" : "；") + what;
    }
    return faults;
}

} // namespace

void ModConfigEditPanel::Show(const EditedTable& table) {
    DestroyView();
    if (const Ref<ModConfigEditPanel> panel = View::Show()) panel->Open(table);
}

void ModConfigEditPanel::Created() {
    Untrusted::KeepOut(Owner());
    // The form has a flag of its own for what is not yet committed to the table, so a quit has to
    // ask both.
    QuitGuard::Instance().Watch(this, "表的修改", [this] {
        const Ref<ModConfigEditPropertyPanel> form = ModConfigEditPropertyPanel::Instance();
        return m_isChange || (form && form->IsChanged());
    });
    BindClick(m_buttonOK, &ModConfigEditPanel::OnButtonOK);
    BindClose(m_buttonCancel, &ModConfigEditPanel::OnBack);
    BindClick(m_buttonAdd, &ModConfigEditPanel::OnButtonAdd);
    BindClick(m_buttonUndo, &ModConfigEditPanel::OnButtonUndo);
    BindClick(m_buttonRestore, &ModConfigEditPanel::OnButtonRestore);
    BindClick(m_buttonSearch, &ModConfigEditPanel::ShowFound);
    m_inputSearch->OnChanged = {this, &ModConfigEditPanel::ShowFound};
    // With several rows left it would be unclear which one is meant, so nothing opens then.
    m_inputSearch->OnSubmit = {this, [this] {
                                   if (m_found.size() == 1) m_list.Select(0);
                               }};
    // The row that adds has the index `m_found.size()` and no key, so it must not be looked up
    // here. Its own button does the work.
    m_list.OnSelected = {this, [this](int index) {
                             if (index < std::ssize(m_found)) Edit((*m_data)[m_found[index]], m_found[index]);
                         }};
}

// The faults have to be known before `ShowFound`, as `FindRows` sorts by them and `ShowRow` prints
// them.
void ModConfigEditPanel::Open(const EditedTable& table) {
    m_table = table;
    m_descriptions = DescriptionsOf(table.name);
    m_opened = table.Load();
    m_isLoaded = m_opened.has_value();
    // The rows are copied, so `m_opened` stays as it was read and `OnButtonOK` can compare it with
    // the file later. If loading failed, `m_data` stays empty and `m_isLoaded` keeps records from
    // being added.
    if (m_opened) *m_data = *m_opened;
    m_title->SetText(HeadingOf(table));
    m_faults = FaultsOfRows(table);
    // It can still be tapped, and then says why not.
    Ref(m_buttonAdd->Get<Box>())->Alpha = table.rights == EditedTable::EditOnly ? 0.45f : 1;
    ShowFound();
    m_listTap.NoteFirst();
}

// Answers how many rows there are, with the one that adds.
int ModConfigEditPanel::FindRows() {
    // Titles are searched first. The details count only if no title matches, so a search for a
    // name is not swamped by rows that merely mention it.
    const std::string& wanted = m_inputSearch->GetText();
    m_found.clear();
    for (const auto& [key, record] : *m_data)
        if (wanted.empty() || TitleOf(m_descriptions, key, record).find(wanted) != std::string::npos)
            m_found.push_back(key);
    if (m_found.empty()) // no name, but perhaps a city or a weapon in the rows
        for (const auto& [key, record] : *m_data)
            if (OutlineOf(m_descriptions, key, record).details.find(wanted) != std::string::npos)
                m_found.push_back(key);
    // Rows with faults come first, and within both groups the table's order stays. With A, B, C, D
    // and a fault in C the list shows C, A, B, D, so an index in `m_found` is no position in the
    // table.
    std::ranges::stable_partition(m_found, [this](const std::string& key) { return m_faults.Contains(key); });
    ShowStatus();
    // The condition counts as 0 or 1. With 12 rows found in a table that can grow this gives 13,
    // and index 12 is the row that adds.
    return int(m_found.size()) + (m_isLoaded && m_table.rights != EditedTable::EditOnly);
}

// `FindRows` is an argument here, so `m_found` is renewed before the list begins to show rows.
void ModConfigEditPanel::ShowFound() {
    m_list.Show(m_itemRoot, m_itemExample, RowStep, FindRows(),
                [this](RecordRow& row, int index) { ShowRow(row, index); });
}

void ModConfigEditPanel::ShowStatus() {
    // `OnButtonUndo` relies on this: it takes the last deletion without asking whether there is
    // one.
    m_buttonUndo->SetActive(!m_deletions.empty());
    if (!m_deletions.empty()) {
        const Deletion& last = m_deletions.back();
        Utility::SetText(m_buttonUndo, "找回「" + TitleOf(m_descriptions, last.key, last.record) + "」");
    }
    if (!m_isLoaded) return m_status->SetText("此表缺失或已损坏，请还原备份或重新导入。");
    std::string status = fmt::format("共 {} 项", m_data->size());
    if (m_table.rights == EditedTable::EditOnly) status += "，只能修改，不能新增";
    if (m_table.rights == EditedTable::CanAdd) status += "，新增的在「恢复原有」里删";
    if (m_found.size() != m_data->size()) status += fmt::format("，找到 {} 项", m_found.size());
    if (!m_faults.empty()) status += fmt::format("，{} 项待改正", m_faults.size());
    m_status->SetText(m_isChange ? status + "，<color=#AD3628>尚未保存</color>" : status);
}

// One past the last found key stands the row that adds. Its key is `NoValue`, which must not reach
// `m_data`; the condition below sees to that.
void ModConfigEditPanel::ShowRow(RecordRow& row, int index) {
    const bool isNew = index == std::ssize(m_found);
    const std::string key = isNew ? NoValue : m_found[index];
    Outline outline = isNew ? Outline{key, "点此新增一项"} : OutlineOf(m_descriptions, key, (*m_data)[key]);
    if (const std::string* fault = m_faults.Find(key)) outline.details = "<color=#AD3628>" + *fault + "</color>";
    row.Owner().Name = "Row_" + key;
    row.m_title->SetText(outline.title);
    row.m_details->Style.printed = false; // its blanks part columns, even beside a description with full stops
    row.m_details->SetText(outline.details);
    row.m_picture->Show(outline.picture);
    row.m_add->SetActive(isNew);
    row.m_delete->SetActive(!isNew && m_table.rights == EditedTable::CanAddAndDelete);
    row.m_buttonCopy->SetActive(!isNew && m_table.rights != EditedTable::EditOnly);
    // The handlers hold the key and not the index, since a search, a deletion or a sorted fault
    // shifts the indexes.
    BindClick(row.m_buttonCopy, [this, key] { AddLike(key); });
    BindClick(row.m_buttonNew, &ModConfigEditPanel::OnButtonAdd);
    BindClick(row.m_buttonDelete, [this, key] { OnButtonDelete(key); });
}

// `key` is empty for a new record, which is a copy of the `model`.
void ModConfigEditPanel::Edit(const TableRecord& record, const std::string& key, const std::string& model) {
    // The second half of a double tap that opened the list or deleted a row would otherwise open
    // whatever row lies under it now.
    if (m_listTap.IsSecond()) return;
    // A table that names no key field uses the first field of the record for it.
    const std::string keyName = m_table.key.empty() && !record.empty() ? record.begin()->first : m_table.key;
    // For a new record this empties the key in the copy, so the form does not start with the name
    // of its model.
    TableRecord opened = record;
    if (!record.empty()) opened.Set(keyName, key);
    // `record` may refer to a row of `m_data`, which can change while the form is open, so the
    // answer keeps a copy. `OnPropertyEditOK` goes first; `OfferOwnLife` then reads the new row
    // from the table.
    const auto take = [this, key, record](const std::string& newKey) {
        OnPropertyEditOK(key, newKey);
        if (key.empty()) OfferOwnLife(newKey, record);
    };
    ModConfigEditPropertyPanel::Show(m_table.name, keyName, std::move(opened), m_data, {this, take}, m_isChange, model);
}

// The first row serves as a whole.
void ModConfigEditPanel::OnButtonAdd() {
    if (m_table.rights == EditedTable::EditOnly) return MessageBox::Show("该配置不能新增项!");
    // `FindRows` leaves out the adding row if loading failed, but the button above the list is
    // still there.
    if (!m_isLoaded) return;
    if (m_data->empty()) return Edit({}, "");
    const auto& [key, record] = *m_data->begin();
    // The key goes along as the model, so that the form's title can say what was copied.
    Edit(record, "", key);
}

void ModConfigEditPanel::AddLike(const std::string& model) {
    // Unlike in `OnButtonAdd`, the model goes through `WithoutPersonal` first. What remains of it
    // is also what `OfferOwnLife` compares the new record with.
    Edit(WithoutPersonal((*m_data)[model], m_descriptions), "", model);
}

// He would be somebody else's son, and appear where that one does.
void ModConfigEditPanel::OfferOwnLife(const std::string& key, const TableRecord& model) {
    const Names fields = LifeCopiedFrom(model, (*m_data)[key], m_descriptions);
    if (fields.empty()) return;
    Names labels;
    for (const std::string& field : fields) labels.push_back(m_descriptions[field].Name);
    // This runs when the question is answered, so it looks the row up again by its key.
    // `m_isChange` is already true, as `OnPropertyEditOK` sets it for a new record.
    const auto clear = [this, key, fields] {
        for (const std::string& field : fields) (*m_data)[key].Set(field, "");
        m_list.SetCount(FindRows());
    };
    MessageBox::Show("「" + key + "」的" + Join(labels, "、") + "还是照抄来的。\n清空吗？", {this, clear}, {},
                     {"清空", "保留"});
}

void ModConfigEditPanel::OnPropertyEditOK(const std::string& oldKey, const std::string& key) {
    // An empty `oldKey` means a new record, an equal one a changed record, and a different one a
    // renamed record.
    const bool isRenamed = !oldKey.empty() && key != oldKey;
    // A renamed king, city or general was stored by the form, so the table reads back equal and
    // nothing is pending. Another renamed key differs from the file and is noted for the other
    // tables. A table that cannot be read counts as different.
    m_isChange = !isRenamed || m_table.Load() != *m_data; // else the form has stored it all
    if (!m_isChange)
        m_renames.Clear();
    else if (isRenamed)
        NoteRename(m_renames, oldKey, key);

    m_faults.Remove(oldKey);                               // known again after the save
    if (key != oldKey) m_inputSearch->SetTextSilently(""); // which might hide it
    // A deletion keeps the order and the renames from before it. Undoing it now would set
    // `m_renames` back and lose this rename, so the list of deletions is dropped.
    if (isRenamed)
        m_deletions.clear();
    else
        ForgetDeletion(key);
    m_list.SetCount(FindRows());
    // The row's place is looked up after `FindRows`, as rows with faults may have moved it away
    // from its place in the table.
    if (oldKey.empty())
        Utility::ScrollToBottom(m_itemRoot);
    else if (isRenamed)
        Utility::SetScrollToItem(m_itemRoot, int(std::ranges::find(m_found, key) - m_found.begin()), RowStep);
}

void ModConfigEditPanel::OnButtonDelete(const std::string& key) {
    if (m_listTap.IsSecond()) return;
    // `OnButtonAdd` and the form start from an existing row, so the last one stays.
    if (m_data->size() == 1) return MessageBox::Show("不能全部删除数据!");
    // Everything is noted before the row goes: its place is known only from the full order of
    // keys, and `NoteDelete` is about to change the renames.
    m_deletions.push_back({key, (*m_data)[key], m_data->Keys(), m_renames});
    m_data->Remove(key);
    NoteDelete(m_renames, key);
    m_isChange = true;
    m_list.SetCount(FindRows());
    // The next row moves up under the pointer, so a second tap right after this must not delete it
    // as well.
    m_listTap.NoteFirst();
}

void ModConfigEditPanel::OnButtonUndo() {
    Deletion last = std::move(m_deletions.back());
    m_deletions.pop_back();
    m_data->Add(last.key, std::move(last.record));
    // The returned row has lost its place, so the table is built anew in the noted order. If B was
    // deleted from A, B, C and D was added since, the result is A, B, C, D.
    TableMap rows;
    for (const std::string& key : last.order)
        if (TableRecord* row = m_data->Find(key)) rows.Add(key, std::move(*row));
    // Rows taken over above are already in `rows`, so what was moved out of them is not used
    // again.
    for (auto& [key, row] : *m_data) // what has come since
        if (!rows.Contains(key)) rows.Add(key, std::move(row));
    *m_data = std::move(rows);
    m_renames = std::move(last.renames);
    // Undoing the one change there was makes the table equal to the stored one, and then there is
    // nothing to save.
    m_isChange = m_table.Load() != *m_data;
    m_list.SetCount(FindRows());
}

// A record of that key is there again.
void ModConfigEditPanel::ForgetDeletion(const std::string& key) {
    std::erase_if(m_deletions, [&](const Deletion& deletion) { return deletion.key == key; });
}

// Also what was deleted or changed long ago. And in a table whose rows have no button to delete them, as the game's own
// must stay, those that the player has added.
void ModConfigEditPanel::OnButtonRestore() {
    const TableMap former = m_table.FormerRowsFor(*m_data);
    const ChangedRows rows = CompareRows(*m_data, former);
    // `missing` names the rows that the second table has and the first lacks, so comparing the
    // other way round gives what was added.
    const Names added = m_table.rights == EditedTable::CanAdd ? CompareRows(former, *m_data).missing : Names();
    if (rows.missing.empty() && rows.changed.empty() && added.empty())
        return MessageBox::Show("没有可恢复的：游戏原有的各项都在，也没有改动。");
    TextMap keys, notes; // by title
    const auto offer = [&](const Names& offered, const TableMap& from, const char* note) {
        for (const std::string& key : offered) {
            // The pointer is not tested, so each list of keys must come with the table that has
            // them: added rows with `m_data`, the others with `former`.
            const std::string title = TitleOf(m_descriptions, key, *from.Find(key));
            keys.Add(title, key);
            notes.Add(title, note);
        }
    };
    offer(added, *m_data, "自己新增的，点此删去");
    offer(rows.missing, former, "已删除");
    offer(rows.changed, former, "已改动");
    // The answer comes after this method has ended, hence the copies. An added row is taken out by
    // `OnButtonDelete`, so that it can be undone like any other.
    const auto restore = [=, this](const std::string& title) {
        const std::string key = keys.ValueOr(title);
        Holds(added, key) ? OnButtonDelete(key) : Restore(former, key);
    };
    ScrollViewPanel::Show(added.empty() ? "找回删掉的，或改回游戏原有的" : "找回、改回，或删去自己新增的", keys.Keys(),
                          {this, restore}, {}, [notes](const std::string& title) { return notes.ValueOr(title); });
    ScrollViewPanel::TypeToSearch();
}

void ModConfigEditPanel::Restore(const TableMap& former, const std::string& key) {
    BringBack(*m_data, former, key);
    m_faults.Remove(key);
    m_isChange = m_table.Load() != *m_data;
    // The row is back, and undoing its deletion later would put the deleted version over it.
    ForgetDeletion(key);
    m_inputSearch->SetTextSilently("");
    m_list.SetCount(FindRows());
    Utility::SetScrollToItem(m_itemRoot, int(std::ranges::find(m_found, key) - m_found.begin()), RowStep);
}

void ModConfigEditPanel::OnButtonOK() {
    // While it fades it swallows the second half of a double tap, which would land on the main panel.
    const Callback close{this, [this] { CloseAfter(Closing::SlideOutSeconds); }};
    if (!m_isChange) return CloseAfter(Closing::SlideOutSeconds);
    // The stored rows are read again here, since a rename may have stored the table after it was
    // opened.
    const TableMap former = m_table.Load().value_or(TableMap());
    const auto store = [this, former] {
        if (m_table.name == "Things_Flags") PaintSigns(former, *m_data);
        return StoreWithReferences(m_table, *m_data, m_renames);
    };
    // What is new can be told only against the rows stored before this save, so both are worked
    // out before `store` runs. They are told in `follow`.
    const Names unpriced = m_table.name == "Item" ? NewWithoutPrice(former, *m_data, m_renames) : Names();
    const std::string word = m_table.name == "General" ? WordOnNewGenerals(former, *m_data, m_renames) : "";
    const auto follow = [unpriced, word] {
        OfferPrices(unpriced);
        if (!word.empty()) MessageBox::Show("已保存。\n" + word);
    };
    // Keeps a copy of the edited rows, so the list can get them back whatever `m_data` holds by
    // then.
    const auto takeBack = [this, edited = *m_data] {
        *m_data = edited;
        m_list.SetCount(FindRows());
    };
    try {
        // A table outside Lua is handed over with its callbacks, and the rest of this method is
        // for Lua tables, which are stored on the spot.
        if (!m_table.isLua) return ModEditorHelper::StageAndSave(store, close, {this, takeBack}, follow);
        // The file must still be what `Open` read, else this store would overwrite somebody else's
        // changes. The exception ends in the handler below, so the panel stays open.
        if (m_table.Load() != m_opened) throw std::runtime_error(Dm02ToModHandler::ChangedElsewhere);
        store();
    } catch (const std::exception& failure) { // the list stays, with all its changes
        return ModEditorHelper::TellFailure("保存失败, 请重新保存!", failure);
    }
    close();
    ModEditorHelper::ReloadTables();
}

void ModConfigEditPanel::OnBack() {
    // Without changes there is nothing to ask. Otherwise the first answer goes through the same
    // save as the OK button.
    if (!m_isChange) return CloseAfter(Closing::SlideOutSeconds);
    MessageBox::ShowChoice("修改尚未保存。", {this, &ModConfigEditPanel::OnButtonOK}, {this, [] { DestroyView(); }},
                           {"保存", "不保存"});
}
