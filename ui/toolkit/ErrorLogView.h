#pragma once
#include "ui/toolkit/View.h"

// The errors of the log file, the newest first.
class ErrorLogView : public View<ErrorLogView> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ErrorLogView";
};
