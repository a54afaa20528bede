/*
 * Keeps the list of clips being played and adds their next samples into a buffer that the caller
 * hands in. Begin puts a part on the list, SetLevels and End find it again by its owner, and Mix
 * moves it forward and drops it at its clip's end. One mutex guards the list throughout, so levels
 * change between two mixes and not within one.
 */
#include "engine/sound/VoiceMixer.h"

#include <algorithm>

bool VoiceMixer::Begin(const void* owner, std::shared_ptr<const SoundClip> clip, size_t firstSample, Levels levels) {
    constexpr size_t MostVoices = 32;
    const std::lock_guard lock(m_mutex);
    if (m_parts.size() >= MostVoices) return false;
    m_parts.push_back({owner, std::move(clip), firstSample, levels});
    return true;
}

void VoiceMixer::SetLevels(const void* owner, Levels levels) {
    const std::lock_guard lock(m_mutex);
    const auto part = std::ranges::find(m_parts, owner, &Part::owner);
    if (part != m_parts.end()) part->levels = levels;
}

void VoiceMixer::End(const void* owner) {
    const std::lock_guard lock(m_mutex);
    std::erase_if(m_parts, [owner](const Part& part) { return part.owner == owner; });
}

void VoiceMixer::Stop() {
    const std::lock_guard lock(m_mutex);
    m_parts.clear();
}

void VoiceMixer::Mix(std::span<Sample> out) {
    const std::lock_guard lock(m_mutex);
    for (Part& part : m_parts) {
        const Samples& samples = part.clip->GetSamples();
        const size_t count = std::min(out.size(), samples.size() - part.next);
        const float gains[SamplesPerFrame] = {part.levels.left, part.levels.right};
        for (size_t i = 0; i < count; ++i)
            out[i] = std::clamp<int>(out[i] + int(samples[part.next + i] * gains[i % SamplesPerFrame]), INT16_MIN,
                                     INT16_MAX);
        part.next += count;
    }
    // From here on SetLevels and End find nothing for a part that has ended, and its place is free
    // for Begin.
    std::erase_if(m_parts, [](const Part& part) { return part.next >= part.clip->GetSamples().size(); });
}
