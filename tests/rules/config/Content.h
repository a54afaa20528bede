#pragma once

// Makes the game's own tables the built-in resources, runs its table scripts and loads LuaDataManager. The test fails
// on any complaint. Every test begins with empty tables.
void LoadRealTables();
