/*
 * Works out from a war what its battlefield shows beside the terrain, and hands it back as one
 * value. The city that is fought for decides the site, and with it the flagpoles, the board and
 * the breach; the defenders who can still lead decide the state of the walls; the month decides
 * the light. Flags come last, since they need both the poles of the site and a king for each side.
 */
#include "battle/field/Surroundings.h"

#include "battle/rules/WarHandover.h"
#include "engine/Resources.h"
#include "world/EraInPlay.h"
#include "world/World.h"

#include <algorithm>

namespace {

constexpr int GreatCityLevel = 3;

// Flagpoles to the right of the middle; each has its like to the left.
struct Site {
    const char* name = "";
    std::vector<Vec2> poles;
    Vec2 board;
    Surroundings::Breach breach;
};

const Site Wilds{};

// Else its shape names a land, whose passes look like "South01".
bool HasOwnPicture(const CityInfo& city) {
    // A picture that also has a follower ending in 01 belongs to a land and not to this city. An
    // empty SHAPE counts as no picture.
    const std::string picture = "Shape/Map/" + city.SHAPE, pass = picture + "01";
    return !city.SHAPE.empty() && Resources::For(picture)->Has(picture) && !Resources::For(pass)->Has(pass);
}

const Site& SiteOf(const CityPtr& city) {
    static const Site Camp{"Camp", {{318, 38}, {394, 38}, {502, 37}, {573, 38}}},
        Pass{"Pass", {{62, 103}, {100, 93}}, {0, 88}, {{-97, 42.5f}, {0.5f, 1}}},
        Town{"Town", {{40, 90}, {190, 69}}, {0, 77}, {{-147, 42.5f}, {0.62f, 0.6f}}},
        City{"City", {{68, 104}, {182, 98}, {364, 92}, {547, 98}}, {0, 90}, {{-120, 42.5f}, {1, 1}}};
    if (!city) return Camp;
    if (city->IsPass()) return HasOwnPicture(*city) ? Wilds : Pass; // the gods' lair
    return city->GetCityLevel() < GreatCityLevel ? Town : City;
}

// Nothing in a war lowers a place's Defense: it holds as long as there are generals who can still lead its men.
Surroundings::Walls WallsOf(const WarHandover& war, Side side) {
    const std::vector<GeneralPtr> defenders = GeneralsOf(war, side);
    const auto left = std::ranges::count_if(defenders, &GeneralInfo::IsActive), all = std::ssize(defenders);
    // Multiplying keeps the thirds exact. Of three defenders, three left give 9 > 6 and whole
    // walls; two give 6, which is not above 6 but above 3, so they burn; one gives 3, and they are
    // breached. With no generals at all the place stays whole.
    if (3 * left > 2 * all || all == 0) return Surroundings::Walls::Whole;
    return 3 * left > all ? Surroundings::Walls::Burning : Surroundings::Walls::Breached;
}

void LightUp(Surroundings& around, int month) {
    const auto light = [&](unsigned sky, unsigned land) {
        around.sky = Color::Hex(sky), around.land = Color::Hex(land);
    };
    if (EraInPlay::IsSnowy(month)) {
        light(0xE4ECF6, 0xF1F3F3);
        around.nearGround = Color::Hex(0xDCE0E4);
        around.isSnowy = true;
    } else if (month == 2 || month == 8) {
        light(0xEEF0EA, 0xE6EAE4);
        around.isMisty = true;
    } else if (month == 7 || month == 9) {
        light(0xFFBE98, 0xE2B4A0); // dusk
    }
}

} // namespace

Surroundings Surroundings::Of(const WarHandover& war) {
    const CityPtr left = war.CityOf(Side::Left), city = left ? left : war.CityOf(Side::Right);
    const World& world = World::Current();
    const bool isDuel = war.Duel != Interlude::None || world.Interlude.IsDuel() || world.IsTournament();
    const Site& site = isDuel ? Wilds : SiteOf(city);
    Surroundings found{.site = site.name, .board = site.board, .breach = site.breach};
    if (city) {
        found.name = city->Name;
        found.walls = WallsOf(war, left ? Side::Left : Side::Right);
    }
    LightUp(found, World::Current().CurrentMonth);
    for (Side side : BothSides) {
        const ArmyPtr army = war.ArmyOf(side);
        // A city gives its king to both sides, so in a siege both halves of the wall fly one flag;
        // without a city each half flies that of its own army's king.
        const KingPtr king = DataManager::Instance().GetKingInfo(city ? city->King() : army ? army->King : "");
        if (!king) continue;
        // A pole at 318 stands at -318 for the left side and at 318 for the right.
        for (const Vec2 pole : site.poles) found.flags.push_back({king->FlagNum, {-Forward(side) * pole.x, pole.y}});
    }
    return found;
}
