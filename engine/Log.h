#pragma once
#include <exception>
#include <functional>
#include <string>
#include <string_view>

// The one way to report. Safe to call from workers.
namespace Log {

enum class Level { Debug, Info, Warning, Error };
using Sink = std::function<void(Level, std::string_view)>;

void Write(Level level, std::string_view text);
void Debug(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);

// While it lives, the sink hears every line. When nobody listens, warnings and errors go to the console.
class Listener {
public:
    explicit Listener(Sink sink);
    Listener(const Listener&) = delete;
    ~Listener();

private:
    Sink m_sink;
};

// While it lives, it is part of its thread's call stack.
class Call {
public:
    // `inside` names what has been called below it, each name followed by ".".
    explicit Call(std::string_view name, std::string (*inside)() = nullptr)
        : m_name(name), m_inside(inside), m_outer(s_innermost) {
        s_innermost = this;
    }
    Call(const Call&) = delete;
    ~Call() { s_innermost = m_outer; }

    // From the outermost inwards: "input.callback.script.Core.lua:12."
    static std::string Stack();

private:
    static inline thread_local constinit const Call* s_innermost = nullptr;
    std::string_view m_name;
    std::string (*m_inside)();
    const Call* m_outer;
};

} // namespace Log

// Runs the call; an exception ends only the call, and is logged as "where: what". Tells whether it came to its end.
template<class F> bool Guarded(std::string_view where, F&& call) {
    const Log::Call guarded(where);
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        Log::Error(std::string(where) + ": " + error.what());
        return false;
    }
}
