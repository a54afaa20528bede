/*
 * Keeps the phase of a battle and sets the speed of the game clock to suit it. Both ways in, by
 * phase and by script name, end in Enter, so the clock follows either. Only Running and Dead set a
 * scale; the other phases go on at whatever speed they find.
 */
#include "battle/phases/WarStatesManager.h"

#include "engine/Clock.h"
#include "engine/Log.h"
#include "world/Options.h"

namespace {

// Indexed by WarPhase, so the order must match the enum's.
constexpr std::string_view PhaseNames[] = {"",
                                           "WarStatesBeginning",
                                           "WarStatesRunning",
                                           "WarStatesMagic",
                                           "WarStatesMenu",
                                           "WarStatesAssault",
                                           "WarStatesDead",
                                           "WarStatesEnd"};
constexpr float SlowMotion = 0.5f, SpedUp = 1.5f;

} // namespace

float RunningTimeScale() {
    return Options::Current().IsSpeedUp ? SpedUp : 1;
}

void WarStatesManager::Enter(WarPhase phase) {
    m_phase = phase == WarPhase::Menu ? WarPhase::Running : phase;
    if (m_phase == WarPhase::Running) Time::SetScale(RunningTimeScale());
    if (m_phase == WarPhase::Dead) Time::SetScale(SlowMotion);
}

std::string WarStatesManager::CurrentName() const {
    return std::string(PhaseNames[int(m_phase)]);
}

void WarStatesManager::ChangeState(const std::string& name) {
    const auto found = std::ranges::find(PhaseNames, name);
    // An empty name would match entry 0 and lead to None.
    if (name.empty() || found == std::end(PhaseNames))
        return Log::Error("Function:ChangeState, no this state! " + name);
    Enter(WarPhase(found - PhaseNames));
}
