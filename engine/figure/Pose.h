#pragma once
#include "engine/figure/Figure.h"

// A moment of a clip; without a clip the figure is at rest.
struct Moment {
    const Figure::Clip* clip = nullptr;
    float time = 0;
};

// Where a figure's bones are at one moment, and what the clips did to its slots.
struct Pose {
    struct Slot {
        Color color;
        int change = Figure::None; // of Figure::changes
    };

    std::array<Affine, Figure::MostBones> bones; // from a bone's own space to the figure's
    std::array<Slot, Figure::MostSlots> slots;

    Pose(const Figure& figure, Moment moment);
};
