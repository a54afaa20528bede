/*
 * Checks the rules of the court: whom the king may punish, who gets which title, how a courtship,
 * a wedding and a child's naming go, and what the explaining texts say. Each test founds a small
 * realm or loads the real tables, sets the few fields its rule looks at, calls the rule and reads
 * back names, gold or facts. Realm and tables are shared state, so tests whose cases alter the
 * realm found it anew inside their loop.
 */
#include "court/rules/Affairs.h"
#include "court/rules/Children.h"
#include "court/rules/Courtship.h"
#include "court/rules/ItemTexts.h"
#include "court/rules/Loadout.h"
#include "court/rules/Punishment.h"
#include "court/rules/Titles.h"
#include "tests/rules/config/Content.h"
#include "tests/rules/world/Realm.h"
#include "world/Invariants.h"

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::Ge;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Le;

namespace {

constexpr int Woman = 5;

// Bai and Li are women.
void FoundHousehold() {
    FoundRealm();
    LuaDataManager::GeneralType.Put({.Type = Woman, .Woman = 1});
    // Order matters: the loop gives every general of Qin type 1, and only afterwards are Bai and
    // Li turned into women.
    for (const std::string& name : King("Qin").Generals) General(name).Type = 1;
    General("Bai").Type = General("Li").Type = Woman;
}

// Stores a copy of the relation under its m_name and returns that stored object, so a test can
// watch a rule change it. The reference holds only while the game keeps the entry.
RelationshipInfo& Relate(RelationshipInfo relation) {
    const RelationPtr kept = std::make_shared<RelationshipInfo>(relation);
    Game().ListRelation.Set(relation.m_name, kept);
    return *kept;
}

} // namespace

TEST(Punishment, SparesOfficersAndLeavesNoTrace) {
    FoundRealm();
    City("Xian").Major = City("Xian").Wise = "Qin";
    EXPECT_THAT(PunishableGenerals(), ElementsAre("Bai"));
    City("Xian").Wise = "Bai";
    EXPECT_THAT(PunishableGenerals(), IsEmpty());

    Capture("Zhao", "Qin");
    Punish("Bai", Punishment::Exile);
    for (const char* prisoner : {"Pang", "Zhao"}) Punish(prisoner, Punishment::Death);
    EXPECT_THAT(Facts(), testing::IsSupersetOf({"Bai is 未", "Pang is 斩", "Zhao is 斩", "force Lian: Lian"}));
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

TEST(Affairs, BeginInEveryYearWithAnOrder) {
    FoundRealm();
    Game().CurrentYear = 0;
    EXPECT_TRUE(Affairs::HasOrderLeft());
}

TEST(Titles, GoToOneWhoReachesEveryFigure) {
    FoundRealm();
    General("Bai").Level = General("Qin").Level = 30;
    General("Li").Strength = 51;
    General("Meng").Title = "duke";
    // Qin also has level 30 but is the king, and Meng already holds the duke's title, so neither
    // is listed for it. Equal figures count as reached: strength 51 and intellect 50 let Li
    // through, while intellect 51 is beyond everybody.
    const std::pair<XMLDataGeneralPromotion, Names> cases[] = {
        {{.Title = "duke"}, {"Bai", "Wang", "Li"}},
        {{.Title = "earl", .Level = 30}, {"Bai"}},
        {{.Title = "earl", .Strength = 51, .Intellect = 50}, {"Li"}},
        {{.Title = "earl", .Intellect = 51}, {}},
    };
    for (const auto& [title, candidates] : cases) EXPECT_EQ(Titles::CandidatesFor(title), candidates);
    EXPECT_TRUE(Titles::HasCitiesFor({.City = 2}));
    EXPECT_FALSE(Titles::HasCitiesFor({.City = 3}));
    // Strength is not asked for and so not mentioned. Of the three Wise entries only 23 is named;
    // the empty one and 99 drop out.
    EXPECT_EQ(Titles::Describe({.Level = 3, .Intellect = 9, .Wise = {"", "23", "99"}}),
              "要求:等级≥3,智力≥9\n获得:ruse23");
}

TEST(Titles, HaveOneHolderBesidesTheKing) {
    FoundRealm();
    LuaDataManager::GeneralPromotion.Put({.Title = "duke"});
    General("Qin").Title = General("Bai").Title = General("Li").Title = "duke";
    // Three people hold the title here. Settling leaves it to the king and one other, and HolderOf
    // passes over the king to name Li.
    Titles::SettleDoubles();
    EXPECT_EQ(Titles::HolderOf("duke"), "Li");
    Titles::Confer("duke", "Wang");
    EXPECT_THAT((Names{General("Qin").Title, General("Li").Title, General("Wang").Title}),
                ElementsAre("duke", "", "duke"));
}

TEST(Titles, AreProposedFromTheHighestDownAndFreeTheLowerOnes) {
    FoundRealm();
    for (const XMLDataGeneralPromotion& title : std::initializer_list<XMLDataGeneralPromotion>{
             {.Title = "duke", .City = 3}, {.Title = "earl", .Strength = 60}, {.Title = "knight"}, {.Title = "page"}})
        LuaDataManager::GeneralPromotion.Put(title);
    // Duke needs three cities and Qin has two, so it is skipped. Both Bai and Li reach the 60 for
    // earl, and Bai with 70 gets it; that frees knight for Li. Wang keeps page, so it is not
    // proposed.
    General("Bai").Strength = 70, General("Bai").Title = "knight";
    General("Li").Strength = 65;
    General("Wang").Title = "page";
    const OrderedMap<std::string, std::string> proposal = Titles::Proposal();
    EXPECT_EQ(proposal, (OrderedMap<std::string, std::string>{{"earl", "Bai"}, {"knight", "Li"}}));
    for (const auto& [title, general] : proposal) Titles::Confer(title, general);
    EXPECT_TRUE(Titles::Proposal().empty());
    EXPECT_EQ(Titles::HolderOf("page"), "Wang");
}

TEST(Titles, AreProposedForWhoeverHasComeFarAndHasTheRightGift) {
    FoundRealm();
    LuaDataManager::GeneralPromotion.Put({.Title = "marshal", .City = 3, .Strength = 69});
    LuaDataManager::GeneralPromotion.Put({.Title = "counsellor", .Intellect = 80});
    LuaDataManager::GeneralPromotion.Put({.Title = "general", .City = 3, .Strength = 80});
    City("Song").SetKing("Qin");
    // Among those who qualify, the higher level wins over the better figure: Meng at 40 gets
    // marshal before the stronger Bai at 30, and Li at 19 gets counsellor before the cleverer Wang
    // at 15. Bai's 87 would do for counsellor too, but he goes to general, which only his strength
    // reaches.
    for (const auto& [name, level, strength, intellect] :
         {std::tuple("Bai", 30, 99, 87), {"Li", 19, 66, 83}, {"Wang", 15, 61, 96}, {"Meng", 40, 69, 95}}) {
        General(name).Level = level;
        General(name).Strength = strength;
        General(name).Intellect = intellect;
    }
    EXPECT_EQ(Titles::Proposal(),
              (OrderedMap<std::string, std::string>{{"marshal", "Meng"}, {"counsellor", "Li"}, {"general", "Bai"}}));
}

TEST(Titles, OfSoldiersAreNotProposedForSages) {
    FoundRealm();
    LuaDataManager::GeneralPromotion.Put({.Title = "sergeant", .Strength = 40});
    LuaDataManager::GeneralPromotion.Put({.Title = "scholar", .Intellect = 90});
    // Everyone else stays one short of the 40 for sergeant. Bai reaches it, but his 95 intellect
    // outweighs his 50 strength, so the post stays empty, though CandidatesFor still lists him.
    for (const std::string& name : King("Qin").Generals) General(name).Strength = 39;
    General("Bai").Strength = 50, General("Bai").Intellect = 95;
    const OrderedMap<std::string, std::string> scholarOnly{{"scholar", "Bai"}};
    EXPECT_EQ(Titles::Proposal(), scholarOnly);
    Titles::Confer("scholar", "Bai");
    EXPECT_FALSE(Titles::AreWaiting());
    EXPECT_THAT(Titles::CandidatesFor(LuaDataManager::GeneralPromotion.At("sergeant")), ElementsAre("Bai"));
}

TEST(Titles, OfPettyOfficersAreNotProposedForTheHighborn) {
    // The unary plus turns each lambda into a plain function pointer; otherwise the two would have
    // different types and could not share a braced list.
    for (const auto ennoble :
         {+[](GeneralInfo& man) { man.Blood = "Qin"; }, +[](GeneralInfo& man) { man.Name = "平原君"; }}) {
        FoundRealm();
        City("Song").SetKing("Qin");
        General("Bai").Strength = 90;
        ennoble(General("Bai"));
        // Three cities and 90 strength satisfy both versions of the title, so only the number of
        // cities it asks for decides: at 2 the highborn Bai is passed over, at 3 he is proposed.
        for (const auto& [places, holder] : {std::pair{2, ""}, {3, "Bai"}}) {
            LuaDataManager::GeneralPromotion.Clear();
            LuaDataManager::GeneralPromotion.Put({.Title = "officer", .City = places, .Strength = 80});
            EXPECT_EQ(Titles::Proposal().ValueOr("officer"), holder) << places;
        }
    }
}

TEST(Courtship, LeavesOutKinAndTheMarried) {
    // Kinship goes one step through Blood: Bai is ruled out when she names Qin there, when Qin
    // names her, or when both name Fan. In the sixth case only Meng, whom Qin names, shares Fan
    // with her, which is too distant to count.
    const std::pair<void (*)(), Names> cases[] = {
        {[] {}, {"Bai", "Li"}},
        {[] { General("Bai").IsMarried = true; }, {"Li"}},
        {[] { General("Bai").Blood = "Qin"; }, {"Li"}},
        {[] { General("Qin").Blood = "Bai"; }, {"Li"}},
        {[] { General("Qin").Blood = General("Bai").Blood = "Fan"; }, {"Li"}},
        {[] { General("Qin").Blood = "Meng", General("Meng").Blood = General("Bai").Blood = "Fan"; }, {"Bai", "Li"}},
        {[] { General("Qin").Type = Woman; }, {"Wang", "Meng"}},
    };
    for (const auto& [prepare, candidates] : cases) {
        FoundHousehold();
        prepare();
        EXPECT_EQ(Courtship::Candidates(), candidates);
    }
}

TEST(Courtship, BeginsAnewUnderANewKingAndEndsInAWedding) {
    FoundHousehold();
    // The 95 points belong to another king, so they neither allow a proposal nor carry over: the
    // first passed test starts from zero.
    Relate({"Bai", "the late king", "", 95});
    EXPECT_FALSE(Courtship::Propose("Bai"));
    Courtship::PassTest("Bai");
    EXPECT_THAT(Courtship::List().front().m_relation, AllOf(Ge(20), Le(39)));
    // Two failures wipe out even 39 points, and the score stops at 0. Six passes of at least 20
    // would make 120, so it also stops at 100.
    for (int i = 0; i < 2; ++i) Courtship::FailTest("Bai");
    EXPECT_EQ(Courtship::List().front().m_relation, 0);
    for (int i = 0; i < 6; ++i) Courtship::PassTest("Bai");
    EXPECT_EQ(Courtship::List().front().m_relation, 100);

    EXPECT_TRUE(Courtship::Propose("Bai"));
    Game().Gold = 499;
    EXPECT_FALSE(Courtship::Marry("Bai"));
    Game().Gold += 1;
    EXPECT_TRUE(Courtship::Marry("Bai"));
    EXPECT_EQ(Game().Gold, 0);
    EXPECT_THAT(Courtship::Candidates(), ElementsAre("Li"));

    Capture("Bai", "Zhao");
    EXPECT_EQ(Courtship::List().size(), 1u);
}

TEST(Courtship, AsksWithFewPoemsAndNotAtAllWithNone) {
    FoundHousehold();
    EXPECT_FALSE(Courtship::DrawQuestion());
    LuaDataManager::LovePoem.Put({.ID = 1, .Up = "up", .Down = "down"});
    for (int answer = 0; answer < 3; ++answer) EXPECT_TRUE(Courtship::DrawQuestion()->IsRight(answer));
}

TEST(Children, JoinInTheirSixthYearUnderASoundName) {
    FoundHousehold();
    LuaDataManager::MagicExtend.Put({.Sequence = 7});
    Game().GeneralMustKillMagic.Set("Hua", 99);
    // The children were born in years 10 and 11. In year 16 the elder is 6 and can be named, which
    // uses up her entry and leaves 11.
    RelationshipInfo& marriage = Relate({"Bai", "Qin", "Qin", 100, 2, {10, 11}});
    Game().CurrentYear = 15;
    EXPECT_FALSE(Children::HasGrownOne(marriage));
    Game().CurrentYear = 16;

    const Names before = AllFields();
    for (const std::string& name :
         Names{"", "  ", "a,b", "a|b", "a\nb", "<color=red>a</color>", "Lian", KingInfo::Bandits()})
        EXPECT_FALSE(Children::Name("Bai", name, false)) << name;
    EXPECT_THAT(Differences(before, AllFields()), IsEmpty());

    ASSERT_TRUE(Children::Name("Bai", " Hua ", false));
    EXPECT_THAT(Facts(), Contains("Hua serves Qin in Xian"));
    EXPECT_EQ(General("Hua").Type, Woman);
    EXPECT_THAT(General("Hua").Strength, AllOf(Ge(100), Le(149)));
    EXPECT_EQ(General("Hua").Men(), 10) << "as many as her level allows";
    EXPECT_EQ(Game().GeneralMustKillMagic.ValueOr("Hua"), 7);
    EXPECT_THAT(marriage.m_child, ElementsAre(11));
    EXPECT_THAT(Courtship::Candidates(), testing::Not(Contains("Hua")));
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

TEST(Texts, TellWhatTheTablesSay) {
    LoadRealTables();
    DataForce& riders = LuaDataManager::Force.At("骑");
    riders.AttackSpeed = 0.8f;
    // Index counts from 1, hence the minus 1 below. Zeroing first leaves two values to tell of: 9
    // is worded as 克, and -9 as 畏.
    std::ranges::fill(riders.Force, 0);
    riders.Force.at(LuaDataManager::Force.At("戈").Index - 1) = 9;
    riders.Force.at(LuaDataManager::Force.At("剑").Index - 1) = -9;
    EXPECT_EQ(Loadout::LookUp(Loadout::Kind::Force, "骑").description,
              "人人骑马，近身搏杀，约2秒一击。克戈卒，畏剑士。");
    LuaDataManager::MagicExtend.At(6).Attack = 99;
    EXPECT_THAT(ExplainSpecials(LuaDataManager::GeneralMagicExtend.Get("白起")),
                AllOf(HasSubstr("\n大辟：双手举刃"), HasSubstr("伤敌将体力99。"), HasSubstr("\n丛戟：")));
}
