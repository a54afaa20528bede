#pragma once
#include "engine/Handler.h"
#include "engine/Object.h"
#include "tests/rules/Support.h"

// Drives the game's own views through raw input, without a window.
class Player : public testing::Test {
protected:
    Player();

    // Frames with input.
    void Play(int frames = 1);
    void PlaySeconds(float seconds);

    void Press(Vec2 point);
    void MoveTo(Vec2 point);
    void Release();
    void TapAt(Vec2 point);
    // "View/element", or the topmost text that reads so. It taps there whether or not anything answers.
    void Tap(const std::string& what) { TapAt(PlaceOf(what)); }
    void Back();
    void Type(const std::string& text);

    static Vec2 PlaceOf(const std::string& what);
    static bool Sees(const std::string& text);

    // A handler that notes the word, and the text that it is given.
    Callback Note(std::string word);
    Handler<std::string> NoteWith(std::string word);
    // The notes since the last call, joined by blanks.
    std::string Heard();

private:
    std::vector<std::string> m_notes;
};
