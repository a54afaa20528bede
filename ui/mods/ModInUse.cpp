/*
 * Shows the name of the MOD in use, and hides itself for none or the built-in one.
 */
#include "ui/mods/ModInUse.h"

#include "core/Folders.h"
#include "engine/view/Text.h"
#include "ui/platform/BuiltInMod.h"

COMPONENT(ModInUse)

void ModInUse::Created() {
    const std::string& name = Folders::ModName();
    Owner().SetActive(!name.empty() && name != BuiltInMod::Name());
    m_textName->SetText(name);
}
