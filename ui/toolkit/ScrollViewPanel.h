#pragma once
#include "ui/toolkit/SlidingView.h"

#include <functional>

class Field;
class Text;

// Picks one name from a list, which can be searched.
class ScrollViewPanel : public SlidingView<ScrollViewPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ScrollViewPanel";

    // What stands beside a name, to help the choice.
    using Note = std::function<std::string(const std::string& name)>;

    // A figure of each name, by which the list can be sorted.
    struct Column {
        std::string head;
        std::function<int(const std::string& name)> figure;
    };

    // `onSelect` runs when the panel is gone, `onCancel` when it begins to leave.
    static void Show(std::string title, std::vector<std::string> names, Handler<std::string> onSelect,
                     Callback onCancel = {}, Note note = {});
    // What is typed then searches the list that has just been shown, without a tap on its field first.
    static void TypeToSearch();
    // In that list the notes then come first, for they tell more than its names.
    static void LeadWithNotes();
    // With figures beside the names, at most three; at first it is sorted by the first.
    static void ShowTable(std::string title, std::vector<std::string> names, Handler<std::string> onSelect,
                          Callback onCancel, std::vector<Column> columns, Note note = {});
    // Makes the choice compulsory.
    void UnInitButtonEvent();

    Ref<Object> m_buttonClose, m_buttonSearch, m_buttonExample, m_scrollViewRoot, m_scrollViewContentRoot, m_empty;
    Ref<Text> m_scrollViewTitle;
    Ref<Field> m_inputSearch;
    std::vector<Ref<Object>> m_heads; // of the columns

    // The steps of Show, for scripts that open the view themselves.
    void SetTotalNames(std::vector<std::string> names) { m_listTotalNames = std::move(names); }
    void ShowScrollView(std::string title, std::vector<std::string> names, Handler<std::string> onSelect,
                        Callback onCancel = {});
    void MoveEnter();

private:
    static Ref<ScrollViewPanel> Open(std::string title, std::vector<std::string> names, Handler<std::string> onSelect,
                                     Callback onCancel, Note note);
    void Created() override;
    float WidthFor(const std::vector<std::string>& names) const;
    void FitShortList();
    void ShowNames(std::vector<std::string> names);
    void ShowOneItem(Ref<Object> row, int index);
    void ShowColumns(std::vector<Column> columns);
    void SortBy(size_t column);
    void OnButtonSearch();
    void OnButtonClose();
    void Choose(const std::string& name);
    void MoveOut(Callback then);

    std::vector<std::string> m_listTotalNames, m_listNames; // all, and those that the search has left
    Handler<std::string> m_onSelect;
    Callback m_onCancel;
    Note m_note;
    std::vector<Column> m_columns;
    bool m_notesLead = false;
    bool m_hasSentences = false; // rows such as "白起 忠诚81" begin at the left, with a picture
};
ELEMENTS(ScrollViewPanel, m_buttonClose, m_buttonSearch, m_buttonExample, m_scrollViewRoot, m_scrollViewContentRoot,
         m_empty, m_scrollViewTitle, m_inputSearch)
MAYBE(ScrollViewPanel, m_heads)
DESCRIBE(ScrollViewPanel, SetTotalNames, ShowScrollView, MoveEnter, UnInitButtonEvent, m_buttonClose, m_buttonSearch,
         m_buttonExample, m_scrollViewRoot, m_scrollViewContentRoot, m_scrollViewTitle, m_inputSearch)
