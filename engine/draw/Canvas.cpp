/*
 * Turns fills, pictures, sheets and text, given in canvas units, into pixel work for a Painter. A
 * state of transform, clip, tint and two flags is carried along: Transform, Clip and Tint combine
 * with what is there, and a Scope puts the old state back when it ends. A picture goes from Draw,
 * by way of its fit, to DrawWhole or DrawSlice, which decide about rounding to whole pixels.
 * Sheets and glyphs end in Paint, where clip and tint are applied, while upright fills go to the
 * painter directly.
 */
#include "engine/draw/Canvas.h"

#include "engine/draw/Font.h"
#include "engine/draw/Painter.h"
#include "engine/draw/PictureSheets.h"
#include "engine/draw/TextLayout.h"

#include <algorithm>
#include <array>

namespace {

// Its Extent is the number of pixels in a unit along each axis.
constexpr Rect UnitSquare{0, 0, 1, 1};

Rect Centred(Vec2 size, Rect box) {
    return {box.x + (box.width - size.x) / 2, box.y + (box.height - size.y) / 2, size.x, size.y};
}

// How many pixels long the sides of the box are.
Vec2 Extent(const Affine& toPixels, Rect box) {
    return {toPixels.across.Length() * box.width, toPixels.down.Length() * box.height};
}

// Place and size are rounded each by itself, so that what slides keeps its size.
Rect OnWholePixels(Rect pixels) {
    const PixelBox inside = PixelBox::Inside(pixels);
    // Something 0.3 pixels wide would round to 0 and vanish, so each side keeps at least one
    // pixel.
    return {float(inside.left), float(inside.top), std::max(std::round(pixels.width), 1.0f),
            std::max(std::round(pixels.height), 1.0f)};
}

// From a part of a sheet to pixels, mirrored as the canvas is.
Affine Onto(Rect source, Rect pixels, const Affine& toPixels) {
    // Bounds do not tell of mirroring, so it is put back as a negative side: a box from 100 to 150
    // becomes x 150, width -50, and the left edge of the source lands on 150.
    if (toPixels.across.x < 0) pixels = {pixels.x + pixels.width, pixels.y, -pixels.width, pixels.height};
    if (toPixels.down.y < 0) pixels = {pixels.x, pixels.y + pixels.height, pixels.width, -pixels.height};
    return Affine::Between(source, pixels);
}

// How much of their own size the margins have in this box. Sliced one way only, the ends keep their shape.
float MarginScale(const Picture& picture, Rect box) {
    const Margins margins = picture.Slices();
    const float across = margins.left + margins.right, down = margins.top + margins.bottom;
    // With margins left and right only, the height sets the scale: a 100 x 40 picture with margins
    // of 20 in a 300 x 20 box gets min(20 / 40, 300 / 40) = 0.5, so its ends are 10 wide.
    if (down == 0) return std::min(box.height / picture.Size().y, box.width / across);
    if (across == 0) return std::min(box.width / picture.Size().x, box.height / down);
    // Margins never grow here, but shrink together when they do not fit: 20 + 20 in a box 30 wide
    // gives 0.75.
    return std::min({1.0f, box.width / across, box.height / down});
}

// One of the three slices along an axis.
struct Slice {
    float source, sourceLength; // in the sheet's pixels
    float at, length;           // in units
};

// first, last: the margins, as shares of the picture. shown: the picture's length at the margins' scale.
std::array<Slice, 3> SliceAxis(float first, float last, int sheetPixels, float shown, float at, float length,
                               float pixelsPerUnit) {
    // With shares of 0.25, a sheet of 40 pixels and 40 units shown over a length of 100 at one
    // pixel per unit, the ends are 10 pixels on 10 units each, and the middle takes 80 units.
    const float head = std::round(first * sheetPixels), tail = std::round(last * sheetPixels);
    // A margin's length in units that makes whole pixels: a quarter of 30 units at 1.5 pixels per
    // unit is 11.25 pixels, so 11, which is 7.33 units.
    const auto whole = [&](float share) {
        return std::round(share * std::round(shown * pixelsPerUnit)) / pixelsPerUnit;
    };
    // The head is served first and the tail gets what is left, so the middle's length cannot
    // become negative.
    const float headUnits = std::min(whole(first), length), tailUnits = std::min(whole(last), length - headUnits);
    // Half a pixel in, or stretching would smear the margins' last pixels over the middle.
    const float middle = sheetPixels - head - tail, inset = head + tail > 0 ? std::min(0.5f, middle / 4) : 0;
    // The insets take at most half of the middle: if that is 1 pixel long, 0.5 is read from 0.25
    // on.
    return {{{0, head, at, headUnits},
             {head + inset, middle - 2 * inset, at + headUnits, length - headUnits - tailUnits},
             {sheetPixels - tail, tail, at + length - tailUnits, tailUnits}}};
}

float Lightness(Color color) {
    return 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
}

// Dark text stands on a light ground, where a yellow part could not be read.
Color Legible(Color tag, Color text, bool isOutlined) {
    constexpr float Lightest = 0.42f;
    // The tag is darkened in proportion and so keeps its hue: at lightness 0.78 its parts are
    // multiplied by about 0.54. The factor hits alpha too, hence WithAlpha. The 0.03 leaves tags
    // alone that are barely too light.
    if (!isOutlined && Lightness(text) < Lightest && Lightness(tag) > Lightest + 0.03f)
        tag = (tag * (Lightest / Lightness(tag))).WithAlpha(tag.a);
    return tag.WithAlpha(tag.a * text.a);
}

} // namespace

// The scale comes from the width and serves both axes, so shapes stay true. The height fills the
// area exactly as long as SizeFor did not have to clamp.
Canvas::Canvas(Painter& painter, Rect area) : m_painter(painter), m_size(SizeFor(area)) {
    const float scale = area.width / m_size.x;
    m_state = {Affine::Move({area.x, area.y}) * Affine::Scale({scale, scale}), area};
}

// An area of 1600 x 900 gives 1920 x 1080 units; one of 3000 x 1000 would give 3240 and is held at
// 2400. The area's height must not be 0.
Vec2 Canvas::SizeFor(Rect area) {
    return {std::clamp(area.width * Height / area.height, LeastWidth, MostWidth), Height};
}

// The change works in the units of the moment, before the transforms that were already there.
void Canvas::Transform(const Affine& change) {
    m_state.toPixels = m_state.toPixels * change;
}

void Canvas::Clip(Rect box) {
    // Cut with the clip before it, so a clip inside another can only narrow it.
    m_state.clip = PixelBox::Inside(m_state.toPixels.Bounds(box)).Within(ClipBox()).ToRect();
    if (box.width < 0 || box.height < 0) m_state.clip = {};
}

void Canvas::Tint(Color color) {
    m_state.tint = m_state.tint * color;
}

// A turned box is judged by its upright bounds, so the answer may be yes although only an empty
// corner of them is in the clip.
bool Canvas::Shows(Rect box) const {
    return !PixelBox::Inside(m_state.toPixels.Bounds(box)).Within(ClipBox()).IsEmpty();
}

// The header merely declares PixelBox, so the state has to keep the clip as a Rect, and it is
// converted back here.
PixelBox Canvas::ClipBox() const {
    return PixelBox::Inside(m_state.clip);
}

// Callers pass their own colour without the canvas's tint; multiplying it in before would apply it
// twice.
void Canvas::Paint(const Sheet& sheet, Rect source, const Affine& place, Color color, bool addsLight) {
    m_painter.Draw(sheet, source, place, ClipBox(),
                   Painter::ToTint(color * m_state.tint, addsLight || m_state.addsLight));
}

void Canvas::Draw(const Sheet& sheet, Rect source, Rect box, Color color, bool addsLight) {
    Paint(sheet, source, m_state.toPixels * Affine::Between(source, box), color, addsLight);
}

void Canvas::Fill(Rect box, Color color) {
    // Written as a negation so that NaN is turned away as well.
    if (!(box.width > 0 && box.height > 0)) return;
    if (!m_state.toPixels.IsUpright()) {
        // The painter's Fill takes an upright pixel box, so a turned fill is drawn as a white
        // sheet in the wanted colour.
        static const Sheet white(Bitmap(2, 2, Palette::White));
        return Draw(white, white.Box().ToRect(), box, color);
    }
    const Rect pixels = m_state.toPixels.Bounds(box);
    PixelBox target = PixelBox::Inside(pixels);
    // Lines are equally thick wherever they lie, and none falls between two pixels of a small window.
    const auto isLine = [](float thickness) { return thickness >= 0.4f && thickness < 4; };
    if (isLine(pixels.width)) target.right = target.left + int(OnWholePixels(pixels).width);
    if (isLine(pixels.height)) target.bottom = target.top + int(OnWholePixels(pixels).height);
    target = target.Within(ClipBox());
    const Pixel tint = Painter::ToTint(color * m_state.tint);
    if (!target.IsEmpty() && tint) m_painter.Fill(target, tint);
}

void Canvas::Draw(const Picture& picture, Rect box, const PictureStyle& style) {
    const Vec2 size = picture.Size();
    // Sizes must be above 0 for the divisions below.
    if (!(box.width > 0 && box.height > 0 && size.x > 0 && size.y > 0) || !Shows(box)) return;
    if (style.color.a * m_state.tint.a <= 0) return;
    // Undoes the flip, and the clip of Cover and Tile, on each return.
    const Scope scope(*this);
    if (style.flip) Transform(Affine::Scale({-1, 1}).Around(box.Middle()));
    // The braces matter: given a list, minmax returns values, but given two arguments it would
    // return references to temporaries that are gone by the next line. A 100 x 50 picture in a 300
    // x 100 box has the scales 2 and 3: Cover makes it 300 x 150 and cuts, Contain 200 x 100,
    // Native 100 x 50.
    const auto [least, most] = std::minmax({box.width / size.x, box.height / size.y});
    switch (style.fit) {
    case Fit::Stretch:
        return picture.Slices() == Margins{} ? DrawWhole(picture, box, style) : DrawSliced(picture, box, style);
    case Fit::Cover: Clip(box); return DrawWhole(picture, Centred(size * most, box), style);
    case Fit::Contain: return DrawWhole(picture, Centred(size * least, box), style);
    case Fit::Native: return DrawWhole(picture, Centred(size * std::min(least, 1.0f), box), style);
    case Fit::Tile: return DrawTiled(picture, box, style);
    }
}

void Canvas::DrawWhole(const Picture& picture, Rect box, const PictureStyle& style) {
    // Turned or gliding, the sheet is fitted to the box by the transform, so Near may hand out
    // another size. At rest, the box is rounded first and a sheet asked for in just that size.
    if (m_state.glides || !m_state.toPixels.IsUpright()) {
        const Vec2 extent = Extent(m_state.toPixels, box);
        const Sheet& sheet = picture.Sheets().Near(extent, style.grey);
        const Rect source = sheet.Box().ToRect();
        // At its own size it is sharper, and much cheaper, on whole pixels.
        if (m_state.toPixels.IsUpright() && (extent - Vec2{source.width, source.height}).Length() < 0.1f)
            return Paint(sheet, source, Onto(source, OnWholePixels(m_state.toPixels.Bounds(box)), m_state.toPixels),
                         style.color, style.add);
        // Nothing is rounded on this path, so the picture can lie between pixels.
        return Draw(sheet, source, box, style.color, style.add);
    }
    const Rect pixels = OnWholePixels(m_state.toPixels.Bounds(box));
    const PixelBox whole = PixelBox::Inside(pixels);
    const Sheet& sheet = picture.Sheets().Fitted(whole.Width(), whole.Height(), style.grey);
    const Rect source = sheet.Box().ToRect();
    Paint(sheet, source, Onto(source, pixels, m_state.toPixels), style.color, style.add);
}

// The sheet is chosen for the whole picture at its margins' scale, not for the box, so that the
// corners need no stretching and the middles take up the difference.
void Canvas::DrawSliced(const Picture& picture, Rect box, const PictureStyle& style) {
    const Margins margins = picture.Slices();
    const Vec2 size = picture.Size(), shown = size * MarginScale(picture, box);
    const Vec2 perUnit = Extent(m_state.toPixels, UnitSquare);
    // The box starts at 0, so right and bottom are its width and height.
    const PixelBox whole = PixelBox::Inside(OnWholePixels({0, 0, shown.x * perUnit.x, shown.y * perUnit.y}));
    const Sheet& sheet = m_state.glides ? picture.Sheets().Near({float(whole.right), float(whole.bottom)}, style.grey)
                                        : picture.Sheets().Fitted(whole.right, whole.bottom, style.grey);
    // Margins are handed over as shares because the sheet may have another size than the picture.
    const auto columns =
        SliceAxis(margins.left / size.x, margins.right / size.x, sheet.Width(), shown.x, box.x, box.width, perUnit.x);
    const auto rows =
        SliceAxis(margins.top / size.y, margins.bottom / size.y, sheet.Height(), shown.y, box.y, box.height, perUnit.y);
    for (const Slice& row : rows)
        for (const Slice& column : columns)
            DrawSlice(sheet, {column.source, row.source, column.sourceLength, row.sourceLength},
                      {column.at, row.at, column.length, row.length}, style);
}

void Canvas::DrawSlice(const Sheet& sheet, Rect source, Rect box, const PictureStyle& style) {
    // Slices without a margin, or squeezed out by the others, are empty.
    if (!(source.width > 0 && source.height > 0 && box.width > 0 && box.height > 0)) return;
    if (!m_state.toPixels.IsUpright()) return Draw(sheet, source, box, style.color, style.add);
    // Nudged off the halves on which edges like to fall: there, two neighbours might round their common edge apart.
    const Affine nudged = Affine::Move({-0.013f, -0.013f}) * m_state.toPixels;
    // Edges are rounded here, not sizes as in OnWholePixels: neighbours have to agree on their
    // common edge, or gaps would show.
    const Rect pixels = PixelBox::Inside(nudged.Bounds(box)).ToRect();
    Paint(sheet, source, Onto(source, pixels, m_state.toPixels), style.color, style.add);
}

void Canvas::DrawTiled(const Picture& picture, Rect box, const PictureStyle& style) {
    Clip(box);
    const Vec2 perUnit = Extent(m_state.toPixels, UnitSquare);
    const Rect pixels = OnWholePixels({0, 0, picture.Size().x * perUnit.x, picture.Size().y * perUnit.y});
    // A tile is a whole number of pixels, so that the tiles meet without seams: 33 units at 1.5
    // pixels per unit are 49.5 pixels, rounded to 50, so a tile takes 33.33 units.
    const Vec2 tile{pixels.width / perUnit.x, pixels.height / perUnit.y};
    const Affine fromTiles = Affine::Move({box.x, box.y}) * Affine::Scale(tile);
    // The clip, counted in tiles from the box's corner. Only what it touches is drawn, however
    // large the box is.
    const Rect seen = (m_state.toPixels * fromTiles).Inverse().Bounds(m_state.clip);
    // Half a tile is added on every side for the tiles that the edge cuts. Within keeps out tiles
    // before the box's corner and bounds their number.
    const PixelBox tiles = PixelBox::Inside({seen.x - 0.5f, seen.y - 0.5f, seen.width + 1, seen.height + 1})
                               .Within({0, 0, Bitmap::LongestSide, Bitmap::LongestSide});
    for (int row = tiles.top; row < tiles.bottom; ++row)
        for (int column = tiles.left; column < tiles.right; ++column)
            DrawWhole(picture, fromTiles.Bounds({float(column), float(row), 1, 1}), style);
}

void Canvas::Draw(const TextLayout& text, Vec2 corner, Color color, int characters) {
    const TextStyle& style = text.Style();
    const Scope scope(*this);
    Transform(Affine::Move(corner));
    const Rect bounds = text.Bounds();
    // Letters may reach beyond the layout's box, so it is widened by the text size before it is
    // given up as unseen.
    if (color.a * m_state.tint.a <= 0 || !Shows({bounds.x - style.size, bounds.y - style.size,
                                                 bounds.width + 2 * style.size, bounds.height + 2 * style.size}))
        return;
    // The icon does not count as a character and is there from the start of typing.
    if (style.icon) Draw(*style.icon, text.IconBox(), {.fit = Fit::Contain, .color = color});
    // All outlines come first, or a letter's outline would cover part of the letter before it.
    if (style.outline) DrawLetters(text, color, characters, true);
    DrawLetters(text, color, characters, false);
}

void Canvas::DrawLetters(const TextLayout& text, Color color, int characters, bool outline) {
    const TextStyle& style = text.Style();
    const Affine& toPixels = m_state.toPixels;
    const float pixels = style.size * toPixels.down.Length();
    if (!(pixels >= 1)) return;
    // Sharp: glyphs lie pixel on pixel. Under a camera they come in a few sizes only, or zooming would fill the atlas.
    const bool isSharp = toPixels.IsUpright() && toPixels.across.x > 0 &&
                         std::abs(toPixels.across.x - toPixels.down.y) < 1e-3f && pixels <= Font::LargestGlyphPixels;
    // Eight sizes for each doubling, about 9% apart: 21 pixels are drawn with glyphs of 2^(35/8),
    // about 20.75.
    const float drawnAt = isSharp && !m_state.glides ? pixels : std::exp2(std::round(std::log2(pixels) * 8) / 8);
    Font::GlyphKey key{0, int(std::min(drawnAt, Font::LargestGlyphPixels) * 4 + 0.5f), 0, style.bold, outline};
    // Taken from the rounded key, so that a glyph of another size still comes out as large as the
    // style asks.
    const float unitsPerPixel = style.size * 4 / key.quarterPixels;
    // The letters keep their distances from this pixel wherever the text slides.
    const Vec2 origin{std::round(toPixels.origin.x), std::round(toPixels.origin.y)};

    for (const TextLayout::Letter& letter : text.Letters()) {
        // Relies on the letters being in rising order of character, since the first one beyond the
        // limit ends the loop.
        if (letter.character >= characters) break;
        // A generous guess at the glyph's place, made before the glyph is fetched, so that unseen
        // letters do not enter the atlas.
        const Rect around{letter.pen.x - style.size, letter.pen.y - 2 * style.size, 3 * style.size, 3 * style.size};
        if (letter.code <= ' ' || !Shows(around)) continue;
        Affine place = toPixels * Affine::Move(letter.pen) * Affine::Scale({unitsPerPixel, unitsPerPixel});
        key.code = letter.code;
        if (isSharp) {
            // Narrow letters would look unevenly spaced on whole pixels.
            const float steps = letter.code < U'⺀' ? 4 : 1;
            // At one pixel per unit, a pen at 10.3 goes to 10.25: pixel 10 and a glyph drawn one
            // quarter further right. Wide characters always get shift 0, which saves three
            // variants of each.
            const float x = std::round(letter.pen.x * toPixels.across.x * steps) / steps;
            key.shiftQuarters = int((x - std::floor(x)) * 4);
            place = Affine::Move({origin.x + std::floor(x), std::round(place.origin.y)});
        }
        const Atlas::Entry& glyph = Font::Glyph(key);
        if (!glyph.sheet) continue;
        // The outline takes just the alpha from this, and so fades along with its letter.
        const Color own = letter.color ? Legible(*letter.color, color, style.outline) : color;
        Paint(*glyph.sheet, glyph.source, place * Affine::Between(glyph.source, glyph.box),
              outline ? Palette::TextOutline.WithAlpha(own.a) : own, false);
    }
}
