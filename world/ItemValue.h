#pragma once
#include "config/ItemKind.h"
#include "world/Pointers.h"

struct DataItem;

struct Bonus {
    int strength = 0, intellect = 0, maxHP = 0, maxMP = 0;

    bool operator==(const Bonus&) const = default;
    Bonus operator+(const Bonus& other) const {
        return {strength + other.strength, intellect + other.intellect, maxHP + other.maxHP, maxMP + other.maxMP};
    }
    Bonus operator-() const { return {-strength, -intellect, -maxHP, -maxMP}; }
};

// In gold, for an item that the table of prices lacks.
int PriceByFigures(const DataItem& item);

// What an item adds to one general while he wears it. Nothing for an item that the table lacks.
struct ItemValue {
    Bonus own, enchantment, practice;

    static ItemValue Of(const std::string& itemName, const GeneralInfo& general);
    static ItemValue Of(const DataItem& item, const GeneralInfo& general);
    Bonus Total() const { return own + enchantment + practice; }
};
