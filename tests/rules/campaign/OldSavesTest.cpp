// Every release keeps two saved games in tests/data/saves, which all later ones load. README.md there tells how they
// are made.
#include "campaign/rules/Challenge.h"
#include "campaign/rules/Marches.h"
#include "court/rules/Children.h"
#include "court/rules/Courtship.h"
#include "engine/Files.h"
#include "records/RecordController.h"
#include "tests/rules/world/Realm.h"
#include "tests/selfplay/SelfPlay.h"
#include "world/EraInPlay.h"
#include "world/Invariants.h"
#include "world/OwnFaces.h"
#include "world/StoryEvents.h"
#include "world/events/HistoricalEventsManager.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

// PlayIntoMidCampaign writes these names into the game and ExpectAllThat looks for the same ones
// in whatever campaign is loaded, those of former releases included. Another name here would fail
// against the saves already kept.
constexpr const char* Player = "秦昭襄王";
constexpr const char* Bride = "郑袖";
constexpr const char* Child = "嬴小柱";
constexpr const char* Commander = "司马错";
constexpr const char* Hero = "白起";
constexpr const char* Duel = "伊阙之战";

RecordController& Records() {
    return RecordController::Instance();
}

// Of others.
size_t ArmiesOnTheMarch() {
    // The player's own armies stay out of the count, so the one that he sends out below neither
    // ends the wait for others nor helps the later check.
    return std::ranges::count_if(Game().DataManager.Armys, [](const ArmyPtr& army) {
        return army->State == ArmyInfo::Marching && army->King != Player;
    });
}

// As much as one saved game can hold.
void PlayIntoMidCampaign() {
    SelfPlay play({.player = Player, .events = true});
    for (int year = 0; year < 7; ++year) play.PlayYear();
    // Three are wanted here although ExpectAllThat asks for two: that leaves room for the one that
    // the capture may empty.
    do play.PlaySeconds(1);
    while (ArmiesOnTheMarch() < 3); // one may lose its men to him below
    GamePublic& game = Game();
    Names others = game.DataManager.GetKingList();
    std::erase(others, Player);

    for (const char* name : {Bride, Commander}) General(name).JoinToTheKing(Player);
    // The test of courtship comes before the wedding, and the gold is set in between:
    // ExpectAllThat finds 4500, so 500 of these 5000 have gone by the time the game is saved.
    Courtship::PassTest(Bride);
    game.Gold = 5000;
    ASSERT_TRUE(Courtship::Marry(Bride));
    // Two births stand open, one six years ago and one last year. Naming Child uses up the elder,
    // so the loaded marriage has to show just the year before the current one.
    game.ListRelation.ValueOr(Bride)->m_child = {game.CurrentYear - 6, game.CurrentYear - 1};
    ASSERT_TRUE(Children::Name(Bride, Child, true));

    King(Player).AddAlliance(3, others.at(0), others.at(1), King(others[1]).Citys.at(0));
    King(Player).ObjectsAdd("灵芝", 7);
    game.SetEnchantMaterialNum("赤铜", 4);
    game.SetEnchantNum(Player, General(Player).Weapon, 2);
    game.FuBenBackupIndex = 100;
    game.FuBenCompleteGenerals = {Player, Commander};
    game.CameraOffset = {-120.5f, 80, -10};
    OwnFaces::Instance().Generals = {Child};

    General(Commander).SetCity("咸阳");
    const ArmyPtr army = MarchOut(City("咸阳"), {Commander});
    Names foes = game.DataManager.GetGeneralList();
    // Whoever can be captured here serves another king, is no ruler and is nobody's prisoner yet.
    // Commander is already on the march when he takes him, which is why the prisoner is later
    // looked for in the army and not in a city.
    std::erase_if(foes, [](const std::string& name) {
        const GeneralInfo& general = General(name);
        return !general.IsServing() || general.IsRuler() || general.King() == Player || !general.Prisoner().empty();
    });
    Capture(foes.at(0), Commander);
    ASSERT_TRUE(SendArmy(*army, "成都"));

    // With an empty show the event is not played, and it is still waiting in m_listHappenEvent
    // when the game is saved. That gives the save a pending event to keep.
    StoryEvents::Instance().show = [] {};
    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    events.OnEventHappn(events.FindEvent(Duel));
}

// Holds for saves of this release and of former ones, whose campaigns ran differently. What was
// set by hand is compared exactly, what grew out of play only by a lower bound, such as seven
// years or two armies.
void ExpectAllThat() {
    const GamePublic& game = Game();
    EXPECT_THAT(std::tie(game.CurrentTimes, game.CurrentMonth, game.CurrentKing),
                testing::FieldsAre(1, testing::Gt(0), Player));
    EXPECT_GE(EraInPlay::YearsPlayed(), 7);
    EXPECT_THAT(std::tie(game.Gold, game.CameraOffset.x, game.FuBenBackupIndex),
                testing::FieldsAre(4500, -120.5f, 100));
    EXPECT_THAT(game.FuBenCompleteGenerals, ElementsAre(Player, Commander));

    // Asserted and not just expected, since the next line takes the first ally.
    ASSERT_THAT(King(Player).Alliance, Not(IsEmpty()));
    EXPECT_THAT(King(King(Player).Alliance[0]).Enemy, Not(IsEmpty()));
    EXPECT_EQ(King(Player).GetObjectsNum("灵芝"), 7);
    EXPECT_EQ(game.GetEnchantMaterialNum("赤铜"), 4);
    EXPECT_EQ(game.GetEnchantNum(Player, General(Player).Weapon), 2);

    EXPECT_TRUE(General(Player).IsMarried);
    const RelationshipInfo& marriage = *game.ListRelation.ValueOr(Bride);
    EXPECT_THAT(std::tie(marriage.m_marryKing, marriage.m_child),
                testing::FieldsAre(Player, ElementsAre(game.CurrentYear - 1)));
    EXPECT_THAT(std::tuple(General(Child).King(), General(Child).Blood), testing::FieldsAre(Player, Player));
    EXPECT_TRUE(game.GeneralMustKillMagic.Contains(Child));
    EXPECT_THAT(OwnFaces::Instance().Generals, ElementsAre(Child));

    const ArmyPtr army = game.DataManager.FindArmyOf(Commander);
    ASSERT_TRUE(army);
    ASSERT_THAT(std::tie(army->CityTo, army->Prisons), testing::FieldsAre("成都", testing::SizeIs(1)));
    EXPECT_EQ(General(army->Prisons[0]).Prisoner(), Player);
    EXPECT_GE(ArmiesOnTheMarch(), 2u);

    const HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    ASSERT_EQ(events.m_listHappenEvent.size(), 1u);
    EXPECT_EQ(events.m_listHappenEvent[0]->Name, Duel);
    EXPECT_TRUE(events.IsSoloMode);
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

// Its campaign waits in another slot.
void PlayIntoChallenge() {
    SelfPlay play({.player = Player, .events = true});
    for (const char* name : {Hero, Commander}) General(name).JoinToTheKing(Player);
    const ArmyPtr army = MarchOut(City("咸阳"), {Hero, Commander}, {}, Hero);
    // Entering puts Hero at the head of the challenge, for he leads the army, and 100 becomes the
    // backup index. ExpectTheChallenge finds both again, with 1001 as era and as challenge.
    ASSERT_TRUE(EnterChallenge(*army, *LuaDataManager::Fuben.Get("涿鹿"), 100));
    SelfPlay::Resume();
    while (ArmiesOnTheMarch() == 0) play.PlaySeconds(1);
}

void ExpectTheChallenge() {
    const GamePublic& game = Game();
    EXPECT_THAT(std::tie(game.CurrentTimes, game.FuBenID, game.FuBenBackupIndex, game.CurrentKing),
                testing::FieldsAre(1001, 1001, 100, Hero));
    EXPECT_THAT(King(Hero).Generals, testing::IsSupersetOf({Hero, Commander}));
    EXPECT_GE(ArmiesOnTheMarch(), 1u);
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

// What a release keeps, by the ending of its file.
struct Kept {
    const char* ending;
    void (*play)();
    void (*expect)();
};
constexpr Kept Campaign{".bin", PlayIntoMidCampaign, ExpectAllThat};
constexpr Kept Challenge{"-challenge.bin", PlayIntoChallenge, ExpectTheChallenge};

// But for where armies stand, of which a save keeps a tenth of a unit.
Names Fields() {
    Names fields = AllFields();
    std::erase_if(fields, [](const std::string& line) { return line.find("].Position = ") != line.npos; });
    return fields;
}

// Into a second slot and back.
void ExpectToSurviveSaving() {
    Game().IsLoadRecord = true;
    // Listed before the save is written, so that a field changed by saving shows up as well as one
    // lost in loading.
    const Names before = Fields();
    // Slot 1 still holds the save under test, which may be copied out once the years have been
    // played. This round trip must therefore keep to slot 2.
    Records().SaveRecord(2);
    ASSERT_TRUE(Records().LoadRecord(2));
    EXPECT_THAT(Differences(Fields(), before), IsEmpty());
}

void ExpectToLoadAndPlayOn(int slot, const Kept& kept) {
    LoadBuiltInGame();
    // Era 2 on purpose: the loaded games are of era 1 or of a challenge, so nothing that the
    // running game left behind can pass for loaded.
    SelfPlay play({.era = 2, .events = true});
    ASSERT_THAT(Records().LoadRecord(slot), testing::FieldsAre(true, ""));
    kept.expect();
    ExpectToSurviveSaving();
    SelfPlay::Resume();
    // A campaign may be decided earlier, and then there is nothing more to play. Each load, here
    // and above, is followed by Resume before time goes on.
    for (int year = 0; year < 5 && !play.IsOver(); ++year) {
        play.PlayYear();
        ASSERT_THAT(CheckInvariants(), IsEmpty());
        ExpectToSurviveSaving();
        SelfPlay::Resume();
    }
}

} // namespace

TEST(SavedCampaign, OfThisReleaseHoldsAllAndPlaysOn) {
    for (const Kept& kept : {Campaign, Challenge}) {
        SCOPED_TRACE(kept.ending);
        LoadBuiltInGame();
        kept.play();
        Records().SaveRecord(1);
        ExpectToLoadAndPlayOn(1, kept);
        // The variable is the beginning of a path and not a folder: with "out/new" the two files
        // become "out/new.bin" and "out/new-challenge.bin".
        if (const char* release = std::getenv("DUNMERE_KEEP_SAVES"))
            Files::Replace(release + std::string(kept.ending), Files::Read(RecordController::PathOf(1)).value());
    }
}

TEST(SavedCampaign, OfEveryFormerReleasePlaysOn) {
    const std::string folder = SourcePath("tests/data/saves/");
    Names saves = Files::ListFiles(folder);
    std::erase(saves, "README.md");
    // Without this a wrong or empty folder would pass, as the loop would have nothing to do.
    EXPECT_THAT(saves, Not(IsEmpty()));
    for (const std::string& save : saves) {
        SCOPED_TRACE(save);
        Files::Replace(RecordController::PathOf(1), Files::Read(folder + save).value());
        // A name that ends in "-challenge.bin" also ends in ".bin", so only the longer ending can
        // tell the two kinds apart.
        ExpectToLoadAndPlayOn(1, save.ends_with(Challenge.ending) ? Challenge : Campaign);
    }
}
