#include "config/GlobalConfig.h"

std::string GlobalConfig::ServerDress = DUNMERE_SERVER;

Vec3 Utility::GetMapPosition(Vec3 position) {
    const int halfWidth = GlobalConfig::Data.MapSizeX / 2, halfHeight = GlobalConfig::Data.MapSizeY / 2;
    return {position.x - halfWidth, halfHeight - position.y, position.z};
}
