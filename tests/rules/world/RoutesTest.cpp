/*
 * Checks how MyPathfinding finds routes between cities, joins them from road points, and refuses
 * what can't be reached. The fixture puts five cities and four roads into the current world; the
 * tests then query it, often after replacing a road or hiding a city. Expected failures are
 * compared with TakeErrors in order, so a stray error fails those tests too. The last two tests
 * use the real tables instead.
 */
#include "core/script/LuaScriptsLoader.h"
#include "records/RecordController.h"
#include "tests/rules/Support.h"
#include "tests/rules/config/Content.h"
#include "world/GamePublic.h"
#include "world/MyPathfinding.h"

#include <fmt/format.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A --- B
// |     |     E lies apart
// C --- D
class Routes : public testing::Test {
protected:
    void SetUp() override {
        const std::pair<const char*, Vec3> cities[] = {
            {"A", {0, 0}}, {"B", {100, 0}}, {"C", {0, 100}}, {"D", {100, 100}}, {"E", {300, 300}}};
        for (const auto& [name, position] : cities) {
            auto city = std::make_shared<CityInfo>();
            city->Name = name;
            city->Pos = position;
            DataManager::Instance().Citys.Add(name, city);
        }
        // The 50.04 prints as 50 but isn't the 50 of a saved army, so the turning tests also cover
        // a position that matches only roughly.
        Road("1", "A", "B", "30,0 50.04,0 70,0");
        Road("2", "A", "C", "0,50");
        Road("3", "D", "C", "50,100");
        Road("4", "D", "B", "100,70 100,30");
    }

    // Hands the whole table to SetRoads after each change. A row with a known sequence replaces
    // the old one, which is how tests alter or close a road.
    void Road(const char* sequence, const char* start, const char* end, const char* points, const char* length = "1") {
        m_table.Put({sequence, start, end, length, points});
        m_roads.SetRoads(m_table);
    }

    static void Hide(const char* city) { DataManager::Instance().Citys[city]->IsHide = true; }

    static std::string Text(const MyPathfinding::Route& route) {
        std::string text;
        for (Vec3 point : route) text += fmt::format("{}{:.0f},{:.0f}", text.empty() ? "" : " ", point.x, point.y);
        return text;
    }

    Table<DataPath> m_table;
    MyPathfinding& m_roads = MyPathfinding::Instance();
};

} // namespace

// Both ways from D to A take two roads. The first road in the table that touches A comes from B,
// so B wins; the first that touches D is road 3 from C, so A to D runs through C.
TEST_F(Routes, TakeTheFewestRoadsAndOfEqualOnesThoseFirstAtTheTarget) {
    EXPECT_THAT(m_roads.GetRouteCitys("D", "A"), ElementsAre("D", "B", "A"));
    EXPECT_THAT(m_roads.GetRouteCitys("A", "D"), ElementsAre("A", "C", "D"));
    EXPECT_EQ(Text(m_roads.GetRoute("D", "A")), "100,100 100,70 100,30 100,0 70,0 50,0 30,0 0,0");
    EXPECT_EQ(Text(m_roads.GetRoute("A", "A")), "0,0");
    Road("5", "A", "D", "900,900", "9999");
    EXPECT_EQ(Text(m_roads.GetRoute("A", "D")), "0,0 900,900 100,100");
}

TEST_F(Routes, JoinRoadsAndCities) {
    // A road point closer than 5 to the start gives way to the city: 0,4.9 goes, 0,5 stays. At the
    // far end the city gives way instead, as 0,96 is only 4 short of 0,100.
    const std::pair<const char*, const char*> cases[] = {
        {"0,4.9 0,50", "0,0 0,50 0,100"},    {"0,5 0,50", "0,0 0,5 0,50 0,100"},
        {"0,50 0,96", "0,0 0,50 0,96"},      {"", "0,0 0,100"},
        {"7  x,y 0,50,9", "0,0 0,50 0,100"},
    };
    for (const auto& [points, route] : cases) {
        Road("2", "A", "C", points);
        EXPECT_EQ(Text(m_roads.GetRoute("A", "C")), route) << points;
    }
}

TEST_F(Routes, AvoidClosedRoadsAndHiddenCities) {
    // A length of 30000 closes the road, while 9999 in the first test does not.
    Road("3", "D", "C", "50,100", "30000");
    Road("5", "C", "D", "50,110"); // the first road between two cities decides
    EXPECT_THAT(m_roads.GetRouteCitys("A", "D"), ElementsAre("A", "B", "D"));
    Hide("A");
    EXPECT_THAT(m_roads.GetRouteCitys("A", "D"), ElementsAre("A", "B", "D")) << "one may leave a hidden city";
    EXPECT_THAT(m_roads.GetNearbyCitys("B"), ElementsAre("D"));
    EXPECT_THAT(m_roads.GetRoute("C", "D"), IsEmpty());
    EXPECT_THAT(m_roads.GetRoute("B", "A"), IsEmpty());
    EXPECT_THAT(TakeErrors(), ElementsAre("fromCity:C,toCity:D", "fromCity:B,toCity:A"));
}

TEST_F(Routes, WhatIsNotThereIsLoggedAndEmpty) {
    EXPECT_THAT(m_roads.GetRoute("E", "A"), IsEmpty());
    EXPECT_THAT(m_roads.GetRoute("Z", "Z"), IsEmpty());
    // Just beyond the reach of 1 around A; the army test still finds {1, 0} there.
    EXPECT_THAT(m_roads.GetRouteFrom({1.01f, 0}, "B"), IsEmpty());
    EXPECT_THAT(m_roads.GetRouteFrom({30, 0}, "E"), IsEmpty());
    // An empty name logs nothing, so seven queries leave six errors.
    EXPECT_THAT(m_roads.GetNearbyCitys(""), IsEmpty());
    EXPECT_THAT(m_roads.GetNearbyCitys("E"), IsEmpty());
    Hide("B"), Hide("C");
    EXPECT_THAT(m_roads.GetNearbyCitys("A"), IsEmpty());
    EXPECT_THAT(TakeErrors(),
                ElementsAre("fromCity:E,toCity:A", "fromCity:Z,toCity:Z",
                            "Function:GetRoute, startPos:(1.0, 0.0, 0.0),endCity:B", "fromCity:B,toCity:E",
                            "GetNearbyCitys, cityName: E", "GetNearbyCitys, Count = 0, cityName: A"));
}

TEST_F(Routes, AnArmyTurnsOnTheRoad) {
    const Vec3 saved{50, 0}; // as a saved game has rounded it
    // Towards A the route starts with the army's own point, towards B with the next one ahead.
    // Towards C the rest of the road is followed by the full route from A, so 0,0 comes twice.
    EXPECT_EQ(Text(m_roads.GetRouteFrom(saved, "A")), "50,0 30,0 0,0");
    EXPECT_EQ(Text(m_roads.GetRouteFrom(saved, "B")), "70,0 100,0");
    EXPECT_EQ(Text(m_roads.GetRouteFrom(saved, "C")), "50,0 30,0 0,0 0,0 0,50 0,100");
    EXPECT_EQ(Text(m_roads.GetRouteFrom({1, 0}, "C")), "0,0 0,50 0,100");
    EXPECT_EQ(Text(m_roads.GetBestRoute({30, 0}, "A")), "30,0 0,0");
    EXPECT_EQ(Text(m_roads.GetBestRoute({33, 6}, "B")), "100,0");

    Road("5", "A", "E", "200,250");
    Road("6", "B", "E", "250,200");
    EXPECT_EQ(Text(m_roads.GetRouteFrom(saved, "E")), "70,0 100,0 100,0 250,200 300,300") << "a tie goes onwards";

    // An army is still found on a road that has closed. It leaves by A, since B has no other road.
    m_table.Clear();
    Road("1", "A", "B", "30,0 50,0", "30000");
    Road("2", "A", "C", "0,50");
    EXPECT_EQ(Text(m_roads.GetRouteFrom(saved, "C")), "50,0 30,0 0,0 0,0 0,50 0,100") << "only one end leads there";
}

TEST_F(Routes, BelongToTheirWorld) {
    World other;
    {
        World::Scope scope(other);
        EXPECT_THAT(MyPathfinding::Instance().Roads(), IsEmpty());
    }
    EXPECT_THAT(LuaScriptsLoader::Run({"Test.lua", R"(
        local roads = MyPathfinding.Instance
        assert(roads:GetRoute("A", "C").Count == 3 and roads:GetRoute(roads:GetCityPos("A"), "C")[1].y == 50)
        assert(roads:GetNearbyCitys("A")[0] == "B" and roads:GetRoute("A", "E") == nil))"}),
                IsEmpty());
    EXPECT_THAT(TakeErrors(), ElementsAre("fromCity:A,toCity:E"));
}

TEST(RealRoutes, JoinAllCitiesInShortSteps) {
    LoadRealTables();
    for (int era : {1, 2}) {
        ASSERT_TRUE(GamePublic::Instance().LoadTimesInfo(era).done);
        const MyPathfinding& roads = MyPathfinding::Instance();
        for (const auto& [name, city] : DataManager::Instance().Citys) {
            const auto route = roads.GetRoute("咸阳", name);
            ASSERT_FALSE(route.empty());
            // The route may stop at a road point closer than 5 to the city, so its end is looked
            // up by nearness.
            EXPECT_EQ(roads.GetCityName(route.back(), 5), name);
            for (size_t i = 1; i < route.size(); ++i) EXPECT_LT((route[i] - route[i - 1]).Length(), 45) << name;
            EXPECT_EQ(roads.GetCityName(roads.GetRouteFrom(route[route.size() / 2], "咸阳").back(), 5), "咸阳");
        }
    }
}

TEST(RealRoutes, OfALoadedGameSurviveBeingBuiltAnew) {
    LoadRealTables();
    ASSERT_TRUE(GamePublic::Instance().LoadTimesInfo(1).done);
    const auto route = MyPathfinding::Instance().GetRoute("咸阳", "邯郸");
    RecordController::Instance().SaveRecord(1);
    // Empties the world, so no old route is left in it when the record is read.
    World::Current() = {};
    ASSERT_TRUE(RecordController::Instance().LoadRecord(1).done);
    MyPathfinding::Instance().Initialize();
    EXPECT_EQ(MyPathfinding::Instance().GetRoute("咸阳", "邯郸"), route);
}
