/*
 * Exercises the rules behind the MOD editor: eras, kings, events, flags, name lists, the export of
 * tables, and backups. The EditedMod tests change a MOD through those rules, which stage their
 * results in a pack, and then mostly call Reload, so that the tables and the game's lists are
 * built anew from what was staged. They share singletons such as GamePublic, LuaDataManager and
 * EditedEra. The BackupsTest tests work on the files of a MOD folder instead: they make backups,
 * change the folder, restore, and read it back, also with a full disk, a killed process or two
 * threads at work.
 */
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "config/Pictures.h"
#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/pack/Backups.h"
#include "core/pack/Dm02ToModHandler.h"
#include "editors/mod/rules/EditedTables.h"
#include "editors/mod/rules/EraMap.h"
#include "editors/mod/rules/Eras.h"
#include "editors/mod/rules/EventFiles.h"
#include "editors/mod/rules/ModLists.h"
#include "editors/mod/rules/NewKing.h"
#include "editors/mod/rules/PackEntries.h"
#include "editors/mod/rules/References.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/tables/FlagSigns.h"
#include "engine/draw/Picture.h"
#include "tests/rules/Support.h"
#include "tests/rules/config/Content.h"
#include "tests/rules/core/pack/Samples.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/UserInfoControl.h"
#include "world/events/HistoricalEventsManager.h"

#include <sys/wait.h>
#include <unistd.h>

using namespace ModEditorHelper;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// A MOD that holds nothing yet, over the built-in content.
struct EditedMod : testing::Test {
    EditedMod() { Reload(); }

    // The order matters: InitFromTables builds lists such as TimesList from the tables that
    // LoadRealTables has just read. A test calls this again after an edit to see the MOD as the
    // game would on loading it.
    static void Reload() {
        LoadRealTables();
        GamePublic::Instance().InitFromTables();
    }
    // value() throws for a table that does not exist, so two absent files cannot pass as equal
    // texts.
    static std::string Text(int era, const char* table) {
        return LoadText(LuaDataManager::EraFile(era, table)).value();
    }

    GamePublic& game = GamePublic::Instance();
};

// Two eras exist, so the added one gets number 3. Its name loses the blanks around it, its tables
// and scene come from the source, former[1], which is era 2, and its year comes from the argument.
TEST_F(EditedMod, ANewEraIsACopyThatTheGameOffers) {
    const Names former = game.TimesList;
    // Asserted rather than expected, because former[1] is read next.
    ASSERT_EQ(former.size(), 2u);
    ASSERT_TRUE(Eras::Add(" 秦并六国 ", "-230", former[1]));
    Reload();
    EXPECT_THAT(game.TimesList, ElementsAre(former[0], former[1], "秦并六国"));
    for (const char* table : {"King", "City", "Path", "General"}) EXPECT_EQ(Text(3, table), Text(2, table));
    EXPECT_EQ(LuaDataManager::TimesInfo.At(3).Scene, LuaDataManager::TimesInfo.At(2).Scene);
    ASSERT_TRUE(game.LoadTimesInfo(3));
    EXPECT_EQ(game.CurrentYear, -230);
}

// A card shows the built-in description as its words. When it is stored with those words
// unchanged, the table keeps its reference to the description; words that differ are stored as
// text of the MOD's own.
TEST_F(EditedMod, AnErasCardKeepsWhatItsAuthorHasNotChanged) {
    // Taken by value, since Reload loads the table anew while the old row is still needed for
    // comparison.
    const XMLDataTimesInfo first = *LuaDataManager::TimesInfo.Get(1);
    Eras::Card card = Eras::CardOf(1);
    EXPECT_EQ(card.words, Utility::GetLanguageText(first.Description));
    card.scene = "SCENE/COUNCIL";
    Eras::SetCard(1, card);
    Reload();
    EXPECT_EQ(LuaDataManager::TimesInfo.At(1).Scene, card.scene);
    EXPECT_EQ(LuaDataManager::TimesInfo.At(1).Description, first.Description) << "which later versions may reword";

    card.words = "one line\nand another";
    Eras::SetCard(1, card);
    ASSERT_TRUE(Eras::Add("copy", "1", game.TimesList[0]));
    Reload();
    EXPECT_EQ(LuaDataManager::TimesInfo.At(1).Words, card.words);
    // A copied era takes the scene of its source but starts with empty words.
    EXPECT_EQ(Eras::CardOf(3), (Eras::Card{card.scene, ""})) << "that told of the other era";
}

// With one era left in the list the new one gets number 2, for which the built-in content has
// events. An added era must not pick these up merely because the number is the same.
TEST_F(EditedMod, ANewEraDoesNotGetTheBuiltInEventsOfItsNumber) {
    game.TimesList.pop_back(); // as in an imported MOD of one era
    ASSERT_TRUE(Eras::Add("second", "-230", game.TimesList[0]));
    Reload();
    EXPECT_EQ(game.LoadTimesInfo(2).text, "");
    EXPECT_THAT(HistoricalEventsManager::Instance().m_listEvent, IsEmpty());
}

// Changing an era may touch nothing in its header but YEAR; the new name does not show up there.
// The count of eras in the common header stays at 2.
TEST_F(EditedMod, ARenamedEraKeepsTheRestOfItsHeaders) {
    const auto header = [] { return LoadConfigInnerText("Config/dm02/Times1_System").value(); };
    TextMap expected = header();
    expected.Set("YEAR", "-299");
    ASSERT_TRUE(Eras::Change(1, "合纵", "-299"));
    Reload();
    EXPECT_EQ(game.TimesList[0], "合纵");
    EXPECT_TRUE(header() == expected);
    EXPECT_EQ(LoadConfigInnerText("Config/dm02/Dunmar_System")->ValueOr("TotalTimes"), "2");
}

// Deleting era 1 of three renumbers the others: 2 becomes 1 and 3 becomes 2. Kings, events and map
// files must move with their era, and nothing may stay behind under number 3. As "third" was
// copied from era 1, era 2 ends up with the first era's kings.
TEST_F(EditedMod, LaterErasMoveDownAndTheLastOneStays) {
    const std::string second = game.TimesList[1], secondKings = Text(2, "King"), firstKings = Text(1, "King");
    const auto secondEvents = LoadText("Config/Extend/HistoryEvents2");
    // Only the second era gets a map of its own, so after the move it must be found under 1 and be
    // gone from 2, which "third" now has.
    Dm02ToModHandler::AddOrChangeFile("Shape/Map/CHINAMAP_TIMES2", "second map");
    ASSERT_TRUE(Eras::Add("third", "1", game.TimesList[0]));
    ASSERT_TRUE(Eras::Delete(1));
    Reload();
    EXPECT_THAT(game.TimesList, ElementsAre(second, "third"));
    EXPECT_EQ(Text(1, "King"), secondKings);
    EXPECT_EQ(Text(2, "King"), firstKings);
    EXPECT_EQ(Eras::YearOf(2), "1");
    EXPECT_EQ(LoadText("Config/Extend/HistoryEvents1"), secondEvents);
    EXPECT_EQ(game.LoadTimesInfo(2).text, ""); // with none of those events
    EXPECT_EQ(Dm02ToModHandler::GetResourcesBuffer("Shape/Map/CHINAMAP_TIMES1"), "second map");
    EXPECT_FALSE(Dm02ToModHandler::GetResourcesBuffer("Shape/Map/CHINAMAP_TIMES2"));
    EXPECT_FALSE(LoadText("Config/dm02/Times3_King"));
    EXPECT_THAT(LuaDataManager::TimesInfo.Keys(), ElementsAre(1, 2));
    EXPECT_EQ(Utility::GetLanguageText(LuaDataManager::TimesInfo.At(1).Name), second);

    // The era being edited is the one deleted, so its index must fall back from 2 to 1, the era
    // that remains. That last era cannot be deleted.
    EditedEra::Instance().TimesIndex = 2;
    ASSERT_TRUE(Eras::Delete(2));
    EXPECT_EQ(EditedEra::Instance().TimesIndex, 1) << "shared tables would offer the people of an era that is gone";
    EXPECT_EQ(Eras::Delete(1).text, "不能全部删除数据!");
}

// BuiltInFor finds the built-in rows that belong to the edited ones, even though the era no longer
// has the number it had in the game. A row that the author added, like "mine", counts neither as
// missing nor as changed, and BringBack leaves it alone.
TEST_F(EditedMod, WhatTheGameHadComesBackToItsPlace) {
    const EditedTable& table = EditedTable::Named("General");
    ASSERT_TRUE(Eras::Delete(1)); // the second is now the first
    Reload();
    TableMap rows = table.Load().value();
    const TableMap whole = rows;
    const std::string first = whole.Keys()[0], third = whole.Keys()[2], fifth = whole.Keys()[4];
    rows.Remove(first);
    rows.Remove(third);
    rows[fifth].Set("STR", "1");
    rows.Add("mine", rows[fifth]);
    const TableMap builtIn = table.BuiltInFor(rows);
    const ChangedRows changes = CompareRows(rows, builtIn);
    EXPECT_THAT(changes.missing, ElementsAre(first, third));
    EXPECT_THAT(changes.changed, ElementsAre(fifth));
    // The third row is brought back before the first, so neither can count on the other being
    // there already to find its place.
    for (const std::string& key : {third, first, fifth}) BringBack(rows, builtIn, key);
    EXPECT_TRUE(rows.Remove("mine"));
    EXPECT_EQ(rows, whole);
}

// FormerRowsFor must offer each deleted row as it last stood: "changed" with its STR of 1,
// "untouched" as the game has it, and "mine", which the game never had. Once they are back, the
// same call offers the game's own version of "changed".
TEST_F(EditedMod, WhatTheAuthorDeletedComesBackAsItLastWas) {
    EditedEra::Instance().TimesIndex = 2;
    const EditedTable& table = EditedTable::Named("General");
    // The rows are taken by value, so whatever StoreWithReferences does to them stays out of the
    // test's own map.
    const auto store = [&](TableMap rows) { StoreWithReferences(table, rows); };
    const TableMap original = table.Load().value();
    const std::string changed = original.Keys()[5], untouched = original.Keys()[6];
    TableMap rows = original;
    rows[changed].Set("STR", "1");
    TableRecord mine = rows[changed];
    mine.Set("NAME", "mine");
    rows.Add("mine", mine);
    store(rows);
    const TableMap whole = table.Load().value();
    // This second store is what makes the rows former ones: they were stored once with their edits
    // and are now absent.
    for (const std::string& key : {changed, untouched, std::string("mine")}) rows.Remove(key);
    store(rows);

    // Era 2 becomes era 1, and both the edited era and the record of former rows must follow, or
    // the next Load and FormerRowsFor would look under the old number.
    ASSERT_TRUE(Eras::Delete(1)); // so it is another era's number now
    Reload();
    rows = table.Load().value();
    const TableMap former = table.FormerRowsFor(rows);
    EXPECT_THAT(CompareRows(rows, former).missing, ElementsAre(changed, untouched, "mine"));
    for (const std::string& key : {changed, untouched, std::string("mine")}) BringBack(rows, former, key);
    EXPECT_EQ(rows, whole);
    EXPECT_THAT(CompareRows(rows, table.FormerRowsFor(rows)).changed, ElementsAre(changed)) << "to the game's own";
}

// Two events are added and staged; then one is erased, the other renamed, and the list is staged
// again. The former events must be the era's original ones and "mine". Neither "named" nor
// "renamed" may appear, as that event still exists.
TEST_F(EditedMod, ADeletedEventCanBeHadBackAndARenamedOneIsNotDeleted) {
    const auto titles = [](const std::vector<EventPtr>& of) {
        Names names;
        for (const EventPtr& event : of) names.push_back(event->Name);
        return names;
    };
    ASSERT_TRUE(game.LoadTimesInfo(2));
    std::vector<EventPtr>& events = HistoricalEventsManager::Instance().m_listEvent;
    const Names original = titles(events);
    // Each event gets a story of its own. The renamed one keeps "the story of named", which is
    // what remains to know it by.
    for (const char* title : {"mine", "named"})
        events.push_back(std::make_shared<HistoricalEventsDefine::Data>(
            HistoricalEventsDefine::Data{.Name = title, .Descript = std::string("the story of ") + title}));
    StageSystemHistoryEvents(2);
    std::erase_if(events, [](const EventPtr& event) { return event->Name == "mine"; });
    // With "mine" erased, the last event is "named".
    events.back()->Name = "renamed";
    StageSystemHistoryEvents(2);

    ASSERT_TRUE(Eras::Delete(1)); // so it is another era's number now
    Reload();
    ASSERT_TRUE(game.LoadTimesInfo(1));
    Names expected = original;
    expected.push_back("mine");
    // Joined into one text, the titles are compared in order, and a failure prints them legibly.
    EXPECT_EQ(Join(titles(FormerEvents(2, 1)), "\n"), Join(expected, "\n"));
}

// Forget drops the choice held in memory, as the end of the program would, and Recall looks up
// what was kept for the current mod. A mod for which nothing was chosen leaves isChosen false; 0
// stands for that here, since eras count from 1.
TEST_F(EditedMod, TheChosenEraIsKnownAtTheNextStart) {
    EditedEra& era = EditedEra::Instance();
    era.mod = "Own";
    era.Choose(2);
    for (const auto& [mod, known] : {std::pair("Own", 2), std::pair("Other", 0)}) {
        era.Forget();
        era.mod = mod;
        era.Recall();
        EXPECT_EQ(era.isChosen ? era.TimesIndex : 0, known) << mod;
    }
}

// Staging the events must copy the picture into the MOD. The file is deleted only after that, so
// GetSprite can succeed just from the copy.
TEST_F(EditedMod, AnEventsPictureFromTheAuthorsFilesGoesWithTheMod) {
    Folders::SetModName("Own");
    const std::string own = Folders::Data() + "Scene/hill.png";
    Files::Replace(own, Bitmap(2, 2).EncodePng());
    HistoricalEventsManager::Instance().m_listEvent = {
        std::make_shared<HistoricalEventsDefine::Data>(HistoricalEventsDefine::Data{.Picture = "~/Scene/hill"})};
    StageSystemHistoryEvents(2);
    Utility::DeleteFile(own); // who gets the MOD has none
    EXPECT_TRUE(Utility::GetSprite("~/Scene/hill"));
}

// Each case breaks one rule, and the expected fragment of the message shows which check refused
// it: a name that is blank once trimmed, no year, a year without digits or beyond the range of
// int, a comma, a name already in use, and an unknown source.
TEST_F(EditedMod, ABadEraIsRefusedAndNothingIsStaged) {
    const std::string first = game.TimesList[0];
    const struct {
        std::string name, year, source, told;
    } cases[] = {{" ", "1", first, "名称不能为空"}, {"a", "", first, "时间不能为空"},
                 {"a", "-", first, "年份"},         {"a", "99999999999", first, "年份"},
                 {"a,b", "1", first, "逗号"},       {first, "1", first, "已有剧本"},
                 {"a", "1", "", "旧剧本"}};
    for (const auto& [name, year, source, told] : cases)
        EXPECT_THAT(Eras::Add(name, year, source).text, HasSubstr(told));
    // Renaming era 2 to the name of era 1 is refused too. That OpenPack gives nothing shows that
    // none of the refused calls staged anything before failing.
    EXPECT_FALSE(Eras::Change(2, first, "1"));
    EXPECT_FALSE(Dm02ToModHandler::OpenPack());
    EXPECT_EQ(game.TimesList.size(), 2u);
}

// The three kings are an unknown name, a general whose move empties no city, and one whose move
// leaves 南郑 without a king. The kings pile up in the same MOD, so each is created beside those
// before him.
TEST_F(EditedMod, ANewKingRulesHisCityWhetherHeIsNewOrHeldAPost) {
    const struct {
        std::string name, city;
        Names deserted;
    } kings[] = {{"无名氏", "雍", {}}, {"樗里疾", "宛", {}}, {"任鄙", "狄道", {"南郑"}}};
    for (const auto& [name, city, deserted] : kings) {
        TableRecord form = NewKing::Form().value();
        EXPECT_EQ(form["NAME"], "");
        EXPECT_EQ(form["CITY"], "郯"); // only the lair and the gate come after it
        form.Set("NAME", name);
        form.Set("CITY", city);
        // Create reports here which cities lose their king because the new one left them.
        Names left;
        ASSERT_TRUE(NewKing::Create(form, left));
        EXPECT_EQ(left, deserted);
        // The era must be loaded from the staged tables before King, City and EraInPlay can tell
        // of the new king.
        EXPECT_EQ(game.LoadTimesInfo(1).text, "");
        EXPECT_THAT(King(name).Citys, ElementsAre(city));
        // He has this city alone, so taking it would remove him.
        EXPECT_EQ(NewKing::WhoNeeds(city), name);
        EXPECT_EQ(City(city).Major, name);
        for (const std::string& lost : deserted) {
            EXPECT_EQ(City(lost).King(), "");
            EXPECT_FALSE(EraMap::Load()->IsHeld(lost));
        }
        EXPECT_TRUE(EraMap::Load()->IsHeld(city));
        // The form proposes 100 and the test leaves it so. That figure wins even for a man who
        // already has a row of his own.
        EXPECT_EQ(EraInPlay::Tables().General.At(name).STR, "100");
    }
}

// WithOwnFigures fills the form with a general's existing figures, but hands it back unchanged for
// a name that is no general's or belongs to a king.
TEST_F(EditedMod, AGeneralMayBecomeKingAsHeIs) {
    TableRecord form = NewKing::Form().value();
    for (const char* name : {"无名氏", "楚怀王"}) { // nobody, and a king
        form.Set("NAME", name);
        EXPECT_EQ(NewKing::WithOwnFigures(form), form);
    }
    // WhoNeeds names the king who would vanish if the city were taken. A king with further cities
    // survives the loss of one, unless it is the city he is in.
    EXPECT_EQ(NewKing::WhoNeeds("雍"), "") << "its king has others";
    EXPECT_EQ(NewKing::WhoNeeds("咸阳"), "秦昭襄王") << "he is there";
    form.Set("NAME", "樗里疾");
    const TableRecord own = NewKing::WithOwnFigures(form);
    EXPECT_EQ(own.ValueOr("INT"), EditedTable::Named("General").Load()->Find("樗里疾")->ValueOr("INT"));
    // City and flag describe the new realm and not the man, so they stay as the form had them.
    EXPECT_EQ(own.ValueOr("CITY"), "郯");
    EXPECT_EQ(own.ValueOr("FLAGNUM"), "1");
}

// Doubts are advice and not refusals. Leaving the proposed strength and face draws a remark on
// both. Taking a city tells who changes sides or which king disappears, but 冯章 himself may take 狄道
// without a remark. For a name that Create refuses, nothing is said, even at a strength of 100.
TEST_F(EditedMod, AFormTellsWhomANewKingTakesAndWhatMakesHimUnlikeOthers) {
    const TableRecord proposed = NewKing::Form().value();
    const struct {
        std::string name, city, strength, face;
        // A plain string turns into a matcher for exactly that text, so whole messages and
        // fragments can share one table.
        testing::Matcher<std::string> told;
    } cases[] = {
        {"无名氏", "郯", "100", proposed.ValueOr("FACE"), AllOf(HasSubstr("武力是 100"), HasSubstr("还是照抄「"))},
        {"无名氏", "狄道", "65", "own", "「狄道」是「秦昭襄王」的城市。归了新君主，城中的「冯章」也改为他效力。"},
        {"冯章", "狄道", "65", "own", IsEmpty()},
        {"无名氏", "咸阳", "65", "own", "「咸阳」归了新君主，「秦昭襄王」就不会出现。"},
        {"楚怀王", "咸阳", "100", "own", IsEmpty()}, // refused anyway
    };
    for (const auto& [name, city, strength, face, told] : cases) {
        TableRecord form = proposed;
        form.Set("NAME", name);
        form.Set("CITY", city);
        form.Set("STR", strength);
        form.Set("FACE", face);
        EXPECT_THAT(NewKing::DoubtsAbout(form), told) << name << city;
    }
}

// An empty name, a king's name and that of the bandits get the same answer, as do an empty city
// and an unknown one. The names are tried with a valid city, so the city check cannot be what
// refuses them.
TEST_F(EditedMod, ABadKingIsRefusedAndNothingIsStaged) {
    const struct {
        std::string name, city, told;
    } cases[] = {{"", "雍", "已存在该君主!"},
                 {"楚怀王", "雍", "已存在该君主!"},
                 {KingInfo::Bandits(), "雍", "已存在该君主!"},
                 {"禁卫军统领", "雍", "名字不能以禁卫军开头：这样的武将不会写入存档。"},
                 {"甲", "", "城市不能为空!"},
                 {"甲", "无此城", "城市不能为空!"}};
    Names deserted;
    for (const auto& [name, city, told] : cases)
        EXPECT_EQ(NewKing::Create({{"NAME", name}, {"CITY", city}}, deserted).text, told);
    EXPECT_FALSE(Dm02ToModHandler::OpenPack());

    // This stages something itself, so it has to follow the check that nothing was staged. Without
    // generals there is nothing to make a form from.
    EditedTable::Named("General").Store({});
    EXPECT_FALSE(NewKing::Form());
}

// PaintSigns compares the flags with their former state. It paints a new picture for 201, a copy
// of flag 30 under another name, but not for 202, which kept the name. Flags 1 and 2 got other
// pictures in the same edit, and those must not be painted over, though flag 1 was renamed as
// well.
TEST_F(EditedMod, AFlagWithAnotherNameBearsIt) {
    const auto pixels = [](const char* flag) {
        return Picture::Get("Shape/Map/Flags/" + std::string(flag))->ToBitmap().rgba;
    };
    const TableMap former = EditedTable::Named("Things_Flags").Load().value();
    TableMap flags = former, expected;
    for (const char* copy : {"201", "202"}) flags[copy] = flags["30"];
    flags["201"]["FLAGS"] = "夜郎";
    flags["1"]["Wait"] = "#10,design-1"; // a picture of the author's
    flags["1"]["FLAGS"] = "大秦";
    flags["2"]["Wait"] = flags["3"]["Wait"]; // so is one that he picks among the game's
    expected = flags;
    expected["201"]["Wait"] = "#10,sign-201";
    PaintSigns(former, flags);
    EXPECT_TRUE(flags == expected);

    // The second painting uses the name sign-201 again, so the first pixels must be copied out
    // before it.
    const auto first = pixels("sign-201");
    const TableMap stored = flags;
    // Renaming 201 again repaints its sign without altering its row. Flag 1 keeps the author's
    // picture although its name changes once more, and a change in another column paints nothing.
    flags["201"]["FLAGS"] = "且兰";
    flags["1"]["FLAGS"] = "秦国";
    flags["2"]["Process"] = "0"; // any other change
    expected = flags;
    PaintSigns(stored, flags);
    EXPECT_TRUE(flags == expected);
    EXPECT_TRUE(pixels("sign-201") != first);
}

// The MOD's own scenes come first, in capitals and without the leading folder. The second file
// replaces a built-in picture, so it must not make that one appear twice.
TEST_F(EditedMod, EventsMayShowTheModsOwnScenesAndTheGames) {
    const Names builtIn = HistoricalEventsManager::EventPictures();
    Dm02ToModHandler::AddOrChangeFile("Shape/Scene/Siege of Ba", "picture");
    Dm02ToModHandler::AddOrChangeFile("Shape/" + builtIn.at(1), "picture");
    const Names pictures = HistoricalEventsManager::EventPictures();
    EXPECT_EQ(pictures.front(), "SCENE/SIEGE OF BA");
    EXPECT_THAT(Names(pictures.begin() + 1, pictures.end()), testing::UnorderedElementsAreArray(builtIn));
}

// The steps build on each other. A former name that is not in the list adds the new one at the
// end; otherwise its first occurrence is replaced, as with the first of the two 甲. An empty new
// name or 空 removes the entry. When the last one goes, 空 is stored for the empty list.
TEST(ModLists, NamesAreAddedChangedAndRemovedOneAtATime) {
    // Blanks around names, an empty line and mixed line ends: the first result below shows them
    // tidied.
    StageText(ModLists::HiddenCities, " 甲 \n\n乙\r\n甲");
    const struct {
        const char *former, *name, *stored;
    } steps[] = {{"空", "丙", "甲\r\n乙\r\n甲\r\n丙\r\n"},
                 {"甲", " 丁", "丁\r\n乙\r\n甲\r\n丙\r\n"},
                 {"乙", "", "丁\r\n甲\r\n丙\r\n"},
                 {"丁", "空", "甲\r\n丙\r\n"},
                 {"甲", "", "丙\r\n"},
                 {"丙", "", "空"}};
    for (const auto& [former, name, stored] : steps) {
        ModLists::StageName(ModLists::HiddenCities, former, name);
        EXPECT_EQ(LoadText(ModLists::HiddenCities), stored);
    }
    // The stored 空 must be read as no city at all, and not as a city of that name.
    GamePublic::Instance().InitHideCitys();
    EXPECT_THAT(GamePublic::Instance().ListHideCitys, IsEmpty());
}

// Digits beyond the ninth are cut off, so the largest amount, 999999999, still fits an int. A
// minus makes the amount 0 and is not just dropped: "-5" does not become 5.
TEST(ModLists, GoldHasNineDigitsAndNoSign) {
    const std::pair<const char*, int> cases[] = {{"1234567890", 123456789}, {"-5", 0}, {"7", 7}, {"-", 0}};
    for (const auto& [typed, gold] : cases) {
        ModLists::StageGold(typed);
        // No case expects -1, so a result that merely handed back the argument would show.
        EXPECT_EQ(UserInfoControl::StartingGold(-1), gold) << typed;
    }
}

// The export merges both packs: the MOD's Magic wins over the built-in one, Wise comes from the
// built-in pack, and Other/Text is left out.
TEST(ExportConfig, WritesOnlyTablesAndOnlyBelowItsFolder) {
    StageText("Config/dm02/Magic", "magic");
    StageText("Other/Text", "other");
    Pack builtIn;
    for (const char* path : {"Config/dm02/Magic", "Config/dm02/Wise"}) builtIn.PutText(path, "built in");
    // The pack is opened at each call, so the last export sees the text staged just before it.
    const auto exportAll = [&] {
        ExportConfig(*Dm02ToModHandler::OpenPack(), builtIn, Scratch("out"), Scratch("out/former"), [](float) {});
    };
    exportAll();
    EXPECT_THAT(Files::ListTree(Scratch("out")), ElementsAre("CONFIG/DM02/MAGIC.xml", "CONFIG/DM02/WISE.xml"));
    EXPECT_EQ(Files::Read(Scratch("out/CONFIG/DM02/MAGIC.xml")), "magic");

    // A file that differs from what is about to be written is moved to the former folder first.
    // WISE.xml has not changed and so is not kept there.
    Files::Replace(Scratch("out/CONFIG/DM02/MAGIC.xml"), "a week's work in a text editor");
    exportAll();
    EXPECT_EQ(Files::Read(Scratch("out/CONFIG/DM02/MAGIC.xml")), "magic");
    EXPECT_THAT(Files::ListTree(Scratch("out/former")), ElementsAre("CONFIG/DM02/MAGIC.xml"));
    EXPECT_EQ(Files::Read(Scratch("out/former/CONFIG/DM02/MAGIC.xml")), "a week's work in a text editor");

    // From out/CONFIG two steps up lead to the scratch folder itself, outside the folder of the
    // export. The call must throw before it writes there.
    StageText("Config/../../Escaped", "x");
    EXPECT_ANY_THROW(exportAll());
    EXPECT_FALSE(Files::Exists(Scratch("ESCAPED.xml")));
}

// Sets up a MOD "A" whose pack says "first". The pack is written before the Backups object is
// built, as members are initialized in the order of their declaration.
struct BackupsTest : testing::Test {
    std::string Held() const { return Pack::Open(pack).ReadText("Config/Text").value(); }

    const std::string pack = WritePack(Folders::Mod("A") + Pack::FileName, "first");
    const Backups backups{"A"};
};

// Restore takes the backup to bring back and the name under which it first keeps the present
// state. So restoring "one" saves "second" as "before", and restoring "before" into "two" replaces
// that older backup with "first".
TEST_F(BackupsTest, AreMadeReplacedRestoredAndDeleted) {
    EXPECT_THAT(backups.List(), IsEmpty());
    backups.Make("one");
    WritePack(pack, "second");
    backups.Make("two");
    backups.Restore("one", "before");
    EXPECT_EQ(Held(), "first");
    backups.Restore("before", "two");
    EXPECT_EQ(Held(), "second");
    backups.Restore("two", "before");
    EXPECT_EQ(Held(), "first");
    // With no pack there is nothing to keep as "two". It still holds "first" from earlier and so
    // stays below "before" in the list.
    std::filesystem::remove(pack); // a MOD that no longer opens
    backups.Restore("before", "two");
    EXPECT_EQ(Held(), "second");

    Files::Replace(Folders::BackupDir("A") + ".three.bk", "what a kill has left");
    EXPECT_THAT(backups.List(), ElementsAre("before", "two", "one")) << "the latest first";
    // Deleting a backup that is already gone must do no harm.
    for (int times = 0; times < 2; ++times) backups.Delete("one");
    EXPECT_THAT(backups.List(), ElementsAre("before", "two"));
}

// Scripts and music belong to a backup; saved games and userInfo.bin do not, so a restore leaves
// the player's progress as it is.
TEST_F(BackupsTest, HoldTheWholeModButNoSavedGames) {
    const std::string troops = Folders::Mod("A") + "Scripts/Excel/DataForce.lua",
                      tune = Folders::Mod("A") + "Music/03.mp3", game = Folders::Mod("A") + "Save/SAVE01.bin",
                      wallet = Folders::Mod("A") + "userInfo.bin";
    backups.Make("without");
    for (const std::string& file : {troops, tune, game, wallet}) Files::Replace(file, "first");
    backups.Make("with");
    for (const std::string& file : {troops, tune, game, wallet}) Files::Replace(file, "second");
    backups.Restore("with", "before");
    EXPECT_EQ(Files::Read(troops), "first");
    EXPECT_EQ(Files::Read(tune), "first");
    EXPECT_EQ(Files::Read(game), "second");
    EXPECT_EQ(Files::Read(wallet), "second");
    // "without" was made before the files existed. Restoring it does not delete them, and the
    // present state goes into "with".
    backups.Restore("without", "with");
    EXPECT_EQ(Files::Read(tune), "first") << "what has come later stays";
    // "before" was kept when the files still said "second".
    backups.Restore("before", "without");
    EXPECT_EQ(Files::Read(tune), "second");
}

// A backup of the open MOD takes in the staged text, while the pack on disk stays as it was until
// the copy is restored.
TEST_F(BackupsTest, HoldWhatCouldNotBeSaved) {
    Folders::SetModName("A");
    Dm02ToModHandler::ReadPak(Folders::Mod());
    StageText("Config/Text", "unsaved");
    Backups("A").Make("copy");
    EXPECT_EQ(Held(), "first");
    backups.Restore("copy", "before");
    EXPECT_EQ(Held(), "unsaved");
}

// Two threads stand for the two windows. Each lists the backups between its own, so that a listing
// can meet the other's half-made one and must not take it for rubbish. The 200 files make each
// backup last long enough to overlap.
TEST_F(BackupsTest, OfTwoWindowsAreBothWhole) {
    for (int tune = 0; tune < 200; ++tune) Files::Replace(Folders::Mod("A") + "Music/" + std::to_string(tune), "tune");
    const auto makeAndList = [&](const char* name) {
        for (int times = 0; times < 5; ++times) {
            backups.Make(name);
            std::ignore = backups.List();
        }
    };
    std::thread other(makeAndList, "other");
    makeAndList("one");
    other.join();
    for (const char* name : {"one", "other"})
        EXPECT_EQ(Files::ListTree(Folders::BackupDir("A") + ".Files/" + name).size(), 200u) << name;
}

// Loose files are worth a backup even when the MOD has no pack.
TEST_F(BackupsTest, HoldFilesThatNoPackLiesBeside) {
    std::filesystem::remove(pack);
    const std::string poem = Folders::Mod("A") + "Poem.txt";
    Files::Replace(poem, "by hand");
    backups.Make("loose");
    Files::Replace(poem, "imported");
    backups.Restore("loose", "before");
    EXPECT_EQ(Files::Read(poem), "by hand");
}

// The tune has 20,000 bytes and the disk takes 10,000, so the restore fails on it after the
// present state was kept. Neither the pack nor the poem that came later may be lost, and once
// there is room the same restore succeeds.
TEST_F(BackupsTest, LeaveTheModAsItWasOnAFullDisk) {
    const std::string tune = Folders::Mod("A") + "Music/03.mp3", poem = Folders::Mod("A") + "Poem.txt";
    Files::Replace(tune, std::string(20'000, '1'));
    backups.Make("large");
    WritePack(pack, "second");
    std::filesystem::remove(tune);
    Files::Replace(poem, "second");
    {
        const FullDisk disk(10'000);
        EXPECT_ANY_THROW(backups.Restore("large", "before"));
    }
    EXPECT_EQ(Held(), "second");
    EXPECT_TRUE(Files::Exists(poem));
    backups.Restore("large", "before");
    EXPECT_EQ(Held(), "first");
}

// The child runs out of room in the midst of a backup and is killed there, so no destructor or
// handler can tidy up after it. The parent must not list what is left, and its next backup clears
// it away.
TEST_F(BackupsTest, OneThatAKillHasCutShortIsNotListed) {
    Files::Replace(Folders::Mod("A") + "Music/03.mp3", std::string(20'000, '1'));
    const pid_t child = fork();
    if (child == 0) {
        const FullDisk disk(10'000);
        // Turns the signal for too large a file into a kill. Set after FullDisk, so that this
        // handler is the one in force.
        std::signal(SIGXFSZ, [](int) { std::raise(SIGKILL); });
        backups.Make("half");
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    // Had the child ended by itself, the backup would not have been cut short and the rest would
    // prove nothing.
    ASSERT_TRUE(WIFSIGNALED(status));
    EXPECT_THAT(backups.List(), IsEmpty());
    backups.Make("whole");
    EXPECT_THAT(Files::ListTree(Folders::BackupDir("A")), ElementsAre(".Files/whole/Music/03.mp3", "whole"));
}

// A folder with a file in it now stands where the tune belongs, so the restore fails after the
// poem is already back. The message must then name the backup from which the former state can be
// had.
TEST_F(BackupsTest, ARestoreThatFailsHalfWayNamesWhatHoldsTheFormerState) {
    const std::string poem = Folders::Mod("A") + "Poem.txt", tune = Folders::Mod("A") + "Tune.mp3";
    for (const std::string& file : {poem, tune}) Files::Replace(file, "first");
    backups.Make("first");
    Files::Replace(poem, "second");
    std::filesystem::remove(tune);
    Files::Replace(tune + "/in its place", "");
    try {
        backups.Restore("first", "before");
        FAIL();
    } catch (const std::exception& failure) {
        EXPECT_THAT(failure.what(), AllOf(HasSubstr("只还原了一部分"), HasSubstr("「before」")));
    }
    EXPECT_EQ(Files::Read(poem), "first");
    backups.Restore("before", "between");
    EXPECT_EQ(Files::Read(poem), "second");
}

// Names that are empty or lead out of the backup folder are refused. A damaged backup or a full
// disk makes Restore fail without touching the pack, and the last check shows that no "before",
// "more" or temporary file is left.
TEST_F(BackupsTest, WhatFailsLeavesThePackAsItWas) {
    for (const char* name : {"", ".", "..", "../Dunmere.pak", "a/b", "a\\b"})
        EXPECT_ANY_THROW(backups.Make(name)) << name;
    backups.Make("sound");
    WritePack(pack, "second");
    Files::Replace(Folders::BackupDir("A") + "cut", "half a pack");
    EXPECT_ANY_THROW(backups.Restore("cut", "before"));
    {
        const FullDisk disk(100);
        EXPECT_ANY_THROW(backups.Restore("sound", "before"));
        EXPECT_ANY_THROW(backups.Make("more"));
    }
    EXPECT_EQ(Held(), "second");
    EXPECT_THAT(Files::ListTree(Folders::Mod("A")), ElementsAre("Backup/cut", "Backup/sound", Pack::FileName));
}

} // namespace
