#pragma once
#include "ui/toolkit/View.h"

// A button that changes to the game state `m_state`.
class StateButton : public ViewPart<StateButton> {
public:
    std::string m_state;

private:
    void Created() override;
    void OnClick();
};
DESCRIBE(StateButton, m_state)
