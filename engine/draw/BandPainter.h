#pragma once
#include "engine/draw/Painter.h"

#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

// Notes what a frame is made of, and then paints it in bands of rows, on several cores. A band stays in the cache
// while layer after layer is laid on it. The picture is the same as a SoftwarePainter's.
class BandPainter : public Painter {
public:
    BandPainter();
    ~BandPainter() override;

    // stride: pixels from one row to the next. What was noted and not painted is dropped.
    void Begin(Pixel* frame, int stride, int height);
    // Returns when the frame is whole.
    void Paint();

    void Fill(PixelBox target, Pixel color) override;
    void Copy(const Sheet& sheet, Rect source, PixelBox target, Pixel tint) override;
    void CopyTurned(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint) override;

private:
    struct Stroke {
        enum { Filled, Upright, Turned } kind;
        PixelBox target;
        Pixel tint;
        Sheet sheet; // shares its pixels, so that they outlive their owner
        Rect source;
        Affine place;
    };

    void Help();
    void PaintBands(std::unique_lock<std::mutex>& lock);
    void PaintBand(int top) const;

    Pixel* m_frame = nullptr;
    int m_stride = 0, m_height = 0;
    std::vector<Stroke> m_strokes;

    std::mutex m_mutex; // guards the next three
    int m_bandsLeft = 0, m_bandsUnfinished = 0;
    bool m_isClosing = false;
    std::condition_variable m_hasWork, m_isWhole;
    std::vector<std::thread> m_threads;
};
