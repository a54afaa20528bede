/*
 * Drives the dialogs as a player does, with taps, typing, the back key and passing time, and
 * checks which of their callbacks come and in what order. Callbacks made by Note and NoteWith add
 * words to one record; Heard returns them joined by spaces and starts afresh, so each check covers
 * what happened since the last. The word "screen" in it means that no dialog took the back key.
 * Tests that provoke an error on purpose collect it with TakeErrors.
 */
#include "config/LuaDataManager.h"
#include "config/Pictures.h"
#include "core/Debugging.h"
#include "core/Folders.h"
#include "core/TimerManager.h"
#include "engine/Files.h"
#include "engine/input/Input.h"
#include "engine/view/Button.h"
#include "engine/view/Scroll.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"
#include "tests/rules/ui/Player.h"
#include "ui/Doors.h"
#include "ui/toolkit/BrowserControl.h"
#include "ui/toolkit/ChangeMusicPanel.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/ErrorLogView.h"
#include "ui/toolkit/FadePanel.h"
#include "ui/toolkit/FloatTipsControl.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/PlayerPictures.h"
#include "ui/toolkit/ProgressControl.h"
#include "ui/toolkit/QuitGuard.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "ui/toolkit/TextInputPanel.h"

#include <thread>

namespace {

// Above a screen that must never hear the back key while a dialog is up.
class Dialogs : public Player {
protected:
    Dialogs() { InputManager::Instance().PushOnEscapeEvent(Note("screen")); }

    static std::string Line() { return DialoguePanel::Instance() ? DialoguePanel::Instance()->m_text->GetText() : ""; }
    // The second lets a short line finish typing. A tap before that would only complete the line
    // and leave it open.
    void ReadLine() {
        PlaySeconds(1);
        TapAt({960, 200});
    }

    UIManager& views = UIManager::Instance();
    const std::vector<std::string> names{"白起", "Li Mu", "廉颇", "李牧", "王翦", "蒙恬"};
};

// The picker begins in the home folder.
class Picker : public Dialogs {
protected:
    Picker() {
        setenv("HOME", (Folders::Storage() + "home").c_str(), true);
        // The files cover the filter's cases: an extension in capitals, a hidden file that would
        // match, two of other types, and a hidden folder.
        for (const char* file : {"画像/白起.PNG", "画像/.hidden.png", "画像/notes.txt", "tune.mp3", ".cache/a"})
            Files::Replace(Folders::Home() + file, "");
    }
    ~Picker() { setenv("HOME", m_home.c_str(), true); }

private:
    // Members are initialised before the constructor's body runs, so this holds the real home
    // folder, which the destructor puts back for later tests.
    std::string m_home = Folders::Home();
};

} // namespace

TEST_F(Dialogs, AViewExistsOnceAndKeepsItsStateWhileHidden) {
    const Ref<ErrorLogView> first = ErrorLogView::Show();
    EXPECT_EQ(first->Owner().Name, "ErrorLogView");
    // Hiding gives up the back key but keeps the object, so the next Show returns the same view.
    // Only destroying its owner makes Show build another.
    ErrorLogView::HideView();
    Back();
    EXPECT_EQ(Heard(), "screen");
    EXPECT_EQ(ErrorLogView::Show(), first);

    first->Owner().Destroy();
    EXPECT_FALSE(ErrorLogView::Instance());
    EXPECT_TRUE(ErrorLogView::Show());

    EXPECT_FALSE(views.ShowView("Prefabs/Nowhere"));
    EXPECT_THAT(TakeErrors(), testing::ElementsAre("The view is not exist! name = Prefabs/Nowhere"));
}

TEST_F(Dialogs, OneFadeAtATimeAndItsCallAlwaysComes) {
    auto& fade = FadePanel::Instance();
    // At scale 0 game time stands still, and the fade must run all the same. A second FadeOut
    // during the first is dropped along with its callback, and neither the back key nor
    // DestroyAllView ends the fade early.
    Time::SetScale(0);
    fade.FadeOut(1, [&] {
        Note("out")();
        fade.FadeIn(0.5f, Note("in"));
    });
    fade.FadeOut(1, Note("second"));
    Back();
    views.DestroyAllView();
    Play(28);
    EXPECT_EQ(Heard(), "");
    Play();
    EXPECT_EQ(Heard(), "out");
    EXPECT_TRUE(Views::Covers({5, 5})) << "no open frame between the two";
    PlaySeconds(0.5f);
    EXPECT_EQ(Heard(), "in");
    EXPECT_FALSE(Views::Covers({5, 5}));
}

TEST_F(Dialogs, EachMessageBoxAnswersForItself) {
    MessageBox::Show("一", Note("ok1"), Note("cancel1"));
    // A box without a cancel call takes the back key as its OK. So Back answers 二, which raises 三,
    // and the single tap gives ok3. That tap counts at once because it was the back key, not a
    // tap, that raised 三.
    MessageBox::Show("二", [this] { MessageBox::Show("三", Note("ok3"), Note("cancel3")); });
    views.DestroyAllView();
    Back();
    Tap("确定");
    EXPECT_EQ(Heard(), "ok3");
    EXPECT_TRUE(Sees("一"));
    Back();
    Back();
    EXPECT_EQ(Heard(), "cancel1 screen");
}

TEST_F(Dialogs, ADoubleTapDoesNotAnswerTheQuestionThatItRaised) {
    MessageBox::Show("删除？", [this] { MessageBox::Show("当真？", Note("deleted"), {}); }, {});
    // The second tap falls on the new box too soon after the first and is ignored. After 0.4 s the
    // same button answers.
    Tap("确定");
    Tap("确定");
    EXPECT_EQ(Heard(), "");
    PlaySeconds(0.4f);
    Tap("确定");
    EXPECT_EQ(Heard(), "deleted");
}

TEST_F(Dialogs, ALongMessageScrollsAndLeavesItsButtonInReach) {
    std::string errors;
    for (int i = 0; i < 300; ++i) errors += "Times1_General.xml:41: general \"李牧\": Weapon \"长茅\" is not in Item\n";
    MessageBox::Show(errors, Note("ok"));
    const auto* box = Views::Find("MessageBox")->Get<MessageBox>();
    const auto* scroll = box->m_scrolled->Owner().GetAbove<Scroll>();
    // The furthest offset plus the visible height equals the height of the text, so the last of
    // the 300 lines can be scrolled into view.
    EXPECT_NEAR(scroll->MostOffset() + scroll->Area().Height(), box->m_message->PreferredHeight(), 1);
    EXPECT_EQ(Views::Look(*box->m_buttonOK).reach, Views::Reach::Tappable);
    Tap("确定");
    EXPECT_EQ(Heard(), "ok");
}

TEST_F(Dialogs, ProgressAndTip) {
    // The percentage is cut, not rounded: 0.996 gives 99 %, so an unfinished job does not claim
    // 100.
    ProgressControl::ShowProgress(0.996f, "正在解压");
    Back();
    EXPECT_TRUE(Sees("99 %"));
    ProgressControl::ShowProgress(1, "");
    ProgressControl::DestroyView();
    EXPECT_FALSE(Views::Find("Progress"));
    EXPECT_EQ(Heard(), "");

    FloatTipsControl::Show("保存中");
    FloatTipsControl::Hide();
    FloatTipsControl::Show("保存中");
    PlaySeconds(1);
    EXPECT_TRUE(Sees("保存中")) << "the earlier Hide must not take the new tip away";
    FloatTipsControl::Hide();
    PlaySeconds(0.5f);
    EXPECT_FALSE(FloatTipsControl::Instance());
}

TEST_F(Dialogs, TextInputRefusesAnEmptyAnswer) {
    // The last argument says whether an empty answer is accepted. Here it is not: the notice comes
    // up, Back dismisses only the notice, and the panel still takes the typing. Spaces are handed
    // over untrimmed.
    TextInputPanel::Show("名称", "", NoteWith("text"), false);
    Tap("确定");
    EXPECT_TRUE(Sees("输入不能为空!"));
    Back();
    Type(" 秦 ");
    Tap("确定");
    EXPECT_EQ(Heard(), "text: 秦 ");

    TextInputPanel::Show("名称", "", NoteWith("text"), true);
    Input::FeedKey({Key::Enter}, true);
    Play();
    // Back closes the panel without calling the callback, so "never" is not heard.
    TextInputPanel::Show("名称", "旧", NoteWith("never"), true);
    Back();
    EXPECT_EQ(Heard(), "text:");
    EXPECT_FALSE(TextInputPanel::Instance());
}

TEST_F(Dialogs, AClosedPanelLeavesNothingButItsFadingPicture) {
    const size_t before = views.UIRoot()->Children().size();
    TextInputPanel::Show("名称", "旧", {}, true);
    PlaySeconds(0.3f);
    Back();
    // The one child left over is the fading picture. It shows no text, blocks no taps, lets the
    // back key through, and is gone 0.2 s later.
    EXPECT_EQ(views.UIRoot()->Children().size(), before + 1);
    EXPECT_FALSE(Sees("名称") || Views::Find("TextInputPanel") || Views::Covers({5, 5}));
    Back();
    EXPECT_EQ(Heard(), "screen");
    PlaySeconds(0.2f);
    EXPECT_EQ(views.UIRoot()->Children().size(), before);
}

TEST_F(Dialogs, AShortLineStandsWhereItsSpeakerDoes) {
    // PlaceSpeech may change the place it is given. It leaves 廉颇 alone, so he gets the Middle
    // plate, and a line without a speaker goes to Narration.
    Doors::Instance().PlaceSpeech = [](const std::string& general, SpeechPlace& place) {
        if (general == "白起") place = SpeechPlace::LeftSide;
    };
    std::string longLine;
    // Twenty times 12 characters make 240, too many for a plate, so this line must appear in the
    // full box.
    for (int i = 0; i < 20; ++i) longLine += "大王，韩魏之兵已屯伊阙。";
    const struct {
        std::string general, line;
        std::optional<SpeechPlace> place;
    } cases[] = {{"白起", "出征！", SpeechPlace::LeftSide},
                 {"廉颇", "出征！", SpeechPlace::Middle},
                 {"", "是岁，秦伐韩。", SpeechPlace::Narration},
                 {"白起", longLine, {}}};
    for (const auto& [general, line, place] : cases) {
        DialoguePanel::Show(general, line);
        const auto box = DialoguePanel::Instance();
        // m_plates is indexed by SpeechPlace. An empty optional equals none of the places, so for
        // the long line every plate must be off and the box opaque; otherwise one plate is on and
        // the box has alpha 0.
        for (size_t i = 0; i < box->m_plates.size(); ++i)
            EXPECT_EQ(box->m_plates[i]->Owner().Active(), place == SpeechPlace(i)) << line << i;
        EXPECT_EQ(box->m_root->Get<Box>()->Alpha, place ? 0 : 1) << line;
    }
    DialoguePanel::ShowNotice("开发完毕!", "廉颇", "明年看秧。");
    const Ref<SpeechPlate> plate = DialoguePanel::Instance()->m_plates[size_t(SpeechPlace::Middle)];
    EXPECT_EQ(plate->m_notice->PlainText() + plate->m_text->PlainText(), "开发完毕!明"); // he has begun to speak
    // The plate is used again for an ordinary line, so what the notice switched on must be
    // switched off.
    DialoguePanel::Show("廉颇", "出征！");
    EXPECT_FALSE(plate->m_tally->Owner().Active());

    // An object named Room inside an open screen moves the same speaker from Middle to InARoom.
    Object& market = Object::Create("Market");
    market.SetParent(views.UIRoot());
    Object::Create("Room").SetParent(market);
    DialoguePanel::Show("廉颇", "买剑。");
    EXPECT_TRUE(DialoguePanel::Instance()->m_plates[size_t(SpeechPlace::InARoom)]->Owner().Active());
    TakeErrors(); // there is no campaign that knows them
}

TEST_F(Dialogs, TheFirstTapCompletesALineAndTheSecondClosesIt) {
    // A completed line waits for the player, here for 5 s, unless it was told to hide itself. Back
    // then closes it just as a second tap would.
    Say("", "大王，韩魏之兵已屯伊阙。", Note("then"));
    TapAt({960, 200});
    PlaySeconds(5);
    EXPECT_EQ(Heard(), "");
    Back();
    EXPECT_EQ(Heard(), "then");
}

TEST_F(Dialogs, ALineSaidAsideLetsATapReachAButtonInSight) {
    Object& market = Object::Create("Market");
    market.SetParent(views.UIRoot());
    Box& place = market.GetOrAdd<Box>();
    place.SetSize({200, 100});
    market.GetOrAdd<Button>().OnClick = Note("market");
    const auto tapMarket = [this] { TapAt({960, 540}); };

    // The tap ends the aside first and then reaches the button, hence "then market". If the
    // continuation opens another line, that line keeps the tap from the button. A line from plain
    // Show swallows it in any case.
    DialoguePanel::ShowAside("", "百事待举。", Note("then"));
    tapMarket();
    EXPECT_EQ(Heard(), "then market");
    DialoguePanel::ShowAside("", "百事待举。", [] { DialoguePanel::Show("", "再者，"); });
    tapMarket(); // there is more to say
    EXPECT_EQ(Heard() + Line(), "再者，");
    DialoguePanel::Show("", "百事待举。");
    PlaySeconds(1);
    tapMarket();
    EXPECT_EQ(Heard(), "");
}

TEST_F(Dialogs, ALineHidesItselfTwoSecondsAfterItIsTyped) {
    // Only the 11 visible characters take time to type, about half a second, so the line goes
    // between 2.4 and 2.6 s. If the 19 characters of the tags were typed too, it would stay nearly
    // a second longer.
    DialoguePanel::Show("", "一二三四五六七八九十<color=red>百</color>", Note("then"), true);
    PlaySeconds(2.4f);
    EXPECT_EQ(Heard(), "");
    PlaySeconds(0.2f);
    EXPECT_EQ(Heard(), "then");
}

TEST_F(Dialogs, LinesWaitBehindOneWithAContinuation) {
    // 闲话 has no continuation, so 甲 replaces it at once. 甲 has one, so the later lines queue behind
    // it, and 甲二, shown from inside that continuation, still comes before 乙. The last pass finds
    // the queue empty.
    DialoguePanel::Show("", "闲话");
    DialoguePanel::Show("", "甲", [this] { DialoguePanel::Show("", "甲二", Note("甲二")); });
    DialoguePanel::Show("", "乙");
    Say("", "丙");
    Say("", "丁", Note("丁"));
    for (const char* expected : {"甲", "甲二", "乙", "丙", "丁", ""}) {
        EXPECT_EQ(Line(), expected);
        ReadLine();
    }
    EXPECT_EQ(Heard(), "甲二 丁");
}

TEST_F(Dialogs, OnlyALineWithAContinuationOutlastsAChangeOfScreens) {
    DialoguePanel::Show("", "闲话");
    views.DestroyAllView();
    Play();
    EXPECT_EQ(Line(), "");

    // A line with a continuation survives DestroyAllView, because the game waits for its call.
    // DestroyView is stronger: it drops the open line and those waiting, and calls nothing.
    DialoguePanel::Show("", "岁末", Note("next year"));
    views.DestroyAllView();
    ReadLine();
    EXPECT_EQ(Heard(), "next year");

    Say("", "甲", Note("never"));
    Say("", "乙", Note("never"));
    DialoguePanel::DestroyView();
    Play();
    EXPECT_EQ(Line(), "");
}

TEST_F(Dialogs, AListReportsOneChoiceWhenItIsGone) {
    ScrollViewPanel::Show("武将", names, NoteWith("chose"), Note("cancel"));
    PlaySeconds(0.5f);
    // The first tap decides. While the list leaves, further taps and the back key do nothing, and
    // the choice is reported only when it has gone.
    Tap("廉颇");
    Tap("白起");
    Back();
    EXPECT_EQ(Heard(), "");
    PlaySeconds(0.3f);
    EXPECT_EQ(Heard(), "chose:廉颇");
    EXPECT_FALSE(ScrollViewPanel::Instance());
}

TEST_F(Dialogs, AListIsSearchedWithoutRegardToCaseAndStillCancels) {
    ScrollViewPanel::Show("武将", names, NoteWith("chose"), Note("cancel"));
    PlaySeconds(0.5f);
    Tap("ScrollViewPanel/m_inputSearch");
    // The search drops the outer spaces and ignores case, so " li " finds Li Mu. Unlike a choice,
    // a cancel is reported at once, and only once.
    Type(" li ");
    Tap("查找");
    EXPECT_TRUE(Sees("Li Mu"));
    EXPECT_FALSE(Sees("白起"));
    Back();
    EXPECT_EQ(Heard(), "cancel");
    PlaySeconds(1);
    EXPECT_EQ(Heard(), "");
}

TEST_F(Dialogs, AListOpenedWhileAnotherLeavesIsAFreshOne) {
    // 二 is opened from the cancel call of 一, which is still leaving; the end of 一 must not take 二
    // with it.
    ScrollViewPanel::Show("一", names, {}, [this] { ScrollViewPanel::Show("二", names, NoteWith("second")); });
    Back();
    PlaySeconds(1);
    Tap("白起");
    // Opening 三 cuts short the departure of 二, whose choice must then be reported at once instead
    // of being lost.
    ScrollViewPanel::Show("三", names, NoteWith("third"));
    EXPECT_EQ(Heard(), "second:白起");

    ScrollViewPanel::Instance()->UnInitButtonEvent();
    Back();
    PlaySeconds(1);
    Tap("李牧");
    PlaySeconds(1);
    EXPECT_EQ(Heard(), "third:李牧") << "a compulsory choice swallows the back key";
}

// A script may press what nobody sees.
TEST_F(Dialogs, AListLacksTheColumnsOfTheOneThatItReplaces) {
    const auto length = [](const std::string& name) { return int(name.size()); };
    const ScrollViewPanel::Column column{"长", length};
    ScrollViewPanel::ShowTable("三", names, {}, {}, {column, column, column});
    ScrollViewPanel::ShowTable("一", names, {}, {}, {column});
    std::vector<bool> heard;
    // The heads of the earlier three columns remain in m_heads. The two without a column must be
    // deaf to clicks, even to those a script sends.
    for (const Ref<Object>& head : ScrollViewPanel::Instance()->m_heads)
        heard.push_back(InputManager::Instance().HearsClicksOn(head));
    EXPECT_EQ(heard, (std::vector{true, false, false}));
}

TEST_F(Dialogs, TheGameStandsStillWhileItAsksWhetherToQuit) {
    QuitGuard& guard = QuitGuard::Instance();
    // This watcher reports changes at every attempt, so the guard has a reason to ask.
    guard.Watch(TimerManager::Instance(), "表的修改", [] { return true; });
    Time::SetScale(0); // a general speaks
    EXPECT_TRUE(guard.Intercept());
    PlaySeconds(0.5f);
    EXPECT_TRUE(guard.Intercept()) << "the second half of a double click";
    // The scale may be changed while the question is up. Game time still stands still, and the
    // answer brings back the new scale 2, not the 0 from when the question was raised.
    Time::SetScale(2); // his line ends
    Play(2);
    EXPECT_EQ(Time::Delta(Clock::Game), 0);
    guard.Ask("进展将会丢失。"); // as when the desktop ends meanwhile
    Tap("留下");
    Play(2);
    EXPECT_FALSE(Sees("留下")) << "one answer is enough";
    EXPECT_EQ(Time::Scale(), 2);
    EXPECT_GT(Time::Delta(Clock::Game), 0) << "the battle would stand still for good";
    // The guard asks again after 留下. A repeat within half a second counts as the same double
    // click, but one after 1.1 s is let through, so that the player can always leave.
    EXPECT_TRUE(guard.Intercept());
    PlaySeconds(1.1f);
    EXPECT_FALSE(guard.Intercept()) << "whatever has kept the question away";
}

TEST_F(Picker, PicksAFileThatMatches) {
    BrowserControl::Show("图片", BrowserControl::Type::File, "*.png|*.jpg", NoteWith("file"));
    PlaySeconds(0.5f);
    // The home folder offers no way up with "..". Hidden folders are listed, after the ordinary
    // ones, but hidden files are not, even when they match. The pattern ignores case, so *.png
    // finds 白起.PNG.
    EXPECT_FALSE(Sees("..") || Sees("tune.mp3"));
    EXPECT_LT(PlaceOf("画    像").y, PlaceOf(".cache").y);
    Tap("画    像");
    EXPECT_FALSE(Sees(".hidden.png") || Sees("notes.txt"));
    Tap("白起.PNG");
    EXPECT_TRUE(Sees("SD卡/画像/白起.PNG"));
    Tap("..");
    Tap("选定");
    EXPECT_TRUE(Sees("请选择一个文件!")) << "leaving a folder forgets its file";
    Back();
    // The second 选定 must not report the file again.
    for (const char* what : {"画    像", "白起.PNG", "选定", "选定"}) Tap(what);
    EXPECT_EQ(Heard(), "file:" + Folders::Home() + "画像/白起.PNG");

    PlaySeconds(0.5f);
    BrowserControl::Show("图片", BrowserControl::Type::File, "*.png", NoteWith("again"));
    PlaySeconds(0.5f);
    // The picker offers the folder of the last pick as a shortcut. From there ".." leads home as
    // usual, and the same file can be reached again on foot.
    for (const char* what : {"上次：画像", "白起.PNG", "..", "画    像", "白起.PNG", "选定"}) Tap(what);
    EXPECT_EQ(Heard(), "again:" + Folders::Home() + "画像/白起.PNG");
}

TEST_F(Picker, LeadsOutOfTheHomeFolder) {
    BrowserControl::Show("目录", BrowserControl::Type::Directory, "", NoteWith("folder"));
    PlaySeconds(0.5f);
    for (const char* what : {"整台电脑", "etc", "选定"}) Tap(what);
    EXPECT_EQ(Heard(), "folder:/etc");
}

TEST_F(Picker, PicksAFolder) {
    BrowserControl::Show("目录", BrowserControl::Type::Directory, "", NoteWith("folder"));
    PlaySeconds(0.5f);
    // Tapping a file does not change the answer when a folder is wanted: the result is the folder
    // that is open, without a slash at its end.
    for (const char* what : {"画    像", "白起.PNG", "选定"}) Tap(what);
    EXPECT_EQ(Heard(), "folder:" + Folders::Home() + "画像");
}

TEST_F(Picker, APlayersPictureIsKeptInTheUserDataUnlessItIsNone) {
    // Puts the given bytes under the same name each time and picks that file. The bytes decide
    // what it is: a PNG named .jpg is accepted.
    const auto import = [this](const Bytes& file) {
        Files::Replace(Folders::Home() + "my.face.jpg", file);
        ImportPlayerPicture("图片", "FACE", NoteWith("kept"));
        PlaySeconds(0.5f);
        for (const char* what : {"my.face.jpg", "选定"}) Tap(what);
        PlaySeconds(0.5f);
    };
    import(Bitmap(1536, 400).EncodePng());
    // Only the last extension is removed, so my.face.jpg is kept as my.face.
    EXPECT_EQ(Heard(), "kept:~/FACE/my.face");
    import(Bitmap(9, 9).EncodePng());
    EXPECT_EQ(Heard(), "kept:~/FACE/my.face-2") << "the first may be somebody's";

    import("no picture");
    EXPECT_EQ(Heard(), "");
    EXPECT_TRUE(Sees("无法导入图片 " + Folders::Home() + "my.face.jpg\n不是 PNG 或 JPG 图片"));
    // The picture was halved on import, from 1536 x 400 to 768 x 200. The later imports have not
    // touched it.
    EXPECT_EQ(Utility::GetSprite("~/FACE/my.face")->Size(), (Vec2{768, 200}));
}

TEST_F(Picker, ATuneIsReplacedByACopyOfThePickedFile) {
    // Number 7 gives both the row's label, 07.夜渡, and the file name 07.mp3.
    LuaDataManager::MusicInfo.Put({7, "夜渡"});
    Files::Replace(Folders::Home() + "tune.mp3", "new");
    Files::Replace(Folders::Data() + "Music/07.mp3", "old");
    ChangeMusicPanel::Show();
    Tap("07.夜渡:");
    PlaySeconds(0.5f);
    for (const char* what : {"tune.mp3", "选定"}) Tap(what);
    PlaySeconds(0.5f);
    EXPECT_EQ(Files::Read(Folders::Data() + "Music/07.mp3"), "new");
    EXPECT_TRUE(Sees("tune.mp3"));

    // The tune of a mod goes before the one in the data folder, so the replacement succeeds but is
    // not heard in this mod, and the player is told so.
    Folders::SetModName("合纵");
    Files::Replace(Folders::Mod() + "Music/07.mp3", "the MOD's");
    Tap("07.夜渡:");
    PlaySeconds(0.5f);
    for (const char* what : {"tune.mp3", "选定"}) Tap(what);
    PlaySeconds(0.5f);
    EXPECT_TRUE(Sees("已更换，其他模组中都会听到。\n模组「合纵」自带这一首，玩它时仍是它的；要换掉，请替换它文件夹里的 "
                     "Music/07.mp3。"));
    Back();
    // Restoring deletes the replacement, so the button only asks; the file goes after 换回原曲 is
    // tapped.
    Tap("ChangeMusicPanel/ButtonRestore");
    EXPECT_TRUE(Files::Exists(Folders::Data() + "Music/07.mp3")) << "it may be his only copy";
    Tap("换回原曲");
    Play();
    EXPECT_FALSE(Files::Exists(Folders::Data() + "Music/07.mp3"));
    EXPECT_TRUE(Sees("原曲"));
    Back();
    EXPECT_FALSE(ChangeMusicPanel::Instance());
}

TEST_F(Dialogs, TheErrorLogShowsTheNewestFirstAndCanBeCleared) {
    Debugging::Init();
    Log::Error("first\nmore");
    // The numbers 1 to 98 make a message that wraps over several lines, which the column of times
    // must match in height.
    std::string wordy = "1";
    for (int word = 2; word < 99; ++word) wordy += " " + std::to_string(word);
    Log::Error(wordy);
    Log::Warning("a warning");
    // Joining at once makes sure that this error is logged before the view reads the log, and that
    // it is the newest.
    std::thread([] { Log::Error("second"); }).join(); // as when a worker finds a damaged sound
    TakeErrors();
    const Ref<ErrorLogView> view = ErrorLogView::Show();
    // Each message is shown by its first line only, so "more" is missing, and the warning does not
    // appear at all.
    EXPECT_EQ(view->m_text->GetText(), " second\n " + wordy + "\n first");
    EXPECT_GT(view->m_text->PreferredHeight(), 4 * view->m_text->Style.size * TextLayout::LineHeight);
    EXPECT_EQ(view->m_times->PreferredHeight(), view->m_text->PreferredHeight()) << "each time beside its message";
    Tap("清空日志");
    EXPECT_TRUE(Sees("已清空日志!"));
    EXPECT_FALSE(ErrorLogView::Instance() || Files::Exists(Debugging::GetLogPath()));
}
