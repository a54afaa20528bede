#pragma once
#include "engine/draw/Sheet.h"

#include <deque>

// Many small pictures on a few sheets, so that the graphics card draws them in one go.
class Atlas {
public:
    struct Entry {
        const Sheet* sheet = nullptr; // none for an empty picture
        Rect source;                  // on the sheet, with a clear rim of one pixel
        Rect box;                     // where that lies, in pixels from the picture's origin
    };

    // In pixels; a sheet is larger where a picture needs it. Without a height, each row of pictures has its own sheet.
    Atlas(int sheetWidth, int sheetHeight, int mostSheets)
        : m_sheetWidth(sheetWidth), m_sheetHeight(sheetHeight), m_mostSheets(mostSheets) {}

    // corner: of the picture, from its origin. What is clear around it is left out.
    Entry Add(const Sheet& picture, Vec2 corner);
    // It takes more all the same; its owner should forget the entries and call Clear.
    bool IsFull() const { return int(m_sheets.size()) > m_mostSheets; }
    void Clear();

private:
    struct Shelf {
        Sheet* sheet;
        PixelBox free;
    };

    Shelf& ShelfFor(int width, int height);

    int m_sheetWidth, m_sheetHeight, m_mostSheets;
    std::deque<Sheet> m_sheets;
    std::vector<Shelf> m_shelves;
    int m_usedHeight = 0; // of the last sheet
};
