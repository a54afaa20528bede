/*
 * Shared rules for what a battle does to its generals: experience for the winner, flight or
 * capture for the loser.
 */
#include "world/Victory.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "world/DataManager.h"

#include <climits>

void AddPartOfLevel(GeneralInfo& general, int parts) {
    const std::int64_t level =
        GeneralInfo::GetLevelExperience(general.Level + 1) - GeneralInfo::GetLevelExperience(general.Level);
    // Capped at INT_MAX. If the two levels lie 200 apart, two parts add 100.
    general.Experience = int(std::min<std::int64_t>(general.Experience + level / parts, INT_MAX));
}

void LearnFromVictory(GeneralInfo& general) {
    AddPartOfLevel(general, 2);
    general.CheckIsLevelUp();
}

int HorseSpeed(const GeneralInfo& general) {
    const auto horse = LuaDataManager::Item.Get(general.Horse);
    return horse ? Utility::GetDataInt(horse->Speed) : 0;
}

bool HasRealmToFleeTo(const GeneralInfo& general) {
    const KingPtr force = DataManager::Instance().GetKingInfo(general.Name);
    return general.IsRuler() && force && !force->Citys.empty();
}

bool FleeOrBeTaken(GeneralInfo& loser, int chance, const GeneralInfo& captor) {
    // With a chance of 30, rolls of 0 to 30 escape and 31 to 99 are taken; from 99 up he escapes
    // whatever the roll.
    const bool isTaken = Utility::RandomInt(0, 100) > chance;
    if (isTaken)
        TakePrisoner(loser, captor);
    else
        ++loser.Escape;
    return isTaken;
}

void TakePrisoner(GeneralInfo& loser, const GeneralInfo& captor) {
    loser.SetPrisoner(captor.King());
    // The count of his escapes starts again once he is caught.
    loser.Escape = 0;
}
