// Whole campaigns, played by the game's own scripts.
#include "campaign/rules/Gathering.h"
#include "campaign/rules/Marches.h"
#include "records/RecordController.h"
#include "tests/rules/core/Scripts.h"
#include "tests/rules/world/Realm.h"
#include "tests/selfplay/Crowd.h"
#include "tests/selfplay/SelfPlay.h"
#include "world/Invariants.h"

using testing::IsEmpty;

namespace {

// Without what a save does not keep to the letter: its own number, and more than a tenth of where an army stands. Nor
// what people say, which is drawn apart from the rules.
Names Fields() {
    Names fields = AllFields();
    std::erase_if(fields, [](const std::string& line) {
        return line.starts_with(".RecordID") || line.starts_with("tidings.Line") ||
               (line.starts_with(".DataManager.Armys") && line.find("].Position") != line.npos);
    });
    return fields;
}

// The fields are listed after the last year, so two runs can be compared by what they have led to.
Names PlayYears(SelfPlay& play, int years) {
    while (years--) play.PlayYear();
    return Fields();
}

// Files hold places to a tenth of a unit.
void RoundAsSaved(Vec3& place) {
    // 12.34 becomes 123.4, is rounded to 123 and ends as 12.3.
    for (float* part : {&place.x, &place.y, &place.z}) *part = std::round(*part * 10) / 10;
}

} // namespace

class RivalsInEra : public testing::TestWithParam<int> {};
INSTANTIATE_TEST_SUITE_P(, RivalsInEra, testing::Values(1, 2));

TEST_P(RivalsInEra, OneOfThemUnitesTheRealm) {
    LoadBuiltInGame();
    const Chronicle chronicle = SelfPlay({.era = GetParam(), .seed = 2}).PlayToEnd();
    EXPECT_TRUE(chronicle.isOver);
    EXPECT_GT(chronicle.years, 10);
    // More than three places change hands in an average year: a campaign of 12 years needs at
    // least 37 conquests. Together with the limit on an army's time on the road this catches
    // rivals who stand still.
    EXPECT_GT(chronicle.conquests, 3 * chronicle.years);
    EXPECT_LT(chronicle.longestArmySeconds, 120);
}

TEST_P(RivalsInEra, CanCallEverybodyToTheirBordersFromTheFirstYearOn) {
    LoadBuiltInGame();
    ASSERT_TRUE(Game().LoadTimesInfo(GetParam()));
    for (const auto& [king, force] : Game().DataManager.Kings)
        for (const std::string& place : Names(force->Citys)) {
            // Everybody is called to the king's first place. Afterwards only a ruler may still be
            // found in another one.
            SetArmyMove(place, force->Citys.front(), 99, 5);
            for (const std::string& name : City(place).Generals)
                EXPECT_TRUE(General(name).IsRuler() || place == force->Citys.front()) << name << " stays in " << place;
        }
}

TEST(Rivals, TheSameSeedGivesTheSameYears) {
    const auto play = [](int seed) {
        LoadBuiltInGame();
        SelfPlay game({.seed = unsigned(seed), .events = true});
        std::vector<Names> years;
        while (years.size() < 5) years.push_back(PlayYears(game, 1));
        return years;
    };
    // The run with seed 6 lies between the two with seed 5. Whatever one campaign left behind for
    // the next would therefore show as a difference between first and again.
    const auto first = play(5), other = play(6), again = play(5);
    // Compared year by year and stopped at the first that differs, so the message shows where the
    // runs part and not all that followed from it.
    for (size_t year = 0; year < first.size(); ++year) ASSERT_THAT(Differences(first[year], again[year]), IsEmpty());
    EXPECT_NE(first[0], other[0]);
}

TEST(Rivals, ASavedCampaignPlaysOnLikeTheUnsavedOne) {
    LoadBuiltInGame();
    SelfPlay play({.era = 2, .player = "赵孝成王"});
    PlayYears(play, 4);
    RecordController::Instance().SaveRecord(1);
    // The unsaved campaign goes on from rounded places, as the loaded one must. Otherwise the
    // armies would start a little apart and the years would drift away from each other. Both also
    // get seed 9 at this point.
    for (const ArmyPtr& army : Game().DataManager.Armys) RoundAsSaved(army->Position);
    Random::SeedAll(9);
    const Names unsaved = PlayYears(play, 3);

    LoadBuiltInGame(); // as after a new start, and a look at the other era
    // Another era is loaded first, so whatever the record fails to replace comes from the wrong
    // one and shows in the comparison.
    ASSERT_TRUE(Game().LoadTimesInfo(1));
    ASSERT_TRUE(RecordController::Instance().LoadRecord(1));
    SelfPlay::Resume();
    EXPECT_EQ(Evaluate("return GamePublic.YearsPlayed"), "4");
    Random::SeedAll(9);
    EXPECT_THAT(Differences(PlayYears(play, 3), unsaved), IsEmpty());

    for (int round = 0; round < 8; ++round) {
        // Steps of 13.3 seconds, about 106 in all, let the saves fall at odd moments of the
        // campaign and not just at the turn of a year.
        play.PlaySeconds(13.3f);
        RecordController::Instance().SaveRecord(1);
        ASSERT_TRUE(RecordController::Instance().LoadRecord(1));
        SelfPlay::Resume();
        ASSERT_THAT(CheckInvariants(), IsEmpty());
    }
    EXPECT_LT(play.PlayToEnd(12).longestArmySeconds, 120);
}

// Every council is bold and blind, and the player is all that it wants.
TEST(Rivals, ThePlayerHasHisPeaceButForARaidAYearAndIsNeverSwamped) {
    constexpr const char* Greed = R"(Rules.Want.Player = { 999 }
        Rules.Player.PlacesForArmy, Rules.Player.Outnumber, Rules.Attack.OnFriendlyPlayer = 999, { 15 }, 100)";
    int earlyRaids = 0;
    // Each row holds the difficulty, the years of peace and the most attacks that a single year
    // may bring once they are over.
    for (const auto& [difficulty, peaceYears, armies] : {std::tuple{0, 5, 2}, {1, 3, 2}, {2, 1, 3}}) {
        LoadBuiltInGame();
        Evaluate(Greed);
        SelfPlay careless({.difficulty = difficulty, .player = "赵武灵王"});
        // Every place of the player but 邯郸 is left with one man, the rest being moved there. That
        // is the carelessness which may be punished in the first year, at most once at each
        // difficulty and at least once in the three together.
        for (const std::string& place : King("赵武灵王").Citys)
            while (City(place).Generals.size() > 1 && place != "邯郸")
                General(City(place).Generals.back()).SetCity("邯郸");
        for (const std::string& place : King("赵武灵王").Citys) City(place).FindMajorWise();
        const int raids = careless.PlayToEnd(1).attacksOnPlayer; // one man in a place is too few
        EXPECT_LE(raids, 1);
        earlyRaids += raids;

        LoadBuiltInGame();
        Evaluate(std::string(Greed) + " Rules.Guard.Most = 1"); // each place has enough
        SelfPlay play({.seed = 2, .difficulty = difficulty, .player = "赵武灵王"});
        EXPECT_EQ(play.PlayToEnd(1).attacksOnPlayer, 0) << difficulty;
        const Chronicle peace = play.PlayToEnd(peaceYears);
        // The first year was free of attacks, so five years of peace allow four raids and three
        // allow two. One year allows none, and the next line demands that none came; with longer
        // peace it demands at least one.
        EXPECT_LE(peace.attacksOnPlayer, peaceYears - 1) << difficulty;
        EXPECT_EQ(peace.attacksOnPlayer > 0, peaceYears > 1) << difficulty;
        EXPECT_LE(peace.mostAttacksInAYear, 1) << difficulty;
        EXPECT_THAT(play.PlayToEnd(peaceYears + 2).mostAttacksInAYear,
                    testing::AllOf(testing::Ge(1), testing::Le(armies)))
            << difficulty;
    }
    EXPECT_GE(earlyRaids, 1);
}

// Any logged error or stopped hook fails it.
TEST(Rivals, CopeWithOddEras) {
    // The names are copied because each change of king takes one out of the list that is being
    // walked.
    const auto strip = [](const std::string& king) {
        for (const std::string& name : Names(King(king).Generals))
            if (name != king) General(name).ChangeTheKing("");
    };
    const std::pair<const char*, std::function<void()>> oddities[] = {
        {"no roads", [] { MyPathfinding::Instance().SetRoads({}); }},
        {"a ruler alone", [&] { strip("楚怀王"); }},
        {"a king without places",
         [&] {
             strip("齐湣王");
             MarchOut(City(General("齐湣王").City()), {"齐湣王"});
         }},
        {"gods", [] { Game().ListGod = {"燕昭王"}; }},
        {"no items and no lines", [] { LuaDataManager::Item = {}, LuaDataManager::Message = {}; }},
    };
    // Every oddity gets a fresh game and is made after the play has been set up, so the scripts
    // meet it in the middle of their work.
    for (const auto& [oddity, make] : oddities) {
        LoadBuiltInGame();
        SelfPlay play({.player = "周赧王"});
        make();
        PlayYears(play, 2);
        EXPECT_THAT(TakeErrors(), IsEmpty()) << oddity;
    }

    LoadBuiltInGame();
    SelfPlay({});
    // One king is left, and all other places and men belong to nobody. A whole year is then run by
    // its hooks: the end of the yearly orders, thirty seconds and the year's close.
    for (const std::string& king : Game().DataManager.GetKingList())
        if (king != "秦昭襄王") TransferForce(king, "", Inheritance::Banner);
    EXPECT_EQ(Evaluate(R"(GamePublic.CurrentMonth = 1
                          OnInternamAffairsExit.OnInternamAffairsExit()
                          for second = 1, 30 do OnMonthPassed.OnMonthPassed() end
                          OnWorldMapSceneExit.OnWorldMapSceneExit())"),
              "");
    EXPECT_THAT(Game().DataManager.Armys, testing::Not(IsEmpty())) << "the only king takes what nobody holds";
}

TEST(Rivals, CopeWithAThousandGenerals) {
    LoadBuiltInGame();
    SelfPlay play({});
    CrowdTheWorld(1000, 300);
    // Checked before any play, so that a fault in the crowd itself is not taken for one of the
    // rules.
    ASSERT_THAT(CheckInvariants(), IsEmpty());
    EXPECT_GT(play.PlayToEnd(2).marches, 20);
}
