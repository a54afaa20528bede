#include "editors/mod/dialogs/PictureAnchorPanel.h"

void PictureAnchorPanel::Show(const std::string&) {}
