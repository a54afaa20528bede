#include "ui/toolkit/FloatTipsControl.h"

#include "core/MyTween.h"
#include "engine/view/Text.h"

COMPONENT(FloatTipsControl)

namespace {

constexpr Vec3 Away{0, 280}, InView{0, 180};

} // namespace

void FloatTipsControl::Show(const std::string& tips) {
    const bool isNew = !Instance();
    const Ref<FloatTipsControl> tip = View::Show();
    if (!tip) return;
    if (isNew) tip->m_text->SetText(tips);
    Utility::DoTweenMove(tip->m_BG, Away, InView);
}

void FloatTipsControl::Hide() {
    if (const Ref<FloatTipsControl> tip = Instance()) Utility::DoTweenMove(tip->m_BG, InView, Away, &DestroyView);
}
