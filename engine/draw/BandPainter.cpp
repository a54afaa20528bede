#include "engine/draw/BandPainter.h"

#include "engine/draw/SoftwarePainter.h"

#include <algorithm>

namespace {

constexpr int BandRows = 24;
constexpr unsigned MostCores = 6;
constexpr size_t UsualStrokes = 4096;

} // namespace

BandPainter::BandPainter() {
    m_strokes.reserve(UsualStrokes);
    for (unsigned core = 1; core < std::min(std::thread::hardware_concurrency(), MostCores); ++core)
        m_threads.emplace_back(&BandPainter::Help, this);
}

BandPainter::~BandPainter() {
    {
        const std::lock_guard lock(m_mutex);
        m_isClosing = true;
    }
    m_hasWork.notify_all();
    for (std::thread& thread : m_threads) thread.join();
}

void BandPainter::Begin(Pixel* frame, int stride, int height) {
    m_frame = frame;
    m_stride = stride;
    m_height = height;
    m_strokes.clear();
}

void BandPainter::Fill(PixelBox target, Pixel color) {
    m_strokes.push_back({Stroke::Filled, target, color});
}

void BandPainter::Copy(const Sheet& sheet, Rect source, PixelBox target, Pixel tint) {
    m_strokes.push_back({Stroke::Upright, target, tint, sheet.Shared(), source});
}

void BandPainter::CopyTurned(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint) {
    m_strokes.push_back({Stroke::Turned, clip, tint, sheet.Shared(), source, place});
}

// It waits only for bands that are begun, never for a thread that a busy machine has not yet let run.
void BandPainter::Paint() {
    std::unique_lock lock(m_mutex);
    m_bandsLeft = (m_height + BandRows - 1) / BandRows;
    m_bandsUnfinished = m_bandsLeft;
    m_hasWork.notify_all();
    PaintBands(lock);
    m_isWhole.wait(lock, [this] { return m_bandsUnfinished == 0; });
    m_strokes.clear();
}

void BandPainter::Help() {
    std::unique_lock lock(m_mutex);
    while (!m_isClosing) {
        m_hasWork.wait(lock, [this] { return m_bandsLeft > 0 || m_isClosing; });
        PaintBands(lock);
    }
}

void BandPainter::PaintBands(std::unique_lock<std::mutex>& lock) {
    while (m_bandsLeft > 0) {
        const int top = --m_bandsLeft * BandRows;
        lock.unlock();
        PaintBand(top);
        lock.lock();
        if (--m_bandsUnfinished == 0) m_isWhole.notify_one();
    }
}

void BandPainter::PaintBand(int top) const {
    SoftwarePainter painter(m_frame, m_stride);
    painter.KeepToRows(top, top + BandRows);
    for (const Stroke& stroke : m_strokes) {
        if (stroke.target.bottom <= top || stroke.target.top >= top + BandRows) continue;
        switch (stroke.kind) {
        case Stroke::Filled: painter.Fill(stroke.target, stroke.tint); break;
        case Stroke::Upright: painter.Copy(stroke.sheet, stroke.source, stroke.target, stroke.tint); break;
        case Stroke::Turned: painter.CopyTurned(stroke.sheet, stroke.source, stroke.place, stroke.target, stroke.tint);
        }
    }
}
