#include "battle/Advice.h"

#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/rules/Orders.h"
#include "battle/rules/Pace.h"
#include "world/GeneralInfo.h"

namespace {

// His men strike first at those who come running, and help each other once the ranks have met.
bool IsTimeToCharge(const WarControl& war) {
    const GeneralControl &own = *war.rightGeneral, &enemy = *war.leftGeneral;
    if (KeepsMenBack(*own.m_generalInfo, *enemy.m_generalInfo, own.DistanceTo(enemy))) return false;
    return war.HaveMet() || !LetsEnemyCome(*own.m_generalInfo, *enemy.m_generalInfo);
}

} // namespace

Advice AdviseNow(const WarControl& war) {
    if (war.Phase() != WarPhase::Running) return Advice::None;
    const GeneralControl &own = *war.rightGeneral, &enemy = *war.leftGeneral;
    if (own.isEscape || own.IsDead()) return Advice::None;
    const bool waits = own.State() == ManState::Idle && !own.isRunning;
    const bool isTimeToRide = enemy.armyAssaultFlag || own.m_generalInfo->Men() == 0;
    if (waits && isTimeToRide && RidesOut(*own.m_generalInfo, *enemy.m_generalInfo)) return Advice::RideOut;
    if (war.m_rightGeneralSword >= FullSword && !war.Wise.right.IsSealMagic && own.SpellAtHand()) return Advice::Cast;
    if (own.armyAssaultFlag || war.rightSoliders.empty()) return Advice::None;
    return IsTimeToCharge(war) ? Advice::Charge : war.leftSoliders.empty() ? Advice::None : Advice::Await;
}
