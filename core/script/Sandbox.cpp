#include "core/script/Sandbox.h"

#include "core/Random.h"
#include "core/script/Bridge.h"
#include "core/script/Patterns.h"
#include "core/script/Watchdog.h"
#include "engine/Log.h"
#include "engine/Strings.h"

#include <lua.hpp>

#include <climits>
#include <utility>

namespace {

// The interpreter's own function, for one of ours that stands in front of it.
int RunOriginal(lua_State* lua) {
    return lua_tocfunction(lua, lua_upvalueindex(1))(lua);
}

int ProtectedCall(lua_State* lua) {
    const int results = RunOriginal(lua);
    Watchdog::Of(lua).Check();
    return results;
}

// The watchdog's error comes from inside its hook, where no hook would stop the script's handler.
int HandleError(lua_State* lua) {
    if (Watchdog::Of(lua).IsExceeded()) return 1;
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_insert(lua, 1);
    lua_call(lua, lua_gettop(lua) - 1, 1);
    return 1;
}

int ProtectedCallWithHandler(lua_State* lua) {
    luaL_checkany(lua, 2);
    lua_settop(lua, 2);
    lua_pushcclosure(lua, HandleError, 1);
    return ProtectedCall(lua);
}

int Resume(lua_State* lua) {
    luaL_checktype(lua, 1, LUA_TTHREAD);
    Watchdog& watchdog = Watchdog::Of(lua);
    watchdog.Spend(16); // a short coroutine ends before its own hook has counted anything
    {
        // Memory refused to a coroutine that does not run yet would end the program.
        const Watchdog::Lift lift(watchdog);
        lua_checkstack(lua_tothread(lua, 1), lua_gettop(lua));
    }
    struct Switch {
        lua_State *&running, *former;
        ~Switch() { running = former; }
    };
    int results = 0;
    {
        const Switch back{watchdog.Running, std::exchange(watchdog.Running, lua_tothread(lua, 1))};
        results = RunOriginal(lua);
    }
    watchdog.Check();
    return results;
}

// Upvalues: the interpreter's resume, the coroutine.
int ResumeWrapped(lua_State* lua) {
    lua_pushvalue(lua, lua_upvalueindex(2));
    lua_insert(lua, 1);
    const int results = Resume(lua);
    return lua_toboolean(lua, -results) ? results - 1 : lua_error(lua);
}

int Wrap(lua_State* lua) {
    luaL_argcheck(lua, lua_isfunction(lua, 1) && !lua_iscfunction(lua, 1), 1, "Lua function expected");
    lua_getglobal(lua, "coroutine");
    lua_getfield(lua, -1, "resume");
    lua_State* coroutine = lua_newthread(lua);
    lua_pushvalue(lua, 1);
    lua_xmove(lua, coroutine, 1);
    lua_pushcclosure(lua, ResumeWrapped, 2);
    return 1;
}

// `pairs` and `ipairs`.
int Walk(lua_State* lua) {
    if (lua_type(lua, 1) == LUA_TUSERDATA) return Bridge::Walk(lua);
    luaL_checktype(lua, 1, LUA_TTABLE);
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_pushvalue(lua, 1);
    lua_call(lua, 1, 3);
    return 3;
}

// The interpreter's own overflows on a wide range.
int Unpack(lua_State* lua) {
    luaL_checktype(lua, 1, LUA_TTABLE);
    const double first = luaL_optnumber(lua, 2, 1), last = luaL_optnumber(lua, 3, lua_objlen(lua, 1));
    if (!(std::abs(first) < INT_MAX && std::abs(last) < INT_MAX && last - first < LUAI_MAXCSTACK))
        return luaL_error(lua, "too many results to unpack");
    return RunOriginal(lua);
}

// `table.insert` and `table.remove` move everything behind the place, and a table of 30 entries can be 2^30 long.
template<int ArgumentsWithPlace> int Shift(lua_State* lua) {
    luaL_checktype(lua, 1, LUA_TTABLE);
    const long length = lua_objlen(lua, 1);
    luaL_argcheck(lua, length >= 0 && length < INT_MAX, 1, "table too long");
    if (lua_gettop(lua) >= ArgumentsWithPlace && !lua_isnil(lua, 2))
        Watchdog::Of(lua).Spend(std::max(0L, length - luaL_checkint(lua, 2)) / 4);
    return RunOriginal(lua);
}

// Upvalue: the script's function of two arguments; nil for the usual order.
int CountedCall(lua_State* lua) {
    Watchdog::Of(lua).Spend(1);
    if (lua_isnil(lua, lua_upvalueindex(1))) {
        lua_pushboolean(lua, lua_lessthan(lua, 1, 2));
        return 1;
    }
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_insert(lua, 1);
    lua_call(lua, 2, 1);
    return 1;
}

// `table.sort`, `foreach` and `foreachi`: with a native function they would run without one step being counted.
template<bool MustHaveFunction> int WithCountedCalls(lua_State* lua) {
    lua_settop(lua, 2);
    if (MustHaveFunction || !lua_isnil(lua, 2)) luaL_checktype(lua, 2, LUA_TFUNCTION);
    lua_pushcclosure(lua, CountedCall, 1);
    return RunOriginal(lua);
}

// Repeating nothing takes no memory, only time.
int Repeat(lua_State* lua) {
    size_t size = 0;
    luaL_checklstring(lua, 1, &size);
    if (size > 0) return RunOriginal(lua);
    lua_settop(lua, 1);
    return 1;
}

// Scripts decide what happens, so they draw where the rules do.
int Draw(lua_State* lua) {
    constexpr int Fractions = 1 << 30;
    const int count = lua_gettop(lua);
    if (count == 0) {
        lua_pushnumber(lua, Random::Rules().Range(0, Fractions) / double{Fractions});
        return 1;
    }
    const double least = count > 1 ? std::trunc(luaL_checknumber(lua, 1)) : 1;
    const double most = std::trunc(luaL_checknumber(lua, count > 1 ? 2 : 1));
    luaL_argcheck(lua, least <= most, count, "interval is empty");
    luaL_argcheck(lua, most - least < INT_MAX, count, "interval is too large");
    lua_pushnumber(lua, least + Random::Rules().Range(0, static_cast<int>(most - least) + 1));
    return 1;
}

int DoNothing(lua_State*) {
    return 0;
}

int CollectGarbage(lua_State* lua) {
    if (std::string_view(luaL_optstring(lua, 1, "collect")) == "collect") lua_gc(lua, LUA_GCCOLLECT, 0);
    Watchdog::Of(lua).Check();
    lua_pushnumber(lua, Watchdog::Of(lua).UsedBytes() / 1024.0);
    return 1;
}

int Print(lua_State* lua) {
    std::string line;
    for (int index = 1, count = lua_gettop(lua); index <= count; ++index) {
        lua_getglobal(lua, "tostring");
        lua_pushvalue(lua, index);
        lua_call(lua, 1, 1);
        if (!lua_isstring(lua, -1)) return luaL_error(lua, "'tostring' must return a string to 'print'");
        Watchdog::Of(lua).Spend(10 * lua_objlen(lua, -1));
        line.append(index > 1 ? "\t" : "").append(lua_tostring(lua, -1));
        lua_pop(lua, 1);
    }
    Log::Write(Log::Level::Info, line);
    return 0;
}

int Traceback(lua_State* lua) {
    const std::string message = lua_isstring(lua, 1) ? lua_tostring(lua, 1) + std::string("\n") : "";
    lua_pushstring(lua, (message + "stack traceback:" + ScriptTraceback(lua)).c_str());
    return 1;
}

// Puts the table "a.b" of the table on top of the stack in its place, made where it is missing.
void EnterTable(lua_State* lua, std::string_view path) {
    for (const std::string& part : Split(path, '.')) {
        lua_pushstring(lua, part.c_str());
        lua_rawget(lua, -2);
        if (!lua_istable(lua, -1)) {
            lua_pop(lua, 1);
            lua_newtable(lua);
            lua_pushstring(lua, part.c_str());
            lua_pushvalue(lua, -2);
            lua_rawset(lua, -4);
        }
        lua_remove(lua, -2);
    }
}

// The table on top becomes the environment of the Lua function that has called `module`.
void SetCallersEnvironment(lua_State* lua) {
    lua_Debug caller{};
    if (!lua_getstack(lua, 1, &caller) || !lua_getinfo(lua, "f", &caller) || !lua_isfunction(lua, -1) ||
        lua_iscfunction(lua, -1))
        luaL_error(lua, "'module' not called from a Lua function");
    lua_pushvalue(lua, -2);
    lua_setfenv(lua, -2);
    lua_pop(lua, 1);
}

// Upvalue: the scripts' globals. `module(name, ...)` makes the global table of that name, unless there is one, the
// environment of its caller, and hands it to each option.
int Module(lua_State* lua) {
    const int options = lua_gettop(lua);
    const std::string_view name = luaL_checkstring(lua, 1);
    luaL_argcheck(lua, name.size() < 1000, 1, "name too long");
    lua_pushvalue(lua, lua_upvalueindex(1));
    EnterTable(lua, name);
    lua_pushvalue(lua, -1);
    lua_setfield(lua, -2, "_M");
    lua_pushvalue(lua, 1);
    lua_setfield(lua, -2, "_NAME");
    SetCallersEnvironment(lua);
    for (int option = 2; option <= options; ++option) {
        lua_pushvalue(lua, option);
        lua_pushvalue(lua, -2);
        lua_call(lua, 1, 0);
        Watchdog::Of(lua).Check();
    }
    return 0;
}

// Upvalue: the scripts' globals.
int SeeAll(lua_State* lua) {
    luaL_checktype(lua, 1, LUA_TTABLE);
    lua_newtable(lua);
    lua_pushvalue(lua, lua_upvalueindex(1));
    lua_setfield(lua, -2, "__index");
    lua_setmetatable(lua, 1);
    return 0;
}

// Into the table on top: the `kept` names of a library as they are, and `own` functions with the library's one of the
// same name as their upvalue.
void AddFrom(lua_State* lua, const char* library, const char* kept, std::initializer_list<luaL_Reg> own) {
    lua_getglobal(lua, library);
    for (const std::string& name : SplitTrimmed(kept, ' ')) {
        lua_getfield(lua, -1, name.c_str());
        lua_setfield(lua, -3, name.c_str());
    }
    for (const auto [name, function] : own) {
        lua_getfield(lua, -1, name);
        lua_pushcclosure(lua, function, 1);
        lua_setfield(lua, -3, name);
    }
    lua_pop(lua, 1);
}

void AddLibrary(lua_State* lua, const char* library, const char* kept, std::initializer_list<luaL_Reg> own = {}) {
    lua_newtable(lua);
    AddFrom(lua, library, kept, own);
    lua_setfield(lua, -2, library);
}

void AddStrings(lua_State* lua) {
    AddLibrary(lua, "string", "byte char format len lower reverse sub upper", {{"rep", Repeat}});
    lua_pushliteral(lua, "");
    lua_newtable(lua);
    lua_getfield(lua, -3, "string");
    Patterns::Add(lua);
    lua_setfield(lua, -2, "__index");
    lua_pushboolean(lua, false);
    lua_setfield(lua, -2, "__metatable");
    lua_setmetatable(lua, -2);
    lua_pop(lua, 1);
}

void AddModules(lua_State* lua) {
    lua_pushvalue(lua, -1);
    lua_pushcclosure(lua, Module, 1);
    lua_setfield(lua, -2, "module");
    lua_newtable(lua);
    lua_pushvalue(lua, -2);
    lua_pushcclosure(lua, SeeAll, 1);
    lua_setfield(lua, -2, "seeall");
    lua_setfield(lua, -2, "package");
}

} // namespace

void Sandbox::Open(lua_State* lua) {
    for (const lua_CFunction open : {luaopen_base, luaopen_string, luaopen_table, luaopen_math, luaopen_os}) {
        lua_pushcfunction(lua, open);
        lua_call(lua, 0, 0);
    }
    lua_newtable(lua);
    lua_setglobal(lua, "debug");
    // The interpreter makes these texts where a refusal of memory would end the program; so they always exist.
    for (const char* text : {"C stack overflow", "error in error handling", "cannot resume non-suspended coroutine"}) {
        lua_pushboolean(lua, true);
        lua_setglobal(lua, text);
    }
}

void Sandbox::Fill(lua_State* lua) {
    AddFrom(lua, "_G",
            "_VERSION assert error getmetatable next rawequal rawget rawset select setmetatable tonumber tostring type",
            {{"collectgarbage", CollectGarbage},
             {"ipairs", Walk},
             {"pairs", Walk},
             {"pcall", ProtectedCall},
             {"print", Print},
             {"unpack", Unpack},
             {"xpcall", ProtectedCallWithHandler}});
    lua_pushvalue(lua, -1);
    lua_setfield(lua, -2, "_G");
    AddModules(lua);
    AddStrings(lua);
    AddLibrary(lua, "table", "concat getn maxn",
               {{"insert", Shift<3>},
                {"remove", Shift<2>},
                {"sort", WithCountedCalls<false>},
                {"foreach", WithCountedCalls<true>},
                {"foreachi", WithCountedCalls<true>}});
    AddLibrary(lua, "math",
               "abs acos asin atan atan2 ceil cos cosh deg exp floor fmod frexp huge ldexp log log10 max min mod modf "
               "pi pow rad sin sinh sqrt tan tanh",
               {{"random", Draw}, {"randomseed", DoNothing}});
    AddLibrary(lua, "coroutine", "create running status yield", {{"resume", Resume}, {"wrap", Wrap}});
    AddLibrary(lua, "os", "clock date difftime time");
    AddLibrary(lua, "debug", "", {{"traceback", Traceback}});
}
