/*
 * Counts an army's men and has its commander and strategist chosen, moving the commander to the
 * front of its generals.
 */
#include "world/ArmyInfo.h"

#include "world/Commanders.h"
#include "world/DataManager.h"

int ArmyInfo::SoldierNum() const {
    return DataManager::Instance().CountMen(Generals);
}

void ArmyInfo::FindMajorWise() {
    if (Generals.empty()) return;
    Major = ChooseCommander(Generals, Major, King);
    if (std::erase(Generals, Major)) Generals.insert(Generals.begin(), Major);
    Wise = ChooseStrategist(Generals, Wise);
}
