/*
 * Takes MODs through starting, switching, updating and deleting, with real packs on disk. Ship
 * sets the pack that comes with the game, Start runs the opening as a new launch would and keeps
 * its notice, and Edit changes the open MOD as the editor does. The tests then compare the text in
 * the open pack, the backups, the chosen name and the notice. A single text entry stands for the
 * content of a pack, which makes it plain which pack is open.
 */
#include "ui/mods/Mods.h"
#include "core/FileTools.h"
#include "core/pack/Backups.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/Encryption.h"
#include "engine/Preferences.h"
#include "tests/rules/Support.h"
#include "tests/rules/core/pack/Samples.h"
#include "world/GamePublic.h"

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class ModsTest : public testing::Test {
protected:
    void SetUp() override {
        GamePublic::Instance().Version.DefaultMode = "Game";
        Ship("first", 1);
        // A MOD whose text is "bad tables" cannot be played.
        ModPorts::Instance().ReloadConfigs = [this] {
            loaded = OpenText();
            return loaded == "bad tables" ? Outcome::Refused("Item.xml:3: broken") : Outcome{};
        };
    }

    // Text and version are set apart, as content can change under the same version.
    static void Ship(const std::string& text, int version) {
        Resources::SetBuiltIn(std::make_shared<Pack>(Pack::Open(WritePack(Scratch("shipped.pak"), text, version))));
        GamePublic::Instance().Version.PakVersion = version;
    }
    static std::string PackOf(const std::string& mod) { return Folders::Mod(mod) + Pack::FileName; }
    static std::string OpenText() { return Resources::For("Config/Text")->ReadText("Config/Text").value(); }
    static std::vector<std::string> Backups() { return Files::ListFiles(Folders::BackupDir("Game")); }
    // Changes the MOD that is open, so one has to be opened first.
    static void Edit(const std::string& text) {
        Dm02ToModHandler::AddOrChangeFile("Config/Text", Encryption::Encrypt(text));
        RunAtOnce(Dm02ToModHandler::SaveToPak_Enum(Folders::Mod()));
    }

    // Tells whether it unpacked.
    bool Start() {
        bool unpacked = false;
        // Emptied here, so that each start is judged by its own notice.
        notice.clear();
        RunAtOnce(Mods::OpenAtStart([&] { unpacked = true; }, notice));
        return unpacked;
    }

    std::string notice, loaded;
};

TEST_F(ModsTest, UnpacksOnTheFirstRunAndWhenTheContentIsAnother) {
    EXPECT_TRUE(Start());
    EXPECT_EQ(Folders::ModName(), "Game");
    EXPECT_EQ(Dm02ToModHandler::OpenPack()->Path(), PackOf("Game"));
    EXPECT_FALSE(Start());
    // Written anew with the same content, which is no reason to unpack.
    Ship("first", 1); // built again
    EXPECT_FALSE(Start());

    // Other content under the same version is enough. The old pack was not edited, so no backup is
    // made.
    Ship("fixed", 1);
    EXPECT_TRUE(Start());
    EXPECT_EQ(OpenText(), "fixed");
    EXPECT_THAT(Backups(), IsEmpty());
    EXPECT_EQ(notice, "");
}

TEST_F(ModsTest, ThePlayersEditsStayUntilAnUpdateAndAreThenKept) {
    Start();
    Edit("mine");
    // The pack differs from the shipped one now, but what is shipped has not changed since it was
    // unpacked.
    EXPECT_FALSE(Start());
    EXPECT_EQ(OpenText(), "mine");

    Ship("fixed", 1);
    EXPECT_TRUE(Start());
    EXPECT_EQ(OpenText(), "fixed");
    EXPECT_THAT(notice, HasSubstr("MOD/Game/Backup/自动更新备份 V1"));

    // The backup is named after the version that is left, again 1, so it gets a number and the
    // first one stays.
    Edit("mine again");
    Ship("second", 2);
    Start();
    ASSERT_THAT(Backups(), ElementsAre("自动更新备份 V1", "自动更新备份 V1 (2)"));
    EXPECT_EQ(Pack::Open(Folders::BackupDir("Game") + Backups()[0]).ReadText("Config/Text"), "mine");
    EXPECT_EQ(Pack::Open(Folders::BackupDir("Game") + Backups()[1]).ReadText("Config/Text"), "mine again");

    Utility::CopyFile(Folders::BackupDir("Game") + Backups()[0], PackOf("Game")); // restored
    // A restored backup is older than the shipped pack, yet it is not taken for outdated and
    // unpacked over.
    EXPECT_FALSE(Start());
    EXPECT_EQ(OpenText(), "mine");
}

TEST_F(ModsTest, AnUneditedPackIsKeptOnlyForAPlayerWhoKeepsBackups) {
    Start();
    Ship("second", 2);
    Start();
    EXPECT_THAT(Backups(), IsEmpty());
    // One file in the backup folder is enough to count as a player who keeps backups. The next
    // update then keeps the pack, but has nothing to tell.
    Files::Replace(Folders::BackupDir("Game") + "by hand", "");
    Ship("third", 3);
    Start();
    EXPECT_THAT(Backups(), ElementsAre("by hand", "自动更新备份 V2"));
    EXPECT_EQ(notice, "");
}

TEST_F(ModsTest, ADeletedModsBackupsCanBeBroughtBack) {
    Start();
    WritePack(PackOf("Other"), "other");
    Files::Replace(Folders::BackupDir("Other") + "mine", "pack");
    for (const char* file : {"Save/SAVE01.bin", "Save/notes.txt"}) Files::Replace(Folders::Mod("Other") + file, "his");
    const auto before = Files::Read(PackOf("Other"));
    ASSERT_TRUE(Mods::Delete("Other"));
    // The pack is gone and what lies in Save stays. Without a pack the MOD is no longer installed,
    // but its backups can still be found.
    EXPECT_THAT(Files::ListTree(Folders::Mod("Other")), ElementsAre("Save/SAVE01.bin", "Save/notes.txt"));
    EXPECT_THAT(Mods::Installed(), ElementsAre("Game"));
    EXPECT_THAT(Mods::WithBackups(), ElementsAre("Game", "Other"));

    // A new backup has taken the name meanwhile. It must not be overwritten, so the one brought
    // back is marked as the old one.
    Files::Replace(Folders::BackupDir("Other") + "mine", "pack of the next"); // of the same name
    // The fixture has a function of the same name, so the class needs the leading colons.
    for (const std::string& folder : Mods::DeletedBackups("Other")) ::Backups("Other").TakeIn(folder);
    EXPECT_EQ(Files::Read(Folders::BackupDir("Other") + "mine"), "pack of the next");
    EXPECT_EQ(Files::Read(Folders::BackupDir("Other") + "mine（旧）"), "pack");
    const Names all = ::Backups("Other").List();
    // The pack itself was put by when it was deleted. Only the beginning of its name is fixed
    // here.
    const auto last = std::ranges::find_if(all, [](const std::string& name) { return name.starts_with("删除前"); });
    ASSERT_NE(last, all.end());
    EXPECT_EQ(Files::Read(Folders::BackupDir("Other") + *last), before) << "as it was deleted";
    EXPECT_THAT(Mods::DeletedBackups("Other"), IsEmpty());

    // A MOD that is open cannot be deleted.
    Mods::Close();
    ASSERT_TRUE(Mods::Delete("Game"));
    EXPECT_THAT(Mods::DeletedBackups("Game"), IsEmpty()) << "it comes back as it was";
}

TEST_F(ModsTest, TheStartFallsBackToTheDefaultMod) {
    Start();
    WritePack(PackOf("Other"), "other");
    Files::Replace(PackOf("Cut"), "half a pack");
    // What was chosen, what opens, and how the notice begins. No choice leads to the default
    // without a word, and a name that points out of its folder counts as not found.
    const struct {
        const char *chosen, *opened, *told;
    } cases[] = {{"Other", "Other", ""},
                 {"", "Game", ""},
                 {"Gone", "Game", "找不到模组 Gone"},
                 {"../Game", "Game", "找不到模组"},
                 {"Cut", "Game", "模组 Cut 无法载入"}};
    for (const auto& [chosen, opened, told] : cases) {
        Preferences::SetString("MOD", chosen);
        // The default pack is already unpacked, so falling back to it unpacks nothing.
        EXPECT_FALSE(Start());
        EXPECT_EQ(Folders::ModName(), opened) << chosen;
        EXPECT_EQ(Mods::Chosen(), opened);
        EXPECT_TRUE(*told ? notice.starts_with(told) : notice.empty()) << notice;
    }
    // Five starts, one error: a missing MOD is only told to the player, while a pack that cannot
    // be read is logged too.
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("读取资源出错! " + PackOf("Cut"))));

    Preferences::SetString("MOD", "Other");
    // The default pack is unpacked and opened although another MOD is chosen, and the notice names
    // the one to change back to.
    Utility::DeleteFile(PackOf("Game"));
    EXPECT_TRUE(Start());
    EXPECT_EQ(Mods::Chosen(), "Game");
    EXPECT_THAT(notice, HasSubstr("换回模组 Other"));
}

TEST_F(ModsTest, ADamagedDefaultPackIsPutAsideAndUnpackedAgain) {
    Start();
    const Bytes whole = *Files::Read(PackOf("Game"));
    // Cut in half, so that it cannot be opened. It is kept as a backup before a whole one takes
    // its place.
    Files::Replace(PackOf("Game"), whole.substr(0, whole.size() / 2));
    EXPECT_TRUE(Start());
    EXPECT_THAT(notice, AllOf(HasSubstr("已损坏"), HasSubstr("自动更新备份 V1")));
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(Dm02ToModHandler::OpenPack()->ReadText("Config/Text"), "first");
    EXPECT_FALSE(Start());
}

TEST_F(ModsTest, OnAFullDiskTheBuiltInResourcesServe) {
    {
        // The disk is full until the end of this block, so the last start of the test has room
        // again.
        const FullDisk disk(100);
        Start();
    }
    EXPECT_THAT(notice, HasSubstr("解压资源出错"));
    EXPECT_EQ(TakeErrors().size(), 1u);
    // Nothing half written may be left; the text then comes from the built-in pack, and the next
    // start unpacks as usual.
    EXPECT_THAT(Files::ListFiles(Folders::Mod("Game")), IsEmpty());
    EXPECT_EQ(OpenText(), "first");
    EXPECT_TRUE(Start());
}

TEST_F(ModsTest, ABrokenModIsNamedAndTheFormerOneComesBack) {
    Start();
    WritePack(PackOf("Good"), "good");
    WritePack(PackOf("Tables"), "bad tables");
    Files::Replace(PackOf("Cut"), "half a pack");
    ASSERT_TRUE(Mods::Switch("Good"));

    // Three ways to fail: tables that are refused, a pack that cannot be read, and no pack at all.
    for (const std::string name : {"Tables", "Cut", "Gone"}) {
        const Outcome switched = Mods::Switch(name);
        EXPECT_FALSE(switched);
        EXPECT_THAT(switched.text, HasSubstr("模组 " + name));
        EXPECT_EQ(Folders::ModName(), "Good");
        EXPECT_EQ(Mods::Chosen(), "Good");
        // "Tables" got as far as loading, so the former MOD's tables have to be loaded again and
        // not just its name put back.
        EXPECT_EQ(loaded, "good");
    }
    EXPECT_EQ(TakeErrors().size(), 1u);

    // Can be opened for editing though it cannot be played, and that does not change the choice.
    EXPECT_TRUE(Mods::OpenToEdit("Tables"));
    EXPECT_EQ(Mods::Chosen(), "Good");
}

TEST_F(ModsTest, TheWayBackFromTheWorkshopSurvivesAModThatWasBrokenThere) {
    Start();
    WritePack(PackOf("Mine"), "good");
    ASSERT_TRUE(Mods::Switch("Mine"));
    // Breaks the chosen MOD while it is open. Going back to it must then end in the default MOD,
    // with a notice that names the faulty table.
    Edit("bad tables");
    Mods::Close();
    RunAtOnce(Mods::OpenChosenAgain({}, notice));
    EXPECT_THAT(notice, AllOf(HasSubstr("模组 Mine"), HasSubstr("Item.xml:3")));
    EXPECT_EQ(loaded, "first");
    EXPECT_EQ(Mods::Chosen(), "Game");
}

TEST_F(ModsTest, DeletingKeepsSavedGamesSparesTheRunningModAndNeedsNoRoom) {
    Start();
    WritePack(PackOf("Other"), "other");
    for (const char* name : {"Save/1.bin", "Events.XML", "Music/1.mp3"})
        Files::Replace(Folders::Mod("Other") + name, "x");
    // Has a length of 50 GB but takes up no such room. On the full disk it can only be deleted if
    // nothing is copied.
    std::filesystem::resize_file(Folders::Mod("Other") + "Music/1.mp3", 50ll << 30); // a hole
    // Leads out of the MOD's folder to the root of the disk, and deleting must not follow it.
    std::filesystem::create_symlink("/", Folders::Mod("Other") + "Backup");
    const FullDisk disk(100);
    EXPECT_FALSE(Mods::Delete("Game"));
    // Refused, as it would lead to the folder above.
    EXPECT_FALSE(Mods::Delete(".."));
    EXPECT_THAT(Mods::Delete("Other"), testing::FieldsAre(true, "删除成功!"));
    EXPECT_THAT(Files::ListTree(Folders::Mod("Other")), ElementsAre("Events.XML", "Save/1.bin"));
    EXPECT_THAT(Mods::Installed(), ElementsAre("Game"));

    Files::Replace(Folders::Mod("Full") + Pack::FileName, "");
    // With false nothing is put by, so no deleted backup can be found afterwards.
    EXPECT_TRUE(Mods::Delete("Full", false));
    EXPECT_THAT(Files::ListTree(Folders::Mod("Full")), IsEmpty());
    EXPECT_THAT(Mods::DeletedBackups("Full"), IsEmpty());
}

} // namespace
