/*
 * Unpacks a zip archive into a MOD's folder in stages, so that a bad archive fails before the
 * folder's own files are touched. Archive checks the whole list of entries first, then extracts
 * them into a work folder inside the target. JoinPieces makes the pack from its parts there, and
 * the pack is opened as a test. What IsLeftOut does not hold back is then moved into place, and
 * WorkFolder clears up however it ends.
 */
#include "ui/platform/UnZipAssets.h"

#include "core/FileTools.h"
#include "core/pack/ByteReader.h"
#include "core/pack/Dm02ToModHandler.h"
#include "engine/Strings.h"

#include <algorithm>
#include <filesystem>
#include <zip.h>

namespace {

constexpr std::uint64_t MostBytes = std::uint64_t{4} << 30;
constexpr std::int64_t MostEntries = 100'000;

struct Entry {
    std::string name;
    // The size is the one the archive's list declares; Extract holds the data to it.
    std::uint64_t index, bytes;

    bool IsFolder() const { return name.ends_with('/'); }
};

class Archive {
public:
    // Closing with zip_discard never writes to the archive.
    explicit Archive(const std::string& path) : m_zip(zip_open(path.c_str(), ZIP_RDONLY, nullptr), zip_discard) {
        if (!m_zip) throw DamagedData("压缩包不完整或已损坏");
        const std::int64_t count = zip_get_num_entries(m_zip.get(), 0);
        if (count > MostEntries) throw DamagedData("压缩包里的文件太多");
        for (std::int64_t index = 0; index < count; ++index) List(index);
    }

    void ExtractTo(const std::string& folder, const ReportProgress& progress) {
        std::filesystem::create_directories(folder);
        for (const Entry& entry : m_entries) {
            const std::string path = Files::Join(folder, entry.name);
            if (entry.IsFolder())
                std::filesystem::create_directories(path);
            else
                Extract(entry, path, progress);
        }
    }

private:
    void List(std::uint64_t index) {
        zip_stat_t listed;
        if (zip_stat_index(m_zip.get(), index, 0, &listed) != 0) throw DamagedData("压缩包的目录已损坏");
        // Done before the check, so that "a\..\b" is judged as "a/../b".
        const std::string name = ReplaceAll(listed.name, "\\", "/");
        if (!Files::StaysInside(name)) throw DamagedData("压缩包含有不安全的文件名：" + name);
        // Subtracting avoids an overflow that adding a huge declared size could cause. The total
        // never exceeds the limit, so the difference cannot wrap: after 3 GB, an entry may have 1
        // GB at most.
        if (listed.size > MostBytes - m_totalBytes) throw DamagedData("压缩包的内容超过 4 GB");
        m_totalBytes += listed.size;
        m_entries.push_back({name, index, listed.size});
    }

    // A link in the archive becomes a plain file, so no later entry can get out through it.
    void Extract(const Entry& entry, const std::string& path, const ReportProgress& progress) {
        const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> input(zip_fopen_index(m_zip.get(), entry.index, 0),
                                                                      zip_fclose);
        Files::Replacement output(path);
        char block[64 << 10];
        std::uint64_t left = entry.bytes;
        while (true) {
            const std::int64_t length = input ? zip_fread(input.get(), block, sizeof block) : -1;
            // The one good end: no more data and none expected. An entry of 100 bytes that stops
            // after 60 gives 0 with 40 left and is refused, as is one that yields more than
            // declared. An input that could not be opened counts as -1 and fails the same way.
            if (length == 0 && left == 0) break;
            if (length <= 0 || static_cast<std::uint64_t>(length) > left)
                throw DamagedData(entry.name + " 不完整或已损坏");
            output.Write({block, static_cast<size_t>(length)});
            left -= length;
            m_doneBytes += length;
            // The total cannot be 0 here, since at least one declared byte has been read.
            if (progress) progress(static_cast<float>(m_doneBytes) / m_totalBytes);
        }
        output.Commit();
    }

    std::unique_ptr<zip_t, void (*)(zip_t*)> m_zip;
    std::vector<Entry> m_entries;
    std::uint64_t m_totalBytes = 0, m_doneBytes = 0;
};

void JoinPieces(const std::string& folder) {
    std::vector<std::string> pieces;
    for (const std::string& name : Files::ListFiles(folder))
        if (Utility::UpperExtension(name).find("SPLIT") != std::string::npos)
            pieces.push_back(Files::Join(folder, name));
    if (pieces.empty()) return;
    // By name, but ".split10" after ".split9".
    std::stable_sort(pieces.begin(), pieces.end(), [](auto& a, auto& b) { return a.size() < b.size(); });
    Utility::JoinFiles(pieces, Dm02ToModHandler::PakPath(folder));
    // Otherwise the pieces would be moved into the MOD beside the pack made from them.
    for (const std::string& piece : pieces) Utility::DeleteFile(piece);
}

// A MOD may bring saved games, backups and a wallet for a beginning, but what the player has there is his own. Nothing
// may stand in its way either, nor pass for what the game keeps among the backups for itself.
bool IsLeftOut(const std::string& name, const std::string& outDir) {
    const std::string upper = ToUpper(name);
    const size_t slash = std::min(upper.find('/'), upper.size());
    const std::string top = upper.substr(0, slash), inside = upper.substr(slash);
    if (top != "SAVE" && top != "BACKUP" && top != "USERINFO.BIN") return false;
    // In place means directly inside the folder and not hidden: "Save/a.bin" leaves "/A.BIN",
    // whose last slash is its first. "Save/x/a.bin", "Save/.a" and a plain file called "Save" are
    // left out, and so is anything below a folder called "UserInfo.bin".
    const bool isInPlace = top == "USERINFO.BIN" ? inside.empty() : inside.rfind('/') == 0 && inside[1] != '.';
    return !isInPlace || Files::Exists(Files::Join(outDir, name));
}

// Empty when it is made, and gone afterwards.
struct WorkFolder {
    const std::string path;

    explicit WorkFolder(std::string where) : path(std::move(where)) {
        Files::RequireOwnWay(Files::Join(path, ""));
        // Clears what an interrupted run may have left.
        Utility::DeleteFolder(path);
    }
    ~WorkFolder() {
        // A destructor may run while an exception is under way, so a failure to delete must not
        // throw.
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
};

} // namespace

void UnZipAssets::UnZip(const std::string& zipPath, const std::string& outDir, const ReportProgress& progress) {
    Archive archive(zipPath);
    const WorkFolder work(Files::Join(outDir, ".unpacking"));
    archive.ExtractTo(work.path, progress);
    JoinPieces(work.path);
    // Opened just to make a damaged pack throw; the result is not kept.
    if (const std::string pack = Dm02ToModHandler::PakPath(work.path); Files::Exists(pack)) Pack::Open(pack);

    auto files = Files::ListTree(work.path);
    std::erase_if(files, [&](auto& name) { return IsLeftOut(name, outDir); });
    // All targets are checked before the first move, so a refusal leaves the folder as it was.
    for (const std::string& name : files) Files::RequireOwnWay(Files::Join(outDir, name));
    // The pack last: it is what makes the folder a MOD, and says which version that is.
    std::stable_partition(files.begin(), files.end(), [](const std::string& name) { return name != Pack::FileName; });
    for (const std::string& name : files) Utility::MoveFile(Files::Join(work.path, name), Files::Join(outDir, name));
}
