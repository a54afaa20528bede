/*
 * Fades the pause panel on closing, then runs the callback, copied beforehand so that the call
 * doesn't depend on the view.
 */
#include "battle_ui/display/BattlePausePanel.h"

COMPONENT(BattlePausePanel)

void BattlePausePanel::Created() {
    BindClose(m_buttonBack, [this] {
        const Callback onClosed = m_onClosed;
        FadeView();
        onClosed();
    });
}
