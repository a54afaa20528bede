#include "editors/mod/ModEditorPanel.h"

void ModEditorPanel::Show() {}
void ModEditorPanel::HideView() {}
void ModEditorPanel::DestroyView() {}
