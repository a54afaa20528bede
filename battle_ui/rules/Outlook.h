#pragma once
#include "battle/rules/Side.h"
#include "campaign/rules/BattleOdds.h"

#include <string>

class GeneralInfo;
struct DataMagic;
struct Forecast;
struct WarHandover;

// What decides a war or a battle, told before it is fought. Each text is for the player, whose side is `own`.

// That of a war: "全战约九成胜算，却是惨胜", or "此阵" where one battle decides it.
std::string WordOnForecast(const WarHandover& war, const Forecast& forecast);
// The men whom a victory costs him: "胜则折兵30至60".
std::string WordOnPrice(const Forecast& forecast);
// The same for a war that he skips. Only against gods does the chance itself depend on that.
std::string WordOnSkipping(const Forecast& skipped);
// What his own orders are worth, as `dunmere_battles 600 hands` has seen it.
std::string WordOnFighting(const Forecast& fought);
// The enemy whom none of the player's men is likely to beat alone: "，我军无人敌得过项燕", or what it takes where the
// war is likely to be won (chance: percent). May be empty.
std::string WordOnStrongest(const WarHandover& war, int chance);
// Why a battle will probably be won, or lost, in a word: "难在敌将武力高出21". Empty between equals.
std::string WordOnReason(const WarHandover& war, const GeneralInfo& own, const GeneralInfo& enemy);
// The same for a war that will probably be lost, or has but one battle, after its chance.
std::string WordOnReason(const WarHandover& war, int chance);
// Beside the forecast of the next battle: how many it takes to win all of them, "敌余5将，全战约三成", or that others
// may finish what it begins.
std::string WordOnRest(const WarHandover& war, const Forecast& battle);
// What a strategist's plan does. The table's words are those of his own side.
std::string WordOnPlan(int plan, Side side);
// What an enemy's magic does to the player, and how many of his men usually fall, if he has any.
std::string WordOnThreat(const DataMagic& magic, bool hasMen);
// What the defence of his place does for whoever holds one. Empty when that is nothing.
std::string WordOnWalls(int own, int enemy);

// Percent of battles such as this one that `own` wins, as `dunmere_battles` has seen them go. walls: defence of his
// place, less that of the enemy's. plans: of the two strategists.
int ChanceToWin(const GeneralInfo& own, const GeneralInfo& enemy, int walls, PerSide<int> plans = {});
int ChanceToWin(const WarHandover& war, const GeneralInfo& own, const GeneralInfo& enemy);
// Of a duel, to which both come rested and alone.
int ChanceInDuel(const GeneralInfo& own, const GeneralInfo& enemy);
// Whose troop kind beats the other's: "我剑士克敌弩手"; empty if neither does.
std::string WordOnTroops(const GeneralInfo& own, const GeneralInfo& enemy);

// Whom a magic of his may call up in the battle to come, beside his men: " 召31", or " 可召" while his ranks are full.
// Empty for nobody.
std::string MarkOfSummons(const GeneralInfo& general);
std::string WordOnSummons(const GeneralInfo& general);
// Of a whole side, beside its men: "（能召40）".
std::string WordOnSummons(const WarHandover& war, Side side);
