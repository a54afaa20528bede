/*
 * Has the player choose among PunishableGenerals() and calls Punish only after a second
 * confirmation.
 */
#include "court/people/Sentencing.h"

#include "court/Display.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ScrollViewPanel.h"

void AskWhomToPunish(Punishment punishment) {
    // Exile has its own wording; every other value is worded as a beheading.
    const bool isExile = punishment == Punishment::Exile;
    ScrollViewPanel::Show(
        isExile ? "选择要流放的武将" : "选择要斩首的武将", PunishableGenerals(),
        [=](std::string name) {
            MessageBox::Show((isExile ? "是否要流放武将 " : "是否确定要斩首武将 ") + name,
                             [=] { Punish(name, punishment); }, {});
        },
        {}, &FiguresOf);
}
