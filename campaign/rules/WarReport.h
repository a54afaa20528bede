#pragma once
#include "battle/rules/WarHandover.h"

// What a war of the player's has come to for the city: "宛失守". Empty when there was none.
std::string FateOfCity(const WarHandover& war, bool hasWon);
// That, and how many men it has cost him: "宛失守，折兵20人".
std::string FateAndCost(const WarHandover& war, bool hasWon, int fallen);

// How a war of the player's went that he has not fought himself. Made before the war is settled, told afterwards.
class WarReport {
public:
    explicit WarReport(const WarHandover& war);

    std::string Tell() const;

private:
    bool HasWon() const;

    const WarHandover& m_war;
    const std::vector<GeneralPtr> m_own, m_enemies;
    const int m_menBefore;
};
