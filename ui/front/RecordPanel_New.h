#pragma once
#include "records/RecordController.h"
#include "ui/front/NameRow.h"
#include "ui/front/RealmPanel.h"

class RecordItem : public NameRow {
public:
    Ref<Object> m_buttonDelete;
    Ref<Text> m_textTime;

    // emptyText: the number of the language text that an empty slot shows.
    void Show(const RecordSlot& slot, int emptyText);

private:
    void Created() override { m_posBK = m_textName->Owner().Position(); }

    Vec3 m_posBK; // of the name above a date
};
ELEMENTS(RecordItem, m_textName, m_buttonDelete, m_textTime)

// The saved games: to begin or go on from the start menu, to save or load in a campaign, and to edit.
class RecordPanel_New : public View<RecordPanel_New> {
public:
    enum class ShowType { GameStart, Save, Load, Edit };
    static constexpr const char* PrefabPath = "Prefabs/UI_New/RecordPanel";
    static void Show(ShowType showType) {
        if (const auto panel = View::Show()) panel->Init(showType);
    }
    static void ShowToEdit(Callback onReturn);

    Ref<Text> m_textTitle, m_textFight;
    Ref<Object> m_root, m_itemExample, m_buttonReturn, m_buttonNewGame, m_buttonFight, m_buttonEditor;
    Ref<Object> m_wayToBegin; // said of an empty row; a MOD's own view may lack it
    Ref<Text> m_textReigns;   // how the last campaigns have ended
    Ref<RealmPanel> m_realm;

private:
    void Init(ShowType showType);
    void ListSlots();
    void FillRow(RecordItem& item, int row);
    void ShowSlot(int row, RecordSlot slot);
    void OnDamaged(const RecordSlot& slot);
    void OnSelected(int row);
    Job ShowRealm(RecordSlot slot);

    void OnButtonReturn();
    void OnButtonFight();
    void OnButtonEditor();
    void AskToDelete(int row);
    void Save(int row);

    ShowType m_showType = ShowType::GameStart;
    RowList<RecordItem> m_list;
    std::vector<RecordSlot> m_slots; // by row
    RunningJob m_work;               // reads the slot for its map
    Callback m_onReturn;             // for Edit
};
ELEMENTS(RecordPanel_New, m_textTitle, m_textFight, m_root, m_itemExample, m_buttonReturn, m_buttonNewGame,
         m_buttonFight, m_buttonEditor, m_realm)
MAYBE(RecordPanel_New, m_wayToBegin, m_textReigns)
