/*
 * Copies, joins, moves and deletes files, and turns failures into advice for the player. Copying
 * is joining with a single source, so both write through one replacement that is committed only at
 * the end. The functions keep no state between calls. Failures travel as exceptions, and Reason
 * picks its words by the system's error code inside them.
 */
#include "core/FileTools.h"

#include "engine/Strings.h"

#include <filesystem>
#include <fstream>
#include <system_error>

namespace fs = std::filesystem;

namespace {

// What Files throws begins with the path.
std::string PathOf(const std::system_error& failure) {
    // A filesystem_error carries its path. From any other, the ending with the system's message is
    // cut: "a.sav: No space left on device" gives "a.sav". If that ending is not found, the whole
    // text stays.
    const auto* inFolders = dynamic_cast<const fs::filesystem_error*>(&failure);
    const std::string text = failure.what();
    return inFolders ? inFolders->path1().string() : text.substr(0, text.rfind(": " + failure.code().message()));
}

} // namespace

std::optional<Bytes> Utility::ReadUpTo(size_t mostBytes, const std::string& path) {
    // The size is asked before anything is read, so a huge file costs no memory. One of exactly
    // mostBytes is still read.
    if (Files::Exists(path) && fs::file_size(path) > mostBytes)
        throw std::runtime_error(path + " 超过 " + std::to_string(mostBytes >> 10) + " KB，没有读取");
    return Files::Read(path);
}

void Utility::CopyFile(const std::string& source, const std::string& target,
                       const std::function<void(float)>& progress) {
    JoinFiles({source}, target, progress);
}

void Utility::JoinFiles(const std::vector<std::string>& sources, const std::string& target,
                        const std::function<void(float)>& progress) {
    constexpr size_t BlockBytes = 256 << 10;
    double total = 0, done = 0;
    // Summed up first, so that progress runs over all sources, and a missing one throws before the
    // output is begun.
    for (const std::string& source : sources) total += fs::file_size(source);

    Files::Replacement output(target);
    Bytes block(BlockBytes, '\0');
    for (const std::string& source : sources) {
        std::ifstream input(source, std::ios::binary);
        // The last block may be short: 600 KB come as 256, 256 and 88, with progress at about
        // 0.43, 0.85 and 1, and the next read gives 0 and ends the loop. Empty sources never enter
        // it, so a total of 0 is never divided by.
        while (const size_t length = input.read(block.data(), block.size()).gcount()) {
            output.Write({block.data(), length});
            done += length;
            if (progress) progress(done / total);
        }
        // A file that did not open is not `bad`, but has not reached its end either, so both are
        // asked. The throw skips Commit.
        if (input.bad() || !input.eof()) throw std::runtime_error(source + ": 无法读取");
    }
    output.Commit();
}

void Utility::MoveFile(const std::string& source, const std::string& target) {
    // Both paths are checked before a folder is made or anything moves.
    Files::RequireOwnWay(source);
    Files::RequireOwnWay(target);
    // Made absolute because a bare file name has no parent folder to create.
    fs::create_directories(fs::absolute(target).parent_path());
    fs::rename(source, target);
}

void Utility::DeleteFile(const std::string& path) {
    Files::RequireOwnWay(path);
    fs::remove(path);
}

void Utility::DeleteFolder(const std::string& path) {
    if (Files::IsFolder(path)) fs::remove_all(path);
}

std::string Utility::Reason(const std::exception& failure) {
    const auto* refusal = dynamic_cast<const std::system_error*>(&failure);
    // A failure without a system code counts as 0 and reaches the default, so the texts thrown by
    // this program, such as that of ReadUpTo, come through unchanged.
    switch (refusal ? refusal->code().value() : 0) {
    case ENOSPC:
    case EDQUOT:
    case EFBIG: return "磁盘空间不足。请先腾出空间，例如删除不用的存档或备份。";
    case EACCES:
    case EPERM:
    case EROFS: return "没有读写的权限，请检查：" + PathOf(*refusal);
    case ENAMETOOLONG: return "名称太长，请换一个短些的。";
    case EISDIR:
    case ENOTDIR:
    case EEXIST:
    case ENOTEMPTY: return "有同名的文件或文件夹占着位置，请把它移走或改名：" + PathOf(*refusal);
    case EIO: return "磁盘出错，请检查它：" + PathOf(*refusal);
    default: return failure.what();
    }
}

std::string Utility::FileNameOf(std::string_view path) {
    // Without a separator the search gives npos, and npos + 1 is 0, so the whole path is the name.
    // A path that ends in a separator gives an empty name.
    return std::string(path.substr(path.find_last_of("/\\") + 1));
}

std::string Utility::UpperExtension(std::string_view path) {
    // Searching for the slash too keeps a dot in a folder's name from counting: "mods.v2/readme"
    // stops at the slash and gives nothing, "a/b.png" gives ".PNG".
    const size_t last = path.find_last_of("./");
    return last != path.npos && path[last] == '.' ? ToUpper(path.substr(last)) : "";
}
