#pragma once
#include <string>

// The player's choices, by key. Changes reach the file with Save, which leaves there what another window has changed.
namespace Preferences {

// Forgets what was held. A missing or damaged file gives the defaults; without a path nothing is ever written.
void Open(std::string path);
// A failure is logged; the choices hold for this run all the same.
void Save();

std::string GetString(const std::string& key, std::string otherwise = {});
int GetInt(const std::string& key, int otherwise = 0);
void SetString(const std::string& key, std::string value);
void SetInt(const std::string& key, int value);

} // namespace Preferences
