#include "engine/figure/BodyRenderer.h"

#include "engine/Clock.h"
#include "engine/draw/Canvas.h"

namespace {

// All that any clip of any figure covers, to skip those who are out of sight.
constexpr Rect Reach{-256, -256, 512, 320};

} // namespace

void BodyRenderer::Step() {
    m_stepped = Time::Delta(Clock::Game) * Speed;
    Advance(m_stepped);
}

void BodyRenderer::Draw(Canvas& canvas, float blend) {
    // Like its place, its pose is on the way from the step before.
    if (canvas.Shows(Reach)) Body::Draw(canvas, Tint, (blend - 1) * m_stepped);
}
