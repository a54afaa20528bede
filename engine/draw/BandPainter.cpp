/*
 * Collects strokes between Begin and Paint, then paints only the tiles whose print differs from
 * the last frame's. Paint hands out the bands through a counter under the mutex, and the calling
 * thread takes bands just as the helpers do. Each band first finds its changed tiles and then
 * paints them. The strokes are read without the lock, so they must not change until the last band
 * is finished.
 */
#include "engine/draw/BandPainter.h"

#include "engine/draw/Fingerprint.h"
#include "engine/draw/SoftwarePainter.h"

#include <algorithm>
#include <array>
#include <utility>

namespace {

constexpr int BandRows = 24, TileColumns = 64;
constexpr unsigned MostCores = 6;
constexpr int LittleShare = 4; // a quarter of the tiles
constexpr size_t UsualStrokes = 4096;

int TilesIn(int width) {
    return (width + TileColumns - 1) / TileColumns;
}

} // namespace

BandPainter::BandPainter() {
    m_strokes.reserve(UsualStrokes);
    // Starts at 1 because the thread in Paint works too: 8 cores give 5 helpers, and an unknown
    // count of 0 gives none.
    for (unsigned core = 1; core < std::min(std::thread::hardware_concurrency(), MostCores); ++core)
        m_threads.emplace_back(&BandPainter::Help, this);
}

BandPainter::~BandPainter() {
    {
        // Set under the mutex, or a helper that has just tested its condition could fall asleep
        // after the notification.
        const std::lock_guard lock(m_mutex);
        m_isClosing = true;
    }
    m_hasWork.notify_all();
    for (std::thread& thread : m_threads) thread.join();
}

bool BandPainter::Stroke::Covers(PixelBox box) const {
    // A turned picture never counts as covering, and neither does a tint whose alpha, the top
    // byte, is below 255.
    const bool isOpaque = kind == Filled || (kind == Upright && sheet.IsOpaque());
    return isOpaque && tint >> 24 == 255 && target.Within(box) == box;
}

void BandPainter::Begin(Pixel* frame, int stride, int height) {
    if (frame != m_frame || stride != m_stride || height != m_height) Forget();
    m_frame = frame;
    m_stride = stride;
    m_height = height;
    m_strokes.clear();
}

void BandPainter::Fill(PixelBox target, Pixel color) {
    // The leading 1, 2 or 3 keeps the prints of the three kinds apart. For pictures, the sheet's
    // edition goes into the print instead of its pixels.
    m_strokes.push_back({Stroke::Filled, target, color, {}, {}, {}, PrintOf(1, target, color)});
}

void BandPainter::Copy(const Sheet& sheet, Rect source, PixelBox target, Pixel tint) {
    m_strokes.push_back(
        {Stroke::Upright, target, tint, sheet.Shared(), source, {}, PrintOf(2, sheet.Edition(), source, target, tint)});
}

void BandPainter::CopyTurned(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint) {
    m_strokes.push_back({Stroke::Turned, clip, tint, sheet.Shared(), source, place,
                         PrintOf(3, sheet.Edition(), source, place, clip, tint)});
}

// It waits only for bands that are begun, never for a thread that a busy machine has not yet let run.
const std::vector<PixelBox>& BandPainter::Paint() {
    const int bands = (m_height + BandRows - 1) / BandRows;
    // After Forget this fills in zeros; otherwise the size is the same and the prints of the last
    // frame stay.
    m_shown.resize(size_t(bands) * TilesIn(m_stride));
    m_isChanged.resize(m_shown.size());
    std::unique_lock lock(m_mutex);
    m_bandsLeft = m_bandsUnfinished = bands;
    // Without the call, this thread can paint all the bands alone.
    if (!m_changesLittle) m_hasWork.notify_all();
    PaintBands(lock);
    m_isWhole.wait(lock, [this] { return m_bandsUnfinished == 0; });
    // Only now, as the helpers read the strokes until the last band is finished.
    m_strokes.clear();
    m_changed.clear();
    for (int top = 0; top < m_height; top += BandRows)
        ForEachChanged(top, [this](PixelBox part) { m_changed.push_back(part); });
    // Decides for the next frame: of 100 tiles, fewer than 25 must have changed.
    m_changesLittle = std::ranges::count(m_isChanged, true) * LittleShare < std::ssize(m_isChanged);
    return m_changed;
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
        // Counted down under the lock, so each band goes to one thread, the lowest first: three
        // bands start at rows 48, 24 and 0.
        const int top = --m_bandsLeft * BandRows;
        lock.unlock();
        PaintBand(top);
        lock.lock();
        if (--m_bandsUnfinished == 0) m_isWhole.notify_one();
    }
}

void BandPainter::FindChanged(int top) {
    const int tiles = TilesIn(m_stride), bottom = std::min(top + BandRows, m_height);
    const size_t first = size_t(top / BandRows) * tiles;
    std::array<std::uint64_t, Bitmap::LongestSide / TileColumns + 1> prints{};
    for (const Stroke& stroke : m_strokes) {
        if (stroke.target.bottom <= top || stroke.target.top >= bottom) continue;
        for (int i = stroke.target.left / TileColumns; i < TilesIn(stroke.target.right); ++i) {
            const PixelBox tile{i * TileColumns, top, std::min((i + 1) * TileColumns, m_stride), bottom};
            // The print chains the strokes in their order. One that covers the tile starts the
            // chain anew, so a change hidden beneath it repaints nothing.
            prints[i] = PrintOf(stroke.Covers(tile) ? 1 : prints[i], stroke.print);
        }
    }
    // Bands write here at the same time, each to its own elements. That works with the chars of
    // m_isChanged, but would not with the packed bits of a vector<bool>.
    for (int i = 0; i < tiles; ++i) m_isChanged[first + i] = std::exchange(m_shown[first + i], prints[i]) != prints[i];
}

// Tiles side by side are one part.
template<class F> void BandPainter::ForEachChanged(int top, F call) const {
    const int tiles = TilesIn(m_stride), bottom = std::min(top + BandRows, m_height);
    const char* isChanged = &m_isChanged[size_t(top / BandRows) * tiles];
    // The tile at `end` is unchanged or past the edge, so the search skips it. Flags 0 1 1 0 1
    // give one box for tiles 1 and 2 and another for tile 4.
    for (int i = 0, end; i < tiles; i = end + 1) {
        for (end = i; end < tiles && isChanged[end];) ++end;
        if (end > i) call(PixelBox{i * TileColumns, top, std::min(end * TileColumns, m_stride), bottom});
    }
}

void BandPainter::PaintBand(int top) {
    FindChanged(top);
    ForEachChanged(top, [this](PixelBox part) { PaintPart(part); });
}

// What an opaque picture hides is left out.
void BandPainter::PaintPart(PixelBox part) const {
    SoftwarePainter painter(m_frame, m_stride);
    painter.KeepTo(part);
    size_t first = m_strokes.size();
    // Goes back from the topmost stroke and stops at the first that covers the part, or at 0 if
    // none does. Painting then runs forward from there, in the order noted.
    while (first > 0 && !m_strokes[--first].Covers(part)) {
    }
    for (size_t i = first; i < m_strokes.size(); ++i) {
        const Stroke& stroke = m_strokes[i];
        if (stroke.target.Within(part).IsEmpty()) continue;
        switch (stroke.kind) {
        case Stroke::Filled: painter.Fill(stroke.target, stroke.tint); break;
        case Stroke::Upright: painter.Copy(stroke.sheet, stroke.source, stroke.target, stroke.tint); break;
        case Stroke::Turned: painter.CopyTurned(stroke.sheet, stroke.source, stroke.place, stroke.target, stroke.tint);
        }
    }
}
