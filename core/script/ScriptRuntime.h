#pragma once
#include "core/Singleton.h"
#include "core/script/Value.h"
#include "core/script/Watchdog.h"
#include "engine/Ref.h"

#include <set>

// A script had to be stopped for exceeding a limit.
struct ScriptStopped : ScriptError {
    using ScriptError::ScriptError;
};

// The one interpreter. Most code needs only LuaFunctionHelper and LuaScriptsLoader.
class ScriptRuntime : public Mortal, public Singleton<ScriptRuntime> {
public:
    ScriptRuntime();
    ~ScriptRuntime() override;

    // The table that scripts know as _G.
    const Value& Globals() const { return m_globals; }
    // "DoSearch.DoSearch" among them; nil when that is no function. Asking for the same one again allocates nothing.
    Value FindFunction(std::string_view dottedName);
    // Leaves in the globals only the safe library and the offered classes. Functions that the program holds stay
    // callable.
    void ForgetScripts();
    // Dies at ForgetScripts: the owner of what must not outlast a change of MOD.
    Mortal& ScriptSet() { return *m_scriptSet; }
    // Hooks that had to be stopped since then.
    std::set<std::string> StoppedHooks;

    // Folders::ModChanges when the present scripts were loaded. Under another number nothing of theirs runs.
    int Mod() const { return m_mod; }
    bool IsInForce() const;

    // These throw ScriptError. Only source text compiles; errors show `name` as the file.
    Value Compile(const std::string& name, std::string_view text, const Value& environment);
    // Without results after a change of MOD.
    Values Call(const Value& function, Arguments arguments);
    Values CallBack(const Value& function, Arguments arguments);
    // For a script of the program's own. Scripts that the program calls meanwhile are limited as ever.
    Values CallWithoutLimits(const Value& function, Arguments arguments);

    std::string Traceback() const { return ScriptTraceback(Lua()); }
    size_t UsedBytes() const { return m_watchdog.UsedBytes(); }
    lua_State* Lua() const { return m_watchdog.Running; }

private:
    Values CallTimed(const Value& function, Arguments arguments, bool isCallBack);
    Values Run(const Value& function, Arguments arguments, bool isLimited);
    void StopHeavyFiles(const std::string& file, double seconds);
    template<class F> int Watched(F run);
    std::string FileOf(const Value& function) const;

    Watchdog m_watchdog;
    lua_State* m_mainThread;
    int m_explainer = 0; // in the registry
    int m_mod = 0;
    std::set<std::string> m_stoppedFiles; // their timers and handlers
    std::set<std::string> m_heavyFiles;   // all of theirs
    Value m_globals, m_lastFound;
    std::unique_ptr<Mortal> m_scriptSet;
};
