/*
 * Declares the pick list of the record editor and the entries that its rows show. A caller passes
 * plain values with one of the PickEntry functions; the list calls that function both to draw a
 * row and to search its text. The picked value goes back as the same plain string.
 */
#pragma once
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/SlidingView.h"
#include "world/Pointers.h"

// How the pick list shows a value.
struct PickEntry {
    // If note, flag and icon are all left unset, the row shows the text in m_textAlone instead of
    // m_textName.
    std::string text, note;
    int flag = 0; // none
    std::string icon;

    static PickEntry OfNumber(const std::string& number) { return {number}; }
    static PickEntry OfKing(const std::string& name);
    static PickEntry OfCity(const std::string& name);
    static PickEntry OfGeneral(const std::string& name);
    static PickEntry OfFlag(const std::string& number);
    static PickEntry OfItem(const std::string& name);
    static PickEntry OfFormation(const std::string& key);
    static PickEntry OfTroopKind(const std::string& key);
};

class PickRow : public ListRow {
public:
    Ref<Text> m_textAlone, m_textName, m_textNote;
    Ref<Object> m_flag, m_icon;

    void Show(const PickEntry& entry);
};
ELEMENTS(PickRow, m_textAlone, m_textName, m_textNote, m_flag, m_icon)

// The record editor's pick list.
class CheatMakerView : public SlidingView<CheatMakerView> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/CheatMakerList";
    using Describe = PickEntry (*)(const std::string& value);

    // Nothing for an empty list. It opens on `current`, or on the next number above it; without `onSelect` it only
    // shows.
    static void ShowScrollView(const std::string& title, Names values, Describe describe,
                               const std::string& current = "", Handler<const std::string&> onSelect = {});
    // May be called with no list open; then it just clears the editor's mark of an open submenu.
    static void HideScrollView();

    Ref<Object> m_scrollViewRoot, m_scrollViewContentRoot, m_itemExample, m_buttonClose, m_empty;
    Ref<Object> m_buttonScrollUp, m_buttonScrollDown;
    Ref<Text> m_scrollViewTitle;
    Ref<Field> m_inputSearch;

private:
    void Created() override;
    void ShowFound();
    void Mark(const std::string& current);
    void Pick(int row, const Handler<const std::string&>& onSelect);

    // It also stands for the kind of list: its address is compared with the PickEntry functions to
    // find the table of row names, so pass those functions themselves.
    Describe m_describe = nullptr;
    Names m_allValues, m_values; // the latter the search has left
    RowList<PickRow> m_list;
};
ELEMENTS(CheatMakerView, m_scrollViewRoot, m_scrollViewContentRoot, m_itemExample, m_buttonClose, m_empty,
         m_scrollViewTitle, m_inputSearch)
MAYBE(CheatMakerView, m_buttonScrollUp, m_buttonScrollDown)
DESCRIBE(CheatMakerView, HideScrollView)
