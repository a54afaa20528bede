#pragma once
#include "engine/sound/SoundClip.h"

#include <memory>
#include <mutex>
#include <span>

// All clips that sound at this moment, each told by its owner's address. Any thread may call.
class VoiceMixer {
public:
    struct Levels {
        float left = 1, right = 1;
    };

    // False while as many sound as can be told apart.
    bool Begin(const void* owner, std::shared_ptr<const SoundClip> clip, size_t firstSample, Levels levels);
    // Nothing for one that has played to its end.
    void SetLevels(const void* owner, Levels levels);
    void End(const void* owner);
    void Stop();

    // Adds what comes next.
    void Mix(std::span<Sample> out);

private:
    struct Part {
        const void* owner;
        std::shared_ptr<const SoundClip> clip;
        size_t next;
        Levels levels;
    };

    std::mutex m_mutex;
    std::vector<Part> m_parts;
};
