#pragma once
#include <string>

// Where the player's files lie. Folders end in "/"; they need not exist yet.
namespace Folders {

// DUNMERE_HOME, else the user's data folder.
std::string Storage();
// The root of all user data.
std::string Data();
// Where a file picker starts.
std::string Home();

// The MOD in use; empty for none. Throws for a name that is not that of one folder, and when a script asks for a
// change.
const std::string& ModName();
void SetModName(std::string name);
// How often the MOD in use has changed.
int ModChanges();
bool IsModName(const std::string& name);

std::string Mods();
std::string Mod(const std::string& name);
// Of the MOD in use; without one the root of the user data serves.
std::string Mod();
std::string Saves();
// Whether the picture file at this whole path may be shown: one of the MOD in use, or one that the player has imported.
bool MayShow(const std::string& picture);
// Whole copies of a MOD's pack lie here.
std::string BackupDir(const std::string& modName);

} // namespace Folders
