// The built-in challenge: the way in, the way back, and the war between.
#include "campaign/rules/Challenge.h"

#include "campaign/rules/Duels.h"
#include "campaign/rules/Marches.h"
#include "engine/Strings.h"
#include "records/RecordController.h"
#include "tests/rules/core/Scripts.h"
#include "tests/rules/world/Realm.h"
#include "tests/selfplay/SelfPlay.h"
#include "world/Invariants.h"
#include "world/MyPathfinding.h"
#include "world/OwnFaces.h"

#include <fmt/format.h>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// The slot of the campaign that is left behind. The tests save their own progress in slot 1, so
// the way back is not overwritten by it.
constexpr int Backup = 100;
const std::string Qin = "秦昭襄王";

// A reference into the loaded table, so a change to the row, such as another Award, is what
// EnterChallenge gets to read.
XMLDataFuben& Zhuolu() {
    return *LuaDataManager::Fuben.Get("涿鹿");
}

// The generals change sides before they march, and the first of them leads, so the list must not
// be empty. In the challenge the leader becomes the king of the new force.
ArmyPtr Muster(const Names& generals) {
    for (const std::string& name : generals) General(name).JoinToTheKing(Qin);
    return MarchOut(City("咸阳"), generals, {}, generals.front());
}

// The record has to be written before entering, because LeaveChallenge finds the campaign again
// through this slot.
Outcome SaveAndEnter(const ArmyPtr& army) {
    RecordController::Instance().SaveRecord(Backup);
    return EnterChallenge(*army, Zhuolu(), Backup);
}

void SaveAndLoad() {
    RecordController::Instance().SaveRecord(1);
    ASSERT_TRUE(RecordController::Instance().LoadRecord(1));
}

// The nearest place of the enemy, by roads.
std::string NextTarget(const std::string& from) {
    // A breadth-first search in which one list serves as both queue and memory of what was seen.
    // Places one road away are looked at before those two roads away, so nearest means the fewest
    // roads, not the shortest way. Places of nobody are passed through, and an empty name comes
    // back when no enemy can be reached.
    Names reached = {from};
    for (size_t i = 0; i < reached.size(); ++i) {
        if (const std::string& owner = City(reached[i]).King(); !owner.empty() && owner != Game().CurrentKing)
            return reached[i];
        for (const std::string& next : MyPathfinding::Instance().GetNearbyCitys(reached[i]))
            if (!Holds(reached, next)) reached.push_back(next);
    }
    return "";
}

// A plain player: the ruler and the four strongest beside him march on the next place as soon as the computer kings'
// forecast promises a victory. Whoever else is there stays behind.
void Lead() {
    // While the ruler is on the march he has no city, the target stays empty and nobody is sent.
    const std::string ruler = Game().CurrentKing, here = General(ruler).City();
    const std::string target = here.empty() ? "" : NextTarget(here);
    if (target.empty()) return;
    Names party = City(here).Generals;
    // The pairs are compared from the greatest down and true is greater than false, so the ruler
    // comes first whatever his power; the others follow by strength.
    std::ranges::stable_sort(party, std::greater(), [&](const std::string& name) {
        return std::pair(name == ruler, DuelPower(General(name)));
    });
    // The smaller of the two numbers is taken because resize would otherwise fill a short party
    // with empty names.
    party.resize(std::min<size_t>(party.size(), MostGeneralsInArmy));
    // Doubled braces become single ones in the Lua text. Join puts quotes and commas between the
    // names, so two of them arrive as { "a", "b" }.
    const std::string forecast = fmt::format(R"(local survey, army = Survey.New(), {{}}
        for i, name in ipairs({{ "{}" }}) do army[i] = Forecast.Fighter(GamePublic.DataManager.Generals[name]) end
        return Forecast.Needed({{ army }}, survey:Defenders(survey:Place("{}")), 110) and "go" or "stay")",
                                             Join(party, R"(", ")"), target);
    if (Evaluate(forecast) == "go") EXPECT_TRUE(SendArmy(*MarchOut(City(here), party), target));
}

// With every war computed.
bool WinsChallenge(const Names& party, int level, unsigned seed, int years) {
    SelfPlay play({.seed = seed, .player = Qin, .events = true});
    for (const std::string& name : party) General(name).SetLevel(level);
    EXPECT_TRUE(EnterChallenge(*Muster(party), Zhuolu(), Backup));
    SelfPlay::Resume();
    // Read after entering, so that the years are counted from the start of the challenge.
    const int firstYear = Game().CurrentYear;
    while (!play.IsOver() && Game().CurrentYear < firstYear + years) {
        play.PlaySeconds(1);
        // The play may have ended within that second, so it is asked again. Month 0 belongs to the
        // internal affairs, and no army is sent then.
        if (!play.IsOver() && Game().CurrentMonth != 0) Lead();
    }
    // A defeat ends the play too. What tells a victory apart is that the leader, king of his own
    // force here, is still among the kings.
    return play.IsOver() && Game().DataManager.Kings.Contains(party.front());
}

} // namespace

TEST(Challenge, TheArmyBecomesAForceAndWinnersBringTheirGrowthHome) {
    BeginRealEra(1);
    // Only the first entry names a real thing. The empty one and the unknown one must be passed
    // over, and the king's goods at the end show just 黄钺 beside the herb won on the way.
    Zhuolu().Award = "黄钺,,no such thing";
    Game().SetEnchantNum("白起", General("白起").Weapon, 3);
    const ArmyPtr army = Muster({"白起", "司马错"});
    const int strength = General("白起").Strength, othersStrength = General("司马错").Strength;
    Game().AutomaticSave = "before";
    ASSERT_TRUE(SaveAndEnter(army));
    // Entering must leave the name of the automatic save alone. The exchange checks that and sets
    // another name at once, which leaving must keep as well.
    EXPECT_EQ(std::exchange(Game().AutomaticSave, "within"), "before");
    EXPECT_THAT(CheckInvariants(), IsEmpty());
    EXPECT_THAT(Facts(), Contains("有熊 of 白起: 白起 司马错"));
    EXPECT_THAT(std::tuple(Game().CurrentKing, Game().FuBenID, King("白起").FlagNum),
                testing::FieldsAre("白起", 1001, 27));
    EXPECT_EQ(Game().GetEnchantNum("白起", General("白起").Weapon), 3);

    General("白起").SetLevel(40);
    General("白起").Horse = "赤骥";
    Game().SetEnchantNum("白起", "赤骥", 2);
    // A copy, because leaving brings back the data of the campaign and this general's growth is
    // compared with it afterwards.
    const GeneralInfo grown = General("白起");
    King("白起").ObjectsAdd("灵芝", 3);
    // He has no record in the challenge any more, so at home he keeps his former strength and
    // gains just the 2 points of the prize.
    Game().DataManager.Generals.Remove("司马错");
    ASSERT_TRUE(LeaveChallenge(true));
    EXPECT_EQ(Game().AutomaticSave, "within") << "no reign is left behind";

    EXPECT_THAT(CheckInvariants(), IsEmpty());
    EXPECT_THAT(std::tuple(Game().CurrentKing, Game().FuBenID), testing::FieldsAre(Qin, 0));
    const GeneralInfo& home = General("白起");
    EXPECT_GT(grown.Strength, strength);
    EXPECT_THAT(std::tuple(home.King(), home.Level, home.Strength, home.BaseHP, home.KnightCur(), home.Horse),
                testing::FieldsAre(Qin, 40, grown.Strength + 2, grown.BaseHP, grown.KnightCur(), "赤骥"));
    EXPECT_EQ(Game().GetEnchantNum("白起", "赤骥"), 2);
    EXPECT_EQ(General("司马错").Strength, othersStrength + 2) << "the prize is his even without a record there";
    EXPECT_THAT(King(Qin).GetObjects(), ElementsAre("黄钺", "灵芝"));
    EXPECT_EQ(King(Qin).GetObjectsNum("灵芝"), 3);
    EXPECT_THAT(Game().FuBenCompleteGenerals, ElementsAre("白起", "司马错"));
    EXPECT_THAT(Game().ListGod, ElementsAre("饕餮"));
}

// The face goes by the year, so it is compared with the one he left with, both after entering and
// after a record has been loaded.
TEST(Challenge, NobodyGrowsYoungerOnTheWay) {
    BeginRealEra(2);
    const std::string face = Utility::PresentFace(General("廉颇"));
    ASSERT_TRUE(SaveAndEnter(Muster({"廉颇"})));
    SaveAndLoad();
    EXPECT_EQ(Utility::PresentFace(General("廉颇")), face);
}

TEST(Challenge, WhoLosesFindsTheCampaignAsItWas) {
    BeginRealEra(2);
    Muster({"白起", "王龁"});
    // Saved and loaded once before the fields are noted, so that both sides of the comparison have
    // come out of a record.
    SaveAndLoad();
    const Names before = AllFields();
    // The army is looked up again, since the one that Muster returned belongs to the game before
    // the load.
    ASSERT_TRUE(SaveAndEnter(Game().DataManager.FindArmyOf("白起")));
    General("白起").SetLevel(60);
    General("王龁").ChangeTheKing("");
    King("白起").ObjectsAdd("灵芝");
    SaveAndLoad();
    ASSERT_TRUE(LeaveChallenge(false));
    EXPECT_THAT(Differences(AllFields(), before), IsEmpty());
}

// The name 蚩尤 is taken in the challenge, so the first general enters as 蚩尤01 and the second, whose
// own name is now taken too, as 蚩尤0101. On the way home each must find his former name: 11 goes to
// 蚩尤 and 22 to 蚩尤01.
TEST(Challenge, NamesakesBringTheirOwnGrowthHome) {
    BeginRealEra(1);
    for (const char* name : {"蚩尤", "蚩尤01"}) {
        const auto general = std::make_shared<GeneralInfo>();
        general->Name = name;
        Game().DataManager.SetGeneralInfo(name, general);
        general->Clone("白起");
    }
    ASSERT_TRUE(SaveAndEnter(Muster({"蚩尤", "蚩尤01"})));
    EXPECT_THAT(CheckInvariants(), IsEmpty());
    EXPECT_THAT(Facts(), Contains("有熊 of 蚩尤01: 蚩尤01 蚩尤0101"));
    General("蚩尤01").Intellect = 11;
    General("蚩尤0101").Intellect = 22;
    SaveAndLoad();
    ASSERT_TRUE(LeaveChallenge(true));
    EXPECT_EQ(General("蚩尤").Intellect, 11);
    EXPECT_EQ(General("蚩尤01").Intellect, 22);
}

TEST(Challenge, OddRowsAreRefusedOrMadeSound) {
    BeginRealEra(1);
    const ArmyPtr army = Muster({"白起"});
    const Names before = AllFields();
    // Each pair is refused with a text that names the city, and a refusal must leave the running
    // campaign exactly as it was.
    for (const auto& [era, city] : {std::pair{1001, "咸阳"}, {77, "有熊"}, {0, "有熊"}}) {
        EXPECT_THAT(EnterChallenge(*army, {.Index = era, .ToCity = city}, Backup).text, HasSubstr(city));
        EXPECT_THAT(Differences(AllFields(), before), IsEmpty());
    }
    ASSERT_TRUE(EnterChallenge(*army, {.Index = 1001, .ToCity = "冀州"}, Backup));
    EXPECT_THAT(CheckInvariants(), IsEmpty()) << "its garrison has left";
    EXPECT_THAT(Facts(), Contains("冀州 of 白起: 白起"));
}

// Slot 1 keeps the challenge while another campaign is written over the backup. After the
// challenge is loaded again, leaving must notice that the slot holds a different game and refuse.
TEST(Challenge, TheBackupOfAnotherCampaignIsNoWayBack) {
    BeginRealEra(1);
    ASSERT_TRUE(SaveAndEnter(Muster({"白起"})));
    RecordController::Instance().SaveRecord(1);
    ASSERT_TRUE(Game().LoadTimesInfo(2));
    Game().CurrentKing = "赵孝成王";
    RecordController::Instance().SaveRecord(Backup);
    ASSERT_TRUE(RecordController::Instance().LoadRecord(1));
    const Outcome left = LeaveChallenge(true);
    EXPECT_FALSE(left);
    EXPECT_THAT(left.text, HasSubstr("覆盖"));
}

TEST(Challenge, AGateIsNoRefugeAndSpeaksOnceToWhoPassesIt) {
    BeginRealEra(1);
    EXPECT_EQ(GetCityEscapeTo("狄道", "楚怀王"), "雍") << "nor is a god's place";
    for (int draw = 0; draw < 20; ++draw) EXPECT_NE(GetCityEscapeTo("代", Qin), "涿鹿");

    // This row turns 义渠 into a gate, and the route below leads through it to 咸阳.
    LuaDataManager::Fuben.Put({.City = "义渠"});
    const ArmyPtr army = MarchOut(City("萧关"), City("萧关").Generals);
    army->CityTo = "咸阳";
    army->State = ArmyInfo::Marching;
    SetRoute(*army, {City("义渠").Pos, City("咸阳").Pos});
    // The steps are small, so the army can be near the gate for several of them, yet just one may
    // report it.
    int meetings = 0;
    while (army->IsInPlay()) meetings += bool(StepArmy(*army, 0.03f).city);
    EXPECT_EQ(meetings, 1);
}

// One who fights his battles himself, and spares his ruler, does better.
TEST(Challenge, GoodGeneralsWinItInAFewYearsFarMoreOftenThanPoorOnes) {
    constexpr int Games = 24, FewYears = 5;
    LoadBuiltInGame();
    const auto countQuickWins = [](const Names& party, int level) {
        int wins = 0;
        for (unsigned seed = 1; seed <= Games; ++seed) wins += WinsChallenge(party, level, seed, FewYears);
        return wins;
    };
    // Both parties play the same 24 seeds. The margin is 24 / 4 = 6, so if the poor generals win 3
    // games, the good ones need at least 10.
    EXPECT_GT(countQuickWins({"白起", "司马错", "乌获", "任鄙", "魏冉"}, 20),
              countQuickWins({"公孙奭", "公子悝", "芈戎", "庶长奂", "宣太后"}, 10) + Games / 4);
}
