#pragma once
#include "ui/toolkit/View.h"

class Slider;
class Text;

// The one progress bar. It takes all input while it is up.
class ProgressControl : public ViewPart<ProgressControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/Progress";

    static void Show();
    // Opens it when it is not there. progress: 0 to 1.
    static void ShowProgress(float progress, const std::string& message);
    static void DestroyView();

    Ref<Slider> m_slider;
    Ref<Text> m_progress, m_message;

private:
    void Created() override;
};
ELEMENTS(ProgressControl, m_slider, m_progress, m_message)
DESCRIBE(ProgressControl, Show, ShowProgress, DestroyView)
