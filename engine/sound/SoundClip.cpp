/*
 * Decodes a whole WAV or MP3 into stereo samples at the mixers' rate. A WAV is loaded by SDL, cut
 * to length, turned into 16-bit stereo and only then resampled; an MP3 comes ready from Mp3Stream.
 * Both paths limit the length, so a long file cannot fill the memory.
 */
#include "engine/sound/SoundClip.h"

#include "engine/sound/Mp3Stream.h"

#include <SDL_audio.h>
#include <algorithm>
#include <stdexcept>

namespace {

[[noreturn]] void ThrowBadWav() {
    throw std::runtime_error(std::string("WAV 文件已损坏：") + SDL_GetError());
}

// The usual case, for which SDL's way through floats takes many times as long.
Samples Doubled(std::span<const Uint8> data) {
    const std::span mono(reinterpret_cast<const Sample*>(data.data()), data.size() / sizeof(Sample));
    Samples stereo(mono.size() * SamplesPerFrame);
    // Each mono sample serves twice: i = 0 and 1 read mono[0], 2 and 3 read mono[1].
    for (size_t i = 0; i < stereo.size(); ++i) stereo[i] = mono[i / SamplesPerFrame];
    return stereo;
}

// At the rate that it has.
Samples ToStereo(const SDL_AudioSpec& form, std::span<const Uint8> data) {
    const size_t frameBytes = SDL_AUDIO_BITSIZE(form.format) / 8 * form.channels;
    // Counted in whole frames, so a torn one at the end is dropped: 10 bytes of 16-bit stereo, at
    // 4 a frame, leave 8.
    data =
        data.first(std::min<size_t>(data.size() / frameBytes, size_t(SoundClip::MostSeconds) * form.freq) * frameBytes);
    if (form.format == AUDIO_S16SYS && form.channels == 1) return Doubled(data);

    SDL_AudioCVT change;
    if (SDL_BuildAudioCVT(&change, form.format, form.channels, form.freq, AUDIO_S16SYS, SamplesPerFrame, form.freq) < 0)
        ThrowBadWav();
    // SDL converts in place and may need len_mult times the input on the way; the 1 makes up for
    // the rounding down.
    Samples samples(data.size() * change.len_mult / sizeof(Sample) + 1);
    change.buf = reinterpret_cast<Uint8*>(samples.data());
    change.len = data.size();
    std::ranges::copy(data, change.buf);
    if (SDL_ConvertAudio(&change) < 0) ThrowBadWav();
    samples.resize(change.len_cvt / sizeof(Sample));
    return samples;
}

Samples DecodeWav(const Bytes& file) {
    SDL_AudioSpec form;
    Uint8* data = nullptr;
    Uint32 bytes = 0;
    if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(file.data(), file.size()), true, &form, &data, &bytes)) ThrowBadWav();
    // Frees SDL's buffer also when ToStereo throws.
    const std::unique_ptr<Uint8, void (*)(Uint8*)> owned(data, SDL_FreeWAV);
    Samples stereo = ToStereo(form, {data, bytes}), resampled;
    if (form.freq == SoundFramesPerSecond) return stereo;
    Resampler(form.freq).Convert(stereo, true, resampled);
    return resampled;
}

Samples DecodeMp3(Bytes file) {
    Mp3Stream stream(std::move(file), Mp3Stream::Ending::Stop);
    Samples samples;
    Sample block[8192];
    // The limit is checked before each block, so the last may pass it: 6460 blocks make 52,920,320
    // samples, 320 more than MostSamples.
    for (size_t count; samples.size() < SoundClip::MostSamples && (count = stream.Read(block));)
        samples.insert(samples.end(), block, block + count);
    return samples;
}

} // namespace

SoundClip::SoundClip(Samples samples) : m_samples(std::move(samples)) {
    m_samples.shrink_to_fit();
}

SoundClip SoundClip::Decode(Bytes file) {
    // Whatever does not start as a WAV goes to the MP3 decoder, which throws if it is none.
    return SoundClip(file.starts_with("RIFF") ? DecodeWav(file) : DecodeMp3(std::move(file)));
}
