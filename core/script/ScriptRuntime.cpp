/*
 * Owns the interpreter and takes every call of the game into script code. Compile turns source
 * into a function with a given environment, and Run calls a function under lua_pcall, turning Lua
 * errors into C++ exceptions. Both go through Watched where limits apply. Call and CallBack share
 * CallTimed, which charges the time to the function's file and shuts out files that take too much.
 * ForgetScripts empties the globals table for a new set of scripts, after which functions of an
 * earlier set are no longer run.
 */
#include "core/script/ScriptRuntime.h"

#include "core/Folders.h"
#include "core/script/Bridge.h"
#include "core/script/Sandbox.h"
#include "engine/Log.h"
#include "engine/Strings.h"

#include <lua.hpp>

#include <chrono>

namespace {

// Some sources take the compiler quadratic time, so it gets them in pieces, with a look at the clock before each.
constexpr size_t SourcePieceBytes = 512;

// The game calls few hooks in a frame, but timers may be many.
constexpr double ShortHookSeconds = 2e-5;

const char* ReadSource(lua_State* lua, void* source, size_t* size) {
    auto& rest = *static_cast<std::string_view*>(source);
    // A piece of size 0 ends the source for lua_load, so an exceeded limit cuts the compiling
    // short. Otherwise 1200 bytes go as 512, 512, 176 and 0.
    const std::string_view piece = rest.substr(0, Watchdog::Of(lua).IsExceeded() ? 0 : SourcePieceBytes);
    rest.remove_prefix(piece.size());
    *size = piece.size();
    return piece.data();
}

// The interpreter cuts a long file name to "...end of it".
bool NamesItsPlace(std::string_view message) {
    // A place looks like "Core.lua:12:", a colon with a digit after it. When there is no further
    // colon, find gives npos, which is beyond LUA_IDSIZE and ends the loop.
    for (size_t colon = message.find(':'); colon < LUA_IDSIZE; colon = message.find(':', colon + 1))
        if (colon + 1 < message.size() && std::isdigit(static_cast<unsigned char>(message[colon + 1]))) return true;
    return false;
}

// Runs where an error is raised, while the script's calls are still on the stack.
int Explain(lua_State* lua) {
    const Watchdog::Lift lift(Watchdog::Of(lua));
    // A script may raise any value, a table for instance; then only its type can be told.
    std::string message =
        lua_isstring(lua, 1) ? lua_tostring(lua, 1) : std::string("the script failed with a ") + luaL_typename(lua, 1);
    if (!NamesItsPlace(message)) message = ScriptPlace(lua) + message;
    Bridge::Push(lua, message + ScriptTraceback(lua, 1));
    return 1;
}

[[noreturn]] void ThrowErrorOnTop(lua_State* lua) {
    throw ScriptError(lua_isstring(lua, -1) ? lua_tostring(lua, -1) : "the script failed");
}

std::string RunningLines() {
    std::string lines;
    for (const std::string& line : SplitTrimmed(ScriptRuntime::Instance().Traceback(), '\n'))
        lines.insert(0, line.substr(line.find(' ') + 1) + '.');
    return lines;
}

} // namespace

ScriptRuntime::ScriptRuntime() : m_mainThread(m_watchdog.NewState()) {
    Bridge::Open(m_mainThread, *this);
    Sandbox::Open(m_mainThread);
    lua_pushcfunction(m_mainThread, Explain);
    m_explainer = luaL_ref(m_mainThread, LUA_REGISTRYINDEX);
    lua_newtable(m_mainThread);
    m_globals = Bridge::Read(m_mainThread, -1);
    lua_pop(m_mainThread, 1);
    // Comes last, because it fills the globals table made just above.
    ForgetScripts();
}

ScriptRuntime::~ScriptRuntime() {
    Die();
    lua_close(m_mainThread);
}

Value ScriptRuntime::FindFunction(std::string_view dottedName) {
    lua_State* lua = Lua();
    const Bridge::StackMark mark(lua);
    Bridge::Push(lua, m_globals);
    // "A.B.C" looks up A in the globals, B in that and C in that, leaving one value on the stack
    // each time. A part that isn't a table ends the search with nil.
    for (size_t start = 0, end = 0; start <= dottedName.size(); start = end + 1) {
        if (!lua_istable(lua, -1)) return {};
        end = std::min(dottedName.find('.', start), dottedName.size());
        lua_pushlstring(lua, dottedName.data() + start, end - start);
        // Raw, so that looking for a function runs no metamethod of a script.
        lua_rawget(lua, -2);
        lua_remove(lua, -2);
    }
    if (!lua_isfunction(lua, -1)) return {};
    // The same function found again gives the same Value, without reading it from the interpreter
    // anew.
    if (m_lastFound.IsNil() || m_lastFound.IfHeld()->Identity != lua_topointer(lua, -1))
        m_lastFound = Bridge::Read(lua, -1);
    return m_lastFound;
}

void ScriptRuntime::ForgetScripts() {
    m_mod = Folders::ModChanges();
    // The former Mortal dies here, so whatever asks for its life learns that its scripts are gone.
    m_scriptSet = std::make_unique<Mortal>();
    StoppedHooks.clear();
    if (!Untrusted::IsRunning()) { // no script pardons itself
        m_stoppedFiles.clear();
        m_heavyFiles.clear();
    }
    lua_State* lua = Lua();
    const Bridge::StackMark mark(lua);
    Bridge::Push(lua, m_globals);
    lua_pushnil(lua);
    lua_setmetatable(lua, -2);
    // The table is emptied in place, as m_globals goes on referring to it. lua_next needs the key
    // left on the stack, so a copy of it is used for the removal. Lua allows setting existing
    // fields to nil during a traversal, but not adding new ones.
    for (lua_pushnil(lua); lua_next(lua, -2);) {
        lua_pop(lua, 1);
        lua_pushvalue(lua, -1);
        lua_pushnil(lua);
        lua_rawset(lua, -4);
    }
    Sandbox::Fill(lua);
    Bridge::AddClasses(lua);
    lua_gc(lua, LUA_GCCOLLECT, 0);
}

// Gives the status of `run`, unless a limit was exceeded.
template<class F> int ScriptRuntime::Watched(F run) {
    bool isOutermost = false;
    {
        // The watch has to end before the complaint is thrown, yet only while it exists can it
        // tell whether it is the outermost.
        const Watchdog::Watch watch(m_watchdog);
        const int status = run();
        if (m_watchdog.Complaint().empty()) return status;
        isOutermost = watch.IsOutermost();
    }
    const std::string complaint = m_watchdog.Complaint();
    // The steps may have been spent by the script that waits for this one.
    if (!isOutermost) throw ScriptError(complaint);
    // Frees what the stopped run left behind. ScriptStopped, unlike a plain ScriptError, makes
    // CallTimed mark the file as stopped.
    lua_gc(Lua(), LUA_GCCOLLECT, 0);
    throw ScriptStopped(complaint);
}

Value ScriptRuntime::Compile(const std::string& name, std::string_view text, const Value& environment) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    // Nothing checks compiled chunks, and a forged one can do anything.
    if (text.starts_with(LUA_SIGNATURE[0])) throw ScriptError(name + ": is compiled; only source text is run");
    lua_State* lua = Lua();
    const Bridge::StackMark mark(lua);
    // The "@" tells Lua that the chunk's name is a file name; FileOf relies on this one character.
    if (Watched([&] { return lua_load(lua, ReadSource, &text, ("@" + name).c_str()); })) ThrowErrorOnTop(lua);
    Bridge::Push(lua, environment);
    lua_setfenv(lua, -2);
    return Bridge::Read(lua, -1);
}

Values ScriptRuntime::Call(const Value& function, Arguments arguments) {
    return CallTimed(function, arguments, false);
}

Values ScriptRuntime::CallBack(const Value& function, Arguments arguments) {
    // Callbacks of a stopped file are dropped without an error, while Call still runs its
    // functions unless the file is also a heavy one.
    if (!m_stoppedFiles.empty() && m_stoppedFiles.contains(FileOf(function))) return {};
    return CallTimed(function, arguments, true);
}

// Whatever way the game comes to a script's function, it passes here.
Values ScriptRuntime::CallTimed(const Value& function, Arguments arguments, bool isCallBack) {
    // The function belongs to an earlier set of scripts, so the call quietly gives no results.
    if (function.IfHeld()->Mod != Folders::ModChanges()) return {};
    if (!m_heavyFiles.empty() && m_heavyFiles.contains(FileOf(function)))
        throw ScriptStopped(FileOf(function) + " was stopped");
    // An inner call's time is already within that of the outermost, so counting both would charge
    // it twice.
    const bool isOutermost = !Untrusted::IsRunning();
    const auto start = std::chrono::steady_clock::now(); // costs no system call, as the processor's clock does
    const auto countTime = [&] {
        if (!isOutermost) return;
        const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
        // A direct call of up to 20 microseconds isn't charged, but a callback is, however short.
        if (isCallBack || seconds.count() > ShortHookSeconds) StopHeavyFiles(FileOf(function), seconds.count());
    };
    try {
        Values results = Run(function, arguments, true);
        countTime();
        return results;
    } catch (const ScriptError& error) {
        if (dynamic_cast<const ScriptStopped*>(&error)) m_stoppedFiles.insert(FileOf(function));
        // A failed call has used its time too, so it is charged before the error goes on.
        countTime();
        throw;
    }
}

void ScriptRuntime::StopHeavyFiles(const std::string& file, double seconds) {
    for (const std::string& heavy : m_watchdog.Overdrawn(file, seconds)) {
        // Being in both sets silences the file's callbacks and makes Call throw.
        m_stoppedFiles.insert(heavy);
        m_heavyFiles.insert(heavy);
        Log::Error(heavy + ": scripts take more than half of the game's time, so these were stopped");
    }
}

bool ScriptRuntime::IsInForce() const {
    return m_mod == Folders::ModChanges();
}

std::string ScriptRuntime::FileOf(const Value& function) const {
    const Bridge::StackMark mark(Lua());
    Bridge::Push(Lua(), function);
    lua_Debug about{};
    // The ">" takes the function from the stack, so no call has to be running.
    lua_getinfo(Lua(), ">S", &about);
    return about.source + 1;
}

Values ScriptRuntime::CallWithoutLimits(const Value& function, Arguments arguments) {
    return Run(function, arguments, false);
}

Values ScriptRuntime::Run(const Value& function, Arguments arguments, bool isLimited) {
    const Log::Call running("script", RunningLines);
    lua_State* lua = Lua();
    const Bridge::StackMark mark(lua, arguments.size());
    // Lies below the function and its arguments, because lua_pcall takes those off and needs the
    // handler's index to stay valid.
    lua_rawgeti(lua, LUA_REGISTRYINDEX, m_explainer);
    const int explainer = lua_gettop(lua);
    Bridge::Push(lua, function);
    for (const Value& argument : arguments) Bridge::Push(lua, argument);
    const auto call = [&] { return lua_pcall(lua, arguments.size(), LUA_MULTRET, explainer); };
    if (isLimited ? Watched(call) : call()) ThrowErrorOnTop(lua);
    // How many results there are is known only now, so room for them can't be asked for earlier.
    // They begin just above the explainer: with that at 1 and three results, 2 to 4 are read.
    const Bridge::StackMark roomForReading(lua);
    return Bridge::ReadAll(lua, explainer + 1, lua_gettop(lua));
}
