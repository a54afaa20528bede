#pragma once
#include "court/rules/Loadout.h"
#include "engine/view/Elements.h"
#include "engine/view/Skeleton.h"
#include "engine/view/Slider.h"
#include "engine/view/Text.h"

class GeneralInfo;

// All about one general. His equipment and skills explain themselves in place of his life while they are pointed at; a
// tap on a piece of equipment shows it in full.
class GeneralSheet : public Component {
public:
    Ref<Object> m_face;     // one of these two: his portrait,
    Ref<Skeleton> m_figure; // or himself, on his horse
    Ref<Object> m_iconWeapon, m_iconHorse, m_iconThing, m_iconWise;
    Ref<Text> m_textWeapon, m_textHorse, m_textThing, m_textWise;
    std::vector<Ref<Object>> m_iconMagic;
    std::vector<Ref<Text>> m_textMagic;
    Ref<Slider> m_sliderHP, m_sliderMP, m_sliderSoldier, m_sliderMorale;
    Ref<Text> m_textHP, m_textMP, m_textSoldier, m_textMorale;
    Ref<Text> m_textName, m_textKing, m_textCity, m_textRecord, m_textStrength, m_textIntellect, m_textLevel, m_textExp,
        m_textLoyal, m_textTired, m_textForce, m_textFormation, m_textDescription;

    void Show(const GeneralInfo& general);

private:
    void ShowHimself(const GeneralInfo& general);
    void ShowFigures(const GeneralInfo& general);
    void ShowLoadout(const GeneralInfo& general);
    void ShowGear(Ref<Object> icon, Ref<Text> label, const std::string& itemName);
    void ShowSkill(Ref<Object> icon, Ref<Text> label, const Loadout::Entry& skill);
    void ExplainWhilePointedAt(Ref<Object> button, std::string text);

    std::string m_life;
};
ELEMENTS(GeneralSheet, m_iconWeapon, m_iconHorse, m_iconThing, m_iconWise, m_textWeapon, m_textHorse, m_textThing,
         m_textWise, m_iconMagic, m_textMagic, m_sliderHP, m_sliderMP, m_sliderSoldier, m_sliderMorale, m_textHP,
         m_textMP, m_textSoldier, m_textMorale, m_textName, m_textKing, m_textCity, m_textRecord, m_textStrength,
         m_textIntellect, m_textLevel, m_textExp, m_textLoyal, m_textTired, m_textForce, m_textFormation)
MAYBE(GeneralSheet, m_face, m_figure, m_textDescription)
