#include "engine/view/Skeleton.h"

#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/draw/Canvas.h"
#include "engine/figure/Body.h"

#include <algorithm>

namespace {

constexpr float MountedHeight = 165; // of a general, who fills the box unless he is too wide

} // namespace

void Skeleton::Show(std::string_view figure, std::string_view wear, std::string_view clip) {
    m_body.reset(); // lets go what only he wore
    m_body = std::make_shared<Body>(figure, wear);
    m_body->Play(clip);
    m_bounds = m_body->Bounds();
}

void Skeleton::Step() {
    if (m_body) m_body->Advance(Time::Delta(Clock::Real));
}

void Skeleton::Draw(Canvas& canvas, Vec2 size, ControlState, float blend) {
    if (!m_body) return;
    const float scale = std::min(size.y / MountedHeight, size.x / m_bounds.width);
    canvas.Transform(Affine::Move({size.x / 2, size.y}) * Affine::Scale({Flip ? -scale : scale, scale}) *
                     Affine::Move({-m_bounds.Middle().x, 0}));
    m_body->Draw(canvas, {}, blend * Frame::StepSeconds);
}
