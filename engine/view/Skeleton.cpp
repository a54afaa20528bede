#include "engine/view/Skeleton.h"

#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/draw/Canvas.h"
#include "engine/figure/Body.h"

namespace {

constexpr float MountedHeight = 165; // of a general, who fills the box

} // namespace

void Skeleton::Show(std::string_view figure, std::string_view wear, std::string_view clip) {
    m_body.reset(); // lets go what only he wore
    m_body = std::make_shared<Body>(figure, wear);
    m_body->Play(clip);
}

void Skeleton::Step() {
    if (m_body) m_body->Advance(Time::Delta(Clock::Real));
}

void Skeleton::Draw(Canvas& canvas, Vec2 size, ControlState, float blend) {
    if (!m_body) return;
    const float scale = size.y / MountedHeight;
    canvas.Transform(Affine::Move({size.x / 2, size.y}) * Affine::Scale({Flip ? -scale : scale, scale}));
    m_body->Draw(canvas, {}, blend * Frame::StepSeconds);
}
