/*
 * Runs the whole program without a display and times two waits: from accepting a challenge to its
 * first event, and from leaving it to the campaign's map. The home, the throne, the march and the
 * meeting are set up first and stay outside the measured time.
 */
#include "bench/Limit.h"
#include "bench/WholeGame.h"
#include "campaign/WorldMapControl.h"
#include "campaign/rules/Marches.h"
#include "core/script/ScriptRuntime.h"

namespace {

// From the question at the gate to the challenge's first event, and from its capital back to the campaign's map.
void IntoAChallengeAndBack(benchmark::State& state) {
    for (auto _ : state) {
        const Home home;
        Program program(WithoutDisplay());
        Enthrone(program);
        auto& scripts = ScriptRuntime::Instance();
        // Replaces the monthly script by an empty function, so that no month's event can come
        // between the steps.
        scripts.Call(scripts.Compile("calm", "OnMonthPassed.OnMonthPassed = function() end", scripts.Globals()), {});
        GameStatesManager::Instance().ChangeState("WorldMapState");
        const ArmyPtr army = MarchOut(City("咸阳"), {"白起", "魏冉", "樗里疾", "庶长奂", "芈戎"}, {}, "白起");
        General("白起").Thing = "通天令牌";
        WorldMapControl::Instance().Meet(army, {.city = DataManager::Instance().GetCityInfo("涿鹿")});
        for (int pause = 0; pause < 6; ++pause) StepUntil(program, "MessageBox/m_buttonOK"); // a second

        Tap("MessageBox/m_buttonOK");
        // StepUntil answers in milliseconds, while the benchmark wants seconds. As the time is set
        // by hand, the way back does not count here and gets its own limit below.
        state.SetIterationTime(StepUntil(program, "HistoricalEventsHappen/m_buttonBack") / 1000);
        WorldMapControl::Instance().OnQuitFuben();
        Limit(state, "back_ms", StepUntil(program, "HistoryTimePanel/m_buttonPause"), 50);
    }
    LimitMs(state, 50);
}
BENCHMARK(IntoAChallengeAndBack)->UseManualTime()->Iterations(1);

} // namespace
