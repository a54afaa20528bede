#pragma once
#include "ui/toolkit/View.h"

class ModEditorPanel {
public:
    static void Show();
    static void HideView();
    static void DestroyView();
};
