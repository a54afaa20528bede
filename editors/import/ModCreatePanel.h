#pragma once
#include "ui/toolkit/View.h"

class ModCreatePanel {
public:
    // Makes a new MOD, or adds a folder's files to the open one.
    static void Show(bool isNew);
};
