/*
 * Keeps short animations in a ring of 32 slots and draws those that still run. Add notes only when
 * a puff ends; DrawThrough finds the frame from the clock, so nothing has to be stepped or
 * removed.
 */
#include "battle/field/Puffs.h"

#include "engine/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Canvas.h"

#include <algorithm>

Puffs::Puffs(const std::string& effect, int frameCount, float seconds) : m_seconds(seconds) {
    for (int frame = 1; frame <= frameCount; ++frame)
        m_frames.emplace_back(Picture::Get("Shape/Effects/" + effect + '/' + std::to_string(frame)))->Prefetch();
}

void Puffs::Add(Vec3 place, float scale, Color tint) {
    m_puffs[m_added++ % m_puffs.size()] = {place, scale, tint, Time::Now(Clock::Real) + m_seconds};
}

void Puffs::DrawThrough(const Projection& camera, const Placement& field, Canvas& canvas, float) {
    for (const Puff& puff : m_puffs) {
        // With 8 frames in 0.4 s, a puff 0.1 s old has passed 0.25 and shows index 2. An unused
        // slot ends at 0 and so counts as over. Leaving at 1 keeps the index below the frame
        // count.
        const double passed = 1 - (puff.endTime - Time::Now(Clock::Real)) / m_seconds;
        if (passed >= 1) continue;
        const Picture& frame = *m_frames[std::max(0, int(passed * m_frames.size()))];
        const Vec3 place = field.ToWorld(puff.place);
        const float zoom = camera.Zoom(camera.Depth(place)) * puff.scale;
        const Vec2 size = frame.Size() * zoom;
        // The anchor's y counts from the picture's bottom, the canvas's from the top, hence the
        // subtraction from the height.
        const Vec2 corner = camera.ToCanvas(place) - Vec2{frame.Anchor().x * zoom, size.y - frame.Anchor().y * zoom};
        canvas.Draw(frame, {corner.x, corner.y, size.x, size.y}, {.color = puff.tint});
    }
}
