/*
 * Shows one side of the war: its leaders, the list of its generals and the details of the selected
 * one. Selecting a row runs Refresh, which redraws the leaders and the details and then calls
 * OnSelected, so that the owner can react. The rows stand in the order of m_listGenerals, which is
 * how a selected index leads back to a general.
 */
#include "battle_ui/select/WarSidePanel.h"

#include "battle/WarControl.h"
#include "battle_ui/rules/Outlook.h"
#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "court/Display.h"
#include "engine/view/Control.h"
#include "engine/view/Slider.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"

COMPONENT(BattleSelectItem)
COMPONENT(Explained)
COMPONENT(WarSidePanel)

using Utility::SetLanguageText;

namespace {

constexpr int RowStep = 200;
enum LanguageText { InFront = 212, AtTheBack = 213 };

// A general still able to fight has no fate to show. Captivity is checked before defeat, since a
// captive is out of action too.
std::string FateOf(const GeneralInfo& general) {
    if (general.IsActive) return "";
    if (!general.Prisoner().empty()) return "被俘";
    return "败退";
}

} // namespace

void BattleSelectItem::Show(const GeneralInfo& general, Side side) {
    GeneralRow::Show(general);
    Utility::SetGeneralFace(m_buttonBG, general.Name);
    Utility::SetButtonEnable(m_buttonBG, general.IsActive);
    // The enemy's rows can be seen but not tapped; his general is selected by code alone.
    Ref(m_buttonBG->Get<Box>())->Untouchable = side == Side::Left;
    m_textFate->SetText(FateOf(general));
}

void Explained::Created() {
    Ref(Owner().Get<Control>())->OnHover = {this, [this](bool isPointedAt) { m_note->SetActive(isPointedAt); }};
}

void Explained::Tell(const std::string& text) {
    m_text->SetText(text);
    // The note starts hidden with each new text and appears only while pointed at. With no text
    // the whole element goes, so there is nothing to point at.
    m_note->SetActive(false);
    Owner().SetActive(!text.empty());
}

void WarSidePanel::Show(Side side, const std::string& chosen) {
    m_side = side;
    m_listGenerals = GeneralsOf(WarControl::Instance(), side);
    // Set before the first selection, which needs it to fill the details.
    m_list.OnSelected = {this, &WarSidePanel::Refresh};
    m_list.Show(m_listRoot, m_itemExample, RowStep, m_listGenerals.size(),
                [this](BattleSelectItem& row, int index) { row.Show(*m_listGenerals.at(index), m_side); });
    // The player's side falls back on the first row, in case `chosen` isn't in the list. The
    // enemy's side has no such fallback and may stay without a selection.
    if (side == Side::Right) m_list.Select(0);
    Select(chosen);
    // With nobody selected no handler has drawn the panel yet, so the leaders are shown from here.
    if (!Selected()) Refresh();
}

// A name that isn't in the list, such as an empty one, leaves the selection as it is.
void WarSidePanel::Select(const std::string& general) {
    const auto found = std::ranges::find(m_listGenerals, general, &GeneralInfo::Name);
    if (found != m_listGenerals.end()) m_list.Select(found - m_listGenerals.begin());
}

GeneralPtr WarSidePanel::Selected() const {
    return m_list.Selected() ? m_listGenerals.at(*m_list.Selected()) : nullptr;
}

void WarSidePanel::SelectBeside(int way) {
    const int count = m_list.Count();
    // Goes round at both ends: with 4 rows, -1 from row 0 gives (0 - 1 + 4) % 4 = 3, and +1 from
    // row 3 gives 0. Adding the count keeps the remainder from being negative.
    if (m_list.Selected()) m_list.Select((*m_list.Selected() + way + count) % count);
}

void WarSidePanel::Refresh() {
    ShowLeaders();
    m_face->SetActive(false);
    if (const GeneralPtr general = Selected()) ShowDetails(*general);
    // Called even when nobody is selected, so that the owner can disable what needs a general.
    OnSelected();
}

void WarSidePanel::ShowLeaders() {
    const WarHandover& war = WarControl::Instance();
    const auto& generals = DataManager::Instance().Generals;
    const GeneralPtr commander = generals.ValueOr(war.GetMajorName(m_side));
    const GeneralPtr strategist = generals.ValueOr(war.GetWiseName(m_side));
    const auto skill = strategist ? LuaDataManager::Wise.Get(std::to_string(strategist->UseWiseSkill)) : nullptr;
    // The strategist's king comes first, and the commander's is used only when there is no
    // strategist.
    SetLanguageText(m_textKing, strategist ? strategist->King() : commander ? commander->King() : "");
    SetLanguageText(m_textCommander, commander ? commander->Name : "");
    SetLanguageText(m_textWise, strategist ? strategist->Name : "");
    SetLanguageText(m_textBuff, skill ? skill->NAME : "");
    // A skill is only found through a strategist, so he can't be null where there is one.
    m_aboutBuff->Tell(skill ? WordOnPlan(strategist->UseWiseSkill, m_side) + "\n武将自有的本领另计，开战时报出。" : "");
}

void WarSidePanel::ShowDetails(const GeneralInfo& general) {
    const auto force = LuaDataManager::Force.Get(general.UseForce);
    const auto formation = LuaDataManager::Battle.Get(general.UseBattleArray);
    Utility::SetGeneralFace(m_face, general.Name);
    SetLanguageText(m_textGeneralName, general.Name);
    SetLanguageText(m_textForce, force ? force->Name : "");
    SetLanguageText(m_textFormation, formation ? formation->Name : "");
    // Position 1 is the front, and any other value is shown as the back.
    Utility::GetLanguageText(general.BattlePosition == 1 ? InFront : AtTheBack, m_textPosition);
    ShowNumber(m_textLevel, general.Level);
    ShowNumber(m_textStrength, general.Strength);
    ShowNumber(m_textIntellect, general.Intellect);
    ShowNumber(m_textSoldierNum, general.Men());
    ShowNumber(m_textMorale, general.Morale());
    ShowNumber(m_textTired, general.Tired());
    ShowGauge(m_sliderHP, m_textHP, general.CurHP(), general.BaseHP);
    ShowGauge(m_sliderMP, m_textMP, general.CurMP(), general.BaseMP);
}
