#include "battle/Advice.h"

#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/rules/Damage.h"
#include "battle/rules/Pace.h"
#include "config/LuaDataManager.h"
#include "world/GeneralInfo.h"

#include <algorithm>

namespace {

constexpr int Handful = 5; // men who decide nothing

// What he does to the other before he falls himself, with nobody's help.
float WorthInDuel(const GeneralInfo& general, const GeneralInfo& enemy) {
    return float(general.CurHP()) * general.Strength * BlowChance(general.Strength - enemy.Strength);
}

// An enemy who is left alone fells soldiers by the dozen until somebody like him helps them.
bool IsTimeToRide(const WarControl& war) {
    const GeneralControl& general = *war.rightGeneral;
    const GeneralInfo &own = *general.m_generalInfo, &enemy = *war.leftGeneral->m_generalInfo;
    return enemy.Men() <= Handful && own.Men() > Handful && general.State() == ManState::Idle && !general.isRunning &&
           IsBetterInDuel(own, enemy);
}

// His soldiers charge by themselves after a while, unless he has given up.
bool WillEnemyCome(const WarControl& war) {
    const GeneralControl& enemy = *war.leftGeneral;
    return enemy.m_generalInfo->Men() > Handful && !enemy.isEscape && !war.HaveMet();
}

} // namespace

float LeadInDuel(const GeneralInfo& general, const GeneralInfo& enemy) {
    return WorthInDuel(general, enemy) / std::max(WorthInDuel(enemy, general), 1.0f);
}

bool IsBetterInDuel(const GeneralInfo& general, const GeneralInfo& enemy) {
    constexpr float Better = 1.5f; // who is not, wins less often with himself in the fight
    return LeadInDuel(general, enemy) >= Better;
}

// His men strike first at those who come running, and help each other once the ranks have met.
bool IsTimeToCharge(const WarControl& war) {
    const GeneralInfo &own = *war.rightGeneral->m_generalInfo, &enemy = *war.leftGeneral->m_generalInfo;
    if (LeadsBowmen(own)) return false; // they are worth more where they stand, even if most of their arrows miss
    return war.HaveMet() || LeadsBowmen(enemy) || enemy.Men() <= Handful;
}

Shared<const DataMagic> MagicToCast(const WarControl& war) {
    const GeneralControl& own = *war.rightGeneral;
    if (war.m_rightGeneralSword < FullSword || war.Wise.right.IsSealMagic) return nullptr;
    return own.SpellAtHand([&](const DataMagic& magic) { return war.WouldWork(war.EffectOf(magic), own.side); });
}

Advice AdviseNow(const WarControl& war) {
    if (war.Phase() != WarPhase::Running) return Advice::None;
    const GeneralControl& own = *war.rightGeneral;
    if (own.isEscape || own.IsDead()) return Advice::None;
    const bool mayCharge = !own.armyAssaultFlag && !war.rightSoliders.empty();
    if (mayCharge && IsTimeToCharge(war)) return Advice::Charge;
    if (IsTimeToRide(war)) return Advice::RideOut;
    if (MagicToCast(war)) return Advice::Cast;
    return mayCharge && WillEnemyCome(war) ? Advice::Await : Advice::None;
}

bool LeadsBowmen(const GeneralInfo& general) {
    const auto kind = LuaDataManager::Force.Get(general.UseForce);
    return kind && kind->IsArchers;
}
