/*
 * Judges what a general should do next from strength, HP, men and troop kinds. Two private scores
 * do the weighing, the lead of one general over the other and the lead of his men; they share one
 * unit, so that they can be compared or added. Nothing is kept between calls, so an answer holds
 * only for the armies as they are at that moment.
 */
#include "battle/rules/Orders.h"

#include "config/LuaDataManager.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"

#include <algorithm>

namespace {

// Of one side over the other, in the unit in which `dunmere_battles` shows them to decide a battle.
float LeadOfGeneral(const GeneralInfo& own, const GeneralInfo& enemy) {
    // Strength can add or take 5 at most; 50 HP count as much as 3.6 points of it.
    return 0.25f * std::clamp(own.Strength - enemy.Strength, -20, 20) + 0.018f * (own.CurHP() - enemy.CurHP());
}

float LeadOfMen(const GeneralInfo& own, const GeneralInfo& enemy) {
    constexpr float Volleys = 2;
    // The bool counts as 0 or 1, so bowmen add 2, as much as some 30 men.
    return 0.067f * (own.Men() - enemy.Men()) + 0.046f * DataManager::GetForceAgainst(own.UseForce, enemy.UseForce) +
           Volleys * LeadsBowmen(own);
}

constexpr int Handful = 5;

} // namespace

bool IsAlone(const GeneralInfo& general) {
    return general.Men() <= Handful;
}

bool LeadsBowmen(const GeneralInfo& general) {
    const auto kind = LuaDataManager::Force.Get(general.UseForce);
    return kind && kind->IsArchers;
}

bool StandsOff(const GeneralInfo& own, const GeneralInfo& enemy) {
    return LeadsBowmen(own) && !IsAlone(own) && !IsAlone(enemy);
}

bool IsShotAt(const GeneralInfo& own, const GeneralInfo& enemy) {
    return LeadsBowmen(enemy) && !LeadsBowmen(own) && !IsAlone(enemy);
}

bool LetsEnemyCome(const GeneralInfo& own, const GeneralInfo& enemy) {
    return !IsAlone(enemy) && !IsShotAt(own, enemy);
}

bool KeepsMenBack(const GeneralInfo& own, const GeneralInfo& enemy, float gap) {
    constexpr float AtHandUnits = 200;
    return LeadsBowmen(own) && (!IsAlone(enemy) || gap > AtHandUnits);
}

bool RidesOut(const GeneralInfo& own, const GeneralInfo& enemy) {
    constexpr float Margin = 0.5f, Safety = 1.25f; // that is 5 points of strength
    if (own.Men() == 0) return IsAlone(enemy);
    // With 300 men against 100 he leaves it to them.
    if (own.Men() >= 3 * enemy.Men()) return IsAlone(enemy) && LeadOfGeneral(own, enemy) > Safety;
    return LeadOfGeneral(own, enemy) > LeadOfMen(own, enemy) + Margin;
}

bool Outfights(const GeneralInfo& own, const GeneralInfo& enemy) {
    constexpr float Safely = 2.5f; // that is 10 points of strength
    return LeadOfGeneral(own, enemy) > Safely;
}

bool StaysWithMen(const GeneralInfo& own, const GeneralInfo& enemy) {
    // The arguments are swapped: this asks whether the enemy outfights him.
    return !IsAlone(own) && !IsAlone(enemy) && Outfights(enemy, own);
}

// Fresh, he is worth more ahead, unless his men can finish it alone.
bool FallsBack(const GeneralInfo& own, const GeneralInfo& enemy, int crowd) {
    constexpr int Crowd = 3;
    // With 200 men against 100 he turns back below 80 percent of his HP, with fewer only below 40.
    const int percent = own.Men() >= 2 * enemy.Men() ? 80 : 40;
    return !IsAlone(own) && crowd >= Crowd && own.CurHP() * 100 < percent * own.BaseHP;
}

bool IsLost(const GeneralInfo& own, const GeneralInfo& enemy, int menBefore) {
    constexpr float Hopeless = -6; // one in several hundred is still won
    const bool isBeaten = own.Men() * 3 < menBefore || own.CurHP() * 3 < own.BaseHP;
    // Strength alone can't reach this: 20 points less make -5, and with all else equal 15 fewer
    // men bring it just past -6.
    return isBeaten && LeadOfGeneral(own, enemy) + LeadOfMen(own, enemy) < Hopeless;
}
