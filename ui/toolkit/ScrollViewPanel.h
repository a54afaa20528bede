#pragma once
#include "ui/toolkit/View.h"

// Picks one name from a list, which can be searched.
class ScrollViewPanel : public View<ScrollViewPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ScrollViewPanel";

    // `onSelect` runs when the panel is gone, `onCancel` when it begins to leave.
    static void Show(std::string title, std::vector<std::string> names, Handler<std::string> onSelect,
                     Callback onCancel = {});
    // Makes the choice compulsory.
    void UnInitButtonEvent();
};
