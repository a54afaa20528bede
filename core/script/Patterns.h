#pragma once

struct lua_State;

// Lua's find, match, gmatch and gsub. No hook reaches the interpreter's own matcher, which can take years for a short
// pattern and overflow the stack for a long one; this one pays the watchdog for each try.
namespace Patterns {

// Into the table on top of the stack.
void Add(lua_State* lua);

} // namespace Patterns
