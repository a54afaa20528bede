#pragma once
#include "ui/toolkit/View.h"

class PictureAnchorPanel {
public:
    // Shows the main panel again when it closes.
    static void Show(const std::string& picture);
};
