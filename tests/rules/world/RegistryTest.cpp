/*
 * Checks cities, kings and the registry that ties them to generals: derived sizes, alliances,
 * repair of rows that contradict each other, filtered lists and lookups. Most tests found a realm,
 * change a few values or rows, and then read the result through getters or the sentences of Facts.
 * Changed rows take effect only when objects are built from them again, whereas changes to objects
 * show at once.
 */
#include "tests/rules/world/Realm.h"
#include "world/EraInPlay.h"
#include "world/Invariants.h"

using testing::ElementsAre;
using testing::FieldsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using Tables = LuaDataManager;

TEST(City, SizeSetsLevelAndRoom) {
    // Reservists are one per 1000 people, at most 500: 239999 gives 239. Small cities have a
    // floor, 100 up to 10000 people and 150 above. The level needs both people and rate, as 520000
    // people at rate 0 stay at level 0, where there is still room for 20 generals.
    const struct {
        int rate, population, level, generals, reservists;
    } cases[] = {{3, 10000, 1, 20, 100},  {3, 10001, 1, 20, 150},  {3, 30001, 2, 30, 150}, {3, 239999, 2, 30, 239},
                 {3, 240000, 3, 40, 240}, {5, 520000, 4, 50, 500}, {0, 520000, 0, 20, 500}};
    for (const auto& [rate, population, level, generals, reservists] : cases) {
        EraInPlay::Tables().City.Put({.NAME = "A",
                                      .POPULATION = std::to_string(population),
                                      .POS = "1,2",
                                      .FLAGPOS = "1,2",
                                      .RATE = std::to_string(rate)});
        const CityInfo city("A");
        EXPECT_THAT(std::tuple(city.GetCityLevel(), city.GeneralMax, city.ReservistMax),
                    FieldsAre(level, generals, reservists));
    }
}

TEST(King, SumsUpHisForceAndSortsHisStock) {
    FoundRealm();
    City("Yong").Rate = 1;
    City("Yong").SetMoney(-50);
    City("Xian").SetMoney(70);
    City("Xian").Population = City("Yong").Population = 1000;
    General("Qin").Face = "stern";
    // The five generals include the two on the march but not the captives Pang and Yue. Yong, at
    // rate 1, is counted apart from Xian, and its -50 does not bring the 70 down to 20.
    EXPECT_THAT(ForceSummary::Of(King("Qin")), FieldsAre("stern", 5, 1, 1, 70, 50, 2000));

    Tables::Item.Put({.Name = "wine", .TYPE = "JEWEL_MISC"});
    Tables::Item.Put({.Name = "sword", .TYPE = "JEWEL_WEAPON", .Sort = "5"});
    // An item without a row stays out of the sorted list. The others go by type first, whatever
    // order they were added in.
    for (const char* item : {"wine", "gone from the MOD", "nag", "sword", "stick"}) King("Qin").ObjectsAdd(item);
    EXPECT_THAT(King("Qin").GetSortObjects(), ElementsAre("stick", "sword", "nag", "wine"));
    // One is already in stock, so the sum would overflow; it stops at INT_MAX.
    King("Qin").ObjectsAdd("wine", INT_MAX);
    EXPECT_EQ(King("Qin").GetObjectsNum("wine"), INT_MAX);
}

TEST(King, ClosenessFallsWithWarAndKnowsNoGods) {
    FoundRealm();
    KingInfo& qin = King("Qin");
    // War wipes out goodwill before taking 100, so 350 and 1500 both end at -100. The floor is
    // -999, which -950 reaches.
    for (auto [before, after] : {std::pair{350, -100}, {0, -100}, {-50, -150}, {-950, -999}, {1500, -100}}) {
        qin.Closeness.Clear();
        qin.AddCloseness("Wei", before);
        EXPECT_EQ(qin.GetCloseness("Wei"), before);
        qin.OnWarCloseness("Wei");
        EXPECT_EQ(qin.GetCloseness("Wei"), after);
    }
    // Wei's stored -100 remains, but a god is answered with 0. War with oneself, with 盗跖 or with
    // an empty name adds no entry, so the size stays 1.
    Game().ListGod = {"Wei"};
    for (const char* other : {"Qin", "盗跖", ""}) qin.OnWarCloseness(other);
    EXPECT_EQ(qin.GetCloseness("Wei"), 0);
    EXPECT_EQ(qin.Closeness.size(), 1u);
}

TEST(King, AllianceBindsBothUntilItsTimeIsUp) {
    FoundRealm();
    King("Qin").AddAlliance(2, "Wei", "Zhao", "Handan");
    EXPECT_THAT(std::tie(King("Wei").Enemy, King("Wei").EnemyCity, King("Qin").Enemy),
                FieldsAre(Names{"Zhao"}, Names{"Handan"}, Names{}));
    EXPECT_THAT(std::tuple(King("Wei").GetCloseness("Qin"), King("Zhao").GetCloseness("Wei")), FieldsAre(100, -100));
    // Only Wei's own count runs down here. The shared enemy is dropped at the first check, the
    // alliance at the second.
    King("Wei").CheckAllianceTime();
    EXPECT_TRUE(Game().CheckIsAlliance("Wei", "Qin"));
    EXPECT_THAT(King("Wei").Enemy, IsEmpty());
    King("Wei").CheckAllianceTime();
    EXPECT_FALSE(Game().CheckIsAlliance("Wei", "Qin"));

    King("Qin").AddAlliance(0, "Zhao", "Wei", "");
    Game().RemoveAlliance("Zhao", "Qin");
    // Qin never checked his time, so his entry for Wei still reads 2. Names and times are parallel
    // lists, and removing Zhao has to take the same place out of both.
    EXPECT_THAT(std::tie(King("Qin").Alliance, King("Qin").AllianceTime, King("Zhao").Alliance),
                FieldsAre(Names{"Wei"}, std::vector{2}, Names{}));
}

TEST(Registry, RepairsAnEraThatDoesNotFitTogether) {
    // In turn: a lord without a row loses his force, a city without generals loses its owner, a
    // lord marked out of play serves all the same, and Fan, named to Liang's offices, joins its
    // generals.
    const std::pair<void (*)(EraTables&), Names> cases[] = {
        {[](EraTables& era) { era.General.Remove("Zhao"); }, {"forces: Qin Wei", "nobody holds Handan", "Lian is 野"}},
        {[](EraTables& era) { era.General.Get("Meng")->Status = "未"; }, {"nobody holds Yong"}},
        {[](EraTables& era) { era.General.Get("Wei")->Status = "未"; }, {"Wei serves Wei in Liang"}},
        {[](EraTables& era) { era.City.Get("Liang")->MAJOR = era.City.Get("Liang")->WISE = "Fan"; },
         {"Liang of Wei: Fan Wei"}},
    };
    for (const auto& [spoil, facts] : cases) {
        FoundRealm();
        spoil(EraInPlay::Tables());
        Game().DataManager.InitDataManager();
        EXPECT_THAT(Facts(), IsSupersetOf(facts));
        EXPECT_THAT(CheckInvariants(), IsEmpty());
    }
}

TEST(Registry, ListsLeaveOutBanditsGodsAndTheBarred) {
    FoundRealm();
    const DataManager& registry = Game().DataManager;
    // The sort swaps Qin, in first place, with Wei at the end, which leaves Zhao before Qin. A
    // stable sort would keep Qin before Zhao.
    King("Qin").Index = King("Zhao").Index = 5;
    EXPECT_THAT(registry.GetKingList(), ElementsAre("Wei", "Zhao", "Qin")) << "the exchange sort's order of equals";
    Game().ListGod = {"Zhao"};
    Tables::NoSelectKing.Put({"Wei"});
    Tables::NoSelectGeneral.Put({"Li"});
    General("Bai").Strength = 121;
    EXPECT_THAT(registry.GetCheakerKingList(), ElementsAre("Qin"));
    EXPECT_THAT(registry.GetNormalCityList(), ElementsAre("Xian", "Yong", "Liang", "Song"));
    // Li is barred, Zhao's people belong to a god, captives included, and Bai's strength of 121
    // moves him to the other list.
    EXPECT_THAT(registry.GetCheakerGeneralRandomList(), ElementsAre("Qin", "Wang", "Meng", "Wei", "Fan"));
    EXPECT_THAT(registry.GetCheakerGeneralRandomList_AD(), ElementsAre("Bai"));
    EXPECT_THAT(registry.GetSearchGeneralList(), ElementsAre("Fan"));

    // A missing name gives null. The city and the general also report an error, the king does not.
    EXPECT_FALSE(registry.GetKingInfo("Yan") || registry.GetCityInfo("Ji") || registry.GetGeneralInfo("Nobody"));
    EXPECT_THAT(TakeErrors(), ElementsAre("GetCityInfo:Ji", "武将不存在, name=Nobody"));
}

TEST(Registry, GeneralsComeOfAgeWithTheirLordOrTheirKin) {
    // Pos has one entry per era: year 15 falls in the second and gives the place, year 5 in the
    // first, which says 未, and year 25 in none. The place must belong to his lord. Kin come before
    // the lord, and Pang's son joins Zhao in Handan although Pang is held in Yong.
    const struct {
        const char *lord, *parent, *place;
        int year;
        const char* fact;
    } cases[] = {
        {"Qin", "", "Yong", 15, "Fan serves Qin in Yong"},
        {"Qin", "", "Liang", 15, "Fan is 野 in Xian"},
        {"Qin", "", "Yong", 5, "Fan is 野 in Xian"},
        {"Qin", "", "Yong", 25, "Fan is 野 in Xian"},
        {"Qin", "Lian", "Song", 15, "Fan serves Zhao in Handan"},
        {"", "Pang", "Song", 15, "Fan serves Zhao in Handan"},
    };
    for (const auto& [lord, parent, place, year, fact] : cases) {
        FoundRealm();
        Tables::TimesYear.Put({1, 0, 9});
        Tables::TimesYear.Put({2, 10, 19});
        Game().CurrentYear = year;
        GeneralInfo& fan = General("Fan");
        std::tie(fan.LoyalKing, fan.Blood, fan.Pos) = std::tuple(lord, parent, Names{"未", place});
        size_t told = 0;
        // Repeated calls must tell of him once at most, and only when he joins the player's force.
        for (int call = 0; call < 20; ++call) told += Game().DataManager.CheckGeneralGrowUp().size();
        EXPECT_THAT(Facts(), testing::Contains(fact));
        EXPECT_EQ(told, fan.King() == "Qin");
    }
}

TEST(Registry, AnswersFromTheTables) {
    FoundRealm();
    EXPECT_THAT(DataManager::GetBattleList(), ElementsAre("square", "wedge"));
    EXPECT_EQ(DataManager::GetBattleAgainst("square", "wedge"), 10);
    EXPECT_EQ(DataManager::GetBattleAgainst("square", "ring"), 0);
    EXPECT_EQ(DataManager::GetForceAgainst("spear", "bow"), 8);
    EXPECT_EQ(DataManager::GetForceAgainst("bow", "spear"), 0) << "its list has no spare entry";

    Tables::Item.Put(
        {.Name = "seal", .Attrib = "ONLYONE", .TYPE = "JEWEL_THING", .Level = "3", .STR = "2", .INT = "3", .HP = "4"});
    EXPECT_EQ(DataManager::GetItemWithType("JEWEL_THING", false), "seal");
    EXPECT_EQ(DataManager::GetItemWithType("JEWEL_MISC", false), "");
    EXPECT_EQ(DataManager::GetItemPrice("seal"), 20);
    // A price set here replaces the one worked out from the item's row.
    Tables::ItemPriceNew.Set("seal", 7);
    EXPECT_EQ(DataManager::GetItemPrice("seal"), 7);

    Tables::MagicExtend.Put({.Sequence = 4, .Name = "storm"});
    // Numbers without a row, 999 here and the 0 below, are left out of the text.
    Tables::ObjectHiddenAttributes.Put({.Name = "seal", .Wise = {"11", "999", "23"}});
    Tables::GeneralMagicExtend.Put({.Name = "Bai", .Magic = {0, 4}});
    EXPECT_EQ(DataManager::GetItemProperty("seal"), " 使用等级3\n隐藏属性:ruse11,ruse23");
    EXPECT_EQ(Game().DataManager.GetGeneralDescript("Bai"), "--\n必杀技: storm");
}

TEST(LookUps, WhatMustBeThereThrowsWithItsName) {
    // Unlike the registry's getters, which return null, these lookups throw, and the text must
    // hold both the kind and the name.
    const auto names = [](const char* text) {
        return testing::ThrowsMessage<std::exception>(testing::HasSubstr(text));
    };
    EXPECT_THAT([] { General("无名"); }, names("general \"无名\""));
    EXPECT_THAT([] { King("无名"); }, names("king \"无名\""));
    EXPECT_THAT([] { City("无名"); }, names("city \"无名\""));
    EXPECT_THAT([] { LuaDataManager::Item.At("无名"); }, names("item \"无名\""));
}
