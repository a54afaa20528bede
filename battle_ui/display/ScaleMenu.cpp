/*
 * Grows or shrinks the menu a little at each step, keeps it deaf to the hand meanwhile, and
 * delivers a tap made during the growth once it has stopped.
 */
#include "battle_ui/display/ScaleMenu.h"

#include "engine/input/Input.h"
#include "engine/view/Box.h"
#include "engine/view/Views.h"

#include <algorithm>
#include <utility>

namespace {

bool IsInside(const Object* element, const Object& root) {
    while (element && element != &root) element = element->Parent();
    return element != nullptr;
}

} // namespace

void ScaleMenu::Step(Object& root) {
    const float way = Time::Delta(Clock::Real) / Seconds;
    // The clamp ends on exactly 0 or 1, which IsMoving needs, as it compares for equality.
    m_scale = std::clamp(m_scale + (IsOpen ? way : -way), 0.0f, 1.0f);
    root.Scale = {m_scale, m_scale, m_scale};
    root.GetOrAdd<Box>().Hears = IsMoving() ? Hearing::Deaf : Hearing::Hears; // its buttons move under the hand

    if (!IsOpen) m_earlyTap.reset();
    if (IsOpen && IsMoving() && Input::Of(MouseButton::Left).wentUp) m_earlyTap = Input::Pointer();
    if (IsMoving() || !m_earlyTap) return;
    Object* const button = Views::ElementAt(*std::exchange(m_earlyTap, {}));
    if (IsInside(button, root)) Views::Tap(button);
}
