/*
 * Writes a force's numbers, face and places into the panel. Each way in ends in Show, which sets
 * every number anew, so none stays from the force before. A king who is not found counts as
 * nobody: an empty summary, and no places, which hides the map too.
 */
#include "ui/front/RealmPanel.h"

#include "config/Labels.h"
#include "core/Numbers.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"
#include "world/KingInfo.h"

COMPONENT(RealmPanel)

void RealmPanel::Show(const ForceSummary& force, const Names& places) {
    m_face->SetActive(false);
    Utility::SetImage(m_face, force.face);
    m_textGeneral->SetText(Utility::Grouped(force.generals));
    m_textCity->SetText(Utility::Grouped(force.cities));
    m_textCheckpoint->SetText(Utility::Grouped(force.passes));
    m_textMoney->SetText(Utility::Grouped(force.money));
    m_textSoldier->SetText(Utility::Grouped(force.soldiers));
    m_textPopulation->SetText(Utility::Grouped(force.population));
    if (!m_mapRoot) return;
    m_mapRoot->Owner().SetActive(!places.empty());
    m_mapRoot->Highlight(places);
}

void RealmPanel::ShowKing(const std::string& kingName) {
    const KingPtr king = DataManager::Instance().GetKingInfo(kingName);
    if (!king) return ShowNobody();
    Show(ForceSummary::Of(*king), king->Citys);
    // Must follow Show, which sets the face from the summary and would replace this one.
    Utility::SetGeneralFace(m_face, kingName);
}

void RealmPanel::ShowNobody() {
    Show({}, {});
}
