/*
 * Checks that pictures are decoded from PNG and JPG, changed as bitmaps and sheets, and looked up
 * by name among the built-in resources and those of a mod. The first helpers assemble PNG files
 * byte by byte, so a test can choose the filters, palettes and faults it needs. The lookup tests
 * set the built-in resources, some lay a mod's over them, and then tell by color, by identity or
 * by the logged errors where a picture came from.
 */
#include "engine/Clock.h"
#include "engine/Resources.h"
#include "engine/Workers.h"
#include "engine/draw/PictureSheets.h"
#include "tests/rules/engine/Frames.h"

#include <atomic>
#include <libdeflate.h>
#include <png.h>
#include <thread>
#include <turbojpeg.h>

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// A picture of one flat color, so that a single pixel tells whose it is.
std::shared_ptr<MemoryResources> WithPicture(std::string_view name, Vec2 size, Color color) {
    const auto resources = std::make_shared<MemoryResources>();
    resources->AddPicture(name, size, Bitmap(4, 4, color).EncodePng());
    return resources;
}

// PNG writes its numbers with the highest byte first: 2 becomes 0, 0, 0, 2.
std::string BigEndian(std::uint32_t number) {
    return {char(number >> 24), char(number >> 16), char(number >> 8), char(number)};
}

// The length counts the data without the four letters of the type, but the checksum covers both.
// "IEND" alone gives a length of 0, and the header's 17 bytes give 13.
Bytes Chunk(const std::string& typeAndData) {
    return BigEndian(typeAndData.size() - 4) + typeAndData +
           BigEndian(libdeflate_crc32(0, typeAndData.data(), typeAndData.size()));
}

// rows: each with the number of its filter before it.
Bytes PngOf(int width, int height, char colorType, const Bytes& palette, const std::string& rows) {
    // The 64 bytes beyond the rows leave room for zlib's frame, since short data can grow when
    // packed. The string is then cut to the size really used.
    std::string packed(rows.size() + 64, '\0');
    libdeflate_compressor* packer = libdeflate_alloc_compressor(6);
    packed.resize(libdeflate_zlib_compress(packer, rows.data(), rows.size(), packed.data(), packed.size()));
    libdeflate_free_compressor(packer);
    // The header's last five bytes are the bits for each part, the color type (2 for RGB, 3 for a
    // palette), and zeros for the compression, the filter method and no interlacing.
    return "\x89PNG\r\n\x1A\n" +
           Chunk("IHDR" + BigEndian(width) + BigEndian(height) + std::string{8, colorType, 0, 0, 0}) + palette +
           Chunk("IDAT" + packed) + Chunk("IEND");
}

Bytes RgbPng(int width, int height, const std::string& rows) {
    return PngOf(width, height, 2, "", rows);
}

TEST(Color, IsReadFromNamesAndDigits) {
    EXPECT_EQ(Color::Parse("cinnabar"), Color::Hex(0xAD3628));
    EXPECT_EQ(Color::Parse("#00cD00"), Color::Hex(0x00CD00));
    // The last two digits are the opacity: 0x33 is 51, and 51 / 255 = 0.2.
    EXPECT_EQ(Color::Parse("#FF000033"), Color::Hex(0xFF0000, 0.2f));
    // "#-12345" has the right length, but a plain number parser would take its minus sign.
    for (const char* bad : {"", "#", "#12345", "#12345G", "#-12345", "zinnober"})
        EXPECT_FALSE(Color::Parse(bad)) << bad;
}

TEST(Bitmap, DecodesPngWithAnyFilter) {
    const std::string plain{0, 10, 20, 30, 40, 50, 60};
    // Filter 2 adds the byte above: 10 + 1 = 11 and 40 - 1 = 39. Filter 1, further down, adds the
    // pixel to the left, which counts as 0 at the start of a row, so 5 stays 5 and the next is 5 +
    // 1 = 6.
    const Bitmap up = Bitmap::Decode(RgbPng(2, 2, plain + std::string{2, 1, 1, 1, -1, -1, -1}));
    EXPECT_THAT(up.rgba, ElementsAre(10, 20, 30, 255, 40, 50, 60, 255, 11, 21, 31, 255, 39, 49, 59, 255));
    const Bitmap left = Bitmap::Decode(RgbPng(2, 2, plain + std::string{1, 5, 6, 7, 1, 1, 1}));
    EXPECT_THAT(left.rgba, ElementsAre(10, 20, 30, 255, 40, 50, 60, 255, 5, 6, 7, 255, 6, 7, 8, 255));

    // The odd size and one half-clear pixel must come back from our own encoder byte for byte.
    Bitmap own = Quarters(7, 5);
    own.Set(3, 3, Color::Hex(0x123456, 0.3f));
    EXPECT_EQ(Bitmap::Decode(own.EncodePng()).rgba, own.rgba);
}

TEST(Bitmap, DecodesAPaletteWhoseFirstColorsMayBeSeenThrough) {
    const std::string rows{0, 0, 1, 2, 1, -1}; // the second row is filtered by the first
    // The palette has two colors but only one opacity. The colors after the last opacity are
    // opaque, so the second gets 255. The second row adds 1 and -1 to the indices 0 and 1 and
    // becomes 1 and 0.
    const Bytes colors = Chunk("PLTE" + std::string{1, 2, 3, 4, 5, 6}), alphas = Chunk("tRNS" + std::string{70});
    EXPECT_THAT(Bitmap::Decode(PngOf(2, 2, 3, colors + alphas, rows)).rgba,
                ElementsAre(1, 2, 3, 70, 4, 5, 6, 255, 4, 5, 6, 255, 1, 2, 3, 70));
    EXPECT_THAT(Bitmap::Decode(PngOf(2, 1, 3, colors, rows.substr(0, 3))).rgba,
                ElementsAre(1, 2, 3, 255, 4, 5, 6, 255));
}

TEST(Bitmap, DecodesAnInterlacedPngOfSixteenBits) {
    // Interlacing works in blocks of 8 by 8, so a side of 9 also covers blocks that are cut off.
    constexpr int Side = 9;
    std::vector<std::uint8_t> deep;
    decltype(Bitmap::rgba) expected;
    for (int pixel = 0; pixel < Side * Side; ++pixel) {
        for (int part : {pixel, 2 * pixel, 3 * pixel}) {
            // Both bytes of a 16-bit part get the same value, so it comes down to exactly that
            // value in eight bits. The largest is 3 * 80 = 240 and fits in a byte.
            deep.insert(deep.end(), 2, part);
            expected.push_back(part);
        }
        expected.push_back(255);
    }
    std::vector<png_bytep> rows;
    // A row takes 9 pixels of 3 parts of 2 bytes. The pointers lead into the vector, which must
    // not grow after this.
    for (int y = 0; y < Side; ++y) rows.push_back(&deep[y * Side * 6]);
    std::string file;
    png_structp writer = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(writer);
    const auto append = [](png_structp png, png_bytep bytes, size_t count) {
        static_cast<std::string*>(png_get_io_ptr(png))->append(bytes, bytes + count);
    };
    png_set_write_fn(writer, &file, append, [](png_structp) {});
    png_set_IHDR(writer, info, Side, Side, 16, PNG_COLOR_TYPE_RGB, PNG_INTERLACE_ADAM7, 0, 0);
    png_set_rows(writer, info, rows.data());
    png_write_png(writer, info, 0, nullptr);
    png_destroy_write_struct(&writer, &info);
    EXPECT_EQ(Bitmap::Decode(file).rgba, expected);
}

TEST(Bitmap, DecodesJpg) {
    const Bitmap source = Quarters(64, 32);
    unsigned char* jpg = nullptr;
    unsigned long size = 0;
    tjhandle encoder = tjInitCompress();
    // Given no buffer, the library allocates one, which tjFree has to release after decoding. Full
    // color resolution and high quality keep the flat quarters close to their colors.
    tjCompress2(encoder, source.rgba.data(), 64, 0, 32, TJPF_RGBA, &jpg, &size, TJSAMP_444, 95, 0);
    const Bitmap decoded = Bitmap::Decode({reinterpret_cast<char*>(jpg), size});
    tjFree(jpg);
    tjDestroy(encoder);
    EXPECT_THAT(decoded.At(60, 4), IsColor(0x00FF00));
    EXPECT_THAT(decoded.At(4, 28), IsColor(0x0000FF));
}

TEST(Bitmap, RefusesWhatIsDamagedOrTooLarge) {
    const Bytes whole = Quarters(40, 40).EncodePng();
    // The cases are an empty file, another format, a JPG that ends after its first bytes, half a
    // PNG, one with the first of its two rows, one too wide and one with too many pixels.
    for (const Bytes& file : {Bytes(), Bytes("GIF89a"), Bytes("\xFF\xD8\xFF"), whole.substr(0, whole.size() / 2),
                              RgbPng(2, 2, std::string(7, 0)), RgbPng(100'000, 1, ""), RgbPng(16'000, 16'000, "")})
        EXPECT_THROW(Bitmap::Decode(file), std::runtime_error);
}

TEST(Bitmap, ClearPixelsDoNotDarkenTheirNeighboursWhenResized) {
    Bitmap bitmap(2, 1);
    bitmap.Set(0, 0, Palette::White);
    // The clear pixel adds no color of its own, just its lack of opacity: the mean is white at one
    // half, not gray.
    EXPECT_LT(Distance(bitmap.Resized(1, 1).At(0, 0), Palette::White.WithAlpha(0.5f)), 2);
    EXPECT_THAT(Quarters(2, 2).Resized(9, 9).At(8, 0), IsColor(0x00FF00));
}

TEST(Sheet, DyesClothAndLeavesSteelAndSkin) {
    // The cloth's plain tone must turn into the dye itself, while its shaded and lit tones become
    // darker and lighter shades of it. The last three rows must stay as they are.
    const struct {
        unsigned before, after;
    } cases[] = {{0x1F6A70, 0xB72C1B}, {0x12424C, 0x741A16}, {0x4FA39A, 0xE76545}, // plain, in the shade, in the light
                 {0x9AA2A8, 0x9AA2A8}, {0xD9A27C, 0xD9A27C}, {0x000000, 0x000000}};
    for (const auto& [before, after] : cases) {
        const Sheet cloth(Bitmap(1, 1, Color::Hex(before)));
        EXPECT_THAT(cloth.Dyed(Color::Hex(0xB72C1B)).ToBitmap().At(0, 0), IsColor(after));
    }
}

TEST(Sheet, IsRimmedAroundWhatIsDrawnAndBelowItsSoftEdge) {
    Bitmap dot(9, 9);
    dot.Set(4, 4, Palette::White);
    dot.Set(5, 4, Palette::Black.WithAlpha(0.5f));
    const Bitmap rimmed = Sheet(dot).Rimmed(Color::Hex(0xFF0000), 2).ToBitmap();
    EXPECT_THAT(rimmed.At(4, 4), IsColor(0xFFFFFF));
    // The rim lies under the drawing: half black over full red gives half red, 0x80. It reaches
    // two pixels out from the dot, to x = 2, and leaves x = 1 clear.
    EXPECT_LT(Distance(rimmed.At(5, 4), Color::Hex(0x800000)), 3);
    EXPECT_THAT(rimmed.At(2, 4), IsColor(0xFF0000));
    EXPECT_EQ(rimmed.At(1, 4).a, 0);
}

TEST(Picture, IsMeasuredWithoutDecodingAndDecodedOnceBesideTheMainThread) {
    std::atomic<int> reads = 0;
    std::thread::id reader;
    const PicturePtr picture = Picture::FromEntry({{10, 5}, {2, 1}, [&] {
                                                       ++reads;
                                                       reader = std::this_thread::get_id();
                                                       return Quarters(20, 10).EncodePng();
                                                   }});
    EXPECT_EQ(picture->Size(), (Vec2{10, 5}));
    EXPECT_EQ(reads, 0);
    // The size was known without reading the entry. The bytes are read and decoded by a worker,
    // and waiting for it makes the thread's id fit to be read here.
    picture->Prefetch();
    Workers::WaitForAll();
    // The bitmap has two pixels to each unit of the size, so (9, 1) lies at pixel (18, 2) in the
    // green quarter. At x = 10 the picture has already ended.
    EXPECT_THAT(picture->ColorAt({9, 1}), IsColor(0x00FF00));
    EXPECT_EQ(picture->ColorAt({10, 1}), Palette::Clear);
    EXPECT_EQ(reads, 1);
    EXPECT_NE(reader, std::this_thread::get_id());
}

TEST(Picture, FollowsTheOpenModWhileHeldOnesLiveOn) {
    const auto builtIn = WithPicture("ui/panel", {64, 64}, Color::Hex(0xFF0000));
    // The list gives the margins by name. The line that does not fit the form is passed over, and
    // the lines after it still count.
    builtIn->Add("pictures", "ui/other\t1 1 1 1\nnonsense\nui/panel\t1 2 3 4\n");
    Resources::SetBuiltIn(builtIn);
    const PicturePtr held = Picture::Find("UI/Panel");
    EXPECT_EQ(held->Slices(), (Margins{1, 2, 3, 4}));
    // A picture that someone holds is kept, so looking it up again gives the same object.
    Picture::DropUnused();
    EXPECT_EQ(Picture::Find("ui/panel"), held);

    Resources::SetOverlay(WithPicture("ui/panel", {64, 64}, Color::Hex(0x0000FF)));
    // The mod's picture is held by nobody here, so from now on only the store keeps it alive. It
    // has no margins of its own and takes the built-in ones.
    const std::weak_ptr modded = Picture::Find("ui/panel");
    EXPECT_THAT(modded.lock()->ColorAt({}), IsColor(0x0000FF));
    EXPECT_EQ(modded.lock()->Slices(), held->Slices());
    EXPECT_THAT(held->ColorAt({}), IsColor(0xFF0000));
    Picture::DropUnused(Time::StepCount());
    EXPECT_FALSE(modded.expired()) << "it has just been looked for";
    // Pictures that were last looked for before the given step are dropped. The step itself still
    // spares them, the one after does not.
    Picture::DropUnused(Time::StepCount() + 1);
    EXPECT_TRUE(modded.expired());
}

TEST(Picture, TheBuiltInOneServesForAModsDamagedOne) {
    const Bitmap own(4, 4, Palette::White);
    const auto builtIn = std::make_shared<MemoryResources>(), mod = std::make_shared<MemoryResources>();
    builtIn->AddPicture("ui/panel", {4, 4}, own.EncodePng());
    mod->AddPicture("ui/panel", {4, 4}, "\x89PNG and no more");
    Resources::SetBuiltIn(builtIn);
    Resources::SetOverlay(mod);
    EXPECT_EQ(Picture::Get("ui/panel")->ToBitmap().rgba, own.rgba);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("ui/panel")));
}

TEST(Picture, AModsPicturesAreBoundedTogether) {
    // The number of decoded pictures of this side that fit into a mod's share.
    constexpr int Side = 4096, Fitting = PictureSheets::MostForeignBytes / (Side * Side * sizeof(Pixel));
    const Bytes png = Bitmap(Side, Side).EncodePng();
    const auto mod = std::make_shared<MemoryResources>(), builtIn = std::make_shared<MemoryResources>();
    // Two more than fit: one to be refused now, and one that is first asked for after room has
    // been made.
    for (int i = 0; i <= Fitting + 1; ++i) mod->AddPicture(std::to_string(i), {1, 1}, png);
    builtIn->AddPicture("own", {1, 1}, png);
    Resources::SetBuiltIn(builtIn);
    Resources::SetOverlay(mod);
    const auto isDecoded = [](std::string name) { return Picture::Find(name)->Sheets().Original(0).Width() == Side; };
    for (int i = 0; i <= Fitting; ++i) EXPECT_EQ(isDecoded(std::to_string(i)), i < Fitting);
    EXPECT_EQ(TakeErrors().size(), 1u);
    // A built-in picture does not count toward the mod's share and is decoded even when that is
    // full.
    EXPECT_TRUE(isDecoded("own"));
    Picture::DropUnused();
    EXPECT_TRUE(isDecoded(std::to_string(Fitting + 1))) << "what is freed makes room";
}

TEST(Picture, WhatIsMissingOrDamagedShowsAStandInAndIsReportedOnce) {
    const auto resources = std::make_shared<MemoryResources>();
    resources->AddPicture("torn", {48, 48}, "\x89PNG and no more");
    Resources::SetBuiltIn(resources);
    std::vector<std::string> lines;
    const Log::Listener listener([&](Log::Level, std::string_view text) { lines.emplace_back(text); });

    EXPECT_FALSE(Picture::Find("quiet"));
    for (int i = 0; i < 2; ++i) {
        EXPECT_TRUE(Picture::Get("lost")->IsStandIn());
        EXPECT_EQ(Picture::Get("torn")->ToBitmap().rgba, Picture::StandIn()->ToBitmap().rgba);
    }
    EXPECT_THAT(lines, ElementsAre(HasSubstr("lost"), HasSubstr("torn")));
    TakeErrors();
}

} // namespace
