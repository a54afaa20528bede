/*
 * Fills one panel for a city and one for an army, with figures where the viewer may know them and
 * "--" elsewhere. In both, the static Show makes the view, stores whether the player owns the
 * subject and only then calls Fill, which reads that flag. The city panel keeps its city while it
 * is open, because its buttons change the city or act on it later. The army panel reads its army
 * once and doesn't keep it.
 */
#include "campaign/panels/InfoPanels.h"

#include "campaign/panels/CommandPanels.h"
#include "campaign/rules/Challenge.h"
#include "campaign/rules/Takeover.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/script/LuaFunctionHelper.h"
#include "court/Display.h"
#include "court/people/GeneralSelectPanel_New.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"
#include "world/GamePublic.h"
#include "world/Recruiting.h"

COMPONENT(CityInfoPanel_New)
COMPONENT(ArmyInfoPanel_New)

namespace {

constexpr const char* Unknown = "--";

void ShowName(Ref<Text> label, const std::string& name) {
    label->SetText(NameOrDashes(name));
}

void ShowIf(bool isKnown, Ref<Text> label, const std::string& figure) {
    label->SetText(isKnown ? figure : Unknown);
}

// The figure is worked out by the caller before isKnown is looked at, so it must be computable for
// a city or army whose figures stay hidden.
void ShowIf(bool isKnown, Ref<Text> label, std::int64_t figure) {
    ShowIf(isKnown, label, Utility::Grouped(figure));
}

// When generals take in men is the scripts' rule.
std::string WordOnReservists(const CityInfo& city) {
    // Having none at all is explained by WhyNoReservists; as soon as one is left, the script is
    // asked, and it gets only the city's name.
    if (city.Reservist <= 0) return WhyNoReservists(city);
    return LuaFunctionHelper::AskHook("Realm.WhyUnfilled", {city.Name}).Text();
}

} // namespace

void ShowOfficer(Ref<Object> face, Ref<Text> label, const std::string& name) {
    Utility::SetGeneralFace(face, name);
    ShowName(label, name);
}

void CityInfoPanel_New::Show(CityPtr city, bool isOwner) {
    const Ref<CityInfoPanel_New> panel = View::Show();
    // Without a view no close button will ever resume the map, so it is resumed here, whoever owns
    // the city.
    if (!panel) return ResumeMap();
    panel->m_cityInfo = std::move(city);
    panel->m_isOwner = isOwner;
    panel->Fill();
}

void CityInfoPanel_New::Created() {
    BindClose(m_buttonBG, [this] {
        if (!m_isOwner) ResumeMap();
        DestroyView();
    });
    BindClick(m_buttonChangeCommander, [this] { Appoint(&CityInfo::Major); });
    BindClick(m_buttonChangeWise, [this] { Appoint(&CityInfo::Wise); });
}

void CityInfoPanel_New::Fill() {
    const CityInfo& city = *m_cityInfo;
    // A place without a king is never own, even if the panel was opened with isOwner true. This
    // hides its officers and both appointment buttons.
    const bool isHeld = !city.King().empty(), isOwn = isHeld && m_isOwner;
    ShowName(m_textCityName, city.Name);
    ShowName(m_textKingName, city.King());
    ShowOfficer(m_faceCommander, m_textCommanderName, isHeld ? city.Major : "");
    ShowOfficer(m_faceWise, m_textWiseName, isHeld ? city.Wise : "");
    ShowIf(isOwn, m_textGeneralNum, Fraction(city.Generals.size(), city.GeneralMax));
    ShowIf(isOwn, m_textSoldierNum, city.TotalSoldier());
    ShowIf(isOwn, m_textReserveNum, ReservistsOf(city));
    if (m_textNoReserve) m_textNoReserve->SetText(isOwn ? WordOnReservists(city) : "");
    // Unlike the men, money and population are also told of a place without owner; only another
    // king's city hides them.
    ShowIf(isOwn || !isHeld, m_textMoney, city.Money());
    ShowIf(isOwn || !isHeld, m_textPopulation, city.Population);
    ShowIf(isOwn, m_textDefense, city.Defense);
    m_buttonChangeCommander->SetActive(isOwn);
    m_buttonChangeWise->SetActive(isOwn);
    const bool isGate = GamePublic::Instance().CheckIsFuben(city.Name), isFree = !isHeld && !isGate;
    Ref(m_textSecret->Owner())->SetActive(isGate || (isHeld && !isOwn));
    if (isHeld && !isOwn) m_textSecret->SetText("一城虚实，临战方知；\n一国兵将，可看「天下」");
    // Must come after the line above: a gate that is held by another king would otherwise show the
    // general words instead of what opens it.
    if (isGate) {
        const XMLDataFuben& gate = LuaDataManager::Fuben.At(city.Name);
        m_textSecret->SetText(WordOnGate(gate) + "。\n" + WordOnKey(gate));
    }
    if (m_takeover) m_takeover->SetActive(isFree);
    if (m_takeover && isFree) OfferTakeover();
}

// An army already on its way rules out sending a governor, so nobody is looked for then. In both
// cases without a man the button goes and the text gives the reason.
void CityInfoPanel_New::OfferTakeover() {
    const ArmyPtr army = FindArmyBoundFor(*m_cityInfo);
    const GeneralPtr man = army ? nullptr : FindGovernorFor(*m_cityInfo);
    m_buttonTakeover->SetActive(bool(man));
    if (!man) return m_textTakeover->SetText(army ? army->Major + "部已在途中" : "近处无将可遣");
    m_textTakeover->SetText(man->City() + "的" + man->Name + "可往镇守");
    BindClick(m_buttonTakeover, [this, man] {
        // A refusal is shown as a message and leaves the panel open with its offer; only a
        // governor really sent closes it.
        if (const Outcome sent = SendGovernor(*man, *m_cityInfo); !sent) return MessageBox::Show(sent.text);
        ResumeMap();
        DestroyView();
    });
}

// The office is a pointer to a member, so one method serves both buttons: with &CityInfo::Wise the
// chosen name is written to the city's Wise. Fill then repaints the face and the name.
void CityInfoPanel_New::Appoint(std::string CityInfo::*office) {
    if (!m_cityInfo) return;
    GeneralSelectPanel_New::Show(m_cityInfo->Generals, {this, [this, office](const std::string& name) {
                                                            (*m_cityInfo).*office = name;
                                                            Fill();
                                                        }});
}

void ArmyInfoPanel_New::Show(ArmyPtr army, bool isOwner) {
    const Ref<ArmyInfoPanel_New> panel = View::Show();
    if (!panel) return ResumeMap();
    panel->m_isOwner = isOwner;
    panel->Fill(*army);
}

void ArmyInfoPanel_New::Created() {
    BindClose(m_buttonBG, [this] {
        if (!m_isOwner) ResumeMap();
        DestroyView();
    });
}

void ArmyInfoPanel_New::Fill(const ArmyInfo& army) {
    ShowOfficer(m_faceCommander, m_textCommanderName, army.Major);
    ShowOfficer(m_faceWise, m_textWiseName, army.Wise);
    ShowName(m_textKingName, army.King);
    ShowName(m_textFromCity, army.CityFrom);
    ShowName(m_textTargetCity, army.CityTo);
    // Names and route are shown to everybody; only the two counts depend on the owner.
    ShowIf(m_isOwner, m_textGeneralNum, army.Generals.size());
    ShowIf(m_isOwner, m_textSoldierNum, army.SoldierNum());
}
