/*
 * Puts a speaker's words, the spoils and the ways to go on over the war report. Show and Offer
 * share Open and differ in their buttons: one way on after a finished war, or fighting, choosing
 * and retreating between battles. The report is a view of its own, so Leave has to remove both.
 */
#include "battle_ui/select/WarOutcomePanel.h"

#include "campaign/panels/WarReportPanel.h"
#include "config/Labels.h"
#include "config/Spoken.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"
#include "ui/toolkit/Portraits.h"
#include "world/World.h"

COMPONENT(WarOutcomePanel)

namespace {

enum LanguageText { WarWon = 221, WarLost = 222 };

} // namespace

Ref<WarOutcomePanel> WarOutcomePanel::Open(const WarReport& report, const std::string& speaker,
                                           const std::string& words) {
    WarReportPanel::Show(report);
    const Ref<WarOutcomePanel> panel = View::Show();
    // The report is already open at this point, so callers that get null still have to call Leave.
    if (!panel) return nullptr;
    Views::Rest(Views::SurpriseSeconds); // or the press that closed a line would skip it
    Utility::SetGeneralFace(panel->m_face, speaker);
    panel->m_textWords->SetText(words);
    panel->m_textSpoils->SetText(report.spoils);
    return panel;
}

void WarOutcomePanel::Leave() {
    WarReportPanel::DestroyView();
    DestroyView();
}

void WarOutcomePanel::Show(const WarReport& report, const Callback& then) {
    const std::string& king = World::Current().CurrentKing;
    const Ref<WarOutcomePanel> panel = Open(report, king, Utility::SpokenText(king, report.hasWon ? WarWon : WarLost));
    const auto leave = [then] {
        Leave();
        then();
    };
    // Without a panel there is no button to press, so `then` runs right away.
    if (!panel) return leave();
    panel->m_buttonChoose->SetActive(false);
    panel->BindClose(panel->m_buttonGoOn, leave);
}

void WarOutcomePanel::Offer(const WarReport& report, const BattleReport& told, const Next& next) {
    const Ref<WarOutcomePanel> panel = Open(report, told.speaker, Utility::AsSentence(told.line));
    if (!panel) return Leave();
    const bool isProposed = !next.general.empty();
    panel->m_buttonChoose->SetActive(isProposed);
    // Three labels: a proposed general is sent out, is sent out with only the result shown, or,
    // with nobody proposed, the player is asked to pick.
    Utility::SetText(panel->m_buttonGoOn,
                     isProposed ? next.general + (next.isHurried ? "出战，直看战果" : "出战") : "点将");
    panel->BindClose(panel->m_buttonChoose, &WarOutcomePanel::Leave);
    panel->m_buttonRetreat->SetActive(!report.hasWon);
    panel->BindClick(panel->m_buttonRetreat, next.retreat);
    // Copies `next`, which belongs to the caller and may be gone when the button is pressed. With
    // nobody proposed, leaving is all it does, and the selection panel is there to choose from.
    panel->BindClick(panel->m_buttonGoOn, [=] {
        Leave();
        if (isProposed) next.fight();
    });
}
