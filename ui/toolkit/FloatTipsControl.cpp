/*
 * Keeps one tip that slides between two places. Show reuses the one that is up and renews its
 * time. Hide starts a job that waits out the rest of the reading time, slides the tip away and
 * destroys it.
 */
#include "ui/toolkit/FloatTipsControl.h"

#include "core/MyTween.h"
#include "engine/Clock.h"
#include "engine/view/Box.h"
#include "engine/view/Text.h"
#include "ui/Doors.h"

#include <algorithm>

COMPONENT(FloatTipsControl)

namespace {

constexpr Vec3 Away{0, 280}, InView{0, 180};

} // namespace

void FloatTipsControl::Show(const std::string& tips) {
    const bool isNew = !Instance();
    const Ref<FloatTipsControl> tip = View::Show();
    if (!tip) return;
    // Only once for each tip: SetText narrows the ground whose width it takes as its limit.
    if (isNew) tip->SetText(tips), Doors::Instance().PlaceTip(*tip);
    tip->m_shownAt = Time::Now(Clock::Real);
    // A Hide that still waits must not take away the tip now shown again.
    tip->m_leaving.Stop();
    Utility::DoTweenMove(tip->m_BG, Away, InView);
}

// Its template gives the most that it may cover. What needs two lines fills both.
void FloatTipsControl::SetText(const std::string& tips) {
    constexpr float Least = 120, Margins = 44, TwoLetters = 24;
    m_text->SetText(tips);
    const Ref<Box> ground = m_BG->Get<Box>();
    float width = m_text->PreferredWidth();
    // With a ground of 400, a text of 500 gives 274 here, and 318 with the margins.
    if (width + Margins > ground->Width()) width = width / 2 + TwoLetters;
    ground->SetWidth(std::clamp(width + Margins, Least, ground->Width()));
}

Rect FloatTipsControl::Area() const {
    const Ref<Box> ground = m_BG->Get<Box>();
    Rect area = ground->OnCanvas();
    area.y += (m_BG->Position().y - InView.y) * ground->Unit();
    return area;
}

void FloatTipsControl::Hide() {
    const Ref<FloatTipsControl> tip = Instance();
    if (tip && !tip->m_leaving.IsRunning()) tip->m_leaving = StartJob(tip, tip->Leave());
}

Job FloatTipsControl::Leave() {
    constexpr float ReadingSeconds = 1;
    const float left = ReadingSeconds - (Time::Now(Clock::Real) - m_shownAt);
    if (left > 0) co_await Seconds(left, Clock::Real);
    Utility::DoTweenMove(m_BG, InView, Away, &DestroyView);
}
