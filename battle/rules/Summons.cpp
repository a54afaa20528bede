/*
 * Tells from a general's skills, points and ranks what summoning can still do for him.
 */
#include "battle/rules/Summons.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "world/GeneralInfo.h"

#include <algorithm>

int MostSummoned(const DataMagic& magic) {
    constexpr int ByLevel[] = {10, 20, 30, 40};
    const auto effect = LuaDataManager::MagicEffects.Get(magic.SCRIPT);
    if (!effect || (effect->Class != "Magic509" && effect->Class != "Magic524")) return 0;
    // Level 1 gives 20; levels outside 0 to 3 take the nearest entry.
    return ByLevel[std::clamp<int>(effect->m_level, 0, std::size(ByLevel) - 1)];
}

int CallsLeft(const GeneralInfo& general) {
    int calls = 0;
    // A cost below 1 counts as 1, so nothing divides by zero; 50 points at 20 give 2.
    for (int id : general.GetSkills())
        if (const auto magic = LuaDataManager::Magic.Get(std::to_string(id)); magic && MostSummoned(*magic) > 0)
            calls = general.CurMP() / std::max(Utility::GetDataInt(magic->MP), 1);
    return calls;
}

int MissingMen(const GeneralInfo& general) {
    return general.SoldierMax + general.KnightMax - general.Men();
}
