/*
 * Paints the ground of a map back to front in one pass, so the order of the calls in Draw decides
 * what covers what.
 */
#include "campaign/map/MapGround.h"

#include "campaign/map/Countryside.h"
#include "campaign/map/RealmLand.h"
#include "engine/draw/Canvas.h"

void MapGround::Draw(Canvas& canvas, float) {
    const Rect whole{0, 0, Size.x, Size.y};
    Map ? canvas.Draw(*Map, whole) : canvas.Fill(whole, Palette::Silk0);
    if (Land) Land->Draw(canvas);
    if (Realms) Realms->Draw(canvas);
    if (Land) Land->DrawOverRealms(canvas, 1 - Realms->SeasonCover());
    for (const Rect& peak : Peaks)
        if (Snow > 0 && canvas.Shows(peak)) canvas.Draw(*m_snow, peak, {.color = Palette::White.WithAlpha(Snow)});
    // Roads lie over the snow, bridges over the roads, and the ways over all.
    Roads.Draw(canvas);
    if (Land) Land->DrawBridges(canvas);
    Ways.Draw(canvas);
}
