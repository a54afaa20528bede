/*
 * Leads the player through sending an army out of a city. One DispatchPlan holds the choices; the
 * buttons change it, and the panel is drawn again from it. The current step is not stored but read
 * from which root object is active. A target picked on the map goes through ConfirmWay to SendTo,
 * which either closes the panel or lets the player pick again. ShowTargets enters at the last step
 * with a party that the plan has mustered itself.
 */
#include "battle_ui/dispatch/CityBattlePanel_New.h"

#include "campaign/WorldMapControl.h"
#include "campaign/panels/CommandPanels.h"
#include "campaign/panels/InfoPanels.h"
#include "campaign/rules/Levy.h"
#include "campaign/rules/Marches.h"
#include "config/Labels.h"
#include "config/Language.h"
#include "court/Display.h"
#include "court/people/GeneralSelectPanel_New.h"
#include "ui/toolkit/FloatTipsControl.h"
#include "ui/toolkit/MessageBox.h"
#include "world/DataManager.h"
#include "world/GeneralNames.h"

#include <fmt/format.h>

COMPONENT(CityBattlePanel_New)
COMPONENT(CityBattleItem)

namespace {

constexpr int RowStep = 120, NobodyChosenText = 199;

void Tip(const std::string& text) {
    FloatTipsControl::Show(text);
    FloatTipsControl::Hide(); // after a while
}

// The figure is a pointer to a member, so the same code serves Strength and Intellect. An empty
// name means there is nobody to offer, and hides the button.
void OfferAbler(Ref<Object> button, const std::string& general, const char* gift, int GeneralInfo::*figure) {
    button->SetActive(!general.empty());
    if (!general.empty())
        Utility::SetText(button, fmt::format("改任{}\n{}更高：{}", general, gift, General(general).*figure));
}

} // namespace

void CityBattleItem::Show(const GeneralInfo& general, bool isGoing) {
    GeneralRow::Show(general);
    m_battleChoose->SetActive(isGoing);
}

void CityBattlePanel_New::Show(const std::string& city) {
    const CityPtr record = DataManager::Instance().GetCityInfo(city);
    if (const Ref<CityBattlePanel_New> panel = record ? View::Show() : nullptr) panel->InitView(record);
}

void CityBattlePanel_New::ShowTargets(const std::string& city) {
    const Names& garrison = City(city).Generals;
    // Checked before the panel opens, so that a city with nobody to spare gets only the message.
    if (FindSpares(City(city)).empty())
        return MessageBox::Show(garrison.empty() ? "城中无将。"
                                                 : "城中无将可抽：" + WhyTheyStay(garrison) +
                                                       "。\n若仍要发兵，请用「出征」自行点将。");
    Show(city);
    const Ref<CityBattlePanel_New> panel = Instance();
    // If no party can be mustered, the panel stays open at its first step.
    if (!panel || !panel->m_plan->MusterBest()) return;
    // Once set, even to an empty text, this marks a party that the player did not pick himself,
    // and Back reads it so. It has to be set before SetPicking, which puts it into the prompt.
    panel->m_whyOthersStay = panel->m_plan->WhyOthersStay();
    panel->SetPicking(true);
}

void CityBattlePanel_New::Created() {
    FloatTipsControl::DestroyView(); // it would lie over the titles
    BindClose(m_buttonBG, &CityBattlePanel_New::Back);
    if (m_buttonReturn) BindClick(m_buttonReturn, &CityBattlePanel_New::Back); // a MOD's view may have both
    BindClick(m_buttonAppointmentCancel, &CityBattlePanel_New::Back);
}

void CityBattlePanel_New::InitView(CityPtr city) {
    // The plan comes first, because the buttons and rows set up below all work through it.
    m_plan = std::make_shared<DispatchPlan>(std::move(city));
    if (const std::string hint = m_plan->WhereTheBestIs(); m_textHint && !hint.empty()) m_textHint->SetText(hint);
    BindWithArmy(m_buttonMax, [this] { m_plan->FillUp(); });
    BindWithArmy(m_buttonMin, [this] { m_plan->HandBack(); });
    BindWithArmy(m_buttonBattle, [this] {
        m_plan->ProposeOfficers();
        m_appointmentRoot->SetActive(true);
        ShowOfficers();
    });
    // The army's officers are chosen among those who go, the city's among those who stay.
    BindOffice(m_buttonArmyCommanderChange, &DispatchPlan::Going, &DispatchPlan::ArmyMajor);
    BindOffice(m_buttonArmyWiseChange, &DispatchPlan::Going, &DispatchPlan::ArmyWise);
    BindOffice(m_buttonCityCommanderChange, &DispatchPlan::Staying, &DispatchPlan::CityMajor);
    BindOffice(m_buttonCityWiseChange, &DispatchPlan::Staying, &DispatchPlan::CityWise);
    // Asks the plan again at the click, so it appoints whoever is abler by then. ShowOfficers also
    // renews the offer itself.
    BindClick(m_buttonAblerCommander, [this] {
        m_plan->ArmyMajor = m_plan->AblerCommander();
        ShowOfficers();
    });
    BindClick(m_buttonAblerWise, [this] {
        m_plan->ArmyWise = m_plan->AblerStrategist();
        ShowOfficers();
    });
    BindClick(m_buttonAppointmentOK, &CityBattlePanel_New::OnOfficersNamed);
    for (Ref<ColumnHead> head : m_listTitle)
        BindClick(head->Owner(), [this, key = head->m_key] {
            // Sorts the plan's own list. Rows find their general in it by index, so a new drawing
            // is all they need.
            Utility::SortGenerals(m_plan->Listed, key);
            Refresh();
        });

    m_list.OnSelected = {this, [this](int row) {
                             // When the plan refuses one more general, the tip says that an army
                             // takes five at most. The redraw follows either way, so the rows show
                             // what the plan really holds.
                             if (!m_plan->Toggle(m_plan->Listed.at(row))) Tip("一军至多五将，先撤下一人。");
                             Refresh();
                         }};
    m_list.FitPanel(m_panel, 2);
    m_list.Show(m_root, m_itemExample, RowStep, m_plan->Listed.size(), [this](CityBattleItem& row, int index) {
        const std::string& name = m_plan->Listed.at(index);
        row.Show(General(name), Holds(m_plan->Going, name));
    });
    Refresh();
}

// For buttons that make no sense without an army: if nobody is chosen, the player is told so and
// the call is left out. It can therefore count on at least one general in Going.
void CityBattlePanel_New::BindWithArmy(Ref<Object> button, Callback call) {
    BindClick(button, [this, call] {
        if (m_plan->Going.empty()) return MessageBox::Show(Utility::GetLanguageText(NobodyChosenText));
        call();
        Refresh();
    });
}

// Takes pointers to members rather than the values, so the candidates are read at the click and
// not at binding, when the party was not yet chosen.
void CityBattlePanel_New::BindOffice(Ref<Object> button, Names DispatchPlan::*candidates,
                                     std::string DispatchPlan::*office) {
    const auto appoint = [this, office](const std::string& name) {
        (*m_plan).*office = name;
        ShowOfficers();
    };
    BindClick(button, [=, this] { GeneralSelectPanel_New::Show((*m_plan).*candidates, {this, appoint}); });
}

void CityBattlePanel_New::Refresh() {
    m_textNum->SetText(Fraction(std::ssize(m_plan->Going), MostGeneralsInArmy));
    m_textReserve->SetText(ReservistsOf(*m_plan->City));
    m_list.Refresh();
}

void CityBattlePanel_New::ShowOfficers() {
    ShowOfficer(m_armyCommanderFace, m_textArmyCommanderName, m_plan->ArmyMajor);
    ShowOfficer(m_armyWiseFace, m_textArmyWiseName, m_plan->ArmyWise);
    ShowOfficer(m_cityCommanderFace, m_textCityCommanderName, m_plan->CityMajor);
    ShowOfficer(m_cityWiseFace, m_textCityWiseName, m_plan->CityWise);
    OfferAbler(m_buttonAblerCommander, m_plan->AblerCommander(), "武力", &GeneralInfo::Strength);
    OfferAbler(m_buttonAblerWise, m_plan->AblerStrategist(), "智力", &GeneralInfo::Intellect);
    // With nobody left behind there is no one to appoint in the city, so a note is shown instead
    // of both buttons.
    for (Ref<Object> button : {m_buttonCityCommanderChange, m_buttonCityWiseChange})
        button->SetActive(!m_plan->Staying.empty());
    m_textNobodyStays->SetActive(m_plan->Staying.empty());
    m_toggleIsPrisons->Owner().SetActive(!m_plan->City->Prisons().empty());
    m_textRulerGoes->SetActive(Holds(m_plan->Going, m_plan->City->King()));
}

// Whoever leaves nobody behind gives the place away.
void CityBattlePanel_New::OnOfficersNamed() {
    if (!m_plan->Staying.empty()) return SetPicking(true);
    const Callback pick = {this, [this] { SetPicking(true); }};
    MessageBox::Show(m_plan->City->Name + "再无一将留守：大军一走便成无主之地，任人来取。", pick, {},
                     {.ok = "仍要发兵", .cancel = "返回"});
}

// The panel, the city's command menu and the map's picking mode change together here. Switching
// one of them elsewhere would leave the others in the wrong step.
void CityBattlePanel_New::SetPicking(bool isPicking) {
    m_panelRoot->SetActive(!isPicking);
    m_selectTargetRoot->SetActive(isPicking);
    if (const auto menu = CityCommandPanel_New::Instance()) menu->Owner().SetActive(!isPicking);
    if (isPicking) {
        // Only a party from ShowTargets brings reasons why the others stay; for one picked by hand
        // the text is empty and the prompt ends without them.
        const std::string why = m_whyOthersStay.value_or(""), others = why.empty() ? "" : "　城中余将：" + why;
        Utility::SetText(m_selectTargetRoot, TellOfParty(m_plan->ArmyMajor, m_plan->Going) +
                                                 "待发\n请点选目标城池（右键或Esc返回）" + others);
    }
    WorldMapControl& map = WorldMapControl::Instance();
    if (!isPicking) return map.EndPick();
    map.BeginPick({this, &CityBattlePanel_New::OnTargetCitySelect}, m_plan->WaysOut(), m_plan->Prospect());
}

// The city is copied into the callback, since the reference may be gone by the time the player
// answers. Declining puts him back to picking.
void CityBattlePanel_New::OnTargetCitySelect(const std::string& city) {
    ConfirmWay(m_plan->Prospect(), city, {this, [this, city](const Names& detour) { SendTo(city, detour); }},
               {this, [this] { SetPicking(true); }});
}

void CityBattlePanel_New::SendTo(const std::string& city, const Names& detour) {
    // Must be set before Send, and is read only now so that the player's last choice counts.
    m_plan->TakesPrisoners = m_toggleIsPrisons->IsOn();
    // A failure may come without a text; then no message appears, but picking begins again all the
    // same.
    if (const Outcome sent = m_plan->Send(city, detour); !sent) {
        if (!sent.text.empty()) MessageBox::Show(sent.text);
        return SetPicking(true);
    }
    BackToMap();
}

void CityBattlePanel_New::BackToMap() {
    CityCommandPanel_New::DestroyView();
    DestroyView();
    ResumeMap();
}

void CityBattlePanel_New::Back() {
    // The map step has to be tested first: SetPicking leaves m_appointmentRoot switched on, so
    // testing that one first would take the wrong step back. For the same reason, ending the pick
    // brings the officers into view again.
    if (m_selectTargetRoot->Active()) {
        SetPicking(false);
        // Asks whether there is a value, not whether the text is empty. The player never saw the
        // earlier steps on this way in, so he goes straight to the map.
        if (m_whyOthersStay) return BackToMap();
        WorldMapControl::Instance().SetCameraMoveToCity(m_plan->City->Name, {});
    } else if (m_appointmentRoot->Active()) {
        m_appointmentRoot->SetActive(false);
    } else {
        DestroyView();
    }
}
