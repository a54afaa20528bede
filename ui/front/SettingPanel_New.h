#pragma once
#include "engine/view/Elements.h"
#include "ui/toolkit/View.h"

// In a campaign: the sound switches, saving, loading, and the way back to the start menu or out of a challenge.
class SettingPanel_New : public View<SettingPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/SettingPanel";

    Ref<Object> m_buttonBack, m_buttonEffect, m_buttonMusic, m_buttonSave, m_buttonLoad, m_buttonExit, m_buttonGiveUp;

private:
    void Created() override;
    void ShowSwitches();
    void OfferGivingUp();
    void OnButtonEffect();
    void OnButtonMusic();
};
ELEMENTS(SettingPanel_New, m_buttonBack, m_buttonEffect, m_buttonMusic, m_buttonSave, m_buttonLoad, m_buttonExit,
         m_buttonGiveUp)
