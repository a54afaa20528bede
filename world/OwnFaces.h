#pragma once
#include "world/World.h"

// Generals whose face the player has set. The MOD's animated faces and faces by year pass them by.
struct OwnFaces {
    static OwnFaces& Instance() { return World::Current().Part<OwnFaces>(); }

    Names Generals;
};
