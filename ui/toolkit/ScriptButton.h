#pragma once
#include "ui/toolkit/View.h"

// A button that calls the script function `m_function`, such as "Doors.ShowRules".
class ScriptButton : public ViewPart<ScriptButton> {
public:
    std::string m_function;

private:
    void Created() override;
};
DESCRIBE(ScriptButton, m_function)
