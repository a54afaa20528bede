/*
 * Finds the effect behind a magic's SCRIPT and turns its class into a distance, or none.
 */
#include "battle/rules/Reach.h"

#include "config/LuaDataManager.h"

#include <algorithm>

std::optional<Reach> ReachOf(const DataMagic& magic) {
    constexpr float BlastUnits[] = {80, 150, 200};
    const auto effect = LuaDataManager::MagicEffects.Get(magic.SCRIPT);
    if (!effect) return std::nullopt;
    // Level 1 gives 150; anything above 2 reads as 2.
    if (effect->Class == "Magic508") return Reach{BlastUnits[std::clamp(effect->m_level, 0, 2)]};
    if (effect->Class == "Magic549") return Reach{150};
    if (effect->Class == "Magic556") return Reach{75};
    if (effect->Class == "Magic605") return Reach{96, true};
    return std::nullopt;
}
