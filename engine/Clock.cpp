#include "engine/Clock.h"

#include <algorithm>

namespace {

struct Reading {
    double now = 0;
    float delta = 0;
};

struct Clocks {
    Reading game, real;
    float scale = 1;
    long steps = 0;
} g_clocks;

const Reading& Read(Clock clock) {
    return clock == Clock::Game ? g_clocks.game : g_clocks.real;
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

long Time::StepCount() {
    return g_clocks.steps;
}

void Time::Advance(float realSeconds) {
    ++g_clocks.steps;
    g_clocks.real.now += g_clocks.real.delta = realSeconds;
    g_clocks.game.now += g_clocks.game.delta = realSeconds * g_clocks.scale;
}

void Time::Reset() {
    g_clocks = {};
}
