#include "engine/draw/DisplayLoss.h"

#include <SDL_syswm.h>
#include <atomic>
#include <dlfcn.h>
#include <unistd.h>

namespace {

std::atomic<bool> g_hasHappened = false, g_isAnnounced = false, g_isToOutlive = false;
XID g_window = None;

} // namespace

// Through the library that SDL has loaded, which is none under Wayland. Before version 1.7 it couldn't be held back.
void DisplayLoss::Outlive(SDL_Window* window) {
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) return;
    void* library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
    void* setHandler = library ? dlsym(library, "XSetIOErrorHandler") : nullptr;
    void* setExit = library ? dlsym(library, "XSetIOErrorExitHandler") : nullptr;
    void* setRefusalHandler = library ? dlsym(library, "XSetErrorHandler") : nullptr;
    if (!setHandler || !setExit || !setRefusalHandler) return;
    g_window = info.info.x11.window;
    g_isToOutlive = true;
    // Each would end the program if it were left as it is. None may call the library.
    reinterpret_cast<decltype(&XSetErrorHandler)>(setRefusalHandler)([](Display*, XErrorEvent* refusal) {
        if (refusal->resourceid == g_window) g_hasHappened = true;
        return 0;
    });
    reinterpret_cast<decltype(&XSetIOErrorHandler)>(setHandler)([](Display*) { return 0; });
    reinterpret_cast<decltype(&XSetIOErrorExitHandler)>(setExit)(
        info.info.x11.display,
        [](Display*, void*) {
            if (!g_isToOutlive) _exit(0); // SDL would wait for the desktop's answer without end
            g_hasHappened = true;
        },
        nullptr);
}

void DisplayLoss::Forgo() {
    g_isToOutlive = false;
}

bool DisplayLoss::HasHappened() {
    return g_hasHappened;
}

void DisplayLoss::Announce() {
    g_isAnnounced = true;
}

bool DisplayLoss::IsNear() {
    return HasHappened() || g_isAnnounced;
}
