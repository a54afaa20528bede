#pragma once
#include "engine/Packed.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Sheet.h"

#include <map>

// The pictures in "figures/atlas", by the names in its table. Few are worn at a time, so they soon lie packed, and the
// atlas itself is let go.
class FigureParts {
public:
    struct Part {
        PixelBox source; // in the atlas
        Vec2 corner;     // from its joint
        Packed<Pixel> pixels;
        bool isSided = false; // dyed for a side
    };

    // The same until the Resources change. Throws when the atlas or its table is missing.
    static std::shared_ptr<FigureParts> Current();
    // Begins to decode them in a worker, so that the first figure need not wait.
    static void Prefetch();

    // A part that is dyed for a side is "name/side"; without a side, the first that there is. May be none.
    const Part* Find(const std::string& name, const std::string& side) const;
    Sheet PictureOf(const Part& part) const;

private:
    using Parts = std::map<std::string, Part>;

    FigureParts();
    static void Pack(std::shared_ptr<FigureParts> all);

    PicturePtr m_atlas; // none once they are packed
    Parts m_parts;
};
