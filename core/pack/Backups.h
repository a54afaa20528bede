#pragma once
#include "core/WorkWithProgress.h"

#include <memory>
#include <string>
#include <vector>

class Pack;

// The whole copies of one MOD: its pack, and all of its own that lies beside that. For workers too. What fails throws,
// and leaves pack and copies as they were. A copy that a kill cuts short is not listed.
class Backups {
public:
    // On the main thread: a copy then also holds what the open pack has not saved yet.
    explicit Backups(const std::string& mod);

    // One plain file name, and none that a copy under way might have.
    static bool IsName(const std::string& name);
    // "还原前 2026-12-28 08.15.30"
    static std::string NameNow(const std::string& occasion);
    std::vector<std::string> List() const; // the latest first
    bool Has(const std::string& name) const;
    std::string DayAndTime(const std::string& name) const;

    // All that a copy would hold now, from the MOD's folder on; the pack last.
    std::vector<std::string> Contents() const;

    // In place of one with that name. An empty pack stands for a missing one.
    void Make(const std::string& name, const ReportProgress& report = {}) const;
    // The present state, if there is any, becomes the backup `keptAs` first. A damaged one is refused. Files that
    // the copy does not have stay.
    void Restore(const std::string& name, const std::string& keptAs, const ReportProgress& report = {}) const;
    void Delete(const std::string& name) const;
    // For a MOD that is deleted: moves the copies to a new folder, and all else there as one more, which needs no room
    // on the disk. What `stays` is left where it is.
    void MoveTo(const std::string& folder, const std::string& name, bool (*stays)(const std::string& file)) const;
    // Moves those of another such folder here, under new names where theirs are taken.
    void TakeIn(const std::string& folder) const;

private:
    void PutCopiesInPlace() const;
    std::string PathOf(const std::string& name) const;
    std::string LooseFilesOf(const std::string& name) const;

    std::string m_mod, m_pack, m_folder;
    std::shared_ptr<const Pack> m_unsaved; // none when the file has it all
};
