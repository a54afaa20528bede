#include "engine/sound/Resampler.h"

#include <SDL_audio.h>
#include <stdexcept>

namespace {

// A rate that a file claims beyond these would blow a few bytes up to gigabytes.
constexpr int LeastRate = 4000, MostRate = 384000;

size_t Checked(int result) {
    if (result < 0) throw std::runtime_error(SDL_GetError());
    return result;
}

} // namespace

Resampler::Resampler(std::uint16_t format, int channels, int rate) : m_stream(nullptr, SDL_FreeAudioStream) {
    if (rate < LeastRate || rate > MostRate) throw std::runtime_error("不支持的采样率 " + std::to_string(rate));
    m_stream.reset(SDL_NewAudioStream(format, channels, rate, AUDIO_S16SYS, SamplesPerFrame, SoundFramesPerSecond));
    if (!m_stream) throw std::runtime_error(SDL_GetError());
}

void Resampler::Put(const void* bytes, size_t count) {
    Checked(SDL_AudioStreamPut(m_stream.get(), bytes, count));
}

void Resampler::Flush() {
    Checked(SDL_AudioStreamFlush(m_stream.get()));
}

size_t Resampler::Take(std::span<Sample> out) {
    return out.empty() ? 0 : Checked(SDL_AudioStreamGet(m_stream.get(), out.data(), out.size_bytes())) / sizeof(Sample);
}
