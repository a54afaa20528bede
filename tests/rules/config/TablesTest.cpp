/*
 * Loads the game's tables, alone or with a MOD's files laid over them, and checks the values and
 * the exact complaints. The fixture loads the real tables first and then sets an overlay in
 * memory; a test writes its files there and loads again, so the differences come from those files.
 * Tables and constants are shared by the whole program, which is why rows kept from an earlier
 * load are tested as well. Eras are read separately, into a value of their own, and checked
 * against the tables loaded before.
 */
#include "config/ContentReport.h"
#include "config/GlobalConfig.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/pack/Pack.h"
#include "core/script/LuaScriptsLoader.h"
#include "engine/Resources.h"
#include "tests/rules/Support.h"
#include "tests/rules/config/Content.h"

using testing::ElementsAre;
using testing::ElementsAreArray;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using Tables = LuaDataManager;

namespace {

// The game's own tables, with some files replaced as a MOD would.
class ModTables : public testing::Test {
protected:
    // The order matters: the real load must pass without complaint, so the overlay comes after it.
    // The overlay is shared with the resources, so files added later count at the next load.
    void SetUp() override {
        LoadRealTables();
        Resources::SetOverlay(m_mod);
    }

    // The rows begin in line 2.
    void Write(const std::string& name, const std::string& rows) {
        m_mod->Add("Config/" + name, "<root>\n" + rows + "\n</root>");
    }

    void WriteEra(const std::string& kings, const std::string& cities, const std::string& generals,
                  const std::string& roads) {
        // Uses era 9 throughout. The system file gets just a year, as the checks concern the other
        // four.
        Write("dm02/Times9_System", "<YEAR>-230</YEAR>");
        Write("dm02/Times9_King", kings);
        Write("dm02/Times9_City", cities);
        Write("dm02/Times9_General", generals);
        Write("dm02/Times9_Path", roads);
    }

    // Replaces a script table as a whole. A test that wants to change single rows runs a script of
    // its own instead.
    void RunTable(const std::string& name, const std::string& data) {
        LuaScriptsLoader::Run({name + ".lua", "module(..., package.seeall) Data = " + data});
    }

    std::shared_ptr<MemoryResources> m_mod = std::make_shared<MemoryResources>();
};

} // namespace

TEST(Tables, TheGamesOwnLoadWithoutAComplaint) {
    LoadRealTables();
    EXPECT_EQ(Tables::Item.Get("青铜剑")->TYPE, "JEWEL_WEAPON");
    EXPECT_LT(Tables::Force.Get("戈")->Force.at(1), 0);
    EXPECT_EQ(Tables::TerrainColor.Get("0")->Color, (Vec3{64, 160, 64}));
    EXPECT_THAT(Tables::GeneralMagicExtend.Get("白起")->Magic, ElementsAre(6, 27));
    // The key is found in spite of the spaces around it.
    EXPECT_THAT(Tables::Message.GetInfoByName(" GeneralLeave ")->Value, HasSubstr("解印而去"));
    EXPECT_EQ(Tables::ItemPriceNew.Keys(), Tables::ItemPrice.Keys());
    EXPECT_EQ(Tables::ItemPriceNew.ValueOr("青铜剑"), 10);
    ASSERT_EQ(Tables::DunmereSystem.Times.size(), 2u);

    // Collects the generals of both eras, because a row about a general is right if he appears in
    // either of them.
    std::vector<std::string> everybody;
    for (int era : {1, 2}) {
        ContentErrors errors;
        const EraTables tables = Tables::ReadEra(era, errors);
        EXPECT_THAT(errors, IsEmpty());
        EXPECT_GT(tables.Path.size(), tables.City.size());
        // The short way of reading just the cities must agree with the full one, in its order too.
        EXPECT_EQ(Tables::ReadEraCities(era).Keys(), tables.City.Keys());
        std::ranges::copy(tables.General.Keys(), std::back_inserter(everybody));
    }
    for (const auto& named : {Tables::GeneralLevelUp.Keys(), Tables::GeneralFace.Keys(), Tables::AssaultCG.Keys(),
                              Tables::GeneralMagicExtend.Keys(), Tables::GeneralHiddenAttributes.Keys()})
        for (const std::string& name : named) EXPECT_TRUE(std::ranges::count(everybody, name)) << name;
}

TEST(Tables, WithoutAnyDataAllAreEmptyAndTheConstantsServe) {
    // A row from an earlier load, which the next one has to remove even though it finds no file to
    // put in its place.
    Tables::Item.Put({.Name = "of the MOD before"});
    const ContentErrors errors = Tables::LoadConfigs();
    TakeErrors(); // the scripts' door misses its functions
    // Compares with a superset: many tables are missing here, and two of them, one from XML and
    // one from a script, stand for the rest.
    EXPECT_THAT(LinesOf(errors),
                testing::IsSupersetOf({"Item.xml: 「物品」表缺失", "DataForce.lua: 「兵种」表没有内容"}));
    EXPECT_THAT(Tables::Item, IsEmpty());
    EXPECT_GT(GlobalConfig::Data.DesignScreenHeight, 0);
    EXPECT_FALSE(Tables::Item.GetInfoByName(""));
    EXPECT_FALSE(Tables::ThingsHorse.GetInfoByName("7"));
    // Of the two failed lookups only this one logs. The errors taken above were cleared, so they
    // do not show up here.
    EXPECT_THAT(TakeErrors(), ElementsAre("战马名字不存在! key: 7"));
}

TEST_F(ModTables, TextsOfButtonsThatItLacksAreTheGames) {
    // Remembered before the MOD's file is read. That file has text 153 alone, so 152 must still
    // come from the game.
    const std::string game = Utility::GetLanguageText(152);
    Write("Language/LanguageUIText", "<R ID='153' CN='自己的'/>");
    Tables::LoadConfigs();
    EXPECT_THAT(std::pair(Utility::GetLanguageText(152), Utility::GetLanguageText(153)), testing::Pair(game, "自己的"));
}

TEST_F(ModTables, ErrorsNameFileLineAndRow) {
    struct Case {
        std::string file, rows;
        std::vector<std::string> errors;
    };
    const Case cases[] = {
        {"Extend/ItemPrice", "<R Name='青铜剑' Price=' +7 '/> <!-- sound --> text", {}},
        {"Extend/ItemPrice",
         "<R Name='青铜剑' Price='12a'/>\n\n<R Name='青铜箭' Price='99999999999'/>",
         {"ItemPrice.xml:2 Price: 物价「青铜剑」的价格「12a」不是整数",
          "ItemPrice.xml:4 Price: 物价「青铜箭」的价格「99999999999」不是整数",
          "ItemPrice.xml:4 Name: 物价「青铜箭」的物品「青铜箭」不是已有的物品，是不是「青铜剑」？"}},
        {"Extend/MusicInfo",
         "<R ID='1' description='a'/>\n<R ID='2' description='b'/>\n<R ID='1'/>",
         {"MusicInfo.xml:2 description: 乐曲「1」的 description 不是游戏认识的栏目，是不是「Description」？",
          "MusicInfo.xml:4: 乐曲「1」与第 2 行的重复，以后一项为准"}},
        {"Extend/AideGroup",
         "<R ID='1' Skill='3'/>\n<R ID='2'><Skill>0</Skill><Skill>x</Skill><Skill>999</Skill></R>",
         {"AideGroup.xml:2 Skill: 副将搭配「1」的 Skill 可有多项，每项请写成 <Skill>…</Skill>",
          "AideGroup.xml:3 Skill: 副将搭配「2」的 Skill「x」不是整数",
          "AideGroup.xml:3 Skill: 副将搭配「2」的 Skill「999」不是已有的武将技"}},
        {"Extend/TerrainColor",
         "<R Sequence='0' Color='1,red'/>",
         {"TerrainColor.xml:2 Color: 地形颜色「0」的 Color「1,red」不是坐标（如 10,20）"}},
        {"Extend/TimesInfo",
         "<R Index='3' Name='1001' Description='7777'/>",
         {"TimesInfo.xml:2 Description: 剧本「3」的 Description「7777」不是已有的界面文字",
          "TimesInfo.xml:2: 剧本「3」没有剧本文件 Config/dm02/Times3_System"}},
        {"dm02/Message",
         "<Harvest>{0}大熟，{7}。</Harvest>\n<Own>{7}</Own>",
         {"Message.xml:2: 对话文字「Harvest」里的 {7} 会原样显示，游戏不填它"}},
        {"dm02/Message",
         "<Harvest>{" + std::string(1'000'000, '7') + " {} {7}</Harvest>",
         {"Message.xml:2: 对话文字「Harvest」里的 {7} 会原样显示，游戏不填它"}},
        {"dm02/Dunmar_System",
         "<Times01>a, 甲</Times01>\n<Times02>乙</Times02>\n<Times04>d, 丁</Times04>",
         {"Dunmar_System.xml:3 Times02: 「剧本列表」表的 Times02 须在剧本名称之前写一个半角逗号",
          "Dunmar_System.xml:4 Times04: 「剧本列表」表的 Times04 没有读取，因为缺少 Times03"}},
        // Hundreds of rows name items, and none of them adds a line.
        {"dm02/Item",
         "<R Name='甲'/>\n<R Name=乙/>",
         {"Item.xml:3: 「物品」表不是完整的 XML，没有读取（Error parsing element attribute）"}},
    };
    for (const auto& [file, rows, errors] : cases) {
        // A new overlay for each case, or the files of the cases before would add their
        // complaints.
        Resources::SetOverlay(m_mod = std::make_shared<MemoryResources>());
        Write(file, rows);
        EXPECT_THAT(LinesOf(Tables::LoadConfigs()), ElementsAreArray(errors)) << rows;
        // One faulty file must not cost the other tables their rows.
        EXPECT_GT(Tables::Magic.size(), 100u);
    }
}

TEST_F(ModTables, WhatIsSoundStaysInTheOrderOfTheFile) {
    // Holds a row across the reload. The last check finds it unchanged, although its table has
    // long been filled anew.
    const auto kept = Tables::Item.Get("青铜剑");
    // The name that comes twice takes its values from the later row but keeps the place of the
    // first, the row without a name is dropped, and types are put into capitals. The item with a
    // skill is missing from the item list but not from the table.
    Write("dm02/Item", "<R Name='甲' TYPE='jewel_misc'/><R Name='乙' Skill='1'/><R/><R Name='丙'/><R Name='甲' HP='5' "
                       "TYPE='jewel_thing'/>");
    // Text inside nested tags is joined, so 2 and 4 become 24. Of the two chances x turns into 0
    // and 5 is kept, and the list is filled up to three with another 0.
    Write(
        "Extend/GeneralHiddenAttributes",
        "<R Name='白起'><Wise>1</Wise><Wise>2<b>4</b></Wise><Wise>3</Wise><Chance>x</Chance><Chance> 5 </Chance></R>");
    // A byte order mark and blank space before the XML declaration must not stop the reading.
    m_mod->Add("Config/dm02/Message", "\xEF\xBB\xBF \n<?xml version='1.0'?><root><Hello>a<i>b</i></Hello></root>");
    Tables::LoadConfigs();

    EXPECT_THAT(Tables::Item.Keys(), ElementsAre("甲", "乙", "丙"));
    EXPECT_THAT(Tables::Item.GetItemList(), ElementsAre("甲", "丙"));
    EXPECT_EQ(Tables::Item.Get("甲")->TYPE, "JEWEL_THING");
    EXPECT_EQ(Tables::Item.Get("丙")->Skill, "") << "nothing is left over from the row before";
    EXPECT_THAT(Tables::GeneralHiddenAttributes.Get("白起")->Wise, ElementsAre("1", "24", "3"));
    EXPECT_THAT(Tables::GeneralHiddenAttributes.Get("白起")->Chance, ElementsAre(0, 5, 0));
    EXPECT_EQ(Tables::Message.Get("Hello")->Value, "ab");
    EXPECT_EQ(kept->Name, "青铜剑");
}

TEST_F(ModTables, AnItemWhosePictureIsGoneShowsTheOneOfItsName) {
    // In turn: a picture that is gone, replaced by the one of the item's name; one that exists and
    // stays, though it is named after another item; one from the player's folder, left alone; and
    // one that is gone with none of the item's name to replace it, so the path stays as written.
    Write("dm02/Item", "<R Name='铁剑' Sprite='JEWEL/stiletto'/><R Name='青铜剑' Sprite='JEWEL/铁剑'/>"
                       "<R Name='柳叶剑' Sprite='~/mine'/><R Name='甲' Sprite='JEWEL/mine'/>");
    Tables::LoadConfigs();
    std::vector<std::string> pictures;
    for (const auto& [name, item] : Tables::Item) pictures.push_back(item->Sprite);
    EXPECT_THAT(pictures, ElementsAre("JEWEL/铁剑", "JEWEL/铁剑", "~/mine", "JEWEL/mine"));
}

TEST_F(ModTables, ScriptTablesLoseOnlyWhatIsBroken) {
    // Numbers may be given as text, and an empty one becomes 0 without complaint. The second row
    // has three faults and is still kept; the stray 7 is no row at all and is dropped.
    RunTable("DataBattle",
             R"({ ["方"] = { ShortName = "other", ID = 1, Name = "方阵", Icon = "", Battle = { "1", "", 3 } },
                                ["圆"] = { ID = "2.5", Icon = "", Battle = { "x" } }, stray = 7 })");
    // Keeps the game's own first row, which the next script then changes in two places.
    RunTable("DataGlobalConfig", "{ DataGlobalConfig.Data[1] }");
    LuaScriptsLoader::Run(
        {"Mod.lua", "local row = DataGlobalConfig.Data[1] row.Thief = '贼' row.AnimationSpeed = 'fast'"});
    Write("dm02/Item", "");
    // The order is left open, because Lua does not promise one when it goes through a table by
    // keys.
    EXPECT_THAT(
        LinesOf(Tables::LoadConfigs()),
        UnorderedElementsAre("DataGlobalConfig.lua AnimationSpeed: 「游戏常数」表的 AnimationSpeed「fast」不是数字",
                             "DataBattle.lua ID: 阵型「圆」的编号「2.5」不是整数",
                             "DataBattle.lua Name: 阵型「圆」的名称没有填写",
                             "DataBattle.lua Battle: 阵型「圆」的相克「x」不是整数",
                             testing::StartsWith("DataBattle.lua: 阵型「stray」是 ")));
    EXPECT_THAT(Tables::Battle.Keys(), UnorderedElementsAre("方", "圆"));
    EXPECT_THAT(Tables::Battle.Get("方")->Battle, ElementsAre(1, 0, 3));
    EXPECT_EQ(GlobalConfig::Data.Thief, "贼");
    // The unreadable speed is refused by itself: the constant keeps a usable value, while the
    // other change to the same row is taken over.
    EXPECT_GT(GlobalConfig::Data.AnimationSpeed, 0);
}

TEST_F(ModTables, ATroopKindNeedsAFigureOfTheGame) {
    // Two rows are changed but one is reported: a wrong name among the game's figures draws a
    // complaint, a path that leads elsewhere does not.
    LuaScriptsLoader::Run({"Mod.lua", "local rows = DataForce.Data rows['戈'].Spine = 'Figures/infantry/spears' "
                                      "rows['剑'].Spine = 'Another/Edition'"});
    EXPECT_THAT(LinesOf(Tables::LoadConfigs()),
                ElementsAre("DataForce.lua Spine: 兵种「戈」的形象「Figures/infantry/spears」不是已有的形象，"
                            "是不是「Figures/infantry/spear」？"));
}

TEST_F(ModTables, AnEraIsCheckedInItselfAndAgainstTheTables) {
    WriteEra(
        "<!-- counts -->\n<R NAME='赵王迁' FLAGNUM='999'/>",
        "<R NAME='邯郸' KING='赵王' MAJOR='李牧' POS='1,x' MONEY='many'/>\n<R NAME='代' MAJOR='李牧' WISE='赵王迁'/>",
        "<R NAME='李牧' CITY='邯郸' POS='未 邯单 邯单' Weapon='青铜箭' Force='戈' UseForce='象' SKILL='1,8,5'/>\n"
        "<R NAME='赵王迁' UseForce='戈' CITY='代' Status='登' WISESKILL='1,500'/>",
        "<!-- counts -->\n<R Start='邯郸' End='晋阳' Point=' 1,2 3 '/>");
    ContentErrors errors;
    const EraTables era = Tables::ReadEra(9, errors);
    // Complaints about single fields come first, file by file. Those that need several tables
    // follow, such as an officer with posts in two cities or a king without any.
    EXPECT_THAT(
        LinesOf(errors),
        ElementsAre("Times9_King.xml:3 FLAGNUM: 君主「赵王迁」的旗帜「999」不是已有的旗帜",
                    "Times9_City.xml:2 KING: 城市「邯郸」的所属君主「赵王」不是本时代的君主，是不是「赵王迁」？",
                    "Times9_City.xml:2 MONEY: 城市「邯郸」的金钱「many」不是整数",
                    "Times9_City.xml:2 POS: 城市「邯郸」的位置「1,x」不是坐标（如 10,20）",
                    "Times9_General.xml:2 POS: 武将「李牧」的出现地点「邯单」不是本时代的城市，是不是「邯郸」？",
                    "Times9_General.xml:2 Weapon: 武将「李牧」的武器「青铜箭」不是已有的物品，是不是「青铜剑」？",
                    "Times9_General.xml:2 UseForce: 武将「李牧」的当前兵种「象」不是已有的兵种",
                    "Times9_General.xml:2 SKILL: 武将「李牧」的武将技「1,8,5」不是成对的等级与编号",
                    "Times9_General.xml:3 WISESKILL: 武将「赵王迁」的军师技「500」不是已有的军师技",
                    "Times9_Path.xml:3 End: 道路「邯郸 — 晋阳」的终点「晋阳」不是本时代的城市",
                    "Times9_Path.xml:3 Point: 道路「邯郸 — 晋阳」的路径点「3」不是坐标（如 10,20）",
                    "Times9_City.xml:3 MAJOR: 城市「代」的太守「李牧」已在「邯郸」任职",
                    "Times9_City.xml:3 WISE: 城市「代」的军师「赵王迁」是另一势力的君主",
                    "Times9_King.xml:3: 君主「赵王迁」没有城市，这个势力不会出现",
                    "Times9_City.xml:3: 城市「代」没有君主，在此任职的人开局时都将在野：赵王迁"));
    EXPECT_EQ(era.TimesSystem.YEAR, "-230");
    // Kings are counted from 0 and roads from 1, and the comment before them counts as well. So
    // the first king has 1 and the first road 2.
    EXPECT_EQ(era.King.Get("赵王迁")->Index, "1");
    // The point that is no coordinate is reported but stays in the text; only the spaces at the
    // ends are cut off. A city's bad position, in contrast, is emptied.
    EXPECT_EQ(era.Path.Get("2")->Point, "1,2 3");
    EXPECT_EQ(era.City.Get("邯郸")->POS, "") << "it would stop the building of the city";
    const auto general = era.General.Get("李牧");
    // The unknown kind of troops gives way to the general's basic one, so whoever looks it up
    // finds a row.
    EXPECT_TRUE(Tables::Force.Contains(general->UseForce));
    EXPECT_EQ(general->Force, general->UseForce);
}

TEST(Tables, ScriptsReadThem) {
    LoadRealTables();
    // The asserts run inside the script, and a failed one comes back as an error, hence the empty
    // result. Lists are counted from 0 here, unlike Lua's own. A changed constant outlives the
    // loading of the tables and is reset by GlobalConfig.LoadConfig. A table read by hand holds
    // rows of its own, not those of the shared one. The row fetched at the start is used again
    // after the reload and must still be readable.
    EXPECT_THAT(LuaScriptsLoader::Run({"Test.lua", R"(
        local sword = LuaDataManager.Item:GetInfoByName("青铜剑")
        assert(sword.TYPE == "JEWEL_WEAPON" and LuaDataManager.Item.Data["青铜剑"].STR == sword.STR)
        assert(LuaDataManager.Item:GetItemList()[0] == "青铜剑")
        assert(LuaDataManager.ItemPriceNew["青铜剑"] == 10 and LuaDataManager.DunmereSystem.Times.Count == 2)
        assert(GlobalConfig.Data.Thief == "盗跖" and GlobalConfig.PlayerName == "玩家所选的势力")
        assert(Utility.GetLanguageText(3) == "音乐：开" and Utility.GetLanguageText("3") == "3")
        assert(not pcall(function() GlobalConfig.ServerDress = "http://elsewhere/" end))
        GlobalConfig.Data.MonthTime = 999
        LuaDataManager.LoadConfigs()
        assert(GlobalConfig.Data.MonthTime == 999, "a script's constant stays")
        GlobalConfig.LoadConfig()
        assert(GlobalConfig.Data.MonthTime ~= 999)
        local other = XMLReadMagic("Config/dm02/Magic")
        assert(other:GetInfoByName("11").NAME == LuaDataManager.Magic["11"].NAME and other["11"] ~= LuaDataManager.Magic["11"])
        assert(XMLReadItem("Config/dm02/Item"):GetItemList()[0] == "青铜剑")
        assert(XMLReadDunmereSystem.GetData("Config/dm02/Dunmar_System").Times.Count == 2)
        assert(sword.Name == "青铜剑")
        local group, troops = LuaDataManager.MagicGroup["48"], LuaDataManager.Force["戈"]
        group.Group:Add(group.Sequence .. "x")
        troops.BlueID = troops.BlueID + 1
        assert(group.Group[group.Group.Count - 1] == "48x" and type(troops.BlueID) == "number"))"}),
                IsEmpty());
}

TEST(Language, TextsFollowTheSelectedLanguage) {
    // Each row holds the key, the Chinese text and, last, the English one. Number 152 is put
    // before years above 0; years below use a prefix of their own and 0 has none.
    Tables::LanguageUIText.Put({152, "公元 ", "Year "});
    Tables::LanguageCN2EN.Put({"咸阳", "Xianyang"});
    EXPECT_EQ(Utility::YearText(-300), "前300年");
    EXPECT_EQ(Utility::YearText(0), "0年");
    EXPECT_EQ(Utility::YearText(184), "公元 184年");
    EXPECT_EQ(Utility::GetLanguageText("咸阳"), "咸阳");
    // An unknown number gives an empty text, whereas an unknown name is returned as it is, so a
    // place without a translation can still be read.
    EXPECT_EQ(Utility::GetLanguageText(7), "");
    SelectLanguage(LanguageType::EN);
    EXPECT_EQ(Utility::YearText(184), "Year 184");
    EXPECT_EQ(Utility::GetLanguageText("咸阳"), "Xianyang");
    EXPECT_EQ(Utility::GetLanguageText("邯郸"), "邯郸");
}

TEST(KeySet, GuessesWhatWasMeantButNotWhatWasDeleted) {
    // The guess needs the game's own names to tell a slip of the pen from a city that the MOD left
    // out.
    Pack::OpenBuiltIn();
    const KeySet cities("本时代的城市", {"南郑", "邯郸"});
    // Both wrong names share one of two characters with a city in the set. The first is unknown to
    // the game and taken for a slip; the second is a real city there, so pointing to a similar one
    // would mislead.
    EXPECT_EQ(cities.Objection("邯单"), "「邯单」不是本时代的城市，是不是「邯郸」？");
    EXPECT_EQ(cities.Objection("新郑"), "「新郑」不是本时代的城市") << "a city of the game's own";
}
