/*
 * Unpacks an SHP file into RGBA pixels when it is constructed. The header gives the size, the
 * anchor and a table of line offsets, and ReadLine then writes each line's runs into its row.
 */
#include "core/pack/ShpReader.h"

#include "core/pack/ByteReader.h"

#include <algorithm>

namespace {

constexpr int SizeOffset = 20, MostPixels = 8192 * 8192;

void PutPixel(std::uint8_t* rgba, std::uint16_t value) {
    // The bits 5, 6 and 5 go to the top of their bytes and the rest stay 0: FFFF becomes F8, FC,
    // F8.
    rgba[0] = value >> 8 & 0xF8;
    rgba[1] = value >> 3 & 0xFC;
    rgba[2] = value << 3 & 0xF8;
    rgba[3] = 0xFF;
}

void ReadLine(ByteReader line, std::uint8_t* row, int width) {
    // All lines may name the same bytes, so without a bound a small file could take hours.
    for (int workLeft = 4 * width + 64; workLeft > 0; --workLeft) {
        const int start = line.Read<std::int16_t>();
        if ((start & 0xFF) == 0xFF || (start & 0xFF00) == 0xFF00) return;
        const int count = std::max<int>(line.Read<std::int16_t>(), 0);
        ByteReader run(line.ReadBytes(count * 2));
        // Pixels beyond the edges are passed over, and the next run still begins in the right
        // place, as ReadBytes took this one whole.
        for (int x = start; x < std::min(start + count, width) && workLeft > 0; ++x, --workLeft) {
            const auto value = run.Read<std::uint16_t>();
            if (x >= 0) PutPixel(row + x * 4, value);
        }
    }
    throw DamagedData("SHP 图片已损坏：一行没有结尾");
}

} // namespace

ShpReader::ShpReader(std::string_view file) {
    ByteReader header(file);
    header.Seek(SizeOffset);
    const int width = header.ReadInt32(), height = header.ReadInt32();
    AnchorX = header.ReadInt32();
    AnchorY = header.ReadInt32();
    if (std::min(width, height) < 1 || std::max(width, height) > Bitmap::LongestSide || width * height > MostPixels)
        throw DamagedData("SHP 图片已损坏：宽高不可信");
    ByteReader offsets(header.ReadBytes(height * 4));

    Pixels = Bitmap(width, height);
    for (int y = 0; y < height; ++y) {
        ByteReader line(file);
        line.Seek(offsets.ReadInt32());
        ReadLine(line, Pixels.rgba.data() + y * width * 4, width);
    }
}

Vec2 ShpReader::GetPrivot() const {
    if (AnchorX == 0 && AnchorY == 0) return {0.5f, 0.5f};
    // Rows count downwards but the result upwards: in 100 by 80, (50, 60) gives (0.5, 0.25).
    return {static_cast<float>(AnchorX) / Pixels.width, 1 - static_cast<float>(AnchorY) / Pixels.height};
}
