/*
 * Measures what scripts cost: single crossings between Lua and the game, calls of a hook, and the
 * loading of all scripts. The crossings run in a Lua loop of 100,000 rounds, so the one call that
 * enters it hardly counts. The same arithmetic also runs in a bare Lua state for comparison.
 */
#include "bench/Limit.h"
#include "core/script/LuaFunctionHelper.h"
#include "core/script/LuaScriptsLoader.h"
#include "core/script/ScriptRuntime.h"
#include "engine/Object.h"

#include <lua.hpp>

namespace {

constexpr int Rounds = 100'000;
constexpr const char* Arithmetic = "x = (x + i * 3) % 7";

// The chunk's first argument becomes `object` and x starts at 0, since `...` followed by another
// value yields just one.
std::string Loop(const std::string& statement) {
    return "local object, x = ..., 0 for i = 1, " + std::to_string(Rounds) + " do " + statement + " end";
}

// A rule that touches ten fields of each of 1,000 generals should fit into a tenth of a frame.
void ScriptCrossings(benchmark::State& state, const char* statement) {
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    const Value object = runtime.Compile("object", "return Object.Create('秦王政')", runtime.Globals()).Call().at(0);
    const Value loop = runtime.Compile("loop", Loop(statement), runtime.Globals());
    for (auto _ : state) loop.Call({&object, 1});
    state.SetItemsProcessed(state.iterations() * Rounds);
    // 33 ms for 100,000 rounds is 0.33 µs each, so 10,000 accesses take 3.3 ms.
    LimitMs(state, 33);
    Scene::Find("秦王政")->Destroy();
}
BENCHMARK_CAPTURE(ScriptCrossings, read_number, "x = object.Layer");
BENCHMARK_CAPTURE(ScriptCrossings, read_text, "x = object.Name");
BENCHMARK_CAPTURE(ScriptCrossings, write_number, "object.Layer = i");
BENCHMARK_CAPTURE(ScriptCrossings, call_method, "object:Child('none')");
BENCHMARK_CAPTURE(ScriptCrossings, get_object, "x = TimerManager.Instance");
BENCHMARK_CAPTURE(ScriptCrossings, none, Arithmetic);

// Beside ScriptCrossings/none: what the watchdog costs.
void ScriptWithoutSandbox(benchmark::State& state) {
    const std::unique_ptr<lua_State, decltype(&lua_close)> lua(luaL_newstate(), lua_close);
    luaL_loadstring(lua.get(), Loop(Arithmetic).c_str());
    for (auto _ : state) {
        // lua_call removes the function it calls from the stack, so each round calls a copy and
        // the loaded chunk stays.
        lua_pushvalue(lua.get(), -1);
        lua_call(lua.get(), 0, 0);
    }
    state.SetItemsProcessed(state.iterations() * Rounds);
}
BENCHMARK(ScriptWithoutSandbox);

// One for each of 1,000 generals.
void ScriptHooks(benchmark::State& state) {
    LuaScriptsLoader::Run({"Year.lua", "module(...) function Handle(name, level) return level end"});
    for (auto _ : state)
        for (int general = 0; general < 1000; ++general)
            LuaFunctionHelper::CallFunction("Year.Handle", {"李牧", general});
    // Calls the hook once more after the loop, to prove that it still answers and the time was not
    // that of refused calls.
    if (LuaFunctionHelper::CallFunction("Year.Handle", {"李牧", 7}) != Values{7}) state.SkipWithError("it was stopped");
    LimitMs(state, 3);
}
BENCHMARK(ScriptHooks);

void ScriptsStart(benchmark::State& state) {
    for (auto _ : state) {
        // Drops the runtime in each iteration, so every load starts from a new one.
        ScriptRuntime::Reset();
        if (!LuaScriptsLoader::Load().empty()) state.SkipWithError("the game's scripts failed");
    }
    LimitMs(state, 10);
}
BENCHMARK(ScriptsStart);

} // namespace
