/*
 * Shows frames in an SDL window with the processor alone. Begin aims the painter at the window's
 * own surface, or at a spare sheet if the surface has another form. Present then lets it paint,
 * converts the spare if one is in use, and has SDL update the parts that changed.
 */
#include "engine/HugePages.h"
#include "engine/draw/BandPainter.h"
#include "engine/draw/Display.h"

#include <SDL.h>
#include <algorithm>
#include <cstdlib>

namespace {

// The window's pixels are the largest piece that the start must write.
void* SDLCALL AllocateForSDL(size_t bytes) {
    // A window of 1920 by 1080 at 4 bytes a pixel takes 8,294,400 bytes and passes this limit of
    // 4,194,304.
    constexpr size_t Large = 4 << 20;
    void* room = std::malloc(bytes);
    if (room && bytes >= Large) UseHugePages(room, bytes);
    return room;
}

bool IsOurForm(const SDL_Surface& surface, PixelBox box) {
    const Uint32 format = surface.format->format;
    // Both formats hold red, green and blue in the same bits as Pixel. A surface whose size
    // differs from the window's is turned down too.
    return (format == SDL_PIXELFORMAT_XRGB8888 || format == SDL_PIXELFORMAT_ARGB8888) &&
           box == PixelBox{0, 0, surface.w, surface.h};
}

class SoftwareDisplay : public Display {
public:
    explicit SoftwareDisplay(SDL_Window* window) : m_window(window) {}

    PixelBox Box() const override {
        PixelBox box;
        SDL_GetWindowSize(m_window, &box.right, &box.bottom);
        return box;
    }

    // Straight on the window's own pixels where they have our form, as they nearly always do.
    Painter& Begin() override {
        const PixelBox box = Box();
        // Asked for anew each frame, as SDL invalidates the surface when the window is resized.
        SDL_Surface* surface = SDL_GetWindowSurface(m_window);
        if (surface && IsOurForm(*surface, box)) {
            // An empty spare tells Present that there is nothing to convert.
            m_spare = {};
            m_painter.Begin(static_cast<Pixel*>(surface->pixels), surface->pitch / int(sizeof(Pixel)), box.Height());
            return m_painter;
        }
        if (m_spare.Box() != box) m_spare = Sheet(box.Width(), box.Height());
        m_painter.Begin(m_spare.Row(0), box.Width(), box.Height());
        return m_painter;
    }

    void Present() override {
        m_parts.clear();
        for (const PixelBox& part : m_painter.Paint())
            m_parts.push_back({part.left, part.top, part.Width(), part.Height()});
        SDL_Surface* surface = SDL_GetWindowSurface(m_window);
        // The window may have changed size since Begin, so only what fits both is converted.
        if (surface && UsesSpare())
            SDL_ConvertPixels(std::min(surface->w, m_spare.Width()), std::min(surface->h, m_spare.Height()),
                              SDL_PIXELFORMAT_XRGB8888, m_spare.Row(0), m_spare.Width() * sizeof(Pixel),
                              surface->format->format, surface->pixels, surface->pitch);
        if (!m_parts.empty()) SDL_UpdateWindowSurfaceRects(m_window, m_parts.data(), int(m_parts.size()));
    }

    void Forget() override { m_painter.Forget(); }

    Bitmap ReadFrame() override {
        SDL_Surface* surface = SDL_GetWindowSurface(m_window);
        if (!surface) return {};
        Bitmap bitmap(surface->w, surface->h);
        SDL_ConvertPixels(surface->w, surface->h, surface->format->format, surface->pixels, surface->pitch,
                          SDL_PIXELFORMAT_RGBA32, bitmap.rgba.data(), bitmap.width * 4);
        return bitmap;
    }

private:
    bool UsesSpare() const { return !m_spare.Box().IsEmpty(); }

    SDL_Window* m_window;
    Sheet m_spare;
    BandPainter m_painter;
    std::vector<SDL_Rect> m_parts; // that have changed
};

} // namespace

std::unique_ptr<Display> Display::InSoftware(SDL_Window* window) {
    // AllocateForSDL must take its memory from malloc, since SDL gives it back through free and
    // realloc.
    SDL_SetMemoryFunctions(&AllocateForSDL, &std::calloc, &std::realloc, &std::free);
    // Left to itself, SDL would send the frames through an emulated OpenGL. Wayland offers it no other way.
    const bool needsOpenGL = std::string_view(SDL_GetCurrentVideoDriver()) == "wayland";
    // Has to be set before Begin first asks for the surface, when SDL chooses its way.
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, needsOpenGL ? "1" : "0");
    return std::make_unique<SoftwareDisplay>(window);
}
