/*
 * Draws into a window without a display and checks the pixels that come out: fitting and slicing
 * of pictures, scopes, text, scaling to the window, and partial repainting. The CanvasTest cases
 * run once for each way of drawing that their base class provides. Most pass a drawing function to
 * DrawFrame and probe the bitmap it returns, where Inked gives the box that differs from the empty
 * ground. Boxes are in canvas units, which equal pixels unless a test resizes the window.
 */
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/draw/Font.h"
#include "engine/draw/TextLayout.h"
#include "tests/rules/Allocations.h"
#include "tests/rules/engine/Frames.h"

namespace {

constexpr std::uint32_t Red = 0xFF0000, Green = 0x00FF00, Blue = 0x0000FF, White = 0xFFFFFF;

class CanvasTest : public BothWays {};
// Without this the TEST_P cases would have no parameters to run with.
DRAWN_BOTH_WAYS(CanvasTest);

// A red frame of 8 around green.
PicturePtr Framed(Margins margins) {
    Bitmap bitmap(32, 32, Color::Hex(Red));
    // Green fills 8 to 23 in both directions, which leaves 8 red pixels on each side of the 32.
    for (int y = 8; y < 24; ++y)
        for (int x = 8; x < 24; ++x) bitmap.Set(x, y, Color::Hex(Green));
    // The encoded picture is moved into the function, which may be called after the bitmap is
    // gone.
    return Picture::FromEntry({{32, 32}, {}, [png = bitmap.EncodePng()] { return png; }}, margins);
}

// The box holds the longest text used here, three letters of 100, on one line.
TextLayout LaidOut(std::string_view text, TextStyle style) {
    TextLayout layout;
    layout.Set(text, style, {600, 140});
    return layout;
}

// Only what has changed is painted anew; the frame must look as if all of it had been.
TEST_P(CanvasTest, RepaintsWhatMoves) {
    const PicturePtr ground = Picture::FromBitmap(Quarters(960, 540)), thing = Framed({});
    const TextLayout text = LaidOut("竹帛山河", {.size = 40});
    // One thing moves by 17 a frame and overlaps the resting ones. The green bar shows in frames
    // 0, 4 and 8 only, so its coming and its going must both be repainted.
    for (int frame = 0; frame < 12; ++frame) {
        const auto draw = [&](Canvas& canvas) {
            canvas.Draw(*ground, {0, 0, 1920, 1080}); // read between its pixels
            for (const float degrees : {0.0f, 30.0f}) {
                const Canvas::Scope scope(canvas);
                canvas.Transform(Affine::Turn(degrees).Around({700, 450}));
                canvas.Draw(*thing, {300, 400, 801, 99}, {.flip = true});
                canvas.Draw(text, {650, 350}, Color::Hex(Red));
            }
            canvas.Draw(*thing, {float(500 + frame * 17), 380, 90, 150}, {.color = Palette::White.WithAlpha(0.5f)});
            if (frame % 4 == 0) canvas.Fill({900, 100, 40, 900}, Color::Hex(Green));
        };
        Window::ShowIfChanged(draw);
        const Bitmap repainted = Window::Screenshot();
        // Makes the next call paint the whole frame, as nothing is left to compare it with. Its
        // pixels are the standard for the partly repainted ones.
        Window::ForgetFrame();
        Window::ShowIfChanged(draw);
        ASSERT_TRUE(repainted.rgba == Window::Screenshot().rgba) << "frame " << frame;
    }
}

// The 40 by 20 picture goes into a box of 210. Contain makes it 105 high, centred from 152. Native
// puts it at 100 + (210 - 40) / 2 = 185 and 100 + (210 - 20) / 2 = 195. With Tile the last pixel
// lies 209 in, which is 9 into a tile both ways and thus red. The half-clear and adding cases mix
// with the ground, 0x120C0A: white at a half gives 0x888584, and 0x404040 added gives 0x524C4A.
TEST_P(CanvasTest, FitsPicturesIntoTheirBox) {
    const PicturePtr picture = Picture::FromBitmap(Quarters(40, 20));
    const struct {
        PictureStyle style;
        Rect covered;
        std::uint32_t upperLeft, lowerRight;
    } cases[] = {
        {{.fit = Fit::Stretch}, {100, 100, 210, 210}, Red, White},
        {{.fit = Fit::Stretch, .flip = true}, {100, 100, 210, 210}, Green, Blue},
        {{.fit = Fit::Cover}, {100, 100, 210, 210}, Red, White},
        {{.fit = Fit::Contain}, {100, 152, 210, 105}, Red, White},
        {{.fit = Fit::Native}, {185, 195, 40, 20}, Red, White},
        {{.fit = Fit::Tile}, {100, 100, 210, 210}, Red, Red},
        {{.color = Color::Hex(0x804020)}, {100, 100, 210, 210}, 0x800000, 0x804020},
        {{.color = Palette::White.WithAlpha(0.5f)}, {100, 100, 210, 210}, 0x880605, 0x888584},
        {{.color = Color::Hex(0x404040), .add = true}, {100, 100, 210, 210}, 0x520C0A, 0x524C4A},
        {{.grey = true}, {100, 100, 210, 210}, 0x2F2D2A, 0x93918E},
    };
    for (int number = 0; const auto& [style, covered, upperLeft, lowerRight] : cases) {
        SCOPED_TRACE(number++);
        const PictureStyle drawn = style;
        const Bitmap frame = DrawFrame([&](Canvas& canvas) { canvas.Draw(*picture, {100, 100, 210, 210}, drawn); });
        EXPECT_THAT(Inked(frame), IsBox(covered, 0));
        EXPECT_THAT(frame.At(covered.x, covered.y), IsColor(upperLeft));
        EXPECT_THAT(frame.At(covered.x + covered.width - 1, covered.y + covered.height - 1), IsColor(lowerRight));
    }
}

TEST_P(CanvasTest, SlicedPicturesKeepTheirMargins) {
    // In the second case the upper and lower margins need 32 in a box 16 high, so margins shrink
    // by half and the frame of 8 comes out 4 wide. In the third the picture has no such margins
    // and is stretched from 32 to 64, so its ends double too, from 8 to 16.
    const struct {
        Margins margins;
        Vec2 size;
        int left; // how wide the frame comes out
    } cases[] = {
        {{8, 8, 8, 8}, {400, 300}, 8},
        {{16, 8, 16, 8}, {400, 16}, 4}, // too low for them: all shrink alike
        {{0, 8, 0, 8}, {400, 64}, 16},  // the ends keep their shape
    };
    for (const auto& one : cases) {
        const Rect box{100, 100, one.size.x, one.size.y};
        const Bitmap frame = DrawFrame([&](Canvas& canvas) { canvas.Draw(*Framed(one.margins), box); });
        EXPECT_THAT(Inked(frame), IsBox(box, 0));
        const int middle = box.Middle().y;
        EXPECT_THAT(frame.At(100 + one.left - 2, middle), IsColor(Red));
        EXPECT_THAT(frame.At(100 + one.left, middle), IsColor(Green)) << "the frame is smeared";
        // The box ends with pixel 499, so this is the last one before the right frame.
        EXPECT_THAT(frame.At(499 - one.left, middle), IsColor(Green));
    }
}

// The picture is half clear, so an overlap of two slices would be brighter than 0x888584 and a gap
// darker. Uneven heights and fractional positions put the seams between pixels.
TEST_P(CanvasTest, SlicesMeetWithoutGapOrOverlapAtAnyScale) {
    const PicturePtr glass = Picture::FromEntry(
        {{32, 32}, {}, [] { return Bitmap(32, 32, Palette::White.WithAlpha(0.5f)).EncodePng(); }}, {8, 8, 8, 8});
    for (int height : {480, 720, 900, 1350}) {
        Window::Resize(height * 16 / 9, height);
        for (float at : {100.0f, 100.5f, 100.75f, 101.0f, 101.25f}) {
            const Bitmap frame = DrawFrame([&](Canvas& canvas) { canvas.Draw(*glass, {at, at, 101, 101}); });
            // The diagonal crosses the seams in both directions. From 103 to 198 it stays inside
            // the box wherever that starts, clear of its soft edges.
            for (int i = 103 * height / 1080; i < 198 * height / 1080; ++i)
                ASSERT_THAT(frame.At(i, i), IsColor(0x888584)) << height << " high, from " << at << ", pixel " << i;
        }
    }
}

// Clips add up, so the visible part ends at 180 across and 190 down. The quarter turn brings blue,
// the lower left quarter, to the upper left. Leaving the scope must undo clip, turn and tint, or
// the green square would not show.
TEST_P(CanvasTest, ScopesTurnClipAndFade) {
    const PicturePtr picture = Picture::FromBitmap(Quarters(100, 100));
    const Bitmap frame = DrawFrame([&](Canvas& canvas) {
        {
            const Canvas::Scope scope(canvas);
            canvas.Clip({0, 0, 180, 1080});
            canvas.Clip({0, 0, 1920, 190});
            canvas.Transform(Affine::Turn(90).Around({150, 150}));
            canvas.Draw(*picture, {100, 100, 100, 100});
            EXPECT_FALSE(canvas.Shows({200, 100, 50, 50}));
            // Tints multiply with a colour's alpha, so the white fill after this leaves no trace.
            canvas.Tint(Palette::White.WithAlpha(0));
            canvas.Fill({0, 0, 300, 300}, Palette::White);
        }
        canvas.Transform(Affine::Turn(45).Around({550, 150}));
        canvas.Fill({500, 100, 100, 100}, Color::Hex(Green));
    });
    EXPECT_THAT(frame.At(110, 110), IsColor(Blue));
    EXPECT_THAT(frame.At(179, 110), IsColor(Red));
    EXPECT_THAT(frame.At(179, 189), IsColor(Green));
    EXPECT_THAT(frame.At(180, 110), IsColor(Blank));
    EXPECT_THAT(frame.At(110, 190), IsColor(Blank));
    // Turned by 45 degrees, the square reaches 70.7 from its centre along the axes. So 65 above
    // the centre is covered, while its former corner near (500, 100) is empty.
    EXPECT_THAT(frame.At(550, 85), IsColor(Green));
    EXPECT_THAT(frame.At(503, 103), IsColor(Blank));
}

// One column in four is white, so the average is 255 / 4, or 0x40. Each pixel of the result covers
// 12 columns; reading just one or two of them would give stripes.
TEST_P(CanvasTest, WhatIsShownSmallIsAveraged) {
    Bitmap stripes(600, 600, Palette::Black);
    for (int y = 0; y < 600; ++y)
        for (int x = 0; x < 600; x += 4) stripes.Set(x, y, Palette::White);
    const PicturePtr picture = Picture::FromBitmap(stripes);
    for (bool glides : {false, true}) {
        const Bitmap frame = DrawFrame([&](Canvas& canvas) {
            if (glides) canvas.Glide();
            canvas.Draw(*picture, {0, 0, 50, 50});
        });
        for (int x = 0; x < 50; ++x) ASSERT_THAT(frame.At(x, 25), IsColor(0x404040)) << x;
    }
}

// Sizes, places and scales that are zero, tiny, negative, huge or not numbers must neither crash
// nor spoil what is drawn later. The pictures include an empty one and one whose margins, 30 on
// each side, exceed its 32 pixels.
TEST_P(CanvasTest, AbsurdBoxesAndScalesDoNoHarm) {
    const PicturePtr pictures[] = {Picture::FromBitmap(Quarters(40, 20)), Picture::FromBitmap(Quarters(1, 1)),
                                   Picture::FromBitmap({}), Framed({8, 8, 8, 8}), Framed({30, 30, 30, 30})};
    const TextLayout text = LaidOut("秦A", {.outline = true});
    const float numbers[] = {0, 1e-7f, -3, 0.4f, 1e12f, INFINITY, NAN};
    // A small window keeps the many draws cheap. One pixel is 12 units here, so the red fill of
    // 120 covers 10 pixels and with them (5, 5).
    Window::Resize(160, 90);
    const Bitmap frame = DrawFrame([&](Canvas& canvas) {
        for (float scale : numbers)
            for (float length : numbers)
                for (float turn : {0, 30})
                    for (const PicturePtr& picture : pictures) {
                        const Canvas::Scope scope(canvas);
                        canvas.Transform(Affine::Move({500, 500}) * Affine::Turn(turn) * Affine::Scale({scale, 1}));
                        for (Fit fit : {Fit::Stretch, Fit::Cover, Fit::Tile})
                            canvas.Draw(*picture, {-length / 2, 0, length, 100}, {fit});
                        canvas.Fill({0, length, 100, 100}, {length, scale, 0, 1});
                        canvas.Draw(text, {length, 0}, Palette::White);
                    }
        canvas.Fill({0, 0, 120, 120}, Color::Hex(Red));
    });
    EXPECT_THAT(frame.At(5, 5), IsColor(Red));
}

// The canvas is 1080 high, and its width follows the window between 1440 and 2400. A square window
// would need 1080, so 1440 is used and shown 750 high with bars of 125. At 2000 by 540 the 2400
// units take 1200 pixels, with 400 left over on each side.
TEST_P(CanvasTest, FollowsTheWindow) {
    const struct {
        int width, height;
        float canvasWidth;
        Rect pixels;
    } cases[] = {
        {1280, 720, 1920, {0, 0, 1280, 720}},
        {1000, 1000, 1440, {0, 125, 1000, 750}},
        {2000, 540, 2400, {400, 0, 1200, 540}},
    };
    for (const auto& [width, height, canvasWidth, pixels] : cases) {
        Window::Resize(width, height);
        EXPECT_EQ(Window::CanvasSize(), (Vec2{canvasWidth, 1080}));
        // The fill goes far beyond the canvas, yet the bars must stay empty.
        EXPECT_THAT(Inked(DrawFrame([](Canvas& canvas) {
                        canvas.Fill({-999, -999, 9999, 9999}, Palette::White);
                    })),
                    IsBox(pixels, 0));
        const Vec2 corner{pixels.x + pixels.width, pixels.y + pixels.height};
        EXPECT_LT((Window::ToCanvas(corner) - Window::CanvasSize()).Length(), 0.01f);
        EXPECT_LT((Window::ToWindow({}) - Vec2{pixels.x, pixels.y}).Length(), 0.01f);
    }
}

// The two pictures differ in colour to tell which was taken. At 1440 lines a unit is 1.33 pixels,
// more than the plain one holds, so "seal@2" is used.
TEST_P(CanvasTest, DenseScreensGetTheDensePicture) {
    const auto resources = std::make_shared<MemoryResources>();
    resources->AddPicture("seal", {10, 10}, Bitmap(10, 10, Color::Hex(Red)).EncodePng());
    resources->AddPicture("seal@2", {10, 10}, Bitmap(20, 20, Color::Hex(Blue)).EncodePng());
    Resources::SetBuiltIn(resources);
    const auto draw = [](Canvas& canvas) { canvas.Draw(*Picture::Get("seal"), {0, 0, 10, 10}); };
    EXPECT_THAT(DrawFrame(draw).At(5, 5), IsColor(Red));
    Window::Resize(2560, 1440);
    EXPECT_THAT(DrawFrame(draw).At(5, 5), IsColor(Blue));
}

// Tags take no room, so letter n starts at 200 + 100 n. The last argument of Draw limits how many
// letters appear: two of three make the ink 100 narrower, 186 instead of 286.
TEST_P(CanvasTest, DrawsTextInItsColoursAndPlace) {
    // At this size the middle of 十 is wholly covered.
    const TextLayout text = LaidOut("十<color=#00ff00>十</color>十", {.size = 100, .bold = true});
    const auto colorsOf = [](const Bitmap& frame, int letter) {
        std::vector<Color> colors;
        for (int x = 0; x < 100; ++x) colors.push_back(frame.At(200 + letter * 100 + x, 190));
        return colors;
    };
    const Bitmap frame = DrawFrame([&](Canvas& canvas) { canvas.Draw(text, {200, 100}, Palette::White); });
    EXPECT_THAT(Inked(frame), IsBox(Rect{207, 125, 286, 90}, 6));
    EXPECT_THAT(colorsOf(frame, 1), testing::Contains(IsColor(Green)));
    EXPECT_THAT(colorsOf(frame, 2), testing::Contains(IsColor(White)));

    const Bitmap typed = DrawFrame([&](Canvas& canvas) { canvas.Draw(text, {200, 100}, Palette::White, 2); });
    EXPECT_THAT(Inked(typed), IsBox(Rect{207, 125, 186, 90}, 6));

    const Bitmap outlined = DrawFrame([&](Canvas& canvas) {
        // The outline is almost as dark as the empty ground, so it is drawn over blue to be told
        // apart.
        canvas.Fill({0, 0, 1920, 1080}, Color::Hex(Blue));
        canvas.Draw(LaidOut("十", {.size = 100, .bold = true, .outline = true}), {200, 100}, Palette::White);
    });
    EXPECT_THAT(colorsOf(outlined, 0), testing::IsSupersetOf({IsColor(White), IsColor(0x1A100Cu)}));
}

// The large glyphs crowd the atlas in the same frame in which the text was drawn. That frame must
// still show the text, and so must the next one, which draws the layout made before.
TEST_P(CanvasTest, TextOutlivesAFullAtlas) {
    const TextLayout text = LaidOut("战国", {.size = 40});
    const auto draw = [&](Canvas& canvas) { canvas.Draw(text, {100, 100}, Palette::White); };
    const Bitmap before = DrawFrame(draw);
    const Bitmap during = DrawFrame([&](Canvas& canvas) {
        draw(canvas);
        for (char32_t code = U'龍'; code > U'龍' - 120; --code) Font::Glyph({code, 1200});
    });
    EXPECT_TRUE(during.rgba == before.rgba);
    EXPECT_TRUE(DrawFrame(draw).rgba == before.rgba);
}

// The texts are laid out while drawing, after the folder was changed, so they are measured without
// a font. Two weights of two letters must still lead to a single warning.
TEST_P(CanvasTest, WithoutAFontLettersAreBoxes) {
    int warnings = 0;
    const Log::Listener listener([&](Log::Level level, std::string_view) { warnings += level == Log::Level::Warning; });
    Font::UseFolder("/no/such/folder");
    const Bitmap frame = DrawFrame([](Canvas& canvas) {
        for (bool bold : {false, true}) canvas.Draw(LaidOut("战国", {.size = 100, .bold = bold}), {}, Palette::White);
    });
    Font::UseFolder("");
    EXPECT_NEAR(Inked(frame).width, 181, 2);
    EXPECT_EQ(warnings, 1);
}

// The first run may fill caches and buffers, and that it allocates at all shows that the counter
// works. The second must manage with what is there, although positions and text keep changing.
TEST(Canvas, ASteadyFrameAllocatesNothing) {
    // Not one of the CanvasTest cases, so it opens and closes the window itself.
    Window::Open({.width = 1280, .height = 720, .withoutDisplay = true});
    const PicturePtr picture = Picture::FromBitmap(Quarters(100, 100)), panel = Framed({8, 8, 8, 8});
    TextLayout text;
    const auto slide = [&] {
        for (float x = 0; x < 10; x += 0.3f) {
            Canvas& canvas = Window::Begin();
            canvas.Draw(*picture, {x, 0, 50, 50}, {.grey = true});
            canvas.Draw(*panel, {x, 100, 300, 200});
            text.Set(x < 5 ? "Year <color=red>前300年</color>" : "年 300", {.outline = true}, {300, 50});
            canvas.Draw(text, {x, 0}, Palette::White);
            Window::Present();
        }
    };
    EXPECT_GT(CountAllocations(slide), 0);
    EXPECT_EQ(CountAllocations(slide), 0);
    Window::Close();
}

} // namespace
