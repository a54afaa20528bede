#pragma once
#include <cstdint>
#include <vector>

// All sound is mixed in one form: 44,100 frames a second, each a left and a right sample.
using Sample = std::int16_t;
using Samples = std::vector<Sample>;

constexpr int SoundFramesPerSecond = 44100;
constexpr int SamplesPerFrame = 2;
constexpr int SamplesPerSecond = SoundFramesPerSecond * SamplesPerFrame;
