#pragma once
#include "engine/Geometry.h"
#include "engine/draw/Color.h"

#include <string>
#include <vector>

struct WarHandover;

// What a war gives its battlefield beside the terrain: what is fought for, whose flags fly there, the light of the
// month (content/art/fields/NOTES.md).
struct Surroundings {
    struct Flag {
        int number; // KingInfo::FlagNum
        Vec2 foot;  // from the middle of the foreground's lower edge, y upwards
    };

    std::string site; // takes the foreground's place where the scenery has this picture; may be empty
    std::vector<Flag> flags;
    // The light is multiplied into the farther pictures, and into the nearest one and the ground.
    Color sky, land, nearGround = Color::Hex(0xD8C79A);
    bool isMisty = false, isSnowy = false;

    static Surroundings Of(const WarHandover& war);
};
