#pragma once
#include "core/OrderedMap.h"
#include "engine/Resources.h"

#include <cstdint>

// A data pack: all tables, pictures and sounds of a MOD in one file. Only the index is held in memory. The file stays
// open, so a pack goes on answering when its file is replaced or deleted. Any number of threads may read; to change
// one that others can see, change a copy.
//
//   int32 version | int32 tail length | per folder: bodies, head block | MD5 of the tail as text | tail
//   head block: container of (string folder, int32 count, count x (string key, int64 offset, int64 length))
//   tail:       string AES(pass phrase) | AES(int32 count, count x (int64 offset and length of bodies, of head block))
//
// A body is a container (Encryption.h) for a text, a ModPicture for a picture, and anything else as it is.
class Pack : public Resources {
public:
    static constexpr const char* FileName = "Dunmere.pak";

    // Throws for a file that is missing or damaged.
    static Pack Open(const std::string& path);
    // Of the game's own pack, which lies beside the program.
    static std::string BuiltInPath();
    // Opens that one and makes it Resources::BuiltIn().
    static void OpenBuiltIn();
    // Resources::BuiltIn(), or none where that is no pack.
    static std::shared_ptr<const Pack> BuiltIn();
    // That Resources::For(name) has what the built-in pack has, as far as can be told without reading all of it.
    static bool IsGamesOwn(std::string_view name);

    // "Config\dm02\Magic" is stored as "CONFIG/DM02/MAGIC".
    static std::string Key(std::string_view name);
    // "CONFIG/DM02" for that key.
    static std::string FolderOf(const std::string& key);

    int Version = 0;

    // That it was opened from.
    const std::string& Path() const { return m_path; }
    // Its file has been replaced, changed or deleted since.
    bool IsReplaced() const;
    // Of the file's tail; tells one pack file from another without reading it. Empty for a pack without a file.
    const std::string& Digest() const { return m_digest; }
    std::vector<std::string> Keys() const { return m_entries.Keys(); }

    bool Has(std::string_view name) const override { return m_entries.Contains(Key(name)); }
    std::optional<std::string> ReadText(std::string_view name) const override;
    std::optional<Bytes> ReadBytes(std::string_view name) const override;
    std::optional<PictureEntry> FindPicture(std::string_view name) const override;
    // Both have it, equally long and with the same beginning; the rest is not read.
    bool SeemsSame(std::string_view name, const Pack& other) const;

    // Changes are seen at once and reach a file with Save. An empty body is ignored.
    void Put(std::string_view name, Bytes body);
    // The same for a text, which is put into its container only when it is saved: that takes a while.
    void PutText(std::string_view name, std::string text);
    void Remove(std::string_view name) { m_isChanged |= m_entries.Remove(Key(name)); }
    // Since it was opened.
    bool IsChanged() const { return m_isChanged; }

    // Moves the entries of a folder between two packs, which counts as no change.
    void MoveTo(Pack& other, std::string_view folder);

    // Writes beside and renames; on any failure it throws, and the old file and this pack are as they were.
    // `progress` hears the share of the bytes that are written.
    void Save(const std::string& path, std::string_view password = {},
              const std::function<void(float)>& progress = {}) const;

private:
    class File;
    class Output;
    struct Entry {
        std::shared_ptr<const File> file; // none for a body that is not saved yet
        std::int64_t offset = 0, length = 0;
        std::shared_ptr<const Bytes> staged;
        bool isBareText = false; // what is staged still wants its container

        Bytes Read(std::int64_t most = INT64_MAX) const;
    };

    void ReadIndex(const std::shared_ptr<const File>& file);
    static std::vector<Bytes> Unpacked(const std::vector<Entry>& blocks);
    void ReadHeadBlock(const std::shared_ptr<const File>& file, std::string_view block);

    OrderedMap<std::string, Entry> m_entries;
    std::shared_ptr<const File> m_file; // that it was opened from
    std::string m_path, m_digest;
    bool m_isChanged = false;
};
