/*
 * Unpacks archives made on the spot into a scratch mod folder and compares what lies there
 * afterwards. The tests cover joining split packs, keeping the player's saves, backups and
 * settings, and refusing a damaged archive as a whole. Entries that touch the player's own are
 * passed over quietly, while a bad archive throws DamagedData and leaves the folder as it was.
 */
#include "tests/rules/Support.h"
#include "tests/rules/core/pack/Samples.h"
#include "tests/rules/ui/mods/Server.h"
#include "ui/platform/UnZipAssets.h"

using testing::ElementsAre;

namespace {

// The target folder is not emptied between calls, so a second call in a test unpacks over the
// result of the first.
void UnZip(const Bytes& archive) {
    Files::Replace(Scratch("a.zip"), archive);
    UnZipAssets::UnZip(Scratch("a.zip"), Scratch("out/mod"));
}

// Changes the unpacked size that the archive's directory gives for its last entry.
Bytes ClaimingSize(Bytes archive, std::uint32_t size) {
    // In the zip format these four bytes open a directory record, and the unpacked size lies 24
    // bytes into it; searching from the back finds the last record.
    std::memcpy(&archive[archive.rfind("PK\1\2") + 24], &size, sizeof size);
    return archive;
}

TEST(UnZip, JoinsThePiecesAtTheTopInTheirOrder) {
    const Bytes pack = *Files::Read(WritePack(Scratch("new.pak"), "new"));
    WritePack(Scratch("out/mod/Dunmere.pak"), "old");
    // The pieces stand in reverse, and sorting by text would put split10 before split8; the pack
    // comes out right only if the numbers are compared. The piece inside Music is not at the top,
    // so it stays a plain file.
    UnZip(Zip({{"a.split10", pack.substr(200)},
               {"a.split9", pack.substr(100, 100)},
               {"a.split8", pack.substr(0, 100)},
               {"Music/", ""},
               {"Music\\曲.split1", "la"}}));
    EXPECT_THAT(Files::ListTree(Scratch("out/mod")), ElementsAre("Dunmere.pak", "Music/曲.split1"));
    EXPECT_EQ(Files::Read(Scratch("out/mod/Dunmere.pak")), pack);

    // An archive without pieces must leave the existing pack alone.
    UnZip(Zip({{"poem.txt", ""}}));
    EXPECT_EQ(Files::Read(Scratch("out/mod/Dunmere.pak")), pack);
}

TEST(UnZip, ReplacesNothingOfThePlayersOwn) {
    const char* own[] = {"Save/SAVE1.bin", "Backup/V1", "userInfo.bin"};
    for (const std::string name : own) Files::Replace(Scratch("out/mod/" + name), "his");
    // The first name reaches the player's save by a dot and a backslash, so paths must be brought
    // to one form before they are compared. SAVE2 does not exist yet and may come in.
    UnZip(Zip({{"./Save\\SAVE1.bin", "x"}, {"Backup/V1", "x"}, {"userInfo.bin", "x"}, {"Save/SAVE2.bin", "a gift"}}));
    for (const std::string name : own) EXPECT_EQ(Files::Read(Scratch("out/mod/" + name)), "his") << name;
    EXPECT_EQ(Files::Read(Scratch("out/mod/Save/SAVE2.bin")), "a gift");
}

TEST(UnZip, PutsNothingInTheWayOfThePlayersOwn) {
    // The second would replace the backup V1 when the copies are next listed, the third join it when it is restored.
    UnZip(Zip({{"poem.txt", ""},
               {"Backup/.Files/.copied/V1/Dunmere.pak", "x"},
               {"Backup/.Files/V1/Scripts/x.lua", "x"},
               {"Backup/.Deleted.pak", "x"},
               {"Save/SAVE1001.bin/x", "x"},
               {"userInfo.bin/x", "x"}}));
    // Plain files with these names would stand where the player's folders have to go.
    UnZip(Zip({{"Save", "x"}, {"Backup", "x"}}));
    EXPECT_THAT(Files::ListTree(Scratch("out/mod")), ElementsAre("poem.txt"));
}

TEST(UnZip, ABadArchiveChangesNothing) {
    Files::Replace(Scratch("out/mod/poem.txt"), "old");
    // The good entry comes first, so unpacking straight into the folder would already have
    // replaced the old poem when the bad entry is reached.
    const auto with = [](std::string name, Bytes bytes) { return Zip({{"poem.txt", "new"}, {name, bytes}}); };
    const Bytes sound = with("b", Bytes(100'000, 'b'));
    Bytes altered = with("b", "stored as it is");
    // The directory follows straight after the last entry's data, so this flips one bit in that
    // data and its checksum no longer fits.
    altered[altered.find("PK\1\2") - 3] ^= 1;
    const std::pair<const char*, Bytes> cases[] = {
        {"upwards", with("../escaped", "x")},
        {"upwards by backslashes", with("a\\..\\..\\escaped", "x")},
        {"from the root", with(Scratch("out/escaped"), "x")},
        {"cut", sound.substr(0, sound.size() / 2)},
        {"altered", altered},
        {"longer than it says", ClaimingSize(sound, 10)},
        {"shorter than it says", ClaimingSize(sound, 200'000)},
        {"with half a pack", with("Dunmere.pak", "half")},
    };
    for (const auto& [what, archive] : cases) {
        EXPECT_THROW(UnZip(archive), DamagedData) << what;
        // Lists the parent folder, so that escaped files and leftovers beside the mod are noticed
        // too.
        EXPECT_THAT(Files::ListTree(Scratch("out")), ElementsAre("mod/poem.txt")) << what;
        EXPECT_EQ(Files::Read(Scratch("out/mod/poem.txt")), "old") << what;
    }
}

} // namespace
