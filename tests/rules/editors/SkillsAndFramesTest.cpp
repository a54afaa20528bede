/*
 * Tests animation texts and two editor dialogs. An animation is a comma-separated list in which
 * "#4" sets the time of the frames after it, plain words are frames, and other entries are events;
 * FrameList reads it, changes it and writes it back. The dialogs are played through taps and
 * typing, and their result arrives in a callback once the confirming button is tapped.
 */
#include "config/LuaDataManager.h"
#include "editors/mod/dialogs/ModAnimationConfigPanel.h"
#include "editors/mod/dialogs/SetGeneralSkillPanel.h"
#include "tests/rules/ui/Player.h"

using testing::ElementsAre;

namespace {

TEST(FrameList, WritesBackWhatItRead) {
    for (const char* animation : {"#4,a,b,#6,c", "#4,a,$hit,b,SCROVER", "#1,@x,a,!y,$z,b,@last", "#2,a,BOOM_ATTACK,b"})
        EXPECT_EQ(FrameList(animation).GetAnimString(), animation);
    EXPECT_EQ(FrameList("").GetAnimString(), "#0");
    // A time that can't be read becomes 0, blanks are trimmed, and SCROVER goes to the end
    // wherever it stood.
    EXPECT_EQ(FrameList("#x, a, SCROVER, #3, b").GetAnimString(), "#0,a,#3,b,SCROVER");
}

TEST(FrameList, MovesTheKeyFrameAndLosesNoEvent) {
    // An event that marks the key frame, $hit or @hit, moves in front of the chosen frame, while
    // !cry stays where it is. If there is none, @KeyFrame is put before each occurrence of the
    // frame.
    const std::pair<const char*, const char*> keyed[] = {{"#4,a,$hit,b,SCROVER", "#4,$hit,a,b,SCROVER"},
                                                         {"#4,a,b,a", "#4,@KeyFrame,a,b,@KeyFrame,a"},
                                                         {"#4,a,!cry,b,@hit", "#4,@hit,a,!cry,b"}};
    for (const auto& [before, after] : keyed) {
        FrameList frames(before);
        frames.SetKeyFrame("a");
        EXPECT_EQ(frames.GetAnimString(), after);
    }
    FrameList frames("#4,a,@hit,b");
    // Deleting b leaves the event before it in place. The only frame that remains can't be
    // deleted.
    EXPECT_TRUE(frames.DeleteFrame(1));
    EXPECT_FALSE(frames.DeleteFrame(0));
    EXPECT_EQ(frames.GetAnimString(), "#4,a,@hit");
}

using EditorDialogs = Player;

TEST_F(EditorDialogs, AnAnimationIsEditedFrameByFrame) {
    ModAnimationConfigPanel::Show("\\Map\\Flags\\", "#4,qin,#6,chu", true, NoteWith("ok"));
    Play();
    Tap("新增一帧");
    Tap("时间:6帧");
    // A negative time ends up as 0, which is the "#0" in the result.
    Type("-5");
    Tap("TextInputPanel/m_buttonOK");
    Tap("ModAnimationConfigPanel/m_buttonKeyFrame");
    PlaySeconds(1);
    Tap("chu");
    PlaySeconds(1);

    Tap("播放");
    EXPECT_TRUE(Sees("点任意处关闭"));
    Back(); // only the preview goes
    Tap("确定");
    // The added frame is the last one, qin at 4, and the key frame stands before chu.
    EXPECT_EQ(Heard(), "ok:#4,qin,#0,@KeyFrame,chu,#4,qin");
}

TEST_F(EditorDialogs, SkillsCloseUpAndBeginAtLevelOne) {
    using Panel = SetGeneralSkillPanel;
    LuaDataManager::Wise.Put({.Sequence = "11", .WiseLevel = "1", .NAME = "伏兵"});
    LuaDataManager::Wise.Put({.Sequence = "12", .WiseLevel = "3", .NAME = "伏兵"});
    LuaDataManager::Wise.Put({.Sequence = "60", .NAME = "神算"});
    Panel::Skills result;
    const auto pick = [&](const char* button, const char* choice) {
        Tap(button);
        PlaySeconds(1);
        Tap(choice);
        PlaySeconds(1);
    };

    // Id 99 has no row, so its slot and its level 6 are dropped, and 12 moves up with its 7. That
    // leaves the third slot empty for 神算, which begins at level 1. Removing 11 closes the gap
    // again, and the 7 that becomes 2 belongs to 12.
    Panel::Show(Panel::Kind::Wise, {{11, 99, 12}, {5, 6, 7}}, [&](Panel::Skills skills) { result = skills; });
    Play();
    pick("无", "神算"); // the topmost text is the last slot's
    pick("伏兵 (低)", "无");
    pick("7", "2");
    Tap("确定");
    EXPECT_THAT(result.ids, ElementsAre(12, 60));
    EXPECT_THAT(result.levels, ElementsAre(2, 1));
}

} // namespace
