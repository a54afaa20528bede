#pragma once
#include "ui/toolkit/View.h"

class ModAnimationConfigPanel {
public:
    // `folder` holds its pictures, below "SHAPE/".
    static void Show(std::string folder, const std::string& animation, bool hasKeyFrame, Handler<std::string> onOK);
};
