/*
 * Shows the player's force and a single city, and changes them directly in the current world. The
 * king page keeps no data of its own and asks PlayerForce each time. The city page remembers only
 * a name and looks the city up whenever it needs it. Choices are made in CheatMakerView's list,
 * whose callback makes the change first and then redraws the page's texts and map highlight.
 */
#include "editors/record/CheatMakerRealmPages.h"

#include "config/Labels.h"
#include "court/rules/Player.h"
#include "editors/record/CheatMakerView.h"
#include "editors/record/rules/Founding.h"
#include "editors/record/rules/GeneralValue.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"
#include "world/World.h"

COMPONENT(CheatMakerKingPage)
COMPONENT(CheatMakerCityPage)

namespace {

// PickAmount hands NumberSteps 1000, 10000 and 1000 for money, and 100, 1000 and 100 for defence.
constexpr int MoneyStep = 1000, DefenseStep = 100, AmountSteps = 10;

void DrawPlaces(Ref<SmallMap> map) {
    map->SetPlaces(SmallMap::Places(), World::Current().CurrentTimes);
}

void ListGenerals(const Names& generals) {
    CheatMakerView::ShowScrollView("查看武将列表", generals, PickEntry::OfGeneral);
}

} // namespace

void CheatMakerKingPage::Created() {
    BindClick(m_kingViewButtonChange, &CheatMakerKingPage::OnButtonKingChange);
    // The force is looked up at the tap, so after a change of sides the list is that of the new
    // force.
    BindLine(m_kingViewButtonGeneral, [] { ListGenerals(PlayerForce().Generals); });
    BindLine(m_kingViewButtonCity,
             [] { CheatMakerView::ShowScrollView("查看城市列表", PlayerForce().Citys, PickEntry::OfCity); });
}

void CheatMakerKingPage::Open() {
    // The places are set once per opening; later redraws only move the highlight.
    DrawPlaces(m_mapRoot);
    SetKingViewInfo();
}

void CheatMakerKingPage::SetKingViewInfo() {
    const KingInfo& force = PlayerForce();
    Utility::SetGeneralFace(m_face, force.Name);
    ShowFlag(m_flag, force.FlagNum);
    Utility::SetLanguageText(m_kingViewName, force.Name);
    m_kingViewCityNum->SetText(std::to_string(force.Citys.size()));
    m_kingViewGeneralNum->SetText(std::to_string(force.Generals.size()));
    m_mapRoot->Highlight(force.Citys);
}

void CheatMakerKingPage::OnButtonKingChange() {
    const auto change = [this](const std::string& king) {
        // Sides change first, because SetKingViewInfo reads whatever force is the player's by
        // then.
        Founding::ChangeSides(king);
        SetKingViewInfo();
    };
    CheatMakerView::ShowScrollView("选择势力", DataManager::Instance().GetCheakerKingList(), PickEntry::OfKing,
                                   PlayerKing(), {this, change});
}

void CheatMakerCityPage::Created() {
    BindLine(m_cityViewButtonCity, &CheatMakerCityPage::PickCity);
    m_mapRoot->OnPicked = {this, &CheatMakerCityPage::ShowCity};
    BindToCity(m_cityViewButtonGenerals, [](CityInfo& city) { ListGenerals(city.Generals); });
    // The city passed in is not used: PickAmount finds it again by name, once to mark the present
    // amount and once to write the new one.
    BindToCity(m_cityViewButtonMoney, [this](CityInfo&) {
        PickAmount("修改金钱数量", MoneyStep, &CityInfo::Money,
                   [](CityInfo& city, int money) { city.SetMoney(money); });
    });
    BindToCity(m_cityViewButtonDefense, [this](CityInfo&) {
        PickAmount("修改城市防御", DefenseStep, &CityInfo::Defense,
                   [](CityInfo& city, int walls) { city.Defense = walls; });
    });
}

// Wraps an action so that it runs only with a city chosen. PickAmount relies on this, as it looks
// up m_currentCity without a check of its own.
void CheatMakerCityPage::BindToCity(const Line& buttons, std::function<void(CityInfo&)> act) {
    BindLine(buttons, [this, act] {
        if (m_currentCity.empty()) return MessageBox::Show("请选择城市！！！");
        act(City(m_currentCity));
    });
}

void CheatMakerCityPage::Open() {
    DrawPlaces(m_mapRoot);
    SetCityInfo();
}

void CheatMakerCityPage::SetCityInfo() {
    // This is a copy, for display only; edits must go to City(m_currentCity). With no city chosen
    // a default CityInfo stands in, and its empty name shows as dashes.
    const CityInfo city = m_currentCity.empty() ? CityInfo() : City(m_currentCity);
    ShowName(m_cityViewCityName, city.Name);
    ShowName(m_cityViewKingName, city.King());
    m_cityViewMoneyNum->SetText(std::to_string(city.Money()));
    m_cityViewDefense->SetText(std::to_string(city.Defense));
    m_cityViewGenerals->SetText(std::to_string(city.Generals.size()));
    m_mapRoot->Highlight(m_currentCity.empty() ? Names() : Names{city.Name});
}

void CheatMakerCityPage::ShowCity(const std::string& city) {
    // Keeps the name from the city's own record rather than the one passed in. The empty name is
    // not looked up; it clears the choice.
    m_currentCity = city.empty() ? city : City(city).Name;
    SetCityInfo();
}

void CheatMakerCityPage::PickCity() {
    CheatMakerView::ShowScrollView("选择城市", DataManager::Instance().GetCityList(), PickEntry::OfCity, m_currentCity,
                                   {this, &CheatMakerCityPage::ShowCity});
}

// get is a std::function so that it can take both a method, as for Money, and a plain field, as
// for Defense. set is a bare function pointer, so the lambdas given for it cannot capture
// anything.
void CheatMakerCityPage::PickAmount(const char* title, int step, std::function<int(const CityInfo&)> get,
                                    void (*set)(CityInfo&, int)) {
    const auto change = [this, set](const std::string& amount) {
        set(City(m_currentCity), Utility::GetDataInt(amount));
        SetCityInfo();
    };
    // With 3000 in the treasury, "3000" is passed as the present choice; a pick of "5000" becomes
    // 5000, goes to SetMoney, and the page is redrawn.
    CheatMakerView::ShowScrollView(title, NumberSteps(step, AmountSteps * step, step), PickEntry::OfNumber,
                                   std::to_string(get(City(m_currentCity))), {this, change});
}
