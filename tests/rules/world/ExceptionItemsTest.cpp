/*
 * Loads and saves a list of item names, one to a line, in the saves folder of the current mod.
 */
#include "world/ExceptionItems.h"

#include "core/Folders.h"
#include "engine/Files.h"
#include "tests/rules/world/Realm.h"

using testing::ElementsAre;

TEST(ExceptionItems, AreTheLinesOfTheirFile) {
    // Neither the byte order mark at the start nor the empty line may end up in the list.
    Files::Replace(Folders::Saves() + "Exception.txt", "\xEF\xBB\xBF太阿\n\n湛卢\n");
    LoadExceptionItems();
    EXPECT_THAT(Game().ListHeChengException, ElementsAre("太阿", "湛卢"));
    // The other mod has no such file, so loading must empty the list rather than keep the last
    // mod's.
    Folders::SetModName("Other");
    LoadExceptionItems();
    EXPECT_THAT(Game().ListHeChengException, testing::IsEmpty());
}

TEST(ExceptionItems, OutlastTheRunOrTheFailureIsTold) {
    Game().ListHeChengException = {"剑", "fan"};
    EXPECT_TRUE(SaveExceptionItems());
    Game().ListHeChengException.clear();
    LoadExceptionItems();
    EXPECT_THAT(Game().ListHeChengException, ElementsAre("剑", "fan"));

    Folders::SetModName("blocked");
    // Writing a file below it turns Exception.txt into a folder, so the save cannot succeed.
    Files::Replace(Folders::Saves() + "Exception.txt/inside", "");
    EXPECT_FALSE(SaveExceptionItems());
}
