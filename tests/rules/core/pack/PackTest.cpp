/*
 * Checks packs as files first: reading, saving, forged indexes, use by several threads and a kill
 * in the middle of a save. Then it checks the pack of the open mod, where changes are staged in
 * memory, can be read at once through ResourcesManager, and reach the disk only by a save job. The
 * fixture puts the golden pack underneath as the built-in one and opens a stored pack above it.
 * OnDisk opens the file anew, so comparing it with Text tells what is saved from what is merely
 * staged.
 */
#include "core/TimerManager.h"
#include "core/pack/AES.h"
#include "core/pack/AssetArchive.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/Encryption.h"
#include "core/pack/ModPicture.h"
#include "core/pack/ResourcesManager.h"
#include "engine/draw/Picture.h"
#include "tests/rules/Support.h"
#include "tests/rules/core/pack/Samples.h"

#include <fstream>
#include <sys/wait.h>
#include <thread>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Made by another program than ours. Should it ever fail to open, so do the packs of all players.
std::string GoldenPath() {
    return SourcePath("tests/rules/core/pack/Golden.pak");
}

std::optional<std::string> Text(const std::string& name) {
    return ResourcesManager::Instance().LoadText(name);
}

// AddOrChangeFile takes the bytes as they are, while text is decrypted when it is read, so it has
// to be encrypted here.
void Stage(const std::string& name, const std::string& text) {
    Dm02ToModHandler::AddOrChangeFile(name, Encryption::Encrypt(text));
}

TEST(Pack, ReadsTheGoldenOne) {
    const Pack pack = Pack::Open(GoldenPath());
    EXPECT_EQ(pack.Version, 7);
    EXPECT_THAT(pack.Keys(), ElementsAre("CONFIG/DM02/MAGIC", "SHAPE/FLAG", "SOUND/DRUM"));
    // Names are matched without regard to case, spaces at the ends, the kind of slash or doubled
    // slashes. An extension is not dropped, so ".xml" finds nothing.
    for (const char* name : {"Config\\dm02\\Magic", " config//DM02/magic "})
        EXPECT_EQ(pack.ReadText(name), "<Magic NAME=\"火攻\"/>");
    EXPECT_FALSE(pack.Has("Config/dm02/Magic.xml"));
    EXPECT_EQ(pack.ReadBytes("Sound/Drum"), "boom");

    const PictureEntry flag = pack.FindPicture("Shape/Flag").value();
    EXPECT_EQ(flag.size, (Vec2{20, 10}));
    EXPECT_EQ(flag.anchor, (Vec2{3, -5}));
    EXPECT_THAT(Bitmap::Decode(flag.readFile()).rgba, ElementsAre(255, 0, 0, 255, 0, 0, 255, 255));
    EXPECT_THAT([&] { pack.ReadText("Shape/Flag"); }, testing::ThrowsMessage<DamagedData>(HasSubstr("Shape/Flag")));
}

TEST(Pack, WithoutFoldersIsItsTailAlone) {
    Pack().Save(Scratch("a.pak"));
    EXPECT_EQ(Files::Read(Scratch("a.pak"))->size(), 108u);
    EXPECT_TRUE(Pack::Open(Scratch("a.pak")).Keys().empty());
}

TEST(Pack, TheBuiltInOneHoldsTheSourcesAndSurvivesBeingSavedAgain) {
    const Pack builtIn = Pack::Open(Pack::BuiltInPath());
    for (const std::string& table : Files::ListFiles(SourcePath("content/Config/dm02"))) {
        const std::string name = "Config/dm02/" + table;
        // The pack's names have no extension, so it is cut off before asking, while the source is
        // read with it.
        EXPECT_TRUE(builtIn.ReadText(name.substr(0, name.rfind('.'))) == Files::Read(SourcePath("content/" + name)))
            << name;
    }
    // Open is not told the password. The pack carries it in its tail, as the forged one further
    // down shows.
    builtIn.Save(Scratch("again.pak"), "a pass word");
    const Pack again = Pack::Open(Scratch("again.pak"));
    ASSERT_EQ(again.Keys(), builtIn.Keys());
    for (const std::string& key : builtIn.Keys()) ASSERT_TRUE(again.ReadBytes(key) == builtIn.ReadBytes(key)) << key;
}

TEST(Pack, ItsDigestFollowsItsContents) {
    const auto digest = [](const char* text) { return Pack::Open(WritePack(Scratch("a.pak"), text)).Digest(); };
    // The pack is written twice with the same text, so nothing that differs between two saves may
    // enter the digest.
    EXPECT_EQ(digest("STR=90"), digest("STR=90"));
    EXPECT_NE(digest("STR=90"), digest("STR=91"));
}

TEST(Pack, IsRefusedWhereverItIsCut) {
    const Bytes whole = *Files::Read(GoldenPath());
    // Steps of 13 bytes reach cuts in all parts of the file without trying every length. The whole
    // length is left out, since it would open.
    for (size_t length = 0; length < whole.size(); length += 13) {
        Files::Replace(Scratch("cut.pak"), whole.substr(0, length));
        EXPECT_THROW(Pack::Open(Scratch("cut.pak")), DamagedData) << length;
    }
}

TEST(Pack, IsRefusedWhenItsIndexLies) {
    // A pack of 100 bytes of bodies whose folders all have this head block.
    const auto open = [](std::int64_t offset, std::int64_t length, int folders = 1, size_t padding = 0) {
        ByteWriter head, table, tail, file;
        head.WriteString("A");
        // With padding the head announces no entries, so only its size can be the reason for a
        // refusal.
        head.WriteInt32(padding ? 0 : 1);
        head.WriteString("A/B");
        head.WriteInt64(offset);
        head.WriteInt64(length);
        const Bytes block = Encryption::Encrypt(head.Take() + Bytes(padding, '\0'));
        table.WriteInt32(folders);
        for (int i = 0; i < folders; ++i)
            for (size_t number : {8ul, 100ul, 108ul, block.size()}) table.WriteInt64(number);
        tail.WriteString(AES::AESEncrypt("phrase", AES::PackPassword));
        tail.WriteBytes(AES::AESEncrypt(table.Written(), "phrase"));
        file.WriteInt32(1);
        file.WriteCount(tail.Written().size());
        Files::Replace(Scratch("a.pak"), file.Take() + Bytes(100, 'x') + block + Bytes(32, '0') + tail.Take());
        return Pack::Open(Scratch("a.pak"));
    };
    EXPECT_EQ(open(8, 3).ReadBytes("A/B"), "xxx");
    EXPECT_THROW(open(8, 1 << 20), DamagedData);
    EXPECT_THROW(open(-1, 3), DamagedData);
    // Adding the offset 8 to this length would overflow 64 bits, so a check that merely compares
    // the sum with the size would go wrong.
    EXPECT_THROW(open(8, INT64_MAX), DamagedData);
    EXPECT_THROW(open(8, 3, 2), DamagedData);             // the same key twice
    // All 1,000 folders point to the same block of a megabyte. The file holds it once, but reading
    // it for each folder would fill the memory.
    EXPECT_THROW(open(8, 3, 1000, 1 << 20), DamagedData); // a gigabyte of index
}

TEST(Pack, AnswersManyThreadsAfterItsFileWasReplaced) {
    const Pack pack = Pack::Open(WritePack(Scratch("a.pak"), "old"));
    // The open pack has to go on reading the file it opened, not whatever lies at the path now.
    WritePack(Scratch("a.pak"), "a newer and longer text");
    // Declared after the pack, so the threads are joined before the pack is destroyed.
    std::vector<std::jthread> readers;
    for (int i = 0; i < 4; ++i)
        readers.emplace_back([&] {
            for (int round = 0; round < 200; ++round) ASSERT_EQ(pack.ReadText("Config/Text"), "old");
        });
}

TEST(Pack, PicturesComeFromArchivesTooAndEmptyOnesAreClear) {
    const Bytes png = Bitmap(1, 1).EncodePng();
    Pack pack;
    // The archive holds two pictures. The one named like the last part of the key is taken,
    // whatever its case, and not simply the first.
    pack.Put("Shape/Second", AssetArchive{{{"First", ModPicture::Encode(png, {1, 1}, {})},
                                           {"second", ModPicture::Encode(png, {2, 2}, {})}}}
                                 .ToBytes());
    // One side is 0, which makes the picture empty. It is answered as 8 by 8 clear pixels,
    // although the PNG inside has a pixel of its own.
    pack.Put("Shape/Empty", ModPicture::Encode(png, {0, 5}, {}));
    EXPECT_EQ(pack.FindPicture("Shape/Second")->size, (Vec2{2, 2}));
    EXPECT_EQ(pack.FindPicture("Shape/Empty")->size, (Vec2{8, 8}));
    EXPECT_EQ(Bitmap::Decode(pack.FindPicture("Shape/Empty")->readFile()).At(0, 0).a, 0);
}

// Runs in the forked child, which must never return into its copy of the test program. An
// exception ends the child through noexcept instead of climbing up to there.
[[noreturn]] void SaveForEver(const Pack (&packs)[2], const std::string& path) noexcept {
    for (int i = 0;; ++i) packs[i % 2].Save(path);
}

TEST(Pack, AKillWhileSavingLeavesTheOldOrTheNewOneWhole) {
    const std::string path = Scratch("a.pak");
    Pack packs[2];
    for (int i = 0; i < 2; ++i)
        for (const char* name : {"A/Body", "B/Body", "C/Body"}) packs[i].Put(name, Bytes(300'000, 'a' + i));
    packs[0].Save(path);
    for (int round = 0; round < 30; ++round) {
        const pid_t saver = fork();
        ASSERT_GE(saver, 0);
        if (saver == 0) SaveForEver(packs, path);
        // The wait of up to 20 ms differs each round, so the kill strikes at different stages of a
        // save. SIGKILL leaves the child no chance to tidy up.
        usleep(Random::Looks().Range(0, 20'000));
        kill(saver, SIGKILL);
        // Only after this is the child surely gone and the file at rest.
        waitpid(saver, nullptr, 0);
        const Pack found = Pack::Open(path);
        ASSERT_TRUE(found.ReadBytes("A/Body") == found.ReadBytes("C/Body"));
    }
}

class OpenModPack : public testing::Test {
protected:
    // A test may call this again to get back to the stored pack, with nothing staged.
    void SetUp() override {
        Resources::SetBuiltIn(std::make_shared<Pack>(Pack::Open(GoldenPath())));
        Folders::SetModName("m");
        WritePack(Dm02ToModHandler::FullPakPath(), "stored", 3);
        ASSERT_TRUE(Dm02ToModHandler::ReadPak(Folders::Mod()));
    }
    static Job Save() { return Dm02ToModHandler::SaveToPak_Enum(Folders::Mod()); }
    static Pack OnDisk() { return Pack::Open(Dm02ToModHandler::FullPakPath()); }
};

TEST_F(OpenModPack, LiesOverTheBuiltInOneWithItsChanges) {
    EXPECT_EQ(Text("Config/Text"), "stored");
    EXPECT_THAT(*Text("Config/dm02/Magic"), HasSubstr("火攻"));
    EXPECT_EQ(Text("Config/Nothing"), std::nullopt);
    // A staged change hides the built-in text at once, without a save. Closing drops it, and the
    // built-in text is seen again.
    Stage("Config\\dm02\\Magic", "staged");
    EXPECT_EQ(Text("Config/dm02/Magic"), "staged");
    Dm02ToModHandler::Close();
    EXPECT_THAT(*Text("Config/dm02/Magic"), HasSubstr("火攻"));
}

TEST_F(OpenModPack, StaysOpenWhenAnotherIsMissingOrDamaged) {
    // A missing pack is answered with false and a damaged one with an exception. In both cases the
    // pack opened before stays in use.
    EXPECT_FALSE(Dm02ToModHandler::ReadPak(Folders::Mod("other")));
    // A single byte is no pack, but GetVersion needs only the start of the file and still reads 9
    // from it.
    Files::Replace(Folders::Mod("other") + Pack::FileName, "\x09");
    EXPECT_THROW(Dm02ToModHandler::ReadPak(Folders::Mod("other")), DamagedData);
    EXPECT_EQ(Dm02ToModHandler::GetVersion(Folders::Mod("other")), 9);
    EXPECT_EQ(Text("Config/Text"), "stored");
}

TEST_F(OpenModPack, SavesTinyAndEmptiedFolders) {
    Dm02ToModHandler::AddOrChangeFile("Money/Money", "1");
    // This was the only entry of its folder, so the folder has to vanish from the saved pack as
    // well.
    Dm02ToModHandler::DeleteAssets("config/text");
    Dm02ToModHandler::SetVersion("4");
    RunAtOnce(Save());
    EXPECT_THAT(OnDisk().Keys(), ElementsAre("MONEY/MONEY"));
    EXPECT_EQ(OnDisk().Version, 4);
    // Nothing but the pack may be left, so whatever a save writes beside it has to be gone by its
    // end.
    EXPECT_THAT(Files::ListFiles(Folders::Mod()), ElementsAre("Dunmere.pak"));
}

TEST_F(OpenModPack, LosesNothingOnAFullDisk) {
    Dm02ToModHandler::AddOrChangeFile("Sound/Long", Bytes(100'000, 'x'));
    {
        // The new entry alone is twice as large as the room that is left. The braces give the room
        // back before the next save.
        const FullDisk disk(50'000);
        EXPECT_THROW(RunAtOnce(Save()), std::system_error);
    }
    EXPECT_THAT(OnDisk().Keys(), ElementsAre("CONFIG/TEXT"));
    EXPECT_THAT(Files::ListFiles(Folders::Mod()), ElementsAre("Dunmere.pak"));
    // The failed save has kept the change staged, so it can simply be repeated.
    RunAtOnce(Save());
    EXPECT_EQ(OnDisk().ReadBytes("Sound/Long")->size(), 100'000u);
    EXPECT_EQ(OnDisk().ReadText("Config/Text"), "stored");
}

TEST_F(OpenModPack, KeepsChangesMadeDuringASaveAndRefusesASecondSave) {
    Stage("Config/Before", "1");
    // The job has begun but still needs frames to finish. What is staged from here on belongs to
    // the next save, and a second save is refused until this one is over.
    StartJob(TimerManager::Instance(), Save());
    Stage("Config/During", "2");
    EXPECT_THROW(RunAtOnce(Save()), std::runtime_error);
    RunFrames(2);
    EXPECT_THAT(OnDisk().Keys(), ElementsAre("CONFIG/TEXT", "CONFIG/BEFORE"));
    RunAtOnce(Save());
    EXPECT_EQ(OnDisk().ReadText("Config/During"), "2");
    EXPECT_EQ(OnDisk().ReadText("Config/Text"), "stored");
}

TEST_F(OpenModPack, KeepsWhatWasDeletedOutOfTheFileThatIsShared) {
    Stage("Deleted/Item", "his note");
    RunAtOnce(Save());
    EXPECT_THAT(OnDisk().Keys(), ElementsAre("CONFIG/TEXT"));
    ASSERT_TRUE(Dm02ToModHandler::ReadPak(Folders::Mod()));
    // What lies in the folder "Deleted" is left out of the pack file but is there again once the
    // mod is reopened. Getting it back does not count as a change.
    EXPECT_EQ(Dm02ToModHandler::OpenPack()->ReadText("Deleted/Item"), "his note");
    EXPECT_FALSE(Dm02ToModHandler::OpenPack()->IsChanged());
}

TEST_F(OpenModPack, DoesNotReplaceWhatAnotherProgramHasSaved) {
    const std::string path = Dm02ToModHandler::FullPakPath(), others = WritePack(Scratch("others.pak"), "another's");
    const auto rename = [&] { WritePack(path, "another's"); };
    const auto renameBesideABackup = [&] {
        // The hard link keeps the former file in existence under a second name while another takes
        // its place at the path.
        std::filesystem::create_hard_link(path, Scratch("backup.pak"));
        rename();
    };
    // Writes into the existing file, so the path still leads to the same file and only its
    // contents tell of the change.
    const auto copyOver = [&] { std::ofstream(path, std::ios::binary) << Files::Read(others).value(); };
    for (const std::function<void()>& change : {std::function<void()>(rename), {renameBesideABackup}, {copyOver}}) {
        // Each way starts from the stored pack, opened afresh, because the round before has left
        // the other program's file behind.
        SetUp();
        Stage("Config/Text", "mine");
        change();
        EXPECT_THROW(RunAtOnce(Save()), std::runtime_error);
        EXPECT_EQ(OnDisk().ReadText("Config/Text"), "another's");
    }
}

TEST_F(OpenModPack, LoosePicturesAreTheModsFirstAndNeverFromOutside) {
    auto& resources = ResourcesManager::Instance();
    // The three files differ in width, so the size tells which was taken: 3 by 1 means the mod's
    // SHP, ahead of its PNG and of the picture in the data folder.
    Files::Replace(Folders::Data() + "Shape/A.png", Bitmap(1, 1).EncodePng());
    Files::Replace(Folders::Mod() + "Shape/A.png", Bitmap(2, 1).EncodePng());
    Files::Replace(Folders::Mod() + "Shape/A.SHP", ShpFile(3, 0, 0, {{}}));
    Files::Replace(Folders::Mod() + "Shape/Bad.SHP", "no picture");
    Files::Replace(Scratch("Outside.png"), Bitmap(1, 1).EncodePng());

    EXPECT_EQ(resources.LoadFromBundle("Shape/A")->Size(), (Vec2{3, 1}));
    // The picture exists, but neither a path that climbs out nor a full one may reach it. Both are
    // answered with nothing and are not logged. Only the damaged file is.
    EXPECT_FALSE(resources.LoadFromBundle("../Outside"));
    EXPECT_FALSE(resources.GetPicture(Scratch("Outside")));
    EXPECT_FALSE(resources.LoadFromBundle("Shape/Bad"));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Shape/Bad")));
}

} // namespace
