#pragma once
#include "config/ContentReport.h"
#include "config/EraRows.h"

// What the tables say of each other. Rows with a fault stay: the rules pass over a name that they do not find. Only
// what would stop them is mended.

// All of LuaDataManager but the era.
void CheckTables(ContentReport& report);
// An era in itself, and against LuaDataManager.
void CheckEra(EraTables& era, ContentReport& report);
