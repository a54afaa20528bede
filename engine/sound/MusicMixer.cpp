/*
 * Sums the tunes that play or fade into one buffer. Play and FadeOut only set which way a tune's
 * level goes; Mix moves the levels, and a falling tune is dropped at 0. One mutex covers the list,
 * the volume and the scratch buffer.
 */
#include "engine/sound/MusicMixer.h"

#include "engine/Log.h"

#include <algorithm>

void MusicMixer::Play(std::unique_ptr<Mp3Stream> tune) {
    FadeOut();
    const std::lock_guard lock(m_mutex);
    m_tunes.push_back({std::move(tune)});
}

void MusicMixer::FadeOut() {
    const std::lock_guard lock(m_mutex);
    for (Tune& tune : m_tunes) tune.rise = -1;
    DropSilent(); // without a device nothing is ever mixed, and they would pile up
}

void MusicMixer::Stop() {
    const std::lock_guard lock(m_mutex);
    m_tunes.clear();
}

void MusicMixer::SetVolume(float volume) {
    const std::lock_guard lock(m_mutex);
    m_volume = volume > 0 ? std::min(volume, 1.0f) : 0;
}

void MusicMixer::Mix(std::span<Sample> out) {
    const std::lock_guard lock(m_mutex);
    std::ranges::fill(out, 0);
    if (!Guarded("music", [&] {
            for (Tune& tune : m_tunes) Add(tune, out);
        }))
        m_tunes.clear();
    DropSilent();
}

void MusicMixer::Add(Tune& tune, std::span<Sample> out) {
    // Zeros first: where Read gives less than asked for, the rest stays silent.
    m_decoded.assign(out.size(), 0);
    tune.stream->Read(m_decoded);
    for (size_t i = 0; i < out.size(); ++i) {
        // Once a frame, so left and right share one gain. FadeFrames is 22050, so level 11025 at
        // full volume gives 0.5.
        if (i % SamplesPerFrame == 0) tune.level = std::clamp(tune.level + tune.rise, 0, FadeFrames);
        const float gain = m_volume * tune.level / FadeFrames;
        out[i] = std::clamp<int>(out[i] + m_decoded[i] * gain, INT16_MIN, INT16_MAX);
    }
}

void MusicMixer::DropSilent() {
    std::erase_if(m_tunes, [](const Tune& tune) { return tune.rise < 0 && tune.level == 0; });
}
