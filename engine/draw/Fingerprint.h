#pragma once
#include "engine/draw/Painter.h"

#include <array>
#include <bit>

// One number for the one before and all these values.
template<class... T> std::uint64_t PrintOf(std::uint64_t print, const T&... values) {
    const auto mix = [&](const auto& words) {
        for (const std::uint32_t word : words) print = (std::rotl(print, 23) ^ word) * 0x9E3779B97F4A7C15;
    };
    (mix(std::bit_cast<std::array<std::uint32_t, sizeof(T) / 4>>(values)), ...);
    return print;
}

// Boils what is painted down to one number, and hands it on to another painter if it has one.
class Fingerprint : public Painter {
public:
    explicit Fingerprint(Painter* painter) : m_painter(painter) {}
    std::uint64_t Value() const { return m_value; }

    void Fill(PixelBox target, Pixel color) override {
        Add(target, color);
        if (m_painter) m_painter->Fill(target, color);
    }
    void Copy(const Sheet& sheet, Rect source, PixelBox target, Pixel tint) override {
        Add(sheet.Edition(), source, target, tint);
        if (m_painter) m_painter->Copy(sheet, source, target, tint);
    }
    void CopyTurned(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint) override {
        Add(sheet.Edition(), source, place, clip, tint);
        if (m_painter) m_painter->CopyTurned(sheet, source, place, clip, tint);
    }

private:
    template<class... T> void Add(const T&... values) { m_value = PrintOf(m_value, values...); }

    Painter* m_painter;
    std::uint64_t m_value = 1;
};
