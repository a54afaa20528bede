#pragma once
#include "engine/Job.h"
#include "ui/toolkit/View.h"

class Text;

// A tip that slides in at the top of the screen while something runs.
class FloatTipsControl : public View<FloatTipsControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/FloatTips";

    // A tip that is already up keeps its text.
    static void Show(const std::string& tips);
    // Once there has been time to read it.
    static void Hide();
    // What it covers of the canvas once it has slid in.
    Rect Area() const;

    Ref<Object> m_BG;
    Ref<Text> m_text;

private:
    void SetText(const std::string& tips);
    Job Leave();

    double m_shownAt = 0;
    RunningJob m_leaving;
};
ELEMENTS(FloatTipsControl, m_BG, m_text)
