/*
 * Plays one background tune and named effects, loading both in worker threads. GetSound finds or
 * makes one object per name; its EffectController loads a clip, asks MakeRoomFor whether it fits,
 * and then plays. Sources does the searching for tunes and effects alike, on a worker, and decodes
 * the first choice that works. The tune lives on its own object, and destroying that object is
 * what fades it out. Mutes and volumes are written to the preferences only while no untrusted
 * script is running.
 */
#include "core/SoundController.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "engine/Frame.h"
#include "engine/Preferences.h"
#include "engine/Resources.h"
#include "engine/Untrusted.h"
#include "engine/draw/Placement.h"
#include "engine/sound/Audio.h"
#include "engine/sound/MusicMixer.h"

#include <algorithm>
#include <fmt/core.h>
#include <semaphore>
#include <utility>

namespace {

constexpr const char *MusicMuteKey = "isMusicMute", *EffectMuteKey = "isEffectMute";
constexpr const char *MusicVolumeKey = "musicVolume", *EffectVolumeKey = "effectVolume"; // in percent

// A positioned effect has its full volume up to the first distance, and falls evenly to silence at the second: the
// battle's camera stands some 700 units from the men in front of it.
constexpr float NearUnits = 100, SilentUnits = 3000;

// A MOD may bring hundreds of files, each a hole of any length, or an hour of silence in a few kilobytes.
constexpr int MostFilesAtOnce = 2;

// Where a sound may be, in the order of choice.
struct Sources {
    std::vector<std::string> files;
    std::string name;
    std::weak_ptr<const void> wanted; // as long as its owner lives
    // Fetched when the struct is made, before the worker starts, and held so that it outlasts the
    // load.
    std::shared_ptr<const Resources> builtIn = Resources::BuiltIn();

    // OnlyDamaged means that something was there but could not be decoded. Nothing also covers a
    // refused name and an owner that went while its load was waiting.
    enum class Found { Nothing, OnlyDamaged, File, BuiltIn };

    // For a worker. What `decode` throws is logged, and the next choice is tried.
    Found Load(const std::function<void(Bytes)>& decode) const {
        if (!Files::StaysInside(name)) return Found::Nothing;
        bool metDamage = false;
        for (const std::string& file : files) {
            const std::string path = Files::InAnyCase(file);
            if (!Files::Exists(path)) continue;
            // Taken after the check for existence, so a missing file costs no wait, and held
            // through reading and decoding until this round of the loop ends. The built-in entry
            // below needs no turn.
            const Turn turn;
            // Asked after the wait, during which the owner may have gone; the file is then not
            // read at all.
            if (wanted.expired()) return Found::Nothing;
            // A failed read throws from value(), so it counts as damage just as a failed decode
            // does.
            const auto read = [&] { decode(Utility::ReadUpTo(SoundController::LargestFileBytes, path).value()); };
            if (Guarded("无法播放 " + path, read)) return Found::File;
            metDamage = true;
        }
        const std::string entry = "Sound/" + name;
        if (!builtIn->Has(entry)) return metDamage ? Found::OnlyDamaged : Found::Nothing;
        const bool isSound = Guarded("无法播放 " + entry, [&] { decode(builtIn->ReadBytes(entry).value()); });
        return isSound ? Found::BuiltIn : Found::OnlyDamaged;
    }

private:
    struct Turn {
        // One count for all loads, tunes and effects together.
        static inline std::counting_semaphore<MostFilesAtOnce> s_free{MostFilesAtOnce};
        Turn() { s_free.acquire(); }
        ~Turn() { s_free.release(); }
    };
};

// The tune that is wanted: it fades in once it is loaded, and out when its object goes.
class MusicController : public Component {
public:
    Job Load(std::string name) {
        // The music swap keeps the player's own tunes beside the MODs.
        const std::string file = "Music/" + name + ".mp3";
        const Sources sources{{Folders::Mod() + file, Folders::Data() + file}, name, m_life};
        std::unique_ptr<Mp3Stream> tune;
        co_await InWorker([&] {
            sources.Load(
                [&](Bytes mp3) { tune = std::make_unique<Mp3Stream>(std::move(mp3), Mp3Stream::Ending::Loop); });
        });
        if (tune) Audio::Music().Play(std::move(tune));
    }

private:
    void Destroyed() override { Audio::Music().FadeOut(); }

    // Holds nothing of use: its end tells the weak pointer in Sources that the tune is no longer
    // wanted.
    const std::shared_ptr<const void> m_life = std::make_shared<char>();
};

void Remember(const char* key, bool isMute) {
    if (Untrusted::IsRunning()) return;
    Preferences::SetInt(key, isMute);
    Preferences::Save();
}

} // namespace

void EffectController::SetInfo(std::string name, bool positioned, float loudness) {
    effectName = std::move(name);
    is3D = positioned;
    volume = loudness;
}

void EffectController::OnFinish(Callback onLoadOver, Callback onfinish) {
    m_onLoadOver = std::move(onLoadOver);
    m_onfinish = std::move(onfinish);
}

void EffectController::Play() {
    if (!m_clip) return;
    m_voice.emplace(m_clip);
    // Sets loudness and direction at once instead of leaving them to the next step.
    Step();
}

bool EffectController::isPlaying() const {
    return m_voice && m_voice->IsPlaying();
}

float EffectController::ClipSeconds() const {
    return m_clip ? m_clip->Seconds() : 0;
}

void EffectController::Started() {
    if (!effectName.empty()) StartJob(this, Load());
}

void EffectController::Step() {
    if (!isPlaying()) return;
    const Ref<Object> listener = SoundController::Instance().Listener;
    if (!is3D || !listener) return m_voice->Sound(volume);

    const Vec3 heardAt = Placement::Of(*listener).ToLocal(WorldPosition(Owner()));
    // Besides giving full volume nearby, the lower bound keeps the division below from dividing by
    // zero at the listener's own place.
    const float distance = std::max(heardAt.Length(), NearUnits);
    // At 1550 units the factor is (3000 - 1550) / 2900 = 0.5. The second argument is the sideways
    // part of the direction: 775 units to the side at that distance gives 0.5.
    m_voice->Sound(volume * (SilentUnits - distance) / (SilentUnits - NearUnits), heardAt.x / distance);
}

void EffectController::Destroyed() {
    m_voice.reset();
}

Job EffectController::Load() {
    const std::string file = Folders::Mod() + "Sound/" + effectName;
    const Sources sources{{file + ".wav", file + ".mp3"}, effectName, m_life};
    SoundClip clip; // stays empty if it is damaged, so that the log hears of it only once
    Sources::Found found{};
    co_await InWorker([&] { found = sources.Load([&](Bytes bytes) { clip = SoundClip::Decode(std::move(bytes)); }); });
    // With the object gone, the next GetSound for this name makes a new one and searches again. A
    // damaged sound keeps its object instead, with an empty clip, and is not loaded again.
    if (found == Sources::Found::Nothing) co_return Owner().Destroy();
    // Asked before m_clip is set, so this clip is counted once, through the argument, and this
    // effect cannot be chosen to give way.
    if (!SoundController::Instance().MakeRoomFor(clip.Seconds())) {
        Log::Error(fmt::format("没有播放 {}：正在播放的声音合计太长", effectName));
        clip = SoundClip();
    }

    m_clip = std::make_shared<SoundClip>(std::move(clip));
    Play();
    if (found != Sources::Found::File) co_return;
    // Read before the callback runs, so the wait does not depend on what that does to the effect.
    // A file refused for lack of room also gets here, with its clip emptied.
    const float seconds = ClipSeconds();
    m_onLoadOver();
    co_await Seconds(seconds, Clock::Game);
    m_onfinish();
}

void SoundController::Initialize() {
    isMusicMute = Preferences::GetInt(MusicMuteKey) == 1;
    isEffectMute = Preferences::GetInt(EffectMuteKey) == 1;
    SetEffectVolume(Preferences::GetInt(EffectVolumeKey, 100) / 100.0f);
    SetBackgroundMusicVolume(Preferences::GetInt(MusicVolumeKey, 100) / 100.0f);
}

void SoundController::SetMusicMute(bool isMute) {
    if (isMute && m_music) m_music->Destroy();
    isMusicMute = isMute;
    Remember(MusicMuteKey, isMute);
}

void SoundController::SetEffectMute(bool isMute) {
    isEffectMute = isMute;
    Remember(EffectMuteKey, isMute);
}

void SoundController::PlayBackgroundMusic(const std::string& musicName) {
    // Kept even while muted, since ResumeMusic starts from this name.
    m_musicName = musicName;
    if (m_music) m_music->Destroy();
    if (musicName.empty()) return;

    SoftenMusic(1);
    if (isMusicMute) return;
    m_music = Object::Create("BackgroundMusic" + musicName);
    auto& controller = m_music->AddComponent<MusicController>();
    StartJob(controller, controller.Load(musicName));
}

void SoundController::ResumeMusic() {
    // PlayBackgroundMusic sets the share back to 1, so it is saved here and restored afterwards.
    const float share = m_musicShare;
    // A copy, because the callee assigns to m_musicName while its argument would still refer to
    // it.
    PlayBackgroundMusic(std::string(m_musicName));
    SoftenMusic(share);
}

Ref<Object> SoundController::PlaySound(const std::string& soundName) {
    return isEffectMute || Frame::IsHurried() ? nullptr : GetSound(soundName, false, effectVolume);
}

void SoundController::PlaySound3D(const std::string& soundName, Vec3 position) {
    // There is one object for each name, so a sound that is still playing moves to the new
    // position.
    if (!isEffectMute && !Frame::IsHurried()) SetWorldPosition(*GetSound(soundName, true, effectVolume), position);
}

Ref<Object> SoundController::GetSound(const std::string& soundName, bool is3D, float volume) {
    // Another MOD may have other files under the same names. Destroying the root takes its effects
    // along, and their entries in m_sounds then count as empty and are filled anew.
    if (std::exchange(m_soundsMod, Folders::ModName()) != Folders::ModName() && m_root) m_root->Destroy();
    if (!m_root) m_root = Object::Create("Sounds");
    Ref<EffectController>& effect = m_sounds[soundName];
    if (!effect) {
        effect = Object::Create(soundName, m_root).AddComponent<EffectController>();
        // Only a new effect takes `is3D` and `volume`; one that is there keeps its own. The name
        // must be set before Started runs, which loads by it.
        effect->SetInfo(soundName, is3D, volume);
    }
    // Does nothing for a new effect, which has no clip yet: Load plays it when the clip arrives.
    if (!effect->isPlaying()) effect->Play();
    return effect->Owner();
}

void SoundController::StopSound(const std::string& soundName) {
    const auto stopped = m_sounds.extract(soundName);
    if (stopped && stopped.mapped()) stopped.mapped()->Owner().Destroy();
}

bool SoundController::MakeRoomFor(float seconds) {
    const auto isTooMuch = [&] {
        // With 1700 seconds kept, a new clip of 200 makes 1900, which is over the limit of 1800.
        float sum = seconds;
        for (const auto& [name, effect] : m_sounds) sum += effect ? effect->ClipSeconds() : 0;
        return sum > MostKeptSeconds;
    };
    if (!isTooMuch()) return true;
    // Walks a copy, since StopSound takes entries out of m_sounds. Every silent clip goes, not
    // just enough of them; effects that are still loading count 0 seconds and stay.
    for (const auto& [name, effect] : std::map(m_sounds))
        if (effect && effect->ClipSeconds() > 0 && !effect->isPlaying()) StopSound(name);
    return !isTooMuch();
}

void SoundController::SetEffectVolume(float volume) {
    effectVolume = volume;
    // Replaces the volume that GetSound was given, too; a playing effect takes it up at its next
    // step.
    for (const auto& [name, effect] : m_sounds)
        if (effect) effect->volume = volume;
}

void SoundController::SetBackgroundMusicVolume(float volume) {
    musicVolume = volume;
    SoftenMusic(m_musicShare);
}

void SoundController::KeepVolumes() const {
    if (Untrusted::IsRunning()) return;
    // Rounded, not cut off, because a percentage divided by 100 is often inexact as a float.
    Preferences::SetInt(EffectVolumeKey, std::lround(100 * effectVolume));
    Preferences::SetInt(MusicVolumeKey, std::lround(100 * musicVolume));
    Preferences::Save();
}

void SoundController::SoftenMusic(float share) {
    m_musicShare = share;
    Audio::Music().SetVolume(musicVolume * share);
}
