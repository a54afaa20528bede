#include "editors/mod/tables/ModConfigEditPanel.h"

void ModConfigEditPanel::Show(const EditedTable&) {}
