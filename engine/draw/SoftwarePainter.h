#pragma once
#include "engine/draw/Painter.h"

// Paints on pixels in memory, by the processor.
class SoftwarePainter : public Painter {
public:
    // stride: pixels from one row to the next.
    SoftwarePainter(Pixel* frame, int stride) : m_frame(frame), m_stride(stride) {}
    explicit SoftwarePainter(Sheet& frame) : SoftwarePainter(frame.Row(0), frame.Width()) {}

    // It leaves all other pixels alone. Those inside become just what they would without it.
    void KeepTo(PixelBox area) { m_area = area; }

    void Fill(PixelBox target, Pixel color) override;
    void Copy(const Sheet& sheet, Rect source, PixelBox target, Pixel tint) override;
    void CopyTurned(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint) override;

private:
    void Put(const Pixel* row, int x, int y, int count, Pixel tint, bool isOpaque);

    Pixel* m_frame;
    int m_stride;
    PixelBox m_area{0, 0, Bitmap::LongestSide, Bitmap::LongestSide};
};
