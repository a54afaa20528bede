/*
 * Scrolls lists in a real panel and checks which rows are shown, where they stand, and how few row
 * objects serve them. The fixture shows a ScrollViewPanel and takes its content root, its example
 * button and the Scroll above the root. A test fills the list through Utility or a RowList, moves
 * the scroll by offset, wheel or selection, and then looks at the children of the root. Rows are
 * reused while scrolling, so the checks ask which index an object shows now, not which object it
 * is.
 */
#include "ui/toolkit/Lists.h"

#include "config/Labels.h"
#include "engine/input/Input.h"
#include "engine/view/Scroll.h"
#include "engine/view/Toggle.h"
#include "engine/view/Views.h"
#include "tests/rules/ui/Player.h"
#include "ui/toolkit/ButtonsPool.h"
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/ScrollViewMoveControl.h"
#include "ui/toolkit/ScrollViewPanel.h"

namespace {

// The window of the list dialog, 640 high, with rows that show their index.
class Lists : public Player {
protected:
    static constexpr int Step = 75;

    // Notes each index that is filled, so a test that clears the notes first can tell which rows a
    // later scroll filled.
    void ShowRows(int count) {
        Utility::ShowScrowView(root, panel->m_buttonExample, -40, Step, count, [this](Ref<Object> row, int index) {
            Utility::SetText(row, "#" + std::to_string(index));
            filled.push_back(index);
        });
    }

    void ExpectRowsInView(int count) {
        const float offset = scroll.Offset();
        // The first row comes from cutting offset / Step to a whole number. At 700 that is 9, and
        // the loop ends after row 17, as 17 * 75 = 1275 lies above the window's lower edge at 1340
        // and 18 * 75 = 1350 does not.
        for (int index = offset / Step; index < count && index * Step < offset + 640; ++index) {
            const Ref<Object> row = root->Get<ScrollViewMoveControl>()->RowAt(index);
            ASSERT_TRUE(row && row->Active()) << index << " at " << offset;
            EXPECT_EQ(Utility::GetText(row), "#" + std::to_string(index));
            EXPECT_EQ(row->Position().y, -40 - index * Step);
        }
    }

    // Must stay ahead of root and scroll, which are set from it in the order of declaration.
    Ref<ScrollViewPanel> panel = View<ScrollViewPanel>::Show();
    Ref<Object> root = panel->m_scrollViewContentRoot;
    Scroll& scroll = *root->GetAbove<Scroll>();
    std::vector<int> filled;
};

} // namespace

TEST_F(Lists, ThousandsOfRowsNeedAFewObjects) {
    ShowRows(2000);
    // Small steps, far jumps and ways back, and 1e9, which lies beyond the 2000 * 75 = 150000 that
    // the rows take up. The check reads the offset back from the scroll, so it fits wherever the
    // list came to rest.
    for (float offset : {0.f, 30.f, 700.f, 650.f, 90000.f, 89000.f, 1e9f, 0.f}) {
        scroll.SetOffset(offset);
        ExpectRowsInView(2000);
    }
    MoveTo({960, 540});
    for (int frame = 0; frame < 60; ++frame) {
        // Forty frames one way and twenty back, so that rows are reused in both directions while
        // frames are played.
        Input::FeedWheel(frame < 40 ? -3 : 2);
        Play();
        ExpectRowsInView(2000);
    }
    EXPECT_GT(scroll.Offset(), 1000);
    // A window of 640 touches ten rows of 75 at most, so 22 leaves room for spare rows and the
    // example, but not for a row object per item.
    EXPECT_LE(root->Children().size(), 22u);
}

TEST_F(Lists, ScrollingByOneRowFillsOneRow) {
    ShowRows(100);
    scroll.SetOffset(10 * Step);
    const size_t objects = root->Children().size();
    filled.clear();
    scroll.SetOffset(11 * Step);
    // At offset 825 the window ends at 1465, within row 19. Row 20 begins at 1500, so it is filled
    // ahead of being seen, and the rows already there are not filled again.
    EXPECT_THAT(filled, testing::ElementsAre(20));
    EXPECT_EQ(root->Children().size(), objects);
}

TEST_F(Lists, ANewListBeginsAtTheTopEvenFromInsideARowsCall) {
    ShowRows(100);
    Utility::ScrollToBottom(root);
    EXPECT_TRUE(Sees("#99"));
    // The call for a row of the list of 50 puts a list of three in its place while the first is
    // still being shown. The inner list must win, and nothing of the outer one may be added
    // afterwards.
    Utility::ShowScrowView(root, panel->m_buttonExample, -40, Step, 50, [this] { ShowRows(3); });
    EXPECT_EQ(scroll.Offset(), 0);
    ExpectRowsInView(3);
    EXPECT_EQ(root->Children().size(), 4u) << "three rows and their original";
    ShowRows(0);
    EXPECT_FALSE(Sees("#0"));
}

TEST_F(Lists, ScrollingToARowMovesAsLittleAsItCan) {
    ShowRows(100);
    // The order matters, as each case starts where the last one left off. Row 3 is in view at 0.
    // Row 50 ends at 51 * 75 = 3825, which must meet the window's lower edge, so the offset is
    // 3185. Row 45 lies within that window and moves nothing. Row 20 is above it and comes to the
    // top, at 1500.
    const std::pair<int, float> cases[] = {{3, 0}, {50, 51 * Step - 640}, {45, 51 * Step - 640}, {20, 20 * Step}};
    for (auto [index, offset] : cases) {
        Utility::SetScrollToItem(root, index, Step);
        EXPECT_EQ(scroll.Offset(), offset) << index;
        ExpectRowsInView(100);
    }
}

TEST_F(Lists, APlainListHasARowForEachItem) {
    Utility::ShowList(root, panel->m_buttonExample, -50, 100, std::vector<std::string>{"甲", "乙"}, Utility::SetText);
    EXPECT_EQ(PlaceOf("乙").y - PlaceOf("甲").y, 100);
    // Two rows of 100; the start at -50 adds nothing to the height.
    EXPECT_EQ(root->Get<Box>()->Height(), 200);
}

TEST_F(Lists, PooledControlsComeBackClean) {
    // Takes away the panel that the fixture showed, so panel, root and scroll are not to be used
    // in the rest of this test.
    ScrollViewPanel::DestroyView();
    Object& menu = Object::Create("menu", Views::Root());
    std::vector<Ref<Object>> buttons;
    // Forty buttons are more than the 30 that the pool is found to hold below. The label loses its
    // outer blanks, and its two characters are set apart.
    for (int i = 0; i < 40; ++i) buttons.push_back(Utility::AddChildButton(menu, " 出征 "));
    EXPECT_TRUE(Sees("出    征"));
    for (Ref<Object> button : buttons) {
        // Goes back with a handler and switched off, the two things that the next user of the
        // button must not inherit.
        InputManager::Instance().AddOnClickEvent(button, [note = Note("stale")] { note(); });
        Utility::SetButtonEnable(button, false);
        Utility::RemoveButton(button);
    }
    EXPECT_EQ(ButtonsPool::Instance().ButtonPool().PoolObjectCount(), 30);
    // Has no handler of its own, so a note after the tap could come only from an earlier use of
    // the button.
    const Ref<Object> again = Utility::AddChildButton(menu, "犒赏三军");
    EXPECT_EQ(Views::Look(*again).reach, Views::Reach::Tappable);
    Tap("犒赏三军");
    EXPECT_EQ(Heard(), "");

    const Ref<Object> left = Utility::AddChildToggle(menu, "左", true),
                      right = Utility::AddChildToggle(menu, "右", true);
    // Set apart, so that a tap on one does not land on the other.
    left->SetPosition({-300, 0});
    right->SetPosition({300, 0});
    for (Ref<Object> toggle : {left, right})
        InputManager::Instance().AddOnToggleEvent(
            toggle, [this](Ref<Object> go, bool on) { NoteWith(go->Name)(on ? "on" : "off"); });
    for (const char* label : {"左", "左", "右"}) Tap(label);
    EXPECT_EQ(Heard(), "左:on 左:off 右:on");

    // The toggles are not handed back one by one; destroying their parent has to bring the pool's
    // count down.
    menu.Destroy();
    EXPECT_EQ(ButtonsPool::Instance().TogglePool().CurrentUsedCount(), 0) << "they go with their screen";
}

TEST_F(Lists, TheSelectionFollowsItsIndexThroughRecycledRows) {
    const Ref<Object> example = panel->m_buttonExample;
    RowList<ListRow> list;
    std::vector<int> reported;
    list.OnSelected = [&](int index) { reported.push_back(index); };
    // Names of the visible rows whose mark is on. Row names count from one, so index 300 is
    // "Row301".
    const auto marked = [&] {
        std::vector<std::string> names;
        for (const Object* row : root->Children())
            if (const auto* item = row->Get<ListRow>(); item && row->Active() && item->m_select->Active())
                names.push_back(row->Name);
        return names;
    };
    list.Show(root, example, Step, 500, [](ListRow&, int) {});
    // The example button carries no ListRow, so rows made from it get one here, with a mark. This
    // has to be repeated after a scroll, which may have made new row objects, and Refresh then
    // sets the new marks.
    const auto giveMarks = [&] {
        for (Object* row : root->Children())
            if (row != &*example && !row->Get<ListRow>())
                row->AddComponent<ListRow>().m_select = Object::Create("Mark", *row);
        list.Refresh();
    };

    list.Select(300);
    giveMarks();
    EXPECT_THAT(marked(), testing::ElementsAre("Row301"));
    EXPECT_NEAR(scroll.Offset(), 301 * Step - scroll.WindowLength(), 1);
    // Row 300 is now far out of view, and an object that showed it must not carry its mark to
    // another index.
    scroll.SetOffset(0);
    giveMarks();
    EXPECT_THAT(marked(), testing::IsEmpty());

    // With 500 rows the last index is 499, so 500 is ignored and not reported. Cutting the list to
    // 400 moves the selection to index 399, which is not reported either.
    list.Select(500);
    list.Select(499);
    list.SetCount(400);
    giveMarks();
    EXPECT_THAT(marked(), testing::ElementsAre("Row400")) << "the last row, and the list stays at its end";
    list.SetCount(0);
    EXPECT_FALSE(list.Selected());
    EXPECT_THAT(reported, testing::ElementsAre(300, 499));
}

TEST_F(Lists, ThePanelAroundIsAsHighAsTheRowsNeed) {
    constexpr int Around = 248, Most = 888;
    const Ref<Object> frame = scroll.Owner().Parent();
    // Leaves 100 below and 148 above the window, which makes the 248 of the frame that rows cannot
    // use.
    scroll.Owner().Get<Box>()->Place(Placing::Filling(), {.low = 100, .high = Around - 100});
    RowList<ListRow> list;
    list.FitPanel(frame, 2);
    list.Show(root, panel->m_buttonExample, Step, 4, [](ListRow&, int) {});
    // Four rows need 248 + 300 = 548. A hundred would need 7748 and are held at 888. None still
    // get the room of the two given to FitPanel, 398. Eight need 848, just under the limit, and
    // show that the frame grows again.
    for (const auto& [rows, height] :
         {std::pair{4, Around + 4 * Step}, {100, Most}, {0, Around + 2 * Step}, {8, Around + 8 * Step}}) {
        list.SetCount(rows);
        EXPECT_EQ(frame->Get<Box>()->Height(), height) << rows;
    }
}

TEST_F(Lists, AcrossTheRowsStandSideBySide) {
    scroll.Across = true;
    const Ref<Object> example = panel->m_buttonExample;
    const float y = example->Position().y;
    RowList<ListRow> list;
    // "Row11" gives 11, and so index 10.
    const auto indexOf = [](const Object& row) { return std::stoi(row.Name.substr(3)) - 1; };
    list.Show(root, example, Step, 500, [](ListRow&, int) {});
    EXPECT_EQ(root->Get<Box>()->Width(), 500 * Step);
    // First far forward, then back, so that the row comes in from either end of the window.
    for (int selected : {300, 10}) {
        list.Select(selected);
        EXPECT_TRUE(root->Get<ScrollViewMoveControl>()->RowAt(selected));
        EXPECT_LE(scroll.Offset(), selected * Step);
        EXPECT_GE(scroll.Offset() + scroll.WindowLength(), (selected + 1) * Step);
        // A row is placed by its middle, and 75 / 2 is cut to 37: row 10 stands at 750 + 37 = 787,
        // at the height of the example.
        for (const Object* row : root->Children())
            if (row->Active())
                EXPECT_EQ(row->Position(), (Vec3{float(indexOf(*row) * Step + Step / 2), y})) << row->Name;
    }
    EXPECT_LE(root->Children().size(), 22u);
}
