#include "engine/sound/Audio.h"

#include "engine/Log.h"
#include "engine/sound/MusicMixer.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <atomic>
#include <thread>

namespace {

constexpr int BufferFrames = 1024; // 23 ms: a click is heard within a step
constexpr int Channels = 32;

MusicMixer g_music;
std::atomic<bool> g_isOpen;
std::jthread g_opening;

void MixMusic(void*, Uint8* out, int bytes) {
    g_music.Mix({reinterpret_cast<Sample*>(out), bytes / sizeof(Sample)});
}

void OpenDevice() {
    constexpr int NoOtherFormat = 0;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) < 0 ||
        Mix_OpenAudioDevice(SoundFramesPerSecond, AUDIO_S16SYS, SamplesPerFrame, BufferFrames, nullptr, NoOtherFormat) <
            0)
        return Log::Warning(std::string("没有可用的声音设备，游戏将没有声音：") + SDL_GetError());
    Mix_AllocateChannels(Channels);
    Mix_HookMusic(MixMusic, nullptr);
    g_isOpen = true;
}

} // namespace

void Audio::Open() {
    if (!g_opening.joinable())
        g_opening = std::jthread([] {
            OpenDevice();
            SDL_TLSCleanup(); // SDL does this only for threads of its own
        });
}

void Audio::Close() {
    if (g_opening.joinable()) g_opening.join();
    if (g_isOpen.exchange(false)) {
        Mix_HookMusic(nullptr, nullptr);
        Mix_CloseAudio();
    }
    if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    g_music.Stop();
}

bool Audio::IsOpen() {
    return g_isOpen;
}

MusicMixer& Audio::Music() {
    return g_music;
}
