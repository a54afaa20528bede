// The court's other screens need no arguments: scripts open them by their paths.
#include "core/script/Bind.h"
#include "court/people/GeneralPanel_New.h"
#include "court/people/GeneralSelectPanel_New.h"
#include "court/people/SkillPanel_New.h"
#include "court/rules/Affairs.h"

SCRIPT_CLASS(GeneralPanel_New)
SCRIPT_CLASS(GeneralSelectPanel_New)
SCRIPT_CLASS(SkillPanel_New)
SCRIPT_MORE(GamePublic) {
    script.Field("NextTournament", Affairs::NextTournament);
}
