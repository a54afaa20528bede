/*
 * Trims each picture to its ink, adds a rim of one pixel and pastes it at the free left end of a
 * shelf, a strip across a sheet. Entries and shelves point at the sheets, which a deque leaves in
 * place as it grows at its end.
 */
#include "engine/draw/Atlas.h"

#include <algorithm>

namespace {

constexpr int ShelfStepPixels = 8;

PixelBox Inked(const Sheet& picture) {
    PixelBox inked;
    for (int y = 0; y < picture.Height(); ++y) {
        const Pixel* row = picture.Row(y);
        int left = 0, right = picture.Width();
        while (left < right && !row[left]) ++left;
        while (left < right && !row[right - 1]) --right;
        inked = inked.Joined({left, y, right, y + 1});
    }
    return inked;
}

} // namespace

Atlas::Entry Atlas::Add(const Sheet& picture, Vec2 corner) {
    const PixelBox inked = Inked(picture);
    if (inked.IsEmpty()) return {};
    const Sheet rimmed = picture.Cut({inked.left - 1, inked.top - 1, inked.right + 1, inked.bottom + 1});
    Shelf& shelf = ShelfFor(rimmed.Width(), rimmed.Height());
    shelf.sheet->Paste(rimmed, shelf.free.left, shelf.free.top);
    const float width = rimmed.Width(), height = rimmed.Height(), left = shelf.free.left;
    shelf.free.left += rimmed.Width();
    return {shelf.sheet,
            {left, float(shelf.free.top), width, height},
            {corner.x + inked.left - 1, corner.y + inked.top - 1, width, height}};
}

Atlas::Shelf& Atlas::ShelfFor(int width, int height) {
    // Rounds up to whole steps, 9 to 16 but 16 to 16, so that pictures of nearly the same height
    // share a shelf.
    height = (height + ShelfStepPixels - 1) / ShelfStepPixels * ShelfStepPixels;
    for (Shelf& shelf : m_shelves)
        if (shelf.free.Height() == height && shelf.free.Width() >= width) return shelf;
    // Only the last sheet gets new shelves, though shelves on earlier ones still fill up.
    if (m_sheets.empty() || m_usedHeight + height > m_sheets.back().Height() || width > m_sheets.back().Width()) {
        m_sheets.emplace_back(std::max(m_sheetWidth, width), std::max(m_sheetHeight, height));
        m_usedHeight = 0;
    }
    m_usedHeight += height;
    Sheet& sheet = m_sheets.back();
    return m_shelves.emplace_back(Shelf{&sheet, {0, m_usedHeight - height, sheet.Width(), m_usedHeight}});
}

void Atlas::Clear() {
    // This leaves the sheet pointers of all entries dangling. m_usedHeight can stay, since without
    // sheets the next shelf starts a new one.
    m_sheets.clear();
    m_shelves.clear();
}
