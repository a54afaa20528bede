/*
 * Packs a folder's tree into one archive and unpacks it again. The archive is a list of id,
 * offset, length and path, followed by the encrypted containers. PackFolder writes what ReadList
 * takes apart for UnPackFolder.
 */
#include "core/pack/UPKFolder.h"

#include "core/pack/ByteReader.h"
#include "core/pack/Encryption.h"

#include <set>

namespace {

// Four int32: id, offset, container length and path length.
constexpr size_t RecordBytes = 16; // without its path

struct PackedFile {
    std::string name; // without the leading "/"
    std::string_view container;
};

std::vector<PackedFile> ReadList(std::string_view archive) {
    // Two readers on the same bytes: one walks through the list while the other jumps to the
    // containers. These are views, so the archive must outlive the result.
    ByteReader list(archive), data(archive);
    std::vector<PackedFile> files(list.ReadCount(RecordBytes));
    std::set<int> ids;
    for (PackedFile& file : files) {
        if (!ids.insert(list.ReadInt32()).second) throw DamagedData("压缩包已损坏：编号重复");
        data.Seek(list.ReadInt32());
        file.container = data.ReadBytes(list.ReadInt32());
        file.name = list.ReadString();
        if (file.name.starts_with('/')) file.name.erase(0, 1);
        // The whole list is checked before UnPackFolder writes its first file.
        if (!Files::StaysInside(file.name)) throw DamagedData("压缩包含有不安全的文件名：" + file.name);
    }
    return files;
}

} // namespace

void UPKFolder::PackFolder(const std::string& folder, const std::string& archivePath, const ReportProgress& progress) {
    if (!Files::IsFolder(folder)) throw std::runtime_error(folder + ": 没有这个文件夹");
    auto names = Files::ListTree(folder);
    std::erase_if(names, [](const std::string& name) { return name.ends_with(".meta"); });
    // Offsets count from the archive's start, so the list's size must be known first. A single
    // file "a.txt" takes 16 + 1 + 5 bytes after the count's 4, and its container lies at 26.
    size_t listBytes = sizeof(std::int32_t);
    for (const std::string& name : names) listBytes += RecordBytes + 1 + name.size();

    ByteWriter list;
    Bytes data;
    list.WriteCount(names.size());
    for (size_t id = 0; id < names.size(); ++id) {
        const Bytes container = Encryption::Encrypt(Files::Read(Files::Join(folder, names[id])).value());
        for (size_t number : {id, listBytes + data.size(), container.size()}) list.WriteCount(number);
        list.WriteString('/' + names[id]);
        data += container;
        if (progress) progress((id + 1.0f) / names.size());
    }
    Files::Replace(archivePath, list.Take() + data);
}

void UPKFolder::UnPackFolder(const std::string& archivePath, const std::string& folder,
                             const ReportProgress& progress) {
    const auto archive = Files::Read(archivePath);
    if (!archive) throw std::runtime_error(archivePath + ": 没有这个文件");
    const auto files = ReadList(*archive);
    float done = 0;
    for (const PackedFile& file : files) {
        // Files are written one by one, and an exception leaves the earlier ones in place.
        Files::Replace(Files::Join(folder, file.name), Encryption::DecryptStrict(file.container));
        if (progress) progress(++done / files.size());
    }
}
