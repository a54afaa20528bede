#include "editors/import/ModCreatePanel.h"

void ModCreatePanel::Show(bool) {}
