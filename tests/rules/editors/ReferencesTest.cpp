#include "editors/mod/rules/References.h"
#include "config/LuaDataManager.h"
#include "editors/mod/rules/ModLists.h"
#include "editors/mod/rules/TableFiles.h"
#include "tests/rules/Support.h"
#include "tests/rules/config/Content.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/MyPathfinding.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class References : public testing::Test {
protected:
    void SetUp() override { LoadRealTables(); }

    // One list's life.
    struct Edit {
        const EditedTable& table;
        TableMap rows = table.Load().value();
        Renames renames;

        Edit& Rename(const std::string& from, const std::string& to) {
            rows[from].begin()->second = to;
            EXPECT_TRUE(rows.Rename(from, to));
            NoteRename(renames, from, to);
            return *this;
        }
        Edit& Delete(const std::string& key) {
            EXPECT_TRUE(rows.Remove(key)) << key;
            NoteDelete(renames, key);
            return *this;
        }
        Edit& Set(const std::string& key, const std::string& field, const std::string& value) {
            rows[key][field] = value;
            return *this;
        }
        Edit& Copy(const std::string& from, const std::string& to) {
            (rows[to] = EditedTable::Named(table.name).Load()->ValueOr(from)).begin()->second = to;
            return *this;
        }
        // The game must have nothing to complain of, in any era, but events that name what is deleted.
        // Answers how many of those. Ends in the first era.
        int Save() {
            StoreWithReferences(table, rows, renames);
            ContentErrors faults = LuaDataManager::LoadConfigs();
            for (const auto& [gate, challenge] : LuaDataManager::Fuben)
                LuaDataManager::ReadEra(challenge->Index, faults);
            EXPECT_THAT(faults, IsEmpty());
            for (int era : {2, 1}) EXPECT_TRUE(GamePublic::Instance().LoadTimesInfo(era).done);
            const Names errors = TakeErrors();
            EXPECT_THAT(errors, testing::Each(testing::StartsWith("HistoryEvents")));
            return errors.size();
        }
    };
    static Edit Open(const std::string& table) { return {EditedTable::Named(table)}; }

    static const DataGeneral& Row(const std::string& general) { return EraInPlay::Tables().General.At(general); }
    static size_t RoadsAt(const std::string& city) {
        return std::ranges::count_if(MyPathfinding::Instance().Roads(), [&](const auto& road) {
            return road.second->Start == city || road.second->End == city;
        });
    }
};

TEST_F(References, ARenamedCityKeepsItsPeopleAndRoads) {
    TableMap roads = ModEditorHelper::LoadRows(EditedEra::File("Path")).value();
    roads["twin"] = roads["0"]; // the same points
    roads["twin"]["Start"] = "咸阳";
    ModEditorHelper::StageConfig(EditedEra::File("Path"), roads);
    const auto otherEra = ModEditorHelper::LoadText("Config/dm02/Times2_General");
    Open("City").Save();
    const size_t roadsBefore = RoadsAt("咸阳");

    EXPECT_EQ(Open("City").Rename("咸阳", "长安").Save(), 0);
    EXPECT_EQ(RoadsAt("长安"), roadsBefore);
    EXPECT_EQ(MyPathfinding::Instance().Roads().size(), roads.size());
    EXPECT_EQ(General("宣太后").City(), "长安");
    EXPECT_EQ(General("宣太后").Pos.back(), "长安");
    EXPECT_EQ(ModEditorHelper::LoadText("Config/dm02/Times2_General"), otherEra);
}

TEST_F(References, ARenamedGeneralKeepsThronePostsKinAndEvents) {
    Edit generals = Open("General");
    generals.Set("白起", "LoyalKing", "秦昭襄王").Rename("秦昭襄王", "嬴稷").Rename("宣太后", "芈八子");
    EXPECT_EQ(generals.Save(), 0);
    EXPECT_EQ(City("咸阳").King(), "嬴稷");
    EXPECT_EQ(EraInPlay::Tables().City.At("咸阳").MAJOR, "嬴稷");
    EXPECT_EQ(Row("嬴稷").BLOOD, "芈八子");
    EXPECT_EQ(Row("白起").LoyalKing, "嬴稷");
}

TEST_F(References, EventsTellANumberFromANameThatLooksLikeOne) {
    const auto events = [] { return ModEditorHelper::LoadText("Config/Extend/HistoryEvents1").value(); };
    Open("General").Rename("白起", "-293").Save(); // the year of his battle
    EXPECT_EQ(Open("General").Rename("-293", "公孙起").Save(), 0);
    EXPECT_THAT(events(), testing::ContainsRegex(R"(<YearNum Type="." Value="-293")"));
}

TEST_F(References, GodsHiddenCitiesAndGatesStayWhatTheyAreInEveryEra) {
    const auto gods = [] { return ModLists::LoadNames(ModLists::Gods); };
    ModLists::StageName(ModLists::HiddenCities, ModLists::NoName, "雍");
    Open("General").Rename("饕餮", "甲").Save();
    Open("General").Rename("甲", "乙").Save();
    EXPECT_THAT(gods(), ElementsAre("饕餮", "乙"));
    Open("General").Rename("乙", "齐王建").Save(); // who rules in the second era
    EXPECT_THAT(gods(), ElementsAre("饕餮", "乙"));

    Open("City").Rename("涿鹿", "古原").Rename("雍", "凤翔").Save();
    EXPECT_THAT(LuaDataManager::Fuben.Keys(), ElementsAre("涿鹿", "古原"));
    EXPECT_EQ(LuaDataManager::Fuben.At("古原").ToCity, "有熊");
    EXPECT_THAT(ModLists::LoadNames(ModLists::HiddenCities), ElementsAre("雍", "凤翔"));
    Open("City").Rename("古原", "荒原").Save();
    EXPECT_THAT(LuaDataManager::Fuben.Keys(), ElementsAre("涿鹿", "荒原"));
}

TEST_F(References, AKingFromAnotherForceMovesIntoHisOwn) {
    Open("King").Rename("秦昭襄王", "昭常").Save(); // who governs 郯 for 楚
    EXPECT_EQ(General("昭常").City(), "咸阳");
    EXPECT_EQ(General("秦昭襄王").King(), "昭常");
    EXPECT_EQ(EraInPlay::Tables().City.At("郯").MAJOR, "");
}

TEST_F(References, AForceEndsWithItsKingOrItsRuler) {
    Open("King").Delete("楚怀王").Save();
    Open("General").Delete("秦昭襄王").Delete("宣太后").Save();
    for (const char* name : {"咸阳", "郯"}) {
        const DataCity& city = EraInPlay::Tables().City.At(name);
        EXPECT_EQ(city.KING + city.MAJOR + city.WISE, "");
    }
    EXPECT_FALSE(EraInPlay::Tables().King.Contains("秦昭襄王"));
    EXPECT_EQ(Row("白起").Status, "野");
    EXPECT_EQ(Row("楚怀王").Status, "野");
}

TEST_F(References, ADeletedCityFreesItsPeopleAndItsRulerMovesOn) {
    EXPECT_GT(Open("City").Delete("咸阳").Save(), 0); // no event is lost
    EXPECT_EQ(Row("宣太后").CITY, "");
    EXPECT_EQ(Row("宣太后").Status, "野");
    EXPECT_EQ(RoadsAt("咸阳"), 0);
    EXPECT_EQ(General("秦昭襄王").City(), "雍");
}

TEST_F(References, AForceEndsWithItsLastCity) {
    Open("City").Save();
    Edit cities = Open("City");
    for (const std::string& city : King("卫嗣君").Citys) cities.Delete(city);
    cities.Save();
    EXPECT_FALSE(EraInPlay::Tables().King.Contains("卫嗣君"));
}

TEST_F(References, AllOfficersMayBeDeleted) {
    Edit generals = Open("General");
    const TableMap kings = EditedTable::Named("King").Load().value();
    for (const std::string& name : generals.rows.Keys())
        if (!kings.Contains(name)) generals.Delete(name);
    generals.Save();
}

TEST_F(References, ANameThatIsUsedAgain) {
    Open("General").Delete("宣太后").Copy("宣太后", "宣太后").Save();
    EXPECT_EQ(Row("秦昭襄王").BLOOD, "宣太后");

    Open("General").Delete("宣太后").Rename("樗里疾", "宣太后").Save();
    EXPECT_EQ(Row("秦昭襄王").BLOOD, "");
    EXPECT_EQ(EraInPlay::Tables().City.At("咸阳").WISE, "宣太后");

    Open("Item").Rename("柳叶剑", "甲").Delete("甲").Rename("青铜剑", "甲").Rename("甲", "乙").Save();
    EXPECT_EQ(Row("秦昭襄王").Weapon, "乙");
}

TEST_F(References, ItemsAreFollowedThroughAllErasAndTables) {
    const int price = LuaDataManager::ItemPrice.At("青铜剑").Price;
    Open("Item").Rename("青铜剑", "甲").Rename("甲", "乙").Delete("秦骝").Delete("虎符").Delete("太阿").Save();
    EXPECT_EQ(Row("秦昭襄王").Weapon, "乙");
    EXPECT_EQ(Row("秦昭襄王").Horse, "");
    EXPECT_EQ(LuaDataManager::ItemPrice.At("乙").Price, price);
    EXPECT_FALSE(LuaDataManager::ObjectMagicExtend.Contains("太阿"));
}

TEST_F(References, EveryItemMayBeRenamed) {
    Edit items = Open("Item");
    for (const std::string& name : items.rows.Keys()) items.Rename(name, name + "改");
    EXPECT_EQ(items.Save(), 0);
}

TEST_F(References, AWeaponOrHorseLooksLikeItsModel) {
    const std::string fan = LuaDataManager::Item.At("鬼谷羽扇").WeaponObject;
    Open("Item").Copy("鬼谷羽扇", "新扇").Set("柳叶剑", "WeaponObject", fan).Copy("秦骝", "新马").Save();
    for (const char* name : {"新扇", "柳叶剑"})
        EXPECT_EQ(LuaDataManager::WeaponSpine.At(name).Path, "Figures/weapons/fan");
    EXPECT_EQ(LuaDataManager::WeaponSpine.At("青铜剑").Path, "Figures/weapons/sabre");
    EXPECT_TRUE(LuaDataManager::HorseSpine.Contains("新马"));
}

TEST_F(References, FlagsAndBodies) {
    EXPECT_EQ(Open("Things_Flags").Rename("1", "77").Save(), 0);
    EXPECT_EQ(King("秦昭襄王").FlagNum, 77);
    Open("GeneralType").Delete("9").Save();
}

TEST_F(References, ATableThatCannotBeReadStaysAsItIs) {
    ModEditorHelper::StageText(EditedEra::File("General"), "<root><RECORD");
    Edit cities = Open("City");
    StoreWithReferences(cities.table, cities.Delete("咸阳").rows);
    EXPECT_EQ(ModEditorHelper::LoadText(EditedEra::File("General")), "<root><RECORD");
    EXPECT_FALSE(EditedTable::Named("City").Load()->Contains("咸阳"));
    TakeErrors();
}

} // namespace
