#pragma once
#include "engine/view/Text.h"
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/ScrollViewPanel.h"

class GeneralInfo;

// What the lists of generals share. A list's template decides which columns there are, and where.

// A row with any of these cells.
class GeneralRow : public ListRow {
public:
    Ref<Object> m_face;
    Ref<Text> m_textName, m_textStanding, m_textKing, m_textCity;
    Ref<Text> m_textLevel, m_textStrength, m_textIntellect, m_textHP, m_textMP, m_textMorale, m_textTired, m_textLoyal,
        m_textSoldierNum;
    Ref<Text> m_textForce, m_textWeapon, m_textHorse, m_textThing;

    // Fills the cells that it has.
    void Show(const GeneralInfo& general);
};
MAYBE(GeneralRow, m_buttonBG, m_select, m_face, m_textName, m_textStanding, m_textKing, m_textCity, m_textLevel,
      m_textStrength, m_textIntellect, m_textHP, m_textMP, m_textMorale, m_textTired, m_textLoyal, m_textSoldierNum,
      m_textForce, m_textWeapon, m_textHorse, m_textThing)

// For a table of many: who is the ablest, and where are the men?
std::vector<ScrollViewPanel::Column> FiguresOfGenerals();

// The button above a column: a tap sorts the list by `m_key`, one of Utility::SortKeys().
class ColumnHead : public Component {
public:
    std::string m_key;

    std::string Fault() const;
};
DESCRIBE(ColumnHead, m_key)
