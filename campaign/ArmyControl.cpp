/*
 * Turns orders to one army on the campaign map into calls of the marching rules, the map and the
 * data manager. It keeps no state of its own here but works on ArmyInfo, which has to be set
 * before an order is given.
 */
#include "campaign/ArmyControl.h"

#include "campaign/WorldMapControl.h"
#include "campaign/rules/Marches.h"
#include "ui/toolkit/MessageBox.h"
#include "world/World.h"

bool ArmyControl::MoveToCity(const std::string& city) {
    const Outcome sent = SendArmy(*ArmyInfo, city);
    // Only the current king's armies report in a message; for others the answer is the return
    // value alone.
    if (!sent.text.empty() && ArmyInfo->King == World::Current().CurrentKing) MessageBox::Show(sent.text);
    return sent.done;
}

void ArmyControl::Standby() {
    StandBy(*ArmyInfo);
}

void ArmyControl::EscapeBackCity(const std::string& city) {
    Retreat(*ArmyInfo, city);
}

void ArmyControl::EnterCity(const std::string& city) {
    ::EnterCity(*ArmyInfo, City(city));
}

void ArmyControl::SetRoute(std::vector<Vec3> points, float speed) {
    // Also keeps front() below from meeting an empty route.
    if (!ArmyInfo->IsInPlay() || points.empty()) return Standby();
    // Read before the points are moved away.
    ArmyInfo->Position = points.front();
    ArmyInfo->State = ArmyInfo::Marching;
    ::SetRoute(*ArmyInfo, std::move(points), speed);
}

void ArmyControl::SetDirection(int direction) {
    ArmyInfo->Direction = direction;
}

void ArmyControl::FindMajorWise() {
    ArmyInfo->FindMajorWise();
}

void ArmyControl::CheckMovePoint() {
    WorldMapControl::Instance().Meet(ArmyInfo, LookAround(*ArmyInfo));
}

void ArmyControl::UnInitialize() {
    DataManager::Instance().RemoveArmy(ArmyInfo);
}
