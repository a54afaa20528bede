/*
 * Declares the editor's pages for the player's force and for a single city. Each is filled by its
 * Open and redraws itself after an edit. The elements are bound by the ELEMENTS lists, so a new
 * one must be added there too.
 */
#pragma once
#include "editors/record/CheatMakerPage.h"
#include "engine/view/Text.h"
#include "ui/map/SmallMap.h"

// The player's force, and the way to play another.
class CheatMakerKingPage : public CheatMakerPage<CheatMakerKingPage> {
public:
    void Open();

    Ref<Object> m_face, m_flag, m_kingViewButtonChange;
    // Scripts reach the buttons of a line by place, 0 and 1, so their order matters.
    Line m_kingViewButtonCity, m_kingViewButtonGeneral;
    Ref<Text> m_kingViewName, m_kingViewCityNum, m_kingViewGeneralNum;
    Ref<SmallMap> m_mapRoot;

private:
    void Created() override;
    void SetKingViewInfo();
    void OnButtonKingChange();
};
ELEMENTS(CheatMakerKingPage, m_face, m_flag, m_kingViewButtonChange, m_kingViewButtonCity, m_kingViewButtonGeneral,
         m_kingViewName, m_kingViewCityNum, m_kingViewGeneralNum, m_mapRoot)

// One city's money and defence.
class CheatMakerCityPage : public CheatMakerPage<CheatMakerCityPage> {
public:
    // On the city that it showed last.
    void Open();
    const std::string& GetCity() const { return m_currentCity; }
    // The empty name clears the page.
    void ShowCity(const std::string& city);

    Line m_cityViewButtonCity, m_cityViewButtonMoney, m_cityViewButtonDefense, m_cityViewButtonGenerals;
    Ref<Object> m_cityViewButtonKing; // nothing happens at a tap
    Ref<Text> m_cityViewCityName, m_cityViewKingName, m_cityViewMoneyNum, m_cityViewDefense, m_cityViewGenerals;
    Ref<SmallMap> m_mapRoot;

private:
    void Created() override;
    void SetCityInfo();
    void PickCity();
    // act gets the city chosen at the time of the tap, and is not called when there is none.
    void BindToCity(const Line& buttons, std::function<void(CityInfo&)> act);
    // Needs a chosen city, so call it from an action bound with BindToCity.
    void PickAmount(const char* title, int step, std::function<int(const CityInfo&)> get, void (*set)(CityInfo&, int));

    // A name rather than a reference, looked up at each use; empty while no city is chosen.
    std::string m_currentCity;
};
ELEMENTS(CheatMakerCityPage, m_cityViewButtonCity, m_cityViewButtonMoney, m_cityViewButtonDefense,
         m_cityViewButtonGenerals, m_cityViewButtonKing, m_cityViewCityName, m_cityViewKingName, m_cityViewMoneyNum,
         m_cityViewDefense, m_cityViewGenerals, m_mapRoot)
