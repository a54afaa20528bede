/*
 * Lays out a long list with few row objects. ShowList resets the state and OnUpdate works out
 * which indices are near the window; it marks the rows outside them as spare, and AddItem places
 * and fills spare or new rows for the missing indices. Scrolling and each LateStep lead back to
 * OnUpdate, which returns early while the range is unchanged.
 */
#include "ui/toolkit/ScrollViewMoveControl.h"

#include "engine/view/Scroll.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float MarginUnits = 50;
constexpr int MostRowsInSight = 500; // scripts choose the window's size and the rows' places

} // namespace

void ScrollViewMoveControl::ShowList(Ref<Object> prefab, int yOffset, int yStep, int count, ShowOneListCallback fill) {
    for (const Row& row : std::exchange(m_rows, {}))
        if (row.object) row.object->Destroy();
    m_prefab = prefab;
    m_yOffset = yOffset;
    // OnUpdate divides by the step, so it must not be zero.
    m_yStep = std::max(yStep, 1);
    m_count = std::max(count, 0);
    m_callback = std::move(fill);
    m_indexTop = 0;
    // A bottom below the top is the empty range, so the first OnUpdate sees a change unless the
    // list is empty.
    m_indexBottom = -1;
    m_scroll = Owner().GetAbove<Scroll>();
    if (!m_scroll) return;
    m_scroll->OnScrolled = {this, &ScrollViewMoveControl::OnScrollValueChange};
    m_scroll->SetOffset(0);
    OnUpdate();
}

void ScrollViewMoveControl::OnUpdate() {
    if (!m_scroll) return;
    const float y = m_scroll->Offset(), height = m_scroll->WindowLength();
    // Clamped while still a float, because converting one that is out of int's range is undefined;
    // fmax also turns NaN into -1.
    const auto rowAt = [&](float place) { return int(std::fmin(std::fmax(place, -1), 1e9f)); };
    // With no offset, a step of 75, a window of 600 and a scroll of 300, top is 2 (from 2.33) and
    // bottom is 13 (from 13.67).
    const int top = std::max(0, rowAt((y - MarginUnits - m_yOffset) / m_yStep - 1));
    const int bottom =
        std::min({m_count - 1, top + MostRowsInSight, rowAt((y + MarginUnits + m_yOffset + height) / m_yStep + 1)});
    if (top == m_indexTop && bottom == m_indexBottom) return;
    m_indexTop = top;
    m_indexBottom = bottom;

    for (Row& row : m_rows)
        if (row.index < top || row.index > bottom) row.index = Spare;
    // The members, because filling a row may scroll the list or start another.
    for (int index = top; index <= m_indexBottom && IsAlive(); ++index)
        if (index >= m_indexTop && !RowAt(index)) AddItem(index);
    // Hidden only now, after AddItem has had the chance to use them again.
    for (const Row& row : m_rows)
        if (row.index == Spare && row.object) row.object->SetActive(false);
}

void ScrollViewMoveControl::RefreshRows() {
    for (int index = m_indexTop; index <= m_indexBottom; ++index)
        if (const Ref<Object> row = RowAt(index)) m_callback(row, index);
}

Ref<Object> ScrollViewMoveControl::RowAt(int index) const {
    const auto row = std::ranges::find(m_rows, index, &Row::index);
    // Without the check for Spare, asking for -1 would return an unused row.
    return index != Spare && row != m_rows.end() ? row->object : nullptr;
}

void ScrollViewMoveControl::OnScrollValueChange(Vec2 position) {
    OnUpdate();
    m_onScrollValueChange(position);
}

void ScrollViewMoveControl::AddItem(int index) {
    std::erase_if(m_rows, [](const Row& row) { return !row.object; });
    auto spare = std::ranges::find(m_rows, Spare, &Row::index);
    if (spare == m_rows.end()) spare = m_rows.insert(spare, {Utility::AddChild(Owner(), m_prefab)});
    // Set before the callback, so that RowAt already finds this row while it is being filled.
    spare->index = index;
    // Held separately, because a callback that changes m_rows can invalidate `spare`.
    const Ref<Object> row = spare->object;
    const float along = float(index) * m_yStep - m_yOffset;
    const Vec3 model = m_prefab->Position();
    row->SetPosition(m_scroll->Across ? Vec3{along, model.y} : Vec3{model.x, -along});
    row->SetActive(true);
    m_callback(row, index);
}
