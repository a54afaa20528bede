#pragma once
#include "core/Outcome.h"
#include "core/Singleton.h"
#include "engine/Handler.h"
#include "engine/Job.h"

#include <vector>

// Filled by app/.
struct ModPorts : Singleton<ModPorts> {
    // For the next MOD, or none: what the scripts of the former one have made, hidden or destroyed ends with it.
    std::function<void()> RenewScene = [] {};
    // Runs the scripts and loads the tables and the wallet of the MOD that is open now. Refused when the game cannot be
    // played with it; in either case the text lists what is wrong, a line each.
    std::function<Outcome()> ReloadConfigs = [] { return Outcome{}; };
};

// The player's MODs, without a screen.
namespace Mods {

// The folders that hold a pack, by name.
std::vector<std::string> Installed();
// Those, and the deleted ones that a backup can bring back.
std::vector<std::string> WithBackups();
// Where the backups of a MOD that was deleted lie: a folder for each time.
std::vector<std::string> DeletedBackups(const std::string& name);
// The player's stored choice, else the default MOD.
std::string Chosen();
// For the next opening.
void Choose(const std::string& name);
// For the rest of this run.
void LeaveOutScriptsOf(const std::string& name);
// While the player chooses a MOD, the one in use has no say: only the game's own scripts run.
void SetChoosing(bool isChoosing);
bool AreScriptsLeftOut();

// The pack step of the start: unpacks the default MOD when that is due, and opens the chosen MOD's pack. In place of
// one that is missing or damaged comes the default MOD, and in the last resort the built-in resources alone. Never
// throws. Needs GamePublic's Version; loads no tables. `onUnpacking` hears 0 to 1, and only when there is unpacking.
// `notice` is what the player should read once the first screen stands; mostly empty.
Job OpenAtStart(Handler<float> onUnpacking, std::string& notice);
// The same and then the scripts and tables, for the way from the workshop back to the game.
Job OpenChosenAgain(Handler<float> onUnpacking, std::string& notice);

// Unpacks the default MOD if it is missing or out of date.
Job RenewBuiltIn(Handler<float> onUnpacking, std::string& notice);

// Opens a MOD's pack, scripts and tables, and only then stores it as the player's choice. Refused, naming the MOD, when
// it is broken: then the former one is back. When it is done the text may still tell of lesser faults.
Outcome Switch(const std::string& name);
// What the player reads after the tables of the open MOD were loaded: its faults, what becomes of them, and where to
// mend them. Empty when there are none.
std::string WithAdvice(const Outcome& loaded);
// For the editors, which are there to mend tables: only a pack that cannot be read is refused. Stores nothing.
Outcome OpenToEdit(const std::string& name);
// No MOD is in use, and no pack is open.
void Close();

constexpr const char* RunningText = "当前正在运行的模组不能删除!";
bool IsRunning(const std::string& name);
// Keeps saved games and XML files, and puts the backups aside, with all else as one more of them if that is wanted. The
// running MOD is refused.
Outcome Delete(const std::string& name, bool withBackup = true);

} // namespace Mods
