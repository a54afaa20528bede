#include "battle_ui/display/OrderHints.h"

#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/rules/Orders.h"
#include "battle/rules/Summons.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "engine/Clock.h"
#include "engine/Preferences.h"
#include "engine/view/Text.h"
#include "world/GamePublic.h"

#include <fmt/format.h>

COMPONENT(OrderHints)

namespace {

enum Waiting { NoLonger, Shooting, UnderFire, Standing, NeedsNot, CalledUp, SpecialAttack };

const GeneralControl& Own() {
    return *WarControl::Instance().rightGeneral;
}

const GeneralInfo& Enemy() {
    return *WarControl::Instance().leftGeneral->m_generalInfo;
}

Waiting WhatWaitingIs() {
    const GeneralInfo& own = *Own().m_generalInfo;
    if (Own().armyAssaultFlag || own.Men() == 0) return NoLonger;
    if (KeepsMenBack(own, Enemy(), Own().DistanceTo(*WarControl::Instance().leftGeneral))) return Shooting;
    if (Enemy().Men() == 0 || LeadsBowmen(own)) return NeedsNot;
    return LeadsBowmen(Enemy()) ? UnderFire : Standing;
}

std::string NameOfTroops(const GeneralInfo& general) {
    const auto force = LuaDataManager::Force.Get(general.UseForce);
    return Utility::GetLanguageText(force ? force->Name : general.UseForce);
}

std::string WordOnFreshMen() {
    const int more = CallsLeft(Enemy(), WarControl::Instance().CallsMade.left);
    return more > 0 ? fmt::format("敌将召来援兵，还能再召{}次：宜武将突击，直取其将", more)
                    : "敌将召来援兵，已是最后一批，再无后援";
}

std::string WordOn(Waiting waiting) {
    switch (waiting) {
    case Shooting: return "待命即放箭：" + NameOfTroops(*Own().m_generalInfo) + "列阵而射，候敌近前";
    case UnderFire: return "待命则徒受箭矢：敌有" + NameOfTroops(Enemy()) + "，宜速突击";
    case Standing: return "待命则原地迎敌，不主动出击";
    case NeedsNot: return "敌兵所余无几，宜全军突击";
    case CalledUp: return WordOnFreshMen();
    case SpecialAttack: return "必杀技：智高者交手时自行使出，不费技力";
    default: return "";
    }
}

bool IsFirstCommand() {
    constexpr const char* Key = "HasCommanded";
    if (GamePublic::Instance().IsAutoFight || Own().m_generalInfo->Men() == 0 || Preferences::GetInt(Key)) return false;
    Preferences::SetInt(Key, 1);
    Preferences::Save();
    return true;
}

} // namespace

void OrderHints::LateStep() {
    constexpr float HintSeconds = 20, FreshMenSeconds = 12, SpecialSeconds = 8;
    const WarControl& war = WarControl::Instance();
    if (!war.rightGeneral || !war.leftGeneral) return;
    const double now = Time::Now(Clock::Real);
    const int men = Enemy().Men();
    if (men > std::exchange(m_enemyMen, men) && m_hasBegun) m_freshMenUntil = now + FreshMenSeconds;
    const bool isSpecial = Own().State() == ManState::MagicExtend || war.leftGeneral->State() == ManState::MagicExtend;
    if (isSpecial && !std::exchange(m_hasSeenSpecial, true)) m_specialUntil = now + SpecialSeconds;
    const int waiting = now < m_specialUntil ? SpecialAttack : now < m_freshMenUntil ? CalledUp : WhatWaitingIs();
    if (std::exchange(m_waitingShown, waiting) != waiting || waiting == CalledUp) { // his points run down meanwhile
        m_waiting->SetActive(waiting != NoLonger);
        m_textWaiting->SetText(WordOn(Waiting(waiting)));
    }
    if (war.IsFighting() && !std::exchange(m_hasBegun, true) && IsFirstCommand()) m_hintUntil = now + HintSeconds;
    m_firstHint->SetActive(now < m_hintUntil && !Own().armyAssaultFlag && !Own().isRunning);
}
