/*
 * Binds a click to the script function, whose name is read at the click.
 */
#include "ui/toolkit/ScriptButton.h"

#include "core/script/LuaFunctionHelper.h"

COMPONENT(ScriptButton)

void ScriptButton::Created() {
    BindClick(Owner(), [this] { LuaFunctionHelper::CallFunction(m_function); });
}
