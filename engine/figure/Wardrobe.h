#pragma once
#include "engine/draw/Atlas.h"
#include "engine/draw/PictureSheets.h"
#include "engine/figure/Figure.h"
#include "engine/figure/FigureParts.h"

#include <tuple>

class Outfit;

// A part that is worn.
struct FigurePart {
    Rect box; // from its joint, with a clear rim that smooths its edge when it is turned
    PictureSheets sheets;
};

// What all bodies share, for as long as there is one: figures, parts, and the atlas of baked poses.
class Wardrobe {
public:
    // Throws when "figures/atlas" or its table is missing.
    static std::shared_ptr<Wardrobe> Current();
    // Reads the figure in a worker, so that the first one like it need not wait.
    static void Prefetch(const std::string& figure);

    const Figure& FigureNamed(std::string_view name); // throws like Figure::Read
    // part: with its dye, "h_body@black". None if the atlas lacks it.
    // cloth: "#rrggbb" in place of the side's blue, or nothing. isFine: with twice the pixels, if there is such a
    // picture.
    FigurePart* FindPart(const std::string& part, float size, const std::string& side, const std::string& cloth,
                         bool isFine);

    std::map<std::string, std::weak_ptr<Outfit>> Outfits; // by figure and dress

    // Before each use of the poses: they are forgotten when there are too many, or when the window has a new size.
    void TendPoses();
    // Only some poses are baked in each step, so that an army that begins to move does not cost a frame.
    bool TakeTurnToBake() { return m_turnsToBake-- > 0; }

    // Small sheets: beginning one must not cost a frame. Not a power of two: the rows of a pose would crowd into one
    // set of the cache.
    Atlas Poses{720, 0, 400};
    int PosesGeneration = 0; // counts how often that was cleared
    float PoseSize = 0;      // of the parts' own; the same for near and far men

private:
    using Figures = std::map<std::string, Figure, std::less<>>;

    Wardrobe();
    static std::shared_ptr<Figures> KnownFigures();

    int m_generation;
    long m_step;
    int m_turnsToBake = 0;
    std::shared_ptr<Figures> m_figures = KnownFigures();
    std::shared_ptr<FigureParts> m_parts = FigureParts::Current();
    // With its cloth, and whether it is fine.
    std::map<std::tuple<const FigureParts::Part*, std::string, bool>, std::unique_ptr<FigurePart>> m_worn;
};
