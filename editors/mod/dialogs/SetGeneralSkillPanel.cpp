#include "editors/mod/dialogs/SetGeneralSkillPanel.h"

void SetGeneralSkillPanel::Show(Kind, const Skills&, Handler<Skills>) {}
