#pragma once
#include <array>

// The right side is always the player's. Scripts and tables know the sides by these numbers.
enum class Side { None, Left, Right };

constexpr std::array BothSides{Side::Left, Side::Right};

constexpr Side Other(Side side) {
    return side == Side::Left ? Side::Right : Side::Left;
}

// Along x, the way in which a side advances.
constexpr int Forward(Side side) {
    return side == Side::Left ? 1 : -1;
}

// One for each side. Whatever is not the left side counts as the right.
template<class T> struct PerSide {
    T left{}, right{};

    T& operator[](Side side) { return side == Side::Left ? left : right; }
    const T& operator[](Side side) const { return side == Side::Left ? left : right; }
};
