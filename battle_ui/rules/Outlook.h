#pragma once
#include "battle/rules/Side.h"

#include <string>

class GeneralInfo;
struct Forecast;
struct WarHandover;

// What decides a war or a battle, told before it is fought. Each text is for the player, whose side is `own`.

// One word for a chance, wherever it is told: "几无胜算", "约三成胜算", "胜券在握".
std::string WordOnChance(int percent);
// "约三成"; empty for one that rounds to nothing or to all.
std::string InTenths(int percent);
// That of a war: "约九成胜算，却是惨胜".
std::string WordOnForecast(const Forecast& forecast);
// The men whom it costs him. Whether he skips a war or fights it, only this differs, but against gods.
std::string WordOnPrice(const Forecast& forecast);
std::string WordOnSkipping(const Forecast& skipped, const Forecast& fought);
// The enemy whom none of the player's men is likely to beat: "，我军无人敌得过项燕". May be empty.
std::string WordOnStrongest(const WarHandover& war);
// Beside that of the next battle: how many it takes to win all of them, "敌余5将，全战约三成".
std::string WordOnRest(const WarHandover& war);
// What a strategist's plan does. The table's words are those of his own side.
std::string WordOnPlan(int plan, Side side);
// What the defence of his place does for whoever holds one. Empty when that is nothing.
std::string WordOnWalls(int own, int enemy);

// Percent of battles such as this one that `own` wins, as `dunmere_battles` has seen them go. walls: defence of his
// place, less that of the enemy's. plans: of the two strategists.
int ChanceToWin(const GeneralInfo& own, const GeneralInfo& enemy, int walls, PerSide<int> plans = {});
int ChanceToWin(const WarHandover& war, const GeneralInfo& own, const GeneralInfo& enemy);
// Of a duel, to which both come rested and alone.
int ChanceInDuel(const GeneralInfo& own, const GeneralInfo& enemy);
// Of his men, those whom a victory costs him.
int PriceOfVictory(const GeneralInfo& own, const GeneralInfo& enemy);
// Whose troop kind beats the other's: "我剑士克敌弩手", or 虽克 where the enemy's walls count for more.
std::string WordOnTroops(const GeneralInfo& own, const GeneralInfo& enemy, int walls);

// Whom a magic of his may call up in the battle to come, beside his men: " 补31", or " 可补" while his ranks are full.
// Empty for nobody.
std::string MarkOfSummons(const GeneralInfo& general);
std::string WordOnSummons(const GeneralInfo& general);
// Of a whole side, beside its men: "（可增40）".
std::string WordOnSummons(const WarHandover& war, Side side);
