#pragma once
#include "engine/view/Elements.h"
#include "ui/toolkit/View.h"

// In a campaign: sound, saving, loading, and the way back to the start menu or out of a challenge.
class SettingPanel_New : public View<SettingPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/SettingPanel";

    Ref<Object> m_buttonBack, m_buttonSave, m_buttonLoad, m_buttonExit, m_buttonGiveUp;

private:
    void Created() override;
    void OfferGivingUp();
};
ELEMENTS(SettingPanel_New, m_buttonBack, m_buttonSave, m_buttonLoad, m_buttonExit, m_buttonGiveUp)
