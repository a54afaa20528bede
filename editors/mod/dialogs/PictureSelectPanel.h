#pragma once
#include "ui/toolkit/View.h"

class PictureSelectPanel {
public:
    // `pictures` are keys of the pack. With an `addDir`, the pack folder for them, the player may import one of his
    // own.
    static void Show(std::vector<std::string> pictures, Handler<std::string> onSelect, std::string addDir = {},
                     bool isShowName = true);
};
