#pragma once
#include "battle/rules/Side.h"
#include "court/people/GeneralList.h"
#include "world/Pointers.h"

class Slider;
class Text;

// Its button is the general's face.
class BattleSelectItem : public GeneralRow {
public:
    Ref<Text> m_textFate;

    void Show(const GeneralInfo& general, Side side);
};
ELEMENTS(BattleSelectItem, m_textFate)

// Lies over a word, and tells more about it while one points there.
class Explained : public Component {
public:
    Ref<Object> m_note;
    Ref<Text> m_text;

    // An empty text leaves nothing to point at.
    void Tell(const std::string& text);

private:
    void Created() override;
};
ELEMENTS(Explained, m_note, m_text)

// One side of a war: its leaders, its generals, and all about the one who is to fight next.
class WarSidePanel : public Component {
public:
    Ref<Text> m_textKing, m_textCommander, m_textWise, m_textBuff;
    Ref<Object> m_listRoot, m_itemExample, m_face;
    Ref<Text> m_textGeneralName, m_textLevel, m_textStrength, m_textIntellect, m_textForce, m_textSoldierNum;
    Ref<Text> m_textMorale, m_textTired, m_textFormation, m_textPosition, m_textHP, m_textMP;
    Ref<Slider> m_sliderHP, m_sliderMP;
    Ref<Explained> m_aboutBuff;
    Callback OnSelected;

    // Where `chosen` is not listed, the player's side begins with its first general and the computer's with nobody.
    void Show(Side side, const std::string& chosen);
    void Refresh();
    GeneralPtr Selected() const; // may be none
    void Select(const std::string& general);
    // way: 1 for the next one, -1 for the former; round the ends.
    void SelectBeside(int way);

private:
    void ShowLeaders();
    void ShowDetails(const GeneralInfo& general);

    Side m_side = Side::None;
    std::vector<GeneralPtr> m_listGenerals;
    RowList<BattleSelectItem> m_list;
};
ELEMENTS(WarSidePanel, m_textKing, m_textCommander, m_textWise, m_textBuff, m_listRoot, m_itemExample, m_face,
         m_textGeneralName, m_textLevel, m_textStrength, m_textIntellect, m_textForce, m_textSoldierNum, m_textMorale,
         m_textTired, m_textFormation, m_textPosition, m_textHP, m_textMP, m_sliderHP, m_sliderMP, m_aboutBuff)
