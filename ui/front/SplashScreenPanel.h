#pragma once
#include "engine/Job.h"
#include "engine/view/Elements.h"
#include "engine/view/Image.h"
#include "engine/view/Slider.h"
#include "engine/view/Text.h"
#include "ui/toolkit/View.h"

// Covers the start-up. It fades in by itself; the work behind it does not wait for that.
class SplashScreenPanel : public View<SplashScreenPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/SplashScreenPanel";

    // These two open the splash if need be. An empty message, and a share of 1, hide their line.
    static void ShowMessage(const std::string& message);
    static void ShowProgress(float share);
    // Scrolls the text for as long as its tune plays, or until any key or click.
    static Job ShowPoem(std::string poem);
    // Fades out, and lets clicks through meanwhile.
    static void Hide();

    Ref<Image> m_bg;
    Ref<Slider> m_slider;
    Ref<Text> m_percent, m_message, m_textPoem;
    Ref<Object> m_messageRoot, m_rootPoem;

private:
    void Created() override;
    void Started() override;

    bool m_isHiding = false;
};
ELEMENTS(SplashScreenPanel, m_bg, m_slider, m_percent, m_message, m_textPoem, m_messageRoot, m_rootPoem)
