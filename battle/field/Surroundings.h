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
    // Where a wall has been struck on one side of the gate, and gives way on the other.
    struct Breach {
        Vec2 foot, size; // size: of the drawn one
    };
    enum class Walls { Whole, Burning, Breached };

    std::string site; // takes the foreground's place where the scenery has this picture; may be empty
    std::vector<Flag> flags;
    std::string name; // of the place that is fought for; empty in the open field
    Vec2 board;       // over its gate; the name's middle
    Breach breach;
    Walls walls = Walls::Whole;
    // The light is multiplied into the farther pictures, and into the nearest one and the ground.
    Color sky, land, nearGround = Color::Hex(0xD8C79A);
    bool isMisty = false, isSnowy = false;

    static Surroundings Of(const WarHandover& war);
};
