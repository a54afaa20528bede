/*
 * Checks helpers that dress interface objects: portraits, a flag's word, tweens and a stepped
 * scrollbar. For portraits the fixture registers one general and makes one image; a test then
 * fills shared tables of faces, animations or badges, calls Utility::SetGeneralFace or
 * SetGeneralHead, and looks at the picture, children and components left on that image. The tweens
 * and the scrollbar need no general and build their objects by hand.
 */
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "config/Pictures.h"
#include "core/Children.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/view/Image.h"
#include "engine/view/ScrollBar.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"
#include "tests/rules/ui/Player.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"
#include "ui/toolkit/Tweens.h"
#include "ui/toolkit/UIScrollbar.h"
#include "world/GamePublic.h"
#include "world/OwnFaces.h"

namespace {

class Portraits : public Player {
protected:
    Portraits() {
        general->Name = "白起";
        general->Face = "Face/wei-ran";
        general->BaseHP = general->BaseMP = 100;
        // The fixture keeps the same pointer, so a test can change Face later without registering
        // him again.
        DataManager::Instance().Generals.Set("白起", general);
    }

    GeneralPtr general = std::make_shared<GeneralInfo>();
    Object& face = Utility::AddChild(Views::Root(), "Prefabs/UI/ButtonExample/ImageExample");
};

} // namespace

TEST_F(Portraits, AFaceAgesWithTheYears) {
    LuaDataManager::GeneralFace.Put({"白起", {-300, -280, -260}, {"", "Face/dowager-xuan", ""}});
    // -310 lies before the first year and leaves the general's own face; -280 is exactly the
    // second year and already has its picture; -250 lies after the last and still shows that one.
    const std::pair<int, const char*> cases[] = {
        {-310, "Face/wei-ran"}, {-280, "Face/dowager-xuan"}, {-250, "Face/dowager-xuan"}};
    for (auto [year, picture] : cases) {
        GamePublic::Instance().CurrentYear = year;
        Utility::SetGeneralFace(face, "白起");
        ASSERT_TRUE(Utility::GetSprite(picture));
        EXPECT_EQ(face.Get<Image>()->GetPicture(), Utility::GetSprite(picture)) << year;
    }
}

TEST_F(Portraits, AFaceThatThePlayerHasSetNeitherAgesNorMoves) {
    // Both years carry the same other picture, so whichever applied would differ from the face
    // expected below.
    LuaDataManager::GeneralFace.Put({"白起", {-300, -280}, {"Face/dowager-xuan", "Face/dowager-xuan"}});
    LuaDataManager::GeneralFaceAnim.Put({"白起", "Face", "#3,dowager-xuan"});
    OwnFaces::Instance().Generals = {"白起"};
    Utility::SetGeneralFace(face, "白起");
    EXPECT_EQ(face.Get<Image>()->GetPicture(), Utility::GetSprite("Face/wei-ran"));
    EXPECT_FALSE(face.Get<AnimationComponent>());
}

TEST_F(Portraits, AnImportedFaceIsNeverPutOnADrawnBody) {
    // Letter case does not matter, but the whole path does: the last one ends like the first and
    // still gets general-001.
    const std::pair<const char*, const char*> cases[] = {{"Face/wei-ran", "Head/wei-ran"},
                                                         {"FACE/WEI-RAN", "Head/wei-ran"}, // as the workshop writes it
                                                         {"FACE/MINE", "Head/general-001"},
                                                         {"~/Face/wei-ran", "Head/general-001"}};
    Image& image = face.GetOrAdd<Image>();
    for (auto [own, head] : cases) {
        general->Face = own;
        Utility::SetGeneralHead(image, "白起");
        ASSERT_TRUE(Utility::GetSprite(head));
        EXPECT_EQ(image.GetPicture(), Utility::GetSprite(head)) << own;
    }
}

TEST_F(Portraits, AFlagHoldsAWordOfSeveralCharacters) {
    UIManager::Instance().ShowView("Prefabs/UI_New/DialoguePanel");
    const Ref<RealmFlag> flag = Views::Find("DialoguePanel/m_flag")->Get<RealmFlag>();
    // One flag is used for all the words, so the fit has to be found anew for each length, from
    // one character to four.
    for (const char* word : {"赵", "东胡", "蜀汉国", "齐天大圣"}) {
        flag->Show({Palette::Bronze2, Palette::Ink0, word});
        // The preferred height is taken before scaling, so the owner's scale is applied to compare
        // it with the box.
        const float height = flag->m_word->PreferredHeight() * flag->m_word->Owner().Scale.y;
        EXPECT_LE(height, Ref(flag->m_word->Owner().Get<Box>())->Height()) << word;
    }
}

TEST_F(Portraits, TheBadgeIsAQuarterOfTheFaceInAnySpace) {
    GamePublic::Instance().FuBenCompleteGenerals = {"白起"};
    Box& frame = face.GetOrAdd<Box>();
    frame.SetUnits(2.25f, 2.25f);
    frame.SetSize({80, 80});
    Utility::SetGeneralFace(face, "白起");
    EXPECT_EQ(face.Child("Badge")->Get<Box>()->OnCanvas().width, frame.OnCanvas().width / 4);
}

TEST_F(Portraits, AFaceThatIsUsedAgainKeepsNothingOfTheLastGeneral) {
    GamePublic::Instance().FuBenCompleteGenerals = {"白起"};
    LuaDataManager::GeneralFaceAnim.Put({"白起", "Face", "#3,wei-ran,dowager-xuan"});
    Utility::SetGeneralFace(face, "白起");
    // The second call must find the badge of the first and not add another child.
    Utility::SetGeneralFace(face, "白起");
    ASSERT_EQ(face.Children().size(), 1u);
    EXPECT_TRUE(face.Child("Badge")->Active() && face.Get<AnimationComponent>());

    GamePublic::Instance().FuBenCompleteGenerals.clear();
    LuaDataManager::GeneralFaceAnim.Clear();
    Utility::SetGeneralFace(face, "白起");
    // The badge object stays as a child, but switched off; the animation has to be gone.
    EXPECT_FALSE(face.Child("Badge")->Active() || face.Get<AnimationComponent>());

    Utility::SetGeneralFace(face, "无名");
    EXPECT_FALSE(face.Active());
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST(Tweens, FadesWaitForTheGameAndTurnsTakeTheShortestWay) {
    Object& piece = Object::Create("piece");
    // There is no SpriteRenderer yet, so the callback must not run.
    Utility::SetSpriteFadeOut(piece, 0, [] { ADD_FAILURE() << "it had no sprite"; });
    auto& sprite = piece.AddComponent<SpriteRenderer>();
    sprite.Tint = Palette::Cinnabar;
    // Game time stands still: the fade stays at alpha 0 while the turn, on the real clock, runs to
    // its end.
    Time::SetScale(0);
    Utility::SetSpriteFadeIn(piece, 1);
    // From 350 to 10 the short way is 20 forward, so it ends at 370 and not at 10.
    Utility::DoTweenRotate(piece, 1, Clock::Real, {0, 0, 350}, {0, 0, 10});
    RunSeconds(1);
    EXPECT_EQ(sprite.Tint, Palette::Cinnabar.WithAlpha(0));
    EXPECT_EQ(piece.Rotation.z, 370);
    Time::SetScale(2);
    // Half a second at double speed is the one second that the fade lasts.
    RunSeconds(0.5f);
    EXPECT_EQ(sprite.Tint, Palette::Cinnabar);
}

TEST(UIScrollbar, StepsStopAtTheEndsAndHalvesRoundToEven) {
    auto& picker = Object::Create("picker").AddComponent<UIScrollbar>();
    picker.m_scrollbar = Object::Create("bar").AddComponent<ScrollBar>();
    picker.m_buttonAdd = Object::Create("add");
    picker.m_buttonSubtract = Object::Create("subtract");
    picker.Init(9, 10, 3);
    EXPECT_FLOAT_EQ(picker.m_scrollbar->ThumbSize, 0.94f);

    std::vector<int> heard;
    picker.SetOnValueChange([&](int value) { heard.push_back(value); });
    InputManager::Instance().OnClick(picker.m_buttonAdd);
    picker.m_scrollbar->SetValue(0.25f);
    InputManager::Instance().OnClick(picker.m_buttonSubtract);
    picker.m_scrollbar->SetValue(0.75f);
    picker.Init(5, 0, 0);
    // The first Init set value 9, upper end 10 and step 3, before anyone listened. Adding gives
    // 12, cut to 10; 0.25 is 2.5, rounded to 2; subtracting gives -1, raised to 0; 0.75 is 7.5,
    // rounded to 8; the last Init cuts 5 to its new end 0.
    EXPECT_THAT(heard, testing::ElementsAre(10, 2, 0, 8, 0));
}
