#pragma once
#include "config/Table.h"

// As they are logged: place, then text.
std::vector<std::string> LinesOf(const ContentErrors& errors);

// Opens the game's own pack, runs its scripts and loads LuaDataManager. The test fails on any complaint.
// Without it a test begins with empty tables.
void LoadRealTables();
