/*
 * Acts as a player would: the methods feed pointer, button, key or text to Input and then play
 * frames, in which the views receive it. Elements are found by their visible text or path and
 * tapped in the middle. Handlers made by Note and NoteWith write down what was called, and Heard
 * hands that over as one line.
 */
#include "tests/rules/ui/Player.h"

#include "core/pack/Pack.h"
#include "engine/Frame.h"
#include "engine/Strings.h"
#include "engine/input/Input.h"
#include "engine/view/Box.h"
#include "engine/view/Views.h"
#include "ui/toolkit/InputManager.h"

#include <algorithm>
#include <utility>

namespace {

// Brings InputManager's update into each frame, through the object that the constructor creates.
struct LateInput : Component {
    void LateStep() override { InputManager::Instance().Update(); }
};

} // namespace

Player::Player() {
    Pack::OpenBuiltIn();
    Input::Reset();
    Object::Create("Main").AddComponent<LateInput>();
}

// The number runs down to zero, so it must not be negative.
void Player::Play(int frames) {
    const Frame::Stages stages{.input = [] {
        // The step has to begin before the views are given its input.
        Input::BeginStep();
        Views::DeliverInput();
    }};
    while (frames--) Frame::Step(stages);
}

void Player::PlaySeconds(float seconds) {
    // Rounded, so that a quotient just under a whole number does not lose a frame.
    Play(std::lround(seconds / Frame::StepSeconds));
}

void Player::Press(Vec2 point) {
    // The pointer goes first, so that the button goes down at the new place.
    Input::FeedPointer(point);
    Input::FeedButton(MouseButton::Left, true);
    Play();
}

void Player::MoveTo(Vec2 point) {
    Input::FeedPointer(point);
    Play();
}

void Player::Release() {
    Input::FeedButton(MouseButton::Left, false);
    Play();
}

void Player::TapAt(Vec2 point) {
    Press(point);
    Release();
}

void Player::Back() {
    // Down and up reach the same frame.
    for (bool down : {true, false}) Input::FeedKey({Key::Escape}, down);
    Play();
}

void Player::Type(const std::string& text) {
    Input::FeedText(text);
    Play();
}

Vec2 Player::PlaceOf(const std::string& what) {
    // The whole text has to match. Only when no visible text does is the name looked up as an
    // element.
    for (const Views::Sighting& seen : Views::VisibleTexts())
        if (seen.text == what) return seen.element->Get<Box>()->OnCanvas().Middle();
    if (Object* element = Views::Find(what)) return element->Get<Box>()->OnCanvas().Middle();
    throw std::runtime_error("there is no \"" + what + "\" to tap");
}

bool Player::Sees(const std::string& text) {
    return std::ranges::count(Views::VisibleTexts(), text, &Views::Sighting::text) > 0;
}

Callback Player::Note(std::string word) {
    // Holds on to this test, so the handler must not be called after it has ended.
    return [this, word] { m_notes.push_back(word); };
}

Handler<std::string> Player::NoteWith(std::string word) {
    return [this, word](std::string text) { m_notes.push_back(word + ":" + text); };
}

std::string Player::Heard() {
    return Join(std::exchange(m_notes, {}), " ");
}
