#pragma once
#include "events/editor/HistoricalEventsPage.h"
#include "ui/toolkit/RowList.h"
#include "world/events/HistoricalEventsDefine.h"

class Field;
class Text;

// The event editor's first page: all events, in the order in which they are tested.
class HistoricalEventsListUIControl : public HistoricalEventsPage {
public:
    void OnBack() override;
    bool HasUnsaved() const;

    Ref<Object> m_title, m_frame, m_buttonRoot, m_listRoot, m_eventItemExample, m_buttonEditor, m_buttonSave;
    Ref<Field> m_inputSearch;
    Ref<Text> m_textTitle, m_textCount, m_textEmpty;
    Ref<Object> m_unsaved, m_buttonUndo, m_buttonRestore;

private:
    void Created() override;
    void ShowView() override;
    void ShowEventList();
    void ShowEvent(Object& row, const EventPtr& event);
    bool IsEditable(const HistoricalEventsDefine::Data& event) const;
    void Begin(HistoricalEventsDefine::Data event);
    void ChangeEditor(EventPtr event);
    void OnButtonListItemDelete(EventPtr event);
    void OnButtonUndo();
    void OnButtonRestore();
    // After a change that was made here.
    void ShowChanged(EventPtr event);
    void NoteEdit();
    void Save(Callback onSaved);

    struct Change {
        EventPtr event;
        std::optional<size_t> place;         // where a deleted one stood
        HistoricalEventsDefine::Data former; // of an edited one
    };

    RowList<ListRow> m_list;
    std::vector<EventPtr> m_found; // those that the search has left
    std::vector<Change> m_changes; // which can be undone, from the last
    EventPtr m_lastOpened;
    std::optional<HistoricalEventsDefine::Data> m_beforeEdit; // of an event that the list has, while it is open
    std::string m_savedText;                                  // the events as they were at the opening or the last save
};
ELEMENTS(HistoricalEventsListUIControl, m_window, m_title, m_frame, m_buttonRoot, m_listRoot, m_eventItemExample,
         m_buttonEditor, m_buttonSave, m_inputSearch, m_textTitle, m_textCount, m_textEmpty, m_unsaved, m_buttonUndo,
         m_buttonRestore)
