#include "engine/draw/Display.h"
#include "engine/draw/SoftwarePainter.h"

#include <SDL.h>
#include <algorithm>

namespace {

class SoftwareDisplay : public Display {
public:
    explicit SoftwareDisplay(SDL_Window* window) : m_window(window) {}

    PixelBox Box() const override {
        PixelBox box;
        SDL_GetWindowSize(m_window, &box.right, &box.bottom);
        return box;
    }

    Painter& Begin() override {
        if (const PixelBox box = Box(); box != m_frame.Box()) m_frame = Sheet(box.Width(), box.Height());
        return m_painter;
    }

    void Present() override {
        SDL_Surface* surface = SDL_GetWindowSurface(m_window);
        if (!surface) return;
        SDL_ConvertPixels(std::min(surface->w, m_frame.Width()), std::min(surface->h, m_frame.Height()),
                          SDL_PIXELFORMAT_XRGB8888, m_frame.Row(0), m_frame.Width() * sizeof(Pixel),
                          surface->format->format, surface->pixels, surface->pitch);
        SDL_UpdateWindowSurface(m_window);
    }

    Bitmap ReadFrame() override { return m_frame.ToBitmap(); }

private:
    SDL_Window* m_window;
    Sheet m_frame;
    SoftwarePainter m_painter{m_frame};
};

} // namespace

std::unique_ptr<Display> Display::InSoftware(SDL_Window* window) {
    // Left to itself, SDL would send the frames through an emulated OpenGL. Wayland offers it no other way.
    const bool needsOpenGL = std::string_view(SDL_GetCurrentVideoDriver()) == "wayland";
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, needsOpenGL ? "1" : "0");
    return std::make_unique<SoftwareDisplay>(window);
}
