/*
 * Times a sound by the real clock from its construction, whether or not it is heard. The first
 * Sound call that finds the device open hands the clip to the mixer; later ones only change the
 * levels.
 */
#include "engine/sound/Voice.h"

#include "engine/Clock.h"
#include "engine/sound/Audio.h"
#include "engine/sound/VoiceMixer.h"

#include <algorithm>

namespace {

float Share(float value) {
    return value > 0 ? std::min(value, 1.0f) : 0; // also for what is no number
}

} // namespace

Voice::Voice(std::shared_ptr<const SoundClip> clip) : m_clip(std::move(clip)), m_startTime(Time::Now(Clock::Real)) {}

Voice::~Voice() {
    if (m_hasBegun) Audio::Voices().End(this);
}

void Voice::Sound(float volume, float side) {
    // The nearer side stays at full volume: side 0.5 at volume 1 gives 0.5 left and 1 right.
    const VoiceMixer::Levels levels{Share(volume) * Share(1 - side), Share(volume) * Share(1 + side)};
    if (m_hasBegun) return Audio::Voices().SetLevels(this, levels);
    if (!Audio::IsOpen() || !IsPlaying()) return;
    // Skips what has already passed, in whole frames so that left and right keep their places: 0.5
    // s is 22050 frames, or 44100 samples.
    const size_t missed = size_t(SecondsPlayed() * SoundFramesPerSecond) * SamplesPerFrame;
    m_hasBegun = Audio::Voices().Begin(this, m_clip, std::min(missed, m_clip->GetSamples().size()), levels);
}

double Voice::SecondsPlayed() const {
    return std::max(0.0, Time::Now(Clock::Real) - m_startTime);
}
