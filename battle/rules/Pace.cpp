/*
 * Works out speeds, pauses, the sword gauge and the moments when nerves fail, from the generals'
 * values and the battle's settings. Nothing is kept between calls: FilledSword takes the old gauge
 * and returns the new one.
 */
#include "battle/rules/Pace.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "world/GeneralInfo.h"

float RidingSpeed(const GeneralInfo& general) {
    const auto horse = LuaDataManager::Item.Get(general.Horse);
    // Without a horse he rides as on grade 1, at 80; grade 8 gives 80 + 80 * 7 / 18, about 111.
    const int grade = std::clamp(horse ? Utility::GetDataInt(horse->Speed) : 1, 1, 8);
    return RUN_SPEED + RUN_SPEED * (grade - 1) / 18;
}

float GeneralCoolDown(int strength) {
    return (1 - strength / 120.0f) * 0.5f;
}

float SoldierCoolDown(float attackSpeed, std::optional<int> edge, int difficulty, int toughness) {
    // An edge of 20 makes the pause a fifth longer; without one, difficulty 2 halves it.
    const float seconds = edge ? attackSpeed * (100 + *edge) / 100 : attackSpeed / (difficulty * 0.5f + 1);
    return seconds / (difficulty * 0.2f * toughness + 1);
}

float FilledSword(float sword, const GeneralInfo& general, const WiseFlags& skills, bool isLeaving, float seconds) {
    if (isLeaving) return std::max(0.0f, sword - 3 * seconds);
    const float rate = std::min(std::max(general.Strength, general.Intellect) / 30.0f + 2, 8.0f);
    // At 90 the rate without skills is 5, so FirstSword fills up in 10 seconds. Skills may stop
    // the gauge but not drain it.
    return std::min(FullSword, sword + seconds * std::max(0.0f, rate + skills.AddSword + skills.ReduceSword));
}

std::optional<int> FlightPeriod(int morale) {
    if (morale >= 60) return std::nullopt;
    return morale >= 50 ? 10 : morale >= 30 ? 8 : morale >= 10 ? 4 : morale >= 1 ? 2 : 1;
}

int PanicCount(int level, int soldiers) {
    if (level < 1 || soldiers < 4) return 0;
    // Level 2 among 30 soldiers gives 6.
    return std::max(1, level <= 3 ? level * soldiers / 10 : 0);
}

bool GivesUp(const GeneralInfo& own, const GeneralInfo& enemy) {
    return own.CurHP() < 30 && own.Men() < 10 && (enemy.CurHP() > 50 || enemy.Men() > 10);
}

int RollRideOutDelay(const GeneralInfo& own, const GeneralInfo& enemy) {
    return std::min(60, Utility::RandomInt(2, 10) + std::max(0, enemy.Strength - own.Strength));
}
