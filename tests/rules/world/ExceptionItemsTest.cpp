#include "world/ExceptionItems.h"

#include "core/Folders.h"
#include "engine/Files.h"
#include "tests/rules/world/Realm.h"

using testing::ElementsAre;

TEST(ExceptionItems, OutlastTheRunOrTheFailureIsTold) {
    Game().ListHeChengException = {"剑", "fan"};
    EXPECT_TRUE(SaveExceptionItems());
    Game().ListHeChengException.clear();
    LoadExceptionItems();
    EXPECT_THAT(Game().ListHeChengException, ElementsAre("剑", "fan"));

    Folders::SetModName("blocked");
    Files::Replace(Folders::Saves() + "Exception.txt/inside", "");
    EXPECT_FALSE(SaveExceptionItems());
}
