#pragma once
#include "engine/draw/Atlas.h"
#include "engine/figure/Pose.h"

#include <optional>
#include <unordered_map>

class Canvas;
class Wardrobe;
struct FigurePart;

// A figure in one dress, with the parts looked up. Bodies that are dressed alike share it, and its baked poses.
class Outfit {
public:
    // As for Body. Throws for a missing or broken figure or atlas; a missing skin or part is logged and left out.
    static std::shared_ptr<Outfit> Get(std::string_view figure, std::string_view wear);

    // The form for a worn skin, "attack.spear", before the plain one; may be none.
    const Figure::Clip* FindClip(std::string_view name) const;

    // Part by part.
    void Draw(Canvas& canvas, Moment moment) const;
    // As one picture: the nearest among some poses of the clip, each baked when it is first needed and has its turn.
    void DrawBaked(Canvas& canvas, Moment moment);
    // All that its parts cover, in canvas units around the feet.
    PixelBox Bounds(Moment moment) const;

private:
    Outfit(std::shared_ptr<Wardrobe> wardrobe, const Figure& figure, std::string_view wear);
    template<class F> void ForEachPart(const Pose& pose, F draw) const;
    PixelBox BoundsAt(float scale, const Pose& pose) const;
    Atlas::Entry Bake(Moment moment) const;

    std::shared_ptr<Wardrobe> m_wardrobe; // owns the figure and the parts
    const Figure& m_figure;
    std::vector<std::string> m_skins;
    std::optional<Color> m_rim;                 // around baked poses
    std::vector<FigurePart*> m_worn, m_changes; // by slot, and as Figure::changes; none for an empty slot
    std::unordered_map<const Figure::Clip*, std::vector<std::optional<Atlas::Entry>>> m_baked;
    int m_bakedGeneration = 0;
};
