/*
 * Tests the state around a campaign: worlds that replace each other, eras that begin or are
 * refused, the lists of the open mod, options, duels, children, tidings, version data and the
 * player's wallet. Most tests found a small realm or begin a real era, change it, and compare what
 * the game then reports. Those on refusal compare all fields before and after, so that nothing
 * half begun remains. Overlays stand in for mods, and where a test reads a file again, it shows
 * what was really kept.
 */
#include "core/Folders.h"
#include "core/Numbers.h"
#include "core/pack/AES.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/Encryption.h"
#include "engine/Preferences.h"
#include "tests/rules/world/Realm.h"
#include "world/EraInPlay.h"
#include "world/UserInfoControl.h"
#include "world/WorldScreens.h"
#include "world/chronicle/Tidings.h"

using testing::ElementsAre;
using testing::FieldsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// Each call replaces the whole overlay, so Overlay({}) is a mod without files.
void Overlay(std::initializer_list<std::pair<const char*, const char*>> texts) {
    auto resources = std::make_shared<MemoryResources>();
    for (const auto& [name, text] : texts) resources->Add(name, text);
    Resources::SetOverlay(resources);
}

} // namespace

// The reference to the registry is taken once, yet it shows whichever world is current: empty
// inside the scope, full again after it.
TEST(World, TwoStandSideBySide) {
    FoundRealm();
    const DataManager& registry = DataManager::Instance();
    const Names first = AllFields();
    World second;
    {
        World::Scope scope(second);
        EXPECT_TRUE(registry.Generals.empty());
        FoundRealm();
        General("Qin").ChangeTheKing("");
        // A part is made for each world and type when it is asked for. The first world therefore
        // has 0 while the second keeps its 7.
        World::Current().Part<int>() = 7;
    }
    EXPECT_EQ(AllFields(), first);
    EXPECT_EQ(World::Current().Part<int>(), 0);
    EXPECT_EQ(second.Part<int>(), 7);
    // Keep lets the second world stay current, although the scope is a temporary that ends with
    // this statement. Qin lost its king there, so it is missing from the list.
    World::Scope(second).Keep();
    EXPECT_THAT(registry.GetKingList(), ElementsAre("Bai", "Zhao", "Wei"));
}

// The first campaign is given turmoil, a later year and a tournament, to show that nothing of them
// reaches the next one.
TEST(Era, ReplacesTheWholeCampaign) {
    BeginRealEra(1);
    EXPECT_EQ(Game().TimesList.size(), 2u);
    EXPECT_THAT(std::tie(Game().CurrentKing, Game().CurrentYear), FieldsAre("秦昭襄王", -300));
    // The king's money must be the sum over his cities in the tables.
    int money = 0;
    for (const auto& [name, city] : EraInPlay::Tables().City)
        if (city->KING == Game().CurrentKing) money += Utility::GetDataInt(city->MONEY);
    EXPECT_EQ(King(Game().CurrentKing).TotalMoney(), money);
    const std::string firstID = Game().RecordID;
    Turmoil(1).Year(300);
    Game().TournamentTime = -295;

    ASSERT_TRUE(Game().LoadTimesInfo(2));
    EXPECT_THAT(std::tie(Game().CurrentTimes, Game().CurrentYear, Game().TournamentTime), FieldsAre(2, -260, 0));
    EXPECT_TRUE(Game().DataManager.Armys.empty() && Game().ListRelation.empty() && Game().DicEnchant.empty());
    EXPECT_NE(Game().RecordID, firstID);
    EXPECT_THAT(UserInfoControl::Instance().Money(), testing::AllOf(testing::Ge(10), testing::Le(19)));

    // The four bytes are 1000 with the lowest byte first: 3 * 256 + 232. Such an entry replaces
    // the random 10 to 19 that the purse otherwise begins with.
    Dm02ToModHandler::AddOrChangeFile("Money/Money", Encryption::Encrypt(Bytes("\xE8\x03\0\0", 4)));
    ASSERT_TRUE(Game().LoadTimesInfo(1));
    EXPECT_EQ(UserInfoControl::Instance().Money(), 1000);

    Game().Gold = 777;
    Dm02ToModHandler::AddOrChangeFile("Money/Money", Encryption::Encrypt(""));
    ASSERT_TRUE(Game().LoadTimesInfo(1));
    EXPECT_EQ(UserInfoControl::Instance().Money(), 777) << "an empty entry leaves the gold as it is";
}

TEST(Era, WithoutAKingIsRefusedAndTheCampaignStands) {
    BeginRealEra(1);
    const Names before = AllFields();
    Overlay({{"Config/dm02/Times2_King", "<root/>"}});
    // Era 2 has a table of kings without rows, and era 9 has no tables. Both are refused before
    // anything of the running campaign changes, its tables included.
    for (int era : {2, 9}) {
        EXPECT_THAT(Game().LoadTimesInfo(era),
                    FieldsAre(false, testing::StartsWith("无法开始这个时代：没有可选的君主")));
        EXPECT_THAT(TakeErrors(), Not(IsEmpty()));
        EXPECT_THAT(Differences(AllFields(), before), IsEmpty());
        EXPECT_EQ(EraInPlay::Tables().TimesSystem.YEAR, "-300");
    }
}

// An unknown weapon and a flag position that is no number are told in the outcome's text, but do
// not keep the era from beginning.
TEST(Era, BeginsWithWhatIsSoundAndTellsTheRest) {
    BeginRealEra(1);
    Overlay({{"Config/dm02/Times2_King", R"(<root><R NAME="A" FLAGNUM="1"/></root>)"},
             {"Config/dm02/Times2_City", R"(<root><R NAME="X" KING="A" POS="1,2" FLAGPOS="1,here"/></root>)"},
             {"Config/dm02/Times2_General", R"(<root><R NAME="A" CITY="X" Weapon="青铜箭"/></root>)"}});
    EXPECT_THAT(Game().LoadTimesInfo(2), FieldsAre(true, testing::AllOf(HasSubstr("青铜箭"), HasSubstr("旗帜位置"))));
    EXPECT_EQ(Game().CurrentKing, "A");
    TakeErrors();
}

TEST(Era, WithoutMortalRivalsIsContestedWithTheGods) {
    // Begins era 2 with one city and one general for each king and returns the kings who take
    // part. "God" is listed as a god in each case.
    const auto beginWith = [](const Names& kings) {
        std::string rulers = "<root>", cities = "<root>", generals = "<root>";
        for (const std::string& king : kings) {
            rulers += "<R NAME=\"" + king + "\"/>";
            cities += "<R NAME=\"at " + king + "\" KING=\"" + king + "\"/>";
            generals += "<R NAME=\"" + king + "\" CITY=\"at " + king + "\"/>";
        }
        for (std::string* table : {&rulers, &cities, &generals}) *table += "</root>";
        Overlay({{"Config/Extend/God", "God"},
                 {"Config/dm02/Times2_King", rulers.c_str()},
                 {"Config/dm02/Times2_City", cities.c_str()},
                 {"Config/dm02/Times2_General", generals.c_str()}});
        EXPECT_TRUE(Game().LoadTimesInfo(2));
        TakeErrors();
        return Game().DataManager.GetKingList();
    };
    BeginRealEra(1);
    // Two mortals are rivals enough, so the god stays out. With only one, the god stays in as the
    // opponent.
    EXPECT_THAT(beginWith({"A", "B", "God"}), ElementsAre("A", "B"));
    EXPECT_THAT(beginWith({"A", "God"}), ElementsAre("A", "God"));
    EXPECT_EQ(Game().CurrentKing, "A");
}

// The name of an era is what follows the comma, trimmed, or the whole entry if there is none. The
// list ends at the third, which has no system table, so the fourth is not reached although it has
// one.
TEST(GamePublic, ReadsTheListsOfTheOpenMod) {
    LuaDataManager::DunmereSystem.Times = {"Times1.INI, 合纵 ", "连横", "Times3.INI, 无", "Times4.INI, 有"};
    Overlay({{"Config/dm02/Times1_System", "."},
             {"Config/dm02/Times2_System", "."},
             {"Config/dm02/Times4_System", "."},
             {"Config/Extend/God", " 河伯 \r\n\n东君"},
             {"Config/Extend/CityHide", "蓬莱"}});
    Game().InitFromTables();
    EXPECT_THAT(std::tie(Game().TimesList, Game().ListGod, Game().ListHideCitys),
                FieldsAre(ElementsAre("合纵", "连横"), ElementsAre("河伯", "东君"), ElementsAre("蓬莱")));
    // Without their files both lists become empty instead of keeping the last mod's names.
    Overlay({});
    Game().InitFromTables();
    EXPECT_TRUE(Game().ListGod.empty() && Game().ListHideCitys.empty());
}

// SetIsScene and SetDifficulty write to the preferences; setting IsSpeedUp directly does not, so
// it is false again afterwards. "maybe" is no answer and leaves IsHelper true, while "TRUE" is
// read in any case of letters.
TEST(GamePublic, OptionsLastOnlyThroughTheirWriters) {
    const std::string file = Folders::Data() + "preferences";
    Preferences::Open(file);
    Preferences::SetString("IsHelper", "maybe");
    Preferences::SetString("AutoFight", "TRUE");
    Game().SetIsScene(false);
    Game().IsSpeedUp = true;
    Game().SetDifficulty(2);

    Preferences::Open(file);
    Game().GetSetting();
    EXPECT_EQ(Preferences::GetString("IsShowScene"), "False");
    EXPECT_EQ(Game().Difficulty(), 2);
    EXPECT_THAT(std::tie(Game().IsShowScene, Game().IsSpeedUp, Game().IsHelper, Game().IsAutoFight),
                FieldsAre(false, false, true, true));
}

TEST(GamePublic, DuelIsAgainstAGodOrTheStrongestMortal) {
    FoundRealm();
    EXPECT_EQ(Game().GetGodSoloGeneral("Qin"), "Bai");
    // Two at 99 are passed over because one is executed and the other absent, so the choice falls
    // among those at 90. A god who does not exist in this realm is passed over too.
    General("Lian").Strength = General("Fan").Strength = 90;
    General("Pang").Strength = General("Yue").Strength = 99;
    General("Pang").Status = GeneralStatus::Executed, General("Yue").Status = GeneralStatus::Absent;
    Game().ListGod = {"gone"};
    EXPECT_EQ(Game().GetGodSoloGeneral("Qin"), "Lian");

    Game().ListGod = {"gone", "Wei"};
    std::string duel;
    Interlude::Kind kind = Interlude::None;
    // These screens answer at once, so the whole dialogue has run when ShowSoloDialogue returns.
    WorldScreens& screens = WorldScreens::Instance();
    screens.ask = [](const std::string&, Callback ok) { ok(); };
    screens.chooseGeneral = [](const Names& names, Handler<const std::string&> chosen) { chosen(names.front()); };
    screens.startDuel = [&](Interlude::Kind its, const std::string& opponent, const std::string& own) {
        duel = own + " against " + opponent;
        kind = its;
    };
    Game().ShowSoloDialogue();
    EXPECT_EQ(duel, "Qin against Wei");
    EXPECT_EQ(kind, Interlude::GodDuel);
}

// A hundred years give luck enough time to reach the limit for Qin, the player. The other king's
// wife bears none, however long it takes.
TEST(GamePublic, ThePlayersWivesBearThreeChildrenAtMost) {
    FoundRealm();
    for (const char* king : {"Qin", "Wei"})
        Game().ListRelation.Add(king, std::make_shared<RelationshipInfo>(RelationshipInfo{.m_marryKing = king}));
    for (int year = 0; year < 100; ++year) Game().CheakNewChild();
    EXPECT_EQ(Game().ListRelation["Qin"]->m_child.size(), 3u);
    EXPECT_EQ(Game().ListRelation["Wei"]->m_childCount, 0);
}

// The latest month comes first, and month 0 is printed as the start of the year. Within one month
// the advice goes last, although it was noted before the news.
TEST(Tidings, AdviceStandsBelowWhatHasHappened) {
    FoundRealm();
    Game().CurrentYear = -299;
    Game().CurrentMonth = 0;
    Tidings::Instance().Note("attack Wei", true);
    Tidings::Instance().Note("Zhao has a new king");
    Game().CurrentMonth = 1;
    Tidings::Instance().Note("Wei comes");
    EXPECT_EQ(Tidings::Instance().Tell(),
              "前299年1月\nWei comes\n\n前299年岁首\nZhao has a new king\n\n前299年岁首　建言\nattack Wei");
}

// Empty lines before the first value are skipped, but a later one is a value: here the name is
// empty. A text with too few lines is refused and leaves the values already read.
TEST(VersionInfo, TakesAllLinesOrNone) {
    VersionInfo version;
    ASSERT_TRUE(version.LoadConfig("\n 7 \r\n1.2\r\n30\r\n\r\npath\r\nid\r\n0\r\nBase\r\n"));
    EXPECT_THAT(std::tie(version.VersionCode, version.Name, version.DefaultMode, version.PakVersion),
                FieldsAre(7, "", "Base", 0));
    EXPECT_FALSE(version.LoadConfig("8\n1.3\n\nname"));
    EXPECT_EQ(version.VersionCode, 7);
}

// Costs and tournament years are kept in a file for each mod, while the gold belongs to the
// campaign. Paying 101 out of 100 is refused and adds nothing to the cost.
TEST(Wallet, KeepsTotalsForEachModButNotTheGold) {
    UserInfoControl& wallet = UserInfoControl::Instance();
    wallet.ReadInfo();
    wallet.SetMoney(100);
    wallet.AddBiWu("R", "-295");
    wallet.AddBiWu("R", "10");
    EXPECT_FALSE(wallet.CostMoney(101));
    EXPECT_TRUE(wallet.CostMoney(100));
    wallet.AddMoney(5);
    EXPECT_EQ(AES::AESDecrypt(Files::Read(Folders::Mod() + "userInfo.bin").value(), UserInfoControl::PassPhrase),
              "Money:5|Rmb:0|Cost:100|BiWu:R_-295,R_10");

    Folders::SetModName("other");
    wallet.ReadInfo();
    EXPECT_TRUE(wallet.Cost == 0 && wallet.BiWuYear.empty());
    Folders::SetModName("");
    wallet.SetMoney(77);
    // The file says 5, but the 77 in hand stay. Reading twice must not add the tournament years a
    // second time.
    for (int again = 0; again < 2; ++again) wallet.ReadInfo();
    EXPECT_THAT(std::tuple(wallet.Money(), wallet.Cost, wallet.BiWuYear["R"]), FieldsAre(77, 100, Names{"-295", "10"}));
}

// A file that cannot be decrypted is told as an error and renamed, so its content is kept and the
// next reading no longer meets it.
TEST(Wallet, PutsADamagedFileAside) {
    const std::string path = Folders::Mod() + "userInfo.bin";
    Files::Replace(path, "scribble");
    UserInfoControl::Instance().ReadInfo();
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr(path)));
    EXPECT_EQ(Files::Read(path + ".damaged"), "scribble");
    UserInfoControl::Instance().ReadInfo();
}
