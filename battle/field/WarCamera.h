#pragma once
#include "engine/Clock.h"
#include "engine/Geometry.h"
#include "engine/Handler.h"

class WarSceneView;

constexpr float CAMERA_POS_MAX_X = 1000, CAMERA_POS_MAX_Z = 180;
constexpr float CameraRestZ = -30; // from a man's z, to have him in the middle, above what is said
constexpr float CameraFightZ = 25; // the same while nobody speaks: nearer

// The battle's scene, and where it is seen from. WarControl is one. Every place is kept within the bounds above.
class WarCamera {
public:
    Ref<WarSceneView> m_warScene;  // none between battles; what it owns ends with the battle
    Vec3 m_cameraPosCur;           // where it was last put, or a glide has ended
    bool m_isCameraMoving = false; // a glide is under way
    // The Side whose general it follows; 0 for none. While the battle fights itself, the player's stands for the fight.
    int m_camearFollow = 0;

    // Also during a glide.
    Vec3 CameraPosition() const;
    // At once. It stops following, unless the battle fights itself.
    void SetCameraPosition(Vec3 position);

    // However fast the battle goes. A later one takes the camera over, but each calls back in its time.
    void SetCameraMoveTo(Vec3 position, Callback onFinish = {}); // in 0.3 s at most
    void SetCameraMoveIn(Vec3 position, float seconds, Callback onFinish = {});
    void SetCameraMoveToLua(Vec3 position, Callback onFinish = {}); // at the same speed, however far

    // Like SetCameraPosition for what moves it step by step: following, dragging.
    void TrackCamera(Vec3 position);
    void StopFollowing();
    // Unless it is put somewhere.
    void ReturnToFight() { m_seeksFight = true; }

protected:
    virtual ~WarCamera() = default;
    virtual Clock GlideClock() const = 0;

    // The battle has taken it away, so it returns.
    bool m_seeksFight = false;
    float m_restSeconds = 0; // since it was

private:
    float GlideSeconds(Vec3 position) const;

    int m_glides = 0;
};
