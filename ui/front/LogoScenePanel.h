#pragma once
#include "engine/Job.h"
#include "engine/view/Elements.h"
#include "engine/view/Image.h"
#include "ui/toolkit/View.h"

// A publisher's logo before the splash: the built-in pictures "UI/Logo/1", "UI/Logo/2" ... one after the other, then
// "UI/Logo/Notice".
class LogoScenePanel : public View<LogoScenePanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/LogoScenePanel";

    // The whole, or only a glimpse of the finished logo, for less than a second. Any key or click ends it. Without a
    // pause when there is no logo.
    static Job Play(bool whole);

    Ref<Image> m_logo, m_zhonggao;

private:
    Job Animate();
    Job Glimpse();
};
ELEMENTS(LogoScenePanel, m_logo, m_zhonggao)
