#pragma once
#include "engine/view/Text.h"
#include "ui/toolkit/View.h"

// The date and the buttons over the map, which slide away while it is paused, and the year's ring, which stays.
class HistoryTimePanel_New : public View<HistoryTimePanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/HistoryTimePanel";

    Ref<Object> m_timeRoot, m_buttonSetting, m_buttonsRoot, m_buttonFindGeneral, m_buttonFindCity, m_buttonMap,
        m_buttonSpeed, m_buttonPause;
    Ref<Text> m_kingName, m_time, m_textSeason;
    std::vector<Ref<Object>> m_months; // of the year's ring, over those that have passed
    // Where the general is whom the player has looked for.
    Ref<Object> m_locationRoot, m_buttonLocation, m_buttonLocationBG;
    Ref<Text> m_textName, m_textPos;

private:
    void Created() override;
    void LateStep() override;
    void Slide(bool isIn);
    void ApplySpeed();
    void ShowMonth(int month);

    void OnButtonSetting();
    void Back();
    void ShowLocation(const std::string& general);
    void HideLocation();

    bool m_isIn = true, m_isButtonPause = false;
    int m_shownMonth = 0;
    std::string m_shownKing, m_currentLocationGeneral;
};
ELEMENTS(HistoryTimePanel_New, m_timeRoot, m_buttonSetting, m_buttonsRoot, m_buttonFindGeneral, m_buttonFindCity,
         m_buttonMap, m_buttonSpeed, m_buttonPause, m_kingName, m_time, m_locationRoot, m_buttonLocation,
         m_buttonLocationBG, m_textName, m_textPos)
MAYBE(HistoryTimePanel_New, m_textSeason, m_months)
