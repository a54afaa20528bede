#pragma once
#include "battle_ui/rules/DispatchPlan.h"
#include "court/people/GeneralList.h"
#include "engine/view/Toggle.h"
#include "ui/toolkit/View.h"

class CityBattleItem : public GeneralRow {
public:
    Ref<Object> m_battleChoose;

    void Show(const GeneralInfo& general, bool isGoing);
};
ELEMENTS(CityBattleItem, m_battleChoose)

// Forms an army in three steps: who goes, who leads, and on the map, where to. The back key undoes one.
class CityBattlePanel_New : public View<CityBattlePanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/CityBattlePanel";
    static void Show(const std::string& city);
    // With its best party, at the last step, from where it goes back to the map. Says so when it can spare nobody.
    static void ShowTargets(const std::string& city);

    Ref<Object> m_panelRoot, m_panel, m_selectTargetRoot, m_buttonBG, m_buttonReturn, m_root, m_itemExample,
        m_buttonMax, m_buttonMin, m_buttonBattle;
    std::vector<Ref<ColumnHead>> m_listTitle;
    Ref<Text> m_textNum, m_textReserve, m_textHint;

    Ref<Object> m_appointmentRoot, m_buttonAppointmentOK, m_buttonAppointmentCancel;
    Ref<Object> m_armyCommanderFace, m_armyWiseFace, m_cityCommanderFace, m_cityWiseFace;
    Ref<Object> m_buttonArmyCommanderChange, m_buttonArmyWiseChange, m_buttonCityCommanderChange,
        m_buttonCityWiseChange, m_textNobodyStays, m_textRulerGoes, m_buttonAblerCommander, m_buttonAblerWise;
    Ref<Text> m_textArmyCommanderName, m_textArmyWiseName, m_textCityCommanderName, m_textCityWiseName;
    Ref<Toggle> m_toggleIsPrisons;

private:
    void Created() override;
    void InitView(CityPtr city);
    void BindWithArmy(Ref<Object> button, Callback call);
    void BindOffice(Ref<Object> button, Names DispatchPlan::*candidates, std::string DispatchPlan::*office);
    void Refresh();
    void ShowOfficers();
    void OnOfficersNamed();
    void SetPicking(bool isPicking);
    void OnTargetCitySelect(const std::string& city);
    void SendTo(const std::string& city, const Names& detour);
    void BackToMap();
    void Back();

    Shared<DispatchPlan> m_plan;                // none in a view that a script has opened
    std::optional<std::string> m_whyOthersStay; // none when the player has chosen who goes
    RowList<CityBattleItem> m_list;
};
ELEMENTS(CityBattlePanel_New, m_panelRoot, m_panel, m_selectTargetRoot, m_buttonBG, m_root, m_itemExample, m_buttonMax,
         m_buttonMin, m_buttonBattle, m_textNum, m_textReserve, m_appointmentRoot, m_buttonAppointmentOK,
         m_buttonAppointmentCancel, m_armyCommanderFace, m_armyWiseFace, m_cityCommanderFace, m_cityWiseFace,
         m_buttonArmyCommanderChange, m_buttonArmyWiseChange, m_buttonCityCommanderChange, m_buttonCityWiseChange,
         m_textArmyCommanderName, m_textArmyWiseName, m_textCityCommanderName, m_textCityWiseName, m_textNobodyStays,
         m_textHint, m_textRulerGoes, m_toggleIsPrisons, m_buttonAblerCommander, m_buttonAblerWise)
MAYBE(CityBattlePanel_New, m_buttonReturn, m_listTitle)
