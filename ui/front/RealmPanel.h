#pragma once
#include "engine/view/Text.h"
#include "ui/map/SmallMap.h"

struct ForceSummary;

// A force at a glance: its ruler's face, six numbers, and where the template has one, its places on a small map.
class RealmPanel : public Component {
public:
    Ref<Object> m_face;
    Ref<Text> m_textGeneral, m_textCity, m_textCheckpoint, m_textMoney, m_textSoldier, m_textPopulation;
    Ref<SmallMap> m_mapRoot;

    void Show(const ForceSummary& force, const Names& places);
    // Of the current world.
    void ShowKing(const std::string& kingName);
    void ShowNobody();
};
ELEMENTS(RealmPanel, m_face, m_textGeneral, m_textCity, m_textCheckpoint, m_textMoney, m_textSoldier, m_textPopulation)
MAYBE(RealmPanel, m_mapRoot)
