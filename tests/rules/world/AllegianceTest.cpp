/*
 * Founds a small known realm, moves people and forces about in it, and checks what became of them.
 * The realm lives in the global Game(), so a test or case starts with FoundRealm to be rid of
 * earlier changes. Facts() describes the realm in short lines that a case can name, while
 * CheckInvariants() returns a line for each disagreement between generals, cities, armies, prisons
 * and forces, and nothing when they agree. One test spoils the realm on purpose to show that those
 * faults are reported, and the last runs the same check through long play in both eras.
 */
#include "tests/rules/world/Realm.h"
#include "world/EraInPlay.h"
#include "world/Invariants.h"
#include "world/OwnFaces.h"
#include "world/events/EventConditions.h"
#include "world/events/HistoricalEventsManager.h"

#include <set>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::IsSupersetOf;

// Each case is one move and the facts it should lead to. Only facts of interest are listed; that
// the other lists still agree is left to CheckInvariants. The moves capture nothing, so they fit a
// plain function pointer and reach the realm through Game().
TEST(Allegiance, EveryMoveKeepsEveryListInStep) {
    const struct {
        const char* what;
        void (*move)();
        Names facts;
    } cases[] = {
        {"nothing",
         [] {},
         {"Xian of Qin: Qin Bai", "army of Qin: Wang Li", "force Zhao: Zhao Lian",
          "Pang of Zhao is held by Qin in Yong"}},
        {"an officer goes over",
         [] { General("Bai").ChangeTheKing("Zhao"); },
         {"Bai serves Zhao in Handan", "Xian of Qin: Qin"}},
        {"the last of a city goes over",
         [] { General("Meng").ChangeTheKing("Wei"); },
         {"nobody holds Yong", "Pang is 野 in Yong", "Liang of Wei: Wei Meng"}},
        {"an army's commander goes over",
         [] { General("Wang").ChangeTheKing("Wei"); },
         {"army of Qin: Li", "Yue of Zhao is held by Qin"}},
        {"a whole army goes over",
         [] {
             // When Wang alone goes, the army lives on under Li and keeps its prisoner Yue. With
             // Li gone too nobody is left in it, so the army ends and Yue goes free.
             for (auto name : {"Wang", "Li"}) General(name).ChangeTheKing("Wei");
         },
         {"0 armies", "Yue is 野"}},
        {"a prisoner on the march yields", [] { General("Yue").JoinToTheKing("Qin"); }, {"Yue serves Qin in Xian"}},
        {"a prisoner is sent home", [] { General("Pang").JoinToTheKing("Zhao"); }, {"Pang serves Zhao in Handan"}},
        {"a prisoner is let go", [] { General("Pang").JoinToTheKing(""); }, {"Pang is 野 in Yong"}},
        {"a prisoner is executed", [] { General("Yue").ChangeTheKing(KingInfo::Bandits()); }, {"Yue is 斩"}},
        {"his own king calls him", [] { General("Li").JoinToTheKing("Qin"); }, {"Xian of Qin: Qin Bai Li"}},
        {"a lone ruler joins himself", [] { General("Wei").JoinToTheKing("Wei"); }, {"Liang of Wei: Wei"}},
        {"a free man is found", [] { General("Fan").JoinToTheKing("Wei"); }, {"Fan serves Wei in Liang"}},
        {"the writers pass over a free man",
         [] { General("Fan").SetKing("Qin"), General("Fan").SetPrisoner("Qin"); },
         {"Fan is 野 in Xian"}},
        {"he joins a king who has only his army",
         [] { March({"Wei"}), General("Fan").JoinToTheKing("Wei"); },
         {"Fan serves Wei", "army of Wei: Wei Fan"}},
        {"he joins a captive king",
         [] { Capture("Zhao", "Bai"), General("Fan").ChangeTheKing("Zhao"); },
         {"Fan serves Zhao in Handan"}},
        {"he walks into a foreign city",
         [] { General("Bai").SetCity("Liang"); },
         {"Bai of Qin is held by Wei in Liang", "Xian of Qin: Qin"}},
        {"he is sent to no city", [] { General("Bai").SetCity("Atlantis"); }, {"Bai is 野", "Xian of Qin: Qin"}},
        {"he goes over to no force", [] { General("Qin").ChangeTheKing("Atlantis"); }, {"Qin serves Qin in Xian"}},
        {"a ruler goes over",
         [] { General("Qin").ChangeTheKing("Zhao"); },
         {"forces: Bai Zhao Wei", "force Bai: Bai Wang Li Meng", "Yong of Bai: Meng", "army of Bai: Wang Li",
          "Pang of Zhao is held by Bai in Yong", "Qin serves Zhao in Handan"}},
        {"a ruler steps down", [] { General("Zhao").ChangeTheKing("Lian"); }, {"Handan of Lian: Lian Zhao"}},
        {"a lone ruler dies",
         [] { General("Wei").ChangeTheKing(""); },
         {"forces: Qin Zhao", "nobody holds Liang", "Wei is 斩"}},
        {"a captive ruler with one man left dies",
         [] { Capture("Zhao", "Bai"), General("Zhao").ChangeTheKing(""); },
         {"forces: Qin Lian Wei", "Pang of Lian is held by Qin in Yong"}},
        {"a captive ruler with nobody left yields",
         [] {
             // The parts run from left to right. Zhao and Lian are both captive by the time Zhao
             // yields, and Pang and Yue were prisoners from the start, so the force has no free
             // man to inherit it. It ends, and Lian, still in prison, is counted to the bandits.
             // In the case before, Lian was free and inherited.
             Capture("Zhao", "Bai"), Capture("Lian", "Wei"), General("Zhao").JoinToTheKing("Qin"), SettleSuccessions();
         },
         {"forces: Qin Wei", "Zhao serves Qin in Xian", "Lian of 盗跖 is held by Wei in Liang"}},
        {"the ablest inherits",
         [] { General("Li").Intellect = 51, Capture("Qin", "Wei"), SettleSuccessions(); },
         {"forces: Li Zhao Wei", "Qin of Li is held by Wei in Liang"}},
        {"blood goes before ability",
         [] {
             // Li would win by ability, as he does with 51 in the case before, but Meng shares the
             // blood of Qin and goes first. The capture leaves the succession open until
             // SettleSuccessions decides it.
             General("Li").Intellect = 99, General("Meng").Blood = "Qin", Capture("Qin", "Wei"), SettleSuccessions();
         },
         {"forces: Meng Zhao Wei"}},
        {"a ruler who is won over leaves his force to the succession",
         [] { General("Meng").Blood = "Qin", General("Qin").JoinToTheKing("Wei"), SettleSuccessions(); },
         {"forces: Meng Zhao Wei", "Qin serves Wei in Liang"}},
        {"the bandits take a force",
         [] { TransferForce("Qin", KingInfo::Bandits(), Inheritance::Feuds); },
         {"forces: Zhao Wei", "Yong of 盗跖: Meng", "army of 盗跖: Wang Li"}},
        {"a force is left to itself",
         [] { TransferForce("Qin", "", Inheritance::Banner); },
         {"nobody holds Xian", "0 armies", "Bai is 野 in Xian", "Yue is 野"}},
    };
    for (const auto& [what, move, facts] : cases) {
        SCOPED_TRACE(what);
        // The realm is founded anew for each case, so no move sees the outcome of another and the
        // order of the cases does not matter.
        FoundRealm();
        move();
        // Asks for a superset, because Facts() also describes the parts of the realm that the case
        // does not mention.
        EXPECT_THAT(Facts(), IsSupersetOf(facts));
        EXPECT_THAT(CheckInvariants(), IsEmpty());
    }
}

// A force usually ends when its ruler leaves and nobody can follow him. The bandits are the
// exception: their entry in Kings stays even when the chief who bears their name goes over to Wei.
TEST(Allegiance, TheBanditsOutliveTheirChief) {
    FoundRealm();
    const auto chief = std::make_shared<GeneralInfo>();
    chief->Name = KingInfo::Bandits();
    chief->Status = GeneralStatus::Serving;
    Game().DataManager.SetGeneralInfo(chief->Name, chief);
    chief->SetKing(chief->Name);
    chief->ChangeTheKing("Wei");
    EXPECT_EQ(chief->King(), "Wei");
    EXPECT_TRUE(Game().DataManager.Kings.Contains(KingInfo::Bandits()));
}

TEST(Allegiance, TitleBelongsToOneService) {
    FoundRealm();
    // Both prisoners get the same title and then leave prison by different ways. Pang returns to
    // his own king and keeps it; Yue enters the service of his captor, loses it and starts there
    // with a loyalty of 80.
    General("Pang").Title = General("Yue").Title = "Marshal";
    General("Pang").JoinToTheKing("Zhao");
    General("Yue").JoinToTheKing("Qin");
    EXPECT_EQ(General("Pang").Title, "Marshal");
    EXPECT_EQ(General("Yue").Title, "");
    EXPECT_EQ(General("Yue").Loyal(), 80);
}

// The three kinds of inheritance build on each other, and the checks compare them with >=, so the
// order of the enum matters. The banner passes on in each case, feuds from Feuds on, and alliances
// only with Alliances.
TEST(Succession, HeirTakesOverAsMuchAsIsSaid) {
    for (Inheritance inheritance : {Inheritance::Banner, Inheritance::Feuds, Inheritance::Alliances}) {
        FoundRealm();
        // Kept from before the transfer, so that the old force can still be looked at when the
        // heir has taken its place.
        const KingPtr old = Game().DataManager.GetKingInfo("Qin");
        old->FlagNum = 7;
        old->ObjectsAdd("stick");
        // The alliance is entered on Wei's side, yet after the transfer it is asked for from both
        // sides.
        King("Wei").AddAlliance(3, "Qin", "Zhao", "Handan");
        TransferForce("Qin", "Bai", inheritance);

        EXPECT_FALSE(old->Active);
        EXPECT_EQ(King("Bai").FlagNum, 7);
        // The stick given to the old king does not pass to the heir, whatever the kind of
        // inheritance.
        EXPECT_THAT(King("Bai").GetObjects(), IsEmpty());
        EXPECT_EQ(Holds(King("Bai").Enemy, "Zhao"), inheritance >= Inheritance::Feuds);
        EXPECT_EQ(King("Bai").GetCloseness("Zhao"), inheritance >= Inheritance::Feuds ? -100 : 0);
        EXPECT_EQ(Game().CheckIsAlliance("Bai", "Wei"), inheritance == Inheritance::Alliances);
        EXPECT_EQ(Game().CheckIsAlliance("Wei", "Bai"), inheritance == Inheritance::Alliances);
        EXPECT_THAT(CheckInvariants(), IsEmpty());
    }
}

// On taking the throne Bai becomes Zhuang. The test first writes the old name into many places,
// then hands him the force and looks for places that still say Bai. The old name must go on
// working as a way to find him, but may not be stored anew.
TEST(Succession, APrinceTakesHisThroneNameWhereverHeIsNamed) {
    FoundRealm();
    GamePublic& game = Game();
    GeneralInfo& prince = General("Bai");
    prince.ThroneName = "Zhuang";
    // Has to follow the setting of ThroneName, so that the link between both names is known before
    // the transfer.
    game.DataManager.LinkNames();
    City("Xian").Major = City("Xian").Wise = General("Fan").LoyalKing = General("Li").Blood = "Bai";
    game.ListRelation.Set("Bai", std::make_shared<RelationshipInfo>(RelationshipInfo{"Bai", "Qin"}));
    game.GeneralMustKillMagic.Set("Bai", 3);
    game.SetEnchantNum("Bai", "stick", 2);
    game.FuBenCompleteGenerals = OwnFaces::Instance().Generals =
        HistoricalEventsManager::Instance().m_listGeneralStatus = {"Bai"};
    using namespace HistoricalEventsDefine;
    // The event speaks of the king by his throne name and of the prince by his old one, and its
    // conditions must hold once he has become king.
    const NameData asPrince{DataNameType::Particular, "Bai"}, asKing{DataNameType::Particular, "Zhuang"};
    const auto event = std::make_shared<Data>();
    event->ListCondition = {KingData{.Name = asKing}, GeneralDeadData{asPrince}};
    HistoricalEventsManager::Instance().m_listEvent = {event};

    TransferForce("Qin", "Bai", Inheritance::Feuds);
    Names mentions = AllFields();
    std::erase_if(mentions, [](const std::string& line) { return line.find("Bai") == line.npos; });
    // One mention is meant to remain: the record of what he was called before.
    EXPECT_THAT(mentions, ElementsAre(".DataManager.Generals[Zhuang].FormerName = Bai"));
    EXPECT_TRUE(TestConditions(*event, HistoricalEventsManager::Instance()));
    // Looking up either name gives the same object as before, so references taken before the
    // transfer stay good.
    EXPECT_EQ(&General("Bai"), &prince);
    EXPECT_EQ(&King("Bai"), &King("Zhuang"));
    // Callers may still pass the old name; what gets stored is the new one, as the king of Li
    // shows.
    City("Xian").SetKing("Bai");
    General("Li").ChangeTheKing("Bai");
    EXPECT_EQ(General("Li").King(), "Zhuang");
    EXPECT_THAT(CheckInvariants(), IsEmpty());
    TransferForce("Bai", "Li", Inheritance::Feuds);
    // Once the force has passed on to Li, the old name must not lead to the force that is gone.
    EXPECT_FALSE(game.DataManager.Kings.Contains("Bai"));
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

TEST(Succession, ARulerWhoGoesOverServesHisHeirUnderTheNewName) {
    FoundRealm();
    // Takes whoever stands second in the list, after the king, and at() throws if nobody does.
    const std::string second = King("Qin").Generals.at(1);
    General(second).ThroneName = "Zhuang";
    Game().DataManager.LinkNames();
    // The heir is named by his old name but rules under the new one, so the former king has to end
    // up serving Zhuang, not a name that no force bears.
    General("Qin").ChangeTheKing(second);
    EXPECT_EQ(General("Qin").King(), "Zhuang");
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

TEST(Succession, ARulerWhomTheEraPutsAbroadLeavesHisForceToAnHeir) {
    FoundRealm();
    // Liang belongs to Wei. Loading the data again therefore finds the ruler of Zhao in a foreign
    // city: he serves Wei there, and Lian takes over in Handan.
    EraInPlay::Tables().General.Get("Zhao")->CITY = "Liang";
    Game().DataManager.InitDataManager();
    EXPECT_THAT(Facts(), IsSupersetOf({"Zhao serves Wei in Liang", "Handan of Lian: Lian Pang Yue"}));
    EXPECT_THAT(CheckInvariants(), IsEmpty());
}

// A city and an army get the same people and the same holders of office, and must come to the same
// choice. Each row gives the list, who holds both offices beforehand, and the expected commander
// and strategist.
TEST(Commanders, CityAndArmyChooseAlike) {
    const struct {
        Names generals;
        std::string present, commander, strategist;
    } cases[] = {
        {{"Li", "Bai", "Qin"}, "", "Qin", "Li"},  // the king displaces those before him
        {{"Qin", "Li", "Bai"}, "", "Bai", "Li"},  // but not a stronger man after him
        {{"Wang", "Li"}, "Bai", "Wang", "Wang"},  // the first of equals
        {{"Bai", "Wang"}, "Wang", "Wang", "Wang"} // who is there keeps his office
    };
    // Once is enough here, since each case overwrites the list and both offices of the city and
    // makes a new army.
    FoundRealm();
    General("Bai").Strength = 95;
    // With so little intellect neither Bai nor the king can become strategist in the first two
    // rows, so the two offices fall to different men.
    General("Bai").Intellect = General("Qin").Intellect = 10;
    for (const auto& [generals, present, commander, strategist] : cases) {
        CityInfo& city = City("Xian");
        ArmyInfo army{.King = "Qin", .Major = present, .Wise = present, .Generals = generals};
        std::tie(city.Generals, city.Major, city.Wise) = std::tuple(generals, present, present);
        city.FindMajorWise();
        army.FindMajorWise();
        // In an army the chosen commander must also stand first in the list, so that is compared
        // as well.
        EXPECT_THAT((Names{city.Major, army.Major, army.Generals[0]}), testing::Each(commander));
        EXPECT_THAT((Names{city.Wise, army.Wise}), testing::Each(strategist));
    }
}

TEST(Prisons, PassToWhoeverOwnsTheCity) {
    FoundRealm();
    EXPECT_THAT(King("Qin").Prisons(), ElementsAre("Pang", "Yue"));
    // Pang sits in Yong and goes with the city to Wei; Yue is carried along by the army and stays
    // with Qin.
    City("Yong").SetKing("Wei");
    EXPECT_THAT(King("Qin").Prisons(), ElementsAre("Yue"));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("generalName: Pang, prisons: Qin")));
    EXPECT_THAT(King("Wei").Prisons(), ElementsAre("Pang"));
    City("Yong").SetKing("Qin");
    EXPECT_THAT(City("Yong").Prisons(), ElementsAre("Pang"));
    // The prisoner's own record must follow the city back, not just the list that the city gives.
    EXPECT_EQ(General("Pang").Prisoner(), "Qin");
}

// Each entry damages one side of a relation that is kept in several places and names part of the
// message expected for it. Putting Bai into Liang as well, for instance, must report both cities,
// since he is still listed in Xian.
TEST(Invariants, NameEachKindOfFault) {
    const std::pair<void (*)(), const char*> cases[] = {
        {[] { City("Liang").Generals.push_back("Bai"); },
         "general Bai: is listed in [force Qin, city Xian, city Liang]"},
        {[] { General("Bai").SetCity(""); }, "instead of [force Qin, army of Qin]"},
        {[] { Game().DataManager.Armys[0]->Prisons.clear(); }, "instead of [prison cart of Qin]"},
        {[] { General("Bai").Status = "斩"; }, "general Bai: has a king but does not serve"},
        {[] { Game().DataManager.Generals.Remove("Li"); }, "lists the unknown Li"},
        {[] { Game().DataManager.Kings.Remove("Zhao"); }, "general Pang: names the dead force Zhao"},
        {[] { King("Wei").Enemy = {"Yan"}; }, "force Wei: names the dead force Yan"},
        {[] { King("Wei").Citys.push_back("Song"); }, "lists the foreign city Song"},
        {[] { City("Yong").Major = "Bai"; }, "city Yong: its commander or strategist is not there"},
        {[] { General("Wei").SetKing("Qin"); }, "force Wei: has no ruler"},
    };
    for (const auto& [spoil, fault] : cases) {
        FoundRealm();
        spoil();
        // One change can upset several relations at once, so the expected message need only be
        // among those returned.
        EXPECT_THAT(CheckInvariants(), Contains(HasSubstr(fault)));
    }
}

TEST(Invariants, HoldThroughThousandsOfChangesInBothEras) {
    for (int era : {1, 2}) {
        BeginRealEra(era);
        Turmoil turmoil(era);
        std::set<std::string> rulers;
        size_t mostPrisoners = 0;
        for (int change = 0; change < 3000; ++change) {
            // Checked before each change, so the number in the message tells how many changes had
            // been made when the realm first fell out of step; the run stops there.
            ASSERT_THAT(CheckInvariants(), IsEmpty()) << "era " << era << " after " << change << " changes";
            turmoil.Change();
            // Gathers the names of all forces seen during the run, including those that have ended
            // since.
            for (const auto& [name, king] : Game().DataManager.Kings) rulers.insert(name);
            mostPrisoners = std::max(mostPrisoners, Game().DataManager.GetPrisons().size());
        }
        // A run in which little happens would pass without testing much, so it must also have seen
        // more than 60 forces and held more than 10 prisoners at one time.
        EXPECT_GT(rulers.size(), 60u) << "too quiet to prove anything";
        EXPECT_GT(mostPrisoners, 10u);
    }
}
