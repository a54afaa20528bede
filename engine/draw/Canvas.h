#pragma once
#include "engine/draw/Affine.h"
#include "engine/draw/Picture.h"

#include <climits>

class Painter;
class Sheet;
class TextLayout;
struct PixelBox;

enum class Fit {
    Stretch, // fills the box; a picture with margins is nine-sliced
    Cover,   // keeps its shape and fills the box; the rest is cut off
    Contain, // keeps its shape, in the middle of the box
    Native,  // like Contain, but never larger than its own size
    Tile,
};

struct PictureStyle {
    Fit fit = Fit::Stretch;
    Color color;       // multiplied, alpha too
    bool flip = false; // left and right change places
    bool grey = false; // dark and grey, for what is disabled
    bool add = false;  // its light is added to what lies beneath
};

// What a frame is drawn on, later things over earlier ones. It counts in units from the upper left corner, y downwards,
// and is 1080 high. What is not turned is put on whole pixels. What it is handed need not outlive the call.
class Canvas {
    struct State {
        Affine toPixels;
        Rect clip; // in pixels
        Color tint;
        bool glides = false, addsLight = false;
    };

public:
    static constexpr float Height = 1080, LeastWidth = 1440, MostWidth = 2400;

    // For the window: `area` is in the painter's pixels.
    Canvas(Painter& painter, Rect area);
    static Vec2 SizeFor(Rect area);

    Vec2 Size() const { return m_size; }

    void Fill(Rect box, Color color);
    void Draw(const Picture& picture, Rect box, const PictureStyle& style = {});
    // corner: where the upper left corner of the layout's box goes. Tags win over `color`, but take its alpha.
    // characters: only so many are shown, for typing.
    void Draw(const TextLayout& text, Vec2 corner, Color color, int characters = INT_MAX);
    // A part of a sheet as it is: for atlases, whose owners choose the size by ToPixels().
    void Draw(const Sheet& sheet, Rect source, Rect box, Color color, bool addsLight = false);

    // These five hold for what is drawn after them, on top of those before, until the Scope around them ends.
    void Transform(const Affine& change);         // to turn a picture: Affine::Turn(90).Around(box.Middle())
    void Clip(Rect box);                          // if it is turned, to its bounds
    void Tint(Color color);                       // multiplied; White.WithAlpha(a) fades
    void AddLight() { m_state.addsLight = true; } // like PictureStyle::add
    void Glide() { m_state.glides = true; }       // between the pixels too: softer, but smooth under a moving camera

    class [[nodiscard]] Scope {
    public:
        explicit Scope(Canvas& canvas) : m_canvas(canvas), m_before(canvas.m_state) {}
        Scope(const Scope&) = delete;
        ~Scope() { m_canvas.m_state = m_before; }

    private:
        Canvas& m_canvas;
        State m_before;
    };

    // Whether any of the box would be seen: to skip the rows of a long list.
    bool Shows(Rect box) const;
    const Affine& ToPixels() const { return m_state.toPixels; }

private:
    void DrawWhole(const Picture& picture, Rect box, const PictureStyle& style);
    void DrawSliced(const Picture& picture, Rect box, const PictureStyle& style);
    void DrawSlice(const Sheet& sheet, Rect source, Rect box, const PictureStyle& style);
    void DrawTiled(const Picture& picture, Rect box, const PictureStyle& style);
    void DrawLetters(const TextLayout& text, Color color, int characters, bool outline);
    void Paint(const Sheet& sheet, Rect source, const Affine& place, Color color, bool addsLight);
    PixelBox ClipBox() const;

    Painter& m_painter;
    Vec2 m_size;
    State m_state;
};
