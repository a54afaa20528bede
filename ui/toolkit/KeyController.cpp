/*
 * Turns key strokes of keyboard and gamepad into meanings, and hands each to the latest listener
 * within reach, or else to the focus ring or the back key. Update runs in a fixed order: the ring,
 * new strokes, held keys, then the stick. TakeStroke enters a key in m_held with its meaning, and
 * FollowHeldKeys repeats it and drops it on release. The three state lists hold one update's keys
 * only.
 */
#include "ui/toolkit/KeyController.h"

#include "engine/Clock.h"
#include "engine/view/Elements.h"
#include "engine/view/Field.h"
#include "engine/view/Views.h"
#include "ui/toolkit/FocusRing.h"
#include "ui/toolkit/InputManager.h"
#include "ui/toolkit/MessageBox.h"

#include <algorithm>

namespace {

using enum GamepadKeys;

constexpr double FirstRepeatSeconds = 0.35, RepeatSeconds = 0.09;

// Holds only while the four directions stand side by side in the enumeration, from Left to Down.
bool IsDirection(GamepadKeys key) {
    return key >= Left && key <= Down;
}

bool IsOnStick(Key key) {
    return key >= Key::StickUp && key <= Key::StickRight;
}

GamepadKeys MeaningOf(Key key) {
    const auto& map = IsOnGamepad(key) ? KeyController::KeyCode2Gamepad : KeyController::KeyCode2Gamepad_STANDALONE;
    const auto found = std::ranges::find(map, key, &KeyController::KeyMap::value_type::first);
    return found == map.end() ? None : found->second;
}

} // namespace

// Several keys may share a meaning, and NameOf gives the first it finds. Back has no key here, but
// B does the same in Act.
const KeyController::KeyMap KeyController::KeyCode2Gamepad{
    {Key::PadA, A},
    {Key::PadB, B},
    {Key::PadX, X},
    {Key::PadY, Y},
    {Key::PadLeftShoulder, C},
    {Key::PadRightShoulder, Z},
    {Key::PadSelect, Coin},
    {Key::PadStart, Start},
    {Key::PadLeft, Left},
    {Key::PadRight, Right},
    {Key::PadUp, Up},
    {Key::PadDown, Down},
    {Key::StickLeft, Left},
    {Key::StickRight, Right},
    {Key::StickUp, Up},
    {Key::StickDown, Down},
};

const KeyController::KeyMap KeyController::KeyCode2Gamepad_STANDALONE{
    {Key('j'), A},     {Key::Enter, A},     {Key::Space, A},     {Key('k'), B},     {Key::Backspace, B},
    {Key('u'), X},     {Key('i'), Y},       {Key('l'), C},       {Key('o'), Z},     {Key('1'), Coin},
    {Key('2'), Start}, {Key::Escape, Back}, {Key('a'), Left},    {Key('d'), Right}, {Key('w'), Up},
    {Key('s'), Down},  {Key::Left, Left},   {Key::Right, Right}, {Key::Up, Up},     {Key::Down, Down},
};

std::optional<GamepadKeys> KeyController::Named(std::string_view name) {
    // The place in KeyNames is taken as the enumerator's value, so both must keep the same order.
    const auto found = std::ranges::find(KeyNames, name);
    return found == KeyNames.end() ? std::nullopt : std::optional(GamepadKeys(found - KeyNames.begin()));
}

void KeyController::Update() {
    FocusRing& ring = FocusRing::Instance();
    FindStickListener() ? ring.Rest() : ring.Follow();
    for (Keys* keys : {&m_listKeyStatesDown, &m_listKeyStatesPressed, &m_listKeyStatesUp}) keys->clear();
    for (const Stroke& stroke : Input::Strokes()) TakeStroke(stroke);
    // Runs after the strokes, so a key that went down in this update is also reported as pressed,
    // or as up if it has been let go already.
    FollowHeldKeys();
    const float right = GetHorizontal(), up = GetVertical();
    // The listener is looked up anew, because a key heard above may have opened or closed a
    // screen.
    if (right != 0 || up != 0)
        if (const StickListener listener = FindStickListener()) listener(right, up);
}

// The ring repeats by itself, so a key that the keyboard repeats is no news.
void KeyController::TakeStroke(const Stroke& stroke) {
    const bool isHeld = std::ranges::count(m_held, stroke.key, &HeldKey::key) > 0;
    if (stroke.key == Key::None || stroke.control || stroke.alt || isHeld || !Input::Of(stroke.key).wentDown) return;
    if (Field::HasTaken(stroke.key)) return;
    m_usesGamepad = IsOnGamepad(stroke.key);
    if (m_usesGamepad) FocusRing::Instance().TakeUp();
    // A listener for the key itself takes away its meaning for as long as it is held: with one on
    // Key('a'), that key neither moves the ring, nor repeats, nor counts in Axis.
    const bool hasOwnUse = Find(KeyState::Down, stroke.key);
    const HeldKey key{stroke.key, hasOwnUse ? None : MeaningOf(stroke.key), stroke.shift,
                      Time::Now(Clock::Real) + FirstRepeatSeconds};
    // Entered before anyone hears it, so that an update called from a listener finds it held and
    // does not take the stroke twice.
    m_held.push_back(key);
    GoDown(key);
}

// Serves first strokes and repeats alike, so a held direction shows up in the down list again at
// each repeat.
void KeyController::GoDown(const HeldKey& key) {
    m_listKeyStatesDown.push_back(key.meaning);
    if (Tell(KeyState::Down, key))
        InputManager::PlayClickSound();
    else
        Act(key);
}

void KeyController::FollowHeldKeys() {
    // Goes by index and reads the entry again only before anyone is told, since a listener may
    // change m_held.
    for (size_t i = 0; i < m_held.size(); ++i) {
        const HeldKey key = m_held[i]; // a script that hears it may call for the next update
        const bool isHeld = Input::Of(key.key).held;
        const bool repeats = isHeld && IsDirection(key.meaning) && Time::Now(Clock::Real) >= key.repeatsAt;
        // Counted on from the due time, not from now: a key held from 0 repeats at 0.35, 0.44,
        // 0.53. After a long step the missed ones follow, one an update.
        if (repeats) m_held[i].repeatsAt += RepeatSeconds;
        (isHeld ? m_listKeyStatesPressed : m_listKeyStatesUp).push_back(key.meaning);
        Tell(isHeld ? KeyState::Pressed : KeyState::Up, key);
        if (repeats) GoDown(key);
    }
    // Only after the loop, so that the release has been told first.
    std::erase_if(m_held, [](const HeldKey& key) { return !Input::Of(key.key).held; });
}

// What a key does where no screen has a use of its own for it.
void KeyController::Act(const HeldKey& key) const {
    // Comes before the stick test, so going back works even while a stick listener has the
    // directions and A.
    if (key.meaning == B || key.meaning == Back) return InputManager::Instance().OnEscapeEvent();
    if (FindStickListener()) return;
    FocusRing& ring = FocusRing::Instance();
    if (key.key == Key::PageUp) return ring.TurnPage(-1);
    if (key.key == Key::PageDown) return ring.TurnPage(1);
    // Tested by key and not by meaning, so the keyboard's '2', which also means Start, does not go
    // there.
    if (key.key == Key::End || key.key == Key::PadStart) return ring.GoToMain();
    if (key.key == Key::Tab) return ring.Tab(key.shift ? -1 : 1);
    switch (key.meaning) {
    case Left: return ring.Move({-1, 0});
    case Right: return ring.Move({1, 0});
    case Up: return ring.Move({0, -1});
    case Down: return ring.Move({0, 1});
    case A: return ring.Tap();
    default: return;
    }
}

float KeyController::Axis(GamepadKeys low, GamepadKeys high, float stick) const {
    int way = 0;
    // The stick's own keys are left out, as their push comes in through stick with its strength.
    // Left and right together cancel out and leave the stick's value; 'd' with the right arrow
    // makes 2, clamped to 1.
    for (const HeldKey& key : m_held)
        if (!IsOnStick(key.key)) way += (key.meaning == high) - (key.meaning == low);
    return way != 0 ? std::clamp(way, -1, 1) : stick;
}

bool KeyController::Has(const Keys& keys, GamepadKeys key) {
    return std::ranges::count(keys, key) > 0;
}

// Once the pointer has put the ring away, key names are the keyboard's again.
bool KeyController::UsesGamepad() const {
    return m_usesGamepad && FocusRing::Instance().IsInUse();
}

std::string KeyController::NameOf(KeyToHear key) const {
    // A key of the device that is not in use gets an empty name.
    if (const Key* own = std::get_if<Key>(&key)) return IsOnGamepad(*own) == UsesGamepad() ? Input::NameOf(*own) : "";
    const KeyMap& map = UsesGamepad() ? KeyCode2Gamepad : KeyCode2Gamepad_STANDALONE;
    const auto found = std::ranges::find(map, std::get<GamepadKeys>(key), &KeyMap::value_type::second);
    return found == map.end() ? "" : Input::NameOf(found->first);
}

void KeyController::AddKeyDownListener(Ref<Object> go, KeyToHear key, Callback listener) {
    Add({go, KeyState::Down, key, std::move(listener)});
}

void KeyController::AddKeyListener(Ref<Object> go, KeyToHear key, Callback listener) {
    Add({go, KeyState::Pressed, key, std::move(listener)});
}

void KeyController::AddKeyUpListener(Ref<Object> go, KeyToHear key, Callback listener) {
    Add({go, KeyState::Up, key, std::move(listener)});
}

void KeyController::RemoveKeyDownListener(Ref<Object> go, KeyToHear key) {
    Remove(go, KeyState::Down, key);
}

void KeyController::RemoveKeyListener(Ref<Object> go, KeyToHear key) {
    Remove(go, KeyState::Pressed, key);
}

void KeyController::RemoveKeyUpListener(Ref<Object> go, KeyToHear key) {
    Remove(go, KeyState::Up, key);
}

void KeyController::Add(Listener added) {
    if (!added.go || !added.call || added.key == KeyToHear(None) || added.key == KeyToHear(Key::None)) return;
    // Leaves one listener for each object, state and key. Adding again also puts it last, where
    // Find looks first.
    Remove(added.go, added.state, added.key);
    m_listeners.push_back(std::move(added));
}

void KeyController::Remove(Ref<Object> go, KeyState state, KeyToHear key) {
    std::erase_if(m_listeners, [&](const Listener& listener) {
        return !listener.call || !listener.go || (listener.go == go && listener.state == state && listener.key == key);
    });
}

// A question is for the player, so no script gets the keys that answer it.
template<class H> bool KeyController::Hears(Ref<Object> go, const H& listener) const {
    if (!go || !listener || (listener.IsScript() && MessageBox::IsAnyOpen())) return false;
    return Views::IsWithinReach(*go);
}

// Searches from the latest back, passing over those that cannot hear now. The pointer holds only
// until m_listeners changes.
const KeyController::Listener* KeyController::Find(KeyState state, KeyToHear key) const {
    const auto found = std::find_if(m_listeners.rbegin(), m_listeners.rend(), [&](const Listener& listener) {
        return listener.state == state && listener.key == key && Hears(listener.go, listener.call);
    });
    return found == m_listeners.rend() ? nullptr : &*found;
}

bool KeyController::Tell(KeyState state, const HeldKey& key) const {
    // A listener for the key itself goes before one for its meaning, and only one is called. A
    // meaning of None finds nobody, because Add refuses it.
    for (const KeyToHear heard : {KeyToHear(key.key), KeyToHear(key.meaning)})
        if (const Listener* listener = Find(state, heard)) {
            const Callback call = listener->call; // which may remove the listener
            return call(), true;
        }
    return false;
}

void KeyController::AddJoystickListener(Ref<Object> go, StickListener listener) {
    if (!go || !listener) return;
    // One stick listener for each object; the one added last is asked first.
    RemoveJoystickListener(go);
    m_stickListeners.emplace_back(go, std::move(listener));
}

void KeyController::RemoveJoystickListener(Ref<Object> go) {
    std::erase_if(m_stickListeners, [go](const auto& entry) { return !entry.first || entry.first == go; });
}

KeyController::StickListener KeyController::FindStickListener() const {
    const auto found = std::find_if(m_stickListeners.rbegin(), m_stickListeners.rend(),
                                    [this](const auto& entry) { return Hears(entry.first, entry.second); });
    // Empty if nobody within reach listens, which Update and Act take as leave for the ring to
    // work.
    return found == m_stickListeners.rend() ? nullptr : found->second;
}
