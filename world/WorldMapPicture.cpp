#include "world/WorldMapPicture.h"

#include "config/GlobalConfig.h"
#include "engine/Log.h"
#include "engine/Resources.h"

std::string WorldMapPicture::NameFor(int era) {
    const std::string common = "Shape/MAP/CHINAMAP", own = common + "_TIMES" + std::to_string(era);
    return Resources::For(own)->Has(own) ? own : common;
}

Vec2 WorldMapPicture::SizeFor(int era) {
    const std::string name = NameFor(era);
    std::optional<PictureEntry> picture;
    Guarded("图片 \"" + name + '"', [&] { picture = Resources::For(name)->FindPicture(name); });
    return picture ? picture->size : Vec2(GlobalConfig::Data.MapSizeX, GlobalConfig::Data.MapSizeY);
}

void WorldMapPicture::AdoptSize(int era) {
    const Vec2 size = SizeFor(era);
    GlobalConfig::Data.MapSizeX = static_cast<int>(size.x);
    GlobalConfig::Data.MapSizeY = static_cast<int>(size.y);
}
