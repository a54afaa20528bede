#include "battle_ui/select/BattleSelectPrisonPanel_New.h"

#include "battle/WarControl.h"
#include "campaign/panels/WarReportPanel.h"
#include "config/Labels.h"
#include "court/rules/Courtship.h"
#include "engine/view/Image.h"
#include "engine/view/Toggle.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/GeneralInfo.h"
#include "world/World.h"

COMPONENT(BattleSelectPrisonerItem)
COMPONENT(BattleSelectPrisonPanel_New)

void BattleSelectPrisonerItem::Show(const Verdict& verdict, Handler<Fate> onChosen) {
    GeneralRow::Show(*verdict.prisoner);
    if (m_textLevel) m_textLevel->SetText("Lv." + std::to_string(verdict.prisoner->Level));

    const auto offer = [&](Ref<Toggle> toggle, Fate fate) {
        toggle->SetOnSilently(fate == verdict.fate);
        toggle->OnChanged = [=](bool isOn) {
            if (isOn) onChosen(fate);
        };
    };
    offer(m_togglePrison, Fate::Prison);
    offer(m_toggleRelease, Fate::Release);
    offer(m_toggleKill, Fate::Kill);
}

void BattleSelectPrisonPanel_New::Ask(const Callback& then) {
    const WarHandover& war = WarControl::Instance();
    const bool hasCaptives = war.WarResult == WarHandover::Win && !CaptivesOfWar(war).empty();
    const Ref<BattleSelectPrisonPanel_New> panel = hasCaptives ? Show() : nullptr;
    if (!panel) return void(then());
    panel->m_then = then;
    WarReportPanel::DestroyView();
}

void BattleSelectPrisonPanel_New::Created() {
    constexpr int RowStep = 182;
    m_then = [] { WarControl::Instance().WarOverResult(); };
    m_verdicts = CaptivesOfWar(WarControl::Instance());
    Dye();
    m_list.FitPanel(m_panel, 2);
    m_list.Show(m_listPrisonRoot, m_itemExamplePrision, RowStep, m_verdicts.size(),
                [this](BattleSelectPrisonerItem& row, int index) {
                    row.Show(m_verdicts[index], {this, [this, index](Fate fate) { m_verdicts[index].fate = fate; }});
                });
    BindClick(m_buttonPrisonOK, &BattleSelectPrisonPanel_New::OnButtonPrisonComplete);
}

void BattleSelectPrisonPanel_New::Dye() {
    const std::string& king = World::Current().CurrentKing;
    if (m_standard) m_standard->Show(king);
    if (m_ours) m_ours->Tint = RealmColors::Of(king).cloth;
    for (size_t other = 0; other < m_others.size(); ++other) m_others[other]->SetActive(other + 1 < m_verdicts.size());
    if (m_verdicts.empty()) return;
    const GeneralInfo& first = *m_verdicts.front().prisoner;
    const bool isWoman = m_woman && Courtship::IsFemale(first.Type);
    if (m_woman) m_woman->SetActive(isWoman);
    if (m_man) m_man->SetActive(!isWoman);
    const Color cloth = RealmColors::Of(first.King()).cloth;
    for (const Ref<Image>& robe : m_theirs) robe->Tint = cloth;
}

void BattleSelectPrisonPanel_New::OnButtonPrisonComplete() {
    const WarHandover& war = WarControl::Instance();
    Utility::SetButtonEnable(m_buttonPrisonOK, false);
    const auto [speaker, words] = LastWords(m_verdicts);
    Say(speaker, words);
    DialoguePanel::ShowWhole(war.GetMajorName(Side::Right), CarryOut(m_verdicts, war), m_then);
}
