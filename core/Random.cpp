/*
 * Two shared generators keep separate state, so drawing from one never shifts the sequence of the
 * other.
 */
#include "core/Random.h"

Random& Random::Rules() {
    static Random random(0);
    return random;
}

Random& Random::Looks() {
    static Random random(~std::uint64_t{0});
    return random;
}

void Random::SeedAll(std::uint64_t seed) {
    Rules() = Random(seed);
    Looks() = Random(~seed);
}

int Random::Range(int from, int below) {
    if (below <= from) return from;
    // Widened to 64 bits first, since the span from the lowest int to the highest overflows an
    // int.
    const std::uint64_t count = std::int64_t{below} - from;
    return static_cast<int>(from + static_cast<std::int64_t>(Next() % count));
}

float Random::Between(float from, float to) {
    constexpr int Grades = 1 << 24; // as many as a float tells apart
    // The draw runs from 0 to Grades itself, and Grades / Grades is 1, which makes `to` reachable.
    return from + (to - from) * (static_cast<float>(Range(0, Grades + 1)) / Grades);
}

// SplitMix64.
std::uint64_t Random::Next() {
    std::uint64_t bits = m_state += 0x9E3779B97F4A7C15;
    bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
    bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
    return bits ^ bits >> 31;
}

int DrawPercent() {
    return Random::Rules().Range(0, 100);
}
