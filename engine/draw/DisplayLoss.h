#pragma once
struct SDL_Window;

// Who logs out of his desktop may end the X server, or under Wayland only the window at first, before any program has
// closed it. Xlib would end the program at once, and SDL look for Wayland's events without end; here it is only noted,
// and the program has time to save.
namespace DisplayLoss {

void Outlive(SDL_Window* window);
void Forgo(); // nothing is left to save
bool HasHappened();

// Some desktops tell their programs to end before, and soon kill who doesn't.
void Announce(); // also for a signal's handler
bool IsNear();

} // namespace DisplayLoss
