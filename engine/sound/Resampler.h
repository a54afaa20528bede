#pragma once
#include "engine/sound/Samples.h"

#include <memory>
#include <span>

struct _SDL_AudioStream;

// Brings sound of any rate and format into the form of Samples.h. Needs no sound device. Failures throw.
class Resampler {
public:
    // format: one of SDL's AUDIO_ values.
    Resampler(std::uint16_t format, int channels, int rate);

    void Put(const void* bytes, size_t count);
    // No more will be put: lets go of what was held back for the filter.
    void Flush();
    // Tells how many samples there were.
    size_t Take(std::span<Sample> out);

private:
    std::unique_ptr<_SDL_AudioStream, void (*)(_SDL_AudioStream*)> m_stream;
};
