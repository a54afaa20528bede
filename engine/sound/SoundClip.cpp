#include "engine/sound/SoundClip.h"

#include "engine/sound/Mp3Stream.h"

#include <SDL_audio.h>
#include <stdexcept>

namespace {

template<class Read> SoundClip ReadAll(Read read) {
    Samples samples;
    Sample block[8192];
    while (samples.size() < SoundClip::MostSamples) {
        const size_t count = read(block);
        if (!count) break;
        samples.insert(samples.end(), block, block + count);
    }
    samples.shrink_to_fit();
    return SoundClip(std::move(samples));
}

SoundClip DecodeWav(const Bytes& file) {
    SDL_AudioSpec form;
    Uint8* data = nullptr;
    Uint32 bytes = 0;
    if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), file.size()), true, &form, &data, &bytes))
        throw std::runtime_error(std::string("WAV 文件已损坏：") + SDL_GetError());
    const std::unique_ptr<Uint8, void (*)(Uint8*)> owned(data, SDL_FreeWAV);

    Resampler resampler(form.format, form.channels, form.freq);
    resampler.Put(data, bytes);
    resampler.Flush();
    return ReadAll([&](std::span<Sample> block) { return resampler.Take(block); });
}

} // namespace

SoundClip SoundClip::Decode(Bytes file) {
    if (file.starts_with("RIFF")) return DecodeWav(file);
    Mp3Stream stream(std::move(file), Mp3Stream::Ending::Stop);
    return ReadAll([&](std::span<Sample> block) { return stream.Read(block); });
}
