/*
 * Turns letters into white pictures in an atlas and tells how far each one moves the pen. Glyph
 * looks in its table first; a new key goes through DrawGlyph, where FreeType renders the letter,
 * or DrawBox draws a substitute if that fails, and the result joins the atlas. All state sits in
 * one Fonts object made at first use. Nothing here locks it, so calls must not overlap between
 * threads.
 */
#include "engine/draw/Font.h"

#include "engine/Log.h"

#include <ft2build.h>
#include <unordered_map>
#include <utility>
#include FT_ADVANCES_H
#include FT_STROKER_H

namespace {

constexpr float OutlineRadius = 0.075f; // of the size
constexpr float FaintBelowPixels = 24;
constexpr const char* InstalledFonts = "/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-";

// Distinct keys get distinct hashes as long as quarterPixels stays below 2048 and shiftQuarters
// below 4; 320 pixels make 1280 quarters. Code 65 with 64 quarters, shift 1, bold and no outline
// gives ((65 * 2048 + 64) * 4 + 1) * 4 + 2 = 2130950.
struct HashGlyph {
    size_t operator()(Font::GlyphKey key) const {
        return ((size_t(key.code) * 2048 + key.quarterPixels) * 4 + key.shiftQuarters) * 4 + key.bold * 2 + key.outline;
    }
};

struct Fonts {
    std::string folder;
    FT_Library library = nullptr;
    // An optional that holds null records a failed search, so Face doesn't repeat it for each
    // letter.
    std::optional<FT_Face> faces[2]; // regular and bold, once they were looked for
    bool hasComplained = false;
    std::unordered_map<char32_t, float> advances[2];
    std::unordered_map<Font::GlyphKey, Atlas::Entry, HashGlyph> glyphs;
    Atlas atlas{512, 512, 24}; // small sheets: beginning one must not cost a frame

    explicit Fonts(std::string folder = {}) : folder(std::move(folder)) { FT_Init_FreeType(&library); }
    // Closes the faces opened from this library as well, so they need no release of their own.
    ~Fonts() { FT_Done_FreeType(library); }
};

std::optional<Fonts> g_fonts;

Fonts& TheFonts() {
    return g_fonts ? *g_fonts : g_fonts.emplace("");
}

FT_Face OpenFace(const std::string& path) {
    FT_Face face = nullptr;
    return FT_New_Face(TheFonts().library, path.c_str(), 0, &face) == 0 && FT_IS_SCALABLE(face) ? face : nullptr;
}

// The other weight stands in for a missing one; none if both are missing.
FT_Face FindFace(bool bold) {
    Fonts& fonts = TheFonts();
    const std::string folder = fonts.folder.empty() ? Files::Join(Files::ProgramFolder(), "fonts") : fonts.folder;
    for (bool weight : {bold, !bold}) {
        const std::string file = weight ? "Bold.ttf" : "Regular.ttf";
        // The wanted weight is tried in both places before the other weight gets its turn.
        if (FT_Face face = OpenFace(Files::Join(folder, file))) return face;
        if (FT_Face face = fonts.folder.empty() ? OpenFace(InstalledFonts + file) : nullptr) return face;
        if (!std::exchange(fonts.hasComplained, true))
            Log::Warning("缺少字体 " + Files::Join(folder, file) + "，请安装 fonts-lxgw-wenkai");
    }
    return nullptr;
}

FT_Face Face(bool bold) {
    auto& face = TheFonts().faces[bold];
    if (!face) face = FindFace(bold);
    return *face;
}

Atlas::Entry DrawBox(Font::GlyphKey key) {
    if (key.code == ' ' || key.outline) return {};
    const float size = key.quarterPixels / 4.0f;
    // At 16 pixels a letter with advance 1 gets 13 by 13 pixels; the + 1 keeps even the smallest
    // box from being empty.
    const int width = int(Font::Advance(key.code, key.bold) * size * 0.8f) + 1, height = int(size * 0.8f) + 1;
    Sheet box(Bitmap(width, height, Palette::White));
    if (width > 2 && height > 2) box.Paste(Sheet(width - 2, height - 2), 1, 1);
    return TheFonts().atlas.Add(box, {1, -float(height)});
}

void Stroke(FT_Glyph& glyph, float radiusPixels) {
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(TheFonts().library, &stroker) != 0) return;
    // FreeType counts in 64ths of a pixel: at size 20 the radius is 1.5 pixels, passed as 96.
    FT_Stroker_Set(stroker, FT_Fixed(radiusPixels * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph_Stroke(&glyph, stroker, true);
    FT_Stroker_Done(stroker);
}

Atlas::Entry AddToAtlas(const FT_BitmapGlyphRec& glyph, float sizePixels) {
    // The strokes of small letters are thinner than a pixel and would look faint, so half-covered pixels get more.
    const int boost = int(255 * std::clamp((FaintBelowPixels - sizePixels) / 16, 0.0f, 0.6f));
    Sheet white(glyph.bitmap.width, glyph.bitmap.rows);
    for (int y = 0; y < white.Height(); ++y)
        for (int x = 0; x < white.Width(); ++x) {
            // Adds most at half cover and nothing at 0 or 255, so the sum can't exceed 255. At 16
            // pixels boost is 127, and a cover of 128 becomes 159. The multiplication copies that
            // into all four bytes: white, already multiplied by its alpha.
            const int cover = glyph.bitmap.buffer[y * glyph.bitmap.pitch + x];
            white.Row(y)[x] = (cover + boost * cover * (255 - cover) / (255 * 255)) * 0x01010101u;
        }
    return TheFonts().atlas.Add(white, {float(glyph.left), -float(glyph.top)});
}

Atlas::Entry DrawGlyph(Font::GlyphKey key) {
    FT_Face face = Face(key.bold);
    if (!face) return DrawBox(key);
    FT_Glyph glyph = nullptr;
    // At 72 dpi a point is a pixel, and a quarter pixel is 16 of FreeType's 64ths: 64 quarters
    // make 1024, which is 16 pixels.
    if (FT_Set_Char_Size(face, 0, key.quarterPixels * 16, 72, 72) != 0 ||
        FT_Load_Char(face, key.code, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
        FT_Get_Glyph(face->glyph, &glyph) != 0)
        return DrawBox(key);
    const float size = key.quarterPixels / 4.0f;
    if (key.outline) Stroke(glyph, size * OutlineRadius);
    FT_Vector shift{key.shiftQuarters * 16, 0};
    const bool isDrawn = FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true) == 0;
    // Takes ownership only now, because the call above puts the bitmap glyph in place of the
    // outline when it succeeds; either way the pointer is the one to free.
    const std::unique_ptr<FT_GlyphRec, void (*)(FT_Glyph)> owner(glyph, FT_Done_Glyph);
    return isDrawn ? AddToAtlas(*reinterpret_cast<FT_BitmapGlyph>(glyph), size) : DrawBox(key);
}

float ReadAdvance(char32_t code, bool bold) {
    FT_Face face = Face(bold);
    FT_Fixed advance = 0;
    // Unscaled advances come in the font's own units, so one value serves all sizes: 500 of 1000
    // units to the em give 0.5.
    if (!face || FT_Get_Advance(face, FT_Get_Char_Index(face, code), FT_LOAD_NO_SCALE, &advance) != 0)
        return code < 256 ? 0.5f : 1;
    return float(advance) / face->units_per_EM;
}

} // namespace

void Font::UseFolder(std::string folder) {
    g_fonts.emplace(std::move(folder));
}

float Font::Advance(char32_t code, bool bold) {
    auto [known, isNew] = TheFonts().advances[bold].try_emplace(code);
    if (isNew) known->second = ReadAdvance(code, bold);
    return known->second;
}

const Atlas::Entry& Font::Glyph(GlyphKey key) {
    Fonts& fonts = TheFonts();
    if (auto found = fonts.glyphs.find(key); found != fonts.glyphs.end()) return found->second;
    // The table's entries refer to places in the atlas, so both are emptied together, and before
    // the new letter is drawn.
    if (fonts.atlas.IsFull()) {
        fonts.glyphs.clear();
        fonts.atlas.Clear();
    }
    return fonts.glyphs[key] = DrawGlyph(key);
}
