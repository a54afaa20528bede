/*
 * Hands reports to the sinks of the living listeners, one report at a time under a mutex. Warnings
 * and errors are shortened and made plain first. Call objects form a linked list per thread, from
 * which Stack builds its text without taking the mutex.
 */
#include "engine/Log.h"

#include "engine/PlainText.h"

#include <algorithm>
#include <cstdio>
#include <mutex>
#include <utility>
#include <vector>

namespace {

constexpr size_t LongestTextBytes = 4096; // of a warning or an error

struct Audience {
    // Recursive, so that a sink which itself reports something does not block its own thread.
    std::recursive_mutex mutex;
    std::vector<const Log::Sink*> sinks;
};

// Never freed: destructors of other statics may still report.
Audience& TheAudience() {
    static auto* audience = new Audience;
    return *audience;
}

// Between two characters.
std::string_view Shortened(std::string_view text) {
    // If a three-byte UTF-8 character starts at byte 4095, byte 4096 is a continuation byte; the
    // cut then moves back to 4095 and leaves the character out whole.
    size_t length = std::min(text.size(), LongestTextBytes);
    while (length > 0 && length < text.size() && (text[length] & 0xC0) == 0x80) --length;
    return text.substr(0, length);
}

} // namespace

void Log::Write(Level level, std::string_view text) {
    std::string plain;
    // The text is only a view, so `plain` has to live until the sinks have run.
    if (level >= Level::Warning) text = plain = PlainText(Shortened(text));
    auto& audience = TheAudience();
    std::lock_guard lock(audience.mutex);
    if (audience.sinks.empty() && level >= Level::Warning)
        std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
    for (const Sink* sink : audience.sinks) (*sink)(level, text);
}

void Log::Debug(std::string_view text) {
    Write(Level::Debug, text);
}

void Log::Warning(std::string_view text) {
    Write(Level::Warning, text);
}

void Log::Error(std::string_view text) {
    Write(Level::Error, text);
}

// Only the innermost that can look inside is asked: what it sees takes in the others'.
std::string Log::Call::Stack() {
    std::string stack;
    bool hasLooked = false;
    for (const Call* call = s_innermost; call; call = call->m_outer) {
        if (call->m_inside && !std::exchange(hasLooked, true)) stack.insert(0, call->m_inside());
        stack.insert(0, std::string(call->m_name) + '.');
    }
    return stack;
}

Log::Listener::Listener(Sink sink) : m_sink(std::move(sink)) {
    std::lock_guard lock(TheAudience().mutex);
    TheAudience().sinks.push_back(&m_sink);
}

Log::Listener::~Listener() {
    std::lock_guard lock(TheAudience().mutex);
    // Found by address, which is why a listener cannot be copied.
    std::erase(TheAudience().sinks, &m_sink);
}
