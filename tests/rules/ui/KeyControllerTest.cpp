/*
 * Plays keys, pad buttons and the pointer against a row of three buttons, dialogs and a map, and
 * checks where the ring stands and which handler answers. Keys pass through Input to the
 * controller as steps are played; Ringed() then names the object with the ring, and Heard()
 * returns and clears what the handlers noted. Several tests turn on time: how long an answer has
 * been in sight, and when the last press came, decide whether a press counts.
 */
#include "ui/toolkit/KeyController.h"

#include "engine/draw/Window.h"
#include "engine/view/Control.h"
#include "engine/view/Template.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"
#include "tests/rules/ui/Player.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/KeyEventTrigger.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/TextInputPanel.h"

namespace {

// Three buttons in a row, and a hand on the keys.
class Keys : public Player {
protected:
    Keys() {
        for (const auto& [name, x] : {std::pair("left", -300), {"middle", 0}, {"right", 300}}) AddButton(name, x);
    }

    Ref<Object> AddButton(const std::string& name, int x) {
        const Ref<Object> button = Utility::AddChildButton(view, name);
        button->SetPosition({float(x), 0});
        InputManager::Instance().AddOnClickEvent(button, [note = Note(name)] { note(); });
        return button;
    }

    // Down and up are fed together, so no key counts as held, and two steps pass before the next.
    void Hit(std::initializer_list<Key> keys) {
        for (const Key key : keys) {
            for (const bool down : {true, false}) Input::FeedKey({key}, down);
            Play(2);
        }
    }

    static std::string Ringed() {
        const Ref<Object> ringed = Views::PointedAt();
        return ringed ? ringed->Name : "nothing";
    }

    // Made before the constructor's body runs, which hangs the buttons on it.
    const Ref<Object> view = Object::Create("view", Views::Root()).AddComponent<Box>().Owner();
    KeyController& controller = KeyController::Instance();
};

} // namespace

TEST_F(Keys, MoveTheRingAndTap) {
    Hit({Key::Right});
    EXPECT_EQ(Ringed(), "left") << "the first only shows it";
    // From left to middle, to right, and no further as the row ends there; back to middle, then
    // two taps.
    Hit({Key::Right, Key('d'), Key::PadRight, Key::StickLeft, Key::Enter, Key::PadA});
    EXPECT_EQ(Heard(), "middle middle");
    MoveTo({5, 5});
    EXPECT_EQ(Ringed(), "nothing");
    Hit({Key::Space});
    EXPECT_EQ(Heard(), "") << "nothing is tapped unseen";
    EXPECT_EQ(Ringed(), "middle");
}

TEST_F(Keys, TheRingGoesIntoADialogAndComesBack) {
    // The first key shows the ring on left, the second takes it to middle.
    Hit({Key::Right, Key::Right});
    MessageBox::Show("?", Note("yes"), Note("no"));
    PlaySeconds(0.5f);
    EXPECT_EQ(Ringed(), "m_buttonOK");
    Hit({Key::Left, Key::Enter});
    EXPECT_EQ(Heard(), "no");
    EXPECT_EQ(Ringed(), "middle");
}

TEST_F(Keys, TheRingKeepsItsPlaceWhenAButtonIsMadeAnewOrDisabled) {
    Hit({Key::Right, Key::Right, Key::Right});
    Views::PointedAt()->Destroy();
    // Stands where the destroyed button stood; the ring finds it by place, not by name.
    const Ref<Object> anew = AddButton("anew", 300);
    Play(2);
    EXPECT_EQ(Ringed(), "anew");
    // Of the two that remain, middle at 0 is nearer to 300 than left at -300.
    anew->Get<Control>()->Interactable = false;
    Play(2);
    EXPECT_EQ(Ringed(), "middle");
}

TEST_F(Keys, AnswerAQuestionWithoutARing) {
    for (const auto& [key, answer] : {std::pair(Key::Enter, "yes"),
                                      {Key::PadA, "yes"},
                                      {Key::Escape, "no"},
                                      {Key::Backspace, "no"},
                                      {Key::PadB, "no"}}) {
        // No arrow key comes first, yet one press is enough, unlike in the row of buttons.
        MessageBox::Show("?", Note("yes"), Note("no"));
        PlaySeconds(0.5f);
        Hit({key});
        EXPECT_EQ(Heard(), answer);
    }
}

TEST_F(Keys, ThoseThatTurnPagesInARowDoNotAnswerTheQuestionAfterThem) {
    Template::BuildWithSamples("Prefabs/UI/HistoricalEventsHappen", Views::Root());
    const auto part = [](const std::string& name) { return Ref(Views::Find("HistoricalEventsHappen/" + name)); };
    InputManager::Instance().AddOnClickEvent(part("m_buttonBack"), [note = Note("page")](Ref<Object>) { note(); });
    InputManager::Instance().AddOnClickEvent(part("m_buttonYes"), [note = Note("yes")](Ref<Object>) { note(); });
    Hit({Key::PadA});
    EXPECT_EQ(Heard(), "page");
    part("m_answers")->SetActive(true);
    // Three presses 0.3 seconds apart outlast the 0.7 seconds that suffice below, yet none
    // answers: the wait starts again with each press.
    for (int i = 0; i < 3; ++i) {
        PlaySeconds(0.3f);
        Hit({Key::PadA});
    }
    EXPECT_EQ(Heard(), "");
    PlaySeconds(0.7f);
    EXPECT_EQ(Ringed(), "m_buttonYes");
    Hit({Key::PadA});
    EXPECT_EQ(Heard(), "yes");
}

TEST_F(Keys, AnOfferTakesNoPressThatWasMeantForSomethingElse) {
    for (const auto& [key, answer] : {std::pair(Key::PadA, "yes"), {Key::Escape, "no"}}) {
        MessageBox::Offer("?", Note("yes"), Note("no"));
        PlaySeconds(0.6f);
        EXPECT_EQ(Ringed(), "nothing");
        // The first press marks the answer and the second comes too soon after it; the third, 0.7
        // seconds later, counts.
        Hit({key, key});
        EXPECT_EQ(Heard(), "") << "it only marks the answer";
        PlaySeconds(0.7f);
        Hit({key});
        EXPECT_EQ(Heard(), answer);
    }
    MessageBox::Offer("?", Note("yes"), Note("no"));
    PlaySeconds(2);
    Hit({Key::PadA});
    EXPECT_EQ(Heard(), "yes") << "who has read it presses once";
    // With true as the last argument, the same wait and the same key give no instead of yes.
    MessageBox::Offer("?", Note("yes"), Note("no"), {}, true);
    PlaySeconds(2);
    Hit({Key::PadA});
    EXPECT_EQ(Heard(), "no") << "nothing is given away from habit";
}

TEST_F(Keys, OneLeadsToTheCinnabarButtonFromAnywhere) {
    for (const Key key : {Key::End, Key::PadStart}) {
        MessageBox::Show("?", Note("yes"), Note("no"));
        PlaySeconds(0.5f);
        // Takes the ring off the main button first, so that the jump back can be told from
        // standing still.
        Hit({Key::Right, Key::Left});
        EXPECT_EQ(Ringed(), "m_buttonCancel");
        Hit({key, Key::Enter});
        EXPECT_EQ(Heard(), "yes");
    }
}

TEST_F(Keys, AKeyCapTapsItsButtonAndNamesTheKeyOfTheDeviceInUse) {
    const Ref<Object> button = AddButton("charge", 0);
    auto& cap =
        static_cast<KeyEventTrigger&>(Object::Create("cap", button).Attach(std::make_unique<KeyEventTrigger>()));
    // Both keys are filled in before Create(), and Fault() is asked about them in between.
    cap.m_key = "dpleft";
    cap.m_keyboard = "Q";
    EXPECT_EQ(cap.Fault(), "");
    cap.Create();
    // Either key taps the button, and the label follows the device used last.
    for (const auto& [key, name] : {std::pair(Key('q'), "Q"), {Key::PadLeft, "←"}}) {
        Hit({key});
        EXPECT_EQ(Heard(), "charge");
        EXPECT_EQ(cap.Owner().Get<Text>()->GetText(), name);
    }
    // The pointer counts with the keyboard, so the label changes back without a key.
    MoveTo({5, 5});
    Play();
    EXPECT_EQ(cap.Owner().Get<Text>()->GetText(), "Q") << "who has laid the gamepad down";
    button->Get<Control>()->Interactable = false;
    Hit({Key('q')});
    EXPECT_EQ(Heard(), "");
    EXPECT_FALSE(cap.Owner().Get<Text>()->Shown);
}

TEST_F(Keys, AHeldDirectionRepeats) {
    controller.AddKeyDownListener(Views::Root(), GamepadKeys::Up, Note("up"));
    Input::FeedKey({Key::Up}, true);
    PlaySeconds(0.3f);
    EXPECT_EQ(Heard(), "up");
    // The first repeat comes later than 0.3 seconds after the press; by 0.63 there have been two.
    PlaySeconds(0.33f);
    EXPECT_EQ(Heard(), "up up up");
    EXPECT_EQ(controller.GetVertical(), 1);
    Input::FeedKey({Key::Up}, false);
    PlaySeconds(0.5f);
    EXPECT_EQ(Heard(), "");
}

TEST_F(Keys, GoToTheScreenThatListensWhileNothingCoversIt) {
    const Ref<Object> map = Object::Create("map");
    controller.AddKeyDownListener(map, GamepadKeys::X, Note("x"));
    controller.AddKeyDownListener(map, Key::Space, Note("space"));
    controller.AddJoystickListener(map, [note = Note("stick")] { note(); });
    // The letter u and the pad's X both stand for GamepadKeys::X.
    Hit({Key('u'), Key::PadX, Key::Space});
    EXPECT_EQ(Heard(), "x x space");
    Hit({Key::Right});
    EXPECT_EQ(Ringed(), "nothing") << "the map has the arrows";

    // The message covers the map, so the map's listeners fall silent and the arrows move the ring
    // again.
    MessageBox::Show("!");
    Hit({Key('u'), Key::Right});
    EXPECT_EQ(Heard(), "");
    EXPECT_EQ(Ringed(), "m_buttonOK");
    Hit({Key::Enter});
    PlaySeconds(0.5f);
    // The message is closed by now, so this key brings no ring.
    Hit({Key::Enter});
    EXPECT_EQ(Ringed(), "nothing") << "the ring rests again";

    MessageBox::Show("!");
    PlaySeconds(0.5f);
    EXPECT_EQ(Ringed(), "m_buttonOK") << "and comes back by itself";
}

TEST_F(Keys, WhatIsTypedIntoAFieldMeansNothingElse) {
    TextInputPanel::Show("", "ab", NoteWith("typed"), false);
    PlaySeconds(0.5f);
    // The k is fed as a key, not as text, and adds no letter; Backspace then takes the b, and
    // Enter hands over what is left.
    Hit({Key::End, Key('k'), Key::Backspace, Key::Enter}); // two of them would go back
    EXPECT_EQ(Heard(), "typed:a");
    EXPECT_EQ(Ringed(), "nothing");
}
