#pragma once
#include <cstdint>

// The same seed gives the same draws on every machine.
class Random {
public:
    // Everything that changes what happens draws here.
    static Random& Rules();
    // Tunes, clouds, sparks, pools: drawing here never changes what happens.
    static Random& Looks();
    static void SeedAll(std::uint64_t seed);

    explicit Random(std::uint64_t seed) : m_state(seed) {}

    // The upper bound is left out; an empty range gives `from`.
    int Range(int from, int below);
    // Both ends included.
    float Between(float from, float to);
    // The list must not be empty.
    template<class List> auto& Pick(List& list) { return list.at(Range(0, static_cast<int>(list.size()))); }

private:
    std::uint64_t Next();

    std::uint64_t m_state;
};

// 0 to 99, from Random::Rules().
int DrawPercent();
