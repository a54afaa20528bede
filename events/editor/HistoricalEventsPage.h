#pragma once
#include "ui/toolkit/View.h"

class HistoricalEventsUIControl;

// A page of the event editor.
class HistoricalEventsPage : public ViewPart<HistoricalEventsPage> {
public:
    // Fills the page, and slides its parts in.
    void OnMoveEnter();
    // From now on it takes no input.
    void OnMoveExit();
    // The back key or button, while this is the window's page.
    virtual void OnBack() = 0;
    // What has not become a part of any event yet.
    virtual bool HoldsDraft() const { return false; }

    Ref<HistoricalEventsUIControl> m_window;

protected:
    static constexpr Vec3 Above{0, 300}, Below{0, -450}, Left{-1350, 0}, Right{1350, 0};

    virtual void ShowView() = 0;
    // The part, which fills the page, comes from there and leaves to there.
    void Slides(Ref<Object> part, Vec3 away) { m_parts.push_back({part, away}); }

private:
    struct Part {
        Ref<Object> object;
        Vec3 away;
    };
    std::vector<Part> m_parts;
};
