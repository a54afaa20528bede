/*
 * Checks decoding, music mixing and effects, mostly without a sound device: the tests draw samples
 * from the mixer themselves and measure how much of two known tones they hold. The fixture serves
 * those tones and a short effect from memory, and single tests lay files of the mod over them. A
 * wish for a tune reaches the mixer with the next frame, so frames have to run before anything is
 * heard. Effects follow the game's clock, which RunSeconds moves on. Two tests near the end open
 * the device itself.
 */
#include "core/Folders.h"
#include "core/SoundController.h"
#include "core/pack/Pack.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Preferences.h"
#include "engine/Resources.h"
#include "engine/sound/Audio.h"
#include "engine/sound/MusicMixer.h"
#include "tests/rules/Support.h"

#include <atomic>
#include <complex>
#include <filesystem>
#include <numbers>
#include <thread>

using testing::ElementsAre, testing::HasSubstr;

namespace {

constexpr int Low = 441, High = 1000; // hertz; the high tone's file has 48,000 frames a second

Bytes Tone(int hertz) {
    return Files::Read(SourcePath("tests/data/tone-" + std::to_string(hertz) + ".mp3")).value();
}

// 22,050 frames a second, every sample the same.
Bytes Wav(float seconds, int channels = 1, int sampleBytes = 2) {
    // Every byte of the data is 0x20, so a sample's value follows from its width alone. Whole
    // frames are counted before multiplying by their size, so that the data cannot end inside a
    // frame.
    const int frameBytes = channels * sampleBytes;
    // Takes the low bytes of the value as they lie in memory, which is the order a WAV file wants
    // on a little-endian machine.
    const auto number = [](std::uint32_t value, size_t bytes) { return Bytes(reinterpret_cast<char*>(&value), bytes); };
    const Bytes data(frameBytes * size_t(22050 * seconds), '\x20');
    // The 36 counts what follows the first size besides the data: 4 bytes for "WAVE", 24 for the
    // format chunk with its head, and 8 for the head of the data chunk.
    return "RIFF" + number(36 + data.size(), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(channels, 2) +
           number(22050, 4) + number(22050 * frameBytes, 4) + number(frameBytes, 2) + number(8 * sampleBytes, 2) +
           "data" + number(data.size(), 4) + data;
}

size_t SamplesIn(double seconds) {
    // Rounded to frames before multiplying, so an offset made of this always falls on a left
    // sample.
    return std::lround(seconds * SoundFramesPerSecond) * SamplesPerFrame;
}

// How much of this tone the left side holds: 1 for one of the files at full volume.
float Strength(std::span<const Sample> samples, int hertz) {
    // This is one term of a Fourier transform. Turning against a wave of amplitude A, the sum
    // grows to A / 2 for each frame, so twice the sum divided by the frames gives A back. The
    // phase does not matter, and the other tone nearly cancels out.
    constexpr double FullAmplitude = 15560;
    std::complex<double> sum;
    for (size_t i = 0; i < samples.size(); i += SamplesPerFrame)
        sum += double(samples[i]) * std::polar(1.0, 2 * std::numbers::pi * hertz * i / SamplesPerSecond);
    return std::abs(sum) * 2 * SamplesPerFrame / samples.size() / FullAmplitude;
}

Samples Listen(double seconds) {
    // Stands in for the device. Each call moves the music on by this much, without any real time
    // passing.
    Samples heard(SamplesIn(seconds));
    Audio::Music().Mix(heard);
    return heard;
}

class Sound : public testing::Test {
protected:
    // The mixer outlives a single test, so it is stopped here, or the tune of the test before
    // would still be heard.
    Sound() {
        Folders::SetModName("Mod");
        Resources::SetBuiltIn(builtIn);
        builtIn->Add("Sound/03", Tone(Low));
        builtIn->Add("Sound/09", Tone(High));
        builtIn->Add("Sound/HIT", Wav(0.5f));
        Audio::Music().Stop();
    }

    // The tone that is heard once the fades are over; 0 for silence.
    int Tune() {
        // The frame hands the latest wish to the mixer. The first piece drawn is thrown away,
        // because both tunes may sound during the fade.
        RunFrames(1);
        Listen(MusicMixer::FadeSeconds);
        const Samples heard = Listen(0.2);
        const float low = Strength(heard, Low), high = Strength(heard, High);
        // Answers -1 when both tones can be heard, which equals none of the expected values.
        return low + high < 0.001f ? 0 : high < 0.02f ? Low : low < 0.02f ? High : -1;
    }

    // Only for use while effects are not muted: PlaySound then answers nothing, and there would be
    // no object to look into.
    EffectController& Effect(const std::string& name) { return *sound.PlaySound(name)->Get<EffectController>(); }

    std::shared_ptr<MemoryResources> builtIn = std::make_shared<MemoryResources>();
    SoundController& sound = SoundController::Instance();
};

} // namespace

TEST_F(Sound, AWavOfAnyFormKeepsItsLengthAndLevel) {
    // Of wider samples the upper two bytes count, which gives 0x2020. Samples of one byte are
    // unsigned around 0x80, so 0x20 becomes -0x60, or -0x6000 in sixteen bits. One channel has to
    // be heard on both sides.
    for (const auto& [channels, sampleBytes, level] :
         {std::array{1, 2, 0x2020}, {2, 2, 0x2020}, {2, 3, 0x2020}, {1, 1, -0x6000}}) {
        const SoundClip clip = SoundClip::Decode(Wav(0.2f, channels, sampleBytes));
        EXPECT_NEAR(clip.Seconds(), 0.2, 0.001);
        for (size_t side : {0, 1}) EXPECT_NEAR(clip.GetSamples().at(SamplesIn(0.1) + side), level, 20);
    }
}

TEST_F(Sound, ALoopHasNoGapWhateverTheFilesRate) {
    for (int hertz : {Low, High}) {
        Mp3Stream stream(Tone(hertz), Mp3Stream::Ending::Loop);
        // A tone file lasts one second, so this holds three seams.
        Samples samples(SamplesIn(3.5));
        ASSERT_EQ(stream.Read(samples), samples.size());
        // Each file holds whole waves. A gap would put the rounds out of phase, and they would cancel each other.
        EXPECT_NEAR(Strength(samples, hertz), 1, 0.03) << hertz;
        // Looks at 10 ms around each seam. Two silent milliseconds there would leave a strength of
        // about 0.8 at best. The bound lies below 1 because so short a piece holds few waves, just
        // 4.41 of the low tone.
        for (double seam : {1.0, 2.0, 3.0})
            EXPECT_GT(Strength(std::span(samples).subspan(SamplesIn(seam - 0.005), SamplesIn(0.01)), hertz), 0.85)
                << hertz;
    }
}

TEST_F(Sound, TheGamesOwnTunesLoopWithoutSilenceOrAClick) {
    // The real tunes are in the built-in pack, which is read here in place of the fixture's
    // resources in memory.
    Pack::OpenBuiltIn();
    for (const std::string name : {"03", "05", "06", "09", "14", "17"}) {
        const Bytes file = Resources::BuiltIn()->ReadBytes("Sound/" + name).value();
        // The length of the file decoded once. In the looping stream, the second round begins at
        // this sample.
        const size_t seam = SoundClip::Decode(file).GetSamples().size();
        Samples samples(seam + SamplesIn(0.05));
        ASSERT_EQ(Mp3Stream(file, Mp3Stream::Ending::Loop).Read(samples), samples.size());

        // Compares each sample with the one before it on the same side. The first index must
        // therefore be at least one whole frame.
        const auto largestStep = [&](size_t from, size_t count) {
            int largest = 0;
            for (size_t i = from; i < from + count; ++i)
                largest = std::max(largest, std::abs(samples[i] - samples[i - SamplesPerFrame]));
            return largest;
        };
        const size_t near = SamplesIn(0.005), far = SamplesIn(0.045);
        // The sound has to move shortly before and shortly after the seam, so silence at either
        // end of a tune is found.
        EXPECT_GT(largestStep(seam - near, near), 5) << name;
        EXPECT_GT(largestStep(seam + SamplesPerFrame, near), 5) << name;
        // A click would be a step at the seam that stands out from its surroundings. It may be
        // half as large again as the largest step in the 45 ms on either side.
        EXPECT_LE(largestStep(seam, SamplesPerFrame),
                  1.5 * std::max(largestStep(seam - far, far), largestStep(seam + SamplesPerFrame, far)))
            << name;
    }
}

TEST_F(Sound, TunesCrossFadeInHalfASecond) {
    sound.PlayBackgroundMusic("03");
    ASSERT_EQ(Tune(), Low);
    sound.PlayBackgroundMusic("09");
    RunFrames(1);
    // Each piece is a tenth of a second, a fifth of the fade, and the share is its average: the
    // new tune rises from 0 to 0.2 in the first piece, which gives 0.1. The sixth piece lies
    // behind the fade.
    for (float share : {0.1f, 0.3f, 0.5f, 0.7f, 0.9f, 1.0f}) {
        const Samples heard = Listen(0.1);
        EXPECT_NEAR(Strength(heard, High), share, 0.04);
        EXPECT_NEAR(Strength(heard, Low), 1 - share, 0.04);
    }
    // The volume works at once, without a frame in between and without a fade.
    sound.SetBackgroundMusicVolume(0.25f);
    EXPECT_NEAR(Strength(Listen(0.1), High), 0.25, 0.02);
}

TEST_F(Sound, OnlyTheLastWishCounts) {
    sound.PlayBackgroundMusic("03");
    sound.PlayBackgroundMusic("09");
    EXPECT_EQ(Tune(), High);
    sound.PlayBackgroundMusic("03");
    sound.PlayBackgroundMusic("");
    EXPECT_EQ(Tune(), 0);
    sound.PlayBackgroundMusic("03");
    ASSERT_EQ(Tune(), Low);
    // A tune that cannot be found ends the one that is playing instead of leaving it on.
    sound.PlayBackgroundMusic("missing");
    EXPECT_EQ(Tune(), 0);
}

TEST_F(Sound, ATuneComesFromTheModThenFromTheSwapThenBuiltIn) {
    // The name stays the same while the files change, so each call has to look for the file anew.
    const auto play = [&] { return sound.PlayBackgroundMusic("03"), Tune(); };
    Files::Replace(Folders::Data() + "Music/03.mp3", Tone(High));
    EXPECT_EQ(play(), High);
    Files::Replace(Folders::Mod() + "Music/03.mp3", Tone(Low));
    EXPECT_EQ(play(), Low);
    // A damaged file is logged, and then the next place is tried, here the swap folder with the
    // high tone.
    Files::Replace(Folders::Mod() + "Music/03.mp3", "not music");
    EXPECT_EQ(play(), High);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Mod/Music/03.mp3")));
}

TEST_F(Sound, MutesAreKeptAndUnmutingStartsNothing) {
    const std::string preferences = Folders::Data() + "Preferences.xml";
    Preferences::Open(preferences);
    sound.PlayBackgroundMusic("03");
    ASSERT_EQ(Tune(), Low);
    EffectController& playing = Effect("HIT");
    RunFrames(1);

    sound.SetMusicMute(true);
    sound.SetEffectMute(true);
    // A wish made while muted is remembered but not played. ResumeMusic brings it back at the end
    // of this test.
    sound.PlayBackgroundMusic("09");
    EXPECT_EQ(Tune(), 0);
    EXPECT_TRUE(playing.isPlaying());
    EXPECT_FALSE(sound.PlaySound("HIT"));
    // The mute keeps PlaySound from making an object, but not GetSound.
    EXPECT_TRUE(sound.GetSound("HIT", false, 1));

    sound.SetEffectVolume(0.4f);
    sound.KeepVolumes();
    // Opening the file again and using a second controller shows that the values come from the
    // disk and not from memory.
    Preferences::Open(preferences);
    SoundController nextRun;
    nextRun.Initialize();
    EXPECT_TRUE(nextRun.isMusicMute && nextRun.isEffectMute);
    // The effects' 0.4 and the music's untouched 1.
    EXPECT_FLOAT_EQ(nextRun.effectVolume + nextRun.musicVolume, 1.4f);

    sound.SetMusicMute(false);
    EXPECT_EQ(Tune(), 0);
    EXPECT_EQ(sound.MusicName(), "");
    sound.ResumeMusic();
    EXPECT_EQ(Tune(), High) << "what was wanted meanwhile";
}

TEST_F(Sound, AnEffectIsNeverDoubledAndPlaysAgainAfterItsEnd) {
    const Ref<EffectController> effect = Effect("HIT");
    // The effect lasts half a second. Asking for it again after 0.4 seconds gives the same object
    // and does not begin it anew, or it would still be playing 0.2 seconds later.
    RunSeconds(0.4f);
    EXPECT_EQ(&Effect("HIT"), effect.Get());
    EXPECT_TRUE(effect->isPlaying());
    RunSeconds(0.2f);
    EXPECT_FALSE(effect->isPlaying()) << "it was restarted";
    EXPECT_TRUE(Effect("HIT").isPlaying());
    sound.StopSound("HIT");
    // Stopping destroys the object, and the reference then reads as empty.
    EXPECT_FALSE(effect);
}

TEST_F(Sound, AModsEffectCallsBackOnTheGamesClockWithoutADevice) {
    Files::Replace(Folders::Mod() + "Sound/poem.mp3", Tone(Low));
    // Where the mod has both forms, the WAV is taken: the clip lasts two seconds, and the MP3 only
    // one.
    Files::Replace(Folders::Mod() + "Sound/poem.wav", Wav(2));
    std::string calls;
    Effect("poem").OnFinish([&] { calls += "loaded "; }, [&] { calls += "over"; });
    Effect("HIT").OnFinish([&] { calls += "built in"; }, [&] { calls += "built in"; });
    // At half speed the two seconds take four. After 3.9 the end has not come, after 4.2 it has. A
    // built-in effect calls neither of its functions.
    Time::SetScale(0.5f);
    RunSeconds(3.9f);
    EXPECT_EQ(calls, "loaded ");
    RunSeconds(0.3f);
    EXPECT_EQ(calls, "loaded over");
    EXPECT_NEAR(Effect("poem").ClipSeconds(), 2, 0.001);
}

TEST_F(Sound, AnotherModBringsItsOwnEffects) {
    Files::Replace(Folders::Mod() + "Sound/drum.wav", Wav(1));
    // Same name, other mod, other spelling: the clip kept from the first mod must not be used for
    // the second.
    Files::Replace(Folders::Mod("Other") + "SOUND/DRUM.WAV", Wav(2));
    for (const auto& [mod, seconds] : {std::pair{"Mod", 1}, {"Other", 2}}) {
        Folders::SetModName(mod);
        const Ref<EffectController> drum = Effect("drum");
        RunFrames(1);
        EXPECT_NEAR(drum->ClipSeconds(), seconds, 0.001);
    }
}

TEST_F(Sound, AMissingEffectIsSilentlyTriedAgainAndADamagedOneLoggedOnce) {
    Files::Replace(Folders::Mod() + "outside.wav", Wav(1));
    // The second file exists but lies outside the Sound folder, so it is treated as missing.
    // Neither name is logged.
    const Ref<Object> missing = sound.PlaySound("late"), outside = sound.PlaySound("../outside");
    RunFrames(1);
    EXPECT_FALSE(missing || outside);
    Files::Replace(Folders::Mod() + "Sound/late.mp3", Tone(High));
    const Ref<EffectController> late = Effect("late");
    RunFrames(1);
    EXPECT_NEAR(late->ClipSeconds(), 1, 0.001);

    // The cut falls inside the header of 44 bytes. The file is tried three times and logged once.
    Files::Replace(Folders::Mod() + "Sound/bad.wav", Wav(1).substr(0, 30));
    for (int i = 0; i < 3; ++i) {
        EXPECT_FALSE(Effect("bad").isPlaying());
        RunFrames(2);
    }
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Sound/bad.wav")));
}

TEST_F(Sound, NoModFillsTheMemoryWithSounds) {
    const std::string hole = Folders::Mod() + "Sound/hole.wav";
    Files::Replace(hole, Wav(1));
    // Makes the file 300 MB long without writing that much. It has to be refused by its size,
    // before its contents are read.
    std::filesystem::resize_file(hole, 300 << 20);
    EXPECT_FALSE(Effect("hole").isPlaying());
    RunFrames(1);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("没有读取")));

    const Ref<EffectController> hit = Effect("HIT");
    RunFrames(1);
    // What is left beside the effect that is now playing. A playing clip cannot be given up, so
    // asking for a little more fails until it has ended. Then its object goes too.
    const float rest = SoundController::MostKeptSeconds - hit->ClipSeconds();
    EXPECT_TRUE(sound.MakeRoomFor(rest - 0.1f));
    EXPECT_FALSE(sound.MakeRoomFor(rest + 0.1f));
    EXPECT_TRUE(hit) << "it was playing";
    RunSeconds(1);
    EXPECT_TRUE(sound.MakeRoomFor(rest + 0.1f));
    EXPECT_FALSE(hit);
}

TEST_F(Sound, TheDeviceGetsMusicAndPlacedEffectsEvenIfItOpensLate) {
    // SDL keeps the number 1 for its older way of opening a device, so the first one opened by
    // number is 2.
    constexpr int SdlsFirstDevice = 2;
    // Written by the thread of the device and read by the test, hence atomic. Being static, they
    // need no capture.
    static std::atomic<int> left, right; // the loudest sample of the last buffer
    const auto eventually = [](auto holds) {
        // Waits ten seconds at most, 2,000 times 5 ms, because the device runs in real time.
        for (int i = 0; i < 2000 && !holds(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return holds();
    };
    builtIn->Add("Sound/long", Wav(30));
    sound.Listener = Object::Create("Camera");
    // The listener stands at the origin, so this is far to the right: nothing on the left, and
    // half of the clip's 0x2020 on the right.
    sound.PlaySound3D("long", {1550, 0, 0});
    RunFrames(3);

    Audio::Open();
    ASSERT_TRUE(eventually(Audio::IsOpen));
    Audio::Watch([](std::span<const Sample> samples) {
        int loudest[SamplesPerFrame] = {};
        for (size_t i = 0; i < samples.size(); ++i) loudest[i % 2] = std::max<int>(loudest[i % 2], samples[i]);
        left = loudest[0];
        right = loudest[1];
    });
    RunFrames(1);
    EXPECT_TRUE(eventually([] { return left == 0 && std::abs(right - 0x2020 / 2) < 200; })) << left << " " << right;

    sound.StopSound("long");
    EXPECT_TRUE(eventually([] { return right == 0; }));
    sound.PlayBackgroundMusic("03");
    RunFrames(1);
    EXPECT_TRUE(eventually([] { return left > 15000; }));

    Audio::Reopen(SdlsFirstDevice); // lost with the sound server
    EXPECT_FALSE(Audio::IsOpen());
    // Cleared so that only a buffer of the reopened device can satisfy the check below.
    left = 0;
    EXPECT_TRUE(eventually([] { return left > 15000; }));
    Audio::Watch(nullptr);
    Audio::Close();
}

TEST_F(Sound, ADeviceThatCannotBeOpenedMeansSilence) {
    // SDL knows no driver of this name, so opening fails. The effect still runs its time on the
    // game's clock. The variable holds for the whole process and is therefore set back to "dummy"
    // at the end.
    setenv("SDL_AUDIODRIVER", "none such", true);
    std::atomic<int> warnings;
    const Log::Listener listener([&](Log::Level, std::string_view) { ++warnings; });
    Audio::Open();
    EffectController& effect = Effect("HIT");
    RunFrames(2);
    EXPECT_TRUE(effect.isPlaying());
    Audio::Close();
    EXPECT_EQ(warnings, 1);
    setenv("SDL_AUDIODRIVER", "dummy", true);
}

TEST_F(Sound, ScriptsPlayAndHearTheEnd) {
    Files::Replace(Folders::Mod() + "Sound/cry.wav", Wav(0.2f));
    // OnFinish takes nil for the function that is not wanted. The effect ends after 0.2 seconds,
    // and only then does the script ask for the high tone.
    EXPECT_THAT(LuaScriptsLoader::Run({"test.lua", R"(
        local function over() SoundController.Instance:PlayBackgroundMusic("09") end
        SoundController.Instance:PlaySound("cry"):GetComponent("EffectController"):OnFinish(nil, over))"}),
                testing::IsEmpty());
    RunSeconds(0.3f);
    EXPECT_EQ(Tune(), High);
}
