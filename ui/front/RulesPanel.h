#pragma once
#include "engine/view/Elements.h"
#include "engine/view/Text.h"
#include "engine/view/Toggle.h"
#include "ui/toolkit/SlidingView.h"

// The difficulty and the player's options, and below them the rows that a MOD has added to `Doors.Options`. What is
// chosen here is kept for all MODs, so no script can read or work it.
class RulesPanel : public SlidingView<RulesPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/RulesPanel";

    Ref<Object> m_panel, m_rows, m_row, m_buttonClose;

private:
    void Created() override;
    void ShowRow(Ref<Object> row, int index);
};
ELEMENTS(RulesPanel, m_panel, m_rows, m_row, m_buttonClose)

// The difficulty, where a campaign begins, and what it means for the king who may be. The rules may change it too.
class DifficultyChoice : public Component {
public:
    std::vector<Ref<Toggle>> m_levels;
    Ref<Text> m_meaning;

    std::string King;

private:
    void Created() override;
    void Step() override;

    std::pair<int, std::string> m_shown{-1, ""};
};
ELEMENTS(DifficultyChoice, m_levels, m_meaning)
