#include "campaign/map/MapGround.h"

#include "campaign/map/RealmLand.h"
#include "engine/draw/Canvas.h"

void MapGround::Draw(Canvas& canvas, float) {
    const Rect whole{0, 0, Size.x, Size.y};
    Map ? canvas.Draw(*Map, whole) : canvas.Fill(whole, Palette::Silk0);
    if (Realms) Realms->Draw(canvas);
    Roads.Draw(canvas);
    Ways.Draw(canvas);
}
