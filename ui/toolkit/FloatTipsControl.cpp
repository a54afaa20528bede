#include "ui/toolkit/FloatTipsControl.h"

#include "core/MyTween.h"
#include "engine/Clock.h"
#include "engine/view/Box.h"
#include "engine/view/Text.h"

#include <algorithm>

COMPONENT(FloatTipsControl)

namespace {

constexpr Vec3 Away{0, 280}, InView{0, 180};

} // namespace

void FloatTipsControl::Show(const std::string& tips) {
    const bool isNew = !Instance();
    const Ref<FloatTipsControl> tip = View::Show();
    if (!tip) return;
    if (isNew) tip->SetText(tips);
    tip->m_shownAt = Time::Now(Clock::Real);
    tip->m_leaving.Stop();
    Utility::DoTweenMove(tip->m_BG, Away, InView);
}

// Its template gives the most that it may cover.
void FloatTipsControl::SetText(const std::string& tips) {
    constexpr float Least = 120, Margins = 44;
    m_text->SetText(tips);
    const Ref<Box> ground = m_BG->Get<Box>();
    ground->SetWidth(std::clamp(m_text->PreferredWidth() + Margins, Least, ground->Width()));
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
