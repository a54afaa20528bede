#pragma once
#include "core/script/ScriptRuntime.h"
#include "engine/Strings.h"

// Runs the source as "test.lua" in the sandbox. Answers its results as texts with commas between them, or its failure
// after "error: ".
inline std::string Evaluate(const std::string& source, const Values& arguments = {}) try {
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    std::vector<std::string> texts;
    for (const Value& result : runtime.Compile("test.lua", source, runtime.Globals()).Call(arguments))
        texts.push_back(result.IsNil() ? "nil" : result.Text());
    return Join(texts, ",");
} catch (const ScriptError& error) {
    return std::string("error: ") + error.what();
}
