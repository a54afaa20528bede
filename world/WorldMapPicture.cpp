/*
 * Finds the map picture for an era and its size. The other queries go through NameFor, so they
 * agree on the fallback to the picture without an era.
 */
#include "world/WorldMapPicture.h"

#include "config/GlobalConfig.h"
#include "core/pack/Pack.h"
#include "engine/Log.h"

#include <cmath>

std::string WorldMapPicture::OwnName(int era) {
    // Era 0 gives "Shape/MAP/CHINAMAP", era 3 gives "Shape/MAP/CHINAMAP_TIMES3".
    return "Shape/MAP/CHINAMAP" + (era ? "_TIMES" + std::to_string(era) : "");
}

std::string WorldMapPicture::NameFor(int era) {
    const std::string own = OwnName(era);
    return Resources::For(own)->Has(own) ? own : OwnName(0);
}

bool WorldMapPicture::IsBuiltIn(int era) {
    return Pack::IsGamesOwn(NameFor(era));
}

bool WorldMapPicture::IsOfAnotherLand(const std::string& chart, int era) {
    // Only the game's own chart over a picture that is not the game's can mismatch; a differing
    // size then tells that the land is another.
    if (IsBuiltIn(era) || !Pack::IsGamesOwn(chart)) return false;
    const auto builtIn = Resources::BuiltIn()->FindPicture(OwnName(0));
    return builtIn && builtIn->size != SizeFor(era);
}

Vec2 WorldMapPicture::SizeFor(int era) {
    const std::string name = NameFor(era);
    std::optional<PictureEntry> picture;
    Guarded("图片 \"" + name + '"', [&] { picture = Resources::For(name)->FindPicture(name); });
    // A picture not found, or an error while looking it up, leads to the configured size.
    if (!picture) return Vec2(GlobalConfig::Data.MapSizeX, GlobalConfig::Data.MapSizeY);
    return {std::trunc(picture->size.x), std::trunc(picture->size.y)};
}
