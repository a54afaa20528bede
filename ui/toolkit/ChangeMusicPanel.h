#pragma once
#include "ui/toolkit/View.h"

// Lets the player put a file of his own in the place of any tune. Scripts open it.
class ChangeMusicPanel : public View<ChangeMusicPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ChangeMusicPanel";

    Ref<Object> m_buttonClose, m_itemsRoot, m_itemExample;

private:
    void Created() override;
    void AddRow(int place, int id, const std::string& description);
};
ELEMENTS(ChangeMusicPanel, m_buttonClose, m_itemsRoot, m_itemExample)
