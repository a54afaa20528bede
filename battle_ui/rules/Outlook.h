#pragma once
#include "battle/rules/Side.h"

#include <string>
#include <vector>

class GeneralInfo;
struct DataMagic;
struct Forecast;

// What a war or a battle looks like before it is fought. Each text is for the player, whose side is `own`.

// How a war ends, and the men whom a victory costs him: "约六成胜算，胜则折兵约60", "恐成惨胜，兵卒尽没".
std::string WordOnWar(const Forecast& war);
// Whether the words leave him no hope.
bool IsHopeless(const Forecast& war);
// Whether he loses nothing worth his time by not fighting it.
bool ShouldSkip(const Forecast& skipped, const Forecast& fought);
// What a strategist's plan does. The table's words are those of his own side.
std::string WordOnPlan(int plan, Side side);
// The same once its chance has come off.
std::string WordOnPlanAtWork(int plan);
// What an enemy is about to do, and what comes of it.
struct ThreatNote {
    std::string threat, details;
};
// An enemy's magic: how many of the player's men usually fall, if he has any, and what it does.
ThreatNote NoteOnMagic(const DataMagic& magic, bool hasMen);
// "首次命中靳黈，10%一击致命！", by a magic or a special attack; empty without that risk.
std::string WordOnKillChance(const GeneralInfo& enemy, const GeneralInfo& own);
// "敌将能召援兵，每次至多20人"; or empty.
std::string WordOnFreshMen(const GeneralInfo& enemy);
// The enemy's special attacks, which come by themselves once the two generals are at arm's length, and what they do.
// Nothing if he has none, or is not clever enough to make them.
struct SpecialThreat {
    std::vector<std::string> names, effects;
    bool mayKill = false; // at once

    // "「大辟」「丛戟」等"
    std::string Named(size_t most) const;
};
SpecialThreat SpecialThreatOf(const GeneralInfo& enemy, const GeneralInfo& own);
// "敌将近身使「大辟」，或一击致命"; or empty.
std::string WordOnSpecialAttacks(const GeneralInfo& enemy, const GeneralInfo& own);
// What another battle does to the player's general, who has fought often of late; empty if it does nothing yet.
std::string WordOnFatigue(const GeneralInfo& own);
// How far a wounded enemy has recovered when the next battle begins, by rest or by his strategist's plan:
// "稍歇后体力复至21", "经「椎牛飨士」体力复至51"; or empty.
std::string WordOnRest(const GeneralInfo& enemy, int plan);
// What the defence of his place does for whoever holds one. Empty when that is nothing.
std::string WordOnWalls(int own, int enemy);
// Whose troop kind beats the other's: "我剑士克敌弩手"; empty if neither does.
std::string WordOnTroops(const GeneralInfo& own, const GeneralInfo& enemy);
