#pragma once
#include "editors/mod/rules/RecordForm.h"
#include "editors/mod/rules/References.h"
#include "editors/mod/tables/RowPicture.h"
#include "ui/toolkit/DoubleTap.h"
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/View.h"

class Field;
class Text;

// Play scripts find the row of the record 白起 as "Row_白起".
class RecordRow : public ListRow {
public:
    Ref<Text> m_title, m_details;
    Ref<RowPicture> m_picture;
    Ref<Object> m_delete, m_buttonDelete, m_buttonCopy, m_add, m_buttonNew;
};
ELEMENTS(RecordRow, m_title, m_details, m_picture, m_delete, m_buttonDelete, m_buttonCopy, m_add, m_buttonNew)

// The records of one table. Nothing is written before OK, unless a king, city or general is renamed.
class ModConfigEditPanel : public View<ModConfigEditPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ModConfigEditPanel";

    static void Show(const EditedTable& table);

    Ref<Text> m_title, m_status;
    Ref<Field> m_inputSearch;
    Ref<Object> m_buttonOK, m_buttonCancel, m_buttonSearch, m_buttonAdd, m_buttonUndo, m_buttonRestore, m_itemRoot,
        m_itemExample;

private:
    struct Deletion {
        std::string key;
        TableRecord record;
        Names order; // of all rows
        Renames renames;
    };

    void Created() override;
    void Open(const EditedTable& table);
    int FindRows();
    void ShowFound();
    void ShowStatus();
    void ShowRow(RecordRow& row, int index);
    void Edit(const TableRecord& record, const std::string& key, const std::string& model = {});
    void OnButtonAdd();
    void AddLike(const std::string& model);
    void OfferOwnLife(const std::string& key, const TableRecord& model);
    void OnPropertyEditOK(const std::string& oldKey, const std::string& key);
    void OnButtonDelete(const std::string& key);
    void OnButtonUndo();
    void ForgetDeletion(const std::string& key);
    void OnButtonRestore();
    void Restore(const TableMap& former, const std::string& key);
    void OnButtonOK();
    void OnBack();

    EditedTable m_table;
    FieldDescriptions m_descriptions;
    TableMapPtr m_data = std::make_shared<TableMap>();
    std::optional<TableMap> m_opened;  // as it was stored then
    Renames m_renames;                 // that the other tables have yet to follow
    std::vector<Deletion> m_deletions; // that can be undone: those since a key was last changed
    bool m_isLoaded = false, m_isChange = false;
    TextMap m_faults; // by key: what the game cannot use of that row
    Names m_found;    // the keys that the search has left
    RowList<RecordRow> m_list;
    DoubleTap m_listTap; // that opened the list, or took a row out of it
};
ELEMENTS(ModConfigEditPanel, m_title, m_status, m_inputSearch, m_buttonOK, m_buttonCancel, m_buttonSearch, m_buttonAdd,
         m_buttonUndo, m_buttonRestore, m_itemRoot, m_itemExample)
