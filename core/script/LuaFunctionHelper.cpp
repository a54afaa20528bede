/*
 * Calls script functions by name on behalf of C++ code and turns script errors into log lines and
 * empty answers. CallFunction does the calling, and the hook and table helpers are built on it. A
 * function that had to be stopped is noted in the runtime's StoppedHooks, which is consulted
 * before each later call, so it does not run again.
 */
#include "core/script/LuaFunctionHelper.h"

#include "core/script/ScriptRuntime.h"
#include "engine/Log.h"

namespace {

// A failed call, no result and a first result that is not a table all become nil.
Value FirstTable(const std::string& functionName, const Values& args) {
    const auto results = LuaFunctionHelper::CallFunction(functionName, args);
    return results && !results->empty() && results->front().IsTable() ? results->front() : Value();
}

} // namespace

std::optional<Values> LuaFunctionHelper::CallFunction(const std::string& functionName, const Values& args) {
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    // No value means that the call did not take place or failed. An empty list means that it ran
    // and returned nothing.
    if (!runtime.IsInForce() || runtime.StoppedHooks.contains(functionName)) return std::nullopt;
    try {
        if (const Value function = runtime.FindFunction(functionName)) return function.Call(args);
        Log::Error("函数未找到 : " + functionName);
    } catch (const ScriptStopped& stop) {
        // ScriptStopped is also a ScriptError, so its handler has to come first.
        runtime.StoppedHooks.insert(functionName);
        Log::Error(functionName + ": " + stop.what() + "; it will not be called again");
    } catch (const ScriptError& error) {
        Log::Error(functionName + ": " + error.what());
    }
    return std::nullopt;
}

bool LuaFunctionHelper::HasFunction(const std::string& functionName) {
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    return runtime.IsInForce() && runtime.FindFunction(functionName) && !runtime.StoppedHooks.contains(functionName);
}

Values LuaFunctionHelper::CallHook(const std::string& functionName, const Values& args) {
    // Asking first keeps an undefined hook quiet, where CallFunction would log an error.
    return HasFunction(functionName) ? CallFunction(functionName, args).value_or(Values()) : Values();
}

Value LuaFunctionHelper::AskHook(const std::string& functionName, const Values& args) {
    const Values answer = CallHook(functionName, args);
    return answer.empty() ? Value() : answer.front();
}

Value LuaFunctionHelper::GetLuaTable(const std::string& luaName, const std::string& sectionName) {
    Value table = FirstTable("LuaFunctionHelper.GetLuaTable", {luaName, sectionName});
    if (!table) Log::Error("Table 找不到 : " + luaName + "." + sectionName);
    return table;
}

Value LuaFunctionHelper::GetLuaTable(const std::string& luaName, const std::string& sectionName, int index) {
    // Returns nil without a log line of its own, unlike the overload that takes no index.
    return FirstTable("LuaFunctionHelper.GetLuaTable", {luaName, sectionName, index});
}

Value LuaFunctionHelper::GetTable(const std::string& luaName, const std::string& sectionName, int index) {
    return FirstTable("LuaFunctionHelper.GetTable", {luaName, sectionName, index});
}
