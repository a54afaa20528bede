#pragma once
#include "engine/Job.h"
#include "engine/draw/Picture.h"
#include "ui/map/LandSurvey.h"

#include <memory>

// Paints a map's land in the colours of those who hold the places on it, strongest along their borders; water stays
// clear. It counts in the survey's pixels, and may be used in workers.
class LandPainter {
public:
    // Of one place.
    struct Holder {
        Pixel color = 0, former = 0; // not multiplied; the alpha is the colour's strength, 0 nobody's
        float spread = INFINITY;     // pixels from the place, beyond which the former one still shows
    };
    // Where a realm's name has room between its places, on the largest part of its land.
    struct Title {
        Pixel color;
        Vec2 middle; // in units
        float size = 0;
    };

    // By the colours on its two sides, the smaller one first.
    using Border = std::pair<Pixel, Pixel>;

    std::shared_ptr<const LandSurvey> Survey;
    std::vector<Holder> Holders; // by place
    float FillAlpha = 0.26f;     // of the land far from borders
    Pixel Chosen = 0;            // whose land is stronger than all others; 0 nobody's
    // Dark land would look like soot: it is paler, and a wide band along its border, of 50 pixels at most, carries the
    // colour.
    float DarkBandWidth = LandSurvey::BorderBand, DarkRimAlpha = 0.34f;
    std::vector<Border> BoldBorders;
    Pixel BoldColor = 0xFFC8281A;
    float BoldWidth = 1.8f; // in pixels, on either side

    // What a map shows there, of 255: land, not water; and bare ground, not ink, as that of the mountains.
    static std::uint8_t LandIn(Pixel ground);
    static int CoverOf(Pixel ground);
    // As yellow as a river full of earth, or its banks; a desert may be, too.
    static bool IsMuddy(Pixel ground);
    // The owner's alpha lets his land stand back.
    static Pixel ToInk(Color owner);
    static Border BorderOf(Pixel one, Pixel other) { return std::minmax({one, other}); }

    // By its colours. Without a map all is land.
    void FindWater(const Picture* map);
    PixelBox Whole() const;
    // All that may change with the place's owner.
    PixelBox Around(size_t place) const;
    // All that may change when it becomes bold.
    PixelBox Around(Border border) const;
    // About as far as its land reaches from it.
    float RadiusOf(size_t place) const;
    // The box must begin and end at even pixels.
    Sheet Paint(PixelBox box) const;
    // All land, whoever holds it, in white; smaller, and to be tinted. The map's ink stays in sight.
    Sheet Ground(const Picture* map) const;
    // None for a realm that is too narrow.
    std::vector<Title> Titles() const;

    // See PaintedLand.
    void Pack();
    void Unpack();

private:
    // What is seen of a spot.
    struct Mark {
        Pixel color = 0, beyond = 0; // on this side of the nearest border, and on the other
        int inside = 0;              // the distance from the border, in the survey's steps
        int strength = 0;            // of 255
    };
    // Land of one realm that hangs together.
    struct Part {
        Pixel color;
        std::vector<Vec2> points; // all over it, in pixels
    };

    static Mark Between(const Mark& a, const Mark& b);
    static float SlopeAt(const Mark& mark, const Mark& right, const Mark& below);
    bool IsNear(Pixel color, int x, int y) const;
    bool IsByBoldLine(const Mark& mark) const;
    Pixel WithBoldLine(Pixel usual, const Mark& mark, float slope, int land) const;
    Mark MarkAt(const LandSurvey::Spot& spot) const;
    std::vector<Mark> MarkRow(int y, int left, int right) const;
    float ShareOfLand(Vec2 middle, float reach) const;
    std::vector<Part> LargestParts() const;
    float RoomForTitle(Vec2 at) const;
    void ClearSpecks();
    void Soften();

    std::vector<std::uint8_t> m_land; // of 255, by pixel
    Packed<std::uint8_t> m_packedLand;
};

struct PaintedLand {
    LandPainter painter; // with its holders, one for each place
    Sheet sheet;

    // This part of the sheet, on several cores. It must begin and end at even pixels.
    void Paint(PixelBox box);

    // While nobody shows it, it may lie in a fourth of its room. Both take long, and belong in a worker.
    void Pack();
    void Unpack();
    bool IsPacked() const { return painter.Survey->IsPacked(); }

private:
    Packed<Pixel> m_packedSheet;
};

// Fills it in, beside the main thread. The latest survey serves again for the same places.
// map: see LandPainter::FindWater.
Job PaintLand(std::shared_ptr<PaintedLand> land, std::vector<Vec2> places, Vec2 mapSize, PicturePtr map);
// The same for packing one that nobody shows. It is not to be touched while others hold it.
void PackLand(std::shared_ptr<PaintedLand> land);
