/*
 * Pins down the rules for alliance offers and gifts: the chance, the obstacle named, the terms
 * shown before sending and what sending changes. The tests set closeness, intellect and stock in a
 * small realm, build an offer from names and then ask it. The offers read the realm when asked, so
 * the same offer can give other terms after a change in the world.
 */
#include "court/rules/Diplomacy.h"

#include "tests/rules/world/Realm.h"

#include <set>

using testing::ElementsAre;

// In the first row, intellect 120 gives 30, closeness 100 / 5 gives 20 and one year takes 10, so
// the alliance stands at 40. The gift has 120 / 2 + 100 * 3 / 10 = 90. Sums are not capped at 100,
// as the 195 shows. An alliance drops to 0 once closeness is negative or the enemy's reaches 100,
// a gift only below -200.
TEST(Diplomacy, ChancesFollowClosenessAndTheEnvoy) {
    const struct {
        int closeness, towardsEnemy, intellect, time, alliance, gift;
    } cases[] = {
        {100, 0, 120, 1, 40, 90}, {50, 0, 110, 3, 0, 70},  {4, 0, 99, 1, 0, 50},     {5, 0, 100, 1, 11, 51},
        {0, 99, 119, 1, 10, 59},  {0, 100, 119, 1, 0, 59}, {-1, 0, 150, 1, 0, 75},   {-100, 0, 150, 1, 0, 45},
        {-200, 0, 150, 1, 0, 15}, {-201, 0, 150, 1, 0, 0}, {500, 0, 90, 5, 60, 195},
    };
    for (const auto& [closeness, towardsEnemy, intellect, time, alliance, gift] : cases) {
        SCOPED_TRACE(testing::Message() << closeness << " " << towardsEnemy << " " << intellect);
        FoundRealm();
        King("Zhao").Closeness = {{"Qin", closeness}, {"Wei", towardsEnemy}};
        General("Bai").Intellect = intellect;
        EXPECT_EQ((AllianceOffer{"Zhao", time, "Wei", "", "Bai"}.Percent()), alliance);
        EXPECT_EQ((GiftOffer{"Zhao", "stick", "Bai"}.Percent()), gift);
    }
}

// The third row meets both obstacles to an alliance and expects the one about Zhao's own ill will,
// so that one takes precedence.
TEST(Diplomacy, TellsWhatStandsInTheWay) {
    const struct {
        int closeness, towardsEnemy;
        const char *alliance, *gift;
    } cases[] = {
        {0, 99, "", ""},
        {0, 100, "Zhao与Wei交好，不肯相伐。", ""},
        {-200, 100, "Zhao与我有隙，友好度不足，必不应允。", ""},
        {-201, 0, "Zhao与我有隙，友好度不足，必不应允。", "Zhao与我结怨已深，不受馈赠。"},
    };
    for (const auto& [closeness, towardsEnemy, alliance, gift] : cases) {
        FoundRealm();
        King("Zhao").Closeness = {{"Qin", closeness}, {"Wei", towardsEnemy}};
        EXPECT_EQ((AllianceOffer{"Zhao", 1, "Wei", "", "Bai"}.Obstacle()), alliance);
        EXPECT_EQ((GiftOffer{"Zhao", "stick", "Bai"}.Obstacle()), gift);
    }
}

TEST(Diplomacy, TellsWhatTheChanceIsMadeOfAndWhatWouldRaiseIt) {
    FoundMap();
    King("Zhao").Closeness = {{"Qin", 50}};
    // 110 and 119 both earn the envoy's 20, so sending Li instead is not suggested. At 120 he
    // would earn 30, and the advice names him.
    General("Bai").Intellect = 110, General("Li").Intellect = 119;
    const std::string shares = "使者20 + 友好10 - 盟期30\n友好度50，最高999，每5点添把握1%。\n";
    const std::string price = "\n盟成则与Wei友好度减100；无论成败，使者今年不能再出使。";
    const std::string duties = "3年内互不相攻，Zhao伺机伐Wei；我若攻Zhao，盟约作废。" + price;
    EXPECT_EQ((AllianceOffer{"Zhao", 3, "Wei", "", "Bai"}.Terms()),
              shares + "欲增把握：赠礼增友好，缩短盟期。\n" + duties);
    General("Li").Intellect = 120;
    // Jade brings at least 12, and 62 / 5 - 50 / 5 in whole numbers is the +2 in the advice.
    LuaDataManager::Item.Put({.Name = "jade", .STR = "3", .INT = "4"});
    for (const char* item : {"straw", "jade"}) King("Qin").ObjectsAdd(item);
    EXPECT_EQ((AllianceOffer{"Zhao", 3, "Wei", "", "Bai"}.Terms()),
              shares + "欲增把握：赠jade（把握+2），改遣Li，缩短盟期。\n" + duties);
    // With this city hidden Zhao no longer borders on Wei, so the terms must warn of that.
    City("Liang").IsHide = true;
    EXPECT_THAT((AllianceOffer{"Zhao", 3, "Wei", "", "Bai"}.Terms()),
                testing::EndsWith("其与敌不接壤，难以出兵。" + price));
}

TEST(Diplomacy, TellsWhatAGiftWouldBringAndWhoElseCouldGo) {
    FoundRealm();
    LuaDataManager::Item.Put({.Name = "jade", .STR = "3", .INT = "4"});
    // An envoy needs an intellect of 90. At 89 nobody else is mentioned; once Li has 90 and goes
    // himself, Bai is the one other.
    General("Qin").Intellect = General("Li").Intellect = 89;
    General("Bai").Intellect = 100;
    const std::string price = "\n无论成败，使者今年不能再出使。";
    EXPECT_EQ((GiftOffer{"Zhao", "jade", "Bai"}.Terms()), "友好0 + 使者50\n对方若受，友好度升12至14。" + price);
    General("Li").Intellect = 90;
    EXPECT_EQ((GiftOffer{"Zhao", "jade", "Li"}.Terms()),
              "友好0 + 使者45\n对方若受，友好度升12。今年另有1人可为使，各携一礼。" + price);
}

TEST(Diplomacy, ARefusalCostsOnlyTheEnvoy) {
    FoundRealm();
    General("Qin").Intellect = 89;
    General("Bai").Intellect = General("Li").Intellect = 90;
    King("Zhao").Closeness = {{"Qin", -300}};
    King("Qin").ObjectsAdd("stick");
    EXPECT_THAT(Envoys(), ElementsAre("Bai", "Li"));

    // At -300 both chances are 0, so the refusals do not depend on luck.
    EXPECT_FALSE((AllianceOffer{"Zhao", 1, "Wei", "", "Bai"}.Send()));
    EXPECT_FALSE((GiftOffer{"Zhao", "stick", "Li"}.Send()));
    EXPECT_THAT(Envoys(), ElementsAre());
    EXPECT_THAT(King("Qin").Alliance, ElementsAre());
    EXPECT_EQ(King("Qin").GetObjectsNum("stick"), 1);
}

TEST(Diplomacy, AGiftGainsItsFiguresAndTheEnvoysCharm) {
    for (const auto& [intellect, expected] : {std::pair(90, std::set{12}), {93, {12}}, {96, {12, 13}}}) {
        FoundRealm();
        LuaDataManager::Item.Put({.Name = "jade", .STR = "3", .INT = "4"});
        General("Bai").Intellect = intellect;
        King("Qin").ObjectsAdd("jade", 30);
        std::set<int> gains;
        for (const GiftOffer gift{"Zhao", "jade", "Bai"}; gift.Check();) {
            // At 500 the chance is at least 45 + 150, so no gift is refused, and each gain is
            // measured from the same start. Repeated gifts are needed because at intellect 96 the
            // gain varies.
            King("Zhao").Closeness = {{"Qin", 500}};
            ASSERT_TRUE(gift.Send());
            gains.insert(King("Zhao").GetCloseness("Qin") - 500);
        }
        EXPECT_EQ(gains, expected) << intellect;
    }
}
