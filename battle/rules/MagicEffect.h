#pragma once

// What a magic does, as far as whoever chooses one must know.
struct MagicEffect {
    enum Kind {
        FindsItsMark,  // anywhere on the field, or needs none
        FallsOnArmy,   // on the middle of the enemy's, wherever that is
        StrikesAround, // its caster, as far as `figure` units
        StabsGeneral,  // only him, if he is no farther away than that
        CallsMen,      // at most `figure`
        Heals,         // its caster
    } kind = FindsItsMark;
    int figure = 0;
};
