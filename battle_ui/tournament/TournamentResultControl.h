/*
 * Declares a view that takes its whole content from the running tournament in Created, which calls
 * ShowBracket, and that in turn ShowColumn once per column.
 */
#pragma once
#include "ui/toolkit/View.h"

// The tournament's bracket: who has come how far.
class TournamentResultControl : public View<TournamentResultControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/TournamentResult";

    Ref<Object> m_buttonStart, m_buttonCancel;
    std::vector<Ref<Object>> m_listName1, m_listName2, m_listName3, m_listName4; // the columns

private:
    void Created() override;
    void ShowBracket();
    // Places without an army are disabled.
    void ShowColumn(const std::vector<Ref<Object>>& places, int stagesPlayed);
};
ELEMENTS(TournamentResultControl, m_buttonStart, m_buttonCancel, m_listName1, m_listName2, m_listName3, m_listName4)
