/*
 * Reads a pack's index, answers requests for its bodies, and writes packs out again. Opening works
 * from the end of the file: the tail gives the table of folders, the table gives the head blocks,
 * and these fill m_entries with offsets into the open File. A lookup turns the name into a key,
 * finds its entry and reads the body then. Put and PutText stage new bodies in memory, and Save
 * streams staged and stored ones alike through Output. Entries share the File and the staged bytes
 * by pointer, so copies of a pack are cheap and outlive the one they came from.
 */
#include "core/pack/Pack.h"

#include "core/Hash.h"
#include "core/pack/AES.h"
#include "core/pack/AssetArchive.h"
#include "core/pack/ByteReader.h"
#include "core/pack/Encryption.h"
#include "core/pack/ModPicture.h"
#include "engine/HugePages.h"
#include "engine/Log.h"
#include "engine/Strings.h"

#include <algorithm>
#include <atomic>
#include <fcntl.h>
#include <future>
#include <sys/stat.h>
#include <system_error>
#include <thread>
#include <tuple>
#include <unistd.h>

namespace {

constexpr std::int64_t StartBytes = 8, DigestBytes = 32, FolderRecordBytes = 32;
// Room for half a million entries. All folders may name one huge block, so only their sum bounds the work.
constexpr std::int64_t LargestIndexBytes = 32 << 20;
// A few kilobytes can unpack to any size, and the start reads some sixty tables.
constexpr size_t LongestTextBytes = 8 << 20;

// Its length depends on the number of folders alone.
Bytes Tail(std::string_view password, std::string_view offsetTable) {
    // The phrase itself goes into the tail, enciphered with PackPassword, so OffsetTable can open
    // a pack without being told the password.
    const std::string phrase = Utility::GetMD5Hash(std::string(Trim(password)).append(AES::PackPassword));
    ByteWriter tail;
    tail.WriteString(AES::AESEncrypt(phrase, AES::PackPassword));
    tail.WriteBytes(AES::AESEncrypt(offsetTable, phrase));
    return tail.Take();
}

// Save writes this number at the start of the file, before the table exists, so it must equal the
// size of what Tail returns later.
size_t TailBytes(size_t folders) {
    // The phrase is 32 characters, which padding makes 48, after an int32 for the length. The
    // table's own int32 count and its padding take 16. For 60 folders that is 52 + 16 + 1920 =
    // 1988 bytes.
    constexpr size_t PhraseBytes = 4 + 48, PaddedCountBytes = 16;
    return PhraseBytes + PaddedCountBytes + folders * FolderRecordBytes;
}

Bytes OffsetTable(std::string_view tailBytes) {
    ByteReader tail(tailBytes);
    const std::string phrase = AES::AESDecrypt(tail.ReadString(), AES::PackPassword);
    return AES::AESDecrypt(tail.ReadRest(), phrase);
}

// That one was pasted by mistake, and its author knows it by its beginning.
std::string StartOfLongestCell(std::string_view table) {
    constexpr size_t ShownCharacters = 12, MostBytesOfOne = 4;
    std::string_view longest;
    // Cells are what lies between quotes and angle brackets: a="xyz" gives a= and xyz. The last
    // piece has no delimiter after it, so npos is cut to the table's size, and the step beyond it
    // ends the loop.
    for (size_t start = 0, end; start < table.size(); start = end + 1) {
        end = std::min(table.find_first_of("\"<>", start), table.size());
        if (end - start > longest.size()) longest = table.substr(start, end - start);
    }
    // Cutting at 48 bytes may split a character, but that one lies beyond the twelve shown, as
    // none takes more than 4 bytes.
    return ToUtf8(ToCharacters(longest.substr(0, ShownCharacters * MostBytesOfOne)).substr(0, ShownCharacters));
}

// Says where the damage is.
template<class F> auto Within(std::string_view place, F read) {
    try {
        return read();
    } catch (const DamagedData& damage) {
        // Other exceptions pass unchanged, such as the system_error for a file that cannot be
        // opened, which names its path already.
        throw DamagedData(std::string(place) + ": " + damage.what());
    }
}

} // namespace

class Pack::File {
public:
    // Without O_NONBLOCK a pipe of that name would stop the program.
    explicit File(const std::string& path) : m_file(open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK)) {
        if (m_file < 0) throw std::system_error(errno, std::generic_category(), path);
        // What is no regular file keeps the size 0, so Require refuses the first read from it.
        if (fstat(m_file, &m_opened) == 0 && S_ISREG(m_opened.st_mode)) m_size = m_opened.st_size;
    }
    // Two copies would close the same descriptor twice.
    File(const File&) = delete;
    // To close a large file that a save has replaced is to free its room on the disk, which takes longer than a frame.
    ~File() {
        const bool isLarge = m_size > 16 << 20;
        // The thread gets the descriptor's number and nothing of this object, which is gone by the
        // time it runs. If no thread can be started, the file is closed here after all.
        if (!isLarge || !IsDeleted() || !Guarded("closing a pack", [this] { std::thread(close, m_file).detach(); }))
            close(m_file);
    }

    std::int64_t Size() const { return m_size; }
    bool IsDeleted() const {
        struct stat status {};
        // The open descriptor keeps a file alive whose last name is gone, and its link count is
        // then 0.
        return fstat(m_file, &status) == 0 && status.st_nlink == 0;
    }
    // What lies at the path it was opened from is another by now, or it has been written into. A replaced file may live
    // on under a second name, a backup's.
    bool HasChangedAt(const std::string& path) const {
        const auto print = [](const struct stat& file) {
            return std::tuple(file.st_size, file.st_mtim.tv_sec, file.st_mtim.tv_nsec);
        };
        struct stat now {};
        // When nothing lies at the path but the file still has another name, stat fails and the
        // file counts as unchanged.
        return IsDeleted() || (stat(path.c_str(), &now) == 0 && print(now) != print(m_opened));
    }

    void Require(std::int64_t offset, std::int64_t length) const {
        // The order matters: once offset is known to be within the file, m_size - offset cannot
        // overflow, as offset + length could. In a file of 100 bytes, offset 90 allows a length of
        // 10 but not 11, and offset 100 allows 0.
        if (offset < 0 || length < 0 || offset > m_size || length > m_size - offset)
            throw DamagedData("文件不完整或已损坏");
    }

    Bytes Read(std::int64_t offset, std::int64_t length) const {
        // Before any memory is asked for, so that a damaged length does not become a huge
        // allocation.
        Require(offset, length);
        Bytes bytes;
        bytes.reserve(length);
        // Between reserve and resize, because resize is the first to touch the memory, and by then
        // its pages are chosen.
        UseHugePages(bytes.data(), length);
        bytes.resize(length);
        ReadInto(bytes.data(), offset, length);
        return bytes;
    }

    void ReadInto(char* bytes, std::int64_t offset, std::int64_t length) const {
        for (std::int64_t done = 0; done < length;) {
            // pread takes its own offset and leaves the descriptor's position alone, which lets
            // several threads read one File at once. It may return less than was asked, hence the
            // loop.
            const ssize_t got = pread(m_file, bytes + done, length - done, offset + done);
            if (got == 0 || (got < 0 && errno != EINTR)) throw DamagedData("文件无法读取，或在打开后被截短");
            if (got > 0) done += got;
        }
    }

private:
    int m_file;
    // As it was on opening; HasChangedAt compares the path's present state with it.
    struct stat m_opened {};
    std::int64_t m_size = 0;
};

// The file that is being saved. Everything passes through one block: thousands of small writes, and fresh memory for
// each large body, would take several times as long as a plain copy.
class Pack::Output {
public:
    explicit Output(const std::string& path) : m_file(path) {}

    // Counts the bytes still waiting in the block too, so it is the offset at which the next byte
    // will lie in the file.
    std::int64_t Position() const { return m_position; }

    void Write(std::string_view bytes) {
        Fill(bytes.size(),
             [&](char* place, std::int64_t done, std::int64_t length) { bytes.copy(place, length, done); });
    }
    void Write(const Entry& entry) {
        // A bare text becomes a container here, whose length differs from entry.length. Save
        // therefore takes lengths from Position.
        if (entry.isBareText) return Write(entry.Read());
        if (entry.staged) return Write(*entry.staged);
        Fill(entry.length, [&](char* place, std::int64_t done, std::int64_t length) {
            entry.file->ReadInto(place, entry.offset + done, length);
        });
    }
    void Commit() {
        // Fill has written the full blocks, so the rest is left. After 600,000 bytes, two blocks
        // of 262,144 are out and 75,712 bytes remain.
        m_file.Write({m_block.data(), size_t(m_position % BlockBytes)});
        m_file.Commit();
    }

private:
    static constexpr std::int64_t BlockBytes = 256 << 10;

    template<class Source> void Fill(std::int64_t total, Source fetch) {
        for (std::int64_t done = 0; done < total;) {
            // A piece ends where the block does. At position 262,140, ten bytes go in as 4, which
            // fill the block and send it out, and then 6 at its beginning.
            const std::int64_t used = m_position % BlockBytes, length = std::min(total - done, BlockBytes - used);
            fetch(m_block.data() + used, done, length);
            done += length;
            m_position += length;
            if (used + length == BlockBytes) m_file.Write(m_block);
        }
    }

    Files::Replacement m_file;
    Bytes m_block = Bytes(BlockBytes, '\0');
    std::int64_t m_position = 0;
};

Bytes Pack::Entry::Read(std::int64_t most) const {
    // The container is made anew at each call and cut afterwards, so even a short read costs the
    // encryption of the whole text.
    if (isBareText) return Encryption::Encrypt(*staged).substr(0, most);
    return staged ? staged->substr(0, most) : file->Read(offset, std::min(length, most));
}

Pack Pack::Open(const std::string& path) {
    Pack pack;
    pack.m_path = path;
    Within(path, [&] { pack.ReadIndex(pack.m_file = std::make_shared<const File>(path)); });
    return pack;
}

bool Pack::IsReplaced() const {
    return m_file && m_file->HasChangedAt(m_path);
}

std::string Pack::BuiltInPath() {
    return Files::Join(Files::ProgramFolder(), FileName);
}

void Pack::OpenBuiltIn() {
    SetBuiltIn(std::make_shared<const Pack>(Open(BuiltInPath())));
}

std::shared_ptr<const Pack> Pack::BuiltIn() {
    return std::dynamic_pointer_cast<const Pack>(Resources::BuiltIn());
}

bool Pack::IsGamesOwn(std::string_view name) {
    const auto pack = std::dynamic_pointer_cast<const Pack>(Resources::For(name));
    const auto builtIn = BuiltIn();
    // Without two packs to compare, the answer is yes. When either pack lacks the name, SeemsSame
    // says no, and so does this.
    return !pack || !builtIn || pack->SeemsSame(name, *builtIn);
}

std::string Pack::Key(std::string_view name) {
    std::string key = ToUpper(Trim(name));
    std::ranges::replace(key, '\\', '/');
    // Comes after the backslashes are replaced, so that mixed pairs shrink too:
    // "Config\/dm02//Magic" becomes "CONFIG/DM02/MAGIC".
    key.erase(std::unique(key.begin(), key.end(), [](char a, char b) { return a == '/' && b == '/'; }), key.end());
    return key;
}

std::string Pack::FolderOf(const std::string& key) {
    const size_t slash = key.rfind('/');
    return slash == key.npos ? "" : key.substr(0, slash);
}

void Pack::ReadIndex(const std::shared_ptr<const File>& file) {
    const Bytes startBytes = file->Read(0, StartBytes);
    ByteReader start(startBytes);
    Version = start.ReadInt32();
    // Both numbers come from the file. A tail length that is negative or larger than the file
    // gives a range that Require refuses in the reads below.
    const std::int64_t tailBytes = start.ReadInt32(), tailOffset = file->Size() - tailBytes;
    m_digest = file->Read(tailOffset - DigestBytes, DigestBytes);
    const Bytes tail = file->Read(tailOffset, tailBytes);
    const Bytes tableBytes = OffsetTable(tail);

    ByteReader table(tableBytes);
    std::vector<Entry> blocks(table.ReadCount(FolderRecordBytes));
    for (Entry& block : blocks) {
        table.ReadBytes(FolderRecordBytes / 2); // where the bodies lie: each entry says that itself
        // Braces evaluate from left to right, so the first number is the offset and the second the
        // length.
        block = {file, table.ReadInt64(), table.ReadInt64()};
    }
    // Unpacked keeps the order of the table, and the blocks are entered on this thread alone,
    // since m_entries has no lock.
    for (const Bytes& head : Unpacked(blocks)) ReadHeadBlock(file, head);
}

// Side by side, for that is most of what opening a pack takes. Without Workers, which would bring SDL into the packer.
std::vector<Bytes> Pack::Unpacked(const std::vector<Entry>& blocks) {
    constexpr size_t MostThreads = 4, BlocksWorthAThread = 16;
    std::vector<Bytes> contents(blocks.size());
    std::atomic<std::int64_t> room = LargestIndexBytes;
    std::atomic<size_t> next = 0;
    const auto unpack = [&] {
        // Each index goes to one thread, so no two write the same element of contents.
        for (size_t i; (i = next++) < blocks.size();) {
            const std::int64_t left = room;
            if (left > 0) contents[i] = Encryption::DecryptStart(blocks[i].Read(), left);
            // The packed length is charged as well, since a block that unpacks to nothing still
            // has to be read. Once the room is used up it stays so, and each thread that takes
            // another block throws.
            room -= blocks[i].length + contents[i].size();
            if (room <= 0) throw DamagedData("目录大得不可信");
        }
    };
    // Declared after what the threads use: if this thread throws, the futures' destructors wait
    // for the others while contents, room and next still exist.
    std::vector<std::future<void>> others;
    // For 60 blocks, 60 / 16 gives 3 threads, two of them besides this one. Fewer than 32 blocks
    // start none, and 64 or more start three.
    while (others.size() + 1 < std::min(MostThreads, blocks.size() / BlocksWorthAThread))
        others.push_back(std::async(std::launch::async, unpack));
    unpack();
    // Rethrows here what a thread has thrown.
    for (std::future<void>& other : others) other.get();
    return contents;
}

// Keys are entered as they stand in the file, while lookups go through Key, so a pack must store
// them in that form. A key may occur once in the whole pack, not just once in a folder.
void Pack::ReadHeadBlock(const std::shared_ptr<const File>& file, std::string_view block) {
    ByteReader head(block);
    head.ReadString(); // the folder's name, which every key repeats
    for (int left = head.ReadCount(); left > 0; --left) {
        const std::string key = head.ReadString();
        const std::int64_t offset = head.ReadInt64(), length = head.ReadInt64();
        // Checked for each entry on opening, so that a body outside the file is reported then and
        // not at its first use.
        file->Require(offset, length);
        if (!m_entries.Add(key, {file, offset, length})) throw DamagedData("DicPackInfo repeat key: " + key);
    }
}

// Gives the body as it is stored: a text comes in its container, even one that is staged bare.
std::optional<Bytes> Pack::ReadBytes(std::string_view name) const {
    const Entry* entry = m_entries.Find(Key(name));
    if (!entry) return std::nullopt;
    return Within(name, [&] { return entry->Read(); });
}

std::optional<std::string> Pack::ReadText(std::string_view name) const {
    const Entry* entry = m_entries.Find(Key(name));
    // An empty body in a file is no text, but an empty text set by PutText is one.
    if (!entry || (entry->length == 0 && !entry->isBareText)) return std::nullopt;
    return Within(name, [&] {
        std::string text =
            entry->isBareText ? *entry->staged : Encryption::DecryptStart(entry->Read(), LongestTextBytes + 1);
        if (text.size() > LongestTextBytes)
            throw DamagedData("文本超过 8 MB，游戏无法读取。其中最长的一段以「" + StartOfLongestCell(text) + "」开头");
        return text;
    });
}

std::optional<PictureEntry> Pack::FindPicture(std::string_view name) const {
    const std::string key = Key(name);
    const Entry* entry = m_entries.Find(key);
    if (!entry || entry->length == 0) return std::nullopt;
    return Within(name, [&]() -> std::optional<PictureEntry> {
        // The one byte after the head tells Decode whether there are pixels.
        const Bytes start = entry->Read(ModPicture::HeadBytes + 1);
        if (AssetArchive::IsAssetBundle(start)) return AssetArchive::FromBytes(entry->Read()).PictureFor(key);
        // The copied entry holds the file or the staged bytes, so the pixels can still be read
        // after the pack has changed or gone.
        return ModPicture::Decode(start, [kept = *entry] { return kept.Read(); });
    });
}

bool Pack::SeemsSame(std::string_view name, const Pack& other) const {
    constexpr int ComparedBytes = 4096;
    const Entry *own = m_entries.Find(Key(name)), *others = other.m_entries.Find(Key(name));
    return own && others && own->length == others->length && own->Read(ComparedBytes) == others->Read(ComparedBytes);
}

void Pack::Put(std::string_view name, Bytes body) {
    if (body.empty()) return;
    const std::int64_t length = body.size();
    // Sets a new entry instead of altering the old bytes, which copies of this pack may share.
    m_entries.Set(Key(name), {.length = length, .staged = std::make_shared<const Bytes>(std::move(body))});
    m_isChanged = true;
}

void Pack::PutText(std::string_view name, std::string text) {
    // The length of the bare text, not of its container. It serves for progress in Save; unlike
    // Put, an empty text is kept.
    const std::int64_t length = text.size();
    m_entries.Set(Key(name),
                  {.length = length, .staged = std::make_shared<const Bytes>(std::move(text)), .isBareText = true});
    m_isChanged = true;
}

void Pack::MoveTo(Pack& other, std::string_view folder) {
    // Keys returns its own list, so entries can be removed on the way. Entries of subfolders stay:
    // moving "CONFIG" leaves "CONFIG/DM02/MAGIC" where it is.
    for (const std::string& key : Keys()) {
        if (FolderOf(key) != Key(folder)) continue;
        other.m_entries.Set(key, *m_entries.Find(key));
        m_entries.Remove(key);
    }
}

// Writes from front to back without returning to an earlier place. The pack itself stays as it
// was: its entries still refer to the file it was opened from, and IsChanged does not go back to
// false.
void Pack::Save(const std::string& path, std::string_view password, const std::function<void(float)>& progress) const {
    OrderedMap<std::string, std::vector<std::string>> folders;
    double total = 0, written = 0;
    for (const auto& [key, entry] : m_entries) {
        folders[FolderOf(key)].push_back(key);
        total += entry.length;
    }

    Output file(path);
    // Adds to a list the offset and length of what was written from there on.
    const auto note = [&](std::int64_t offset, ByteWriter& list) {
        list.WriteInt64(offset);
        list.WriteInt64(file.Position() - offset);
    };

    ByteWriter start, table;
    start.WriteInt32(Version);
    start.WriteCount(TailBytes(folders.size()));
    file.Write(start.Written());

    table.WriteCount(folders.size());
    for (const auto& [folder, keys] : folders) {
        const std::int64_t bodiesOffset = file.Position();
        ByteWriter head;
        head.WriteString(folder);
        head.WriteCount(keys.size());
        for (const std::string& key : keys) {
            const Entry& entry = *m_entries.Find(key);
            const std::int64_t offset = file.Position();
            file.Write(entry);
            head.WriteString(key);
            // Must follow the write directly, for the length is how far Position has moved since
            // offset.
            note(offset, head);
            written += entry.length;
            // Bare texts count with their unpacked length in both sums, so the share still ends at
            // 1.
            if (progress && total > 0) progress(written / total);
        }
        // The bodies come first in a folder's record and the head block second; ReadIndex skips
        // the first half.
        note(bodiesOffset, table);
        const std::int64_t headOffset = file.Position();
        file.Write(Encryption::Encrypt(head.Written()));
        note(headOffset, table);
    }

    const Bytes tail = Tail(password, table.Written());
    file.Write(Utility::GetMD5Hash(tail) + tail);
    file.Commit();
}
