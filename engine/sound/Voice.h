#pragma once
#include "engine/sound/SoundClip.h"

#include <memory>

// One playing of a clip, from its making to the clip's end or its own. It goes by the real clock, so it lasts as long
// without a device as with one.
class Voice {
public:
    explicit Voice(std::shared_ptr<const SoundClip> clip);
    Voice(const Voice&) = delete;
    ~Voice();

    bool IsPlaying() const { return SecondsPlayed() < m_clip->Seconds(); }
    // Call it at once and then each step: it is heard from the first call that finds the device open and room among the
    // voices. volume: 0 to 1; side: -1 is left, 1 right.
    void Sound(float volume, float side = 0);

private:
    double SecondsPlayed() const;

    std::shared_ptr<const SoundClip> m_clip;
    double m_startTime;
    bool m_hasBegun = false;
};
