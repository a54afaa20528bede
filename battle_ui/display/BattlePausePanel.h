#pragma once
#include "ui/toolkit/View.h"

// What a player finds while his battle stands still: sound, and which key does what.
class BattlePausePanel : public View<BattlePausePanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/BattlePausePanel";

    static void Show(Callback onClosed) { Ref(View::Show())->m_onClosed = std::move(onClosed); }

    Ref<Object> m_buttonBack;

private:
    void Created() override;

    Callback m_onClosed;
};
ELEMENTS(BattlePausePanel, m_buttonBack)
