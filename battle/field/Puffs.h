#pragma once
#include "engine/draw/Picture.h"
#include "engine/draw/SceneDrawing.h"

#include <array>

// Short runs of one frame animation all over the field: dust, sparks. When there are too many, the oldest gives way.
class Puffs : public SceneDrawable {
public:
    // effect: a folder of "Shape/Effects", with pictures from 1 to frameCount.
    Puffs(const std::string& effect, int frameCount, float seconds);

    void Add(Vec3 place, float scale, Color tint);
    void DrawThrough(const Projection& camera, const Placement& place, Canvas& canvas, float blend) override;

private:
    struct Puff {
        Vec3 place;
        float scale = 0;
        Color tint;
        double endTime = 0; // on the real clock
    };

    std::vector<PicturePtr> m_frames;
    float m_seconds;
    std::array<Puff, 32> m_puffs;
    size_t m_added = 0;
};
