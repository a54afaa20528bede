#pragma once
#include "engine/sound/Mp3Stream.h"

#include <mutex>

// The tune that is playing, and what is still fading out. Fades are counted in samples, so they are smooth whatever the
// frames do. Any thread may call.
class MusicMixer {
public:
    static constexpr float FadeSeconds = 0.5f;

    // Fades this one in and the others out.
    void Play(std::unique_ptr<Mp3Stream> tune);
    void FadeOut();
    void Stop(); // at once
    void SetVolume(float volume);

    // Overwrites `out` with what comes next.
    void Mix(std::span<Sample> out);

private:
    static constexpr int FadeFrames = FadeSeconds * SoundFramesPerSecond;
    struct Tune {
        std::unique_ptr<Mp3Stream> stream;
        int level = 0; // 0 to FadeFrames
        int rise = 1;  // each frame
    };

    void Add(Tune& tune, std::span<Sample> out);
    void DropSilent();

    std::mutex m_mutex;
    std::vector<Tune> m_tunes;
    Samples m_decoded;
    float m_volume = 1;
};
