#pragma once
#include "engine/view/Text.h"
#include "ui/toolkit/View.h"

// The date, which always stays, and the buttons over the map, which slide away while it is paused.
class HistoryTimePanel_New : public View<HistoryTimePanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/HistoryTimePanel";

    Ref<Object> m_buttonSetting, m_buttonsRoot, m_buttonFindGeneral, m_buttonFindCity, m_buttonMap, m_buttonSpeed,
        m_buttonPause;
    Ref<Text> m_kingName, m_time, m_textSeason;
    std::vector<Ref<Object>> m_months; // of the year's ring, over those that have passed

private:
    void Created() override;
    void LateStep() override;
    void Slide(bool isIn);
    void ApplySpeed();
    void ShowMonth(int month);

    void OnButtonSetting();

    bool m_isIn = true, m_isButtonPause = false;
    int m_shownMonth = 0;
    std::string m_shownKing;
};
ELEMENTS(HistoryTimePanel_New, m_buttonSetting, m_buttonsRoot, m_buttonFindGeneral, m_buttonFindCity, m_buttonMap,
         m_buttonSpeed, m_buttonPause, m_kingName, m_time)
MAYBE(HistoryTimePanel_New, m_textSeason, m_months)
