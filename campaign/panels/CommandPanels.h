#pragma once
#include "campaign/rules/Parties.h"
#include "engine/view/Text.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

// The menus beside the player's own cities and armies. They pause the map, and resume it when they close.

void ResumeMap();
// Runs `go`, but first asks when there are doubts about it; `stay` is for the answer no. `go` hears of the detour that
// the player has chosen, mostly none.
void ConfirmWay(const ArmyInfo& army, const std::string& target, Handler<const Names&> go, Callback stay);
// Offers those next door who can come to this place of the player's, or says that nobody can. Unasked, it begins with
// the alarm.
void SendHelp(const std::string& city, const std::string& alarm = "");

class CityCommandPanel_New : public View<CityCommandPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/CityCommandPanel";
    static void Show(CityPtr city);
    // The camera goes there first.
    static void GlideTo(const std::string& city);

    Ref<Object> m_buttonBG, m_root, m_buttonInfo, m_butttonBattle, m_buttonGenerals, m_buttonPrisons;
    Ref<Object> m_buttonSendBest, m_buttonCallUp, m_aboutSendBest;
    Ref<Text> m_textName;

private:
    void Created() override;
    void LateStep() override;
    void ExplainSendBest(bool isPointedAt);
    void CallUp();

    CityPtr m_cityInfo;
    Vec2 m_point{INFINITY, INFINITY}; // of the canvas, beside which it stands
};
ELEMENTS(CityCommandPanel_New, m_buttonBG, m_root, m_buttonInfo, m_butttonBattle, m_buttonGenerals, m_buttonPrisons,
         m_textName)
MAYBE(CityCommandPanel_New, m_buttonSendBest, m_buttonCallUp, m_aboutSendBest)

class ArmyCommandPanel_New : public View<ArmyCommandPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/ArmyCommandPanel";
    static void Show(ArmyPtr army);
    static void GlideTo(ArmyPtr army);

    Ref<Object> m_buttonBG, m_root, m_buttonInfo, m_butttonChangeDestination, m_buttonStandby, m_buttonGenerals,
        m_buttonPrisons, m_selectTargetRoot;
    Ref<Text> m_textName;

private:
    void Created() override;
    void LateStep() override;
    void SetPicking(bool isPicking);
    void OnTargetCitySelect(const std::string& city);
    void GoTo(const std::string& city, const Names& detour);
    void Back();

    ArmyPtr m_armyInfo;
    Vec2 m_point{INFINITY, INFINITY};
};
ELEMENTS(ArmyCommandPanel_New, m_buttonBG, m_root, m_buttonInfo, m_butttonChangeDestination, m_buttonStandby,
         m_buttonGenerals, m_buttonPrisons, m_selectTargetRoot, m_textName)
