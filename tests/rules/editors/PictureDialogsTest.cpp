/*
 * Puts the editor's picture dialogs through whole sessions without a player. Tests stage
 * one-colour images in the mod pack, open a panel through its static Show, take the live panel
 * from Instance and press its buttons, with frames run after each press. What the selection panel
 * answers is gathered in one list, so a closing comparison proves both the picks and their order.
 * The anchor dialog is judged by what it writes back to the pack and by the message it shows.
 */
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/ModPicture.h"
#include "editors/mod/ModPictures.h"
#include "editors/mod/dialogs/PictureAnchorPanel.h"
#include "editors/mod/dialogs/PictureSelectPanel.h"
#include "engine/Workers.h"
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"
#include "tests/rules/Support.h"
#include "tests/rules/core/pack/Samples.h"

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class PictureDialogs : public testing::Test {
protected:
    void SetUp() override {
        Pack::OpenBuiltIn();
        Folders::SetModName("m");
    }
    static void Stage(const std::string& key, Vec2 size, Vec2 anchor = {}) {
        const Bytes png = Bitmap(size.x, size.y, Palette::Ink1).EncodePng();
        Dm02ToModHandler::AddOrChangeFile(key, ModPicture::Encode(png, size, anchor));
    }
    static void Click(Ref<Object> button) {
        InputManager::Instance().OnClick(button);
        RunFrames(3);
    }
    // Gives an empty string when no message box is open, so an expectation on the text fails in
    // the ordinary way instead of reading through null.
    static std::string Message() {
        Object* message = Views::Find("MessageBox/m_message");
        return message ? message->Get<Text>()->GetText() : "";
    }

    // The pictures are named F0 up to F(count - 1), so a name in an answer tells its place in the
    // list.
    Ref<PictureSelectPanel> Choose(int count, const std::string& addDir) {
        Names pictures;
        for (int i = 0; i < count; ++i) pictures.push_back("SHAPE/FACE/F" + std::to_string(i));
        PictureSelectPanel::Show(
            pictures, [this](std::string key) { chosen.push_back(key); }, addDir);
        return PictureSelectPanel::Instance();
    }
    static Ref<PictureAnchorPanel> Anchor(const std::string& key) {
        PictureAnchorPanel::Show(key);
        RunFrames(3);
        return PictureAnchorPanel::Instance();
    }

    Names chosen;
};

TEST_F(PictureDialogs, AFlagThatWouldCoverTheMapCanBeShrunkAsItComesIn) {
    const std::string file = Folders::Home() + "flag.png";
    Files::Replace(file, Bitmap(100, 40, Palette::Ink1).EncodePng());
    const auto importAs = [&](const std::string& key, const char* answer) {
        bool isIn = false;
        ModEditorHelper::ImportPicture(file, key, [&] { isIn = true; });
        // Workers are waited for before each frame, and the answer is pressed whenever its button
        // turns up. The limit of 3000 frames ends the loop if the import never calls back.
        for (int frame = 0; frame < 3000 && !isIn; ++frame) {
            Workers::WaitForAll();
            RunFrames(1);
            if (Object* button = Views::Find(answer)) Click(button);
        }
        const PictureEntry picture = ModEditorHelper::ReadShpResources(key);
        return std::pair(picture.size, picture.anchor);
    };
    // The 100x40 file comes in at a quarter of its size as a flag and at half size elsewhere on
    // the map. Cancel keeps it whole. The face import is given a button name that matches nothing,
    // so it has to finish without a question being answered. Apart from the flag's {2, 2}, the
    // anchors are the middle of the resulting picture.
    EXPECT_EQ(importAs("SHAPE/MAP/FLAGS/A", "MessageBox/m_buttonOK"), std::pair(Vec2{25, 10}, Vec2{2, 2}));
    EXPECT_EQ(importAs("SHAPE/MAP/A", "MessageBox/m_buttonOK"), std::pair(Vec2{50, 20}, Vec2{25, 10}));
    EXPECT_EQ(importAs("SHAPE/MAP/B", "MessageBox/m_buttonCancel"), std::pair(Vec2{100, 40}, Vec2{50, 20}));
    EXPECT_EQ(importAs("SHAPE/FACE/A", "none"), std::pair(Vec2{100, 40}, Vec2{50, 20}));
}

TEST_F(PictureDialogs, AFolderListsTheModsPicturesAndThenTheBuiltInOnes) {
    Stage("Shape/Map/Own", {1, 1});
    Stage("Shape/Map/City02", {1, 1});
    // Begins with the same letters as the folder asked for, so it would slip in if folders were
    // matched by prefix instead of by whole name.
    Stage("Shape/Mapped/Other", {1, 1});
    const Names pictures = ModEditorHelper::GetPictureList("map/");
    // Must be an ASSERT, as the next line steps two places past begin().
    ASSERT_GT(pictures.size(), 2u);
    EXPECT_THAT(Names(pictures.begin(), pictures.begin() + 2), ElementsAre("SHAPE/MAP/OWN", "SHAPE/MAP/CITY02"));
    EXPECT_THAT(pictures, Contains("SHAPE/MAP/CITY01"));
    EXPECT_THAT(pictures, Contains("SHAPE/MAP/CITY02").Times(1));
    EXPECT_THAT(pictures, testing::Each(testing::MatchesRegex("SHAPE/MAP/[^/]+")));
    for (const char* folder : {"\\MAP", "Shape\\Map\\"}) EXPECT_EQ(ModEditorHelper::GetPictureList(folder), pictures);
}

TEST_F(PictureDialogs, PagesGoRoundAndTheImportsSlotIsNoAnswer) {
    // Pages hold 12 slots. 25 pictures and the import slot after them make 26, so page 3 has slots
    // 24 and 25 and its third place is inactive. The chosen place, 1, stays while pages turn: on
    // page 3 it is the import slot, which OK does not answer, and on page 2 it is slot 13, hence
    // F13.
    auto panel = Choose(25, "SHAPE/FACE");
    Click(panel->m_arrPicture[1]->Owner());
    Click(panel->m_buttonPrev);
    EXPECT_EQ(panel->m_textPage->GetText(), "3 / 3");
    EXPECT_TRUE(panel->m_arrPicture[1]->GetPicture());
    EXPECT_FALSE(panel->m_arrPicture[2]->Owner().Active());
    Click(panel->m_buttonOK);
    Click(panel->m_buttonNext);
    Click(panel->m_buttonNext);
    Click(panel->m_buttonOK);
    EXPECT_FALSE(panel);

    // With no pictures at all, turning the page and pressing OK must do no harm and add nothing to
    // the answers.
    panel = Choose(0, "");
    Click(panel->m_buttonPrev);
    Click(panel->m_buttonOK);
    Click(panel->m_buttonCancel);
    panel = Choose(3, "");
    // The second tap on the same picture answers at once, without OK.
    for (int tap = 0; tap < 2; ++tap) Click(panel->m_arrPicture[2]->Owner());
    EXPECT_THAT(chosen, ElementsAre("SHAPE/FACE/F13", "SHAPE/FACE/F2"));
}

TEST_F(PictureDialogs, ItOpensOnThePresentPictureAndFindsItsCaption) {
    Names pictures(20, "SHAPE/FACE/F");
    // An entry may carry a caption after a tab. Index 14 is 12 + 2, so the panel has to open on
    // page 2 with this entry in place 2, and the answer is the entry with its caption.
    pictures[14] = "SHAPE/FACE/BAI-QI\t白起";
    PictureSelectPanel::Show(
        pictures, [this](std::string key) { chosen.push_back(key); }, "", true, pictures[14]);
    auto panel = PictureSelectPanel::Instance();
    EXPECT_EQ(panel->m_textPage->GetText(), "2 / 2");
    EXPECT_EQ(panel->m_arrName[2]->GetText(), "白起");
    Click(panel->m_buttonOK);
    // The first text fits the key despite its capitals, the second only the caption. OK follows
    // without a tap, so the search itself has to select what it found.
    for (const char* text : {"bai", "白"}) {
        PictureSelectPanel::Show(pictures, [this](std::string key) { chosen.push_back(key); });
        panel = PictureSelectPanel::Instance();
        panel->m_searchIntput->SetText(text);
        Click(panel->m_buttonSearchOK);
        Click(panel->m_buttonOK);
    }
    EXPECT_THAT(chosen, ElementsAre(pictures[14], pictures[14], pictures[14]));
}

TEST_F(PictureDialogs, WhatIsToldOfAPictureComesLaterAndIsFound) {
    const auto panel = Choose(20, "");
    // The captions arrive after the panel is already open, once the workers are done and a frame
    // has run. Only the first word is displayed, yet the search below finds F0 by the second word
    // and from another page.
    PictureSelectPanel::Explain([] { return TextMap{{"SHAPE/FACE/F0", "白起 武安君"}}; });
    Workers::WaitForAll();
    RunFrames(1);
    EXPECT_EQ(panel->m_arrName[0]->GetText(), "白起");
    EXPECT_EQ(panel->m_arrName[1]->GetText(), "F1");
    Click(panel->m_buttonNext);
    panel->m_searchIntput->SetText("武安");
    Click(panel->m_buttonSearchOK);
    Click(panel->m_buttonOK);
    EXPECT_THAT(chosen, ElementsAre("SHAPE/FACE/F0"));
}

TEST_F(PictureDialogs, ASearchLooksAtNamesAndShowsAllWhenNoneFits) {
    // "f2" fits F2 and F20 to F24, so place 1 is F20. "face" occurs only in the folder part, which
    // does not count, so everything is shown again from page 1 and place 1 is F1.
    for (const char* text : {"f2", "face"}) {
        const auto panel = Choose(25, "");
        Click(panel->m_buttonNext);
        panel->m_searchIntput->SetText(text);
        Click(panel->m_buttonSearchOK);
        Click(panel->m_arrPicture[1]->Owner());
        Click(panel->m_buttonOK);
    }
    EXPECT_THAT(chosen, ElementsAre("SHAPE/FACE/F20", "SHAPE/FACE/F1"));
}

TEST_F(PictureDialogs, AnAnchorIsTypedFromTheTopAndKeptWithinThePicture) {
    Stage("Shape/A", {200, 100}, {30, -5});
    const Bytes png = Resources::For("Shape/A")->FindPicture("Shape/A")->readFile();
    const auto edit = [&](Ref<Field> PictureAnchorPanel::*field, const char* text) {
        const auto panel = Anchor("Shape/A");
        ((*panel).*field)->SetText(text);
        Click(panel->m_buttonOK);
        const auto saved = Pack::Open(Dm02ToModHandler::FullPakPath()).FindPicture("Shape/A");
        EXPECT_EQ(saved->readFile(), png);
        EXPECT_EQ(Picture::Find("Shape/A")->Anchor(), saved->anchor);
        return saved->anchor;
    };
    const auto panel = Anchor("Shape/A");
    // The stored anchor counts from the bottom and the field from the top: 100 - (-5) = 105.
    EXPECT_EQ(panel->m_inputY->GetText(), "105");
    EXPECT_EQ(panel->m_image->Area().Size(), (Vec2{300, 150}));
    panel->m_inputY->SetText("1");
    Click(panel->m_buttonCancel);

    // Only the typed value is limited: 500 becomes the width, 200, while the untouched -5 stays
    // although it lies outside. It also proves that the cancelled "1" was dropped. Next, 80 from
    // the top is stored as 100 - 80 = 20, and a lone "-" is no number and changes nothing.
    EXPECT_EQ(edit(&PictureAnchorPanel::m_inputX, "500"), (Vec2{200, -5}));
    EXPECT_EQ(edit(&PictureAnchorPanel::m_inputY, "80"), (Vec2{200, 20}));
    EXPECT_EQ(edit(&PictureAnchorPanel::m_inputY, "-"), (Vec2{200, 20}));
    EXPECT_EQ(edit(&PictureAnchorPanel::m_inputX, "-5"), (Vec2{0, 20}));
}

TEST_F(PictureDialogs, WhatIsNoSoundPictureIsToldAndClosesTheAnchorDialog) {
    const Bytes sound = ModPicture::Encode(Bitmap(9, 9).EncodePng(), {9, 9}, {});
    // An empty body counts as a missing resource, bytes without a recognisable form as
    // unsupported, and a properly encoded picture cut off after 30 bytes as damaged.
    const std::pair<Bytes, const char*> cases[] = {{"", "未找到资源: Shape/A"},
                                                   {"short", "不支持此图片的编辑!"},
                                                   {Bytes(20, '\0'), "不支持此图片的编辑!"},
                                                   {sound.substr(0, 30), "已损坏"}};
    for (const auto& [body, text] : cases) {
        Dm02ToModHandler::AddOrChangeFile("Shape/A", body);
        const auto panel = Anchor("Shape/A");
        EXPECT_THAT(Message(), HasSubstr(text));
        InputManager::Instance().OnEscapeEvent();
        EXPECT_FALSE(panel);
        RunFrames(1);
    }
}

} // namespace
