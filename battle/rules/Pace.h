#pragma once
#include "battle/rules/WiseFlags.h"

#include <optional>

class GeneralInfo;

// How fast things go in a battle, and when nerves fail.

constexpr float RUN_SPEED = 80; // units a second
constexpr float FullSword = 100, FirstSword = 50;

// Units a second, by his horse.
float RidingSpeed(const GeneralInfo& general);

// Seconds before a swing.
float GeneralCoolDown(int strength);
constexpr float SoldierAttackSeconds = 1.2f; // the swing, after the pause before it
// edge: of his troop kind over his target's, who takes his time then; none against a general. toughness: from his
// strategist.
float SoldierCoolDown(float attackSpeed, std::optional<int> edge, int difficulty, int toughness);

// What a battle adds to the fatigue of the player's general, out of 100; above these he begins it with less morale. The
// computer's never tire.
constexpr int LeastTiring = 10, MostTiring = 29;
constexpr int WearyAbove = 60, ExhaustedAbove = 90;

constexpr int RestHP = 10; // that each general regains before a battle

// The sword gauge so many seconds later. It runs down while he leaves the field.
float FilledSword(float sword, const GeneralInfo& general, const WiseFlags& skills, bool isLeaving, float seconds);

// Seconds between two chances that a soldier flees; none while the morale holds.
std::optional<int> FlightPeriod(int morale);
// How many of so many soldiers are drawn to flee from a strategist's scare of this level.
int PanicCount(int level, int soldiers);
// Whether the computer's general gives the battle up when he would order the charge.
bool GivesUp(const GeneralInfo& own, const GeneralInfo& enemy);
// Draws the seconds from his army's charge to his own; he is in no hurry to meet a stronger man.
int RollRideOutDelay(const GeneralInfo& own, const GeneralInfo& enemy);
