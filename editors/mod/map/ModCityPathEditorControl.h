#pragma once
#include "ui/toolkit/View.h"

class ModCityPathEditorControl {
public:
    // Takes the whole screen, and shows the main panel again when it ends. era: from 1.
    static void Initialize(int era);
};
