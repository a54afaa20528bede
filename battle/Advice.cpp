#include "battle/Advice.h"

#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/rules/Pace.h"
#include "battle/rules/Summons.h"
#include "config/LuaDataManager.h"
#include "world/GeneralInfo.h"

namespace {

constexpr int Handful = 5; // men who decide nothing

// His men strike first at those who come running, and help each other once the ranks have met.
bool IsTimeToCharge(const WarControl& war) {
    const GeneralInfo &own = *war.rightGeneral->m_generalInfo, &enemy = *war.leftGeneral->m_generalInfo;
    if (KeepsMenBack(own, enemy)) return false;
    const bool isShotAt = LeadsBowmen(enemy) && !LeadsBowmen(own);
    return war.HaveMet() || isShotAt || enemy.Men() <= Handful;
}

// A general who waits for one who has ridden out is struck at his own line, far from his men.
bool IsTimeToRide(const WarControl& war) {
    const GeneralControl &own = *war.rightGeneral, &enemy = *war.leftGeneral;
    const bool waits = own.State() == ManState::Idle && !own.isRunning;
    return waits && ((enemy.isRunning && !enemy.isEscape) || own.m_generalInfo->Men() == 0);
}

} // namespace

std::shared_ptr<const DataMagic> MagicToCast(const WarControl& war) {
    const GeneralControl& own = *war.rightGeneral;
    if (war.m_rightGeneralSword < FullSword || war.Wise.right.IsSealMagic) return nullptr;
    return own.SpellAtHand([&](const DataMagic& magic) {
        return war.Reaches(magic, own.side) && (MostSummoned(magic) == 0 || MissingMen(*own.m_generalInfo) > 0);
    });
}

Advice AdviseNow(const WarControl& war) {
    if (war.Phase() != WarPhase::Running) return Advice::None;
    const GeneralControl& own = *war.rightGeneral;
    if (own.isEscape || own.IsDead()) return Advice::None;
    const bool mayCharge = !own.armyAssaultFlag && !war.rightSoliders.empty();
    if (mayCharge && IsTimeToCharge(war)) return Advice::Charge;
    if (IsTimeToRide(war)) return Advice::RideOut;
    if (MagicToCast(war)) return Advice::Cast;
    return mayCharge ? Advice::Await : Advice::None;
}

bool LeadsBowmen(const GeneralInfo& general) {
    const auto kind = LuaDataManager::Force.Get(general.UseForce);
    return kind && kind->IsArchers;
}

bool KeepsMenBack(const GeneralInfo& own, const GeneralInfo& enemy) {
    return LeadsBowmen(own) && enemy.Men() > Handful;
}
