/*
 * Runs script files one at a time and turns what goes wrong in each into a logged error and a
 * one-line entry in the returned list, so that one bad script does not keep the next from running.
 * Each script goes through Execute inside an Attempt. Load clears what earlier scripts left before
 * it runs the archive, while LoadExtendConfig and Run add to what is there, so Load has to come
 * first.
 */
#include "core/script/LuaScriptsLoader.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/script/ScriptRuntime.h"
#include "engine/Log.h"

#include <algorithm>
#include <utility>

using LuaScriptsLoader::Failures;

namespace {

bool g_isLoading = false;

// A failure of `step` is logged whole, and its first line is listed.
template<class F> void Attempt(const std::string& fileName, Failures& failures, F step) {
    try {
        step();
    } catch (const std::exception& error) {
        std::string message = error.what();
        // The name goes in front unless the message starts with it already, so that the listed
        // first line tells which file failed.
        if (!message.starts_with(fileName)) message = fileName + ": " + message;
        Log::Error(message);
        failures.push_back(message.substr(0, message.find('\n')));
    }
}

void Execute(const ScriptFile& script) {
    // Works when the script throws too, and puts back the former value: a Run from inside a
    // loading script must not clear the flag for the outer one.
    struct Restore {
        bool former;
        ~Restore() { g_isLoading = former; }
    } const restore{std::exchange(g_isLoading, true)};
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    runtime.Compile(script.name, script.text, runtime.Globals()).Call(Values{LuaScriptsLoader::BaseName(script.name)});
}

} // namespace

Failures LuaScriptsLoader::Load(const std::string& archivePath) {
    Log::Debug("Load begin!");
    Failures failures;
    std::vector<ScriptFile> scripts;
    // A failed read leaves `scripts` empty, but LoadScripts still runs and forgets the earlier
    // scripts.
    Attempt(archivePath, failures, [&] { scripts = ReadArchive(archivePath); });
    std::ranges::move(LoadScripts(scripts), std::back_inserter(failures));
    Log::Debug(failures.empty() ? "Lua load success!" : "Lua load failed!" + failures.front());
    return failures;
}

Failures LuaScriptsLoader::LoadScripts(const std::vector<ScriptFile>& scripts) {
    // Stands before ForgetScripts, which would otherwise pull the definitions from under the
    // script that is still running.
    if (g_isLoading) throw ScriptError("the scripts are being loaded already");
    ScriptRuntime::Instance().ForgetScripts();
    Failures failures;
    for (const ScriptFile& script : scripts) Attempt(script.name, failures, [&] { Execute(script); });
    return failures;
}

Failures LuaScriptsLoader::LoadExtendConfig() {
    constexpr size_t LongestBytes = 8 << 20;
    Failures failures;
    const std::string folder = Folders::Mod();
    std::vector<std::string> names;
    Attempt(folder, failures, [&] { names = ListScripts(folder); });
    for (const std::string& name : names) {
        const std::string shownName = Folders::ModName() + "/" + name;
        const std::string path = Files::InAnyCase(Files::Join(folder, name));
        Attempt(shownName, failures, [&] { Execute({shownName, Utility::ReadUpTo(LongestBytes, path).value()}); });
    }
    return failures;
}

Failures LuaScriptsLoader::Run(const ScriptFile& script) {
    Failures failures;
    Attempt(script.name, failures, [&] { Execute(script); });
    return failures;
}
