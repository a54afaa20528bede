#pragma once
#include "core/Singleton.h"
#include "engine/Describe.h"
#include "engine/Geometry.h"
#include "engine/Handler.h"

// Lets the player drag and zoom a map, and keeps the view on it. Places are the scene's: the map's middle is (0, 0).
class MapCameraControl : public Singleton<MapCameraControl>, public Mortal {
public:
    struct Range {
        Rect area;
        float leastSize, mostSize; // half the view's height
    };

    static constexpr float GlideSeconds = 0.5f;

    // Begins at the world's CameraOffset, and keeps that up to date.
    void Initialize();
    void UnInitialize();
    // In place of the campaign's, until the next Initialize.
    void SetRange(Range range);

    void OnMouseMove(Vec3 delta);
    // Above 0 widens the view. What lies under the pointer stays there.
    void OnZoom(float delta);
    // A later glide takes over, and both calls run at their time.
    void GlideTo(Vec3 point, Callback then);
    // Where the player looks, before something takes the camera away; a second call changes nothing. The camera glides
    // back there.
    void KeepView();
    void ReturnToView();
    // After the window has changed.
    void Check();

private:
    Range CurrentRange() const;
    float Bounded(float size) const;
    Vec3 Bounded(Vec3 point) const;
    void PutAt(Vec3 point, bool isGliding = false);
    void TakeOver();
    void ForgetView();

    std::unique_ptr<Mortal> m_session; // owns the listeners and glides
    std::optional<Range> m_range;
    int m_glides = 0;
};
DESCRIBE(MapCameraControl, Instance, Initialize, UnInitialize, OnMouseMove)
