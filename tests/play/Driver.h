#pragma once
#include "app/Program.h"
#include "core/script/Value.h"
#include "engine/Log.h"
#include "engine/view/Views.h"
#include "tests/play/VirtualPad.h"

#include <deque>
#include <mutex>

struct PlayOptions {
    std::string script, shots;
    std::uint64_t seed = 1;
    int width = 1920, height = 1080;
    bool allowErrors = false, openGL = false, workshop = false, logo = false;
};

// Plays the whole program without a display, as a script says: docs/playing-by-script.md. Taps and keys take a
// player's way through Input. A frame is drawn only when somebody looks: before a tap, for a picture, and at the end.
// What cannot be done throws ScriptError. One at a time.
class Driver {
public:
    explicit Driver(PlayOptions options);
    static Driver& Instance();

    // The script of the options, to its end.
    void Play();
    // The state of things, for the reader of a failure.
    std::string Report();

    // `what` is a visible text or "View/element".
    void Tap(const std::string& what);
    void Hover(const std::string& what);
    // Where Tap would tap.
    Vec2 PlaceOf(const std::string& what) const;
    void TapAt(float x, float y);
    void HoverAt(float x, float y);
    void RightClick();
    void Drag(float x1, float y1, float x2, float y2, float seconds);
    void Wheel(float notches);
    void PressKey(const std::string& name, float seconds);
    // A gamepad is plugged in at its first use. Buttons by SDL's names: "a", "leftshoulder", "dpup".
    void PressPad(const std::string& button, float seconds);
    void PushStick(float right, float up, float seconds);
    void UnplugPad() { m_pad.reset(); }
    void Type(const std::string& text);
    void Resize(int width, int height);

    void Wait(float seconds);
    void WaitFor(const Value& what, float limitSeconds);

    bool Sees(const std::string& text) const;
    bool CanTap(const std::string& what) const;
    // Whether the keys point at it.
    bool HasRing(const std::string& what) const;
    std::string TextOf(const std::string& path) const;
    std::string Screen() const;
    bool HasQuit() const { return m_program.IsOver(); }
    Value TakeErrors();
    void Shot(const std::string& name);
    // With a small picture beside the script.
    void Compare(const std::string& file);

    // Clears the scene: the game ends there.
    Ref<Object> ShowSample(const std::string& path);
    // A script beside the one that runs; answers its first result.
    Value Run(const std::string& file, Arguments arguments);

private:
    void Hear(Log::Level level, std::string_view text);
    void Step(int steps = 1);
    void Draw();
    void LetScreenSettle();
    void PlugInPad();
    void CheckLog();
    Value RunFile(const std::string& path, Arguments arguments);

    PlayOptions m_options;
    std::mutex m_logMutex;
    std::deque<std::string> m_lastLines;
    std::vector<std::string> m_errors; // since the script last took them
    std::string m_firstError;
    Log::Listener m_listener;
    Program m_program;
    std::unique_ptr<VirtualPad> m_pad;
    Value m_environment;
    std::string m_folder; // of the script that runs
};
