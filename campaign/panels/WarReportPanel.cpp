/*
 * Shows how a battle or a war ended. The panel picks title, stamp and picture from the report's
 * flags, then gives each party to a WarToll, which draws its bars and passes its fighters on to
 * the WarFate places. The enemy is the first of the parties and stands at the left, the player at
 * the right, and both are drawn to one scale.
 */
#include "campaign/panels/WarReportPanel.h"

#include "battle/men/Looks.h"
#include "config/Labels.h"
#include "court/Display.h"
#include "engine/view/Image.h"
#include "engine/view/Slider.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/GeneralInfo.h"

#include <fmt/format.h>

COMPONENT(WarFate)
COMPONENT(WarToll)
COMPONENT(WarReportPanel)

namespace {

std::string Change(const char* what, int before, int left) {
    return fmt::format("{} {}→{}", what, before, left);
}

// The first match counts, so the order matters: a dear victory comes before a hard one, and both
// before the plain ones. With 1000 men, 499 left make a hard victory and 500 don't. A great
// victory needs more than twice the player's fallen: 901 against 450, not 900.
std::string TitleOf(const WarReport& report) {
    const auto& [enemy, own] = report.parties;
    if (!report.isOfWar) return report.hasWon ? "此阵得胜" : "此阵失利";
    if (report.hasWon && HasCostDearly(report)) return "惨胜";
    if (report.hasWon && own.menLeft * 2 < own.men) return "苦战得胜";
    // Equal losses count as having achieved nothing.
    if (report.hasHarried) return enemy.Fallen() > own.Fallen() ? "挫敌而还" : "无功而还";
    if (report.hasWon) return enemy.Fallen() > 2 * own.Fallen() ? "大获全胜" : "此战得胜";
    return own.generalsLeft ? "收兵而还" : "全军败北";
}

} // namespace

void WarFate::Show(const WarReport::Fighter& fighter) {
    using Fate = WarReport::Fate;
    // Picked by the number of the Fate, so the words must stand in the order of that enum.
    static constexpr const char* Words[] = {
        "无恙", "轻伤", "负伤", "败走", "<color=#24564A>获救</color>", "<color=#7E241B>被擒</color>"};
    Utility::SetFaceOf(m_face, fighter.general);
    Utility::SetLanguageText(m_textName, fighter.general->Name);
    m_textFate->SetText(Words[int(fighter.fate)]);
    m_gone->SetActive(fighter.fate == Fate::Fled || fighter.fate == Fate::Taken);
}

void WarToll::Show(const WarReport::Party& party, int most, bool isBeaten) {
    Utility::SetFaceOf(m_face, party.leader);
    Utility::SetLanguageText(m_textName, party.leader ? party.leader->Name : "");
    m_flag->Owner().SetActive(party.flag >= 0);
    m_flag->Show(RealmColors::OfFlag(party.flag));
    m_beaten->SetActive(isBeaten);
    // Where there are too many, the last place tells how many more.
    const size_t count = party.fighters.size(), shown = count > m_fates.size() ? m_fates.size() - 1 : count;
    // With six places, six fighters are all shown; of nine, five are shown and the text tells of
    // four more.
    for (size_t i = 0; i < m_fates.size(); ++i) {
        m_fates[i]->Owner().SetActive(i < shown);
        if (i < shown) m_fates[i]->Show(party.fighters[i]);
    }
    m_textMore->SetText(shown < count ? fmt::format("另有\n{}将", count - shown) : "");
    // most is the larger force of the two sides, so this needs both to be without men. The bar
    // then shows life instead, and the first slider is emptied.
    if (most == 0 && party.generals == 0 && party.leader) { // a duel
        m_textMen->SetText("体力 " + Fraction(party.leader->CurHP(), party.leader->BaseHP));
        m_sliderBefore->SetValue(0);
        m_sliderAfter->SetValue(float(party.leader->CurHP()) / std::max(party.leader->BaseHP, 1));
        return;
    }
    m_textMen->SetText((party.generals ? Change("将", party.generals, party.generalsLeft) + "　" : "") +
                       Change("兵", party.men, party.menLeft) +
                       (party.called ? fmt::format("，又召{}", party.called) : ""));
    // Both sides divide by the same most: beside 1000 men, an enemy of 800 with 200 left gets 0.8
    // and 0.2. The floor of 1 avoids dividing by zero.
    m_sliderBefore->SetValue(float(party.men) / std::max(most, 1));
    m_sliderAfter->SetValue(float(party.menLeft) / std::max(most, 1));
}

void WarReportPanel::Show(const WarReport& report) {
    if (const Ref<WarReportPanel> panel = View::Show()) panel->Fill(report);
}

void WarReportPanel::Fill(const WarReport& report) {
    // A war that was not won but has harried the enemy is neither victory nor defeat: it gets no
    // stamp, no picture and no beaten side.
    const bool hasWon = report.hasWon, hasLost = !hasWon && !report.hasHarried;
    m_won->SetActive(hasWon);
    m_lost->SetActive(hasLost);
    // A single battle gets its stamp but no picture.
    m_sceneWon->SetActive(report.isOfWar && hasWon);
    m_sceneLost->SetActive(report.isOfWar && hasLost);
    m_textTitle->SetText(TitleOf(report));

    const auto& [enemy, own] = report.parties;
    for (Ref<Image> cloth : m_cloths) cloth->Tint = RealmColors::OfFlag(own.flag).cloth;
    for (Ref<Image> cloth : m_theirCloths) cloth->Tint = RealmColors::OfFlag(enemy.flag).cloth;
    // The prefab may lack the figure and the party its leader, who is dereferenced below.
    if (m_victor && own.leader && report.isOfWar && hasWon) {
        const Dress dress = LookOfGeneral(*own.leader, Side::None, LiveryOf(*own.leader)).dress;
        m_victor->Show(dress.figure, dress.wear + ",fine", dress.spell);
    }
    const int most = std::max(enemy.men, own.men);
    m_left->Show(enemy, most, hasWon);
    m_right->Show(own, most, hasLost);

    m_textOutcome->SetText(report.outcome);
    m_textReason->SetText(report.reason);
    if (m_textCause) m_textCause->SetText(report.cause);
}
