/*
 * Keeps the era's tables and map size inside the current world and rereads them when they no
 * longer fit. Each access goes through FactsOfEra, which compares the era and the resources'
 * generation with those noted and empties the store if either differs. Tables and MapSize then
 * fill in what is absent, and the other questions about the era are answered from them.
 */
#include "world/EraInPlay.h"

#include "config/GlobalConfig.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/Resources.h"
#include "world/World.h"
#include "world/WorldMapPicture.h"

namespace {

struct EraFacts {
    int era = 0, generation = 0; // the resources'
    std::optional<EraTables> tables;
    std::optional<Vec2> mapSize;
};

EraFacts& FactsOfEra() {
    const int era = World::Current().CurrentTimes, generation = Resources::Generation();
    EraFacts& facts = World::Current().Part<EraFacts>();
    // The short initializer leaves both optionals empty, so tables and map size expire together.
    if (facts.era != era || facts.generation != generation) facts = {era, generation};
    return facts;
}

// An era that the MOD no longer has begins now.
EraTables Read(const World& world) {
    if (world.CurrentTimes == 0) return {};
    ContentErrors unheard; // they were told when the campaign began
    // Reading may draw numbers, and it can happen at any moment of play. Putting the generator
    // back keeps later draws the same whether or not a read came between.
    const Random rules = Random::Rules();
    EraTables tables = LuaDataManager::ReadEra(world.CurrentTimes, unheard);
    Random::Rules() = rules; // a look at the tables changes nothing
    // Without a first year, YearsPlayed would count from nothing; this way it starts at 0.
    if (tables.TimesSystem.YEAR.empty()) tables.TimesSystem.YEAR = std::to_string(world.CurrentYear);
    return tables;
}

} // namespace

EraTables& EraInPlay::Tables() {
    EraFacts& facts = FactsOfEra();
    if (!facts.tables) facts.tables = Read(World::Current());
    return *facts.tables;
}

void EraInPlay::SetTables(EraTables tables) {
    // CurrentTimes must already be that of the new era, or the next call discards these tables.
    FactsOfEra().tables = std::move(tables);
}

Vec2 EraInPlay::MapSize() {
    if (const auto& set = GlobalConfig::Data; set.IsMapSizeSet) return Vec2(set.MapSizeX, set.MapSizeY);
    EraFacts& facts = FactsOfEra();
    if (!facts.mapSize) facts.mapSize = WorldMapPicture::SizeFor(facts.era);
    return *facts.mapSize;
}

int EraInPlay::YearsPlayed() {
    return std::max(World::Current().CurrentYear - Utility::GetDataInt(Tables().TimesSystem.YEAR), 0);
}

std::optional<int> EraInPlay::CapitalOf(const std::string& city) {
    const EraTables& era = Tables();
    const auto row = era.City.Get(city);
    const auto ruler = row ? era.General.Get(row->KING) : nullptr;
    // The king's own row must place him in this city; owning it is not enough.
    const auto realm = ruler && ruler->CITY == city ? era.King.Get(row->KING) : nullptr;
    return realm ? std::optional(Utility::GetDataInt(realm->FLAGNUM)) : std::nullopt;
}

bool EraInPlay::IsSnowy(int month) {
    return month >= 10 || month <= 1;
}

Vec3 Utility::GetMapPosition(Vec3 position) {
    const Vec2 size = EraInPlay::MapSize();
    const int halfWidth = size.x / 2, halfHeight = size.y / 2;
    // On a map of 800 by 600, the corner (0, 0) becomes (-400, 300): y is turned round, because it
    // grows downwards on the map.
    return {position.x - halfWidth, halfHeight - position.y, position.z};
}
