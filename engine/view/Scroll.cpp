/*
 * Scrolls by moving the content away from its home position, so the offset is read back from there
 * and not stored. Wheel and throw only leave a distance in m_glide, which Step uses up bit by bit,
 * while drags and the bar move the content at once. All of them go through MoveTo, which keeps the
 * range and reports. LateStep catches moves and size changes made by other code.
 */
#include "engine/view/Scroll.h"

#include "engine/Clock.h"

#include <algorithm>
#include <utility>

namespace {

// Lengths in canvas units.
constexpr float NotchLength = 120;
constexpr float WheelRate = 18, ThrowRate = 3.5f;
constexpr float SlowestThrow = 150; // a second
constexpr float RestingLength = 0.5f;
// Frames between two steps lag behind by no more, or they would show where a list has already taken its rows away.
constexpr float LongestBlend = 80;

} // namespace

void Scroll::Created() {
    Area().Clips = true;
}

float Scroll::WindowLength() const {
    return (Across ? DrawingSize().x : DrawingSize().y) / Area().InnerUnit();
}

float Scroll::Offset() const {
    return Content ? Along(Content->Position().XY() - Content->GetOrAdd<Box>().Home()) : 0;
}

float Scroll::MostOffset() const {
    if (!Content) return 0;
    const Vec2 size = Content->GetOrAdd<Box>().Size();
    const float most = (Across ? size.x : size.y) - WindowLength();
    // An excess below half a unit counts as a fit, so the window then takes neither wheel nor
    // drags.
    return most < RestingLength ? 0 : most;
}

float Scroll::DrawnShare(float blend) const {
    const float most = MostOffset();
    if (most == 0) return 0;
    const float behind = Along((Content->Position() - Content->DrawnPosition(blend)).XY());
    return std::clamp((Offset() - behind) / most, 0.0f, 1.0f);
}

Vec3 Scroll::PositionAt(float offset) const {
    offset = std::clamp(offset, 0.0f, MostOffset());
    const Vec2 home = Content->GetOrAdd<Box>().Home();
    const Vec3 now = Content->Position();
    return Across ? Vec3{home.x - offset, now.y, now.z} : Vec3{now.x, home.y + offset, now.z};
}

void Scroll::SetOffset(float offset) {
    if (!Content) return;
    StopGliding();
    Content->SetPosition(PositionAt(offset));
    Report();
}

void Scroll::MoveTo(float offset) {
    if (!Content) return;
    const Vec3 goal = PositionAt(offset), way = goal - Content->Position();
    const float length = way.Length() * Area().InnerUnit();
    // For a way of 200 canvas units the content jumps 120 at once, and only the last 80 are shown
    // as movement.
    if (length > LongestBlend) Content->SetPosition(goal - way * (LongestBlend / length));
    Content->MoveTo(goal);
    Report();
}

void Scroll::MoveBy(float length) {
    StopGliding();
    MoveTo(Offset() + length);
}

void Scroll::Reveal(Rect onCanvas) {
    const Rect window = Area().OnCanvas();
    const float before = Across ? onCanvas.x - window.x : onCanvas.y - window.y;
    const float after = before + (Across ? onCanvas.width - window.width : onCanvas.height - window.height);
    // The smaller distance keeps the beginning in view: a part 300 long that starts 50 into a
    // window of 200 ends 150 beyond it, but moves by 50.
    if (before < 0 || after > 0) MoveBy((before < 0 ? before : std::min(before, after)) / Area().InnerUnit());
}

void Scroll::MoveToShare(float share) {
    StopGliding();
    MoveTo(share * MostOffset());
}

void Scroll::Report() {
    const Vec2 position = Content->Position().XY();
    // The new position is stored before the handler runs, so a handler that scrolls in turn is
    // compared with it.
    if (std::exchange(m_reported, position) != position) OnScrolled(position);
}

void Scroll::DragBegan(const PointerEvent&) {
    StopGliding();
    m_dragSpeed = 0;
}

void Scroll::Dragged(const PointerEvent& event) {
    const float way = Along(Area().FromCanvas(event.point) - Area().FromCanvas(event.point - event.moved));
    if (const float seconds = Time::Delta(Clock::Real); seconds > 0)
        m_dragSpeed = Lerp(m_dragSpeed, way / seconds, 0.6f);
    MoveTo(Offset() + way);
}

void Scroll::DragEnded(const PointerEvent&) {
    if (std::abs(m_dragSpeed) * Area().InnerUnit() < SlowestThrow) return;
    m_glideRate = ThrowRate;
    // A glide that shrinks at this rate starts at the drag's own speed: 700 a second leaves a way
    // of 200.
    m_glide = m_dragSpeed / ThrowRate;
}

void Scroll::Wheeled(Vec2 notches) {
    const float length = std::min(NotchLength / Area().InnerUnit(), WindowLength() / 2);
    const float way = ((Across ? notches.x : 0) - notches.y) * length;
    // Further notches the same way add to what is left of a wheel glide. A throw or a turn back
    // drops the rest.
    const float ahead = m_glideRate == WheelRate && m_glide * way > 0 ? m_glide : 0;
    m_glideRate = WheelRate;
    m_glide = std::clamp(Offset() + ahead + way, 0.0f, MostOffset()) - Offset();
}

void Scroll::Step() {
    if (m_glide == 0) return;
    if (!Content || Content->Position().XY() != m_reported) return StopGliding(); // code has put it elsewhere
    const bool arrives = std::abs(m_glide) * Area().InnerUnit() < RestingLength;
    // The exponential makes the glide cover the same way in the same time, however long the steps
    // are.
    const float way = arrives ? m_glide : m_glide * (1 - std::exp(-m_glideRate * Time::Delta(Clock::Real)));
    const float offset = Offset() + way;
    // Settled before MoveTo, which clamps the offset; at either end nothing may be left to push
    // against it.
    m_glide = offset < 0 || offset > MostOffset() ? 0 : m_glide - way;
    MoveTo(offset);
}

void Scroll::LateStep() {
    if (!Content) return;
    if (Offset() < 0 || Offset() > MostOffset()) Content->SetPosition(PositionAt(Offset()));
    Report();
}
