/*
 * Goes from the main menu to the mod editor as a player would, with one sound mod and then with a
 * damaged one beside it.
 */
#include "tests/rules/core/pack/Samples.h"
#include "tests/rules/ui/Player.h"
#include "ui/Doors.h"
#include "ui/mods/MainMenuPanel.h"

namespace {

using Workshop = Player;

TEST_F(Workshop, OpensAnEditorOnTheModThatWasPicked) {
    Doors::Instance().OpenModEditor = [this] { NoteWith("edit")(Folders::ModName()); };
    WritePack(Folders::Mod("A") + Pack::FileName, "a");
    MainMenuPanel::Show();
    Tap("编辑模组");
    Tap("编辑模组");
    PlaySeconds(1.5f);
    EXPECT_EQ(Heard(), "edit:A");
    EXPECT_FALSE(Sees("编辑模组"));

    // With two mods there is a choice to make; the damaged one must open no editor and leave no
    // mod selected.
    Files::Replace(Folders::Mod("Cut") + Pack::FileName, "half a pack");
    MainMenuPanel::Show();
    Tap("编辑模组");
    PlaySeconds(1);
    Tap("Cut");
    PlaySeconds(2);
    EXPECT_EQ(Heard(), "");
    EXPECT_TRUE(Sees("模组 Cut 无法载入：\n资源包不完整或已损坏。"));
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(Folders::ModName(), "");
}

} // namespace
