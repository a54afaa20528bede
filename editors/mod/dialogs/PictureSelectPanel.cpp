#include "editors/mod/dialogs/PictureSelectPanel.h"

void PictureSelectPanel::Show(std::vector<std::string>, Handler<std::string>, std::string, bool) {}
