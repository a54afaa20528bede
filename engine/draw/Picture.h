#pragma once
#include "engine/Geometry.h"
#include "engine/Shared.h"
#include "engine/draw/Bitmap.h"

#include <climits>
#include <memory>

class Picture;
class PictureSheets;
struct PictureEntry;
using PicturePtr = Shared<const Picture>; // a script may take one away, or never set it

// Of a nine-sliced picture, in units.
struct Margins {
    float top = 0, right = 0, bottom = 0, left = 0;
    bool operator==(const Margins&) const = default;
};

// Something to draw. Its measures are known at once; its pixels are decoded when they are first needed, and a file
// that then proves damaged is logged once and shows as the stand-in. Belongs to the main thread.
class Picture {
public:
    // By its name in the Resources; none if there is no such picture. `name@2` serves where the screen is dense, and
    // the text "pictures" gives the margins. Pictures are remembered until the Resources change.
    static PicturePtr Find(std::string_view name);
    // Like Find, but a missing picture gives a stand-in that catches the eye, and one warning in the log.
    static PicturePtr Get(std::string_view name);
    static PicturePtr StandIn();
    // Forgets the pictures that nobody holds, and the names that were missing. Cheap.
    // Those that were looked for in that step (Time::StepCount) or later stay.
    static void DropUnused(long sparedFromStep = LONG_MAX);
    // The same for one of them, even if it has just been looked for.
    static void Drop(std::string_view name);
    // Forgets all, as tests and benchmarks want it. Those that are held live on.
    static void DropAll();

    static PicturePtr FromEntry(PictureEntry entry, Margins margins = {});
    // One unit a pixel. anchor: a share of the size, from the lower left corner.
    static PicturePtr FromBitmap(const Bitmap& bitmap, Vec2 anchor = {0.5f, 0.5f});
    static PicturePtr FromFile(std::string_view pngOrJpg, Vec2 anchor = {0.5f, 0.5f}); // throws like Bitmap::Decode

    // As Sheet::Dyed.
    PicturePtr Dyed(Color cloth) const;
    // Larger by the rim, which is so many units wide.
    PicturePtr Rimmed(Color color, float width) const;
    // From then on it shows these pixels in its own size. Copies of it keep theirs.
    void Redraw(const Bitmap& bitmap);

    const std::string& Name() const { return m_name; } // empty unless it was found by name
    Vec2 Size() const { return m_size; }               // in units
    Vec2 Anchor() const { return m_anchor; }           // in units from the lower left corner
    Margins Slices() const { return m_margins; }
    bool IsStandIn() const { return m_isStandIn; }

    // Begins to decode it in a worker, so that drawing it later need not wait.
    // shares: of its width and height, at which it will also be read.
    void Prefetch(std::vector<Vec2> shares = {}) const;
    // At a point in units from the upper left corner; clear outside.
    Color ColorAt(Vec2 point) const;
    // All its pixels, which may be more than one a unit.
    Bitmap ToBitmap() const;

    PictureSheets& Sheets() const { return *m_sheets; } // for drawing

private:
    Picture(Vec2 size, Vec2 anchor, Margins margins) : m_size(size), m_anchor(anchor), m_margins(margins) {}
    static PicturePtr Load(std::string_view name);
    static bool IsUnused(const PicturePtr& picture);

    std::string m_name;
    Vec2 m_size, m_anchor;
    Margins m_margins;
    bool m_isStandIn = false;
    mutable bool m_isPrefetched = false;
    mutable long m_foundInStep = 0;
    std::shared_ptr<PictureSheets> m_sheets;
};
