/*
 * Plays the real program, without a display, into a battle and reports its longest single frame as
 * the time, since an average would hide a hitch. Both benchmarks enthrone a king, seed the random
 * numbers and let the fight run by itself. The first begins an encounter directly and stops at the
 * first loss; the second lets an army meet a city, goes through the war and back to the map, and
 * measures memory on both screens.
 */
#include "battle/WarControl.h"
#include "bench/Limit.h"
#include "bench/WholeGame.h"
#include "campaign/WorldMapControl.h"
#include "campaign/rules/Marches.h"
#include "core/Random.h"

namespace {

constexpr const char* FightButton = "BattleSelectPanel/m_buttonFight";

// The longest frame, at the game's own pace and with nothing decoded before: the curtain, the sweep, the first words,
// the cut-in of the charge, and the first man to fall.
void FromTheFightButtonToTheFirstBlow(benchmark::State& state) {
    for (auto _ : state) {
        // Declared before the program, so that the folder is set when the program starts and
        // removed only after it has been destroyed.
        const Home home;
        Program program(WithoutDisplay());
        Enthrone(program);
        Random::SeedAll(1);
        GamePublic::Instance().IsAutoFight = true;
        GeneralInfo &enemy = General("司马错"), &own = General("白起");
        enemy.IsActive = own.IsActive = true;
        WarControl::Instance().BeginEncounter(LoneArmy(enemy.Name), LoneArmy(own.Name), 0);
        GameStatesManager::Instance().ChangeState("BattleSelectState");
        // StepUntil counts down from five, so each call takes at least five steps and the six at
        // least 30.
        for (int pause = 0; pause < 6; ++pause) StepUntil(program, FightButton); // a second

        Tap(FightButton);
        const int men = enemy.Men() + own.Men();
        double longest = 0;
        // Runs until the two armies together have fewer or more men than at the tap.
        for (int steps = 0; enemy.Men() + own.Men() == men; ++steps) {
            if (steps > 3000) throw std::runtime_error("nobody falls");
            // Words are tapped away only until the war scene exists.
            if (!WarControl::Instance().m_warScene && CanTap("DialoguePanel/m_buttonMask"))
                Tap("DialoguePanel/m_buttonMask");
            longest = std::max(longest, StepInTime(program));
        }
        state.SetIterationTime(longest / 1000);
    }
    LimitMs(state, 50);
}
BENCHMARK(FromTheFightButtonToTheFirstBlow)->UseManualTime()->Iterations(1);

// Memory as it is in play, where each screen comes after others. The time is the longest frame.
void FromTheMapThroughAWarAndBack(benchmark::State& state) {
    // Taken before the program starts and subtracted from both readings below. If 50 MB are in use
    // here, 30 count as left over, and a later reading of 180 is reported as 150.
    const double before = MegabytesLeftOver();
    const Home home;
    Program program(WithoutDisplay());
    Enthrone(program);
    Random::SeedAll(1);
    GamePublic::Instance().IsAutoFight = true;
    for (int pause = 0; pause < 6; ++pause) StepUntil(program, "InternalAffairsPanel/m_buttonEnd"); // a second
    World::Current().IsFirstEnter = false;
    GameStatesManager::Instance().ChangeState("WorldMapState");
    StepUntil(program, "HistoryTimePanel/m_buttonPause");

    double longest = 0;
    // Steps until the named state is current, and every twentieth step taps whichever of the
    // listed buttons can be tapped. The 30 steps afterwards let the first frames of the new screen
    // count too. Both calls raise the same longest.
    const auto playUntil = [&](const char* screen) {
        for (int steps = 1; GameStatesManager::Instance().CurrentName() != screen; ++steps) {
            if (steps > 3000) throw std::runtime_error(std::string("never reached ") + screen);
            for (const char* onward :
                 {"DialoguePanel/m_buttonMask", "MessageBox/m_buttonOK", FightButton, "SkipBattlePanel/m_buttonFight",
                  "BattleSelectPrisonPanel/m_buttonPrisonOK", "WarOutcome/m_buttonGoOn"})
                if (steps % 20 == 0 && CanTap(onward)) Tap(onward);
            longest = std::max(longest, StepInTime(program));
        }
        for (int steps = 0; steps < 30; ++steps) longest = std::max(longest, StepInTime(program));
    };
    for (auto _ : state) {
        WorldMapControl::Instance().Meet(MarchOut(City("咸阳"), {"白起"}, {}, "", ""),
                                         {.city = DataManager::Instance().GetCityInfo("安邑")});
        playUntil("WarState");
        // 900 steps without a pause between them; they fill the memory as a battle does but do not
        // count towards the longest frame.
        for (int steps = 0; steps < 30 * 30; ++steps) program.Step();
        Limit(state, "battle_MB", Megabytes("VmRSS:") - before, 200);
        // The result is handed in here, so the way back does not wait for the fight to be decided.
        WarControl::Instance().OnWarResult(Side::Left, true);
        playUntil("WorldMapState");
        Limit(state, "map_MB", Megabytes("VmRSS:") - before, 200);
        state.SetIterationTime(longest / 1000);
    }
    LimitMs(state, 50);
}
BENCHMARK(FromTheMapThroughAWarAndBack)->UseManualTime()->Iterations(1);

} // namespace
