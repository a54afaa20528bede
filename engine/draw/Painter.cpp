/*
 * Chooses the cheaper upright copy or the turned one for a placed sheet, and packs colors into
 * tints.
 */
#include "engine/draw/Painter.h"

#include <algorithm>

void Painter::Draw(const Sheet& sheet, Rect source, const Affine& place, PixelBox clip, Pixel tint) {
    const PixelBox target = PixelBox::Inside(place.Bounds(source)).Within(clip);
    // Beyond 1000 of the sheet's pixels to one of the frame's nothing can be seen, and fixed-point steps overflow.
    const float thickness = std::abs(place.Area()) / std::max(place.across.Length(), place.down.Length());
    // Written with a negation so that NaN, from 0 / 0 when both axes are zero, is turned away too.
    if (target.IsEmpty() || tint == 0 || !(thickness > 1e-3f)) return;
    if (!place.IsUpright()) return CopyTurned(sheet, source, place, target, tint);
    // Takes the clipped target back to the sheet; a mirrored axis gives a negative length.
    const Rect shown{(target.left - place.origin.x) / place.across.x, (target.top - place.origin.y) / place.down.y,
                     target.Width() / place.across.x, target.Height() / place.down.y};
    Copy(sheet, shown, target, tint);
}

Pixel Painter::ToTint(Color color, bool addsLight) {
    const auto bounded = [](float part) { return part > 0 ? std::min(part, 1.0f) : 0; };
    // Color is multiplied by alpha: red 1 at alpha 0.5 gives 128.
    const auto byte = [&](float part) { return Pixel(bounded(part) * bounded(color.a) * 255 + 0.5f); };
    return (addsLight ? 0 : byte(1)) << 24 | byte(color.r) << 16 | byte(color.g) << 8 | byte(color.b);
}
