/*
 * Owns the playback device and the two mixers that feed it. SDL calls Mix on a thread of its own
 * whenever the device wants samples, and the mixers fill the buffer in turn. The device is opened
 * on g_opening; g_isOpen then tells the other threads that g_device is ready.
 */
#include "engine/sound/Audio.h"

#include "engine/Log.h"
#include "engine/sound/MusicMixer.h"
#include "engine/sound/VoiceMixer.h"

#include <SDL.h>
#include <atomic>
#include <chrono>
#include <thread>
#include <utility>

namespace {

constexpr int BufferFrames = 1024; // 23 ms: a click is heard within a step

MusicMixer g_music;
VoiceMixer g_voices;
std::atomic<Audio::Monitor> g_monitor;
SDL_AudioDeviceID g_device = 0;
std::atomic<bool> g_isOpen;
std::jthread g_opening;

void Mix(void*, Uint8* out, int bytes) {
    const std::span samples(reinterpret_cast<Sample*>(out), bytes / sizeof(Sample));
    // Music goes first: it overwrites the buffer and would wipe out voices already in it.
    g_music.Mix(samples);
    g_voices.Mix(samples);
    if (const Audio::Monitor monitor = g_monitor) monitor(samples);
}

void CloseDevice() {
    // After a failed opening g_isOpen is still false, so just the subsystem is shut down.
    if (g_isOpen.exchange(false)) SDL_CloseAudioDevice(std::exchange(g_device, 0));
    if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void OpenDevice() {
    constexpr int NoOtherFormat = 0;
    SDL_AudioSpec wanted{};
    wanted.freq = SoundFramesPerSecond;
    wanted.format = AUDIO_S16SYS;
    wanted.channels = SamplesPerFrame;
    wanted.samples = BufferFrames;
    wanted.callback = Mix;
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
        g_device = SDL_OpenAudioDevice(nullptr, false, &wanted, nullptr, NoOtherFormat);
    if (!g_device) return CloseDevice();
    SDL_PauseAudioDevice(g_device, false);
    // Set last, so that a thread that sees it true also finds g_device filled in.
    g_isOpen = true;
}

void OpenBeside(int tries, std::chrono::milliseconds pause) {
    g_opening = std::jthread([tries, pause](const std::stop_token& stop) {
        for (int i = 0; i < tries && !g_isOpen && !stop.stop_requested(); ++i) {
            // Reopen's 20 tries with 500 ms before each take ten seconds or more; a stop is
            // noticed only between tries.
            std::this_thread::sleep_for(pause);
            OpenDevice();
        }
        if (!g_isOpen) Log::Warning(std::string("没有可用的声音设备，游戏将没有声音：") + SDL_GetError());
        SDL_TLSCleanup(); // SDL does this only for threads of its own
    });
}

} // namespace

void Audio::Open() {
    if (!g_opening.joinable()) OpenBeside(1, {});
}

void Audio::Reopen(unsigned lostDevice) {
    constexpr int Tries = 20;
    constexpr std::chrono::milliseconds Pause(500);
    if (!g_isOpen || lostDevice != g_device) return;
    CloseDevice();
    OpenBeside(Tries, Pause);
}

void Audio::Close() {
    if (g_opening.joinable()) {
        // Joined before CloseDevice, or the thread could still open a device afterwards.
        g_opening.request_stop();
        g_opening.join();
    }
    CloseDevice();
    g_music.Stop();
    g_voices.Stop();
}

bool Audio::IsOpen() {
    return g_isOpen;
}

MusicMixer& Audio::Music() {
    return g_music;
}

VoiceMixer& Audio::Voices() {
    return g_voices;
}

void Audio::Watch(Monitor monitor) {
    g_monitor = monitor;
}
