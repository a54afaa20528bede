/*
 * Checks that a world written into a save slot comes back the same, and that a bad file or a
 * failed write harms neither the world in play nor the save already there. Most tests found a
 * small realm or begin a real era, change the world, call Save, and then load the slot and compare
 * AllFields before and after. Tamper makes slot 2 out of slot 1, so slot 1 has to be saved first.
 * The tests share the current world, the slot files, the Lua tables and the list of logged errors,
 * which the tests that expect errors empty with TakeErrors. A load replaces the records of the
 * world, so they are looked up by name again afterwards.
 */
#include "campaign/rules/MapNews.h"
#include "core/Folders.h"
#include "core/pack/Encryption.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "records/RecordController.h"
#include "records/RecordFile.h"
#include "records/RecordSection.h"
#include "records/Reigns.h"
#include "tests/rules/core/Scripts.h"
#include "tests/rules/core/pack/Samples.h"
#include "tests/rules/world/Realm.h"
#include "world/EraInPlay.h"
#include "world/Invariants.h"
#include "world/ItemValue.h"
#include "world/ScriptMemory.h"
#include "world/Succession.h"
#include "world/chronicle/Accounts.h"
#include "world/chronicle/Annals.h"
#include "world/chronicle/Tidings.h"

#include <chrono>
#include <csignal>
#include <filesystem>
#include <pugixml.hpp>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

using testing::AllOf;
using testing::ElementsAre;
using testing::FieldsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Not;
using testing::StartsWith;
using State = RecordSlot::State;

namespace {

RecordController& Records() {
    return RecordController::Instance();
}

// The outcome comes through the callback, which runs in a later frame and not inside SaveRecord;
// RunFrames(1) lets it arrive. The callback writes into the local `told`, so it has to run before
// this returns. If it never comes, the caller sees a refusal and not a false success.
Outcome Save(int slot) {
    Outcome told = Outcome::Refused("never told");
    Records().SaveRecord(slot, [&](const Outcome& outcome) { told = outcome; });
    RunFrames(1);
    return told;
}

// Gives the bytes as they lie on the disk, still encrypted, so that tests can compare whole files
// or cut them.
Bytes FileOf(int slot) {
    return Files::Read(RecordController::PathOf(slot)).value();
}

// Writes slot 2 as slot 1 with one piece of its text replaced.
void Tamper(const std::string& from, const std::string& to) {
    const std::string text = Encryption::Decrypt(FileOf(1));
    // The piece must stand in the text exactly as the saver writes it. Without this check a
    // changed format would make the replacement do nothing, and the caller would load a plain copy
    // of slot 1. ReplaceAll changes every occurrence, so `Level="2"` touches each general of that
    // level.
    ASSERT_THAT(text, HasSubstr(from));
    Files::Replace(RecordController::PathOf(2), Encryption::Encrypt(ReplaceAll(text, from, to)));
}

// The fields that come back otherwise than they were saved. The loaded world stays.
Names LostInSaving() {
    EXPECT_TRUE(Save(1));
    // The fields are noted from the world that was just saved, and then that world is emptied.
    // Whatever is right after loading can therefore only have come from the file.
    const Names saved = AllFields();
    World::Current() = {};
    EXPECT_THAT(Records().LoadRecord(1), FieldsAre(true, ""));
    // Loading leaves this flag set. It is checked and cleared here, so that the comparison and the
    // next round start from a world without it.
    EXPECT_TRUE(std::exchange(Game().IsLoadRecord, false));
    return Differences(AllFields(), saved);
}

} // namespace

TEST(Record, BringsBackEveryFieldOfBothErasAlsoAfterTenYears) {
    for (int era : {1, 2}) {
        BeginRealEra(era);
        EXPECT_THAT(LostInSaving(), IsEmpty());
        Turmoil turmoil(era);
        for (int year = 0; year < 10; ++year) {
            turmoil.Year(200);
            // Armies that are no longer in play are dropped before the comparison, so that it
            // covers just those that are.
            std::erase_if(Game().DataManager.Armys, [](const ArmyPtr& army) { return !army->IsInPlay(); });
            ASSERT_THAT(LostInSaving(), IsEmpty()) << "era " << era << ", year " << year;
            ASSERT_THAT(CheckInvariants(), IsEmpty());
        }
        // The size is that of the encrypted file after the tenth year of turmoil, so lists that
        // grow without bound would show here.
        EXPECT_LE(FileOf(1).size(), 100'000u);
    }
}

// Walks through the princes of each era as one chain of successions in a single force. Each prince
// joins the present king, is saved and loaded as a prince, inherits, and is saved and loaded again
// as a ruler. His throne name then becomes the king whom the next prince joins.
TEST(Record, EveryPrinceReignsUnderHisThroneNameAndStaysTheSameMan) {
    // The rows of the data tables that belong to a man. They are compared before and after his
    // accession, because his name changes while his face, speech and the rest must stay.
    const auto tablesOf = [](const GeneralInfo& general) {
        using T = LuaDataManager;
        return std::tuple(general.RowIn(T::GeneralFace), general.RowIn(T::GeneralFaceAnim),
                          general.RowIn(T::GeneralSpeech), general.RowIn(T::GeneralMagicExtend),
                          general.RowIn(T::GeneralHiddenAttributes), general.RowIn(T::AssaultCG));
    };
    for (int era : {1, 2}) {
        BeginRealEra(era);
        std::string king = Game().DataManager.GetKingList().at(1); // not the player's
        int princes = 0;
        for (const auto& [name, row] : Table<DataGeneral>(EraInPlay::Tables().General)) {
            if (row->ThroneName.empty() || General(name).IsRuler()) continue;
            ++princes;
            SCOPED_TRACE(name);
            General(name).JoinToTheKing(king);
            // The man is looked up by name for every use and never kept as a reference, because
            // LostInSaving replaces the whole world.
            const auto tables = tablesOf(General(name));
            EXPECT_THAT(LostInSaving(), IsEmpty());
            // Both names must find him at both times. Before the succession his throne name leads
            // to the man with the old name; afterwards the old name leads to the man with the
            // throne name.
            EXPECT_EQ(General(row->ThroneName).Name, name);

            TransferForce(king, name, Inheritance::Feuds);
            EXPECT_THAT(LostInSaving(), IsEmpty());
            EXPECT_THAT(CheckInvariants(), IsEmpty());
            king = row->ThroneName;
            EXPECT_EQ(General(name).Name, king);
            EXPECT_EQ(King(name).Name, king);
            EXPECT_TRUE(General(king).IsRuler());
            EXPECT_EQ(tablesOf(General(king)), tables);
        }
        // Without a lower bound the test would also pass if the table gave no princes and the loop
        // did nothing.
        EXPECT_GT(princes, 10);
    }
}

// Follows a sword and a skill through three stages: the MOD has them, deletes them, and has them
// again. Slot 1 is saved anew at each stage, so what was taken has to be remembered in the save
// itself to be given back later.
TEST(Record, WhatTheModDeletesIsTakenAndToldAndComesBackWithIt) {
    BeginRealEra(1);
    GeneralInfo& bearer = General("白起");
    const auto bonus = [&](const std::string& item) { return ItemValue::Of(item, bearer).Total().strength; };
    const DataItem sword{.Name = "试剑", .Attrib = "ONLYONE", .TYPE = ItemKind::Weapon, .STR = "88"};
    const DataMagic magic{.Sequence = "999", .NAME = "试技"};
    LuaDataManager::Item.Put(sword);
    LuaDataManager::Magic.Put(magic);
    bearer.Skill.push_back(999);
    bearer.SkillLevel.push_back(99);
    const std::vector<int> skills = bearer.Skill, levels = bearer.SkillLevel;
    // His strength without the weapon's share is the fixed base of all later checks, whatever
    // weapon he holds by then.
    const int bareHanded = bearer.Strength - bonus(bearer.Weapon);
    Game().DicEnchant["白起"].Set("试剑", 5);
    // The exchange puts the new name into Weapon and hands the old name on, so the old weapon's
    // share is taken off. The next line adds the share of the new one. Leaving out either would
    // make Strength disagree with the weapon held.
    bearer.RemoveGeneralThingProperty(std::exchange(bearer.Weapon, "试剑"));
    bearer.AddGeneralThingProperty("试剑");
    // The sword gives 88 by its STR, and its enchantment of 5 adds 44, half as much again.
    ASSERT_EQ(bearer.Strength, bareHanded + 88 + 44);
    King(Game().CurrentKing).ObjectsAdd("试剑", 2);
    ASSERT_TRUE(Save(1));

    LuaDataManager::Item.Remove("试剑");
    LuaDataManager::Magic.Remove("999");
    // The load succeeds although the sword and the skill are gone, and it tells of each loss: the
    // weapon exchanged, the items missing from the store, and the skill removed.
    EXPECT_THAT(Records().LoadRecord(1),
                FieldsAre(true, AllOf(HasSubstr("白起的「试剑」换成了「"), HasSubstr("仓中的「试剑」没有了"),
                                      HasSubstr("白起的武将技「试技」没有了"))));
    const auto expectLess = [&] {
        const GeneralInfo& loaded = General("白起");
        // Which weapon he got instead is left open. His strength must be the bare value plus the
        // share of that weapon, so nothing of the deleted sword's 132 may linger.
        EXPECT_EQ(loaded.Strength, bareHanded + ItemValue::Of(loaded.Weapon, loaded).Total().strength);
        EXPECT_FALSE(Holds(loaded.Skill, 999));
    };
    expectLess();
    ASSERT_TRUE(Save(1));
    EXPECT_THAT(Records().LoadRecord(1), FieldsAre(true, "")); // told once
    expectLess();
    // When the skill returns, its own level must return with it. The stray 98 may neither be
    // paired with it nor stay behind, since the levels are compared with the first list below.
    General("白起").SkillLevel.push_back(98); // a level without a skill, as a script may leave it
    ASSERT_TRUE(Save(1));
    General("白起").Weapon = "铁剑";
    // Slot 2 differs from slot 1 only in that he holds a weapon put there since the loss. It is
    // kept for the last case, in which the sword cannot simply go back into his hand.
    ASSERT_TRUE(Save(2));

    LuaDataManager::Item.Put(sword);
    LuaDataManager::Magic.Put(magic);
    EXPECT_THAT(Records().LoadRecord(1),
                FieldsAre(true, AllOf(HasSubstr("白起又有了「试剑」"), HasSubstr("仓中又有了「试剑」"),
                                      HasSubstr("白起又有了「试技」"))));
    EXPECT_EQ(General("白起").Weapon, "试剑");
    EXPECT_EQ(General("白起").Strength, bareHanded + 88 + 44);
    EXPECT_EQ(General("白起").Skill, skills);
    EXPECT_EQ(General("白起").SkillLevel, levels);
    EXPECT_EQ(King(Game().CurrentKing).GetObjectsNum("试剑"), 2);
    ASSERT_TRUE(Save(1));
    EXPECT_THAT(Records().LoadRecord(1), FieldsAre(true, ""));

    ASSERT_TRUE(Records().LoadRecord(2)); // he has chosen another weapon since
    EXPECT_EQ(General("白起").Weapon, "铁剑");
    // His own choice stands, so the returning sword goes into the store of his king. If that is
    // the player, the store has the 2 from before and this one, 3 in all; any other king has just
    // the 1.
    EXPECT_EQ(King(General("白起").King()).GetObjectsNum("试剑"), General("白起").King() == Game().CurrentKing ? 3 : 1);
}

// Plays the same random years twice, once on from the original world and once from its save. A
// value that the save loses but that steers later play shows as a difference, even if no field
// told of it at once.
TEST(Record, LoadedCampaignPlaysOnAlike) {
    BeginRealEra(1);
    Turmoil(3).Year(500);
    ASSERT_TRUE(Save(1));
    const auto playOn = [] {
        // Both runs need the same seeds, or they would part for reasons that have nothing to do
        // with saving.
        Random::SeedAll(4);
        Turmoil(5).Year(1000);
        // Only the loaded world has this flag set, so it is cleared in both before the fields are
        // listed.
        Game().IsLoadRecord = false;
        std::erase_if(Game().DataManager.Armys, [](const ArmyPtr& army) { return !army->IsInPlay(); });
        return AllFields();
    };
    const Names original = playOn();
    World second;
    World::Scope scope(second);
    ASSERT_TRUE(Records().LoadRecord(1));
    EXPECT_THAT(Differences(playOn(), original), IsEmpty());
}

TEST(Record, KeepsWhatPlayingAtRandomNeverTouches) {
    FoundRealm();
    GamePublic& game = Game();
    int next = 1;
    // Each field gets a number of its own, from 1 for CurrentTimes to 11 for AutonomyType. Two
    // fields written under each other's name would otherwise come back looking right.
    for (int* field :
         {&game.CurrentTimes, &game.CurrentMonth, &game.Gold, &game.DefeatGodNum, &game.TournamentTime, &game.SoloYear,
          &game.WorksYear, &game.FuBenID, &game.FuBenBackupIndex, &game.FuBenYears, &City("Song").AutonomyType})
        *field = next++;
    game.RecordID = "42";
    game.IsFirstEnter = City("Song").IsHide = true;
    game.CameraOffset = {-12.5f, 3, -10};
    game.FuBenGenerals = {"Bai", "Li"};
    game.FuBenCompleteGenerals = King("Qin").Marry = {"Fan"};
    game.GeneralMustKillMagic = {{"Li", 3}, {"Bai", 4}};
    // The name holds a comma, which also separates the entries of lists in the save. The quotes,
    // angle brackets, tabs and line breaks in the texts below try the escaping in the same way.
    game.SetEnchantMaterialNum("iron, fine", 2);
    Accounts::Instance().Year = game.CurrentYear - 1;
    Accounts::Instance().Add("tax", 70);
    Accounts::Instance().Begin(100);
    Accounts::Instance().Add("pay", -30);
    Annals::Instance().NoteCity("Song");
    Annals::Instance().NoteRealm("Wei");
    Annals::Instance().Note("a <deed>");
    // The table mixes values by position, a key that is the text "2", a negative key, an empty
    // table, false and a text with a quote and a line break. Each needs its own way of being
    // written.
    EXPECT_EQ(
        Evaluate(R"(GamePublic.Memory.Mine = { "a \"b\"\n", { x = -0.5, ["2"] = true }, [-7] = {}, [9] = false })"),
        "");
    Tidings::Instance().Note("Qin has \"taken\" Song");
    NoteSubmission("Wei", "Qin");
    MapNews& news = MapNews::Instance();
    news.Successions = {"Wei, <gone>"}, news.PlacesTaken = {"Liang", "Song"}, news.Passing = {"Bai, who is back"};
    General("Bai").UseSkill = {11, 23, 40};
    General("Bai").Description = " <\"武安君\"> & a\tsecond\r\nline ";
    General("Qin").Face = "a\nb"; // stands in the head, which is counted in lines
    // Two forces share the short name W, so here a short name alone does not tell which one is
    // meant.
    LuaDataManager::GeneralShortName.Put({"Wei", "W"});
    LuaDataManager::GeneralShortName.Put({"Qin", "W"});
    EXPECT_THAT(LostInSaving(), IsEmpty());
}

// Four entries cannot be kept: a function, an object of the game, a table that contains itself,
// and a text of 600000 characters. Each is left out with one logged error, and the save still
// succeeds.
TEST(Record, LeavesOutWhatScriptsShouldNotRemember) {
    FoundRealm();
    EXPECT_EQ(Evaluate(R"(local memory = GamePublic.Memory
        memory.Call, memory.Record, memory.Loop = { print }, { GamePublic.Instance }, {}
        memory.Loop[1] = memory.Loop
        memory.Huge = { ("x"):rep(600000) }
        memory.Known = { 1 })"),
              "");
    EXPECT_TRUE(Save(1));
    EXPECT_EQ(TakeErrors().size(), 4u);
    EXPECT_TRUE(Records().LoadRecord(1));
    // Counts what is left of the memory after loading. Just Known may remain, with its 1, hence
    // "1,1".
    EXPECT_EQ(
        Evaluate("local n = 0 for _ in pairs(GamePublic.Memory) do n = n + 1 end return n, GamePublic.Memory.Known[1]"),
        "1,1");
}

TEST(Record, IsWrittenInTheFormThatOtherToolsRead) {
    FoundRealm();
    Game().CurrentYear = -300;
    Game().SetEnchantNum("Bai", "stick", 2);
    Game().ListRelation.Add(
        "Li", std::make_shared<RelationshipInfo>(RelationshipInfo{"Li", "Qin", "Qin", 100, 2, {-299, -298}}));
    Game().DataManager.Armys[0]->Route.clear();
    // Positions are written with one decimal, so 12.34 becomes 12.3. An army's route is written as
    // its remaining points, then its position, then its next position. With the points cleared
    // above, two places are left.
    Game().DataManager.Armys[0]->Position = {12.34f, 5, 0};
    ASSERT_TRUE(Save(7));
    const std::string text = Encryption::Decrypt(Files::Read(Folders::Saves() + "SAVE7.bin").value());
    // The text has two root elements, one after the other. The head comes first and repeats what a
    // list of slots shows; the body with the whole world follows.
    EXPECT_THAT(text, StartsWith(R"(<GameRecord>
  <HeadInfo SelectKing="Qin" KingFace="" CitiesNum="2" GeneralsNum="5" HistoryTime="-300" HistoryTimeMonth="0" )"
                                 R"(PointNum="0" Money="0" Soldier="50" Population="0" listCity="Xian,Yong" />
</GameRecord>
<GameRecord>
  <Misc IsFirstEnter="False" )"));
    for (const char* piece :
         {R"(Index="0" Alliance="")",
          R"(<GeneralsInfo Status="登" Name="Pang" Face="" King="Zhao" City="Yong" Prisoner="Qin")",
          R"x(Route="(12.3, 5.0, 0.0)|(0.0, 0.0, 0.0)")x", R"(<Enchant Name="Bai" Enchant="stick|2" />)",
          R"(<Relation Name="Li" King="Qin" MarryKing="Qin" Relation="100" ChildCount="2" Child="-299,-298" />)"})
        EXPECT_THAT(text, HasSubstr(piece));

    Names groups;
    for (const std::string& line : Split(text, '\n'))
        if (line.starts_with("  <")) groups.push_back(line.substr(3, line.find(' ', 3) - 3));
    // Only neighbours that are equal are merged. A kind of element that appeared in two separate
    // places would stand twice in the list, so this checks the order of the groups and that each
    // is in one piece.
    groups.erase(std::unique(groups.begin(), groups.end()), groups.end());
    EXPECT_THAT(groups, ElementsAre("HeadInfo", "Misc", "KingsInfo", "CitiesInfo", "GeneralsInfo", "ArmiesInfo",
                                    "Relation", "Enchant", "CarriedItem", "KnownMagic", "Fuben"));
}

TEST(Record, TellsWhoHeldWhatWithoutBeingLoaded) {
    BeginRealEra(2);
    City("洛邑").SetKing("赵孝成王");
    City("郢").IsHide = true;
    ASSERT_TRUE(Save(1));
    // The city changes hands in the world after the save. The old owner found below can therefore
    // only come from the file.
    City("洛邑").SetKing("");
    const SavedRealms realms = RecordFile(FileOf(1)).Realms();
    EXPECT_EQ(realms.era, 2);
    EXPECT_EQ(realms.places.size(), DataManager::Instance().Citys.size());
    const auto find = [](const auto& list, const std::string& name) {
        return *std::ranges::find_if(list, [&](const auto& one) { return one.Name == name; });
    };
    EXPECT_EQ(find(realms.places, "洛邑").King, "赵孝成王");
    EXPECT_EQ(find(realms.places, "洛邑").Pos, City("洛邑").Pos);
    EXPECT_TRUE(find(realms.places, "郢").IsHide);
    EXPECT_EQ(find(realms.forces, "赵孝成王").FlagNum, King("赵孝成王").FlagNum);
}

TEST(Record, LoadingMendsWhatAWarLeftHalfDone) {
    // Each case spoils a fresh realm in a way that can arise in play, then saves and loads it. The
    // save must be accepted as it is, and the load must put it right: the facts listed have to
    // hold, and so must the invariants.
    const struct {
        const char* what;
        void (*spoil)();
        Names facts;
    } cases[] = {
        {"an army has entered a city and is not yet dropped",
         [] { Game().DataManager.RemoveArmy(March({"Bai"})), General("Bai").SetCity("Yong"); },
         {"1 armies", "Bai serves Qin in Yong"}},
        {"a dead man is still named commander",
         [] { General("Bai").ChangeTheKing(""), City("Xian").Major = "Bai"; },
         {"Bai is 斩"}},
        {"one on the march is still named strategist",
         [] { City("Xian").Wise = "Li"; },
         {"Li serves Qin", "Xian of Qin: Qin Bai"}},
        {"guards lead an army",
         [] {
             auto guard = std::make_shared<GeneralInfo>();
             guard->Name = "禁卫军1";
             Game().DataManager.SetGeneralInfo(guard->Name, guard);
             ArmyInfo& army = *Game().DataManager.Armys[0];
             // The assignment makes the guard the commander, and its value, his name, is also put
             // in front of the other generals. After loading both must be gone, leaving Wang and
             // Li.
             army.Generals.insert(army.Generals.begin(), army.Major = guard->Name);
         },
         {"army of Qin: Wang Li"}},
    };
    for (const auto& [what, spoil, facts] : cases) {
        SCOPED_TRACE(what);
        FoundRealm();
        spoil();
        ASSERT_TRUE(Save(1) && Records().LoadRecord(1));
        EXPECT_THAT(Facts(), IsSupersetOf(facts));
        EXPECT_THAT(CheckInvariants(), IsEmpty());
    }
}

TEST(Record, LoadingMendsWhatSomebodyHasWrittenIntoIt) {
    const struct {
        const char *from, *to;
        Names facts;
    } cases[] = {
        {R"(Alliance="" AllianceTime="")", R"(Alliance="Atlantis" AllianceTime="3,4")", {}},
        {R"(Enemy="" EnemyCity="" Closeness="")", R"(Enemy="Nobody" EnemyCity="Nowhere" Closeness="Nobody,9")", {}},
        {R"(Name="Lian" Face="" King="Zhao")", R"(Name="Lian" Face="" King="")", {"Lian is 野 in Handan"}},
        {R"(Name="Meng" Face="" King="Qin" City="Yong")",
         R"(Name="Meng" Face="" King="Qin" City="")",
         {"Meng serves Qin in Xian"}},
        {R"(Name="Meng" Face="" King="Qin" City="Yong")",
         R"(Name="Meng" Face="" King="Qin" City="Song")", // which has no owner
         {"Meng serves Qin in Xian"}},
        {R"(Name="Li" Face="" King="Qin")",
         R"(Name="Li" Face="" King="Wei")",
         {"Li serves Wei in Liang", "army of Qin: Wang"}},
        {R"(Major="Wang")", R"(Major="Bai")", {"army of Qin: Wang Li"}},
        {R"(CityTo="")", R"(CityTo="Atlantis")", {}},
        {R"(Level="2")", R"(Level="2147483647")", {}},
    };
    FoundRealm();
    ASSERT_TRUE(Save(1));
    for (const auto& [from, to, facts] : cases) {
        SCOPED_TRACE(to);
        // Every case starts again from the same untouched slot 1, so no case builds on the mending
        // of an earlier one.
        Tamper(from, to);
        ASSERT_TRUE(Records().LoadRecord(2));
        // The load succeeds but logs that something has been corrected, so the mending does not
        // pass in silence.
        EXPECT_THAT(TakeErrors(), Contains(HasSubstr("已经修正")));
        EXPECT_THAT(Facts(), IsSupersetOf(facts));
        EXPECT_THAT(CheckInvariants(), IsEmpty());
        EXPECT_LE(General("Bai").Level, GeneralInfo::m_maxLevel);
        // A mended world must itself be fit to be saved and loaded, or the player would be stuck
        // with it.
        ASSERT_TRUE(Save(2) && Records().LoadRecord(2));
    }
}

TEST(Record, KeepsAForceThatAwaitsItsSuccession) {
    FoundRealm();
    // The man leaves his post and serves Wei in Liang, while the force of Zhao stays in the list
    // of kings without him. Loading must keep this state and not tidy it away.
    General("Zhao").LeavePost();
    General("Zhao").SetKing("Wei");
    General("Zhao").SetCity("Liang");
    // An ID is set beforehand because a loaded campaign does not keep an empty one, as
    // FitsItselfToAChangedMod checks. An empty ID could come back as a difference.
    Game().RecordID = "1";
    EXPECT_THAT(LostInSaving(), IsEmpty());
}

TEST(Record, AnArmyOnItsLastLegWalksItOnceAndKeepsItsPace) {
    FoundRealm();
    Game().RecordID = "1";
    ArmyInfo& army = *Game().DataManager.Armys[0];
    army.Position = {1, 2, 0};
    // The army has one point left, and it is already on its way there, so NextPosition and the
    // only point of Route are the same place.
    army.Route = {army.NextPosition = {3, 4, 0}};
    army.RunSpeed = 20;
    EXPECT_THAT(LostInSaving(), IsEmpty());
    // RunSpeed is one of the members that stand outside the list of ArmyInfo, so LostInSaving
    // would not notice its loss. It is read from the loaded army, not through the reference taken
    // before.
    EXPECT_EQ(Game().DataManager.Armys[0]->RunSpeed, 20);
    // The remaining point, then the position, then the next position: the goal stands twice in the
    // file, yet the loaded route must hold it once.
    EXPECT_THAT(Encryption::Decrypt(FileOf(1)), HasSubstr("(3.0, 4.0, 0.0)|(1.0, 2.0, 0.0)|(3.0, 4.0, 0.0)"));
    Game().DataManager.Armys[0]->Route.clear(); // of the loaded world
    EXPECT_THAT(LostInSaving(), IsEmpty()) << "one that stands goes nowhere";
}

TEST(Record, FitsItselfToAChangedMod) {
    FoundRealm();
    LuaDataManager::Item.Put({.Name = "jade", .TYPE = "JEWEL_THING"});
    General("Bai").Weapon = General("Bai").Thing = "jade";
    King("Qin").ObjectsAdd("jade");
    ASSERT_TRUE(Save(1));
    // Adds a list of items that has a deleted item in the middle and another item twice. It must
    // be read as one name with the number 2, without jade.
    Tamper(R"(Name="Wei" FlagNum)", R"(Objects="nag,jade,nag" Name="Wei" FlagNum)");
    LuaDataManager::Item.Remove("jade");
    ASSERT_TRUE(Records().LoadRecord(2));
    // A missing weapon is replaced, here by a stick, while the other place may stay empty.
    EXPECT_THAT(std::tie(General("Bai").Weapon, General("Bai").Thing), FieldsAre("stick", ""));
    EXPECT_THAT(King("Qin").GetObjects(), IsEmpty());
    EXPECT_THAT(std::tuple(King("Wei").GetObjects(), King("Wei").GetObjectsNum("nag")), FieldsAre(Names{"nag"}, 2));
    EXPECT_NE(Game().RecordID, "");

    LuaDataManager::GeneralShortName.Put({"Qin", "Q"});
    ASSERT_TRUE(Save(1));
    // Takes the player's name out of the body. The short name was put into the table before the
    // save, so there is still something to find him by.
    Tamper(R"( CurrentKing="Qin")", "");
    ASSERT_TRUE(Records().LoadRecord(2));
    EXPECT_EQ(Game().CurrentKing, "Qin") << "found by his short name";
}

TEST(Record, GodsAreBackAfterLoadingUnlessTheyAreTheLastRivals) {
    FoundRealm();
    // The MOD names Zhao and Wei as gods. The cases then vary the difficulty and whether a force
    // has fallen, and count how many gods are there after the load.
    auto mod = std::make_shared<MemoryResources>();
    mod->Add("Config/Extend/God", "Zhao\nWei");
    Resources::SetOverlay(mod);
    const struct {
        const char* when;
        int difficulty;
        bool hasForceFallen;
        size_t gods;
    } cases[] = {
        {"the last mortal rival has just fallen", Options::Medium, true, 2},
        {"the same on the hardest level", Options::Hard, true, 0},
        {"there never was one", Options::Medium, false, 0},
    };
    for (const auto& [when, difficulty, hasForceFallen, gods] : cases) {
        Game().HasForceFallen = hasForceFallen;
        ASSERT_TRUE(Save(1));
        // Set after the save and before the load, so each case loads at its own difficulty.
        Game().SetDifficulty(difficulty);
        ASSERT_TRUE(Records().LoadRecord(1));
        EXPECT_EQ(Game().ListGod.size(), gods) << when;
    }
}

TEST(Record, WrongContentsAreRefusedAndHarmNothing) {
    FoundRealm();
    ASSERT_TRUE(Save(1));
    // Makes the world in play differ from the save. A refused load that had already copied
    // something would put Bai back under Qin and be seen in the comparison.
    General("Bai").ChangeTheKing("Wei");
    const Names before = AllFields();
    const struct {
        const char *from, *to, *reason;
    } cases[] = {
        {R"(Level="2")", R"(Level="two")", "Level"},
        {R"(IsHide="False")", R"(IsHide="0")", "IsHide"},
        {"(30.5, 40.0, 0.0)", "(30.5)", "Route"},
        {R"(FuBenID="0")", R"(FuBenID="99999999999")", "FuBenID"},
        {R"(Name="Song")", R"(Name="Xian")", "名称重复：Xian"},
        {R"(City="Liang")", R"(City="Atlantis")", "城池不存在：Atlantis"},
        {R"(Generals="Wang,Li")", R"(Generals="Wang,Nobody")", "武将不存在：Nobody"},
        {R"(<KingsInfo Active="True" Name="Qin")", "<Other", "找不到玩家的势力"},
        {"<Fuben", R"(<GeneralMustKillMagic GeneralMustKillMagic="Li,3,Bai"/><Fuben)", "不成对"},
        {"<Misc", "<Other", "不完整"},
        {"<HeadInfo", "<Other", "不完整"},
        {"GameRecord", "GeneralDataTemplate", "不是本游戏的存档"},
    };
    for (const auto& [from, to, reason] : cases) {
        Tamper(from, to);
        // The reason must name the field or the record at fault, not just say that loading failed.
        EXPECT_THAT(Records().LoadRecord(2), FieldsAre(false, AllOf(StartsWith("加载存档失败:"), HasSubstr(reason))));
        EXPECT_THAT(TakeErrors(), Not(IsEmpty()));
        EXPECT_THAT(Differences(AllFields(), before), IsEmpty()) << to;
    }
    // Nothing was ever written to slot 3; loading an empty slot fails as well.
    EXPECT_FALSE(Records().LoadRecord(3));
    TakeErrors();
}

TEST(Record, OneThatMayNotBeReadIsNotCalledDamaged) {
    FoundRealm();
    ASSERT_TRUE(Save(1));
    const fs::path path = RecordController::PathOf(1);
    fs::permissions(path, fs::perms::none);
    std::error_code ignored;
    // The check below may run as another user, who must still be able to walk down to the file.
    // Only the user changes and not the group, so the group's right to pass is enough. Folders
    // that cannot be changed are passed over.
    for (fs::path folder = path.parent_path(); folder.has_relative_path(); folder = folder.parent_path())
        fs::permissions(folder, fs::perms::group_exec, fs::perm_options::add, ignored);
    const uid_t user = geteuid();
    if (user == 0) ASSERT_EQ(seteuid(65534), 0); // root may read everything
    const RecordSlot slot = Records().ReadSlot(1);
    // The user is restored before anything is checked, so that a failed check does not leave the
    // remaining tests without their rights.
    ASSERT_EQ(seteuid(user), 0);
    EXPECT_TRUE(slot.isLocked);
}

TEST(Record, CutAlteredAndForeignFilesShowAsDamaged) {
    FoundRealm();
    ASSERT_TRUE(Save(1) && Records().LoadRecord(1));
    const Names before = AllFields();
    const Bytes whole = FileOf(1);
    std::vector<Bytes> files = {"\x89PNG\r\n", Bytes(5000, '\0'), Encryption::Encrypt("a poem"),
                                Encryption::Encrypt("")};
    // Cuts the file at every 41st length, beginning with an empty file.
    for (size_t length = 0; length < whole.size(); length += 41) files.push_back(whole.substr(0, length));
    constexpr size_t HeaderBytes = 81, CoderTailBytes = 8; // mostly filler, and the last bytes need not count
    // Flips a single bit in every seventh byte, each time in a new copy of the whole file. The bit
    // changes with the place: at 82 it is bit 2, at 89 bit 1.
    for (size_t place = HeaderBytes + 1; place < whole.size() - CoderTailBytes; place += 7)
        files.emplace_back(whole)[place] ^= 1 << place % 8;

    for (const Bytes& file : files) {
        Files::Replace(RecordController::PathOf(2), file);
        EXPECT_EQ(Records().ReadSlot(2).state, State::Damaged);
        EXPECT_THAT(Records().LoadRecord(2), FieldsAre(false, "加载存档失败:文件已损坏，或不是本游戏的存档"));
    }
    // One error for each file: the load logs it, and merely looking at the slot does not log a
    // second one.
    EXPECT_EQ(TakeErrors().size(), files.size());
    EXPECT_THAT(Differences(AllFields(), before), IsEmpty());
    EXPECT_TRUE(Records().DeleteRecord(2));
    EXPECT_EQ(Records().ReadSlot(2).state, State::Empty);
}

// A section of its own writes and reads an int kept in the world. The altered text makes std::stoi
// throw while reading, which must refuse the whole load and leave the 8 in play.
TEST(Record, AnyOwnerCanAddASection) {
    FoundRealm();
    const RecordSection::Registration omens(
        {.order = 1200,
         .write = [](pugi::xml_node body) { body.append_child("Omens").text() = World::Current().Part<int>(); },
         .read = [](pugi::xml_node body) { World::Current().Part<int>() = std::stoi(body.child_value("Omens")); }});
    World::Current().Part<int>() = 7;
    ASSERT_TRUE(Save(1));
    World::Current().Part<int>() = 8;
    Tamper("<Omens>7", "<Omens>x");
    EXPECT_FALSE(Records().LoadRecord(2));
    EXPECT_EQ(World::Current().Part<int>(), 8);
    EXPECT_TRUE(Records().LoadRecord(1));
    EXPECT_EQ(World::Current().Part<int>(), 7);
    TakeErrors();
}

TEST(Saving, TakesTheMomentOfTheCallAndKeepsTheOrderOfCalls) {
    FoundRealm();
    Names seen;
    RecordScreens::Instance().showTip = [&](const std::string& tip) { seen.push_back(tip); };
    RecordScreens::Instance().hideTip = [&] { seen.push_back("hidden"); };
    for (int year : {1, 2, 3}) {
        // Three saves are asked for with no frame between them, and the world changes after each
        // call. Each save must hold the world as it was when it was called.
        Game().CurrentYear = Game().Gold = General("Bai").DPWin = year;
        EXPECT_EQ(Records().SaveRecord(1, [&seen, year] { seen.push_back(std::to_string(year)); })->HistoryTime, year);
    }
    Game().Gold = General("Bai").DPWin = 99;
    ASSERT_TRUE(Records().LoadRecord(1)) << "it waits for the writing";
    EXPECT_THAT(std::tie(Game().Gold, General("Bai").DPWin), FieldsAre(3, 3));
    // All three files are written by now, but a save counts as under way until a frame has
    // delivered its callback.
    EXPECT_EQ(Records().SavesUnderWay(), 3);
    RunFrames(1);
    EXPECT_EQ(Records().SavesUnderWay(), 0);
    // The tip appears once for the whole row of saves and goes just before the last callback, not
    // after each save.
    EXPECT_THAT(seen, ElementsAre("正在保存...", "1", "2", "hidden", "3"));
}

TEST(Saving, FailureIsToldAndLeavesTheOldSave) {
    FoundRealm();
    ASSERT_TRUE(Save(1));
    const Bytes old = FileOf(1);
    Names shown;
    RecordScreens::Instance().showMessage = [&](const std::string& text) { shown.push_back(text); };

    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    // Limits the files of this process to 100 bytes, which stands in for a full disk. Only the
    // soft limit is lowered; the hard one stays, so the usual value can be set again.
    const rlimit small{100, usual.rlim_max};
    // A write over the limit raises this signal, which by default ends the process. Ignored, it
    // lets the write fail with an error that the saver can report.
    std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &small);
    const Outcome onFullDisk = Save(1);
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_FALSE(onFullDisk);
    // No force has this name, so the second failure is a refusal because of the contents, not of
    // the disk.
    Game().CurrentKing = "Yan";
    EXPECT_FALSE(Save(1));
    EXPECT_THAT(shown, ElementsAre("保存出错, 请重新保存!\n磁盘空间不足。请先腾出空间，例如删除不用的存档或备份。",
                                   "保存出错, 请重新保存!\n找不到玩家的势力"));
    EXPECT_EQ(TakeErrors().size(), 2u);
    EXPECT_EQ(FileOf(1), old);
    Game().CurrentKing = "Qin";
    EXPECT_TRUE(Save(1));
}

TEST(Saving, WhatWouldNotLoadLeavesTheOldSave) {
    DataManager& registry = Game().DataManager;
    // Each case leaves a world that would be refused or misread when loaded. A name with a comma,
    // such as "Li,Mu", would be read as two names in a list, and NAN or INFINITY is no place or
    // speed. The lambdas use `registry` again after each FoundRealm, so it has to stay the same
    // object.
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"名称重复：Bai", [&] { registry.SetGeneralInfo("Bai2", std::make_shared<GeneralInfo>(General("Bai"))); }},
        {"名称重复：Wei", [] { King("Zhao").Name = "Wei"; }},
        {"名称重复：Xian", [] { City("Song").Name = "Xian"; }},
        {"城池不存在：Yong", [&] { registry.Citys.Remove("Yong"); }},
        {"武将不存在：Li", [&] { General("Li").Name = registry.FindArmyOf("Li")->Generals[1] = "Li,Mu"; }},
        {"必杀技不成对", [] { Game().GeneralMustKillMagic.Set("Li,Mu", 1); }},
        {"Position", [&] { registry.FindArmyOf("Li")->Position.x = NAN; }},
        {"RunSpeed", [&] { registry.FindArmyOf("Li")->RunSpeed = NAN; }},
        {"StrategyCamPos", [] { Game().CameraOffset.y = INFINITY; }},
        {"找不到玩家的势力", [] { General("Qin").Status = GeneralStatus::Absent; }},
    };
    for (const auto& [why, spoil] : cases) {
        FoundRealm();
        ASSERT_TRUE(Save(1));
        const Bytes old = FileOf(1);
        spoil();
        // The message must give the reason and also say that the old save is unchanged, which the
        // next line compares byte for byte.
        EXPECT_THAT(Save(1), FieldsAre(false, AllOf(HasSubstr("原有的存档没有改动"), HasSubstr(why))));
        EXPECT_TRUE(FileOf(1) == old) << why;
    }
    TakeErrors();
}

// The check before writing and the loader are two pieces of code, and must not drift apart.
TEST(Saving, WhateverMeddlingItAcceptsLoads) {
    // A mixture of real rulers, generals and cities with an empty name, a name with a comma, a
    // guard and words used as a status, so that the changes clash in many ways.
    const Names words{"", "Qin", "Zhao", "Bai", "Li", "Xian", "Yong", "Handan", "a,b", "禁卫军1", "登", "未", "盗跖"};
    // The seed is fixed, so a round that fails can be repeated by its number.
    Random random(1);
    int saved = 0;
    for (int round = 0; round < 300; ++round) {
        FoundRealm();
        DataManager& registry = Game().DataManager;
        const auto any = [&](auto& records) -> auto& {
            const Names keys = records.Keys();
            return *records.ValueOr(random.Pick(keys));
        };
        for (int change = 0; change < 3; ++change) {
            GeneralInfo& man = any(registry.Generals);
            CityInfo& city = any(registry.Citys);
            ArmyInfo& army = *registry.Armys.front();
            const std::string word = random.Pick(words);
            const std::vector<std::string*> texts{
                &man.Name,  &man.Status, &city.Name,        &city.Major,
                &army.King, &city.Wise,  &army.Generals[0], &any(registry.Kings).Name};
            // Three cases go through the setters. All others write the word straight into a field
            // and so get round whatever the setters keep in order.
            switch (random.Range(0, 6)) {
            case 0: man.SetKing(word); break;
            case 1: man.SetPrisoner(word); break;
            case 2: city.SetKing(word); break;
            default: *random.Pick(texts) = word;
            }
        }
        // A refusal is a valid answer here. What counts is that an accepted save loads without any
        // message, not even about something mended.
        if (!Save(1)) continue;
        ++saved;
        ASSERT_THAT(Records().LoadRecord(1), FieldsAre(true, "")) << "round " << round;
    }
    // More than 100 of the 300 rounds must be accepted, or the check could pass by refusing nearly
    // everything.
    EXPECT_GT(saved, 100);
    TakeErrors();
}

TEST(Saving, FiftyKillsLeaveTheOldOrTheNewSaveWhole) {
    FoundRealm(); // small, so that much of the time goes into the writing
    ASSERT_TRUE(Save(1));
    const std::string sideFile = Folders::Saves() + ".SAVE1.bin.bk";
    int killedWhileWriting = 0;
    // Runs at least 50 rounds and goes on, up to 1000, until five kills have struck during
    // writing.
    for (int round = 0; round < 50 || (killedWhileWriting < 5 && round < 1000); ++round) {
        // Removes what the last round left, so that the side file found after this kill belongs to
        // this round.
        unlink(sideFile.c_str());
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) {
            alarm(10); // should the test die first
            // Gold and the year are equal in every state that is saved. A file mixed from two
            // saves would show two different numbers. The child only leaves this loop if a save
            // fails, and the check for SIGKILL below then notices its ordinary exit.
            do Game().Gold = ++Game().CurrentYear;
            while (Save(1));
            _exit(1);
        }
        // Every other kill is aimed at the short time in which the file is written.
        const bool isAimed = round % 2;
        // Even rounds kill after a fixed time, 0 to 48 milliseconds. Odd rounds wait up to 200
        // milliseconds for the side file and kill as soon as it appears.
        const auto deadline = std::chrono::steady_clock::now() + std::chrono::milliseconds(isAimed ? 200 : round % 50);
        while (std::chrono::steady_clock::now() < deadline && !(isAimed && Files::Exists(sideFile))) usleep(20);
        kill(child, SIGKILL);
        int status = 0;
        // The child must be gone before the file is looked at, or it could still be writing.
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL);
        // The side file is there only while a save is being written, so finding it now means that
        // the kill came in the middle.
        killedWhileWriting += Files::Exists(sideFile);

        ASSERT_THAT(Records().LoadRecord(1), FieldsAre(true, "")) << "round " << round;
        ASSERT_EQ(Game().Gold, Game().CurrentYear) << "head and body are of one moment";
        ASSERT_THAT(CheckInvariants(), IsEmpty());
    }
    EXPECT_TRUE(Save(1)) << "whatever the last kill left beside the file";
    EXPECT_GE(killedWhileWriting, 5);
}

TEST(Record, RefusesOneThatWouldUnpackToGigabytes) {
    FoundRealm();
    // 17 MB lie just above the limit of 16 MB, yet so many equal characters shrink to less than
    // 10,000 bytes. The size of the file therefore tells nothing, and the limit must apply to what
    // comes out of it.
    const Bytes bomb = Encryption::Encrypt(Bytes(17 << 20, ' '));
    EXPECT_LT(bomb.size(), 10'000u);
    Files::Replace(RecordController::PathOf(2), bomb);
    EXPECT_EQ(Records().ListSlots(false)[1].state, State::Damaged);
    EXPECT_FALSE(Records().LoadRecord(2));
    Files::Replace(RecordController::TemplatePath(), bomb);
    // The templates report failure by throwing, unlike LoadRecord, which returns an outcome.
    EXPECT_THROW(RecordController::LoadGeneralDataTemplate(), std::runtime_error);
    General("Bai").Description = Bytes(17 << 20, 'x');
    // The same limit holds for writing, so no save is made that could not be loaded later.
    EXPECT_THAT(Save(1), FieldsAre(false, HasSubstr("超过 16 MB")));
    TakeErrors();
}

TEST(Slots, ListTheAutomaticOneOnlyWhenItIsThere) {
    FoundRealm();
    EXPECT_EQ(Records().ListSlots(true).size(), 10u);
    LuaDataManager::GeneralShortName.Put({"Qin", "秦王"});
    Game().CurrentYear = 190;
    ASSERT_TRUE(Save(RecordController::AUTO_SAVE_INDEX));
    Game().CurrentMonth = 11;
    ASSERT_TRUE(Save(10));

    const std::vector<RecordSlot> slots = Records().ListSlots(true);
    ASSERT_EQ(slots.size(), 11u);
    // The automatic save, number 1001, stands in front when it exists. Index 1 is then slot 1 and
    // index 10 is slot 10; without it, the list begins with slot 1.
    EXPECT_THAT(std::tie(slots[0].number, slots[1].state, slots[10].head.listCity),
                FieldsAre(1001, State::Empty, Names{"Xian", "Yong"}));
    // Month 0 shows the year alone, while month 11 gives "190.11" below.
    EXPECT_EQ(RecordController::GetHeadInfoString(slots[0].head), "秦    王  城数02  武将005  时间190年");
    EXPECT_THAT(RecordController::GetHeadInfoString(slots[10].head), testing::EndsWith("时间190.11"));
    EXPECT_EQ(Records().ListSlots(false).front().number, 1);
}

// Whoever begins another campaign, or plays on from an older save, finds again what he has left.
TEST(Slots, AnAutomaticSaveIsReplacedOnlyByOneThatGoesOnFromIt) {
    constexpr int Auto = RecordController::AUTO_SAVE_INDEX;
    FoundRealm();
    const auto playTo = [](int year) {
        Game().CurrentYear = year;
        ASSERT_TRUE(Save(Auto));
        usleep(20'000); // file times are coarse
    };
    // Begins a campaign as the game does: a new ID, no automatic save to go on from, and
    // IsFirstEnter set during the first save only.
    const auto begin = [&](const std::string& campaign, int year) {
        Game().RecordID = campaign;
        Game().AutomaticSave = "";
        Game().IsFirstEnter = true;
        playTo(year);
        Game().IsFirstEnter = false;
    };
    const auto playOnFrom = [&](int slot, int year) {
        ASSERT_TRUE(Records().LoadRecord(slot));
        playTo(year);
    };
    // The automatic saves as pairs of slot and year. The newest is at 1001, and those put aside
    // follow from 1002 on.
    const auto listed = [] {
        std::vector<std::pair<int, int>> years; // by slot
        for (const RecordSlot& slot : Records().ListSlots(true))
            if (slot.state == State::Saved && slot.number >= Auto)
                years.emplace_back(slot.number, slot.head.HistoryTime);
        return years;
    };
    using Years = std::vector<std::pair<int, int>>;

    begin("a", 1);
    playTo(2);
    ASSERT_TRUE(Save(1));
    playOnFrom(1, 50);
    playOnFrom(Auto, 51);
    EXPECT_EQ(listed(), (Years{{Auto, 51}}));
    // Slot 1 dates from year 2, so play from there does not go on from the 51 in the automatic
    // slot. The 51 moves to 1002; the second attempt moves the 20 to 1003 in the same way.
    playOnFrom(1, 20);
    playOnFrom(1, 60);
    EXPECT_EQ(listed(), (Years{{Auto, 60}, {1002, 51}, {1003, 20}})) << "three reigns from one save";
    begin("b", 10);
    begin("c", 11);
    EXPECT_EQ(listed(), (Years{{Auto, 11}, {1002, 51}, {1003, 20}, {1004, 60}})) << "nobody has played the second";
    playTo(12);
    // Going on from 1004 turns its 60 into the 61 at 1001 and frees 1004. The 12 that was there
    // belongs to another campaign and goes to 1005.
    playOnFrom(1004, 61);
    EXPECT_EQ(listed(), (Years{{Auto, 61}, {1002, 51}, {1003, 20}, {1005, 12}})) << "it has moved back";

    const auto years = [&] {
        std::vector<int> years;
        for (const auto& [slot, year] : listed()) years.push_back(year);
        return years;
    };
    // There is room for six automatic saves. The eight attempts that end in year 3 leave two of
    // their own and push out none of the four others.
    for (int attempt = 0; attempt < 8; ++attempt) playOnFrom(1, 3);
    EXPECT_THAT(years(), testing::UnorderedElementsAre(61, 51, 20, 12, 3, 3)) << "attempts displace only one another";
    for (int next = 0; next < 6; ++next) {
        begin("x" + std::to_string(next), 0);
        playTo(1);
    }
    EXPECT_THAT(years(), testing::UnorderedElementsAre(61, 51, 12, 1, 1, 1)) << "beginnings cost no long reign";

    playOnFrom(1002, 52);
    EXPECT_THAT(years(), testing::UnorderedElementsAre(61, 52, 12, 1, 1, 1)) << "to go on with one costs no other";

    Game().RecordID = "late";
    Game().AutomaticSave = "";
    ASSERT_TRUE(Save(1));
    playOnFrom(1, 70);
    begin("z", 0);
    EXPECT_THAT(years(), testing::Contains(70)) << "its first automatic save came in mid-reign";

    Game().FuBenID = 1001, Game().FuBenYears = 40;
    begin("challenge", -2699);
    Game().FuBenID = Game().FuBenYears = 0;
    for (int next = 0; next < 6; ++next) begin("w" + std::to_string(next), 0), playTo(1);
    EXPECT_THAT(years(), testing::Contains(-2699)) << "a campaign waits for its end";

    // A file that cannot be read may still matter to somebody, so it is moved along and not
    // overwritten.
    Files::Replace(RecordController::PathOf(Auto), "of a later release");
    begin("y", 0);
    const auto ring = Records().ListSlots(true);
    EXPECT_EQ(std::ranges::count(ring, State::Damaged, &RecordSlot::state), 1) << "it is put aside like any other";
}

TEST(Slots, AClockThatWasTenYearsAheadCostsNoLaterReign) {
    constexpr int Auto = RecordController::AUTO_SAVE_INDEX;
    FoundRealm();
    const auto reign = [](const std::string& campaign) {
        Game().RecordID = campaign;
        Game().AutomaticSave = "";
        for (int year : {0, 50}) {
            Game().CurrentYear = year;
            ASSERT_TRUE(Save(Auto));
        }
    };
    // Six reigns fill all the places, and then their files are dated ten years ahead. The three
    // reigns that follow must count as the latest all the same and push out "past 0" to "past 2".
    for (int past = 0; past < 6; ++past) reign("past " + std::to_string(past));
    for (int slot = Auto; slot < Auto + 6; ++slot) {
        const std::string path = RecordController::PathOf(slot);
        std::filesystem::last_write_time(path, std::filesystem::last_write_time(path) + std::chrono::years(10));
    }
    for (const char* campaign : {"a", "b", "c"}) reign(campaign);

    // Sorted by the time of writing. The new saves come last, although the clock of this machine
    // is far behind the dates of the old files.
    std::vector<RecordSlot> slots = Records().ListSlots(true);
    std::ranges::sort(slots, {}, &RecordSlot::written);
    Names campaigns;
    for (const RecordSlot& slot : slots)
        if (slot.state == State::Saved) campaigns.push_back(RecordFile(FileOf(slot.number)).Campaign());
    EXPECT_THAT(campaigns, ElementsAre("past 3", "past 4", "past 5", "a", "b", "c"));
}

TEST(Slots, AFullDiskCostsNoOtherReign) {
    constexpr int Auto = RecordController::AUTO_SAVE_INDEX;
    FoundRealm();
    const auto playTo = [](int year) { return Game().CurrentYear = year, Save(Auto); };
    for (int campaign = 0; campaign < 6; ++campaign) {
        Game().RecordID = "campaign " + std::to_string(campaign);
        Game().AutomaticSave = "";
        ASSERT_TRUE(playTo(0) && playTo(10 + campaign));
    }
    // Each failed attempt must leave the places as they were. If one were cleared before the new
    // file stood, three failures would cost three reigns. When the disk has room again, 23
    // replaces just the 15 of its own campaign.
    for (int year : {20, 21, 22}) {
        const FullDisk disk(100);
        EXPECT_FALSE(playTo(year));
    }
    EXPECT_EQ(TakeErrors().size(), 3u);
    ASSERT_TRUE(playTo(23));
    std::vector<int> years;
    for (const RecordSlot& slot : Records().ListSlots(true))
        if (slot.state == State::Saved) years.push_back(slot.head.HistoryTime);
    EXPECT_THAT(years, testing::UnorderedElementsAre(10, 11, 12, 13, 14, 23));
}

// The question is whether loading would lose anything. Without a slot only the automatic save
// counts; with one, the slot about to be loaded counts too. Slot 5 is deleted again each time, so
// the latest save being gone must not count as having saved.
TEST(Slots, LoadingOneLosesNothingThatItHoldsOrTheAutomaticOne) {
    FoundRealm();
    for (int slot : {RecordController::AUTO_SAVE_INDEX, 3, 5}) ASSERT_TRUE(Save(slot));
    ASSERT_TRUE(Records().DeleteRecord(5));
    EXPECT_TRUE(Records().IsPresentSaved());
    City("Xian").Population += 10;
    EXPECT_FALSE(Records().IsPresentSaved(3));
    for (int slot : {3, 5}) ASSERT_TRUE(Save(slot));
    ASSERT_TRUE(Records().DeleteRecord(5));
    EXPECT_FALSE(Records().IsPresentSaved());
    EXPECT_TRUE(Records().IsPresentSaved(3));
}

TEST(Slots, DamageBehindTheHeadIsToldAfterTheList) {
    FoundRealm();
    General("Qin").Face = std::string(5000, 'f'); // a head that takes a second look
    ASSERT_TRUE(Save(1));
    General("Qin").Face = "";
    ASSERT_TRUE(Save(2));
    // Cuts off the end and leaves the head readable. Slot 3 is made from slot 2 after that was
    // cut, so it is 40 bytes short and not 20.
    for (int slot : {2, 3}) Files::Replace(RecordController::PathOf(slot), FileOf(2).substr(0, FileOf(2).size() - 20));
    Files::Replace(RecordController::PathOf(4), "scribble");

    std::vector<int> damaged;
    const auto slots = Records().ListSlots(false, [&](const RecordSlot& slot) { damaged.push_back(slot.number); });
    EXPECT_EQ(slots[0].head.KingFace.size(), 5000u);
    // The list judges slots 2 and 3 by their heads and calls them saved. Slot 4 has no readable
    // head and is damaged at once.
    EXPECT_THAT(std::tie(slots[1].state, slots[2].state, slots[3].state),
                FieldsAre(State::Saved, State::Saved, State::Damaged));
    // This save also lets a frame pass, in which the later findings arrive. Slot 3 is whole again
    // by then, so only slot 2 is told.
    ASSERT_TRUE(Save(3));
    EXPECT_THAT(damaged, ElementsAre(2)) << "slot 3 has been saved anew";
}

TEST(Slots, ChallengeBackupsGoRoundARingOfTwenty) {
    for (int entry = 0; entry < 45; ++entry) {
        const int slot = Records().GetFubenBackIndex();
        // Entry 19 gets slot 119, entry 20 gets 100 again, and the last, entry 44, gets 104. The
        // file is written before the next slot is asked for, so from the second round on every
        // slot is already taken.
        ASSERT_EQ(slot, 100 + entry % 20);
        Files::Replace(RecordController::PathOf(slot), "backup");
    }
}

TEST(GeneralTemplates, KeepAGeneralWithoutHisPlace) {
    FoundRealm();
    // A missing file means that there are no templates yet, and is no error; an unreadable one
    // throws, as the end of this test shows.
    EXPECT_TRUE(RecordController::LoadGeneralDataTemplate().empty());
    General("Bai").SetLevel(30);
    General("Bai").Description = "武安君";
    RecordController::SaveGeneralDataTemplate({{"Bai", Game().DataManager.GetGeneralInfo("Bai")}});
    const Names before = AllFields();

    const GeneralPtr pattern = RecordController::LoadGeneralDataTemplate().ValueOr("Bai");
    ASSERT_TRUE(pattern);
    // The level is kept, while king, city and description are left out, since a template is to
    // serve in any campaign.
    EXPECT_THAT(std::tie(pattern->Level, pattern->King(), pattern->City(), pattern->Description),
                FieldsAre(30, "", "", ""));
    EXPECT_THAT(Differences(AllFields(), before), IsEmpty());

    Files::Replace(Folders::Saves() + "GeneralDataTemplate.bin", "scribble");
    EXPECT_THROW(RecordController::LoadGeneralDataTemplate(), std::runtime_error);
}

TEST(Reigns, AreNotedOnceThoughTheirEndIsToldAgain) {
    FoundRealm();
    // Two reigns end one after the other and both are noted. Noting the end of the second again
    // must leave the text as it was.
    for (const std::string king : {"Wei", "Qin"}) {
        Game().CurrentKing = king;
        Reigns::Note(true);
    }
    const std::string both = Reigns::Last();
    EXPECT_THAT(both, AllOf(HasSubstr("Qin"), HasSubstr("Wei")));
    Reigns::Note(true);
    EXPECT_EQ(Reigns::Last(), both);
}
