/*
 * Runs the screen between the battles of a war. Created fills both sides with the next pair, binds
 * the buttons and, if a battle has been fought, goes through Tell: a war that goes on leads to
 * OfferNext, a finished one to the closing words and then to the prisoners. Each selection on the
 * right side updates the buttons and the outlook. OnButtonFight hands the chosen pair to
 * WarControl and sets m_isPairNamed, after which the choice can no longer be changed here.
 */
#include "battle_ui/select/BattleSelectPanel_New.h"

#include "battle/WarControl.h"
#include "battle_ui/rules/Outlook.h"
#include "battle_ui/select/BattleSelectPrisonPanel_New.h"
#include "battle_ui/select/WarOutcomePanel.h"
#include "battle_ui/select/WarSidePanel.h"
#include "campaign/panels/WarReportPanel.h"
#include "campaign/rules/BattleResults.h"
#include "campaign/rules/War.h"
#include "config/Labels.h"
#include "config/Language.h"
#include "config/Spoken.h"
#include "core/GameStatesManager.h"
#include "court/people/SkillPanel_New.h"
#include "engine/Strings.h"
#include "engine/view/Image.h"
#include "engine/view/Toggle.h"
#include "magic/wise/WiseControl.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/FadePanel.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/GamePublic.h"
#include "world/GeneralInfo.h"

COMPONENT(BattleSelectPanel_New)

namespace {

enum LanguageText { WarWon = 221, WarLost = 222, OursFreed = 224, TheirsFreed = 225 };
constexpr size_t MostWords = 3;        // on the outlook, a line each
constexpr float RideOutSeconds = 0.4f; // of the curtain behind which the battle's pictures are decoded

WarControl& War() {
    return WarControl::Instance();
}

// Empty words stay empty, without the colour tags, as ShowOutlook drops only lines that are wholly
// empty.
std::string Warn(const std::string& words) {
    return words.empty() ? "" : "<color=#F2A08A>" + words + "</color>";
}

std::string ClosingWords() {
    const bool hasWon = War().Winner() == Side::Right;
    std::string words = Utility::SpokenText(War().GetMajorName(Side::Right), hasWon ? WarWon : WarLost);
    if (const std::string fate = FateOfCity(War(), hasWon); !fate.empty()) words += fate + "。";
    // These are the winner's own generals whom the loser had taken; the end of the war sets them
    // free. Those taken by the winner are dealt with in the prison panel.
    if (!CaptivesOf(War(), War().Winner()).empty())
        words += "\n" + Utility::GetLanguageText(hasWon ? OursFreed : TheirsFreed);
    return words;
}

// "我秦锐士克敌骑射；敌军凭城，每击多伤3点"
std::string WordOnGround(const GeneralInfo& own, const GeneralInfo& enemy) {
    Names words{WordOnTroops(own, enemy),
                WordOnWalls(War().GetCityDefense(Side::Right), War().GetCityDefense(Side::Left))};
    std::erase(words, "");
    return Join(words, "；");
}

std::string WordOnEnemysRest(const GeneralInfo& enemy) {
    // A side may have no strategist; skill 0 is passed on then.
    const GeneralPtr strategist = DataManager::Instance().Generals.ValueOr(War().GetWiseName(Side::Left));
    return WordOnRest(enemy, strategist ? strategist->UseWiseSkill : 0);
}

} // namespace

void BattleSelectPanel_New::AskToRetreat() {
    const auto retreat = [] {
        // The war is given up first, so that WarOverResult finds it already decided.
        GiveUp(War());
        War().WarOverResult();
    };
    MessageBox::Show(RetreatQuestion(War()), retreat, {});
}

void BattleSelectPanel_New::Created() {
    const std::optional<BattleReport> last = War().LastBattle;
    const PerSide<std::string> next = NextPair(War());
    // The left side comes first, because selecting on the right runs ShowOutlook and
    // EnableButtons, and both read the enemy from m_left.
    m_left->Show(Side::Left, next.left);
    // Set before m_right->Show, which selects a general and thereby calls this for the first time.
    // Set later, the buttons and the outlook would miss the opening pair.
    m_right->OnSelected = {this, [this] {
                               EnableButtons();
                               ShowOutlook();
                           }};
    m_right->Show(Side::Right, next.right);
    DyeFlags();
    if (m_leftToMen) m_leftToMen->SetActive(GamePublic::Instance().IsAutoFight);
    BindButtons();
    GameStatesManager::Instance().Prepare("WarState");
    if (last) Tell(*last);
    if (last && !last->lessons.empty()) MessageBox::Show(last->lessons);
}

// A tap closes what the generals call out before it reaches the button.
void BattleSelectPanel_New::LateStep() {
    // Before the pair is named, EnableButtons alone decides on this button; afterwards it follows
    // the dialogue, and is enabled whenever none is open.
    if (m_isPairNamed) Utility::SetButtonEnable(m_buttonFight, !DialoguePanel::Instance());
}

void BattleSelectPanel_New::DyeFlags() {
    for (const auto& [flag, side] : {std::pair(m_leftFlag, Side::Left), {m_rightFlag, Side::Right}}) {
        const GeneralPtr commander = DataManager::Instance().Generals.ValueOr(War().GetMajorName(side));
        // The flags are optional in the prefab. A side without a commander takes the colour that
        // belongs to no king's name.
        if (flag) Ref(flag)->Tint = RealmColors::Of(commander ? commander->King() : "").cloth;
    }
}

void BattleSelectPanel_New::Tell(const BattleReport& report) {
    if (!IsWarOver(War())) return OfferNext(report);
    const std::string commander = War().GetMajorName(Side::Right), line = Utility::AsSentence(report.line);
    // A tournament match ends with the report of that battle, but is still marked as the end of a
    // war below.
    const bool tellsWar = !World::Current().IsTournament();
    WarReport shown = tellsWar ? ReportOfWar(War()) : ReportOfBattle(War(), report.menLeft);
    shown.isOfWar = true;
    WarReportPanel::Show(shown);
    // Shows the commander's closing words, and asks about the prisoners once they are closed.
    // `before` lets him put his own line on the battle in front of them.
    const auto close = [=, this](const std::string& before) {
        DialoguePanel::ShowWhole(commander, before + ClosingWords(), {this, &BattleSelectPrisonPanel_New::Ask});
    };
    // If the commander himself speaks about the battle, both texts share one dialogue. Otherwise
    // the speaker's line comes first, and closing it brings up the commander.
    if (report.speaker == commander) return close(line + "\n");
    DialoguePanel::ShowWhole(report.speaker, line, {this, [close] { close(""); }});
}

// One tap sends who fought last or relieves him, unless something speaks against that.
void BattleSelectPanel_New::OfferNext(const BattleReport& report) {
    WarReport shown = ReportOfBattle(War(), report.menLeft);
    const GeneralPtr enemy = m_left->Selected(), own = m_right->Selected();
    if (!enemy || !own) return; // a script has emptied a side
    const std::string rest = WordOnEnemysRest(*enemy);
    shown.reason += "；下一阵迎战" + enemy->Name + (rest.empty() ? "" : "（" + rest + "）");
    // The proposal may be the general who is selected now or another one. If WordOnWeary has
    // something to say against him, those doubts go into the report in place of the word on
    // troops, and no name is proposed.
    std::string next = WhoShouldMeet(War(), *own, *enemy);
    const std::string doubts = WordOnWeary(War(), General(next), *enemy),
                      outlook = doubts.empty() ? WordOnTroops(General(next), *enemy) : doubts;
    if (!outlook.empty()) shown.reason += "，" + outlook;
    if (!doubts.empty()) next.clear();
    // Copies `next` after it may have been cleared, so the order of these lines matters. It calls
    // OnButtonFight directly, which leaves IsHurried as it was; a click on the fight button resets
    // it.
    const auto fight = [this, next] {
        m_right->Select(next);
        OnButtonFight();
    };
    WarOutcomePanel::Offer(shown, report, {next, War().IsHurried, {this, fight}, &AskToRetreat});
}

void BattleSelectPanel_New::BindButtons() {
    BindClick(m_buttonFight, [this] {
        War().IsHurried = false; // he chooses, so he wants to see it
        OnButtonFight();
    });
    BindClick(m_buttonConfig, [this] {
        // Refreshing the right side afterwards also runs its OnSelected, so a change of skills
        // reaches the outlook.
        SkillPanel_New::Show(m_right->Selected()->Name, {&*m_right, &WarSidePanel::Refresh});
    });
    BindClick(m_buttonRetreat, &AskToRetreat);

    for (const auto& [key, way] : {std::pair(GamepadKeys::C, -1), {GamepadKeys::Z, 1}})
        BindKey(key, [this, way = way] {
            // While the position chooser is open the keys do nothing, so the general for whom it
            // was opened stays selected until SetPosition.
            if (!m_positionRoot->Active()) m_right->SelectBeside(way);
        });

    BindClick(m_buttonPosition, &BattleSelectPanel_New::OnButtonPosition);
    const auto close = [this] { m_positionRoot->SetActive(false); };
    BindClick(m_buttonPositionBG, close);
    InputManager::Instance().PushOnEscapeEvent({this, close}, m_positionRoot);
    // The bool becomes the position: 1 in front, 0 at the back. One handler on the front toggle is
    // enough for both, as it hears of being switched on and off.
    m_toggleFront->OnChanged = {this, [this](bool isInFront) { SetPosition(isInFront); }};
    // With the position kept there is nothing to store, so the chooser just closes.
    m_toggleFront->OnKept = m_toggleBack->OnKept = {this, close};
}

// Runs on each selection and again when the pair is named. The click handlers use the selected
// generals without checking for null, and rely on the buttons being disabled here when one is
// lacking.
void BattleSelectPanel_New::EnableButtons() {
    const GeneralPtr enemy = m_left->Selected(), own = m_right->Selected();
    Utility::SetButtonEnable(m_buttonFight, enemy && enemy->IsActive && own && own->IsActive);
    Utility::SetButtonEnable(m_buttonConfig, own && !m_isPairNamed);
    Utility::SetButtonEnable(m_buttonPosition, own && !m_isPairNamed);
    Utility::SetButtonEnable(m_buttonRetreat, !m_isPairNamed);
}

void BattleSelectPanel_New::ShowOutlook() {
    const GeneralPtr enemy = m_left->Selected(), own = m_right->Selected();
    const std::string rest = enemy ? WordOnEnemysRest(*enemy) : "";
    Names words;
    // The order is the priority, as only the first MostWords lines that aren't empty survive. If
    // fatigue, fresh men, the enemy's rest and the ground all have something to say, the ground is
    // cut; a warning in front would push out the rest as well.
    if (enemy && enemy->IsActive && own && own->IsActive)
        words = {Warn(WordOnWeary(War(), *own, *enemy)),
                 Warn(WordOnSpecialAttacks(*enemy, *own)),
                 World::Current().IsTournament() ? "" : WordOnFatigue(*own),
                 WordOnFreshMen(*enemy),
                 rest.empty() ? "" : "敌将" + rest,
                 WordOnGround(*own, *enemy)};
    std::erase(words, "");
    words.resize(std::min(words.size(), MostWords));
    m_outlook->SetActive(!words.empty());
    Utility::SetText(m_outlook, Join(words, "\n"));
}

// The button stays, so that the player gets on even when a MOD's hook forgets to.
void BattleSelectPanel_New::OnButtonFight() {
    // Only the first press names the pair. Later ones skip this and just ask for the battle to be
    // loaded again.
    if (!m_isPairNamed) {
        const GeneralPtr enemy = m_left->Selected(), own = m_right->Selected();
        War().SetGeneralName(enemy->Name, own->Name, enemy->BattlePosition, own->BattlePosition);
        // Set before EnableButtons, which reads it to lock skills, position and retreat.
        m_isPairNamed = true;
        EnableButtons();
        m_positionRoot->SetActive(false);
    }
    // Without hidden attributes to tell of, loading starts only when the curtain has closed.
    // Otherwise it starts at once, with no curtain.
    if (WiseControl::Instance().m_HiddenAttributesWords.empty())
        FadePanel::Instance().FadeOut(RideOutSeconds, {this, [] { War().PreLoadResource(); }});
    else
        War().PreLoadResource();
}

void BattleSelectPanel_New::OnButtonPosition() {
    const GeneralPtr own = m_right->Selected();
    // The toggle is then set silently, since OnChanged would run SetPosition and close the chooser
    // that has just been opened.
    m_positionRoot->SetActive(true);
    (own->BattlePosition == 1 ? m_toggleFront : m_toggleBack)->SetOnSilently(true);
}

void BattleSelectPanel_New::SetPosition(int position) {
    m_right->Selected()->BattlePosition = position;
    // Shows the new position, and through OnSelected brings the outlook up to date.
    m_right->Refresh();
    m_positionRoot->SetActive(false);
}
