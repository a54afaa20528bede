// Whatever interrupts the campaign, and however that ends, the year goes on once.
#include "battle/BattlePorts.h"
#include "battle/Interludes.h"
#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/phases/WarState.h"
#include "battle_ui/rules/TournamentManager.h"
#include "core/GameStatesManager.h"
#include "court/rules/Affairs.h"
#include "records/RecordController.h"
#include "tests/play/Battlefield.h"
#include "tests/rules/core/Scripts.h"
#include "tests/rules/world/Realm.h"
#include "tests/selfplay/SelfPlay.h"
#include "world/WorldScreens.h"

using testing::IsEmpty;

namespace {

const std::string Player = "秦昭襄王", Own = "白起", Rival = "廉颇";

// A screen with nothing but its name, which is all that the states manager needs to enter the
// tournament and leave it.
struct Bracket : IState {
    std::string Name() const override { return "TournamentState"; }
};

GameStatesManager& Screens() {
    return GameStatesManager::Instance();
}

void BeginDuel(Interlude::Kind kind, const std::string& opponent, const std::string& own) {
    WarControl::Instance().BeginDuel(kind, opponent, own);
}

class Interludes : public testing::Test {
protected:
    // In the capital, as a year begins.
    Interludes() {
        LoadBuiltInGame();
        // A temporary that is gone at the end of this line; what the tests need is the game its
        // construction sets up for the player.
        SelfPlay({.player = Player});
        AddScreens();
        WorldScreens::Instance().startDuel = &BeginDuel;
        BattlePorts::Instance().tournamentOver = [] { TournamentManager::Instance().Release(); };
        // The script keeps a diary in Told. The second handler runs for one king after another and
        // notes a single one of them, so that the rivals' turn appears once. An undisturbed year
        // reads "begins, rivals act, ".
        Evaluate(R"(Told = ""
                    function OnInternamAffairsEnter.OnInternamAffairsEnter() Told = Told .. "begins, " end
                    function OnInternamAffairsExit.HandleKing(king)
                      if king == "齐湣王" then Told = Told .. "rivals act, " end
                    end)");
        // Begun after the handlers are in place, so the diary already holds the first "begins, "
        // when a test starts. Slot 1 then keeps the game at this point, during the affairs.
        BeginYear();
        RecordController::Instance().SaveRecord(1);
        RunFrames(1);
    }

    static void AddScreens() {
        Screens().AddState(std::make_shared<WarState>());
        Screens().AddState(std::make_shared<Bracket>());
    }
    static void BeginYear() {
        Game().CurrentMonth = 0;
        ++Game().CurrentYear;
        Screens().ChangeState("InternalAffairsState");
    }
    static void EndAffairs() {
        Affairs::End();
        Screens().ChangeState("WorldMapState");
    }
};

void BeginTournament() {
    TournamentManager& tournament = TournamentManager::Instance();
    Names team = King(Player).Generals;
    team.resize(TournamentManager::Team);
    ASSERT_TRUE(tournament.GetData(std::make_shared<ArmyInfo>(ArmyInfo{.King = Player, .Generals = team})));
    // If no interlude begins, nothing will end it later, so the data taken in by GetData is
    // released here.
    if (!BeginInterlude(Interlude::Tournament, "TournamentState")) tournament.Release();
}

// A tournament is not fought: its result is handed over as if a war had ended. In a duel the
// loser's general takes 9999 damage and the battle then runs to its end. The player's side is the
// right one, so a loss on the left is his victory.
void FightOut(Side loser) {
    if (Game().IsTournament()) {
        TournamentManager::Instance().OnWarResult(loser == Side::Left ? WarHandover::Win : WarHandover::Lose);
        return TournamentManager::Instance().UnInitialize();
    }
    SkipOpening();
    WarControl::Instance().GeneralOf(loser).OnDamage(9999, 2);
    ASSERT_TRUE(FightToTheEnd());
}

void Load(int slot, const char* screen) {
    ASSERT_TRUE(RecordController::Instance().LoadRecord(slot));
    Screens().ChangeState(screen);
}

void RemoveItsScreen() {
    for (const char* name : {"WarState", "TournamentState"}) Screens().RemoveState(name);
}

// Four ways into an interlude. The god's duel comes through the game's own choice of a general,
// and in the courtship the king fights in person.
const struct {
    const char* name;
    Interlude::Kind kind;
    void (*begin)();
} Kinds[] = {
    {"an event's duel", Interlude::EventDuel, [] { BeginDuel(Interlude::EventDuel, Rival, Own); }},
    {"a god's duel", Interlude::GodDuel, [] { Game().OnSoloGeneralSelect(Own); }},
    {"a courtship's duel", Interlude::CourtshipDuel, [] { BeginDuel(Interlude::CourtshipDuel, Rival, Player); }},
    {"the tournament", Interlude::Tournament, BeginTournament}};

// An ending without an end function stands for an interlude that never starts, because its screen
// has been removed beforehand.
const struct {
    const char* name;
    void (*before)();
    void (*end)();
    bool isFoughtOut = false;
} Endings[] = {{"won", [] {}, [] { FightOut(Side::Left); }, true},
               {"lost", [] {}, [] { FightOut(Side::Right); }, true},
               {"another game is loaded", [] {}, [] { Load(1, "InternalAffairsState"); }},
               {"a script changes the screen", [] {}, [] { Screens().ChangeState("InternalAffairsState"); }},
               {"it cannot begin", RemoveItsScreen, nullptr}};

// Only a tournament that is over lets the affairs begin anew.
TEST_F(Interludes, LetTheYearGoOnOnce) {
    // Four kinds and five endings make twenty rounds in one running game, a year for each. Every
    // round leaves the affairs open for the next, with the diary emptied before the new year
    // writes into it.
    for (const auto& [kindName, kind, begin] : Kinds) {
        for (const auto& [endingName, before, end, isFoughtOut] : Endings) {
            SCOPED_TRACE(std::string(kindName) + ", " + endingName);
            // The last ending of the previous kind has removed both screens.
            AddScreens();
            const int men = General(Own).Men();
            before();
            begin();
            EXPECT_EQ(Game().Interlude.kind, end ? kind : Interlude::None);
            if (end)
                end();
            else
                EXPECT_THAT(TakeErrors(), testing::SizeIs(1));
            EXPECT_EQ(Game().Interlude.kind, Interlude::None);
            EXPECT_EQ(Screens().CurrentName(), "InternalAffairsState");
            // A general comes back with the men he had, whoever won.
            EXPECT_EQ(General(Own).Men(), men);
            EndAffairs();
            // The tournament that was fought out enters the affairs a second time, which puts a
            // second "begins, " into the diary. After all other rounds there must be one.
            const bool beginsAnew = kind == Interlude::Tournament && isFoughtOut;
            EXPECT_EQ(Evaluate("return Told"), beginsAnew ? "begins, begins, rivals act, " : "begins, rivals act, ");
            Evaluate(R"(Told = "")");
            BeginYear();
        }
    }
}

// The affairs were over before the duel, so coming back to the map must not let the rivals act
// again.
TEST_F(Interludes, ADuelOnTheMapLeadsBackThere) {
    EndAffairs();
    BeginDuel(Interlude::EventDuel, Rival, Own);
    EXPECT_EQ(Screens().CurrentName(), "WarState");
    FightOut(Side::Left);
    EXPECT_EQ(Screens().CurrentName(), "WorldMapState");
    EXPECT_EQ(Evaluate("return Told"), "begins, rivals act, ");
}

TEST_F(Interludes, AScriptMayBeginOne) {
    // The script sets the fields itself and then starts the duel; the flag for an affairs duel has
    // to hold afterwards, and the one for a marriage must not be set.
    EXPECT_EQ(Evaluate(R"(local game, champion, rival = GamePublic.Instance, ...
                          game.IsInternalAffairsSolo, game.m_selectSoloGeneral = true, champion
                          WarControl.Instance:SetEventSolo(rival, champion)
                          return game.IsInternalAffairsSolo, game.IsMarrySolo)",
                       {Own, Rival}),
              "True,False");
    const int strength = General(Own).Strength;
    FightOut(Side::Left);
    EXPECT_EQ(Screens().CurrentName(), "InternalAffairsState");
    EXPECT_EQ(General(Own).Strength, strength + 1);
}

// The screen that is left belongs to the former game, whose affairs or year are not over.
TEST_F(Interludes, LoadingEndsNeitherAffairsNorYear) {
    // Slot 2 is saved on the map, while slot 1 was saved during the affairs. Loading 1 therefore
    // leaves the map and loading 2 leaves the affairs, and neither departure may write into the
    // diary. The real new year at the end shows that the handlers still work.
    EndAffairs();
    RecordController::Instance().SaveRecord(2);
    RunFrames(1);
    Evaluate(R"(Told = "" function OnWorldMapSceneExit.OnWorldMapSceneExit() Told = Told .. "the year ends, " end)");
    Load(1, "InternalAffairsState");
    Load(2, "WorldMapState");
    EXPECT_EQ(Evaluate("return Told"), "");
    BeginYear();
    EXPECT_EQ(Evaluate("return Told"), "the year ends, begins, ");
}

} // namespace
