#include "engine/sound/Voice.h"

#include "engine/Clock.h"
#include "engine/sound/Audio.h"

#include <SDL_mixer.h>
#include <algorithm>

namespace {

float Share(float value) {
    return value > 0 ? std::min(value, 1.0f) : 0; // also for what is no number
}

void SetLevels(int channel, float volume, float side) {
    Mix_Volume(channel, Share(volume) * MIX_MAX_VOLUME);
    Mix_SetPanning(channel, Share(1 - side) * UINT8_MAX, Share(1 + side) * UINT8_MAX);
}

} // namespace

Voice::Voice(std::shared_ptr<const SoundClip> clip) : m_clip(std::move(clip)), m_startTime(Time::Now(Clock::Real)) {}

Voice::~Voice() {
    if (HasChannel()) Mix_HaltChannel(m_channel);
}

void Voice::Sound(float volume, float side) {
    if (HasChannel()) return SetLevels(m_channel, volume, side);
    if (m_chunk || !Audio::IsOpen() || !IsPlaying()) return;
    const int channel = Mix_GroupAvailable(-1);
    if (channel < 0) return;
    SetLevels(channel, volume, side);
    Begin(channel);
}

double Voice::SecondsPlayed() const {
    return std::max(0.0, Time::Now(Clock::Real) - m_startTime);
}

// A channel that has played to the end is given to others.
bool Voice::HasChannel() const {
    return m_chunk && Audio::IsOpen() && Mix_GetChunk(m_channel) == m_chunk.get() && Mix_Playing(m_channel);
}

void Voice::Begin(int channel) {
    const Samples& samples = m_clip->GetSamples();
    const size_t missed = std::min(samples.size(), size_t(SecondsPlayed() * SoundFramesPerSecond) * SamplesPerFrame);
    m_chunk = std::make_unique<Mix_Chunk>();
    m_chunk->abuf = reinterpret_cast<Uint8*>(const_cast<Sample*>(samples.data() + missed));
    m_chunk->alen = (samples.size() - missed) * sizeof(Sample);
    m_chunk->volume = MIX_MAX_VOLUME;
    m_channel = channel;
    Mix_PlayChannel(channel, m_chunk.get(), 0);
}
