#pragma once
#include "ui/toolkit/Lists.h"

class Scroll;

// On the Content of a Scroll: keeps rows only for the part of a list that is in view or near it, and uses those that
// scroll away for those that come. In a Scroll `across` they stand side by side. Screens go through
// Utility::ShowScrowView.
class ScrollViewMoveControl : public Component {
public:
    // Destroys the rows of an earlier list and goes to the top. Without a Scroll above it, it shows nothing.
    void ShowList(Ref<Object> prefab, int yOffset, int yStep, int count, ShowOneListCallback fill);
    void SetScrollValueChange(Handler<Vec2> listener) { m_onScrollValueChange = std::move(listener); }
    // Brings the rows in line with what is in view.
    void OnUpdate();
    void RefreshRows();
    // None while it is out of view.
    Ref<Object> RowAt(int index) const;

private:
    static constexpr int Spare = -1;
    struct Row {
        Ref<Object> object;
        int index = Spare;
    };

    void LateStep() override { OnUpdate(); } // the window may have grown
    void OnScrollValueChange(Vec2 position);
    void AddItem(int index);

    Ref<Scroll> m_scroll;
    Ref<Object> m_prefab;
    int m_yOffset = 0, m_yStep = 1, m_count = 0;
    int m_indexTop = 0, m_indexBottom = -1;
    std::vector<Row> m_rows;
    ShowOneListCallback m_callback;
    Handler<Vec2> m_onScrollValueChange;
};
