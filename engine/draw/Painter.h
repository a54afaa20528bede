#pragma once
#include "engine/draw/Affine.h"
#include "engine/draw/Sheet.h"

// Puts pixels on a frame, in software or by the graphics card; both give the same picture. Sheets are read between
// their pixels. A tint multiplies each part of a pixel: one whose alpha is 0 adds light.
class Painter {
public:
    virtual ~Painter() = default;

    virtual void Fill(PixelBox target, Pixel color) = 0;
    // target: not empty, and within the frame. source: a negative width or height mirrors.
    virtual void Copy(const Sheet& sheet, Rect source, PixelBox target, Pixel tint) = 0;
    // place: from the sheet's pixels to the frame's. clip: within the frame.
    virtual void CopyTurned(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint) = 0;

    // Copy or CopyTurned, whichever it takes; any place will do.
    void Draw(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint);

    static Pixel ToTint(Color color, bool addsLight = false);
};
