#pragma once
#include "engine/draw/Painter.h"

struct SDL_Window;

// How frames get into a window.
class Display {
public:
    static std::unique_ptr<Display> InSoftware(SDL_Window* window);
    // None if OpenGL cannot be had.
    static std::unique_ptr<Display> WithOpenGL(SDL_Window* window, bool evenIfEmulated);

    virtual ~Display() = default;
    virtual PixelBox Box() const = 0;
    // The frame then fills Box(), and holds anything.
    virtual Painter& Begin() = 0;
    virtual void Present() = 0;
    virtual Bitmap ReadFrame() = 0;
    // The frame that was shown last may be lost.
    virtual void Forget() {}
};
