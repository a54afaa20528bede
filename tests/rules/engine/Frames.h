#pragma once
#include "engine/draw/Window.h"
#include "tests/rules/Support.h"

void OpenWindow(Window::Drawing drawing, int width, int height);

// A test with a window of 1920 by 1080 pixels, run in software and with OpenGL:
//   class PanelTest : public BothWays {};
//   DRAWN_BOTH_WAYS(PanelTest);
//   TEST_P(PanelTest, IsRed) { EXPECT_THAT(DrawFrame(...).At(5, 5), IsColor(0xFF0000)); }
class BothWays : public testing::TestWithParam<Window::Drawing> {
protected:
    void SetUp() override { OpenWindow(GetParam(), 1920, 1080); }
    void TearDown() override { Window::Close(); }
};

#define DRAWN_BOTH_WAYS(Suite) \
    INSTANTIATE_TEST_SUITE_P(, Suite, testing::Values(Window::Drawing::Software, Window::Drawing::OpenGL), \
                             [](const auto& way) { return way.index ? "OpenGL" : "Software"; })

template<class F> Bitmap DrawFrame(F draw) {
    draw(Window::Begin());
    Window::Present();
    return Window::Screenshot();
}

constexpr std::uint32_t Blank = 0x120C0A; // where nothing was drawn

inline void PrintTo(Color color, std::ostream* out) {
    *out << color.r * 255 << ' ' << color.g * 255 << ' ' << color.b * 255 << ' ' << color.a * 255;
}

// The largest difference among the four parts, of 255.
inline float Distance(Color a, Color b) {
    return 255 * std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b), std::abs(a.a - b.a)});
}

MATCHER_P(IsColor, rrggbb, "is " + testing::PrintToString(Color::Hex(rrggbb))) {
    return Distance(arg, Color::Hex(rrggbb)) < 3.5f;
}

// The bounds of all that was drawn, in pixels.
inline Rect Inked(const Bitmap& frame) {
    int left = frame.width, top = frame.height, right = -1, bottom = -1;
    for (int y = 0; y < frame.height; ++y)
        for (int x = 0; x < frame.width; ++x) {
            if (Distance(frame.At(x, y), Color::Hex(Blank)) < 16) continue;
            left = std::min(left, x), right = std::max(right, x);
            top = std::min(top, y), bottom = y;
        }
    return right < 0 ? Rect{} : Rect{float(left), float(top), right + 1.0f - left, bottom + 1.0f - top};
}

MATCHER_P2(IsBox, box, pixels, "") {
    *result_listener << "it is " << arg.x << ' ' << arg.y << ' ' << arg.width << ' ' << arg.height;
    return std::max({std::abs(arg.x - box.x), std::abs(arg.y - box.y), std::abs(arg.width - box.width),
                     std::abs(arg.height - box.height)}) <= pixels;
}

// Red and green above blue and white.
inline Bitmap Quarters(int width, int height) {
    constexpr std::uint32_t Colors[] = {0xFF0000, 0x00FF00, 0x0000FF, 0xFFFFFF};
    Bitmap bitmap(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) bitmap.Set(x, y, Color::Hex(Colors[y * 2 / height * 2 + x * 2 / width]));
    return bitmap;
}
