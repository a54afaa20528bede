#pragma once
#include "core/Children.h"
#include "core/Numbers.h"
#include "engine/Handler.h"

// Fills every part of a row for an index: a row that is used again still shows what its former index put there.
using ShowOneListCallback = Handler<Ref<Object>, int>;

namespace Utility {

// Plain lists: one copy of the hidden `row` for each item, at y = yOffset - index * yStep (or x = xOffset + index *
// xStep). Rows made earlier stay.
void ShowRows(Ref<Object> root, Ref<Object> row, float yOffset, float yStep, int count, ShowOneListCallback fill);
void ShowColumns(Ref<Object> root, Ref<Object> row, float xOffset, float xStep, int count, ShowOneListCallback fill);

// fill(Ref<Object> row, const Item& item)
template<class Item, class Fill>
void ShowList(Ref<Object> root, Ref<Object> row, float yOffset, float yStep, std::vector<Item> items, Fill fill) {
    ShowRows(root, row, yOffset, yStep, items.size(), [&](Ref<Object> go, int index) { fill(go, items[index]); });
}
template<class Item, class Fill>
void ShowListH(Ref<Object> root, Ref<Object> row, float xOffset, float xStep, std::vector<Item> items, Fill fill) {
    ShowColumns(root, row, xOffset, xStep, items.size(), [&](Ref<Object> go, int index) { fill(go, items[index]); });
}

// How far the Content of a Scroll goes, on the axis on which that scrolls.
void SetContentLength(Ref<Object> root, float length);
// A list of any length on the Content of a Scroll: only the rows in view exist. Starts afresh, at the top. In a Scroll
// `across` it runs to the right, and -yOffset is the place of the first row's middle.
void ShowScrowView(Ref<Object> root, Ref<Object> row, int yOffset, int yStep, int count, ShowOneListCallback fill);
// Tells the content's place whenever such a list scrolls.
void SetScrollValueChange(Ref<Object> root, Handler<Vec2> listener);
// Fills its rows again where they stand.
void RefreshRows(Ref<Object> root);

// For the Content of any Scroll.
void ScrollToTop(Ref<Object> root);
void ScrollToBottom(Ref<Object> root);
// Scrolls as little as shows the row, which exists afterwards.
void SetScrollToItem(Ref<Object> root, int index, float rowHeight);
void SetScrollToItemH(Ref<Object> root, Ref<Object> item, float offset, float frameWidth);

// Text buttons and toggles from ButtonsPool. A grouped toggle switches the others under its parent off.
Ref<Object> AddChildButton(Ref<Object> parent, const std::string& label);
Ref<Object> AddChildToggle(Ref<Object> parent, const std::string& label, bool isGrouped);
void RemoveButton(Ref<Object> button);
void RemoveToggle(Ref<Object> toggle);

void SetButtonEnable(Ref<Object> button, bool enable);
void SetButtonPressedSprite(Ref<Object> button, const std::string& path);

} // namespace Utility
