/*
 * Checks the map of an era as the mod editor changes it: cities, the roads between them and the
 * generals stationed there. Rows are staged as XML text, EraMap::Load builds a map from them,
 * edits touch only that map, and Stage writes it back to the tables, where the tests read the
 * result. Loading again after Stage plays the part of a later session, so what was deleted must be
 * recoverable from what was staged. Roads are numbered from 1, their points from 0.
 */
#include "editors/mod/rules/EraMap.h"
#include "editors/mod/rules/TableFiles.h"
#include "tests/rules/Support.h"
#include "tests/rules/config/Content.h"

using ModEditorHelper::LoadConfig;
using testing::ElementsAre;

namespace {

void Put(const std::string& table, const std::string& rows) {
    ModEditorHelper::StageText("Config/dm02/" + table, "<root>" + rows + "</root>");
}

// Four cities at the corners of a square.
EraMap SquareWith(const std::string& roads) {
    Put("Times1_City", R"(<R NAME="A" KING="K" MAJOR="K" WISE="W" POS="0,0" FLAGPOS="1,1"/><R NAME="B" POS="100,0"/>
                          <R NAME="C" POS="100,100"/><R NAME="D" POS="0,100"/>)");
    Put("Times1_Path", roads);
    return EraMap::Load().value();
}

// As they are stored: "Start End Length Point".
Names StagedRoads(EraMap& map) {
    // Staging is a side effect callers rely on: the map counts as saved afterwards, and HasChanges
    // turns false.
    map.Stage();
    Names roads;
    const TableMap table = ModEditorHelper::LoadRows(EditedEra::File("Path")).value();
    for (const auto& [key, row] : table)
        roads.push_back(row.ValueOr("Start") + " " + row.ValueOr("End") + " " + row.ValueOr("Length") + " " +
                        row.ValueOr("Point"));
    return roads;
}

TEST(EraMap, AnEraThatIsSavedUnchangedLoadsToTheSameRows) {
    LoadRealTables();
    for (const int era : {1, 2}) {
        EditedEra::Instance().TimesIndex = era;
        const auto rows = [] {
            return std::pair(LoadConfig(EditedEra::File("City"), "NAME"), LoadConfig(EditedEra::File("Path"), "Point"));
        };
        const auto before = rows();
        EraMap map = EraMap::Load().value();
        // Guards the comparison below, which two empty tables would pass as well.
        EXPECT_GT(map.Roads().size(), 100u);
        map.Stage();
        EXPECT_TRUE(rows() == before) << era;
    }
}

TEST(EraMap, ACityOfTheGameComesBackWithItsRoads) {
    LoadRealTables();
    EraMap map = EraMap::Load().value();
    const size_t cities = map.Cities()->size(), roads = map.CountRoadsOf("咸阳");
    const TableRecord row = map.Cities()->ValueOr("咸阳");
    map.DeleteCity("咸阳");
    map.DeleteCity("雍");
    map.Stage();
    map = EraMap::Load().value(); // another day
    EXPECT_THAT(map.LostCities(), testing::UnorderedElementsAre("咸阳", "雍"));
    map.BringBackCity("雍");
    map.BringBackCity("咸阳");
    EXPECT_EQ(map.Cities()->size(), cities);
    EXPECT_EQ(map.Cities()->ValueOr("咸阳"), row);
    EXPECT_EQ(map.CountRoadsOf("咸阳"), roads);
    EXPECT_EQ(map.CountStrayRoads(), 0u);
}

TEST(EraMap, TheAuthorsOwnCityComesBackWithItsRoads) {
    EraMap map =
        SquareWith(R"(<R Start="A" End="B" Length="1" Point="50,9"/><R Start="A" End="D" Length="2" Point="9,50"/>
                               <R Start="C" End="D" Length="3" Point="50,100"/>)");
    const auto deleteAndSave = [&](const std::string& city) {
        map.DeleteCity(city);
        map.Stage();
        map = EraMap::Load().value(); // another day
    };
    // Deleting A takes both its roads along. When A returns, only the one to D can come back,
    // since B is still gone; the road to B waits until B returns too. Both are appended after C D,
    // with their old lengths and points.
    deleteAndSave("A");
    deleteAndSave("B"); // to which a road of A led
    EXPECT_THAT(map.LostCities(), testing::IsSupersetOf({"A", "B"}));
    map.BringBackCity("A");
    EXPECT_EQ(map.CountRoadsOf("A"), 1u);
    map.BringBackCity("B");
    EXPECT_EQ(map.CountRoadsOf("A"), 2u);
    EXPECT_THAT(StagedRoads(map), ElementsAre("C D 3 50,100", "A D 2 9,50", "A B 1 50,9"));
}

TEST(EraMap, APlaceOfTheGameComesBackWithThoseWhoServedThere) {
    LoadRealTables();
    const auto generals = [] { return LoadConfig(EditedEra::File("General"), "NAME").value(); };
    TableMap before = generals();
    EraMap map = EraMap::Load().value();
    map.DeleteCity("新郑");
    map.Stage();
    ASSERT_FALSE(generals() == before);
    TableMap now = generals();
    // Somebody must live in 新郑 for this to be valid. The assertion above helps: it stops the test
    // if the deletion touched no general.
    const std::string moved =
        std::ranges::find_if(before, [](const auto& row) { return row.second.ValueOr("CITY") == "新郑"; })->first;
    now[moved].Set("CITY", "咸阳"); // the author's own choice stands
    now[moved].Set("Status", "登");
    // The choice made after the deletion has to survive the city's return, so it becomes the
    // expected row.
    before[moved] = now[moved];
    ModEditorHelper::StageConfig(EditedEra::File("General"), now);

    map = EraMap::Load().value(); // another day
    map.BringBackCity("新郑");
    EXPECT_THAT(map.Stage(), testing::IsEmpty()) << "nobody has to be sent there";
    for (const auto& [name, row] : generals()) EXPECT_EQ(row, before.ValueOr(name)) << name;
}

TEST(EraMap, PlacesAreStoredAsWholeNumbersAndOnlyChangedRoadsAreMeasuredAnew) {
    EraMap map = SquareWith(R"(<R Start="B" End="C" Length="77" Point="10,0  20,0 x"/>
                               <R Start="C" End="D" Length="30000" Point="50,100"/>
                               <R Start="D" End="B" Length="9" Point="0,50 0,40"/>)");
    EXPECT_FALSE(map.HasChanges());
    // Fractions are cut towards zero, so -3.5 becomes -3 and -0.5 becomes 0. Road 3 now runs from
    // 0,50 to 0,20 and its length changes from 9 to 30. Road 1 was not touched and keeps 77,
    // though its untidy point list is written cleanly, and the length 30000 stays even on a moved
    // road.
    map.Move({.road = 2}, {12.7f, -3.5f});
    map.Move({.road = 3, .index = 1}, {-0.5f, 20});
    map.Move({"A"}, {300.9f, 200.2f});
    EXPECT_TRUE(map.HasChanges());
    EXPECT_THAT(StagedRoads(map), ElementsAre("B C 77 10,0 20,0", "C D 30000 12,-3", "D B 30 0,50 0,20"));
    EXPECT_FALSE(map.HasChanges());
    const TableRecord moved = LoadConfig(EditedEra::File("City"))->ValueOr("A");
    EXPECT_EQ(moved.ValueOr("POS"), "300 200");
    EXPECT_EQ(moved.ValueOr("FLAGPOS"), "300 200");
}

TEST(EraMap, TheRoadsOfADraggedCityKeepTheirPoints) {
    EraMap map = SquareWith(R"(<R Start="A" End="B" Length="77" Point="20,0 50,9 80,0"/>)");
    // The line drawn starts at the city's new place, but the stored points and the length of 77 do
    // not change.
    map.Move({"A"}, {0, 60});
    EXPECT_EQ(map.LineOf(map.Road(1)).front(), (Vec3{0, 60}));
    EXPECT_THAT(StagedRoads(map), ElementsAre("A B 77 20,0 50,9 80,0"));
}

TEST(EraMap, ACitysPictureGoesByItsPeople) {
    const std::tuple<const char*, const char*, int> cities[] = {
        {"0", "900000", 1}, {"x", "900000", 1}, {"1", "5000", 2},  {"1", "239999", 2},
        {"1", "240000", 3}, {"5", "519999", 3}, {"5", "520000", 4}};
    // A rate of 0 or one that is no number gives level 1 however many people there are. Otherwise
    // the steps lie at exactly 240000 and 520000.
    for (const auto& [rate, people, level] : cities)
        EXPECT_EQ(EraMap::GetCityLevel({{"RATE", rate}, {"POPULATION", people}}), level) << rate << " " << people;
}

TEST(EraMap, ARoadWithoutPointsIsKept) {
    // A road without usable points gets one midway between its cities: 50,0 for A and B. Z is no
    // city, so there is no middle and the point stays empty. Filling in points does not count as a
    // change.
    EraMap map = SquareWith(R"(<R Start="A" End="B" Length="5"/><R Start="B" End="C" Length="30000" Point="none"/>
                               <R Start="A" End="Z" Length="7" Point=""/>)");
    EXPECT_FALSE(map.HasChanges());
    EXPECT_THAT(StagedRoads(map), ElementsAre("A B 5 50,0", "B C 30000 100,50", "A Z 7 "));
}

TEST(EraMap, PointsAreAddedHalfWayToTheNextAndTheLastOneStays) {
    EraMap map = SquareWith("");
    const PointInfo first = map.AddPath("A", "B");
    EXPECT_FALSE(map.DeletePoint(first));
    // The first point is 50,0. The next one goes halfway to city B, at 75,0, and the one after
    // that between 50 and 75, at 62.5, stored as 62. Length runs from the first point to the last,
    // so without the first it is 12.5, cut to 12, and not 75 minus 62.
    map.AddPointAfter(first);
    map.AddPointAfter(first);
    EXPECT_THAT(StagedRoads(map), ElementsAre("A B 25 50,0 62,0 75,0"));
    EXPECT_TRUE(map.DeletePoint(first));
    EXPECT_THAT(StagedRoads(map), ElementsAre("A B 12 62,0 75,0"));
}

TEST(EraMap, ANewRoadIsNumberedAfterTheHighestAndSurvivesCrossingAnother) {
    EraMap map = SquareWith("");
    map.AddPath("A", "B");
    map.DeletePath(map.AddPath("A", "D").road);
    // With road 2 deleted the highest number is 1, so 2 is given again. Deleting road 1 later
    // leaves a gap, and the next road is 3.
    EXPECT_EQ(map.AddPath("A", "C").road, 2);
    map.DeletePath(1);
    EXPECT_EQ(map.AddPath("B", "D").road, 3);
    EXPECT_THAT(StagedRoads(map), ElementsAre("A C 0 50,50", "B D 0 50,50"));
    // Both roads have their only point at 50,50, so loading must not take the point for a unique
    // key.
    EXPECT_EQ(EraMap::Load()->Roads().size(), 2u);
}

TEST(EraMap, TheNearestCityWithoutARoadIsOfferedFirst) {
    EraMap map = SquareWith(R"(<R Start="D" End="A" Length="1" Point="0,50"/>)");
    // The road is written from D to A, yet it counts for A as well. B is 100 away and C about 141,
    // until C moves to 20,20.
    EXPECT_THAT(map.WithoutRoadTo("A"), ElementsAre("B", "C"));
    map.Move({"C"}, {20, 20});
    EXPECT_THAT(map.WithoutRoadTo("A"), ElementsAre("C", "B"));
}

TEST(EraMap, RoadsToUnknownCitiesAreKeptUntilTheyAreDeleted) {
    EraMap map = SquareWith(R"(<R Start="A" End="B" Length="1" Point="1,1"/>)");
    Put("Times3_Path", "<R");
    EXPECT_FALSE(map.ImportPath(3));
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("Times3_Path")));
    EXPECT_FALSE(map.ImportPath(9));
    EXPECT_FALSE(map.HasChanges());

    Put("Times2_Path",
        R"(<R Start="A" End="Z" Length="8" Point="2,2 3,3"/><R Start="C" End="D" Length="4" Point="4,4"/>)");
    // An import replaces the roads, so A B is gone. A Z leads to no known city but is still staged
    // until it is deleted on purpose.
    EXPECT_TRUE(map.ImportPath(2));
    EXPECT_EQ(map.CountStrayRoads(), 1u);
    EXPECT_THAT(StagedRoads(map), ElementsAre("A Z 8 2,2 3,3", "C D 4 4,4"));
    map.DeleteStrayRoads();
    EXPECT_THAT(StagedRoads(map), ElementsAre("C D 4 4,4"));
}

TEST(EraMap, ADeletedCityTakesItsRoadsAndFreesItsGeneralsUnlessItIsBack) {
    EraMap map = SquareWith(R"(<R Start="A" End="B" Point="1,1"/><R Start="C" End="D" Point="2,2"/>
                               <R Start="D" End="A" Length="3" Point="3,3"/>)");
    Put("Times1_General", R"(<R NAME="b" CITY="B" Status="登"/><R NAME="c" CITY="C" Status="登"/>)");
    map.DeleteCity("B");
    map.DeleteCity("C");
    const TableRecord city = map.NewCityLike("A");
    EXPECT_EQ(city.ValueOr("NAME") + city.ValueOr("KING") + city.ValueOr("MAJOR") + city.ValueOr("WISE"), "K");
    // C exists again by the time the map is staged, so general c keeps his place, while b loses
    // his city and turns from 登 to 野. The roads of C do not return with it.
    map.Cities()->Add("C", city);
    EXPECT_THAT(StagedRoads(map), ElementsAre("D A 3 3,3"));
    const TableMap generals = LoadConfig(EditedEra::File("General")).value();
    EXPECT_EQ(generals.ValueOr("b"), (TableRecord{{"NAME", "b"}, {"CITY", ""}, {"Status", "野"}}));
    EXPECT_EQ(generals.ValueOr("c").ValueOr("CITY"), "C");
}

} // namespace
