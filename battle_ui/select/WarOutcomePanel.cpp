#include "battle_ui/select/WarOutcomePanel.h"

#include "battle/WarControl.h"
#include "campaign/panels/WarReportPanel.h"
#include "config/Spoken.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Portraits.h"
#include "world/World.h"

COMPONENT(WarOutcomePanel)

namespace {

enum LanguageText { WarWon = 221, WarLost = 222 };

} // namespace

void WarOutcomePanel::Show(const WarReport& report, const Callback& then) {
    WarReportPanel::Show(report);
    const auto leave = [then] {
        WarReportPanel::DestroyView();
        DestroyView();
        then();
    };
    const Ref<WarOutcomePanel> panel = View::Show();
    if (!panel) return leave();
    panel->Fill(report);
    panel->BindClose(panel->m_buttonGoOn, leave);
}

void WarOutcomePanel::Fill(const WarReport& report) {
    const std::string& king = World::Current().CurrentKing;
    WarControl::Instance().HasCostDearly = HasCostDearly(report);
    Utility::SetGeneralFace(m_face, king);
    m_textWords->SetText(Utility::SpokenText(king, report.hasWon ? WarWon : WarLost));
    m_textSpoils->SetText(report.spoils);
}
