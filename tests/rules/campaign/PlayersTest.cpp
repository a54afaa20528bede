// Players with a plan, as tools/self-play measures them.
#include "court/rules/Courtship.h"
#include "court/rules/Player.h"
#include "tests/rules/core/Scripts.h"
#include "tests/rules/world/Realm.h"
#include "tests/selfplay/SelfPlay.h"
#include "world/UserInfoControl.h"

// One test for each entry of Plans, called after the plan's name.
class PlayersWithPlan : public testing::TestWithParam<Plan> {};
INSTANTIATE_TEST_SUITE_P(, PlayersWithPlan, testing::ValuesIn(Plans),
                         [](const auto& instance) { return std::string(instance.param.name); });

TEST_P(PlayersWithPlan, PlayWithoutAFault) {
    LoadBuiltInGame();
    EXPECT_EQ(SelfPlay({.player = "赵武灵王", .plan = GetParam()}).PlayToEnd(6).faults, 0);
}

TEST(Players, PayForTheirPlotsTheirWorksAndTheirWeddings) {
    const struct {
        Plan plan;
        const char* price;
        std::function<int()> count;
    } cases[] = {{{.sureFrom = 1, .searchesUpTo = 999, .luresFrom = 1},
                  "Rules.Lure.Cost",
                  [] {
                      // A lure uses up its envoy for the year, so the officers who are no longer
                      // active are as many as the lures paid for.
                      return std::ranges::count_if(PlayerForce().Generals,
                                                   [](auto& name) { return !General(name).IsActive; });
                  }},
                 {{.sureFrom = 1}, "Rules.Develop.Cost", [] {
                      int works = 0;
                      // The scripts keep the number of works by place, and a place without any has
                      // no entry, hence the zero.
                      for (const std::string& place : PlayerForce().Citys)
                          works += std::stoi(Evaluate("return Realm.Kept('Works')[...] or 0", {place}));
                      return works;
                  }}};
    for (const auto& [plan, price, count] : cases) {
        LoadBuiltInGame();
        const SelfPlay play({.player = "赵武灵王"});
        // One coin less than the gift, so the first court can pay for plots or works but for no
        // wedding. The second court has exactly the gift, which must leave nothing.
        UserInfoControl::Instance().SetMoney(Courtship::GiftGold - 1);
        General("肥义").Type = 5;
        for (const auto& [name, general] : DataManager::Instance().Generals) general->SetLoyal(0); // open to any offer
        const int before = PlayerForce().TotalMoney();
        HoldCourt(plan);
        // With nothing done, the sum below would also come out, as 0 for 0 times the price. Three
        // works at 200 coins have to lower the treasury by 600.
        EXPECT_GT(count(), 0);
        EXPECT_EQ(before - PlayerForce().TotalMoney(), count() * std::stoi(Evaluate(std::string("return ") + price)));
        EXPECT_FALSE(General("赵武灵王").IsMarried);

        UserInfoControl::Instance().SetMoney(Courtship::GiftGold);
        HoldCourt(plan);
        EXPECT_TRUE(General("赵武灵王").IsMarried);
        EXPECT_EQ(UserInfoControl::Instance().Money(), 0);
    }
}
