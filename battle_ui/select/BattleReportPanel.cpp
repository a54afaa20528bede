/*
 * Fills the report page after a battle or at the end of a war. The panel works out who lost, which
 * men to count and who was taken, and hands each side's numbers to a BattleToll. Both tolls get
 * the same full-bar value, so their bars can be compared with each other. A war's end outside a
 * tournament shows totals under the commanders; otherwise the two generals who fought are shown.
 */
#include "battle_ui/select/BattleReportPanel.h"

#include "campaign/rules/WarReport.h"
#include "config/Labels.h"
#include "court/Display.h"
#include "engine/view/Slider.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/GamePublic.h"

#include <fmt/format.h>

COMPONENT(BattleToll)
COMPONENT(BattleReportPanel)

namespace {

// For a whole war this looks through all generals of the loser, for a battle only at the one who
// fought and his aide. A name that belongs to no general is passed over. Those who hold no
// captor's name in Prisoner() got away and are dropped.
std::vector<GeneralPtr> TakenOf(const WarHandover& war, Side loser, bool inWholeWar) {
    std::vector<GeneralPtr> beaten;
    if (inWholeWar)
        beaten = GeneralsOf(war, loser);
    else
        for (const std::string& name : {war.GeneralName(loser), war.AideName(loser)})
            if (const GeneralPtr general = DataManager::Instance().Generals.ValueOr(name)) beaten.push_back(general);
    std::erase_if(beaten, [](const GeneralPtr& general) { return general->Prisoner().empty(); });
    return beaten;
}

// "生擒敌将", and how many when there may be more than faces.
std::string FateOf(size_t taken, bool isEnemy) {
    // From two on the text carries the number: three enemies taken give "生擒3将". One or none is
    // worded without it.
    if (taken > 1) return isEnemy ? fmt::format("生擒{}将", taken) : fmt::format("{}将被擒", taken);
    return taken ? isEnemy ? "生擒敌将" : "我将被擒" : isEnemy ? "敌将败退" : "我将败退";
}

std::string WhoIsLeft(const WarHandover& war) {
    const auto left = [&](Side side) { return std::ranges::count_if(GeneralsOf(war, side), &GeneralInfo::IsActive); };
    return fmt::format("敌军尚有{}将，我军尚有{}将", left(Side::Left), left(Side::Right));
}

} // namespace

void BattleToll::Show(const GeneralInfo& general, int menBefore, int menLeft, int most, bool isBeaten) {
    Utility::SetGeneralFace(m_face, general.Name);
    Utility::SetLanguageText(m_textName, general.Name);
    m_flag->Show(general.King());
    m_beaten->SetActive(isBeaten);
    if (most == 0) { // a duel
        m_textMen->SetText("体力 " + Fraction(general.CurHP(), general.BaseHP));
        m_sliderBefore->SetValue(0);
        // The divisor is kept at 1 or more, so a general without base life can't cause a division
        // by zero.
        m_sliderAfter->SetValue(float(general.CurHP()) / std::max(general.BaseHP, 1));
        return;
    }
    m_textMen->SetText(fmt::format("兵 {} → {}", menBefore, menLeft));
    // The cast keeps the fraction, which whole-number division would cut to 0. With 1000 as the
    // most, 800 men before and 300 left fill the bars to 0.8 and 0.3.
    m_sliderBefore->SetValue(float(menBefore) / most);
    m_sliderAfter->SetValue(float(menLeft) / most);
}

void BattleReportPanel::Show(const WarHandover& war, PerSide<int> menLeft, bool isWarOver) {
    const bool hasWon = war.WarResult == WarHandover::Win;
    // Whatever isn't a win counts as a defeat of the right side, the player's.
    const Side loser = hasWon ? Side::Left : Side::Right;
    Owner().SetActive(true);
    m_won->SetActive(hasWon);
    m_lost->SetActive(!hasWon);
    m_sceneWon->SetActive(isWarOver && hasWon);
    m_sceneLost->SetActive(isWarOver && !hasWon);
    m_textTitle->SetText(isWarOver ? hasWon ? "大获全胜" : "全军败北" : hasWon ? "此战得胜" : "此战失利");

    // The end of a war tells of all its battles, under their commanders.
    const bool tellsWar = isWarOver && !GamePublic::Instance().IsTournament();
    PerSide<int> menBefore = war.MenBefore;
    if (tellsWar)
        for (Side side : BothSides) {
            menLeft[side] = MenOf(war, side);
            // The men before the war are rebuilt from its end: 3000 left and 1200 fallen make
            // 4200.
            menBefore[side] = menLeft[side] + war.MenFallen[side];
        }
    // The larger side fills its bar. If neither had men this is 0, and both tolls show life
    // instead.
    const int most = std::max(menBefore.left, menBefore.right);
    for (Side side : BothSides) {
        const GeneralPtr commander = DataManager::Instance().Generals.ValueOr(war.GetMajorName(side));
        (side == Side::Left ? m_left : m_right)
            ->Show(tellsWar && commander ? *commander : General(war.GeneralName(side)), menBefore[side], menLeft[side],
                   most, side == loser);
    }

    const std::vector<GeneralPtr> taken = TakenOf(war, loser, isWarOver);
    m_textTaken->SetText(FateOf(taken.size(), hasWon));
    // Goes over all faces, so that those beyond the number taken are reset too. Captives beyond
    // the number of faces appear only in the count above.
    for (size_t i = 0; i < m_taken.size(); ++i)
        Utility::SetGeneralFace(m_taken[i], i < taken.size() ? taken[i]->Name : "");
    m_textGained->SetText(tellsWar ? FateAndCost(war, hasWon, war.MenFallen) : WhoIsLeft(war));
}
