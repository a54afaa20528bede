#pragma once
#include "config/EraRows.h"

#include <optional>

// What the open MOD says of the era that the current world is in. It is kept in that world, read when it is first asked
// for, and anew when the era or the MOD has changed. So it is right whichever way a world has become the current one,
// and a loaded game waits for none of it.
namespace EraInPlay {

// Its Path is what the roads were when the era began; those that a campaign walks are its MyPathfinding's.
EraTables& Tables();
// When they have just been read, to begin the era.
void SetTables(EraTables tables);
// In map units.
Vec2 MapSize();
// Since the era's first year.
int YearsPlayed();
// The flag of the realm whose king had his seat there when the era began.
std::optional<int> CapitalOf(const std::string& city);
// There is snow, still in the first month of spring and in the year's affairs.
bool IsSnowy(int month);

} // namespace EraInPlay

namespace Utility {
// From the map, which counts from its upper left corner, into the scene, whose origin is the map's middle.
Vec3 GetMapPosition(Vec3 position);
} // namespace Utility
