#pragma once
#include "engine/view/Text.h"
#include "ui/toolkit/View.h"

// The date and the buttons over the map. They slide away while the map is paused.
class HistoryTimePanel_New : public View<HistoryTimePanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/HistoryTimePanel";

    Ref<Object> m_timeRoot, m_buttonSetting, m_buttonsRoot, m_buttonFindGeneral, m_buttonFindCity, m_buttonMap,
        m_buttonSpeed, m_buttonPause;
    Ref<Text> m_kingName, m_time;
    // Where a general is.
    Ref<Object> m_locationRoot, m_buttonLocation, m_buttonLocationBG;
    Ref<Text> m_textName, m_textPos;

private:
    void Created() override;
    void LateStep() override;
    void Slide(bool isIn);
    void ApplySpeed();

    void Back();
    void OnButtonSetting();
    void ShowLocation(const std::string& general);
    void HideLocation();
    void OnButtonLocation();

    bool m_isIn = true, m_isButtonPause = false;
    int m_shownMonth = 0;
    std::string m_shownKing, m_currentLocationGeneral;
};
ELEMENTS(HistoryTimePanel_New, m_timeRoot, m_buttonSetting, m_buttonsRoot, m_buttonFindGeneral, m_buttonFindCity,
         m_buttonMap, m_buttonSpeed, m_buttonPause, m_kingName, m_time, m_locationRoot, m_buttonLocation,
         m_buttonLocationBG, m_textName, m_textPos)
