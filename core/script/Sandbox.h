#pragma once

struct lua_State;

// What scripts get of Lua's library: nothing that reaches files, processes, compiled code, another environment or the
// interpreter's insides, and nothing that escapes the watchdog. The real globals are only the store that it is taken
// from.
namespace Sandbox {

void Open(lua_State* lua);
// The table on top of the stack. Each time with new library tables, so that no former script's changes remain.
void Fill(lua_State* lua);

} // namespace Sandbox
