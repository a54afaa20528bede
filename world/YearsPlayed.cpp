#include "world/YearsPlayed.h"

#include "config/LuaDataManager.h"
#include "config/TableReader.h"
#include "core/Numbers.h"
#include "world/World.h"

namespace {

// Loading a game reads none of its era's tables, so the year is looked up when it is first wanted.
struct EraStart {
    int era = 0, year = 0;
};

// Of an era that the MOD no longer has: now.
int ReadFirstYear(const World& world) {
    ContentErrors unheard;
    ContentReport report(unheard);
    DataTimesSystem header;
    TableReader::Read(LuaDataManager::EraFile(world.CurrentTimes, "System"), header, report);
    return header.YEAR.empty() ? world.CurrentYear : Utility::GetDataInt(header.YEAR);
}

} // namespace

int YearsPlayed() {
    World& world = World::Current();
    EraStart& start = world.Part<EraStart>();
    if (start.era != world.CurrentTimes) start = {world.CurrentTimes, ReadFirstYear(world)};
    return std::max(world.CurrentYear - start.year, 0);
}
