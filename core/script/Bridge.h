#pragma once
#include "core/script/Value.h"
#include "engine/Ref.h"

struct lua_State;
class ScriptRuntime;

// A table, function or coroutine that the program keeps alive. It is nil once its interpreter is gone.
class HeldValue {
public:
    HeldValue(lua_State* lua, int index, Value::Kind kind);
    HeldValue(const HeldValue&) = delete;
    ~HeldValue();

    const Value::Kind Kind;
    const void* const Identity;
    const Ref<ScriptRuntime> Runtime;
    const int Mod; // ScriptRuntime::Mod when it was handed over

    void Push(lua_State* lua) const;

private:
    int m_place; // in the registry
};

// Carries values on and off the interpreter's stack, and lets scripts use native objects.
namespace Bridge {

void Open(lua_State* lua, ScriptRuntime& runtime);
// Into the table on top of the stack, each under its name.
void AddClasses(lua_State* lua);

// No script code runs in these.
void Push(lua_State* lua, const Value& value);
Value Read(lua_State* lua, int index);
Values ReadAll(lua_State* lua, int first, int last);

// What `pairs` gives for the native list or map that is its first argument.
int Walk(lua_State* lua);

// Makes room on the stack, and at its end leaves the stack as it found it.
class StackMark {
public:
    explicit StackMark(lua_State* lua, size_t moreSlots = 0);
    StackMark(const StackMark&) = delete;
    ~StackMark();

private:
    lua_State* m_lua;
    int m_top;
};

} // namespace Bridge
