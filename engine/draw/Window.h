#pragma once
#include "engine/draw/Canvas.h"

#include <functional>

// The one window. Its canvas is 1080 high and 1440 to 2400 wide; outside those proportions bars fill the rest.
// While it is closed, its measures are those of 1920 by 1080 pixels.
namespace Window {

enum class Drawing {
    Best,     // by the graphics card if there is a real one, else in software
    Software, // by the processor alone
    OpenGL,   // even where that is only emulated
};

struct Options {
    std::string title;
    int width = 0, height = 0; // 0: what suits the desktop
    bool withoutDisplay = false;
    bool fullScreen = false;
    Drawing drawing = Drawing::Best;
};

// Starts SDL's video and events. Throws when no window can be had.
void Open(const Options& options);
void Close();
bool UsesOpenGL();

void Resize(int width, int height);
bool IsFullScreen();
void SetFullScreen(bool fullScreen);
void SetIcon(const Bitmap& icon);
void SetTitle(const std::string& title);
void BringUp(); // also when it is minimised
std::string Title();
// Of the display that it is on; 60 if that is unknown.
int FramesPerSecond();

// These follow the player's resizing at once.
Vec2 CanvasSize();
Vec2 PixelSize();
float PixelsPerUnit();
// Window points are what SDL's events count in; on a dense screen one is several pixels.
Vec2 ToCanvas(Vec2 windowPoint);
Vec2 ToWindow(Vec2 canvasPoint);

// Begins a frame, in lacquer. The canvas serves until Present.
Canvas& Begin();
// Shows the frame. Only a graphics card waits for the display: the loop must set a pace of its own.
void Present();
// Both, around `draw`, unless the window shows that frame already. With a graphics card, `draw` runs first on a canvas
// that paints nothing while the screen stands still. Tells whether it has painted.
bool ShowIfChanged(const std::function<void(Canvas&)>& draw);
// The desktop may have lost the window's pixels.
void ForgetFrame();
// The frame that was last presented, bars included; take it before the window changes its size.
Bitmap Screenshot();

} // namespace Window
