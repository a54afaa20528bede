/*
 * Sets the men of three lords along one road and checks that Wei's hardship follows the neighbour
 * in Handan, not a strong force farther off.
 */
#include "world/Hardship.h"

#include "tests/rules/world/Realm.h"

TEST(Hardship, GrowsWithStrongNeighbours) {
    const struct {
        int own, neighbour, farther; // men
        Hardship hardship;
    } cases[] = {{50, 50, 50, Hardship::Light},
                 {30, 60, 60, Hardship::Fair},
                 {20, 60, 70, Hardship::Heavy},
                 {10, 60, 80, Hardship::Crushing},
                 {30, 20, 100, Hardship::Light}};
    for (const auto& [own, neighbour, farther, hardship] : cases) {
        FoundMap();
        for (const auto& [name, general] : Game().DataManager.Generals)
            general->SetSoldierCur(0), general->SetKnightCur(0);
        // SoldierMax goes first because SetSoldierCur cuts to it; at level 2 there is room for
        // only 10.
        for (const auto& [king, men] : {std::pair{"Wei", own}, {"Zhao", neighbour}, {"Qin", farther}})
            General(king).SoldierMax = men, General(king).SetSoldierCur(men);
        EXPECT_EQ(HardshipOf(King("Wei")), hardship) << own << " men beside " << neighbour;
    }
}
