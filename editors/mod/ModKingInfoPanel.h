#pragma once
#include "ui/toolkit/View.h"

// Leads to the form for a new king, or to an era's table of kings.
class ModKingInfoPanel : public View<ModKingInfoPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ModKingInfoPanel";

    Ref<Object> m_buttonCreate, m_buttonInfo, m_buttonClose;

private:
    void Created() override;
};
ELEMENTS(ModKingInfoPanel, m_buttonCreate, m_buttonInfo, m_buttonClose)
