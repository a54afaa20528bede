/*
 * Measures what battles cost in time, memory and allocations: single steps, drawn frames, sound,
 * magic, hit checks and whole battles without drawing. Each benchmark makes a Field, which loads
 * the game's data and fixes the random seed, then begins a battle and steps or draws it inside the
 * timed loop. Results go to Limit and LimitMs together with their bounds. The war, the generals
 * and the sound settings live in singletons that the benchmarks share, so a Field sets them up
 * anew and Begin restores both generals.
 */
#include "battle/WarControl.h"
#include "battle/men/SoldierControl.h"
#include "battle_ui/display/BattleFightPanel_New.h"
#include "bench/Limit.h"
#include "bench/Screen.h"
#include "bench/WholeGame.h"
#include "config/LuaDataManager.h"
#include "core/GameStatesManager.h"
#include "core/Random.h"
#include "core/SoundController.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/sound/Audio.h"
#include "engine/sound/Samples.h"
#include "magic/MagicControl.h"
#include "tests/play/Battlefield.h"
#include "tests/rules/Allocations.h"
#include "world/GamePublic.h"

#include <atomic>
#include <chrono>
#include <span>
#include <thread>

namespace {

const std::string Left = "廉颇", Right = "白起";

// Riders against crossbows, fighting by themselves, without a sound.
struct Field : Screen {
    Field() {
        LuaScriptsLoader::Load();
        LuaDataManager::LoadConfigs();
        GamePublic::Instance().InitFromTables();
        std::ignore = GamePublic::Instance().LoadTimesInfo(1);
        GamePublic::Instance().IsAutoFight = true;
        SoundController::Instance().isEffectMute = SoundController::Instance().isMusicMute = true;
        Random::SeedAll(1);
        // Set before the copies are taken, so that each restored general still has it.
        General(Right).UseForce = "弩";
        m_before = {General(Left), General(Right)};
    }
    ~Field() { LuaDataManager::Clear(); }

    void Begin(int men) const {
        // A battle changes its generals. Putting the saved ones back lets many battles in a row
        // start from the same state.
        for (const GeneralInfo& general : m_before) General(general.Name) = general;
        BeginBattle({.left = Left, .right = Right, .men = men});
    }

    // 600 men in sight, whose fronts have just met.
    void BeginMelee() const {
        Begin(300);
        SkipOpening();
        WarControl& war = WarControl::Instance();
        // Both sides must advance, or the loop below, which waits until two of the 600 have
        // fallen, might go on for long.
        for (Side side : BothSides) war.SetArmyAssault(side);
        while (Men() > 598) StepBattle();
        war.SetCameraPosition({war.GetArmyCentrePoint(Side::Right).x - 150, 0, CameraRestZ});
    }

    // One whole frame: the screen's step first, then the game state's update.
    void Draw() const {
        Step();
        GameStatesManager::Instance().Update();
    }

    static int Men() { return General(Left).Men() + General(Right).Men(); }

private:
    std::vector<GeneralInfo> m_before;
};

void MeleeStepOf600(benchmark::State& state) {
    const Field field;
    field.BeginMelee();
    long steps = 0;
    // Counts the steps that allocate at all, not their allocations. Six such steps out of 150 make
    // 4 percent.
    for (auto _ : state) steps += CountAllocations([] { StepBattle(); }) > 0;
    state.counters["men_left"] = Field::Men();
    Limit(state, "percent_that_allocate", 100.0 * steps / state.iterations(), 4); // for the scripts of each second
    LimitMs(state, 0.5);
}
SIZED_BENCHMARK(MeleeStepOf600)->Iterations(150);

void MeleeFrameOf600(benchmark::State& state) {
    const Field field;
    field.BeginMelee();
    BattleFightPanel_New::Show();
    for (int i = 0; i < 45; ++i) field.Draw(); // most poses are baked
    for (auto _ : state) field.Draw();
    state.counters["men_left"] = Field::Men();
    Limit(state, "megabytes", Megabytes("VmRSS:"), 200);
    LimitMs(state, 8);
}
SIZED_BENCHMARK(MeleeFrameOf600)->Iterations(120);

// Eight seconds as a player hears them, with the music: nothing that the device gets is cut off.
void MeleeSoundOf600(benchmark::State& state) {
    // Static, so that the watcher can reach them without capturing anything, and atomic, since the
    // samples may come from another thread.
    static std::atomic<long> cutOff;
    static std::atomic<int> loudest;
    // Has to be set before the audio opens, as SDL reads its driver's name then. The dummy driver
    // needs no sound device.
    setenv("SDL_AUDIODRIVER", "dummy", true);
    const Field field;
    SoundController::Instance().isEffectMute = SoundController::Instance().isMusicMute = false;
    Audio::Open();
    while (!Audio::IsOpen()) std::this_thread::yield();
    Audio::Watch([](std::span<const Sample> samples) {
        for (const Sample sample : samples) {
            // A sample at either end of the 16-bit range counts as cut off. Below, it is widened
            // to int before abs, because 32768 does not fit in 16 bits.
            cutOff += sample == INT16_MAX || sample == INT16_MIN;
            loudest = std::max(loudest.load(), std::abs(int(sample)));
        }
    });
    field.BeginMelee();
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        StepBattle();
        // Keeps the steps at the pace of real play, so that the sound of 240 steps spreads over
        // eight seconds. The wait runs from the step's start and thus includes the time the step
        // took.
        std::this_thread::sleep_until(start + std::chrono::duration<double>(Frame::StepSeconds));
    }
    Audio::Watch(nullptr);
    Audio::Close();
    state.counters["loudest_percent"] = 100.0 * loudest / INT16_MAX;
    Limit(state, "cut_off", cutOff, 0);
}
BENCHMARK(MeleeSoundOf600)->Iterations(240);

// The first cast of each effect's mightiest magic, over 600 men. The label names the heaviest effect, and the one with
// the longest frame.
void MagicsOver600(benchmark::State& state) {
    const Field field;
    // Keyed by the effect's class. Among magics of equal level the first one met stays, since only
    // a higher level replaces it.
    std::map<std::string, Shared<DataMagic>> mightiest;
    for (const auto& [id, magic] : LuaDataManager::Magic)
        if (auto& best = mightiest[LuaDataManager::MagicEffects.At(magic->SCRIPT).Class];
            !best || magic->Level > best->Level)
            best = magic;

    // Begins a fresh battle for each cast and times its frames until the magic phase ends. The
    // answer is sorted, so back() is the longest frame. The callers index it without a check, so
    // the phase must already be Magic when SetMagic returns.
    const auto cast = [&field](const DataMagic& magic) {
        field.BeginMelee();
        BattleFightPanel_New::Show();
        for (int i = 0; i < 20; ++i) field.Draw();
        MagicControl::Instance().SetMagic(magic.Sequence, Side::Right);
        std::vector<double> frames;
        while (WarControl::Instance().Phase() == WarPhase::Magic) {
            const double start = NowMs();
            field.Draw();
            frames.push_back(NowMs() - start);
        }
        std::ranges::sort(frames);
        return frames;
    };

    constexpr double LongestMs = 33;
    std::pair<double, std::string> heaviest, longest;
    for (auto _ : state)
        for (const auto& [effect, magic] : mightiest) {
            const std::vector<double> frames = cast(*magic);
            // The frame at four fifths of the sorted list: of 50 frames it is number 40 counted
            // from 0, with ten at least as long from there on. Pairs compare by time first, so the
            // effect's name travels with its time.
            heaviest = std::max(heaviest, {frames[frames.size() * 4 / 5], effect}); // of its busiest part
            double last = frames.back();
            // A virtual machine may wake a core 60 ms late. A frame that is truly long is so every time.
            for (int tries = 1; tries < 3 && last > LongestMs; ++tries) {
                // Dropping the pictures makes the repeated cast decode them again, as the first
                // one did. Only the shortest of up to three tries counts.
                Picture::DropAll();
                last = std::min(last, cast(*magic).back());
            }
            longest = std::max(longest, {last, effect});
        }
    state.SetLabel(heaviest.second + ", " + longest.second);
    Limit(state, "frame_ms", heaviest.first, 16);
    Limit(state, "longest_ms", longest.first, LongestMs);
}
BENCHMARK(MagicsOver600)->Iterations(1);

void MagicHitCheck(benchmark::State& state) {
    const Field field;
    field.BeginMelee();
    WarControl& war = WarControl::Instance();
    // With so much life the soldiers are not thinned out by the many strikes, and each pass has a
    // like crowd to check.
    for (Ref<SoldierControl> soldier : war.leftSoliders) soldier->life = 1'000'000;
    const Vec3 centre = war.GetArmyCentrePoint(Side::Left);
    const auto strike = [&] { war.OnMagicHitChecking(Side::Right, 0, centre, 200); };
    // One strike ahead of the count, so that whatever is allocated only the first time is left
    // out.
    strike();
    long allocations = 0;
    for (auto _ : state) allocations += CountAllocations(strike);
    Limit(state, "allocations", allocations, 0);
}
SIZED_BENCHMARK(MagicHitCheck)->Iterations(1000);

void UndrawnBattlesOf200(benchmark::State& state) {
    const Field field;
    // Answers the battle's length in game seconds, or 0 if it came to no end, which then adds its
    // cost but no length.
    const auto fight = [&] {
        field.Begin(100);
        return FightToTheEnd().value_or(0);
    };
    // Five battles let caches and script memory grow before the memory is first read, so that the
    // later difference shows growth and not start-up.
    for (int i = 0; i < 5; ++i) fight();
    const double megabytes = Megabytes("VmRSS:"), start = NowMs();
    double seconds = 0;
    for (auto _ : state) seconds += fight();
    // The bound is 5 ms of computing for one second of battle: at that rate, 200 battles could run
    // at once in real time. A battle of 60 seconds may thus take 300 ms.
    Limit(state, "ms_a_second", (NowMs() - start) / seconds, 1000.0 / 200);
    Limit(state, "megabytes_more", Megabytes("VmRSS:") - megabytes, 2); // the scripts' garbage
}
SIZED_BENCHMARK(UndrawnBattlesOf200)->Iterations(200);

} // namespace
