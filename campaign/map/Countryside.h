#pragma once
#include "campaign/map/Landscape.h"
#include "engine/Job.h"
#include "engine/Object.h"

class Canvas;

// The landscape of a map, seen only from near. It looks itself for what has changed.
class Countryside : public Component {
public:
    PicturePtr Map; // may be none

    void SetSize(Vec2 size) { m_plan.size = size; }
    void SetPlaceCount(size_t count) { m_plan.places.resize(count); }
    void SetPlace(size_t index, Landscape::Place place);
    void SetRoads(const std::vector<std::vector<Vec3>>& roads);

    // These count from the map's upper left corner.
    void Draw(Canvas& canvas, float alpha = 1) const;
    // Once more and faintly, or fields and trees would all have the realm's colour. From farther away nobody can tell.
    void DrawOverRealms(Canvas& canvas, float alpha) const;
    void DrawBridges(Canvas& canvas) const;

private:
    // Kept, since the map opens every year.
    struct Latest;

    void LateStep() override;
    Job LayOut();

    Landscape::Plan m_plan;
    std::shared_ptr<const Landscape> m_landscape; // none at first
    float m_strength = 0;                         // from 0 to 1, while it appears
    RunningJob m_work;
};
