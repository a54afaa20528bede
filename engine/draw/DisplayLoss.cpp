#include "engine/draw/DisplayLoss.h"

#include <SDL_syswm.h>
#include <atomic>
#include <dlfcn.h>

namespace {

std::atomic<bool> g_hasHappened = false;

} // namespace

// Through the library that SDL has loaded, which is none under Wayland. Before version 1.7 it couldn't be held back.
void DisplayLoss::Outlive(SDL_Window* window) {
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    void* library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
    void* setHandler = library ? dlsym(library, "XSetIOErrorHandler") : nullptr;
    void* setExit = library ? dlsym(library, "XSetIOErrorExitHandler") : nullptr;
    if (!setHandler || !setExit) return;
    // Both would end the program if they were left as they are. Neither may call the library.
    reinterpret_cast<decltype(&XSetIOErrorHandler)>(setHandler)([](Display*) { return 0; });
    reinterpret_cast<decltype(&XSetIOErrorExitHandler)>(setExit)(
        info.info.x11.display, [](Display*, void*) { g_hasHappened = true; }, nullptr);
}

bool DisplayLoss::HasHappened() {
    return g_hasHappened;
}
