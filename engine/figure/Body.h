#pragma once
#include "engine/draw/Color.h"

#include <memory>

class Canvas;

// A figure (docs/figures.md) in its dress, playing clips.
class Body {
public:
    // figure: "general" is the text "figures/general". wear: skins, later ones win: "general,horse.bay,red".
    // What is missing or broken is logged; a body without its figure draws a stand-in.
    Body(std::string_view figure, std::string_view wear);

    void Dress(std::string_view wear);
    // From its beginning. The form for the worn weapon is preferred. False, and at rest, if there is no such clip.
    bool Play(std::string_view clip);
    void Advance(float seconds);

    // With the feet at the origin, facing right; a mounted general is about 165 units high.
    // ahead: seconds since the last Advance, for frames between two steps.
    void Draw(Canvas& canvas, Color tint = {}, float ahead = 0) const;
};
