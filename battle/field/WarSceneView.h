#pragma once
#include "engine/Object.h"

class FieldSounds;
class Puffs;
class RangedWeaponCreator;
struct Color;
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

    // put: Object::SetPosition or Object::MoveTo.
    void LookFrom(Vec3 position, void (Object::*put)(Vec3));

    // What is seen and heard of it, at a man's feet.
    void ShowHit(Vec3 place, bool isGeneral);
    void ShowParry(Vec3 place);
    void ShowTread(Vec3 place, bool isMounted);
    void ShowSeckill(Vec3 place);

private:
    void Destroyed() override;
    void AddDistance(const std::string& folder, const Surroundings& around);
    void AddField(const std::string& folder, const char* ambience, const Surroundings& around);
    void AddForefront(Object& field, const std::string& folder, Color tint);
    void AddCircle(Vec3 place);
    bool IsInSight(Vec3 place) const;

    Ref<Object> m_restingCamera;
    Ref<Puffs> m_dust, m_sparks;
    bool m_isDusty = true;
};
