#pragma once
#include "editors/mod/rules/EditedTables.h"
#include "ui/toolkit/View.h"

class ModConfigEditPanel {
public:
    static void Show(const EditedTable& table);
};
