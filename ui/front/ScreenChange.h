#pragma once
#include "ui/toolkit/FadePanel.h"

// Lets the curtain fall and makes the change behind it. A second tap meanwhile does nothing.
inline void ChangeBehindCurtain(Callback change) {
    FadePanel::Instance().FadeOut(FadePanel::OutSeconds, std::move(change));
}
