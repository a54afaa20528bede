#pragma once
#include "engine/Geometry.h"
#include "engine/draw/Bitmap.h"

#include <memory>

// 0xAARRGGBB, the colour already multiplied by the alpha.
using Pixel [[gnu::may_alias]] = std::uint32_t;

// Whole pixels; right and bottom are the first ones outside.
struct PixelBox {
    int left = 0, top = 0, right = 0, bottom = 0;

    // The pixels whose middles lie in the box.
    static PixelBox Inside(Rect box);

    bool operator==(const PixelBox&) const = default;
    int Width() const { return right - left; }
    int Height() const { return bottom - top; }
    bool IsEmpty() const { return right <= left || bottom <= top; }
    Rect ToRect() const { return {float(left), float(top), float(Width()), float(Height())}; }
    PixelBox Within(PixelBox other) const;
    PixelBox Joined(PixelBox other) const;
};

// Pixels in the form that painters draw from and on.
class Sheet {
public:
    Sheet() = default;
    Sheet(int width, int height); // clear
    explicit Sheet(Bitmap bitmap);
    Sheet(Sheet&&) = default;
    Sheet& operator=(Sheet&&) = default;

    int Width() const { return m_pixels ? m_pixels->width : 0; }
    int Height() const { return m_pixels ? m_pixels->height : 0; }
    PixelBox Box() const { return {0, 0, Width(), Height()}; }
    bool IsOpaque() const { return m_isOpaque; }

    Pixel* Row(int y) {
        return m_pixels ? reinterpret_cast<Pixel*>(m_pixels->rgba.data()) + size_t(y) * Width() : nullptr;
    }
    const Pixel* Row(int y) const { return const_cast<Sheet*>(this)->Row(y); }
    Color At(int x, int y) const; // clear outside

    // The same pixels, which last as long as either sheet does.
    Sheet Shared() const;
    // Each new pixel is the mean of what it covers.
    Sheet Resized(int width, int height) const;
    Sheet Greyed() const;
    // Teal cloth gets this colour instead, with its light and shade. What is not teal stays.
    Sheet Dyed(Color cloth) const;
    // With a rim of so many pixels around what is not clear. There must be room for it.
    Sheet Rimmed(Color color, int pixels) const;
    // What lies outside this sheet is clear.
    Sheet Cut(PixelBox box) const;
    void Paste(const Sheet& other, int left, int top);
    Bitmap ToBitmap() const;

    // Another number for each sheet, and after each Paste.
    std::uint64_t Edition() const { return m_edition; }

    // Its twin on the graphics card, and the part in which the twin is behind. Whoever writes to a sheet that was
    // drawn before widens that part, as Paste does.
    mutable std::shared_ptr<struct CardTexture> Texture;
    mutable PixelBox Changed;

private:
    static std::uint64_t NextEdition();

    std::uint64_t m_edition = NextEdition();
    std::shared_ptr<Bitmap> m_pixels; // may be none
    bool m_isOpaque = false;
};
