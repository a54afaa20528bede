#pragma once
#include "ui/front/RealmPanel.h"
#include "ui/toolkit/View.h"

// The player's capital during the year's affairs.
class InternalAffairsPanel_New : public View<InternalAffairsPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/InternalAffairsPanel";

    Ref<RealmPanel> m_realm;
    Ref<Object> m_buttonSetting, m_buttonMap, m_buttonEnd;
    Ref<Object> m_buttonInternalAffairs, m_buttonGeneral, m_buttonMarry, m_buttonManager, m_buttonItem, m_buttonShop,
        m_buttonPrison, m_buttonDuanzao;
    Ref<Object> m_rootInternalAffairs, m_buttonInternalAffairsBG, m_buttonDeveloper, m_buttonSearch;
    Ref<Object> m_generalManagerRoot, m_buttonGeneralManagerBG, m_buttonGeneralTitle, m_buttonFire, m_buttonKill;

private:
    void Created() override;
};
ELEMENTS(InternalAffairsPanel_New, m_realm, m_buttonSetting, m_buttonMap, m_buttonEnd, m_buttonInternalAffairs,
         m_buttonGeneral, m_buttonMarry, m_buttonManager, m_buttonItem, m_buttonShop, m_buttonPrison, m_buttonDuanzao,
         m_rootInternalAffairs, m_buttonInternalAffairsBG, m_buttonDeveloper, m_buttonSearch, m_generalManagerRoot,
         m_buttonGeneralManagerBG, m_buttonGeneralTitle, m_buttonFire, m_buttonKill)
