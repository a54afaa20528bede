#pragma once
#include "engine/draw/Window.h"

#include <cstdint>
#include <optional>

// The whole game in its window, from the first frame to the last. One at a time.
class Program {
public:
    struct Options {
        Window::Options window;
        std::optional<std::uint64_t> seed; // none: another one at each start
        bool byHand = false;               // driven by Step: each frame waits for its workers
        bool workshop = false;             // straight into the MOD workshop
        bool logo = false;                 // comes before the splash
    };

    // Opens the window and begins the start-up. Throws when there is no window to be had, or no pack.
    explicit Program(Options options);
    Program(const Program&) = delete;
    // Lets saves finish, and leaves nothing behind but the player's files.
    ~Program();

    // In real time, until the player quits.
    void Run();

    // One step of 1/30 s, however long it takes, and before it those that are hurried.
    void Step(bool draw = true);
    // The present state once more; blend as for Object::DrawnPosition. Answers false if it would look like the last.
    bool Draw(float blend = 1);
    bool IsOver() const;

private:
    static void TakeHurriedSteps();
};
