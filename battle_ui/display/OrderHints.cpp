/*
 * Chooses at each step which of two short texts stands over the orders: advice on what pays now,
 * or a word on what the men do while no order is given. LateStep compares the battle with what it
 * saw the step before, picks the waiting word, lets FollowAdvice pick the advice, and then shows
 * one of the two at most. The number of times that a piece of advice was given is kept in the
 * preferences and so outlasts the battle, while the deadlines and the last texts live in the
 * component.
 */
#include "battle_ui/display/OrderHints.h"

#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle_ui/display/BattleFightPanel_New.h"
#include "engine/Clock.h"
#include "engine/Preferences.h"
#include "engine/view/Text.h"
#include "ui/toolkit/DialoguePanel.h"
#include "world/GamePublic.h"
#include "world/GeneralNames.h"

COMPONENT(OrderHints)

namespace {

enum Waiting { NoLonger, Shooting, UnderFire, Standing, Met, NeedsNot, CalledUp, SpecialAttack };

// LateStep returns early while either general is missing, so this and Enemy can dereference
// without a test of their own.
const GeneralControl& Own() {
    return *WarControl::Instance().rightGeneral;
}

const GeneralInfo& Enemy() {
    return *WarControl::Instance().leftGeneral->m_generalInfo;
}

Waiting WhatWaitingIs() {
    const WarControl& war = WarControl::Instance();
    const GeneralInfo& own = *Own().m_generalInfo;
    // An assault already ordered, or no men to order, ends the waiting whatever else holds. Own
    // bowmen come next, because they shoot whether or not it is time to charge.
    if (Own().armyAssaultFlag || own.Men() == 0) return NoLonger;
    if (LeadsBowmen(own)) return Shooting;
    if (!IsTimeToCharge(war)) return Standing;
    if (Enemy().Men() == 0) return NeedsNot;
    if (LeadsBowmen(Enemy())) return UnderFire;
    return war.HaveMet() ? Met : NeedsNot;
}

std::string WordOn(Waiting waiting) {
    switch (waiting) {
    case Shooting: return "待命即放箭：" + Utility::NameOfTroops(Own().m_generalInfo->UseForce) + "列阵而射";
    case UnderFire: return "待命则徒受箭矢：敌有" + Utility::NameOfTroops(Enemy().UseForce) + "，宜速突击";
    case Standing: return "待命则原地迎敌，以逸待劳";
    case Met: return "两军已接，宜全军突击";
    case NeedsNot: return "敌将几无一兵，宜全军突击";
    case CalledUp: return "敌将召来援兵；其将一倒，此阵即胜";
    case SpecialAttack: return "必杀技：智高者交手时自行使出，不费技力";
    default: return "";
    }
}

const char* WordsOn(Advice advice) {
    switch (advice) {
    case Advice::Await:
        return LeadsBowmen(*Own().m_generalInfo)
                   ? "将士听令！先列阵放箭：敌军稍后便来攻，要先过这阵箭雨。\n「军令」在此，弓弩手却宜守不宜冲。"
                   : "将士听令！先列阵以待：敌军稍后便来攻，我军以逸待劳。\n「军令」在此，待两军相接，再「全军突击」。";
    case Advice::Charge: return "时机已到！按「全军突击」：\n后队一齐上前，不留一人旁观。";
    case Advice::Cast: return "蓄势已满！右边亮起的技能，择一点之。";
    case Advice::RideOut: return "敌将已是孤军！按「武将突击」，\n与将士合力取之，少折许多人。";
    default: return "";
    }
}

bool HasDone(Advice advice) {
    switch (advice) {
    case Advice::Await: return !Own().armyAssaultFlag && WarControl::Instance().HaveMet();
    case Advice::Charge: return Own().armyAssaultFlag;
    case Advice::Cast: return Own().State() == ManState::Magic;
    case Advice::RideOut: return Own().isRunning && !Own().isEscape;
    default: return false;
    }
}

constexpr int EnoughTimes = 5; // for one that he never follows

int TimesGiven(Advice advice) {
    return Preferences::GetInt("Advised" + std::to_string(int(advice)));
}

void SetTimesGiven(Advice advice, int times) {
    // Saves only on a change, so advice that is followed again costs no further write.
    if (TimesGiven(advice) == times) return;
    Preferences::SetInt("Advised" + std::to_string(int(advice)), times);
    Preferences::Save();
}

} // namespace

void OrderHints::LateStep() {
    constexpr float FreshMenSeconds = 12, SpecialSeconds = 8, ReadingSeconds = 10;
    const WarControl& war = WarControl::Instance();
    if (!war.rightGeneral || !war.leftGeneral) return;
    const double now = Time::Now(Clock::Real);
    const int men = Enemy().Men();
    // The count starts at 0, so the first step sees a rise too. Only a rise after an earlier step
    // has found the fighting begun counts as men called up.
    if (men > std::exchange(m_enemyMen, men) && m_hasBegun) m_freshMenUntil = now + FreshMenSeconds;
    const bool isSpecial = Own().State() == ManState::MagicExtend || war.leftGeneral->State() == ManState::MagicExtend;
    // The exchange is reached only during a special attack, so the first one alone sets this
    // deadline and later ones leave the texts as they are.
    if (isSpecial && !std::exchange(m_hasSeenSpecial, true)) m_specialUntil = now + SpecialSeconds;
    const int waiting = now < m_specialUntil ? SpecialAttack : now < m_freshMenUntil ? CalledUp : WhatWaitingIs();
    // The shown value starts at -1, which no Waiting has, so the first step always sets a text.
    const bool isNews = std::exchange(m_waitingShown, waiting) != waiting;
    if (isNews) m_textWaiting->SetText(WordOn(Waiting(waiting)));
    m_hasBegun |= war.IsFighting();
    // They cover a part of the field, so they go once they can have been read; a pause leaves time for that.
    const double fought = Time::Now(Clock::Unpaused);
    // FollowAdvice must stand first, or the || would skip it before the battle has begun. Until
    // then both deadlines are pushed ahead at each step, so the ten seconds count from the
    // beginning of the fight.
    if (FollowAdvice() || !m_hasBegun) m_adviceUntil = fought + ReadingSeconds;
    if (isNews || !m_hasBegun) m_waitingUntil = fought + ReadingSeconds;
    const auto* display = Owner().GetAbove<BattleFightPanel_New>();
    const bool isAlarmed = display && display->m_alarm && display->m_alarm->Active();
    Owner().GetOrAdd<Box>().Alpha = isAlarmed || DialoguePanel::Instance() ? 0 : 1; // in the same place
    // One at a time, or they contradict each other. What has just happened comes first.
    m_advice->SetActive(m_isAdvising && fought < m_adviceUntil && waiting != CalledUp && waiting != SpecialAttack);
    m_waiting->SetActive(waiting != NoLonger && fought < m_waitingUntil && !m_advice->Active());
}

// Whether it is another than before.
bool OrderHints::FollowAdvice() {
    const WarControl& war = WarControl::Instance();
    const Advice advice = GamePublic::Instance().IsAutoFight ? Advice::None : AdviseNow(war);
    const Advice before = std::exchange(m_advised, advice);
    if (advice == before) return false;
    m_textAdvice->SetText(WordsOn(advice));
    // Once the ranks have met he has waited, whatever else he was told on the way.
    const Advice followed = advice == Advice::Charge && war.HaveMet() ? Advice::Await : before;
    if (HasDone(followed)) SetTimesGiven(followed, EnoughTimes);
    // Read after the line above, which may just have raised a count to the limit. With a count of
    // 4 the advice is given once more and becomes 5; after that it stays away.
    m_isAdvising = advice != Advice::None && TimesGiven(advice) < EnoughTimes;
    if (m_isAdvising) SetTimesGiven(advice, TimesGiven(advice) + 1);
    return true;
}
