#include "core/pack/Backups.h"

#include "core/FileTools.h"
#include "core/FolderTurn.h"
#include "core/Folders.h"
#include "core/pack/Dm02ToModHandler.h"

#include <algorithm>
#include <filesystem>
#include <fmt/chrono.h>

namespace {

// Beside the copies of the pack, in a folder that no backup can be called.
constexpr const char* LooseFiles = ".Files/";
// Whole copies, each with its pack, that are still to be moved to their places.
constexpr const char* Copied = ".Files/.copied/";

// All that lies beside the pack and is the MOD's own: scripts with their tables, views, films, tunes, a poem. Neither
// saved games, wallet and backups, nor what the game writes again by itself.
std::vector<std::string> LooseFilesIn(const std::string& modFolder) {
    std::vector<std::string> files = Files::ListTree(modFolder);
    std::erase_if(files, [](const std::string& file) {
        const auto isBelow = [&](const char* folder) { return file.starts_with(folder); };
        return file == Pack::FileName || file == "Unpacked.txt" || file == "userInfo.bin" || isBelow("Save/") ||
               isBelow("Backup/") || isBelow("配置表/") || isBelow("Temp/") || Files::IsSideFile(file);
    });
    return files;
}

void CopyLooseFiles(const std::string& from, const std::string& to) {
    for (const std::string& file : LooseFilesIn(from)) Utility::CopyFile(from + file, to + file);
}

// Holds what is being copied, until all of it is there and can be moved to its place.
struct Draft {
    explicit Draft(const std::string& backups) : folder(backups + LooseFiles + ".new/") {
        Utility::DeleteFolder(folder);
        std::filesystem::create_directories(folder);
    }
    ~Draft() {
        std::error_code ignored;
        std::filesystem::remove_all(folder, ignored);
    }

    const std::string folder;
};

} // namespace

Backups::Backups(const std::string& mod)
    : m_mod(Folders::Mod(mod)), m_pack(Dm02ToModHandler::PakPath(m_mod)), m_folder(Folders::BackupDir(mod)) {
    if (const auto open = Dm02ToModHandler::OpenPack(); open && open->IsChanged() && mod == Folders::ModName())
        m_unsaved = open;
}

bool Backups::IsName(const std::string& name) {
    return Folders::IsModName(name) && !name.starts_with('.');
}

std::string Backups::NameNow(const std::string& occasion) {
    return fmt::format("{} {:%Y-%m-%d %H.%M.%S}", occasion, fmt::localtime(std::time(nullptr)));
}

std::vector<std::string> Backups::List() const {
    if (const FolderTurn turn(m_mod, FolderTurn::OnlyIfFree); turn.HasCome()) PutCopiesInPlace();
    std::vector<std::string> names = Files::ListFiles(m_folder);
    std::erase_if(names, std::not_fn(IsName));
    std::ranges::stable_sort(names, std::greater(),
                             [&](const std::string& name) { return std::filesystem::last_write_time(PathOf(name)); });
    return names;
}

bool Backups::Has(const std::string& name) const {
    return Files::Exists(PathOf(name));
}

std::string Backups::DayAndTime(const std::string& name) const {
    const auto written = std::chrono::file_clock::to_sys(std::filesystem::last_write_time(PathOf(name)));
    return fmt::format("{:%Y-%m-%d %H:%M}", fmt::localtime(std::chrono::system_clock::to_time_t(written)));
}

std::vector<std::string> Backups::Contents() const {
    std::vector<std::string> files = LooseFilesIn(m_mod);
    if (Files::Exists(m_pack)) files.push_back(Pack::FileName);
    return files;
}

void Backups::Make(const std::string& name, const ReportProgress& report) const {
    std::ignore = PathOf(name); // refuses what is no name
    const FolderTurn turn(m_mod);
    PutCopiesInPlace();
    const Draft draft(m_folder);
    CopyLooseFiles(m_mod, draft.folder);
    const std::string pack = draft.folder + Pack::FileName;
    if (m_unsaved)
        m_unsaved->Save(pack, {}, report);
    else
        Files::Exists(m_pack) ? Utility::CopyFile(m_pack, pack, report) : Pack().Save(pack);
    Utility::MoveFile(draft.folder, m_folder + Copied + name);
    PutCopiesInPlace();
}

// Each step can be repeated, so what a kill has interrupted goes on at the next call.
void Backups::PutCopiesInPlace() const {
    for (const std::string& name : Files::ListFolders(m_folder + Copied)) {
        const std::string copy = m_folder + Copied + name + "/", pack = copy + Pack::FileName;
        if (Files::Exists(pack)) Utility::MoveFile(pack, PathOf(name));
        Utility::DeleteFolder(LooseFilesOf(name));
        Utility::MoveFile(copy, LooseFilesOf(name));
    }
}

void Backups::Restore(const std::string& name, const std::string& keptAs, const ReportProgress& report) const {
    Pack::Open(PathOf(name));
    const bool isKept = !Contents().empty();
    if (isKept) Make(keptAs);
    const FolderTurn turn(m_mod);
    const Draft draft(m_folder);
    CopyLooseFiles(LooseFilesOf(name), draft.folder);
    Utility::CopyFile(PathOf(name), draft.folder + Pack::FileName, report);
    try {
        for (const std::string& file : LooseFilesIn(draft.folder)) Utility::MoveFile(draft.folder + file, m_mod + file);
        Utility::MoveFile(draft.folder + Pack::FileName, m_pack);
    } catch (const std::exception& failure) {
        throw std::runtime_error("只还原了一部分。" + (isKept ? "原来的内容在备份「" + keptAs + "」中。" : "") +
                                 Utility::Reason(failure));
    }
}

void Backups::Delete(const std::string& name) const {
    Utility::DeleteFile(PathOf(name));
    Utility::DeleteFolder(LooseFilesOf(name));
}

// The pack first: from then on the copy is listed, and what a kill leaves behind lies where a restored one needs it.
void Backups::MoveTo(const std::string& folder, const std::string& name, bool (*stays)(const std::string& file)) const {
    const FolderTurn turn(m_mod);
    if (Files::IsFolder(m_folder)) {
        PutCopiesInPlace();
        Utility::MoveFile(m_folder, folder);
    }
    std::vector<std::string> files = LooseFilesIn(m_mod);
    std::erase_if(files, stays);
    if (Files::Exists(m_pack))
        Utility::MoveFile(m_pack, folder + name);
    else if (!files.empty())
        Pack().Save(folder + name);
    for (const std::string& file : files) Utility::MoveFile(m_mod + file, folder + LooseFiles + name + "/" + file);
}

void Backups::TakeIn(const std::string& folder) const {
    for (const std::string& name : Files::ListFiles(folder)) {
        if (!IsName(name)) { // what the workshop has deleted
            if (!Files::Exists(m_folder + name)) Utility::MoveFile(folder + name, m_folder + name);
            continue;
        }
        std::string free = name;
        while (Has(free)) free += "（旧）";
        if (const std::string loose = folder + LooseFiles + name; Files::IsFolder(loose))
            Utility::MoveFile(loose, m_folder + LooseFiles + free);
        Utility::MoveFile(folder + name, m_folder + free);
    }
    Utility::DeleteFolder(folder);
}

std::string Backups::PathOf(const std::string& name) const {
    if (!IsName(name)) throw std::invalid_argument(name + ": 不能用作备份名称");
    return m_folder + name;
}

std::string Backups::LooseFilesOf(const std::string& name) const {
    return m_folder + LooseFiles + name + "/";
}
