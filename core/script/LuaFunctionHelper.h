#pragma once
#include "core/script/Value.h"

#include <optional>

// The door to the scripts' hooks and tables. Names are dotted: "DoSearch.DoSearch".
namespace LuaFunctionHelper {

// All that the function returns. None, and an error in the log, when it is missing or fails; it never throws.
// A function that had to be stopped for running or growing without end is not called again until the next Load.
//   CallFunction("OnWorldMapSceneExit.HandleGeneral", {name, maxLevel});
std::optional<Values> CallFunction(const std::string& functionName, const Values& args = {});
bool HasFunction(const std::string& functionName);
// The same for a function that a MOD's scripts may lack: then nothing is logged, and the answer is empty.
Values CallHook(const std::string& functionName, const Values& args = {});
// Its first answer; nil when there is none.
Value AskHook(const std::string& functionName, const Values& args = {});

// As the script function "LuaFunctionHelper.GetLuaTable" finds them; nil when there is none.
Value GetLuaTable(const std::string& luaName, const std::string& sectionName); // a missing one is logged
Value GetLuaTable(const std::string& luaName, const std::string& sectionName, int index);
// One row through "LuaFunctionHelper.GetTable", to be read as row["Field"].Text(); nil when there is none.
Value GetTable(const std::string& luaName, const std::string& sectionName, int index);

} // namespace LuaFunctionHelper
