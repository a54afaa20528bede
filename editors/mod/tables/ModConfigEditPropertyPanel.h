#pragma once
#include "editors/mod/rules/TableMap.h"
#include "ui/toolkit/View.h"

class ModConfigEditPropertyPanel {
public:
    // Edits a copy of `record`. OK puts that into `table`, in the place of the record's old key, and then calls with
    // the new key; Cancel does neither.
    static void Show(const std::string& configName, const std::string& keyName, TableRecord record, TableMapPtr table,
                     Handler<std::string> onOK);
};
