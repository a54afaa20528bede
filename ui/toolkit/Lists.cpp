/*
 * Fills lists in two ways and moves the Scroll around them. ShowRows and ShowColumns copy the
 * template for each index at once, while ShowScrowView leaves the rows to a ScrollViewMoveControl
 * on the root; RefreshRows and SetScrollValueChange do nothing until that is there. The template
 * is hidden first in each case, even for an empty list. What scrolls looks for a Scroll above the
 * root, and does nothing without one.
 */
#include "ui/toolkit/Lists.h"

#include "engine/view/Scroll.h"
#include "ui/toolkit/ScrollViewMoveControl.h"

#include <algorithm>

namespace {

constexpr float TailUnits = 50; // of room behind the last row

void AddRows(Ref<Object> root, Ref<Object> original, Vec3 first, Vec3 step, int count,
             const ShowOneListCallback& fill) {
    for (int index = 0; index < count; ++index) {
        Object& row = Utility::AddChild(root, original);
        // From y = -30 with a step of -60, the rows lie at -30, -90 and -150.
        row.SetPosition(first + step * index);
        // The callers have hidden the original. The copy is switched on before fill, so that fill
        // can still hide it.
        row.SetActive(true);
        fill(row, index);
    }
}

// As little as brings the offset between the two.
void ScrollInto(Scroll& scroll, float least, float most) {
    // In this order `most` wins if `least` lies above it, as for a row longer than the window,
    // whose start is then shown. std::clamp is not defined for such bounds.
    scroll.SetOffset(std::min(std::max(scroll.Offset(), least), most));
}

} // namespace

void Utility::ShowRows(Ref<Object> root, Ref<Object> row, float yOffset, float yStep, int count,
                       ShowOneListCallback fill) {
    row->SetActive(false);
    // An empty list leaves the height of the root as it was.
    if (count <= 0) return;
    root->GetOrAdd<Box>().SetHeight(yStep * count);
    AddRows(root, row, {row->Position().x, yOffset}, {0, -yStep}, count, fill);
}

void Utility::ShowColumns(Ref<Object> root, Ref<Object> row, float xOffset, float xStep, int count,
                          ShowOneListCallback fill) {
    row->SetActive(false);
    if (count <= 0) return;
    root->GetOrAdd<Box>().SetWidth(xStep * count + TailUnits);
    AddRows(root, row, {xOffset, row->Position().y}, {xStep, 0}, count, fill);
}

void Utility::SetContentLength(Ref<Object> root, float length) {
    Box& box = root->GetOrAdd<Box>();
    const Scroll* scroll = root->GetAbove<Scroll>();
    scroll && scroll->Across ? box.SetWidth(length) : box.SetHeight(length);
}

void Utility::ShowScrowView(Ref<Object> root, Ref<Object> row, int yOffset, int yStep, int count,
                            ShowOneListCallback fill) {
    row->SetActive(false);
    // Multiplied as float, so that a long list cannot overflow an int.
    SetContentLength(root, float(yStep) * count + TailUnits);
    root->GetOrAdd<ScrollViewMoveControl>().ShowList(row, yOffset, yStep, count, std::move(fill));
}

void Utility::SetScrollValueChange(Ref<Object> root, Handler<Vec2> listener) {
    if (auto* list = root->Get<ScrollViewMoveControl>()) list->SetScrollValueChange(std::move(listener));
}

void Utility::RefreshRows(Ref<Object> root) {
    if (auto* list = root->Get<ScrollViewMoveControl>()) list->RefreshRows();
}

void Utility::ScrollToTop(Ref<Object> root) {
    if (auto* scroll = root->GetAbove<Scroll>()) scroll->SetOffset(0);
}

void Utility::SetScrollToItem(Ref<Object> root, int index, float rowHeight) {
    const float top = index * rowHeight;
    // With rows of 100 in a window of 300, row 5 needs an offset from 300 to 500: 0 becomes 300,
    // 600 becomes 500, and 400 stays.
    if (auto* scroll = root->GetAbove<Scroll>()) ScrollInto(*scroll, top + rowHeight - scroll->WindowLength(), top);
}

void Utility::ScrollToBottom(Ref<Object> root) {
    if (auto* scroll = root->GetAbove<Scroll>()) scroll->SetOffset(scroll->MostOffset());
}

void Utility::SetScrollToItemH(Ref<Object> root, Ref<Object> item, float offset, float frameWidth) {
    const float left = item->Position().x - offset;
    if (auto* scroll = root->GetAbove<Scroll>()) ScrollInto(*scroll, left - frameWidth, left);
}
