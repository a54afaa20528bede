#pragma once
#include "battle/rules/Side.h"
#include "engine/Object.h"
#include "engine/draw/Color.h"

#include <optional>

class Camera;
class FieldSounds;
class Puffs;
class RangedWeaponCreator;
class Remains;
class RisingNumbers;
class Spectators;
class SpellLight;
struct Surroundings;
struct WarHandover;

// A battlefield with its two cameras: a flat one for the distance, and one in perspective for the ground and the men
// (content/art/fields/NOTES.md). The program's own scene camera rests meanwhile.
class WarSceneView : public Component {
public:
    static constexpr float CanvasUnitsPerUnit = 2.25f; // in the middle of the view
    // Men have the sorting order 0, and so has whatever is to be sorted among them by its depth.
    static constexpr int ShadowOrder = -1000;

    // An unknown terrain gives grass.
    static WarSceneView& Make(const WarHandover& war);
    // Begins to decode what Make and the men will need.
    static void Prefetch(const WarHandover& war);

    Ref<Object> m_manRoot;     // the parent of every man and effect; its places are the field's
    Ref<Object> m_cameraFloor; // the point that the camera looks at
    Ref<Object> m_cameraBackgroud, m_foreground, m_midground, m_background; // the distance; they follow the camera
    Ref<FieldSounds> Sounds;
    Ref<RangedWeaponCreator> Arrows;
    Ref<SpellLight> Light;

    // put: Object::SetPosition or Object::MoveTo.
    void LookFrom(Vec3 position, void (Object::*put)(Vec3));
    float SeenX() const;
    float SeenShare() const; // of what is seen of the field in a great battle, along it

    // What is seen and heard of it, at a man's feet.
    void ShowHit(Vec3 place, bool isGeneral);
    // What it has taken from a general; a heavy one stays in the eye.
    void ShowWound(Vec3 place, int loss, bool isHeavy);
    // How many men a magic or an obstacle has just felled there.
    void ShowToll(Vec3 place, Side victims, int men);
    void ShowParry(Vec3 place);
    void ShowTread(Vec3 place, bool isMounted);
    void ShowSeckill(Vec3 place);
    // A ring on the ground where a magic would fall; none without a place.
    void MarkAim(std::optional<Vec3> place);
    static constexpr int ManyMen = 50; // of a side; with fewer the field would look bare
    // Along the field; kinds: of the troops who watch a duel, or none.
    void GatherSpectators(PerSide<std::string> kinds);
    void LetSpectatorsCheer();
    // Before the general there falls from his horse.
    void ClearBehind(Vec3 place);
    // Where a man of that side has come to lie.
    void ShowFallen(Vec3 place, Side side);
    // Where a general of that side has left his banner behind.
    void ShowFled(Vec3 place, Side side);
    // The men stand as if painted, for a blink; what they do goes on.
    bool IsHeld() const;

private:
    void Started() override;
    void LateStep() override;
    void Destroyed() override;
    float WantedLeanZ() const;
    Vec3 WantedEye() const;
    float RoomInFront() const;
    void AddDistance(const std::string& folder, const Surroundings& around);
    void AddField(const std::string& folder, const char* ambience, const Surroundings& around);
    void AddForefront(Object& field, const std::string& folder, const Surroundings& around, Color tint);
    void AddCircle(Vec3 place);
    bool IsInSight(Vec3 place) const;

    Ref<Object> m_restingCamera;
    Ref<Object> m_eye, m_forefront;
    Ref<Camera> m_farSight;
    Ref<Puffs> m_dust, m_sparks;
    Ref<RisingNumbers> m_wounds;
    Ref<Remains> m_remains;
    Ref<Spectators> m_spectators; // mostly none
    Ref<Object> m_aim;
    bool m_isDusty = true;
    Color m_dustTint;
    double m_heldUntil = 0; // on the real clock
    float m_leanZ = 0;      // from where the camera's point has the eye
    Vec3 m_eyePlace;        // from that point, but for the lean
};
