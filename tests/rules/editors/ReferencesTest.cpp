/*
 * Checks that whatever refers to a row follows when that row is renamed, deleted, copied or
 * brought back. A test opens a table as an Edit, changes its rows while the renames and deletions
 * are noted, and calls Save, which stores the table with its references and loads the game's data
 * again. Only then do LuaDataManager, EraInPlay and the game's own objects show the outcome, so
 * the expectations come after Save. Tables of one era and tables shared by both behave
 * differently: a shared row must go on serving an era that still uses the old name.
 */
#include "editors/mod/rules/References.h"
#include "config/LuaDataManager.h"
#include "editors/mod/rules/EraMap.h"
#include "editors/mod/rules/ModLists.h"
#include "editors/mod/rules/TableFiles.h"
#include "tests/rules/Support.h"
#include "tests/rules/config/Content.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/MyPathfinding.h"
#include "world/events/HistoricalEventsManager.h"

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

class References : public testing::Test {
protected:
    // Every test starts from the real content, where the people, cities and items named below are
    // found.
    void SetUp() override { LoadRealTables(); }

    // One list's life.
    struct Edit {
        // Must stay before rows, whose initialiser loads through it. Rows are read when the Edit
        // is opened, so one opened before another's Save doesn't see what that stored.
        const EditedTable& table;
        TableMap rows = table.Load().value();
        Renames renames;

        // The name stands twice, as the key of the row and in its first field, and both must
        // change. The field goes first, while the row can still be found under its old name, so
        // the row has to exist. NoteRename records the step, which lets 甲 to 乙 to 丙 be followed as
        // one.
        Edit& Rename(const std::string& from, const std::string& to) {
            rows[from].begin()->second = to;
            EXPECT_TRUE(rows.Rename(from, to));
            NoteRename(renames, from, to);
            return *this;
        }
        // The note tells StoreWithReferences that the row was taken away on purpose. Without it a
        // missing key would be all there is to see.
        Edit& Delete(const std::string& key) {
            EXPECT_TRUE(rows.Remove(key)) << key;
            NoteDelete(renames, key);
            return *this;
        }
        Edit& Set(const std::string& key, const std::string& field, const std::string& value) {
            rows[key][field] = value;
            return *this;
        }
        // Copies the row as it is stored, not as it stands in this Edit. Earlier changes to it
        // that weren't saved are not copied, and a row just deleted can still serve as the model.
        Edit& Copy(const std::string& from, const std::string& to) {
            (rows[to] = EditedTable::Named(table.name).Load()->ValueOr(from)).begin()->second = to;
            return *this;
        }
        // Answers what the game has to complain of, in any era. Ends in the first.
        Names Save() {
            // The order matters: first the store, then the shared tables, then each gate's era,
            // whose faults are added to the same list. Era 1 is loaded last because the
            // expectations look at the era in play. Errors reported along the way are taken at the
            // end and join the answer.
            StoreWithReferences(table, rows, renames);
            ContentErrors faults = LuaDataManager::LoadConfigs();
            for (const auto& [gate, challenge] : LuaDataManager::Fuben)
                LuaDataManager::ReadEra(challenge->Index, faults);
            Names told = LinesOf(faults);
            for (int era : {2, 1}) EXPECT_TRUE(GamePublic::Instance().LoadTimesInfo(era).done);
            for (std::string& line : TakeErrors()) told.push_back(std::move(line));
            return told;
        }
    };
    static Edit Open(const std::string& table) { return {EditedTable::Named(table)}; }

    // What the loaded table says of a general, whereas General(name) asks the game's own object.
    static const DataGeneral& Row(const std::string& general) { return EraInPlay::Tables().General.At(general); }
    static size_t RoadsAt(const std::string& city) {
        // A road counts once, even if both its ends are this city.
        return std::ranges::count_if(MyPathfinding::Instance().Roads(), [&](const auto& road) {
            return road.second->Start == city || road.second->End == city;
        });
    }
};

TEST_F(References, ARenamedCityKeepsItsPeopleAndRoads) {
    // A second road with the same points makes sure that roads aren't told apart by their points
    // alone: the number on the map must equal the number of rows.
    TableMap roads = ModEditorHelper::LoadRows(EditedEra::File("Path")).value();
    roads["twin"] = roads["0"]; // the same points
    roads["twin"]["Start"] = "咸阳";
    ModEditorHelper::StageConfig(EditedEra::File("Path"), roads);
    const auto otherEra = ModEditorHelper::LoadText("Config/dm02/Times2_General");
    // Saving without a change loads the staged roads, so that they are in the count before the
    // rename.
    Open("City").Save();
    const size_t roadsBefore = RoadsAt("咸阳");

    EXPECT_THAT(Open("City").Rename("咸阳", "长安").Save(), IsEmpty());
    EXPECT_EQ(RoadsAt("长安"), roadsBefore);
    EXPECT_EQ(MyPathfinding::Instance().Roads().size(), roads.size());
    EXPECT_EQ(General("宣太后").City(), "长安");
    EXPECT_EQ(General("宣太后").Pos.back(), "长安");
    // The other era has tables of its own, and its file must stay the same to the letter.
    EXPECT_EQ(ModEditorHelper::LoadText("Config/dm02/Times2_General"), otherEra);
}

TEST_F(References, ARenamedGeneralKeepsThronePostsKinAndEvents) {
    Edit generals = Open("General");
    // LoyalKing and BLOOD refer to rows of the very table being edited, so references inside it
    // must follow as well. LoyalKing is set first, under the king's old name.
    generals.Set("白起", "LoyalKing", "秦昭襄王").Rename("秦昭襄王", "嬴稷").Rename("宣太后", "芈八子");
    EXPECT_THAT(generals.Save(), IsEmpty());
    EXPECT_EQ(City("咸阳").King(), "嬴稷");
    EXPECT_EQ(EraInPlay::Tables().City.At("咸阳").MAJOR, "嬴稷");
    EXPECT_EQ(Row("嬴稷").BLOOD, "芈八子");
    EXPECT_EQ(Row("白起").LoyalKing, "嬴稷");
}

TEST_F(References, ARenamedGeneralKeepsWhatTheSharedTablesSayOfHim) {
    // Three cases in one edit. 白起 lives on in the second era, so his shared row is kept and 人屠
    // gets one like it. 乐毅 gives way to 昌国君 altogether. 匡章 takes a name that the second era
    // already uses for someone else, and his own row stays.
    EXPECT_THAT(Open("General").Rename("白起", "人屠").Rename("乐毅", "昌国君").Rename("匡章", "荆轲").Save(),
                IsEmpty());
    const auto& attacks = LuaDataManager::GeneralMagicExtend;
    EXPECT_EQ(attacks.At("人屠").Magic, attacks.At("白起").Magic) << "the second era still has a 白起";
    EXPECT_TRUE(attacks.Contains("昌国君") && !attacks.Contains("乐毅"));
    EXPECT_TRUE(attacks.Contains("匡章")) << "the second era has a 荆轲 of its own";
    EXPECT_TRUE(LuaDataManager::GeneralHiddenAttributes.Contains("人屠"));
    Names adjutants;
    for (const auto& [id, pair] : LuaDataManager::AideGroup)
        if (pair->Aide == "司马靳" || pair->Aide == "剧辛") adjutants.push_back(pair->Major);
    // The pair of 乐毅 is changed where it stands, while 人屠 gets an additional one at the end and 白起
    // keeps his.
    EXPECT_THAT(adjutants, ElementsAre("白起", "昌国君", "人屠"));
}

TEST_F(References, EventsTellANumberFromANameThatLooksLikeOne) {
    const auto events = [] { return ModEditorHelper::LoadText("Config/Extend/HistoryEvents1").value(); };
    // For a moment the general has the same text as a year in the events. Renaming him back must
    // change the places that mean a person and leave YearNum alone.
    Open("General").Rename("白起", "-293").Save(); // the year of his battle
    EXPECT_THAT(Open("General").Rename("-293", "公孙起").Save(), IsEmpty());
    EXPECT_THAT(events(), testing::ContainsRegex(R"(<YearNum Type="." Value="-293")"));
}

TEST_F(References, AStoryWrittenByHandKeepsItsLines) {
    // The line break stands raw inside an attribute, where an XML parser normally turns it into a
    // blank. Rewriting the name of 白起 must not cost the story its lines.
    ModEditorHelper::StageText("Config/Extend/HistoryEvents1", "<E><E Descript='one\ntwo'><ListCondition Type='18'>"
                                                               "<GeneralDead><Name Type='1' Value='白起'/>"
                                                               "</GeneralDead></ListCondition></E></E>");
    Open("General").Rename("白起", "公孙起").Save();
    const auto& event = *HistoricalEventsManager::Instance().m_listEvent.at(0);
    EXPECT_EQ(event.Descript, "one\ntwo");
    EXPECT_EQ(event.ListCondition.at(0).ToString(), "【结果】武将死亡: 公孙起");
}

TEST_F(References, GodsHiddenCitiesAndGatesStayWhatTheyAreInEveryEra) {
    const auto gods = [] { return ModLists::LoadNames(ModLists::Gods); };
    // NoName as the former name makes this an addition to the list.
    ModLists::StageName(ModLists::HiddenCities, ModLists::NoName, "雍");
    // The first rename adds 甲 and keeps 饕餮 for the other era. The second replaces 甲 by 乙, as no
    // other era knows a 甲.
    Open("General").Rename("饕餮", "甲").Save();
    Open("General").Rename("甲", "乙").Save();
    EXPECT_THAT(gods(), ElementsAre("饕餮", "乙"));
    // The list is shared by the eras, so adding this name would make a god of the second era's
    // ruler. It is left as it was.
    Open("General").Rename("乙", "齐王建").Save(); // who rules in the second era
    EXPECT_THAT(gods(), ElementsAre("饕餮", "乙"));

    // Gates and hidden cities follow the same rule: the old name stays beside the new one, and a
    // further rename replaces only the newer of the two.
    Open("City").Rename("涿鹿", "古原").Rename("雍", "凤翔").Save();
    EXPECT_THAT(LuaDataManager::Fuben.Keys(), ElementsAre("涿鹿", "古原"));
    EXPECT_EQ(LuaDataManager::Fuben.At("古原").ToCity, "有熊");
    EXPECT_THAT(ModLists::LoadNames(ModLists::HiddenCities), ElementsAre("雍", "凤翔"));
    Open("City").Rename("古原", "荒原").Save();
    EXPECT_THAT(LuaDataManager::Fuben.Keys(), ElementsAre("涿鹿", "荒原"));
}

TEST_F(References, AKingFromAnotherForceMovesIntoHisOwn) {
    // A rename in King hands the throne to a general who already exists and doesn't rename a
    // person. The former king stays and serves the new one, who moves to the capital and leaves
    // his post in 郯 empty.
    Open("King").Rename("秦昭襄王", "昭常").Save(); // who governs 郯 for 楚
    EXPECT_EQ(General("昭常").City(), "咸阳");
    EXPECT_EQ(General("秦昭襄王").King(), "昭常");
    EXPECT_EQ(EraInPlay::Tables().City.At("郯").MAJOR, "");
}

TEST_F(References, ADeletedKingLeavesHisPeopleWhoAreNamed) {
    const std::string city = "鄢", officer = "昭鼠";
    EXPECT_THAT(Open("King").Delete("楚怀王").Save(),
                Contains(AllOf(HasSubstr("城没有君主，在此任职的人开局时都将在野"), HasSubstr(officer))));
    const DataCity& left = EraInPlay::Tables().City.At(city);
    // Joined together, the three posts are empty only if each of them is.
    EXPECT_EQ(left.KING + left.MAJOR + left.WISE, "");
    // The officer's row still says that he serves. It is the complaint that says he will begin
    // without a post.
    EXPECT_EQ(Row(officer).Status, "登");
}

TEST_F(References, ADeletedGeneralLosesThroneAndPostsAndNobodyElseDoes) {
    // Only what names the deleted general is cleared: his throne, his governorship and his row in
    // King. The adviser in the same city and the other officers keep their places.
    Open("General").Delete("秦昭襄王").Save();
    const DataCity& capital = EraInPlay::Tables().City.At("咸阳");
    EXPECT_EQ(capital.KING + capital.MAJOR, "");
    EXPECT_EQ(capital.WISE, "樗里疾");
    EXPECT_FALSE(EraInPlay::Tables().King.Contains("秦昭襄王"));
    EXPECT_EQ(Row("白起").Status, "登");
}

TEST_F(References, ADeletedCityFreesItsPeopleAndItsKingIsNamed) {
    const Names told = Open("City").Delete("咸阳").Save();
    EXPECT_THAT(told, Contains(HasSubstr("君主「秦昭襄王」不在自己的城中，这个势力不会出现")));
    EXPECT_THAT(told, Contains(testing::StartsWith("HistoryEvents1.xml"))) << "no event is lost";
    EXPECT_EQ(Row("宣太后").CITY, "");
    EXPECT_EQ(Row("宣太后").Status, "野");
    // Six bytes are the two characters of 咸阳 in UTF-8. The list of places keeps the city's name
    // although CITY is emptied.
    EXPECT_EQ(Row("宣太后").POS.substr(0, 6), "咸阳");
}

TEST_F(References, WhatADeletionTakesFromOthersComesBackWithTheRow) {
    const auto rows = [](const char* table) { return EditedTable::Named(table).Load().value(); };
    const auto restore = [](const char* table, const std::string& key) {
        Edit edit = Open(table);
        // Takes the row from the former rows that the table still knows, and leaves it to Save to
        // mend the references.
        BringBack(edit.rows, edit.table.FormerRowsFor(edit.rows), key);
        return edit.Save();
    };
    // Deletes or brings back a city on the map instead of in the table. The unchanged City edit
    // that follows loads the game again.
    const auto onTheMap = [](void (EraMap::*change)(const std::string&), const char* city) {
        EraMap map = EraMap::Load().value();
        (map.*change)(city);
        map.Stage();
        Open("City").Save();
    };
    // Builds a small force of its own, in the order city, throne, people. Until the last Save the
    // parts refer to people who don't exist yet, so the complaints of these steps aren't looked
    // at.
    Edit places = Open("City").Copy("咸阳", "夜郎").Set("夜郎", "KING", "夜郎王");
    places.Set("夜郎", "MAJOR", "夜郎王").Set("夜郎", "WISE", "竹三郎").Save();
    Open("King").Copy("秦昭襄王", "夜郎王").Save();
    Edit people = Open("General");
    for (const char* name : {"夜郎王", "竹三郎", "多同"}) people.Copy("白起", name).Set(name, "CITY", "夜郎");
    people.Set("竹三郎", "BLOOD", "夜郎王").Save();
    // The state that everything must return to in the end.
    const TableMap cities = rows("City"), kings = rows("King"), generals = rows("General");

    onTheMap(&EraMap::DeleteCity, "夜郎");
    EXPECT_EQ(Row("夜郎王").Status, "野");
    // While the city is gone 多同 is given another one, and bringing the city back must not
    // overwrite that.
    Open("General").Set("多同", "CITY", "雍").Set("多同", "Status", "登").Save(); // the author's own choice stands
    onTheMap(&EraMap::BringBackCity, "夜郎");
    EXPECT_EQ(Row("多同").CITY, "雍");
    // Undone by hand, so that the whole table can be compared with the snapshot.
    Open("General").Set("多同", "CITY", "夜郎").Save();
    EXPECT_TRUE(rows("General") == generals);

    Open("General").Delete("夜郎王").Save();
    EXPECT_EQ(Row("竹三郎").BLOOD, "");
    // The person returns before his throne, and with both in place nothing is left to complain of.
    restore("General", "夜郎王");
    EXPECT_THAT(restore("King", "夜郎王"), IsEmpty());
    EXPECT_TRUE(rows("City") == cities && rows("King") == kings && rows("General") == generals);
}

TEST_F(References, ACityWhoseLastGeneralMovesAwayIsNamed) {
    Edit generals = Open("General").Set("牛翦", "CITY", "邯郸").Set("白起", "Status", "野");
    // Called directly because Save drops this answer. 白起 leaves office too, but 咸阳 isn't named, as
    // others still serve there.
    EXPECT_THAT(StoreWithReferences(generals.table, generals.rows), ElementsAre("云中"));
    generals.Save();
    EXPECT_EQ(City("云中").King(), "");
}

TEST_F(References, ANewCityWithoutAGeneralIsNamed) {
    // Both cities are new and without a general, but only 新城 claims a king. 荒城 has none to lose
    // and isn't named.
    Edit cities = Open("City").Copy("咸阳", "新城").Copy("咸阳", "荒城").Set("荒城", "KING", "");
    EXPECT_THAT(StoreWithReferences(cities.table, cities.rows), ElementsAre("新城"));
    EXPECT_THAT(StoreWithReferences(cities.table, cities.rows), IsEmpty()) << "once";
    cities.Save();
    EXPECT_EQ(City("新城").King(), "");
}

TEST_F(References, WhomANewGeneralWillServeIsTold) {
    Edit generals = Open("General");
    const TableMap formerly = generals.rows;
    // Only one of the three counts: 散人 is out of office, and the renames show that 公孙起 is merely
    // 白起 under another name.
    generals.Copy("白起", "竹三郎").Copy("白起", "散人").Set("散人", "Status", "野").Rename("白起", "公孙起");
    EXPECT_EQ(WordOnNewGenerals(formerly, generals.rows, generals.renames), "「竹三郎」将为「秦昭襄王」效力。");
}

TEST_F(References, AKingWithoutACityIsKeptAndNamed) {
    // The king's list of cities comes from the loaded era, so the era is loaded before it is read.
    // The deletions change only the Edit's rows, so the list stays whole while the loop runs.
    Open("City").Save();
    Edit cities = Open("City");
    for (const std::string& city : King("卫嗣君").Citys) cities.Delete(city);
    EXPECT_THAT(cities.Save(), Contains(HasSubstr("君主「卫嗣君」没有城市，这个势力不会出现")));
    EXPECT_TRUE(EraInPlay::Tables().King.Contains("卫嗣君"));
}

TEST_F(References, WhoCanNeverAppearIsNamed) {
    Edit generals = Open("General");
    // Out of office, and with 未 instead of a place for each period, he has no way into the game.
    generals.Copy("白起", "散人").Set("散人", "Status", "野").Set("散人", "POS", "未 未");
    EXPECT_THAT(generals.Save(), ElementsAre("Times1_General.xml: 武将「散人」不在任，也没有出现地点，永远不会出现"));
}

// Kings stay because the thrones need them. The complaints aren't compared; what counts is that
// both eras still load.
TEST_F(References, AllOfficersMayBeDeleted) {
    Edit generals = Open("General");
    const TableMap kings = EditedTable::Named("King").Load().value();
    for (const std::string& name : generals.rows.Keys())
        if (!kings.Contains(name)) generals.Delete(name);
    generals.Save();
}

TEST_F(References, ANameThatIsUsedAgain) {
    // Deleted and added again in the same edit, the name is in use when the table is stored, so
    // those who refer to it keep it.
    Open("General").Delete("宣太后").Copy("宣太后", "宣太后").Save();
    EXPECT_EQ(Row("秦昭襄王").BLOOD, "宣太后");

    // Here the name passes to somebody else. The kinship meant the deleted person and is cleared,
    // while the adviser's post follows 樗里疾 to his new name.
    Open("General").Delete("宣太后").Rename("樗里疾", "宣太后").Save();
    EXPECT_EQ(Row("秦昭襄王").BLOOD, "");
    EXPECT_EQ(EraInPlay::Tables().City.At("咸阳").WISE, "宣太后");

    // 甲 is first a sword that is deleted, then another that is renamed once more. The king's
    // weapon has to follow the second, to 乙.
    Open("Item").Rename("柳叶剑", "甲").Delete("甲").Rename("青铜剑", "甲").Rename("甲", "乙").Save();
    EXPECT_EQ(Row("秦昭襄王").Weapon, "乙");
}

TEST_F(References, ItemsAreFollowedThroughAllErasAndTables) {
    const int price = LuaDataManager::ItemPrice.At("青铜剑").Price;
    const Names told =
        Open("Item").Rename("青铜剑", "甲").Rename("甲", "乙").Delete("秦骝").Delete("虎符").Delete("太阿").Save();
    EXPECT_EQ(Row("秦昭襄王").Weapon, "乙");
    EXPECT_EQ(LuaDataManager::ItemPrice.At("乙").Price, price);
    // A deleted item, unlike a deleted person, stays in the fields that name it and is reported
    // instead.
    EXPECT_EQ(Row("秦昭襄王").Horse, "秦骝");
    EXPECT_THAT(told, Contains(HasSubstr("武将「秦昭襄王」的马匹「秦骝」不是已有的物品")));
    EXPECT_TRUE(LuaDataManager::ObjectMagicExtend.Contains("太阿"));
}

TEST_F(References, EveryItemMayBeRenamed) {
    Edit items = Open("Item");
    // With all the names changed in one Save, a reference left behind anywhere the game checks
    // would show up as a complaint.
    for (const std::string& name : items.rows.Keys()) items.Rename(name, name + "改");
    EXPECT_THAT(items.Save(), IsEmpty());
}

TEST_F(References, AWeaponOrHorseLooksLikeItsModel) {
    const std::string fan = LuaDataManager::Item.At("鬼谷羽扇").WeaponObject;
    // The look follows WeaponObject and not the name: 柳叶剑 is an old item that gets the fan's look
    // by this field alone, and 青铜剑 keeps its own.
    Open("Item").Copy("鬼谷羽扇", "新扇").Set("柳叶剑", "WeaponObject", fan).Copy("秦骝", "新马").Save();
    for (const char* name : {"新扇", "柳叶剑"})
        EXPECT_EQ(LuaDataManager::WeaponSpine.At(name).Path, "Figures/weapons/fan");
    EXPECT_EQ(LuaDataManager::WeaponSpine.At("青铜剑").Path, "Figures/weapons/sabre");
    EXPECT_TRUE(LuaDataManager::HorseSpine.Contains("新马"));
}

TEST_F(References, FlagsAndBodies) {
    // The key is a number here, and the king's flag has to follow it as a number.
    EXPECT_THAT(Open("Things_Flags").Rename("1", "77").Save(), IsEmpty());
    EXPECT_EQ(King("秦昭襄王").FlagNum, 77);
    Open("GeneralType").Delete("9").Save();
}

TEST_F(References, ATableThatCannotBeReadStaysAsItIs) {
    // Unfinished XML in a table that refers to cities. The city must still be stored as deleted,
    // and the broken text must not be overwritten.
    ModEditorHelper::StageText(EditedEra::File("General"), "<root><RECORD");
    Edit cities = Open("City");
    StoreWithReferences(cities.table, cities.Delete("咸阳").rows);
    EXPECT_EQ(ModEditorHelper::LoadText(EditedEra::File("General")), "<root><RECORD");
    EXPECT_FALSE(EditedTable::Named("City").Load()->Contains("咸阳"));
    // Takes away the errors that the broken table caused, so that they don't linger.
    TakeErrors();
}

} // namespace
