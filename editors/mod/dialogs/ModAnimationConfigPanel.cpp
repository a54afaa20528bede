#include "editors/mod/dialogs/ModAnimationConfigPanel.h"

void ModAnimationConfigPanel::Show(std::string, const std::string&, bool, Handler<std::string>) {}
