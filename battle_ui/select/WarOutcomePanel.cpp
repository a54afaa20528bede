#include "battle_ui/select/WarOutcomePanel.h"

#include "battle/WarControl.h"
#include "campaign/panels/WarReportPanel.h"
#include "campaign/rules/MapNews.h"
#include "config/Labels.h"
#include "config/Spoken.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/Portraits.h"
#include "world/World.h"

COMPONENT(WarOutcomePanel)

namespace {

enum LanguageText { WarWon = 221, WarLost = 222 };

} // namespace

void WarOutcomePanel::Show(const WarReport& report, const Callback& then) {
    WarReportPanel::Show(report);
    const Ref<WarOutcomePanel> panel = View::Show();
    if (!panel) {
        WarReportPanel::DestroyView();
        return void(then());
    }
    panel->m_then = then;
    panel->Fill(report);
}

void WarOutcomePanel::Fill(const WarReport& report) {
    constexpr int RowStep = 156;
    const std::string& king = World::Current().CurrentKing;
    Utility::SetGeneralFace(m_face, king);
    m_textWords->SetText(Utility::SpokenText(king, report.hasWon ? WarWon : WarLost));
    m_textSpoils->SetText(report.spoils);
    if (report.hasWon) m_verdicts = CaptivesOfWar(WarControl::Instance());
    m_captives->SetActive(!m_verdicts.empty());
    m_list.FitPanel(m_captives, 1);
    m_list.Show(m_listPrisonRoot, m_itemExamplePrision, RowStep, m_verdicts.size(),
                [this](BattleSelectPrisonerItem& row, int index) {
                    row.Show(m_verdicts[index], {this, [this, index](Fate fate) { m_verdicts[index].fate = fate; }});
                });
    BindClose(m_buttonGoOn, &WarOutcomePanel::GoOn);
}

// Who is to die, or goes free, has a last word, which passes by itself.
void WarOutcomePanel::GoOn() {
    constexpr float WordsSeconds = 3;
    const auto [speaker, words] = LastWords(m_verdicts);
    const std::string announcement = CarryOut(m_verdicts, WarControl::Instance());
    if (std::ranges::any_of(m_verdicts, [](const Verdict& verdict) { return verdict.fate != Fate::Prison; }))
        MapNews::Instance().Passing.push_back(announcement);
    if (words.empty()) return Leave();
    Owner().SetActive(false);
    DialoguePanel::ShowFor(WordsSeconds, speaker, words, {this, &WarOutcomePanel::Leave});
}

void WarOutcomePanel::Leave() {
    const Callback then = m_then;
    WarReportPanel::DestroyView();
    DestroyView();
    then();
}
