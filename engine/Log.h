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

} // namespace Log

// Runs the call; an exception ends only the call, and is logged as "where: what". Tells whether it came to its end.
template<class F> bool Guarded(std::string_view where, F&& call) {
    try {
        call();
        return true;
    } catch (const std::exception& error) {
        Log::Error(std::string(where) + ": " + error.what());
        return false;
    }
}
