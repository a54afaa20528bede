#include "config/GlobalConfig.h"
#include "config/Language.h"
#include "config/LuaDataManager.h"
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
        Write("dm02/Times9_System", "<YEAR>-230</YEAR>");
        Write("dm02/Times9_King", kings);
        Write("dm02/Times9_City", cities);
        Write("dm02/Times9_General", generals);
        Write("dm02/Times9_Path", roads);
    }

    void RunTable(const std::string& name, const std::string& data) {
        LuaScriptsLoader::Run({name + ".lua", "module(..., package.seeall) Data = " + data});
    }

    std::shared_ptr<MemoryResources> m_mod = std::make_shared<MemoryResources>();
};

} // namespace

TEST(Tables, TheGamesOwnLoadWithoutAComplaint) {
    LoadRealTables();
    EXPECT_EQ(Tables::Item.Get("青铜剑")->TYPE, "JEWEL_WEAPON");
    EXPECT_EQ(Tables::Force.Get("戈")->Force.at(1), -16);
    EXPECT_EQ(Tables::TerrainColor.Get("0")->Color, (Vec3{64, 160, 64}));
    EXPECT_THAT(Tables::GeneralMagicExtend.Get("白起")->Magic, ElementsAre(6, 27));
    EXPECT_THAT(Tables::Message.GetInfoByName(" GeneralLeave ")->Value, HasSubstr("解印而去"));
    EXPECT_EQ(Tables::ItemPriceNew.Keys(), Tables::ItemPrice.Keys());
    EXPECT_EQ(Tables::ItemPriceNew.ValueOr("青铜剑"), 20);
    ASSERT_EQ(Tables::DunmereSystem.Times.size(), 2u);

    std::vector<std::string> everybody;
    for (int era : {1, 2}) {
        ContentErrors errors;
        const EraTables tables = Tables::ReadEra(era, errors);
        EXPECT_THAT(errors, IsEmpty());
        EXPECT_GT(tables.Path.size(), tables.City.size());
        EXPECT_EQ(Tables::ReadEraCities(era).Keys(), tables.City.Keys());
        std::ranges::copy(tables.General.Keys(), std::back_inserter(everybody));
    }
    for (const auto& named : {Tables::GeneralLevelUp.Keys(), Tables::GeneralFace.Keys(), Tables::AssaultCG.Keys(),
                              Tables::GeneralMagicExtend.Keys(), Tables::GeneralHiddenAttributes.Keys()})
        for (const std::string& name : named) EXPECT_TRUE(std::ranges::count(everybody, name)) << name;
}

TEST(Tables, WithoutAnyDataAllAreEmptyAndTheConstantsServe) {
    Tables::Item.Put({.Name = "of the MOD before"});
    const ContentErrors errors = Tables::LoadConfigs();
    TakeErrors(); // the scripts' door misses its functions
    EXPECT_THAT(errors, testing::IsSupersetOf({"Item.xml: the MOD has no Config/dm02/Item",
                                               "DataForce.lua: its Data is missing or empty"}));
    EXPECT_THAT(Tables::Item, IsEmpty());
    EXPECT_GT(GlobalConfig::Data.DesignScreenHeight, 0);
    EXPECT_FALSE(Tables::Item.GetInfoByName(""));
    EXPECT_FALSE(Tables::ThingsHorse.GetInfoByName("7"));
    EXPECT_THAT(TakeErrors(), ElementsAre("战马名字不存在! key: 7"));
}

TEST_F(ModTables, ErrorsNameFileLineAndRow) {
    struct Case {
        std::string file, rows;
        ContentErrors errors;
    };
    const Case cases[] = {
        {"Extend/ItemPrice", "<R Name='青铜剑' Price=' +7 '/> <!-- sound --> text", {}},
        {"Extend/ItemPrice",
         "<R Name='青铜剑' Price='12a'/>\n\n<R Name='青铜箭' Price='99999999999'/>",
         {R"(ItemPrice.xml:2: item "青铜剑": Price "12a" is not a whole number)",
          R"(ItemPrice.xml:4: item "青铜箭": Price "99999999999" is not a whole number)",
          R"(ItemPrice.xml:4: item "青铜箭": Name "青铜箭" is not in Item; did you mean "青铜剑"?)"}},
        {"Extend/MusicInfo",
         "<R ID='1' description='a'/>\n<R ID='2' description='b'/>\n<R ID='1'/>",
         {R"(MusicInfo.xml:2: tune "1": nothing reads description; did you mean "Description"?)",
          R"(MusicInfo.xml:4: tune "1": replaces the row in line 2)"}},
        {"Extend/AideGroup",
         "<R ID='1' Skill='3'/>\n<R ID='2'><Skill>0</Skill><Skill>x</Skill><Skill>999</Skill></R>",
         {R"(AideGroup.xml:2: pair "1": Skill is a list: write <Skill>...</Skill> for each item)",
          R"(AideGroup.xml:3: pair "2": Skill "x" is not a whole number)",
          R"(AideGroup.xml:3: pair "2": Skill "999" is not in Magic)"}},
        {"Extend/TerrainColor",
         "<R Sequence='0' Color='1,red'/>",
         {R"(TerrainColor.xml:2: colour "0": Color "1,red" is not a point like 10,20)"}},
        {"Extend/TimesInfo",
         "<R Index='3' Name='1001' Description='7777'/>",
         {R"(TimesInfo.xml:2: era "3": the MOD has no Config/dm02/Times3_System)",
          R"(TimesInfo.xml:2: era "3": Description "7777" is not in LanguageUIText)"}},
        {"dm02/Dunmar_System",
         "<Times01>a, 甲</Times01>\n<Times02>乙</Times02>\n<Times04>d, 丁</Times04>",
         {"Dunmar_System.xml:3: Times02 needs a comma before the era's title",
          "Dunmar_System.xml:4: Times04 is not read, because Times03 is missing"}},
        // Hundreds of rows name items, and none of them adds a line.
        {"dm02/Item",
         "<R Name='甲'/>\n<R Name=乙/>",
         {"Item.xml:3: malformed XML (Error parsing element attribute); the file is left out"}},
    };
    for (const auto& [file, rows, errors] : cases) {
        Resources::SetOverlay(m_mod = std::make_shared<MemoryResources>());
        Write(file, rows);
        EXPECT_THAT(Tables::LoadConfigs(), ElementsAreArray(errors)) << rows;
        EXPECT_GT(Tables::Magic.size(), 100u);
    }
}

TEST_F(ModTables, WhatIsSoundStaysInTheOrderOfTheFile) {
    const auto kept = Tables::Item.Get("青铜剑");
    Write("dm02/Item", "<R Name='甲' TYPE='jewel_misc'/><R Name='乙' Skill='1'/><R/><R Name='丙'/><R Name='甲' HP='5' "
                       "TYPE='jewel_thing'/>");
    Write(
        "Extend/GeneralHiddenAttributes",
        "<R Name='白起'><Wise>1</Wise><Wise>2<b>4</b></Wise><Wise>3</Wise><Chance>x</Chance><Chance> 5 </Chance></R>");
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
    Write("dm02/Item", "<R Name='铁剑' Sprite='JEWEL/stiletto'/><R Name='青铜剑' Sprite='JEWEL/铁剑'/>"
                       "<R Name='柳叶剑' Sprite='~/mine'/><R Name='甲' Sprite='JEWEL/mine'/>");
    Tables::LoadConfigs();
    std::vector<std::string> pictures;
    for (const auto& [name, item] : Tables::Item) pictures.push_back(item->Sprite);
    EXPECT_THAT(pictures, ElementsAre("JEWEL/铁剑", "JEWEL/铁剑", "~/mine", "JEWEL/mine"));
}

TEST_F(ModTables, ScriptTablesLoseOnlyWhatIsBroken) {
    RunTable("DataBattle",
             R"({ ["方"] = { ShortName = "other", ID = 1, Name = "方阵", Icon = "", Battle = { "1", "", 3 } },
                                ["圆"] = { ID = "2.5", Icon = "", Battle = { "x" } }, stray = 7 })");
    RunTable("DataGlobalConfig", "{ DataGlobalConfig.Data[1] }");
    LuaScriptsLoader::Run(
        {"Mod.lua", "local row = DataGlobalConfig.Data[1] row.Thief = '贼' row.AnimationSpeed = 'fast'"});
    Write("dm02/Item", "");
    EXPECT_THAT(Tables::LoadConfigs(),
                UnorderedElementsAre(R"(DataGlobalConfig.lua: AnimationSpeed "fast" is not a number)",
                                     R"(DataBattle.lua: formation "圆": ID "2.5" is not a whole number)",
                                     R"(DataBattle.lua: formation "圆": Name is missing)",
                                     R"(DataBattle.lua: formation "圆": Battle "x" is not a whole number)",
                                     testing::StartsWith(R"(DataBattle.lua: "stray" is )")));
    EXPECT_THAT(Tables::Battle.Keys(), UnorderedElementsAre("方", "圆"));
    EXPECT_THAT(Tables::Battle.Get("方")->Battle, ElementsAre(1, 0, 3));
    EXPECT_EQ(GlobalConfig::Data.Thief, "贼");
    EXPECT_GT(GlobalConfig::Data.AnimationSpeed, 0);
}

TEST_F(ModTables, AnEraIsCheckedInItselfAndAgainstTheTables) {
    WriteEra(
        "<!-- counts -->\n<R NAME='赵王迁' FLAGNUM='999'/>",
        "<R NAME='邯郸' KING='赵王' MAJOR='李牧' POS='1,x' MONEY='many'/>\n<R NAME='代' MAJOR='李牧' WISE='赵王迁'/>",
        "<R NAME='李牧' CITY='邯郸' POS='未 邯单 邯单' Weapon='青铜箭' Force='戈' UseForce='象' SKILL='1,8,5'/>\n"
        "<R NAME='赵王迁' UseForce='戈' Status='登' WISESKILL='1,500'/>",
        "<!-- counts -->\n<R Start='邯郸' End='晋阳' Point=' 1,2 3 '/>");
    ContentErrors errors;
    const EraTables era = Tables::ReadEra(9, errors);
    EXPECT_THAT(
        errors,
        ElementsAre(R"(Times9_King.xml:3: king "赵王迁": FLAGNUM "999" is not in Things_Flags)",
                    R"(Times9_City.xml:2: city "邯郸": KING "赵王" is not in Times9_King; did you mean "赵王迁"?)",
                    R"(Times9_City.xml:2: city "邯郸": MONEY "many" is not a whole number)",
                    R"(Times9_City.xml:2: city "邯郸": POS "1,x" is not a point like 10,20)",
                    R"(Times9_General.xml:2: general "李牧": POS "邯单" is not in Times9_City; did you mean "邯郸"?)",
                    R"(Times9_General.xml:2: general "李牧": Weapon "青铜箭" is not in Item; did you mean "青铜剑"?)",
                    R"(Times9_General.xml:2: general "李牧": UseForce "象" is not in DataForce)",
                    R"(Times9_General.xml:2: general "李牧": SKILL "1,8,5" is not a list of level,id pairs)",
                    R"(Times9_General.xml:3: general "赵王迁": WISESKILL "500" is not in Wise)",
                    R"(Times9_Path.xml:3: road "2": End "晋阳" is not in Times9_City)",
                    R"(Times9_Path.xml:3: road "2": Point "3" is not a point like 10,20)",
                    R"(Times9_City.xml:3: city "代": MAJOR "李牧" already has a post in 邯郸)",
                    R"(Times9_City.xml:3: city "代": WISE "赵王迁" rules another force)",
                    R"(Times9_King.xml:3: king "赵王迁": the ruler's CITY is none of his own; the force is left out)"));
    EXPECT_EQ(era.TimesSystem.YEAR, "-230");
    EXPECT_EQ(era.King.Get("赵王迁")->Index, "1");
    EXPECT_EQ(era.Path.Get("2")->Point, "1,2 3");
    EXPECT_EQ(era.City.Get("邯郸")->POS, "") << "it would stop the building of the city";
    const auto general = era.General.Get("李牧");
    EXPECT_TRUE(Tables::Force.Contains(general->UseForce));
    EXPECT_EQ(general->Force, general->UseForce);
}

TEST(Tables, ScriptsReadThem) {
    LoadRealTables();
    EXPECT_THAT(LuaScriptsLoader::Run({"Test.lua", R"(
        local sword = LuaDataManager.Item:GetInfoByName("青铜剑")
        assert(sword.TYPE == "JEWEL_WEAPON" and LuaDataManager.Item.Data["青铜剑"].STR == sword.STR)
        assert(LuaDataManager.Item:GetItemList()[0] == "青铜剑")
        assert(LuaDataManager.ItemPriceNew["青铜剑"] == 20 and LuaDataManager.DunmereSystem.Times.Count == 2)
        assert(GlobalConfig.Data.Thief == "盗跖" and GlobalConfig.PlayerName == "玩家所选的势力")
        assert(Utility.GetLanguageText(3) == "音乐：开" and Utility.GetLanguageText("3") == "3")
        assert(not pcall(function() GlobalConfig.ServerDress = "http://elsewhere/" end))
        GlobalConfig.Data.MonthTime = 999
        LuaDataManager.LoadConfigs()
        assert(GlobalConfig.Data.MonthTime == 999, "a script's constant stays")
        GlobalConfig.LoadConfig()
        assert(GlobalConfig.Data.MonthTime ~= 999)
        assert(sword.Name == "青铜剑"))"}),
                IsEmpty());
}

TEST(Language, TextsFollowTheSelectedLanguage) {
    Tables::LanguageUIText.Put({152, "公元 ", "Year "});
    Tables::LanguageCN2EN.Put({"咸阳", "Xianyang"});
    EXPECT_EQ(Utility::YearText(-300), "前300年");
    EXPECT_EQ(Utility::YearText(0), "0年");
    EXPECT_EQ(Utility::YearText(184), "公元 184年");
    EXPECT_EQ(Utility::GetLanguageText("咸阳"), "咸阳");
    EXPECT_EQ(Utility::GetLanguageText(7), "");
    SelectLanguage(LanguageType::EN);
    EXPECT_EQ(Utility::YearText(184), "Year 184");
    EXPECT_EQ(Utility::GetLanguageText("咸阳"), "Xianyang");
    EXPECT_EQ(Utility::GetLanguageText("邯郸"), "邯郸");
}
