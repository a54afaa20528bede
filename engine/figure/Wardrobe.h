#pragma once
#include "engine/draw/Atlas.h"
#include "engine/draw/Picture.h"
#include "engine/draw/PictureSheets.h"
#include "engine/figure/Figure.h"

class Outfit;

// One picture of "figures/atlas".
struct FigurePart {
    Rect box; // from its joint, with a clear rim that smooths its edge when it is turned
    PictureSheets sheets;
};

// What all bodies share, for as long as there is one: figures, parts, and the atlas of baked poses.
class Wardrobe {
public:
    // Throws when "figures/atlas" or its table is missing.
    static std::shared_ptr<Wardrobe> Current();

    const Figure& FigureNamed(std::string_view name); // throws like Figure::Read
    // part: with its dye, "h_body@black". None if the atlas lacks it.
    FigurePart* FindPart(const std::string& part, float size, const std::string& side);

    std::map<std::string, std::weak_ptr<Outfit>> Outfits; // by figure and dress
    // Small sheets: beginning one must not cost a frame. Not a power of two: the rows of a pose would crowd into one
    // set of the cache.
    Atlas Poses{720, 48};
    int PosesGeneration = 0; // counts how often that was cleared

private:
    struct Row {
        PixelBox source;
        Vec2 corner;
        std::unique_ptr<FigurePart> part; // cut out when it is first worn
    };

    using Figures = std::map<std::string, Figure, std::less<>>;

    Wardrobe();
    static std::shared_ptr<Figures> KnownFigures();
    FigurePart* PartOf(Row& row) const;

    int m_generation;
    PicturePtr m_atlas;
    std::map<std::string, Row> m_rows;
    std::shared_ptr<Figures> m_figures = KnownFigures();
};
