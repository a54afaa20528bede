#pragma once
#include "ui/toolkit/View.h"

class SetGeneralSkillPanel {
public:
    enum class Kind { Magic, Wise };
    struct Skills {
        std::vector<int> ids, levels; // each is learnt at its level
    };

    static void Show(Kind kind, const Skills& skills, Handler<Skills> onOK);
};
