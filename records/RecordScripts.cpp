// What scripts see of saved games.
#include "core/Folders.h"
#include "core/script/Bind.h"
#include "records/RecordController.h"
#include "world/GeneralInfo.h"

namespace {

// Tells of every slot, by its number less one, that it is empty; then, from the last on, what it holds.
void ListHeads(RecordController& records, Handler<int, std::string> report) {
    for (int index = 0; index < RecordController::MAX_RECORD; ++index) report(index, RecordController::EmptyString);
    for (int index = RecordController::MAX_RECORD - 1; index >= 0; --index) {
        const RecordSlot slot = records.ReadSlot(index + 1);
        if (slot.state == RecordSlot::State::Empty) report(index, RecordController::EmptyString);
        if (slot.state == RecordSlot::State::Saved) report(index, RecordController::GetHeadInfoString(slot.head));
    }
}

// The function hears whether it worked. The limits keep a script from filling the disk, and the memory.
std::optional<RecordHeadInfo> Save(RecordController& records, int slot, Handler<bool> onComplete) {
    constexpr int MostSavesAtOnce = 16;
    if (!RecordController::IsSlot(slot)) throw ScriptError("there is no such slot");
    if (records.SavesUnderWay() >= MostSavesAtOnce) throw ScriptError("too many saves are under way");
    return records.SaveRecord(slot, [onComplete](const Outcome& outcome) { onComplete(outcome.done); });
}

// An empty slot is no fault: a script may try one and go on.
bool Load(RecordController& records, int slot) {
    if (!records.HasRecord(slot)) return false;
    const Outcome outcome = records.LoadRecord(slot);
    if (!outcome) RecordScreens::Instance().showMessage(outcome.text);
    return outcome.done;
}

} // namespace

SCRIPT_CLASS(RecordHeadInfo)

SCRIPT_CLASS(RecordController)
SCRIPT_NAMESPACE(RecordController, EmptyString, LoadGeneralDataTemplate, SaveGeneralDataTemplate)
SCRIPT_MORE(RecordController) {
    script.Constant("GameName", "Dunmere");
    script.Field("Dir", Folders::Data);
    script.Field("SaveDir", Folders::Saves);
    script.Method("GetHeadInfo_LUA", ListHeads);
    script.Method("SaveRecord", Save);
    script.Method("LoadRecord", Load);
    script.Add("DeleteRecord", &RecordController::DeleteRecord);
    script.Add("GetFubenBackIndex", &RecordController::GetFubenBackIndex);
}
