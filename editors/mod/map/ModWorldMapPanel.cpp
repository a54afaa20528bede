#include "editors/mod/map/ModWorldMapPanel.h"

void ModWorldMapPanel::Show() {}
