#pragma once
#include "battle/rules/WarHandover.h"
#include "engine/view/Elements.h"

class RealmFlag;
class Slider;
class Text;

// What a battle has cost one of its two generals.
class BattleToll : public Component {
public:
    Ref<Object> m_face, m_beaten;
    Ref<RealmFlag> m_flag;
    Ref<Text> m_textName, m_textMen;
    Ref<Slider> m_sliderBefore, m_sliderAfter;

    // most: men in a full bar; with none, it shows his life
    void Show(const GeneralInfo& general, int menBefore, int menLeft, int most, bool isBeaten);
};
ELEMENTS(BattleToll, m_face, m_beaten, m_flag, m_textName, m_textMen, m_sliderBefore, m_sliderAfter)

// How the last battle went, or the war that it has ended: the two generals with their men before and after, who was
// taken, and what was gained.
class BattleReportPanel : public Component {
public:
    Ref<Object> m_won, m_lost;           // for a battle and for a war
    Ref<Object> m_sceneWon, m_sceneLost; // behind the end of a war
    Ref<Text> m_textTitle, m_textTaken, m_textGained;
    std::vector<Ref<Object>> m_taken; // faces
    Ref<BattleToll> m_left, m_right;

    void Show(const WarHandover& war, PerSide<int> menLeft, bool isWarOver);
    void Hide() { Owner().SetActive(false); }
};
ELEMENTS(BattleReportPanel, m_won, m_lost, m_sceneWon, m_sceneLost, m_textTitle, m_textTaken, m_textGained, m_taken,
         m_left, m_right)
