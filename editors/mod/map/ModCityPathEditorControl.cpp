#include "editors/mod/map/ModCityPathEditorControl.h"

void ModCityPathEditorControl::Initialize(int) {}
