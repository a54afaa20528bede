/*
 * Checks the import of a folder of game files into a mod. The first tests convert single pictures
 * and look at size, anchor and pixels. The others fill the scratch folder "in/", run the import
 * job frame by frame to its end, and then compare the pack on disk, the loose files beside it, the
 * report and the logged errors. The fixture opens the built-in pack and names the mod first,
 * because the job's views and folders depend on them.
 */
#include "editors/import/Importer.h"
#include "config/LuaDataManager.h"
#include "core/TimerManager.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/ModPicture.h"
#include "editors/import/ShpHandler.h"
#include "editors/mod/ModEditorHelper.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/draw/Bitmap.h"
#include "engine/view/Views.h"
#include "tests/rules/Support.h"
#include "tests/rules/config/Content.h"
#include "tests/rules/core/pack/Samples.h"

#include <fstream>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr Color Rust = Color::Hex(0xB7410E);

PictureEntry Converted(const std::string& name, const Bytes& file, bool isCompressed = false) {
    Files::Replace(Scratch(name), file);
    return ModPicture::Decode(ShpHandler::Convert(Scratch(name), isCompressed));
}

TEST(ShpHandler, CutsAwayWhatIsClearAndMovesTheAnchorAlong) {
    // The two visible pixels lie at 10,5 and 59,64, so 50 by 60 remains. The anchor's x loses the
    // 10 columns cut on the left: 30 becomes 20. Its y is counted from the bottom: 80 - 70 is 10,
    // less the 15 rows cut below, gives -5.
    std::vector<std::vector<int>> lines(80);
    lines[5] = {10, 1, 0xF800};
    lines[64] = {59, 1, 0x001F};
    const PictureEntry picture = Converted("a.shp", ShpFile(100, 30, 70, lines));
    EXPECT_EQ(picture.size, (Vec2{50, 60}));
    EXPECT_EQ(picture.anchor, (Vec2{20, -5}));
    const Bitmap pixels = Bitmap::Decode(picture.readFile());
    EXPECT_EQ(pixels.At(0, 0), Color::Hex(0xF80000));
    EXPECT_EQ(pixels.At(49, 59), Color::Hex(0x0000F8));

    EXPECT_EQ(Converted("clear.png", Bitmap(9, 9).EncodePng()).size, (Vec2{1, 1}));
}

TEST(ShpHandler, TakesTheAnchorFromTheCompanionFile) {
    // The anchor comes from the second line, which needs four fields. Its y is turned to count
    // from the bottom, so 34 of 40 becomes 6, and a field that is no number counts as 0. Without
    // such a line, or with 0,0, the middle of the picture is used: 10,20.
    const std::pair<const char*, Vec2> cases[] = {{"x\r\n12,34,0,0\r\n", {12, 6}},
                                                  {"x\n12,34", {10, 20}},
                                                  {"12,34,0,0", {10, 20}},
                                                  {"\n0,0,0,0", {10, 20}},
                                                  {"\nx,1,,", {0, 39}}};
    for (const auto& [companion, anchor] : cases) {
        Files::Replace(Scratch("a.png.info.txt"), companion);
        EXPECT_EQ(Converted("a.png", Bitmap(21, 40, Rust).EncodePng()).anchor, anchor) << companion;
    }
}

TEST(ShpHandler, ShrinksWhatIsTooLarge) {
    // Both sides shrink by the same factor and are cut to whole numbers: 30 * 4096 / 5000 is 24. A
    // side never falls below 1, as the second picture shows.
    const PictureEntry wide = Converted("a.png", Bitmap(5000, 30, Rust).EncodePng());
    EXPECT_EQ(wide.size, (Vec2{4096, 24}));
    EXPECT_EQ(wide.anchor, (Vec2{2048, 12}));
    EXPECT_EQ(Converted("a.png", Bitmap(1, 9000, Rust).EncodePng()).size, (Vec2{1, 4096}));
}

TEST(ShpHandler, LeavesSixteenBitsOfColourWhenAsked) {
    const auto pixel = [](Color color, bool isCompressed) {
        return Bitmap::Decode(Converted("a.png", Bitmap(1, 1, color).EncodePng(), isCompressed).readFile()).rgba;
    };
    EXPECT_THAT(pixel(Rust, false), ElementsAre(0xB7, 0x41, 0x0E, 0xFF));
    // An opaque colour keeps 5, 6 and 5 bits, refilled from its own top bits: B7 becomes B5. A
    // translucent one keeps 4 bits for each channel including alpha, so B7 becomes BB and 0E
    // becomes 00.
    EXPECT_THAT(pixel(Rust, true), ElementsAre(0xB5, 0x41, 0x08, 0xFF));
    EXPECT_THAT(pixel(Rust.WithAlpha(0.51f), true), ElementsAre(0xBB, 0x44, 0x00, 0x88));
}

class ModEditing : public testing::Test {
protected:
    void SetUp() override {
        Pack::OpenBuiltIn(); // for the progress view and the message box
        Folders::SetModName("m");
    }
    static void Run(Job job) {
        const RunningJob running = StartJob(TimerManager::Instance(), std::move(job));
        EXPECT_EQ(ShowsProgress(), running.IsRunning());
        while (running.IsRunning()) RunFrames(1);
        // The progress view is still there when the job ends and needs one more frame to go.
        RunFrames(1);
        EXPECT_FALSE(ShowsProgress());
    }
    static bool ShowsProgress() { return Views::Find("Progress/m_slider"); }
    // Opens the pack file afresh, so tests see what was really saved and not what is held in
    // memory.
    static Pack OnDisk() { return Pack::Open(Dm02ToModHandler::FullPakPath()); }
    Job Import() { return Dm02ToModHandler::Import(Scratch("in/"), Folders::Mod(), false, report); }

    // Filled while the job runs; as a member of the fixture it outlives the job.
    ImportReport report;
};

TEST_F(ModEditing, TheImporterSortsFilesByTheirKindAndPassesOverBadOnes) {
    // Each file contains its own name, which later tells where an imported file came from and
    // makes Bad.png no picture. Four entries reach the pack and four lie loose, which gives the 8
    // in the report: the two 01.mp3 end up as one, with the content of the Map one.
    for (const char* name : {"Readme.txt", "Map.DAT", "Config/Extend/God.TXT", "Shape/F1.png.info.txt", "Shape/Bad.png",
                             "Tunes/Battle/01.mp3", "Tunes/Map/01.mp3", "x/hit.wav", "Scripts/a/b.lua",
                             "Shape/A.assetbundle", "Old/MAGIC.INI", "Prefabs/Ba/Market.xml"})
        Files::Replace(Scratch("in/") + name, name);
    Files::Replace(Scratch("in/Shape/F1.png"), Bitmap(2, 2, Rust).EncodePng());
    Files::Replace(Scratch("in/Top.shp"), ShpFile(1, 0, 0, {{0, 1, 0}}));
    Dm02ToModHandler::AddOrChangeFile("Was/There", "x");
    Run(Import());

    EXPECT_THAT(OnDisk().Keys(), ElementsAre("WAS/THERE", "CONFIG/EXTEND/GOD", "SHAPE/A", "SHAPE/F1", "/TOP"));
    EXPECT_EQ(OnDisk().ReadText("Config/Extend/God"), "Config/Extend/God.TXT");
    EXPECT_THAT(Files::ListTree(Folders::Mod()), ElementsAre("Dunmere.pak", "Music/01.mp3", "Prefabs/Ba/Market.xml",
                                                             "Scripts/a/b.lua", "Sound/hit.wav"));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Shape/Bad.png")));
    EXPECT_EQ(Files::Read(Folders::Mod() + "Music/01.mp3"), "Tunes/Map/01.mp3");
    EXPECT_THAT(report.Text(), testing::AllOf(HasSubstr("已导入 8 个文件"), HasSubstr("\nShape/Bad.png: ")));
    EXPECT_TRUE(report.isSaved);
}

TEST_F(ModEditing, FilesThatAllFailAreNamedAndLeaveTheModAsItWas) {
    const Bytes png = Bitmap(40, 40, Rust).EncodePng();
    // The report is compared in order, so a new row belongs where the importer reaches it. The
    // first file is a single byte over the limit.
    const std::tuple<std::string, Bytes, std::string> files[] = {
        {"Config/Extend/Book.txt", Bytes((8 << 20) + 1, 'x'), "超过 8 MB"},
        {"Shape/.png", png, "请改名"},
        {"Shape/..\\..\\up.png", png, "请改名"},
        {"Shape/Cut.png", png.substr(0, png.size() / 2), "已损坏"},
        {"Shape/Huge.shp", ShpFile(20000, 0, 0, {{}}), "宽高不可信"},
        {"Shape/\xA4\xA4.png", png, "UTF-8"},
        {"UNITS.INI", "[UNIT]", "文件类型未定义"},
    };
    std::vector<testing::Matcher<std::string>> reasons;
    for (const auto& [name, contents, reason] : files) {
        Files::Replace(Scratch("in/") + name, contents);
        reasons.push_back(HasSubstr(reason));
    }
    Run(Import());

    EXPECT_THAT(report.leftOut, testing::ElementsAreArray(reasons));
    EXPECT_EQ(TakeErrors(), report.leftOut);
    EXPECT_FALSE(report.isSaved);
    EXPECT_THAT(Files::ListTree(Folders::Mod()), testing::IsEmpty());
}

TEST_F(ModEditing, TheImporterCarriesTheGamesOwnTablesAndPictures) {
    std::filesystem::create_directories(Scratch("in"));
    std::filesystem::copy(SourcePath("content/Config"), Scratch("in/Config"), std::filesystem::copy_options::recursive);
    const Bytes face = Resources::BuiltIn()->FindPicture("Shape/Face/bai-qi").value().readFile();
    Files::Replace(Scratch("in/Shape/Face/bai-qi.png"), face);
    Run(Import());

    const Pack imported = OnDisk();
    EXPECT_EQ(imported.Keys().size(), Files::ListTree(Scratch("in")).size());
    for (const std::string& key : imported.Keys())
        EXPECT_TRUE(!key.starts_with("CONFIG") || imported.ReadText(key) == Resources::BuiltIn()->ReadText(key)) << key;
    // Pixels are compared instead of file bytes, since a converted picture may be encoded
    // differently.
    EXPECT_TRUE(Bitmap::Decode(imported.FindPicture("Shape/Face/bai-qi")->readFile()).rgba ==
                Bitmap::Decode(face).rgba);
}

TEST_F(ModEditing, AnEmptyArchiveDoesNotCountAsImported) {
    Files::Replace(Scratch("in/Shape/A.assetbundle"), "");
    Run(Import());
    EXPECT_TRUE(report.HaveAllFailed());
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("A.assetbundle: 文件是空的")));
}

TEST_F(ModEditing, TheGamesTablesFollowAnImportedCatalogueUnlessTheModderHasEditedThem) {
    LoadRealTables();
    const auto bringIn = [&](const std::string& item) {
        Files::Replace(Scratch("in/DUNMAR.INI"), "[SYSTEM]\nTimes01=Times1.INI, One\n[ITEM]\nSequence=1\nName=" + item +
                                                     "\nTYPE=JEWEL_WEAPON\nSTR=3");
        Run(Import());
        return LuaDataManager::LoadConfigs();
    };
    Files::Replace(Scratch("in/MAGIC.INI"), "[MAGIC]\nSequence=103\nSCRIPT=101\n[WISE]\nSequence=64");
    Files::Replace(Scratch("in/THINGS.INI"), "[OBJECT]\nSequence=101\nDirectory=own");
    for (const char* item : {"Sabre", "Axe"}) {
        // The second round shows that the price list is rebuilt: after Axe is imported, Sabre no
        // longer has a price.
        ContentErrors errors = bringIn(item);
        LuaDataManager::ReadEra(1, errors);
        EXPECT_THAT(LinesOf(errors), ElementsAre());
        EXPECT_THAT(LuaDataManager::ItemPriceNew.Keys(), ElementsAre(item));
        EXPECT_EQ(LuaDataManager::ItemPriceNew.ValueOr(item), 15);
    }
    EXPECT_TRUE(LuaDataManager::MagicGroup.empty());
    EXPECT_THAT(LuaDataManager::GeneralHiddenAttributes.At("白起").Chance, ElementsAre(15));
    EXPECT_EQ(LuaDataManager::ThingsSoldier.At("101").Directory, "own");

    // Staging the table, even unchanged, makes it the modder's own. The next import leaves it
    // alone, so it still prices Axe, which the new catalogue no longer has, and loading complains.
    ModEditorHelper::StageConfig("Config/Extend/ItemPrice", *ModEditorHelper::LoadRows("Config/Extend/ItemPrice"));
    EXPECT_THAT(LinesOf(bringIn("Pike")), ElementsAre(HasSubstr("ItemPrice.xml:3 Name: 物价「Axe」")));
}

TEST_F(ModEditing, TheImporterLosesNothingBetweenItsSaves) {
    // This file has to come first: writing it creates the folder, which std::ofstream below would
    // not do.
    Files::Replace(Scratch("in/a/first.assetbundle"), "x");
    for (int i = 0; i < 5001; ++i) std::ofstream(Scratch("in/a/n" + std::to_string(i) + ".assetbundle")) << i;
    Run(Import());
    EXPECT_EQ(OnDisk().Keys().size(), 5002u);
    EXPECT_EQ(OnDisk().ReadBytes("a/n999"), "999");
    EXPECT_EQ(report.imported, 5002);
}

TEST_F(ModEditing, AnImportThatCannotBeSavedIsNotFinished) {
    Files::Replace(Scratch("in/a/b.txt"), "x");
    // A plain file takes the place of the mod's folder, so the pack cannot be written. The
    // imported text is still held in memory afterwards, so the work is not lost.
    Files::Replace(Folders::Mods() + "m", "a file where the folder should be");
    Run(Import());
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("保存失败")));
    EXPECT_FALSE(report.isSaved);
    EXPECT_TRUE(Dm02ToModHandler::GetResourcesBuffer("a/b"));
}

TEST_F(ModEditing, TheOriginalOfAVersionIsBackedUpOnce) {
    // The second round backs up the same version 3 with other content; the first backup must not
    // be overwritten.
    for (const char* text : {"original", "edited"}) {
        WritePack(Dm02ToModHandler::FullPakPath(), text, 3);
        Run(ModEditorHelper::AutoBackup(3));
    }
    EXPECT_EQ(Pack::Open(Folders::BackupDir("m") + "原始资源备份 V3").ReadText("Config/Text"), "original");
}

} // namespace
