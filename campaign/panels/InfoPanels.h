#pragma once
#include "engine/view/Text.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

// What is known of a city or an army. The player's own are opened from their menus, and tell all; the others are
// opened from the map, which they resume when they close.

// Nobody shows no face, and "--".
void ShowOfficer(Ref<Object> face, Ref<Text> label, const std::string& name);

class CityInfoPanel_New : public View<CityInfoPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/CityInfoPanel";
    static void Show(CityPtr city, bool isOwner);

    Ref<Object> m_buttonBG, m_faceCommander, m_faceWise, m_buttonChangeCommander, m_buttonChangeWise;
    Ref<Text> m_textCommanderName, m_textWiseName, m_textCityName, m_textKingName, m_textGeneralNum, m_textSoldierNum,
        m_textReserveNum, m_textMoney, m_textPopulation, m_textDefense;
    Ref<Text> m_textSecret;    // why there are no figures; of a challenge's gate, what opens it
    Ref<Text> m_textNoReserve; // why there is none
    // Of a place without owner: who could take it.
    Ref<Object> m_takeover, m_buttonTakeover;
    Ref<Text> m_textTakeover;

private:
    void Created() override;
    void Fill();
    void OfferTakeover();
    void Appoint(std::string CityInfo::*office);

    CityPtr m_cityInfo;
    bool m_isOwner = false;
};
ELEMENTS(CityInfoPanel_New, m_buttonBG, m_faceCommander, m_faceWise, m_buttonChangeCommander, m_buttonChangeWise,
         m_textCommanderName, m_textWiseName, m_textCityName, m_textKingName, m_textGeneralNum, m_textSoldierNum,
         m_textReserveNum, m_textMoney, m_textPopulation, m_textDefense, m_textSecret)
MAYBE(CityInfoPanel_New, m_textNoReserve, m_takeover, m_buttonTakeover, m_textTakeover)

class ArmyInfoPanel_New : public View<ArmyInfoPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/ArmyInfoPanel";
    static void Show(ArmyPtr army, bool isOwner);

    Ref<Object> m_buttonBG, m_faceCommander, m_faceWise;
    Ref<Text> m_textCommanderName, m_textWiseName, m_textTargetCity, m_textFromCity, m_textKingName, m_textGeneralNum,
        m_textSoldierNum;

private:
    void Created() override;
    void Fill(const ArmyInfo& army);

    bool m_isOwner = false;
};
ELEMENTS(ArmyInfoPanel_New, m_buttonBG, m_faceCommander, m_faceWise, m_textCommanderName, m_textWiseName,
         m_textTargetCity, m_textFromCity, m_textKingName, m_textGeneralNum, m_textSoldierNum)
