#pragma once
#include "engine/Handler.h"

// Room for one callback of the program and one of a script, so that a script that listens takes nothing away from
// the game. The program's is called first.
template<class... Args> class CallbackPair {
public:
    // An empty one clears both.
    void Set(Handler<Args...> handler) {
        if (!handler) *this = {};
        (handler.IsScript() ? m_script : m_native) = std::move(handler);
    }

    void operator()(Args... args) const {
        const Handler<Args...> script = m_script; // the first call may set new ones
        m_native(args...);
        script(args...);
    }

    explicit operator bool() const { return m_native || m_script; }
    bool HasNative() const { return bool(m_native); }

private:
    Handler<Args...> m_native, m_script;
};
