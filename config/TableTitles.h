#pragma once
#include <string>
#include <string_view>

// What the game calls a table and each of its rows: 武将 for "General". Empty for one that has no such name. A pack's
// keys are in capitals, so case does not matter here.
std::string TableTitle(std::string_view table);

// The table that a file holds: "General" for Times1_General.xml, "Force" for DataForce.lua.
std::string TableInFile(std::string_view file);
