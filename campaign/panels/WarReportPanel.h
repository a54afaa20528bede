#pragma once
#include "campaign/rules/WarReport.h"
#include "engine/view/Skeleton.h"
#include "ui/toolkit/View.h"

class Image;
class RealmFlag;
class Slider;
class Text;

// What became of one general.
class WarFate : public Component {
public:
    Ref<Object> m_face, m_gone; // a shade over the face
    Ref<Text> m_textName, m_textFate;

    void Show(const WarReport::Fighter& fighter);
};
ELEMENTS(WarFate, m_face, m_gone, m_textName, m_textFate)

// What a battle or a war has cost one side.
class WarToll : public Component {
public:
    Ref<Object> m_face, m_beaten;
    Ref<RealmFlag> m_flag;
    Ref<Text> m_textName, m_textMen, m_textMore;
    Ref<Slider> m_sliderBefore, m_sliderAfter;
    std::vector<Ref<WarFate>> m_fates;

    // most: men in a full bar; with none, it shows the leader's life
    void Show(const WarReport::Party& party, int most, bool isBeaten);
};
ELEMENTS(WarToll, m_face, m_beaten, m_flag, m_textName, m_textMen, m_textMore, m_sliderBefore, m_sliderAfter, m_fates)

// How a battle or a war went, behind the words that are said of it: what both sides had and have left, who was taken,
// and why it ended so. Whoever shows it takes it away.
class WarReportPanel : public View<WarReportPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/WarReport";
    static void Show(const WarReport& report);

    Ref<Object> m_won, m_lost;                       // stamps
    Ref<Object> m_sceneWon, m_sceneLost;             // behind it
    std::vector<Ref<Image>> m_cloths, m_theirCloths; // in those pictures: the player's, the enemy's
    Ref<Skeleton> m_victor;                          // the player's general, among his men
    Ref<Text> m_textTitle, m_textOutcome, m_textReason, m_textCause;
    Ref<WarToll> m_left, m_right;

private:
    void Fill(const WarReport& report);
};
ELEMENTS(WarReportPanel, m_won, m_lost, m_sceneWon, m_sceneLost, m_textTitle, m_textOutcome, m_textReason, m_left,
         m_right)
MAYBE(WarReportPanel, m_cloths, m_theirCloths, m_victor, m_textCause)
