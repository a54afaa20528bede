/*
 * Looks up, lists, reads and replaces files. Below a folder that the program names, whatever is
 * reached through a symbolic link counts as absent, and writing by way of a linked folder is
 * refused. A replacement is written to a hidden, locked side file next to its target and renamed
 * over it by Commit, so the target holds either the old content or the new. Without a Commit the
 * destructor removes the side file and the target stays as it was.
 */
#include "engine/Files.h"

#include "engine/Strings.h"

#include <algorithm>
#include <cerrno>
#include <fcntl.h>
#include <filesystem>
#include <fstream>
#include <sys/file.h>
#include <sys/stat.h>
#include <system_error>
#include <unistd.h>
#include <utility>

namespace fs = std::filesystem;

namespace {

constexpr std::streamoff LargestReadBytes = 512 << 20; // a file with a hole can be of any length

// Asked anew at each check, so the folder may change; while it is null or returns an empty text,
// no link is distrusted.
std::string (*g_distrusted)() = nullptr;

// Reads errno, so nothing that may alter it should come between the failed call and this one.
[[noreturn]] void Fail(const std::string& path) {
    throw std::system_error(errno, std::generic_category(), path);
}

// The path or a folder on its way, from the distrusted folder on; empty for none.
std::string LinkOn(const std::string& path) {
    const std::string root = g_distrusted ? g_distrusted() : "";
    if (root.empty() || !path.starts_with(root)) return "";
    std::error_code ignored;
    // With the root /game, the path /game/mod/a is tested as /game/mod and then as a whole. The
    // root itself is not tested.
    for (size_t end = root.size(); end < path.size();) {
        end = path.find('/', end + 1);
        if (fs::is_symlink(path.substr(0, end), ignored)) return path.substr(0, end);
    }
    return "";
}

bool HasLink(const std::string& path) {
    return !LinkOn(path).empty();
}

// Hidden, as no copy is that the player has put beside a file of the game's.
std::string SidePathOf(const std::string& path, int writer) {
    const size_t name = path.rfind('/') + 1;
    return path.substr(0, name) + "." + path.substr(name) + ".bk" + (writer == 1 ? "" : std::to_string(writer));
}

// Tells whether the name still leads to the opened file, as it may have been removed or given to
// another since. A link is looked at itself, not followed.
bool IsCalled(int file, const std::string& path) {
    struct stat opened {
    }, named{};
    return fstat(file, &opened) == 0 && lstat(path.c_str(), &named) == 0 && opened.st_ino == named.st_ino;
}

// A writer locks its side file, so one without a lock was left by a kill.
void RemoveIfAbandoned(const std::string& sidePath) {
    // A link fails to open with ELOOP and is removed as such; O_NONBLOCK keeps a pipe of that name
    // from stalling the game. The name goes before the close, while the lock is still held.
    const int file = open(sidePath.c_str(), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (file < 0 ? errno == ELOOP : flock(file, LOCK_EX | LOCK_NB) == 0 && IsCalled(file, sidePath))
        unlink(sidePath.c_str());
    if (file >= 0) close(file);
}

// Until then a power cut may undo the rename. Not every file system can do it.
void SyncFolderOf(const std::string& path) {
    const int folder = open(fs::absolute(path).parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (folder < 0) return;
    // Only a real input or output error is reported; other failures of the sync are passed over.
    const bool hasFailed = fsync(folder) != 0 && errno == EIO;
    close(folder);
    if (hasFailed) throw std::system_error(EIO, std::generic_category(), path);
}

template<class Walker> std::vector<std::string> List(const std::string& folder, fs::file_type type) {
    std::vector<std::string> names;
    if (HasLink(folder)) return names;
    std::error_code error, ignored;
    // A folder that cannot be opened gives an empty list, and an error on the way ends the walk
    // with what was found so far.
    for (Walker walk(folder, fs::directory_options::skip_permission_denied, error); !error && walk != Walker();
         walk.increment(error))
        if (walk->status(ignored).type() == type && !(walk->is_symlink(ignored) && HasLink(walk->path())))
            names.push_back(walk->path().lexically_relative(folder));
    // The file system promises no order of its own.
    std::sort(names.begin(), names.end());
    return names;
}

} // namespace

void Files::DistrustLinksBelow(std::string (*folder)()) {
    g_distrusted = folder;
}

void Files::RequireOwnWay(const std::string& path) {
    // Only the folders on the way are checked. A link in the place of the file itself is replaced
    // by the rename, not written through.
    if (const std::string link = LinkOn(fs::path(path).parent_path()); !link.empty())
        throw std::runtime_error(link + " 是符号链接，游戏不会经由它读写；请换成真正的文件夹");
}

bool Files::Exists(const std::string& path) {
    std::error_code ignored;
    return fs::is_regular_file(path, ignored) && !HasLink(path);
}

bool Files::IsFolder(const std::string& path) {
    std::error_code ignored;
    return fs::is_directory(path, ignored) && !HasLink(path);
}

std::string Files::InAnyCase(const std::string& path) {
    std::error_code ignored;
    const size_t slash = path.rfind('/');
    if (slash == path.npos || fs::exists(path, ignored)) return path;
    // Sets the folder right first, then looks for the name in it. For /game/Data/A.png, where the
    // disk has /game/data/a.png, /game/Data becomes /game/data and then the file is matched. A
    // name that is not found is kept as given.
    const std::string folder = InAnyCase(path.substr(0, slash)), name = path.substr(slash + 1);
    for (const auto& entries : {ListFiles(folder), ListFolders(folder)})
        for (const std::string& entry : entries)
            if (SameIgnoringCase(entry, name)) return Join(folder, entry);
    return Join(folder, name);
}

std::optional<Bytes> Files::Read(const std::string& path) {
    // Empty means that there is no such file; one that is there but cannot be read throws.
    if (!Exists(path)) return std::nullopt;
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    if (!file) Fail(path);
    // The file was opened at its end, so the position is its size, checked before memory is taken.
    if (file.tellg() > LargestReadBytes) throw std::runtime_error(path + ": 文件太大");
    Bytes bytes(std::max<std::streamoff>(file.tellg(), 0), '\0');
    if (!file.seekg(0).read(bytes.data(), bytes.size())) Fail(path);
    return bytes;
}

void Files::Replace(const std::string& path, std::string_view bytes) {
    // If writing throws, the destructor clears the side file away.
    Replacement file(path);
    file.Write(bytes);
    file.Commit();
}

bool Files::IsSideFile(std::string_view path) {
    const std::string_view name = path.substr(path.rfind('/') + 1);
    // Digits at the end are cut first, so .save.dat.bk and .save.dat.bk12 both match, while
    // save.bk lacks the leading dot.
    return name.starts_with('.') && name.substr(0, name.find_last_not_of("0123456789") + 1).ends_with(".bk");
}

std::vector<std::string> Files::ListFiles(const std::string& folder) {
    return List<fs::directory_iterator>(folder, fs::file_type::regular);
}

std::vector<std::string> Files::ListFolders(const std::string& folder) {
    return List<fs::directory_iterator>(folder, fs::file_type::directory);
}

std::vector<std::string> Files::ListTree(const std::string& folder) {
    return List<fs::recursive_directory_iterator>(folder, fs::file_type::regular);
}

std::string Files::Join(std::string_view folder, std::string_view name) {
    while (folder.ends_with('/')) folder.remove_suffix(1);
    while (name.starts_with('/')) name.remove_prefix(1);
    // Exactly one slash joins them, so the folder / and the name b give /b.
    return std::string(folder) + '/' + std::string(name);
}

// Judges the text alone and does not look at the disk. Backslashes count as separators, so a\..\b
// is refused, but a..b passes because only a whole part of two dots matters.
bool Files::StaysInside(std::string_view relativePath) {
    if (relativePath.empty() || relativePath.find('\0') != relativePath.npos) return false;
    std::string slashed(relativePath);
    std::replace(slashed.begin(), slashed.end(), '\\', '/');
    const fs::path path(slashed);
    return path.is_relative() && std::find(path.begin(), path.end(), "..") == path.end();
}

std::string Files::ProgramFolder() {
    return fs::read_symlink("/proc/self/exe").parent_path();
}

Files::Replacement::Replacement(std::string path) : m_path(std::move(path)) {
    constexpr int MostWriters = 100;
    // Comes before the folders are made, or they could be created behind a link.
    RequireOwnWay(m_path);
    fs::create_directories(fs::absolute(m_path).parent_path());
    // Each writer at work holds one side name, so a further one moves on to the next number, and
    // gives up with EBUSY after the last.
    for (int writer = 1; writer <= MostWriters; ++writer) {
        m_sidePath = SidePathOf(m_path, writer);
        RemoveIfAbandoned(m_sidePath);
        if (TakeSideFile()) return;
    }
    throw std::system_error(EBUSY, std::generic_category(), m_path);
}

// Always a new file: one that is there may be another name of any file of the player's.
bool Files::Replacement::TakeSideFile() {
    // O_EXCL makes this fail on any existing name, a link included; that is no error but a reason
    // to try the next name.
    m_file = open(m_sidePath.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0666);
    if (m_file < 0 && errno != EEXIST) Fail(m_path);
    if (m_file < 0) return false;
    flock(m_file, LOCK_EX);
    if (IsCalled(m_file, m_sidePath)) return true;
    close(std::exchange(m_file, -1)); // another writer came before the lock, and took it for abandoned
    return false;
}

Files::Replacement::~Replacement() {
    // After a Commit the handle is gone, and there is nothing left to remove.
    if (m_file < 0) return;
    unlink(m_sidePath.c_str()); // while the lock holds the name
    close(m_file);
}

void Files::Replacement::Write(std::string_view bytes) {
    while (!bytes.empty()) {
        const ssize_t written = write(m_file, bytes.data(), bytes.size());
        if (written < 0 && errno != EINTR) Fail(m_path);
        // The system may take only a part: of 10 bytes with 4 written, the other 6 go round again.
        // An interrupted call is simply repeated.
        if (written > 0) bytes.remove_prefix(written);
    }
}

void Files::Replacement::Commit() {
    // The data must reach the disk before the rename, or a power cut could leave the new name on
    // missing content. On failure the handle stays open, so the destructor still removes the side
    // file.
    if (fdatasync(m_file) != 0 || rename(m_sidePath.c_str(), m_path.c_str()) != 0) Fail(m_path);
    close(std::exchange(m_file, -1));
    // An error from here comes when the target has already been replaced.
    SyncFolderOf(m_path);
}
