/*
 * Tests points against boxes by taking them back into each object's own plane.
 */
#include "engine/draw/HitArea.h"

#include "engine/draw/Affine.h"
#include "engine/draw/Placement.h"

bool HitArea::Contains(Vec2 worldPoint) const {
    const Placement place = Placement::Of(Owner());
    const Affine flat{place.right.XY(), place.up.XY(), place.origin.XY()};
    // Scaled to nothing or turned edge-on, the plane has no inverse, so its area is checked first.
    return flat.Area() != 0 && Box.Contains(flat.Inverse()(worldPoint));
}

HitArea* HitArea::At(Vec2 worldPoint) {
    HitArea* nearest = nullptr;
    ForEachActive([&](HitArea& area) {
        if (!area.Enabled || !area.Contains(worldPoint)) return;
        if (!nearest || WorldPosition(area.Owner()).z <= WorldPosition(nearest->Owner()).z) nearest = &area;
    });
    return nearest;
}
