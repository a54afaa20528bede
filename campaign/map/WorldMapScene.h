#pragma once
#include "campaign/map/MapView.h"
#include "core/OrderedMap.h"
#include "world/Pointers.h"

class AnimationComponent;
class ArmyMarker;

// The campaign on a MapView. It compares the records with what it shows in each frame, so nobody needs to tell it of a
// change; and it answers taps.
class WorldMapScene : public Component {
public:
    // What a tap may have meant.
    struct Target {
        CityPtr city;
        ArmyPtr army;
        bool operator==(const Target&) const = default;
    };

    // Answers its object, the map's root.
    static Object& Build();
    // Those of the present era that it will draw; none among them for what is missing.
    static std::vector<PicturePtr> Pictures();

    // The only one at once, else the one that the player picks from a list. Nothing while the map is paused.
    void Open(std::vector<Target> targets);
    // What is under the pointer, unless that is what `left` is: its menu has just been closed by that tap.
    void OpenBeside(const Target& left);
    Ref<AnimationComponent> FlagOf(const ArmyInfo& army) const;
    // A city that is besieged.
    void SetOnFire(const std::string& city);

private:
    void LateStep() override;
    void FollowForces();
    void FollowWars();
    bool IsEnemys(const CityInfo& city) const; // of the player's
    void FollowPlaces();
    void FollowSeason();
    bool HasJustFallen(size_t place, const std::string& owner);
    void ShowRoads();
    void FollowArmies(bool isPaused);
    // Where the pointer is on the map, while a tap there would be heard.
    std::optional<Vec2> PointerOnMap() const;
    void ShowPointed();
    void NoteGoal(const CityPtr& city);
    std::vector<Vec3> Stops() const; // for the keys' hand
    Vec2 ToMap(Vec2 canvasPoint) const;
    const std::vector<Target>& FindTargets();
    void OnTap();
    static void TellScripts();

    Ref<MapView> m_view;
    MapView::Place m_place;        // filled for each in turn, so that a frame allocates nothing
    std::vector<Target> m_targets; // under the pointer; the same
    size_t m_shownPlaces = 0;      // a hash of which they are
    std::vector<bool> m_ours;      // the player's places, until another has taken them
    size_t m_shownForces = 0;      // the same, of those and their flags
    OrderedMap<std::string, Color> m_landColors;
    std::vector<std::pair<Color, Color>> m_wars; // kept, so that it allocates nothing
    std::vector<Ref<ArmyMarker>> m_markers;
    std::optional<size_t> m_noted; // the place that the note is about; to find it takes a while
    std::string m_note;
    std::vector<Vec3> m_wayToNoted;
};
