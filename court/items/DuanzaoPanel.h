#pragma once
#include "court/rules/Enchanting.h"
#include "court/rules/Stove.h"
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "ui/toolkit/SlidingView.h"

class Doing;
class Text;
class YearsFinds;

// The forge: three items of the stock make a new one, or enchant what a general wears.
class DuanzaoPanel : public SlidingView<DuanzaoPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/DuanzaoPanel";

    // Empties the stove.
    void OnButtonReset();

    Ref<Object> m_leftAnchor, m_rightAnchor, m_downAnchor, m_objectsListRoot, m_objectsExample, m_empty;
    Ref<Object> m_buttonBack, m_buttonOK, m_buttonReset, m_buttonSelectAll, m_buttonException;
    std::vector<Ref<Object>> m_itemInStove;
    std::vector<Ref<Text>> m_textInStove;
    Ref<Object> m_itemSelect;
    Ref<Text> m_textOdds, m_itemDescript;
    Ref<Object> m_buttonGeneral, m_buttonItem, m_buttonMaterial, m_buttonEnchant;
    Ref<Text> m_textSuccessful, m_textProspect;
    // A MOD's own view may lack these.
    Ref<YearsFinds> m_forged;
    Ref<Doing> m_smith;

private:
    void Created() override;
    void OnShowView();
    void ShowStove();
    void ShowEnchanting();
    void FillRow(Object& row, const std::string& item);
    void Strike();
    void Report(std::string line);
    void ReportForging(std::string line);
    void OnButtonOK();
    void OnButtonSelectAll();

    // Shows the list, hands over the line that was picked, and then shows what has changed.
    void Choose(std::string title, Names lines, std::function<void(const std::string&)> take,
                ScrollViewPanel::Note note);
    void OnButtonGeneral();
    void OnButtonItem();
    void OnButtonMaterial();
    void OnButtonEnchant();

    Stove m_stove;
    Enchanting m_enchanting;
    Names m_kingListObjects;
    std::string m_lastPut; // stays in the picture until it has burnt
    RowList<ListRow> m_list;
};
ELEMENTS(DuanzaoPanel, m_leftAnchor, m_rightAnchor, m_downAnchor, m_objectsListRoot, m_objectsExample, m_empty,
         m_buttonBack, m_buttonOK, m_buttonReset, m_buttonSelectAll, m_buttonException, m_itemInStove, m_textInStove,
         m_textOdds, m_itemSelect, m_itemDescript, m_buttonGeneral, m_buttonItem, m_buttonMaterial, m_buttonEnchant,
         m_textSuccessful, m_textProspect)
MAYBE(DuanzaoPanel, m_forged, m_smith)
