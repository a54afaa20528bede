#include "engine/draw/DisplayLoss.h"

#include <SDL_syswm.h>
#include <atomic>
#include <dlfcn.h>
#include <poll.h>
#include <unistd.h>

namespace {

std::atomic<bool> g_hasHappened = false, g_isAnnounced = false, g_isToOutlive = false;
XID g_window = None;
int g_wayland = -1; // its socket

// Through the libraries that SDL has loaded.
void WatchWayland(wl_display* display) {
    void* library = dlopen("libwayland-client.so.0", RTLD_LAZY | RTLD_NOLOAD);
    void* getSocket = library ? dlsym(library, "wl_display_get_fd") : nullptr;
    if (getSocket) g_wayland = reinterpret_cast<int (*)(wl_display*)>(getSocket)(display);
}

} // namespace

// Before version 1.7 Xlib couldn't be held back.
void DisplayLoss::Outlive(SDL_Window* window) {
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info)) return;
    if (info.subsystem == SDL_SYSWM_WAYLAND) WatchWayland(info.info.wl.display);
    if (info.subsystem != SDL_SYSWM_X11) return;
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
    g_wayland = -1;
}

bool DisplayLoss::HasHappened() {
    pollfd wayland{.fd = g_wayland};
    if (poll(&wayland, 1, 0) > 0) g_hasHappened = true; // asked for nothing, it tells only of the end
    return g_hasHappened;
}

void DisplayLoss::Announce() {
    g_isAnnounced = true;
}

bool DisplayLoss::IsNear() {
    return HasHappened() || g_isAnnounced;
}
