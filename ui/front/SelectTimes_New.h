/*
 * Declares the screen of era cards and its list, in which a card's row number is also its index in
 * m_eras.
 */
#pragma once
#include "engine/Shared.h"
#include "ui/front/NameRow.h"

struct XMLDataTimesInfo;

// An era as a painted card.
class SelectTimesItem : public NameRow {
public:
    Ref<Object> m_imageScene;

    void Show(const XMLDataTimesInfo& era);
};
ELEMENTS(SelectTimesItem, m_textName, m_imageScene)

// The eras in which a campaign can begin.
class SelectTimes_New : public View<SelectTimes_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/SelectTimes";
    // Fetches the scene of each era besides what View fetches.
    static void Prefetch();

    Ref<Object> m_root, m_itemExample, m_buttonReturn, m_buttonFight, m_imageScene;
    Ref<Text> m_textDescript;

private:
    void Created() override;
    void OnSelected(int row);
    void OnButtonFight();

    RowList<SelectTimesItem> m_list;
    // Filled before m_list is shown, because the list's callbacks look up their era here by row
    // number.
    std::vector<Shared<const XMLDataTimesInfo>> m_eras; // by row
};
ELEMENTS(SelectTimes_New, m_root, m_itemExample, m_buttonReturn, m_buttonFight, m_imageScene, m_textDescript)
