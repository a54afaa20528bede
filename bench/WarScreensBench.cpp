#include "battle/WarControl.h"
#include "battle/rules/Duels.h"
#include "bench/Limit.h"
#include "bench/WholeGame.h"
#include "core/Random.h"

namespace {

constexpr const char* FightButton = "BattleSelectPanel/m_buttonFight";

// The longest frame, at the game's own pace and with nothing decoded before: the curtain, the sweep, the first words,
// the cut-in of the charge, and the first man to fall.
void FromTheFightButtonToTheFirstBlow(benchmark::State& state) {
    for (auto _ : state) {
        const Home home;
        Program program(WithoutDisplay());
        Enthrone(program);
        Random::SeedAll(1);
        GamePublic::Instance().IsAutoFight = true;
        GeneralInfo &enemy = General("司马错"), &own = General("白起");
        enemy.IsActive = own.IsActive = true;
        WarControl::Instance().BeginEncounter(LoneArmy(enemy.Name), LoneArmy(own.Name), 0);
        GameStatesManager::Instance().ChangeState("BattleSelectState");
        for (int pause = 0; pause < 6; ++pause) StepUntil(program, FightButton); // a second

        Tap(FightButton);
        const int men = enemy.Men() + own.Men();
        double longest = 0;
        for (int steps = 0; enemy.Men() + own.Men() == men; ++steps) {
            if (steps > 3000) throw std::runtime_error("nobody falls");
            if (!WarControl::Instance().m_warScene && CanTap("DialoguePanel/m_buttonMask"))
                Tap("DialoguePanel/m_buttonMask");
            longest = std::max(longest, StepInTime(program));
        }
        state.SetIterationTime(longest / 1000);
    }
    LimitMs(state, 50);
}
BENCHMARK(FromTheFightButtonToTheFirstBlow)->UseManualTime()->Iterations(1);

} // namespace
