#pragma once
#include "engine/draw/Painter.h"

#include <condition_variable>
#include <mutex>
#include <thread>
#include <vector>

// Notes what a frame is made of, and then paints it in bands of rows, on several cores. A band stays in the cache
// while layer after layer is laid on it. Of each band only the tiles are painted that have changed since the last
// frame, so that a cape in the wind costs no more than its own place. The picture is the same as a SoftwarePainter's.
class BandPainter : public Painter {
public:
    BandPainter();
    ~BandPainter() override;

    // stride: pixels from one row to the next. What was noted and not painted is dropped.
    void Begin(Pixel* frame, int stride, int height);
    // Returns when the frame is whole. The answer holds until the next call: what was painted anew.
    const std::vector<PixelBox>& Paint();
    // Somebody else may have written on the frame.
    void Forget() {
        m_shown.clear();
        m_changesLittle = false;
    }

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
        std::uint64_t print = 0;

        bool Covers(PixelBox box) const;
    };

    void Help();
    void PaintBands(std::unique_lock<std::mutex>& lock);
    void PaintBand(int top);
    void FindChanged(int top);
    void PaintPart(PixelBox part) const;
    template<class F> void ForEachChanged(int top, F call) const;

    Pixel* m_frame = nullptr;
    int m_stride = 0, m_height = 0;
    std::vector<Stroke> m_strokes;
    std::vector<std::uint64_t> m_shown; // a print for each tile of the frame; 0: unknown
    std::vector<char> m_isChanged;      // for each tile
    std::vector<PixelBox> m_changed;
    bool m_changesLittle = false; // as the last frame did: then waking other cores costs more than it saves

    std::mutex m_mutex; // guards the next three
    int m_bandsLeft = 0, m_bandsUnfinished = 0;
    bool m_isClosing = false;
    std::condition_variable m_hasWork, m_isWhole;
    std::vector<std::thread> m_threads;
};
