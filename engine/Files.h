#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The contents of a file or an entry; not necessarily text.
using Bytes = std::string;

// Paths are UTF-8 with "/". What cannot be done throws std::runtime_error naming the path and the reason.
// Safe to call from workers.
namespace Files {

// MODs are unpacked below this folder, so no link in it is followed: what lies behind one does not exist, and cannot
// be written. The folder itself may be a link.
void DistrustLinksBelow(std::string (*folder)());
// Throws when the way to the path leads through such a link. The path itself may be one: it is replaced, or removed.
void RequireOwnWay(const std::string& path);

bool Exists(const std::string& path); // as a file
bool IsFolder(const std::string& path);
// The path as it is written on the disk, where only the case of some letters differs: many MODs come from systems on
// which that does not count. What is missing stays as given.
std::string InAnyCase(const std::string& path);

// None when there is no such file.
std::optional<Bytes> Read(const std::string& path);
// Makes the folders on the way, writes beside, flushes to the disk and renames: a kill or a full disk leaves the old or
// the new file whole. Of several writers, in this program or another, the last holds.
void Replace(const std::string& path, std::string_view bytes);
// What is written beside, and a kill may leave: ".name.bk", ".name.bk2".
bool IsSideFile(std::string_view path);

// Names of what lies directly inside, sorted; nothing for a missing folder.
std::vector<std::string> ListFiles(const std::string& folder);
std::vector<std::string> ListFolders(const std::string& folder);
// Paths from the folder on, of the files at any depth, sorted.
std::vector<std::string> ListTree(const std::string& folder);

// Joins with exactly one "/".
std::string Join(std::string_view folder, std::string_view name);
// Whether a name from outside stays below the folder that it is joined to.
bool StaysInside(std::string_view relativePath);

// Where the program lies, without a closing "/".
std::string ProgramFolder();

// The file that Replace writes, for contents that come in pieces. Without Commit nothing changes.
class Replacement {
public:
    explicit Replacement(std::string path);
    Replacement(const Replacement&) = delete;
    ~Replacement();

    void Write(std::string_view bytes);
    void Commit();

private:
    bool TakeSideFile();

    std::string m_path, m_sidePath;
    int m_file = -1;
};

} // namespace Files
