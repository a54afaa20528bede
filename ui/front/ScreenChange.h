#pragma once
#include "ui/toolkit/FadePanel.h"
#include "ui/toolkit/MessageBox.h"

// Lets the curtain fall and makes the change behind it. A second tap meanwhile does nothing.
inline void ChangeBehindCurtain(Callback change) {
    FadePanel::Instance().FadeOut(FadePanel::OutSeconds, std::move(change));
}

// The old view goes only once the new one stands, so that a damaged template leaves nobody in the dark.
template<class Old, class New> void ReplaceView(auto... arguments) {
    New::Show(arguments...);
    if (New::Instance()) return Old::DestroyView();
    MessageBox::Show(std::string("界面 ") + New::PrefabPath + " 已损坏，请重新安装游戏。");
}

template<class Old, class New> void ReplaceViewBehindCurtain(auto... arguments) {
    New::Prefetch();
    ChangeBehindCurtain([=] { ReplaceView<Old, New>(arguments...); });
}
