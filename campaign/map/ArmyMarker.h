#pragma once
#include "engine/Object.h"
#include "world/Pointers.h"

class AnimationComponent;
class FlagFloatControl;
class MapView;
class SpriteRenderer;

// An army on the map: a rider who faces his way, on a disc of his king's colour and under his flag.
class ArmyMarker : public Component {
public:
    static constexpr const char* FigureRow = "53"; // of ThingsTroop

    static ArmyMarker& Build(MapView& map, ArmyPtr army);

    const ArmyPtr& Army() const { return m_army; }
    Ref<AnimationComponent> FlagAnimation() const;
    // Brings it in line with its record.
    void Follow(bool isPaused);
    bool Covers(const MapView& map, Vec2 point) const;

private:
    void ShowKing();
    void ShowState();

    ArmyPtr m_army;
    Ref<SpriteRenderer> m_base, m_rider;
    Ref<AnimationComponent> m_animation;
    Ref<FlagFloatControl> m_flag;
    std::string m_shownKing;
    int m_shownState = -1;
};
