#pragma once
#include "world/World.h"

// Generals whose face the player has set, or who have brought theirs into a challenge. The MOD's animated faces and
// faces by year pass them by.
struct OwnFaces {
    static OwnFaces& Instance() { return World::Current().Part<OwnFaces>(); }

    Names Generals;
};

namespace Utility {

// The name of his still portrait in the present year.
std::string PresentFace(const GeneralInfo& general);
// The same for a saved game, which knows only his usual face, or the one that the player has set.
std::string SavedFace(const std::string& face, int year);

} // namespace Utility
