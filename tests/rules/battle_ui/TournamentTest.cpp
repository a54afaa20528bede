/*
 * Plays the player's way through a knockout tournament and checks its prizes, its bracket and that
 * the generals come out unchanged. Begin sets up an era with a chosen number of rivals able to
 * send five generals, and Enter hands the player's army to the bracket. After that, PrepareMatch
 * names an opponent and OnWarResult moves the bracket on, in turn, until there are closing words.
 * The bracket is one shared instance, as is the game state, so each round of a test has to begin
 * the era anew.
 */
#include "battle/BattlePorts.h"
#include "battle/Interludes.h"
#include "battle/rules/WarHandover.h"
#include "battle_ui/rules/TournamentManager.h"
#include "core/GameStatesManager.h"
#include "tests/rules/world/Realm.h"
#include "world/UserInfoControl.h"

using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

namespace {

// Entering this state ends the interlude at once, so a change to it completes without any screen.
struct Capital : IState {
    std::string Name() const override { return "InternalAffairsState"; }
    void OnEnter() override { EndInterlude(); }
};

// In the first era, as 秦.
class Tournament : public testing::Test {
protected:
    void SetUp() override {
        GameStatesManager::Instance().AddState(std::make_shared<Capital>());
        BattlePorts::Instance().tournamentOver = [] { Bracket().Release(); };
    }

    // Only so many other forces have five generals.
    static void Begin(int rivals) {
        BeginRealEra(1);
        for (const std::string& king : Game().DataManager.GetKingList()) {
            if (king == Game().CurrentKing) continue;
            // The counter keeps falling below zero, so after the first rivals every further force
            // gets four generals, one too few. Surplus men are dismissed from the end of the list
            // and gaps filled with men who serve nobody.
            const size_t wanted = rivals-- > 0 ? 5 : 4;
            while (King(king).Generals.size() > wanted) General(King(king).Generals.back()).ChangeTheKing("");
            for (const auto& [name, general] : Game().DataManager.Generals)
                if (!general->IsServing() && King(king).Generals.size() < wanted) general->ChangeTheKing(king);
        }
        Game().DataManager.ResetGeneralActive();
        // An unusual health value, so that healing before a match and restoring it afterwards both
        // show.
        General(Game().CurrentKing).SetCurHP(7);
    }

    static bool Enter() {
        Names five = King(Game().CurrentKing).Generals;
        // A shorter list would be padded with empty names, so the player's force needs at least
        // five generals.
        five.resize(5);
        Game().SetIsTournament(true);
        return Bracket().GetData(std::make_shared<ArmyInfo>(ArmyInfo{.King = Game().CurrentKing, .Generals = five}));
    }

    static TournamentManager& Bracket() { return TournamentManager::Instance(); }

    static Names Generals() {
        Names fields = AllFields();
        std::erase_if(fields, [](const std::string& field) { return !field.starts_with(".DataManager.Generals"); });
        return fields;
    }
};

TEST_F(Tournament, EndsWithItsPrizeAndTheGeneralsAsTheyWere) {
    // Three rivals make four armies, so two wins are enough, while four rivals already require a
    // third. The last row stops after one win: an opponent is still waiting, and leaving halfway
    // must restore the generals just the same.
    const struct {
        int rivals;
        std::string matches; // won or lost
        std::string words;
        int gold;
    } cases[] = {
        {9, "www", "获得冠军", 200}, {7, "wwl", "获得第二名", 100}, {7, "wl", "很遗憾", 0}, {7, "l", "很遗憾", 0},
        {4, "www", "获得冠军", 200}, {3, "ww", "获得冠军", 200},    {2, "wl", "很遗憾", 0}, {7, "w", "", 0}};
    for (const auto& [rivals, matches, words, gold] : cases) {
        SCOPED_TRACE(std::to_string(rivals) + matches);
        Begin(rivals);
        const Names before = Generals();
        Game().Gold = 0;
        ASSERT_TRUE(Enter());
        EXPECT_EQ(Bracket().ListTournamentArmyInfo.size(), std::min(rivals + 1, 8));
        // Starting with the player's own army, the set catches both a match against himself and a
        // repeated opponent.
        std::set<ArmyPtr> met{Bracket().MyArmy};
        for (const char match : matches) {
            const ArmyPtr opponent = Bracket().PrepareMatch();
            ASSERT_TRUE(opponent && met.insert(opponent).second);
            GeneralInfo& king = General(Game().CurrentKing);
            EXPECT_EQ(king.CurHP(), king.BaseHP);
            EXPECT_EQ(opponent->SoldierNum() + king.Men(), 0);
            // Leaves him wounded and with men, which the next match must clear away again.
            king.SetCurHP(1);
            king.SetSoldierCur(5); // called by a magic
            Bracket().OnWarResult(match == 'w' ? WarHandover::Win : WarHandover::Lose);
            EXPECT_EQ(Bracket().GetRound(Bracket().Round).front(), match == 'w' ? Bracket().MyArmy : opponent);
        }
        EXPECT_THAT(Bracket().ClosingWords, HasSubstr(words));
        EXPECT_EQ(bool(Bracket().PrepareMatch()), words.empty());
        EXPECT_EQ(Game().Gold, gold);
        EXPECT_EQ(King(Game().CurrentKing).ObjectsDic.size(), gold > 0);
        EXPECT_EQ(UserInfoControl::Instance().BiWuYear.Contains(Game().RecordID), gold > 0);
        Bracket().UnInitialize();
        EXPECT_THAT(Differences(before, Generals()), IsEmpty());
        EXPECT_FALSE(Game().IsTournament());
    }
}

TEST_F(Tournament, IsCalledOffWithOneRival) {
    Begin(1);
    const Names before = Generals();
    EXPECT_FALSE(Enter());
    EXPECT_THAT(Differences(before, Generals()), IsEmpty());
}

TEST_F(Tournament, TheStrongestComeAndTheStrongerGoOn) {
    Begin(7);
    General("白起").Strength = General("魏冉").Strength = 99;
    // Equal strength is decided too: 魏冉 comes before 白起, although he was passed in after him.
    EXPECT_THAT(Bracket().SortByStrength({"秦昭襄王", "白起", "魏冉"}), ElementsAre("魏冉", "白起", "秦昭襄王"));
    ASSERT_TRUE(Enter());
    const auto armies = Bracket().ListTournamentArmyInfo;
    // The raised armies win their pairs: 3 beats 2, 4 beats 5 and 7 beats 6. Army 1 advances
    // because the player loses to it.
    for (int place : {3, 4, 7}) General(armies[place]->Major).Strength = 900 + 100 * place;
    Bracket().OnWarResult(WarHandover::Lose);
    EXPECT_THAT(Bracket().GetRound(1), ElementsAre(armies[1], armies[3], armies[4], armies[7]));
    EXPECT_FALSE(Bracket().IsDecided(2)) << "it ends with the player's defeat";
}

TEST_F(Tournament, OnTheHardestLevelAGodTakesTheLastPlace) {
    // Nine rivals and the player are more than the eight places, so the god must displace someone.
    // A name that belongs to no one is ignored.
    const auto lastOf = [](int difficulty, std::string god) {
        Begin(9);
        Game().SetDifficulty(difficulty);
        Game().ListGod = {god};
        EXPECT_TRUE(Enter());
        EXPECT_EQ(Bracket().ListTournamentArmyInfo.size(), 8);
        return Bracket().ListTournamentArmyInfo.back()->King;
    };
    EXPECT_EQ(lastOf(2, "周赧王"), "周赧王");
    EXPECT_NE(lastOf(1, "周赧王"), "周赧王");
    EXPECT_NE(lastOf(2, "gone"), "gone");
}

} // namespace
