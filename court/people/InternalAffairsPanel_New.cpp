#include "court/people/InternalAffairsPanel_New.h"

#include "ui/front/SettingPanel_New.h"
#include "ui/toolkit/Lists.h"
#include "world/World.h"

COMPONENT(InternalAffairsPanel_New)

void InternalAffairsPanel_New::Created() {
    m_realm->ShowKing(World::Current().CurrentKing);
    BindClose(m_buttonSetting, [] { SettingPanel_New::Show(); });
    // No screen lies behind these yet.
    for (Ref<Object> button : {m_buttonMap, m_buttonEnd, m_buttonInternalAffairs, m_buttonGeneral, m_buttonMarry,
                               m_buttonManager, m_buttonItem, m_buttonShop, m_buttonPrison, m_buttonDuanzao})
        Utility::SetButtonEnable(button, false);
}
