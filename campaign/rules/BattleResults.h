#pragma once
#include "battle/rules/WarHandover.h"

// What one battle does to the generals, and whom each side sends next.

// Applies the result of the battle just fought to its generals, and keeps what is told of it (LastBattle).
void EndBattle(WarHandover& war);
// The beaten general escapes on a roll of 0 to 99 that is at most this.
int EscapeChance(const WarHandover& war, Side loser);
// What it costs the player to leave the field now, a line each: the men behind his general, and perhaps him. Empty
// where nobody is taken.
std::string WordOnRetreat(const WarHandover& war, int menBehind);

// Whom each side sends next. The computer draws among those who may still fight. The player may choose another than
// this: first whoever leads his list, then the one who fought last, or else the ablest. With nobody left, the last one.
PerSide<std::string> NextPair(const WarHandover& war);
// Him, unless he is hurt or has few men left, or this enemy's troops beat his: then whoever stands the best chance, as
// always in a tournament.
std::string WhoShouldMeet(const WarHandover& war, const GeneralInfo& own, const GeneralInfo& enemy);
// What speaks against sending him then; empty if nothing does.
std::string WordOnWeary(const WarHandover& war, const GeneralInfo& own, const GeneralInfo& enemy);

// What the player should know before he leaves his war lost: who leaves his own city gives it up, and the enemy finds
// his captured comrades in the camp.
std::string RetreatQuestion(const WarHandover& war);
