#pragma once
#include "engine/Files.h"
#include "engine/sound/Samples.h"

// A sound that is decoded whole. Needs no sound device, and is safe to make in workers.
class SoundClip {
public:
    static constexpr int MostSeconds = 600; // what is longer is cut off
    static constexpr size_t MostSamples = MostSeconds * SamplesPerSecond;

    explicit SoundClip(Samples samples = {});
    // From a WAV or an MP3; throws for anything else.
    static SoundClip Decode(Bytes file);

    const Samples& GetSamples() const { return m_samples; }
    float Seconds() const { return float(m_samples.size()) / SamplesPerSecond; }

private:
    Samples m_samples;
};
