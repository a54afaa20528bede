#include "bench/Limit.h"
#include "core/pack/Pack.h"
#include "engine/sound/MusicMixer.h"
#include "engine/sound/SoundClip.h"

namespace {

Bytes BuiltInSound(const std::string& name) {
    return Pack::Open(Pack::BuiltInPath()).ReadBytes("Sound/" + name).value();
}

// Half a second of two tunes; the device's thread may spend a twentieth of its time on them.
void SoundCrossFade(benchmark::State& state) {
    const Bytes tune = BuiltInSound("05");
    MusicMixer mixer;
    Samples out(MusicMixer::FadeSeconds * SamplesPerSecond);
    for (auto _ : state) {
        mixer.Play(std::make_unique<Mp3Stream>(tune, Mp3Stream::Ending::Loop));
        mixer.Mix(out);
    }
    LimitMs(state, 25);
}
BENCHMARK(SoundCrossFade)->Unit(benchmark::kMillisecond);

// The longest effect, a field's ambience, is ready within a step.
void SoundDecodeEffect(benchmark::State& state) {
    const Bytes file = BuiltInSound("BG04A");
    for (auto _ : state) benchmark::DoNotOptimize(SoundClip::Decode(file));
    LimitMs(state, 33);
}
BENCHMARK(SoundDecodeEffect)->Unit(benchmark::kMillisecond);

} // namespace
