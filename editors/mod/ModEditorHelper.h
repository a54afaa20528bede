#pragma once
#include "core/WorkWithProgress.h"

#include <string>
#include <vector>

// What the MOD editors share.
namespace ModEditorHelper {

// Logs it, and shows it after `what`, "备份失败", with what the player can do about it.
void TellFailure(const std::string& what, const std::exception& failure);
// Does the work in a worker, behind the progress view. When it throws, TellFailure follows and `done` is false.
Job Attempt(std::string doing, std::function<void(const ReportProgress&)> work, std::string failed, bool& done);

// Writes the open pack into a MOD's folder behind the progress view. When that fails the player is told, the old file
// stands, and the changes wait for the next try.
Job SaveToPak(std::string outDir, bool& saved);

// Changes the open pack by `stage`. When that throws, the player is told, and the pack is as it was.
bool Stage(const std::function<void()>& stage);
// What an editor calls when it has staged its changes: saves the MOD in use, after a save that is under way. Once the
// pack is on the disk, ReloadTables and `onSaved` follow. A failure is told, and the changes wait for the next save.
void SavePack(Callback onSaved = {});
bool HasUnsaved();
// Does so for a table, and then tells which kings' cities have no general (see StoreWithReferences).
void SaveTable(const std::vector<std::string>& emptyCities, Callback onSaved = {});
// The same for a table that `stage` changes, whose answer are those cities. If that leaves something new that the game
// cannot use, the player is asked first, and may go back: then the pack is as it was. `onSaving` runs before the save.
void StageAndSave(const std::function<std::vector<std::string>()>& stage, Callback onSaving, Callback onTakenBack,
                  Callback onSaved = {});
// "已保存 20:41:07", or that something is not; empty before the first save of this MOD.
std::string SaveState();

// Something that the game cannot use of the open MOD.
struct ModFault {
    int era = 0; // 0: in what all eras share
    std::string text;

    bool operator==(const ModFault&) const = default;
};
using ModFaults = std::vector<ModFault>;

// Loads the scripts and tables anew, as they are staged, and answers the faults that have come since the last time.
ModFaults Reload();
// All that Reload has found last.
const ModFaults& KnownFaults();
// A line each, with the era if it isn't the edited one.
std::string TextOf(const ModFaults& faults);
// After a change that needed no SavePack, a script table's: reloads, and tells what is new.
void ReloadTables();
// When another MOD is opened.
void BeginEditing();

// Lets the player pick an era of the open MOD, and calls with its number, from 1.
void ChooseEra(Handler<int> onChosen);
// The same for the era to edit, which then holds for the whole workshop.
void ChooseEditedEra(Callback onChosen = {});
// Calls when the player has chosen that, at once if he has before.
void OpenEra(Callback open);

// Before the first edit of a version: copies the pack of the MOD in use to "原始资源备份 V<version>" in its backup
// folder, unless that is there, and tells the player. The backup before an update is made by BuiltInMod::Unpack.
Job AutoBackup(int version);

} // namespace ModEditorHelper
