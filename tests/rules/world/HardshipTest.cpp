#include "world/Hardship.h"

#include "tests/rules/world/Realm.h"

using testing::ElementsAre;

TEST(Hardship, GrowsWithStrongNeighbours) {
    using enum Hardship;
    const auto of = [](const char* king) { return HardshipOf(King(king)); };
    BeginRealEra(1);
    EXPECT_THAT((std::array{of("秦昭襄王"), of("齐湣王"), of("韩襄王"), of("卫嗣君")}),
                ElementsAre(Light, Fair, Heavy, Crushing));
    // 燕 has no more men than 魏, but borders on 赵 alone.
    BeginRealEra(2);
    EXPECT_THAT((std::array{of("燕武成王"), of("魏安釐王"), of("韩桓惠王")}), ElementsAre(Light, Fair, Heavy));
}
