#pragma once
#include "battle/rules/WarHandover.h"

// What a war of the player's has come to for the city: "宛失守". Empty when there was none.
std::string FateOfCity(const WarHandover& war, bool hasWon);
// That, and how many men fell on both sides: "宛失守，歼敌9人，折兵20人".
std::string FateAndCost(const WarHandover& war, bool hasWon, PerSide<int> fallen);

// Of all the side's generals.
int MenOf(const WarHandover& war, Side side);

// How a war of the player's went that he has not fought, or not to its end. Made before the war is settled, told
// afterwards.
class WarReport {
public:
    explicit WarReport(const WarHandover& war);

    std::string Tell() const;

private:
    bool HasWon() const;

    const WarHandover& m_war;
    const std::vector<GeneralPtr> m_own, m_enemies;
    const PerSide<int> m_menBefore;
};
