/*
 * Keeps three clocks and a count of steps in one shared state that moves only when Time::Advance
 * is called. Between two calls all readers see the same times.
 */
#include "engine/Clock.h"

#include <algorithm>
#include <array>

namespace {

struct Reading {
    double now = 0;
    float delta = 0;
};

struct Clocks {
    std::array<Reading, 3> readings;
    float scale = 1;
    bool isHeld = false;
    long steps = 0;
} g_clocks;

Reading& Read(Clock clock) {
    return g_clocks.readings[size_t(clock)];
}

void Advance(Clock clock, float seconds) {
    Read(clock).now += Read(clock).delta = seconds;
}

} // namespace

double Time::Now(Clock clock) {
    return Read(clock).now;
}

float Time::Delta(Clock clock) {
    return Read(clock).delta;
}

float Time::Scale() {
    return g_clocks.scale;
}

void Time::SetScale(float scale) {
    g_clocks.scale = std::max(0.0f, scale);
}

void Time::Hold(bool isHeld) {
    g_clocks.isHeld = isHeld;
}

long Time::StepCount() {
    return g_clocks.steps;
}

void Time::Advance(float realSeconds) {
    ++g_clocks.steps;
    // Holding leaves the stored scale alone, so it applies again afterwards. A step of 0.1 at
    // scale 2 adds 0.2 to Game and 0.1 to the others; while held, only Real gets its 0.1.
    const float scale = g_clocks.isHeld ? 0 : g_clocks.scale;
    ::Advance(Clock::Game, realSeconds * scale);
    ::Advance(Clock::Unpaused, scale > 0 ? realSeconds : 0);
    ::Advance(Clock::Real, realSeconds);
}

void Time::Reset() {
    // Also returns the scale to 1 and ends a hold.
    g_clocks = {};
}
