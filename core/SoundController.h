#pragma once
#include "core/Singleton.h"
#include "engine/Describe.h"
#include "engine/Handler.h"
#include "engine/Job.h"
#include "engine/Object.h"
#include "engine/sound/Voice.h"

#include <map>

// One named effect: loads its clip when it starts, plays it, and again when asked. Without a clip anywhere it destroys
// its object.
class EffectController : public Component {
public:
    std::string effectName;
    bool is3D = false; // softer with the distance of its object from the listener
    float volume = 1;

    void SetInfo(std::string name, bool positioned, float loudness);
    // Called when a file of the MOD has been loaded, and its length later on the game's clock. A built-in clip calls
    // neither.
    void OnFinish(Callback onLoadOver, Callback onfinish);
    // From the beginning; nothing while the clip is loading.
    void Play();
    bool isPlaying() const;
    // 0 while it is loading.
    float ClipSeconds() const;

private:
    void Started() override;
    void Step() override;
    void Destroyed() override;
    Job Load();

    Callback m_onLoadOver, m_onfinish;
    const std::shared_ptr<const void> m_life = std::make_shared<char>();
    std::shared_ptr<const SoundClip> m_clip;
    std::optional<Voice> m_voice;
};
DESCRIBE(EffectController, effectName, is3D, volume, SetInfo, OnFinish, Play)
COMPUTED(EffectController, isPlaying, ClipSeconds)

// One tune at a time and any number of effects, each from the MOD's folder if it is there, else built in.
class SoundController : public Singleton<SoundController> {
public:
    bool isMusicMute = false, isEffectMute = false;
    float effectVolume = 1, musicVolume = 1;

    // As the player has it, from the preferences.
    void Initialize();
    // Muting fades the tune out; unmuting starts none. What a script switches holds until `Initialize`.
    void SetMusicMute(bool isMute);
    // What is playing goes on.
    void SetEffectMute(bool isMute);

    // Cross-fades to this tune, from its beginning; an empty name fades out. Nothing while music is muted.
    void PlayBackgroundMusic(const std::string& musicName);
    // After unmuting: the tune that was wanted last, from its beginning.
    void ResumeMusic();
    // The tune that is on; empty for none.
    std::string MusicName() const { return m_music ? m_musicName : ""; }

    // None while effects are muted, or the game is hurried.
    Ref<Object> PlaySound(const std::string& soundName);
    void PlaySound3D(const std::string& soundName, Vec3 position);
    // Plays even when muted. One that is playing is neither restarted nor doubled. The object has an EffectController.
    Ref<Object> GetSound(const std::string& soundName, bool is3D, float volume);
    void StopSound(const std::string& soundName);
    static constexpr size_t LargestFileBytes = 256 << 20; // of a MOD's or the player's
    static constexpr float MostKeptSeconds = 1800;        // of all effects together: 300 MB
    // For an effect that has just been loaded: silent ones give way to it, and load again when they are next wanted.
    // False when those that are playing leave no room.
    bool MakeRoomFor(float seconds);

    void SetEffectVolume(float volume);
    void SetBackgroundMusicVolume(float volume);
    // In the preferences, unless a script has moved the bars.
    void KeepVolumes() const;
    // Lets this tune play at a part of the volume.
    void SoftenMusic(float share);

    // From where positioned effects are heard: the battle's camera. Without one they sound like the others.
    Ref<Object> Listener;

private:
    std::string m_musicName;
    float m_musicShare = 1;
    std::string m_soundsMod; // that the effects were loaded for
    Ref<Object> m_root, m_music;
    std::map<std::string, Ref<EffectController>> m_sounds;
};
DESCRIBE(SoundController, Instance, isMusicMute, isEffectMute, effectVolume, musicVolume, Initialize, SetMusicMute,
         SetEffectMute, PlayBackgroundMusic, PlaySound, PlaySound3D, GetSound, StopSound, SetEffectVolume,
         SetBackgroundMusicVolume)
