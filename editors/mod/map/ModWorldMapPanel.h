#pragma once
#include "ui/toolkit/View.h"

class ModWorldMapPanel {
public:
    static void Show();
};
