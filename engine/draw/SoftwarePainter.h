#pragma once
#include "engine/draw/Painter.h"

// Paints on a sheet, by the processor.
class SoftwarePainter : public Painter {
public:
    explicit SoftwarePainter(Sheet& frame) : m_frame(frame) {}

    void Fill(PixelBox target, Pixel color) override;
    void Copy(const Sheet& sheet, Rect source, PixelBox target, Pixel tint) override;
    void CopyTurned(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint) override;

private:
    void Put(const Pixel* row, int x, int y, int count, Pixel tint, bool isOpaque);

    Sheet& m_frame;
};
