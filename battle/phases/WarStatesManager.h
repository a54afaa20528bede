#pragma once
#include <string>

// Beginning: the opening. Magic: one is under way. Dead: a general has fallen. End: the result stands.
// Menu leads straight on to Running; in Assault, which only scripts enter, nothing moves.
enum class WarPhase { None, Beginning, Running, Magic, Menu, Assault, Dead, End };

// The phase of a battle, and with it the speed of its clock.
class WarStatesManager {
public:
    WarPhase Current() const { return m_phase; }
    void Enter(WarPhase phase);

    // By the names that scripts know: "WarStatesRunning". One that is none is logged.
    std::string CurrentName() const;
    void ChangeState(const std::string& name);

private:
    WarPhase m_phase = WarPhase::None;
};

// The game's clock while nothing holds the battle up: faster if the player has asked for it.
float RunningTimeScale();
