#pragma once
#include "engine/Object.h"
#include "world/Pointers.h"

#include <optional>

class AnimationComponent;
class BodyRenderer;
class Dashes;
class FlagFloatControl;
class MapView;
class SpriteRenderer;

// An army on the map: its commander, who faces his way, on a disc of his king's colour and under his flag. A MOD's own
// pictures of an army take the commander's place.
class ArmyMarker : public Component {
public:
    static constexpr const char* FigureRow = "53"; // of ThingsTroop

    static ArmyMarker& Build(MapView& map, ArmyPtr army);

    const ArmyPtr& Army() const { return m_army; }
    Ref<AnimationComponent> FlagAnimation() const;
    // Brings it in line with its record.
    void Follow(bool isPaused);
    bool Covers(const MapView& map, Vec2 point) const;
    bool IsNamedAt(Vec2 point) const;
    // The player's own bears its commander's name, which says what a tap does, and that it waits for his order.
    void ShowName(MapView& map, bool isPointed);
    // What it has still before it, in its king's colour.
    void AddWay(Dashes& ways);

private:
    // What its plate is about.
    struct Named {
        std::string major, goal;
        bool isWaiting, isPointed;
        bool operator==(const Named&) const = default;
    };

    void Destroyed() override;
    void WriteName();
    void ShowKing();
    void ShowState();
    void ShowCommander();

    ArmyPtr m_army;
    Ref<SpriteRenderer> m_base, m_rider;
    Ref<AnimationComponent> m_animation;
    Ref<BodyRenderer> m_commander;
    Ref<FlagFloatControl> m_flag;
    Ref<Object> m_name;
    Ref<SpriteRenderer> m_sign; // over who waits
    std::vector<Vec3> m_way;
    std::string m_shownKing, m_shownMajor;
    std::optional<Named> m_named;
    int m_shownState = -1;
    bool m_isOnHorse = false; // lower than a chariot
};
