/*
 * Lets the player settle the fate of each captive, and then goes on to the end of the war. The
 * rows write their choices straight into m_verdicts, and nothing happens to the generals until the
 * OK button passes that list to LastWords and CarryOut. The picture above the list is dyed in the
 * colours of the two forces.
 */
#include "battle_ui/select/BattleSelectPrisonPanel_New.h"

#include "battle/WarControl.h"
#include "campaign/panels/WarReportPanel.h"
#include "config/Labels.h"
#include "engine/view/Image.h"
#include "engine/view/Toggle.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/GeneralInfo.h"
#include "world/World.h"

COMPONENT(BattleSelectPrisonerItem)
COMPONENT(BattleSelectPrisonPanel_New)

using Fate = Verdict::Fate;

void BattleSelectPrisonerItem::Show(const Verdict& verdict, Handler<Fate> onChosen) {
    GeneralRow::Show(*verdict.prisoner);
    if (m_textLevel) m_textLevel->SetText("Lv." + std::to_string(verdict.prisoner->Level));

    const auto offer = [&](Ref<Toggle> toggle, Fate fate) {
        toggle->SetOnSilently(fate == verdict.fate);
        toggle->OnChanged = [=](bool isOn) {
            // Switching from one toggle to another changes both. Only the one that goes on
            // reports, or the fate just given up could overwrite the new one.
            if (isOn) onChosen(fate);
        };
    };
    offer(m_togglePrison, Fate::Prison);
    offer(m_toggleRelease, Fate::Release);
    offer(m_toggleKill, Fate::Kill);
}

void BattleSelectPrisonPanel_New::Ask(const Callback& then) {
    const WarHandover& war = WarControl::Instance();
    // Checked before anything opens. With no victory, no captives or no panel, the next step runs
    // at once, so the war doesn't get stuck here.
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
    m_list.Show(
        m_listPrisonRoot, m_itemExamplePrision, RowStep, m_verdicts.size(),
        [this](BattleSelectPrisonerItem& row, int index) {
            // Each row finds its verdict by index, so m_verdicts must keep its size and order
            // while the list is shown.
            row.Show(m_verdicts.at(index), {this, [this, index](Fate fate) { m_verdicts.at(index).fate = fate; }});
        });
    BindClick(m_buttonPrisonOK, &BattleSelectPrisonPanel_New::OnButtonPrisonComplete);
}

void BattleSelectPrisonPanel_New::Dye() {
    const std::string& king = World::Current().CurrentKing;
    if (m_standard) m_standard->Show(king);
    if (m_ours) m_ours->Tint = RealmColors::Of(king).cloth;
    // The first captive has his own place, so the others start with the second: three captives
    // show two of these figures.
    for (size_t other = 0; other < m_others.size(); ++other) m_others[other]->SetActive(other + 1 < m_verdicts.size());
    if (m_verdicts.empty()) return;
    for (size_t place = 0; place < std::min(m_heads.size(), m_verdicts.size()); ++place)
        Utility::SetGeneralHead(m_heads[place], m_verdicts.at(place).prisoner->Name);
    // All who kneel wear the colour of the first captive's king. The return above makes sure that
    // there is a first.
    const Color cloth = RealmColors::Of(m_verdicts.front().prisoner->King()).cloth;
    for (const Ref<Image>& robe : m_theirs) robe->Tint = cloth;
}

void BattleSelectPrisonPanel_New::OnButtonPrisonComplete() {
    const WarHandover& war = WarControl::Instance();
    // A second press would carry out the verdicts again, and move the kings' closeness twice.
    Utility::SetButtonEnable(m_buttonPrisonOK, false);
    const auto [speaker, words] = LastWords(m_verdicts);
    Say(speaker, words);
    // CarryOut runs while the arguments are built, so the fates are already applied when the
    // announcement appears; closing it only leads on.
    DialoguePanel::ShowWhole(war.GetMajorName(Side::Right), CarryOut(m_verdicts, war), m_then);
}
