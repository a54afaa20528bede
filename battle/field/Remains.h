#pragma once
#include "battle/men/Looks.h"
#include "engine/draw/Picture.h"
#include "engine/draw/SceneDrawing.h"

#include <array>

// What the fallen and the fled leave on the ground until the battle's end: shields, spears, broken banners.
class Remains : public SceneDrawable {
public:
    explicit Remains(const PerSide<Livery>& liveries);

    // Some leave nothing.
    void Add(Vec3 place, Side side);
    void AddBanner(Vec3 place, Side side) { Leave(Banner, place, side); }
    void DrawThrough(const Projection& camera, const Placement& field, Canvas& canvas, float blend) override;

private:
    enum Kind { Shield, Spear, Banner, KindCount };
    void Leave(int kind, Vec3 place, Side side);

    struct Thing {
        PicturePtr picture; // none: no thing yet
        Vec3 place;
        bool isMirrored = false;
    };

    PerSide<std::array<PicturePtr, KindCount>> m_pictures;
    PerSide<int> m_fallen;
    std::array<Thing, 60> m_things; // then the oldest make room
    size_t m_added = 0;
};
