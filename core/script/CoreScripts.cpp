// Vectors, timers, state machines, walks and the log, as scripts see them.
#include "core/Debugging.h"
#include "core/GameStatesManager.h"
#include "core/MovmentComponent.h"
#include "core/TimerManager.h"
#include "core/script/Bind.h"
#include "core/script/ScriptRuntime.h"
#include "engine/Clock.h"
#include "engine/Strings.h"

#include <fmt/core.h>

namespace {

// A script that sets two timers in each would double the time of every frame.
constexpr long MostTimers = 10'000;

// Ends with the scripts that made it, and its failure tells where it was made.
Callback Timed(const Value& function, const Value& array) {
    // No function gives an empty callback. Another wrong kind throws here, in the call that sets
    // the timer, not later when it is due.
    if (function.IsNil()) return {};
    Convert::FunctionIdentity(function);
    // Each callback holds a copy of this pointer, so its use count is the number of living
    // callbacks plus one for the static itself. Nothing has to be counted down: a callback that is
    // destroyed gives its place back. With 10,000 alive the count is 10,001 and the next one is
    // refused.
    static const auto counter = std::make_shared<char>();
    if (counter.use_count() > MostTimers) throw ScriptError("there are too many timers");
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    // The traceback is taken now, because the stack that set the timer is gone by the time the
    // function runs.
    return {runtime.ScriptSet(),
            [function, arguments = Convert::ArgumentArray(array), origin = runtime.Traceback(), counted = counter] {
                try {
                    function.CallBack(arguments);
                } catch (const ScriptError& error) {
                    throw ScriptError(error.what() + ("\nin a timer that was set" + origin));
                }
            }};
}

// A table with a `Name`, and with those of a state's methods that it needs. It falls silent at a change of MOD,
// and once it had to be stopped.
class ScriptState : public IState {
public:
    // Member reads m_lookUp and m_table. Fields are initialised in the order of their declaration,
    // so m_name has to stay below both.
    explicit ScriptState(Value table) : m_table(std::move(table)), m_name(Member("Name").Text()) {
        if (m_name.empty()) throw ScriptError("a state needs a Name");
    }

    // True once the script set is gone, or after Run has let go of it. AddState may then replace
    // this state.
    bool IsSilent() const { return !m_scriptSet; }

    std::string Name() const override { return m_name; }
    void OnEnter() override { Run("OnEnter"); }
    void OnExit() override { Run("OnExit"); }
    void Update() override { Run("Update"); }
    bool IfCanChangeToState(const IState& next) override {
        const Value nextState = Value::NewTable();
        nextState.Set("Name", next.Name());
        // Only an answer equal to false refuses the change. A missing method or a failed call
        // yields nil, which lets it pass, and a way out is open whatever the script answers.
        return Run("IfCanChangeToState", nextState) != Value(false) || next.IsWayOut();
    }

private:
    // Through its metatable too: states may share a class.
    Value Member(const char* name) const {
        // Looked up anew for each call, so a method that is replaced in the table takes effect. An
        // __index function may run here and throw.
        const Values found = m_lookUp.Call(Values{m_table, name});
        return found.empty() ? Value() : found[0];
    }

    // The try covers the whole body, so errors from the lookup are caught as well. A failure is
    // logged and answered with nil, and does not reach the state machine.
    Value Run(const char* method, const Value& argument = {}) try {
        const Value function = m_scriptSet ? Member(method) : Value();
        // The table goes first, as the `self` of a method written with a colon. A method that the
        // table lacks counts as one that returns nothing.
        const Values results = function ? function.CallBack(Values{m_table, argument}) : Values();
        return results.empty() ? Value() : results[0];
    } catch (const ScriptError& error) {
        Log::Error(m_name + "." + method + ": " + error.what());
        // An ordinary error leaves the state active, and its methods are tried again at the next
        // call. Only a stop silences it for good.
        if (dynamic_cast<const ScriptStopped*>(&error)) m_scriptSet = {};
        return {};
    }

    // Taken when the state is made, which ties it to the scripts of that moment and not to a later
    // set.
    Ref<Mortal> m_scriptSet = ScriptRuntime::Instance().ScriptSet();
    Value m_lookUp = ScriptRuntime::Instance().Compile("state", "local t, k = ... return t[k]", Value::NewTable());
    Value m_table;
    std::string m_name;
};

void AddState(StateManager& manager, const Value& given) {
    const auto state =
        given.IsTable() ? std::make_shared<ScriptState>(given) : Convert::Element<std::shared_ptr<IState>>(given);
    const auto former = std::dynamic_pointer_cast<ScriptState>(manager.GetState(state->Name()));
    // A silent state would keep its name occupied, so it is removed before the new one is added.
    // One that is still active is left for the manager to deal with.
    if (former && former->IsSilent()) manager.RemoveState(state->Name());
    manager.AddState(state);
}

// The game's own screens may be all that leads out of the MOD.
bool IsGamesOwn(const StateManager& manager, const std::string& name) {
    const auto state = manager.GetState(name);
    // An unknown name, a state made from a script table, and any state of a manager that is not a
    // GameStatesManager all give false.
    return state && dynamic_cast<const GameStatesManager*>(&manager) && !std::dynamic_pointer_cast<ScriptState>(state);
}

void RemoveState(StateManager& manager, const std::string& name) {
    if (IsGamesOwn(manager, name)) throw ScriptError(name + " is the game's own and stays");
    manager.RemoveState(name);
}

void SetCurrentState(StateManager& manager, std::shared_ptr<IState> state) {
    // Null passes this check and leaves the manager without a current state.
    if (state && IsGamesOwn(manager, state->Name()))
        throw ScriptError(state->Name() + " is the game's own: use ChangeState");
    manager.CurrentState = state;
}

// By its name, or by a state of that name.
void ChangeState(StateManager& manager, const Value& state) {
    // All three forms come down to a name, and only that reaches the manager, not the table or
    // object that was handed in.
    if (state.GetKind() == Value::Kind::Text) return manager.ChangeState(state.Text());
    if (state.IsTable()) return manager.ChangeState(state["Name"].Text());
    manager.ChangeState(Convert::Element<std::shared_ptr<IState>>(state)->Name());
}

// Long lines are cut before anything is done with them.
std::string Line(const Value& text) {
    // Gives a pointer to the text in place, so only the part that is kept gets copied.
    const auto* whole = text.If<std::string>();
    return whole ? whole->substr(0, Watchdog::LongestTextBytes) : text.Text();
}

// With "{0}", "{1}", ... replaced by the array's values.
std::string Formatted(const Value& format, const Value& array) {
    const Values arguments = Convert::ArgumentArray(array);
    const std::string whole = Line(format);
    std::string text;
    // "{1} of {0}" with the values 3 and "a" becomes "a of 3". The length is tested before each
    // step, so the last value inserted may carry the text past the limit by up to one line.
    for (std::string_view rest = whole; !rest.empty() && text.size() < Watchdog::LongestTextBytes;) {
        // Five characters hold at most a three-digit placeholder such as "{123}". With no brace
        // among them the result is npos, which fails the test for less than 5.
        const size_t closing = rest.substr(0, 5).find('}');
        const auto number =
            rest[0] == '{' && closing < 5 ? ParseNumber<size_t>(rest.substr(1, closing - 1)) : std::nullopt;
        const bool isPlaceholder = number && *number < arguments.size();
        // Inserted text goes straight to the output and is not searched for placeholders again. A
        // brace that starts no valid placeholder is copied like any other character, so "{7}" with
        // two values stays as written.
        text += isPlaceholder ? Line(arguments[*number]) : rest.substr(0, 1);
        rest.remove_prefix(isPlaceholder ? closing + 1 : 1);
    }
    return text;
}

// The second argument is a level, or an array to format with, which makes the line an error.
void WriteLog(const Value& message, const Value& more) {
    if (more.IsTable()) return Log::Error(Formatted(message, more));
    // Nil and false both mean the debug level.
    const int level = more ? FromValue<int>(more) : Debugging::LV_DEBUG;
    // A level outside the range writes nothing and raises no error.
    if (level < Debugging::LV_DEBUG || level > Debugging::LV_ERROR) return;
    const Vec3* place = message.If<Vec3>();
    Log::Write(Log::Level(level), place ? fmt::format("x={},y={},z={}", place->x, place->y, place->z) : Line(message));
}

} // namespace

SCRIPT_MORE(Vector3) {
    script.Add("New", [](float x, float y, float z) { return Vec3{x, y, z}; });
    // Made anew at each read, and vectors travel by value, so a script cannot alter the constant
    // for others.
    script.Field("zero", [] { return Vec3{}; });
    script.Field("one", [] { return Vec3{1, 1, 1}; });
    script.Field("x", [](Vec3 vector) { return vector.x; });
    script.Field("y", [](Vec3 vector) { return vector.y; });
    script.Field("z", [](Vec3 vector) { return vector.z; });
    script.Field("Length", [](Vec3 vector) { return vector.Length(); });
}

SCRIPT_MORE(Vector2) {
    script.Add("New", [](float x, float y) { return Vec2{x, y}; });
}

SCRIPT_MORE(Time) {
    script.Field("GameSeconds", [] { return Time::Now(Clock::Game); });
    script.Field("RealSeconds", [] { return Time::Now(Clock::Real); });
    script.Field("GameDelta", [] { return Time::Delta(Clock::Game); });
    script.Field("RealDelta", [] { return Time::Delta(Clock::Real); });
    script.Field("Scale", Time::Scale);
}

SCRIPT_CLASS(Timer)
SCRIPT_CLASS(TimerManager)
SCRIPT_MORE(TimerManager) {
    script.Method("AddTimer", [](TimerManager& self, float duration, int loop, bool beScale, Value call, Value args) {
        // Timed runs before the manager is called, so a wrong function or too many timers throws
        // before any timer exists.
        return self.AddTimer(duration, loop, beScale, Timed(call, args));
    });
    script.Method("WaitForSeconds", [](TimerManager& self, float seconds, Value call, Value args) {
        return self.WaitForSeconds(seconds, Timed(call, args));
    });
    script.Method("WaitForEndOfFrame",
                  [](TimerManager& self, Value call, Value args) { self.WaitForEndOfFrame(Timed(call, args)); });
    script.Method(
        "Yield", [](TimerManager& self, int frames, Value call, Value args) { self.Yield(frames, Timed(call, args)); });
    script.Alias("Initialize", "UnInitialize");
    script.Alias("WaitEndOfFrame", "WaitForEndOfFrame");
    using MaybeTimer = std::optional<TimerManager::TimerPtr>;
    // The optional lets a script pass nil, which reaches the manager as a null timer in place of
    // an error about the kind.
    script.Method("Stop", [](TimerManager& self, MaybeTimer timer) { self.Stop(timer.value_or(nullptr)); });
    script.Method("Pause", [](TimerManager& self, MaybeTimer timer) { self.Pause(timer.value_or(nullptr)); });
    script.Method("Resume", [](TimerManager& self, MaybeTimer timer) { self.Resume(timer.value_or(nullptr)); });
}

SCRIPT_CLASS(IState)
SCRIPT_CLASS(MovmentComponent)
SCRIPT_CLASS(StateManager)
SCRIPT_CLASS(GameStatesManager, StateManager)
SCRIPT_MORE(StateManager) {
    script.Constructor<StateManager>();
    script.Add("Initialize", [](Arguments) {}); // states come by AddState
    script.Method("AddState", AddState);
    script.Method("RemoveState", RemoveState);
    script.Method("ChangeState", ChangeState);
    script.Field("CurrentName", &StateManager::CurrentName);
    // Assignment goes through SetCurrentState, which refuses the game's own states. Reading has no
    // such check.
    script.Field(
        "CurrentState", [](StateManager& self) { return self.CurrentState; }, SetCurrentState);
}

SCRIPT_NAMESPACE(Debugging, LV_DEBUG, LV_INFO, LV_WARING, LV_ERROR, LV_NONE, GetLogPath, CurrentDebugLevel, IsValid,
                 WriteInTxt)
SCRIPT_MORE(Debugging) {
    script.Add("Log", WriteLog);
    script.Add("SetFilterWords", [] {}); // only errors are kept, and none of them is filtered out
    // Without an array the placeholders stay as they are. A single value that is no table serves
    // as "{0}".
    script.Add("LogWarning", [](const Value& message, const Value& args) { Log::Warning(Formatted(message, args)); });
    script.Add("LogError", [](const Value& message, const Value& args) { Log::Error(Formatted(message, args)); });
}

SCRIPT_MORE(Utility) {
    script.Add("GetLuaTableCount", [](Value table) { return table.Count(); });
}
