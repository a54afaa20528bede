/*
 * Paints an endless tiled floor one pixel row at a time. For each row the camera tells which strip
 * of ground it shows; from that come the line of the tile to read, its width on the canvas and its
 * tint, and copies are laid side by side.
 */
#include "engine/draw/Ground.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/PictureSheets.h"

#include <algorithm>

void Ground::DrawThrough(const Projection& camera, const Placement& place, Canvas& canvas, float) {
    if (!Tile || !(Tile->Size().x >= 1 && Tile->Size().y >= 1)) return;
    const Vec2 tile = Tile->Size(), size = canvas.Size();
    const float rowUnits = 1 / canvas.ToPixels().down.y;
    for (int row = 0; row * rowUnits < size.y; ++row) {
        const float top = row * rowUnits;
        const auto far = camera.ToGround({0, top}, place.origin.y);
        const auto near = camera.ToGround({0, top + rowUnits}, place.origin.y);
        if (!far || !near) continue;
        const Vec3 leftEnd = Lerp(*far, *near, 0.5f), own = leftEnd - place.origin;
        if (own.z > FarEdge || own.z < NearEdge) continue;

        const float width = tile.x * camera.Zoom(camera.Depth(leftEnd)); // of a tile on the canvas
        if (!(width >= 1)) continue;
        const Sheet& sheet = Tile->Sheets().Near({width / rowUnits, tile.y / (far->z - near->z)});
        const float line = std::fmod(FarEdge - own.z, tile.y) / tile.y * sheet.Height();
        const Rect source{0, std::clamp(line - 0.5f, 0.0f, sheet.Height() - 1.0f), float(sheet.Width()), 1};
        const Color tint = Lerp(FarTint, NearTint, (FarEdge - own.z) / (FarEdge - NearEdge));
        // For 2.25 tiles the first copy starts a quarter of its width left of the canvas.
        const float tiles = own.x / tile.x + 0.5f;
        // Each a little too wide, lest rounding leave a gap.
        for (float left = (std::floor(tiles) - tiles) * width; left < size.x; left += width)
            canvas.Draw(sheet, source, {left - 0.01f, top, width + 0.02f, rowUnits}, tint);
    }
}
