/*
 * Scatters dyed pictures over the field and draws them just below the shadows. The constructor
 * dyes each picture once for each side; Add decides whether a man leaves something, and Leave puts
 * it into a ring of 60 slots.
 */
#include "battle/field/Remains.h"

#include "battle/field/WarSceneView.h"
#include "core/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"

Remains::Remains(const PerSide<Livery>& liveries) {
    SortingOrder = WarSceneView::ShadowOrder - 1;
    for (Side side : BothSides) {
        const auto dyed = [&](const char* name) { return Picture::Get(name)->Dyed(liveries[side].cloth); };
        m_pictures[side] = {dyed("Army/Shield"), dyed("Army/Spear"), dyed("Army/BrokenBanner")};
    }
}

void Remains::Add(Vec3 place, Side side) {
    constexpr int FallenUntilBanner = 8, OneLeavesOf = 3;
    // Equality, not a remainder: the count runs on past 8, so a side gets one banner this way.
    // Those of AddBanner are not counted.
    const bool isBanner = ++m_fallen[side] == FallenUntilBanner;
    Random& looks = Random::Looks();
    if (!isBanner && looks.Range(0, OneLeavesOf) > 0) return;
    // The upper end is left out, so this gives Shield or Spear. It relies on Banner standing right
    // after them in Kind.
    Leave(isBanner ? Banner : looks.Range(0, Banner), place, side);
}

void Remains::Leave(int kind, Vec3 place, Side side) {
    Random& looks = Random::Looks();
    const Vec3 aside{looks.Between(-16, 16), 0, looks.Between(-6, 6)};
    m_things[m_added++ % m_things.size()] = {m_pictures[side][kind], place + aside, looks.Range(0, 2) == 0};
}

void Remains::DrawThrough(const Projection& camera, const Placement& field, Canvas& canvas, float) {
    for (const Thing& thing : m_things) {
        if (!thing.picture) continue;
        const Vec3 place = field.ToWorld(thing.place);
        const float zoom = camera.Zoom(camera.Depth(place)) / WarSceneView::CanvasUnitsPerUnit;
        const Vec2 size = thing.picture->Size() * zoom, foot = camera.ToCanvas(place);
        // Centred on its point in height too, so that it lies there instead of standing on it.
        canvas.Draw(*thing.picture, {foot.x - size.x / 2, foot.y - size.y / 2, size.x, size.y},
                    {.flip = thing.isMirrored});
    }
}
