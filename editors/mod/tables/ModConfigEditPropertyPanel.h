#pragma once
#include "editors/mod/rules/TableMap.h"
#include "editors/mod/tables/RowPicture.h"
#include "ui/toolkit/View.h"

class Field;
class RecordForm;
class Text;
struct EditKind;

// Play scripts find the row of the field STR as "Row_STR".
class PropertyRow : public Component {
public:
    Ref<Text> m_name, m_value, m_description;
    Ref<Field> m_input;
    Ref<RowPicture> m_picture;
    Ref<Object> m_edit, m_buttonEdit, m_chevron, m_quill, m_buttonClear, m_buttonDescript, m_help, m_buttonWrite,
        m_buttonFold, m_content; // a row is either the fold or a field
};
ELEMENTS(PropertyRow, m_name, m_value, m_description, m_input, m_picture, m_edit, m_buttonEdit, m_chevron, m_quill,
         m_buttonClear, m_buttonDescript, m_help, m_buttonWrite, m_buttonFold, m_content)

// The form for one record of any table. ConfigPropertyDescription says which fields it shows, and how each is edited.
class ModConfigEditPropertyPanel : public View<ModConfigEditPropertyPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ModConfigEditPropertyPanel";

    // Edits a copy of `record`. OK puts that into `table`, in the place of the record's old key, and then calls with
    // the new key; Cancel does neither.
    // Renaming a king, city or general is an OK that also stores `table` with all that names its records. The pack is
    // saved after the call, with whatever that has staged. If the caller `hasUnsaved` work, which would go along, the
    // player is asked first. The title of a new record names the `model` that it copies.
    static void Show(const std::string& configName, const std::string& keyName, TableRecord record, TableMapPtr table,
                     Handler<std::string> onOK, bool hasUnsaved = false, const std::string& model = {});

    bool IsChanged() const { return m_isChange; }

    Ref<Text> m_title;
    Ref<Object> m_buttonOK, m_buttonCancel, m_itemRoot, m_itemExample;

private:
    void Created() override;
    void ShowRows();
    void BeginWithName();
    void ShowFold(PropertyRow& row);
    void OnShowItem(Ref<Object> object, int index);
    void ExplainField(PropertyRow& row, const std::string& field);
    void ShowValue(PropertyRow& row, const std::string& field);
    void OnButtonEdit(const std::string& field);
    void TypeName(const std::string& field, const std::string& typed);
    void TypeNumber(const std::string& field, const std::string& typed);
    void Choose(const EditKind& kind, const std::string& field);
    void Write(const std::string& field);
    void AddName(const std::string& field);
    void ChoosePlaces(const std::string& field);
    void ChooseSuggestion(const std::string& field);
    void EditSkills(const std::string& field);
    void Take(const std::string& field, const std::string& value);
    void OfferCompany(const std::string& field);
    void Set(const std::string& field, const std::string& value);
    void Rename(const std::string& name, const std::string& tableName, const std::string& whenTaken);
    void RefuseName(const std::string& name, const std::string& objection);
    void OnButtonOK();
    void OnBack();
    void Finish(const std::string& key);

    std::shared_ptr<RecordForm> m_form;
    Handler<std::string> m_onOKCallback;
    bool m_isChange = false, m_hasUnsaved = false, m_isUnfolded = false;
};
ELEMENTS(ModConfigEditPropertyPanel, m_title, m_buttonOK, m_buttonCancel, m_itemRoot, m_itemExample)
