#include "battle/Advice.h"

#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/rules/Damage.h"
#include "battle/rules/Pace.h"
#include "config/LuaDataManager.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"

namespace {

constexpr int Handful = 5; // men who decide nothing

// What he does to the other before he falls himself, with nobody's help.
float WorthInDuel(const GeneralInfo& general, const GeneralInfo& enemy) {
    return float(general.CurHP()) * general.Strength * BlowChance(general.Strength - enemy.Strength);
}

// An enemy who is left alone fells soldiers by the dozen, unless somebody like him helps them. Who is stronger, or
// fresher, is left to the soldiers until they have worn him down.
bool IsTimeToRide(const WarControl& war) {
    constexpr float AlmostEven = 0.85f; // the soldiers do the rest
    const GeneralControl& general = *war.rightGeneral;
    const GeneralInfo &own = *general.m_generalInfo, &enemy = *war.leftGeneral->m_generalInfo;
    const bool canHelp = enemy.Men() <= Handful && WorthInDuel(own, enemy) >= AlmostEven * WorthInDuel(enemy, own);
    return general.State() == ManState::Idle && !general.isRunning && (canHelp || own.Men() == 0);
}

} // namespace

// His men strike first at those who come running, and help each other once the ranks have met.
bool IsTimeToCharge(const WarControl& war) {
    const GeneralInfo &own = *war.rightGeneral->m_generalInfo, &enemy = *war.leftGeneral->m_generalInfo;
    if (LeadsBowmen(own)) // they are worth more where they stand, unless the enemy's kind avoids their arrows
        return enemy.Men() > Handful && DataManager::GetForceAgainst(enemy.UseForce, own.UseForce) > 0;
    return war.HaveMet() || LeadsBowmen(enemy) || enemy.Men() <= Handful;
}

std::shared_ptr<const DataMagic> MagicToCast(const WarControl& war) {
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
    return mayCharge ? Advice::Await : Advice::None;
}

bool LeadsBowmen(const GeneralInfo& general) {
    const auto kind = LuaDataManager::Force.Get(general.UseForce);
    return kind && kind->IsArchers;
}
