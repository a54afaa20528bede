/*
 * Decodes a picture's plain or dense file at first need and keeps smaller and grey copies of it.
 * Original picks and decodes the source; Near halves it step by step, while Fitted makes a copy of
 * exact size if few enough are in use. Workers and the drawing thread may both ask: call_once
 * guards each source, m_copying the list of copies. Two counters are common to all pictures, one
 * of frames and one of bytes taken by foreign pictures.
 */
#include "engine/draw/PictureSheets.h"

#include "engine/Log.h"

#include <algorithm>

namespace {

constexpr int MostFittedCopies = 6;
constexpr int FramesUntilStale = 20;
constexpr int MostPixelsToFit = 1'000'000; // a copy of a backdrop would hold up the screen that opens
constexpr float MostEnlarging = 1.2f;      // of a halved sheet

std::atomic<long> g_frame = 0;
std::atomic<size_t> g_foreignBytes;

// By a PNG's head: many workers may be decoding at once, so the room is taken before.
size_t DecodedBytes(std::string_view png) {
    constexpr size_t Width = 16, Height = 20;
    if (png.size() < Height + 4) return 0;
    // The head stores its lengths with the highest byte first: 0, 0, 1, 0 means 256. A file too
    // short to hold both counts as 0 bytes.
    const auto side = [&](size_t offset) {
        size_t length = 0;
        for (const unsigned char byte : png.substr(offset, 4)) length = length << 8 | byte;
        return length > Bitmap::LongestSide ? 0 : length; // decoding will refuse it
    };
    return side(Width) * side(Height) * sizeof(Pixel);
}

} // namespace

PictureSheets::PictureSheets(Sheet sheet) {
    constexpr int FreePixels = 64 * 64; // the stand-in must always be had
    if (const int pixels = sheet.Width() * sheet.Height(); pixels > FreePixels) TakeRoom(pixels * sizeof(Pixel));
    // Uses up the flag, so Original returns this sheet and never tries to read a file.
    std::call_once(m_sources[0].decoding, [&] { m_sources[0].sheet = std::move(sheet); });
}

PictureSheets::PictureSheets(std::string name, Vec2 size, ReadFile plain, ReadFile dense, ReadFile spare, bool isOwn)
    : m_name(std::move(name)), m_size(size), m_sources{{{std::move(plain)}, {std::move(dense)}}},
      m_spare(std::move(spare)), m_isOwn(isOwn) {}

PictureSheets::~PictureSheets() {
    g_foreignBytes -= m_foreignBytes;
}

void PictureSheets::TakeRoom(size_t bytes) {
    // Adds before it compares, so two workers can't both claim the last room. A refusal is undone
    // and not noted in m_foreignBytes, which the destructor gives back.
    if ((g_foreignBytes += bytes) > MostForeignBytes) {
        g_foreignBytes -= bytes;
        throw std::runtime_error("模组的图片合计太大，请缩小它们");
    }
    m_foreignBytes += bytes;
}

const Sheet& PictureSheets::Original(float width) {
    // For a picture 100 units wide, 101 pixels still take the plain file and 102 the dense one, if
    // there is one.
    Source& source = m_sources[m_sources[1].read && width > m_size.x + 1];
    const auto decode = [&](const ReadFile& read, bool isOwn) {
        return read && Guarded("图片 \"" + m_name + '"', [&] {
                   const Bytes file = read();
                   if (!isOwn) TakeRoom(DecodedBytes(file));
                   source.sheet = Sheet(Bitmap::Decode(file));
               });
    };
    std::call_once(source.decoding, [&] {
        if (!decode(source.read, m_isOwn) && !decode(m_spare, true)) source.sheet = Sheet(StandIn());
    });
    return source.sheet;
}

const Sheet& PictureSheets::Near(Vec2 pixels, bool grey) {
    const Sheet* sheet = &Original(pixels.x);
    const std::lock_guard lock(m_copying);
    const auto halved = [](int length, float shown) {
        return length > 3 && length / 2 * MostEnlarging >= shown ? (length + 1) / 2 : length;
    };
    for (;;) {
        // Each side halves on its own while the result needs enlarging by at most 1.2. A width of
        // 400 shown at 110 goes to 200 and 100 and stops, as 50 * 1.2 is too little.
        const int width = halved(sheet->Width(), pixels.x), height = halved(sheet->Height(), pixels.y);
        if (width == sheet->Width() && height == sheet->Height()) break;
        const Sheet* found = Find(*sheet, width, height, false);
        sheet = found ? found : &Keep(*sheet, sheet->Resized(width, height), false, false);
    }
    if (!grey) return *sheet;
    const Sheet* found = Find(*sheet, sheet->Width(), sheet->Height(), true);
    return found ? *found : Keep(*sheet, sheet->Greyed(), true, false);
}

const Sheet& PictureSheets::Fitted(int width, int height, bool grey) {
    const Sheet& original = Original(width);
    const std::lock_guard lock(m_copying);
    width = std::clamp(width, 1, original.Width());
    height = std::clamp(height, 1, original.Height());
    if (const Sheet* found = Find(original, width, height, grey)) return *found;
    const bool shrinks = width < original.Width() || height < original.Height();
    // Near locks m_copying again on this thread, so the mutex must allow that; a plain std::mutex
    // would not.
    if (!shrinks || original.Width() * original.Height() > MostPixelsToFit || !MakeRoomForFitted())
        return Near({float(width), float(height)}, grey);
    Sheet fitted = original.Resized(width, height);
    return Keep(original, grey ? fitted.Greyed() : std::move(fitted), grey, true);
}

const Sheet* PictureSheets::Find(const Sheet& from, int width, int height, bool grey) {
    for (Copy& copy : m_copies) {
        if (copy.from != &from || copy.grey != grey || copy.sheet.Box() != PixelBox{0, 0, width, height}) continue;
        // Being found counts as use and keeps a fitted copy from going stale.
        copy.lastFrame = g_frame;
        return &copy.sheet;
    }
    return nullptr;
}

const Sheet& PictureSheets::Keep(const Sheet& from, Sheet sheet, bool grey, bool isFitted) {
    for (Copy& copy : m_copies)
        if (&copy.sheet == &from) copy.isFitted = false; // others are made from it now, so it must stay
    // Copies are known by the address of their source, and callers hold references, so the
    // container must not move its elements when it grows.
    return m_copies.emplace_back(Copy{&from, grey, isFitted, std::move(sheet), g_frame}).sheet;
}

bool PictureSheets::MakeRoomForFitted() {
    // A copy last used in frame 100 may go from frame 121 on. Halved copies stay, as others may be
    // made from them.
    m_copies.remove_if([](const Copy& copy) { return copy.isFitted && g_frame - copy.lastFrame > FramesUntilStale; });
    return std::ranges::count_if(m_copies, &Copy::isFitted) < MostFittedCopies;
}

void PictureSheets::CountFrame() {
    ++g_frame;
}

Bitmap PictureSheets::StandIn() {
    constexpr int Side = 48, Square = 12;
    Bitmap chequers(Side, Side, Palette::Lacquer2);
    // Four squares of 12 pixels a side; those whose column and row add up to an odd number get the
    // bright color.
    for (int y = 0; y < Side; ++y)
        for (int x = 0; x < Side; ++x)
            if ((x / Square + y / Square) % 2) chequers.Set(x, y, Color::Hex(0xD040B0));
    return chequers;
}
