// The record editor writes nothing that a script could not write itself, so it is open to them.
#include "core/script/Bind.h"
#include "editors/record/CheatMakerContorl.h"
#include "editors/record/GeneralDataCheatMakerControl.h"

SCRIPT_CLASS(CheatMakerContorl)
SCRIPT_CLASS(GeneralDataCheatMakerControl)
