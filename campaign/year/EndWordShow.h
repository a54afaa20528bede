#pragma once
#include "engine/Describe.h"
#include "engine/Job.h"
#include "engine/Object.h"

// On a text: it types itself out in 13 s, stands for 2 and fades in 2 more. The text may be set until the first frame.
class EndWordShow : public Component {
public:
    bool IsOver = false;

private:
    void Started() override;
    Job Show();
};
DESCRIBE(EndWordShow, IsOver)
