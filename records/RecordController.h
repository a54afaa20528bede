#pragma once
#include "core/Outcome.h"
#include "core/Singleton.h"
#include "engine/Handler.h"
#include "records/RecordHeadInfo.h"

#include <filesystem>

// What saving shows. What is not filled does nothing.
struct RecordScreens : Singleton<RecordScreens> {
    Handler<const std::string&> showTip; // it stays until hidden
    Callback hideTip;
    Handler<const std::string&> showMessage; // a save has failed, or a script's load
};

struct RecordSlot {
    enum class State { Empty, Saved, Damaged };

    int number = 0;
    State state = State::Empty;
    RecordHeadInfo head; // when saved
    std::filesystem::file_time_type written = std::filesystem::file_time_type::min();
    bool isLocked = false; // only the right to read it is missing, so it may be sound
};

// The saved games of the MOD in use. Slots are given by number: 1 to 10 are the player's, 100 to 119 hold campaigns
// that wait for the end of a challenge.
class RecordController : public Singleton<RecordController> {
public:
    static constexpr int MAX_RECORD = 10;
    static constexpr int AUTO_SAVE_INDEX = 1001;
    // Automatic saves whose place in the automatic slot another one has taken, see FormerCampaigns.
    static constexpr int FirstFormerSlot = 1002, FormerSlots = 6; // one of them is free
    static inline const std::string EmptyString = "< 空 记 录 >";

    RecordController();
    ~RecordController();

    // Saves the campaign as it stands at this call, and answers its head; none when there is nothing to save. A worker
    // writes it, after any earlier save. `onComplete` is always called, at the end of a frame; a failure has then
    // been shown.
    std::optional<RecordHeadInfo> SaveRecord(int slot, Handler<const Outcome&> onComplete = {});
    int SavesUnderWay() const;

    // What follows first waits for saves that are still being written.

    // Replaces the current world. When it is refused the old campaign stands as it was. A success has a text when the
    // MOD lacks what generals carried.
    Outcome LoadRecord(int slot);
    // Sound or not.
    bool HasRecord(int slot);
    // In the slot that was saved or loaded last, the automatic one, or the one to which somebody would go on.
    bool IsPresentSaved(int next = AUTO_SAVE_INDEX);
    RecordSlot ReadSlot(int slot);
    // If asked for, the automatic slot and those of former campaigns, but no empty ones; then the player's ten. It
    // reads only their heads; a worker checks the rest, and `onDamaged` hears at the end of a frame of each that was
    // listed as saved and is not sound.
    std::vector<RecordSlot> ListSlots(bool withAutoSave, Handler<const RecordSlot&> onDamaged = {});
    // An empty slot counts as deleted.
    Outcome DeleteRecord(int slot);
    // The slot for the backup of a campaign that enters a challenge. Each call turns a ring from 100 to 119, and
    // empties the slot after it.
    int GetFubenBackIndex();

    static std::string PathOf(int slot);
    static bool IsSlot(int number);
    // One line, for scripts.
    static std::string GetHeadInfoString(const RecordHeadInfo& head);

    // The record editor's patterns for new generals, by name. Both throw when the file cannot be read or written.
    using Templates = OrderedMap<std::string, GeneralPtr>;
    static Templates LoadGeneralDataTemplate();
    static void SaveGeneralDataTemplate(const Templates& templates);
    static std::string TemplatePath();

private:
    struct Writes;
    std::unique_ptr<Writes> m_writes;
    int m_lastSlot = 0;
};
