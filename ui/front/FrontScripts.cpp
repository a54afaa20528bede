// The other screens before the throne need no arguments: scripts open them by their paths.
#include "core/script/Bind.h"
#include "ui/front/MapPanel_New.h"

SCRIPT_CLASS(ForceMapUIPanel)
