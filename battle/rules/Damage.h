#pragma once

// What a blow or a spell does.

// Scripts know these by their numbers. Damage of any other kind is taken as it comes.
enum DamageKind { MagicDamage = -1, GeneralDamage = 0, SoldierDamage = 1 };

// What speaks for the enemy of a general who is hit. For an aide too it compares the two main generals.
struct Threat {
    int strengthLead = 0, intellectLead = 0;
    int intellect = 0;
    int cityDefense = 0;     // of the city that the enemy holds
    int soldierStrength = 0; // from his strategist
    int difficulty = 0;
    bool isGod = false;             // never kills outright
    bool allowsSeckill = false;     // the option
    bool hasStrongSoldiers = false; // the option
};

struct Wound {
    enum Kind { Parried, Hurts, Kills } kind = Parried;
    int damage = 0;

    bool operator==(const Wound&) const = default;
};

// Percent of a general's blows that land on one who is so much weaker.
int BlowChance(int strengthLead);
// isKillRolled: a general risks one instant kill by a blow in a battle, and one by a spell.
Wound WoundByGeneral(const Threat& threat, int damage, int roll, int killRoll, bool& isKillRolled);
Wound WoundBySoldier(const Threat& threat, int roll);
Wound WoundByMagic(const Threat& threat, int damage, int roll, bool& isKillRolled);

// Percent: how often the first spell to hit a general kills him, by how far the caster's intellect exceeds his.
int KillChanceOfMagic(int intellectLead);

// Draws the damage of a general's blow.
int RollBlow(int strength, bool isFront);

// Percent. edge: of his troop kind over the attacker's, 0 against a general.
int AvoidChance(int edge);
// On the hardest level a spell hits only the first half of an army. Counts the hit.
int AvoidChanceOfMagic(int difficulty, int& soldiersHit, int soldiersAtStart);
bool Avoids(int chance, int enemySoldierStrength, int roll);
