#pragma once
#include "events/editor/rules/EntryForms.h"
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/View.h"

class Field;
class Text;
class Toggle;

// A small dialog over an entry's panel that changes one cell in place. The cell must live until the dialog is hidden.
class ValueEditor : public ViewPart<ValueEditor> {
public:
    // `onDone` is to hide it.
    void Open(const std::string& title, Callback onDone);

    Ref<Text> m_textTitle;
    Ref<Field> m_inputValue; // gets the keys at once

protected:
    Callback m_onDone;
};

// Picks a name, or "无".
class HECommonNameEditor : public ValueEditor {
public:
    void SetName(HistoricalEventsDefine::NameData& cell, const HistoricalEventsDefine::Choices& choices,
                 const HistoricalEventsDefine::ConditionData& entry);

    Ref<Object> m_listRoot, m_itemExample;

private:
    void Created() override;
    void Search(std::string_view wanted);
    void OnShowOneName(ListRow& row, int index);
    void OnButtonName(int index);

    HistoricalEventsDefine::NameData* m_data = nullptr;
    const HistoricalEventsDefine::Choices* m_choices = nullptr;
    Names m_orgList, m_found; // all, and those that the search has left behind the empty name
    RowList<ListRow> m_list;
};
ELEMENTS(HECommonNameEditor, m_textTitle, m_inputValue, m_listRoot, m_itemExample)

class HECommonNumEditor : public ValueEditor {
public:
    void SetNum(HistoricalEventsDefine::NumData& cell);

    std::vector<Ref<Toggle>> m_toggles; // by DataNumType
    Ref<Object> m_buttonOK, m_noNumber;

private:
    void Created() override;
    void OnInputValueChange(const std::string& text);
    void OnButtonOK();

    HistoricalEventsDefine::NumData* m_data = nullptr;
};
ELEMENTS(HECommonNumEditor, m_textTitle, m_inputValue, m_toggles, m_buttonOK, m_noNumber)

class HECommonBoolEditor : public ValueEditor {
public:
    void SetBool(HistoricalEventsDefine::BoolData& cell);

    std::vector<Ref<Toggle>> m_toggles; // by DataBoolType
    Ref<Object> m_buttonOK;

private:
    void Created() override;

    HistoricalEventsDefine::BoolData* m_data = nullptr;
};
ELEMENTS(HECommonBoolEditor, m_textTitle, m_toggles, m_buttonOK)

// A free text. What is typed counts once OK has confirmed a text.
class HECommonTextEditor : public ValueEditor {
public:
    void SetText(HistoricalEventsDefine::NameData& cell, bool isLabel);
    bool IsOpenWithUnconfirmed() const;

    Ref<Object> m_buttonOK;

private:
    void Created() override;
    void OnButtonOK();

    HistoricalEventsDefine::NameData* m_data = nullptr;
};
ELEMENTS(HECommonTextEditor, m_textTitle, m_inputValue, m_buttonOK)
