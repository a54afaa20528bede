#pragma once
#include "engine/Log.h"
#include "engine/Ref.h"

#include <array>
#include <atomic>
#include <cstring>
#include <functional>
#include <memory>
#include <optional>

// Tells two handlers apart: the bits of a function's or method's address, or a number given out once.
struct HandlerKey {
    std::array<std::uintptr_t, 2> bits{};
    bool isScript = false;

    bool operator==(const HandlerKey&) const = default;

    template<class F> static HandlerKey Of(const F& function) {
        HandlerKey key;
        if constexpr (std::is_member_function_pointer_v<F> || std::is_pointer_v<F>) {
            std::memcpy(key.bits.data(), &function, sizeof function);
        } else {
            key.bits[1] = ++s_lambdas;
        }
        return key;
    }

private:
    static inline std::atomic<std::uintptr_t> s_lambdas;
};

// A native or a script function that is called back later. It may leave out all the arguments.
//   {this, &Panel::OnBack}      a method; equal to every other handler made from the same two
//   {this, [this] { ... }}      a lambda; equal to its own copies only
//   [name] { ... }              without an owner: it must capture nothing that can die
// A handler whose owner has died is empty. Calling an empty one does nothing; an exception ends only the call.
// Copies share the function, and with it what a mutable lambda remembers.
template<class... Args> class Handler {
    using Function = std::function<void(Args...)>;
    template<class F> static constexpr bool Fits = std::is_invocable_v<F&, Args...> || std::is_invocable_v<F&>;

public:
    Handler() = default;
    Handler(std::nullptr_t) {}

    template<class F>
        requires(!std::same_as<F, Handler> && Fits<F>)
    Handler(F function) : m_key(HandlerKey::Of(function)), m_call(Share(Wrap(std::move(function)))) {}

    template<class F>
        requires Fits<F>
    Handler(Ref<Mortal> owner, F function) : Handler(std::move(function)) {
        m_owner = owner;
    }

    template<std::derived_from<Mortal> T, class Method>
        requires std::is_member_function_pointer_v<Method>
    Handler(T* owner, Method method) : m_key(HandlerKey::Of(method)), m_owner(owner) {
        m_call = Share([owner, method]([[maybe_unused]] Args... args) {
            if constexpr (std::is_invocable_v<Method, T*, Args...>)
                (owner->*method)(args...);
            else
                (owner->*method)();
        });
    }

    // For the script binder: `function` is what identifies the script's function, `scripts` lives as long as they do.
    static Handler OfScript(Ref<Mortal> scripts, const void* function, Function call) {
        Handler handler;
        handler.m_owner = scripts;
        handler.m_key = HandlerKey::Of(function);
        handler.m_key.isScript = true;
        handler.m_call = Share(std::move(call));
        return handler;
    }

    // False when it threw. The call may replace or destroy this handler.
    bool operator()(Args... args) const {
        if (!*this) return true;
        return Guarded("callback", [&, call = m_call] { (*call)(args...); });
    }

    explicit operator bool() const { return m_call && !IsOrphan(); }
    bool operator==(const Handler& other) const { return m_key == other.m_key && m_owner == other.m_owner; }
    bool IsScript() const { return m_key.isScript; }
    bool IsOrphan() const { return m_owner && !*m_owner; }

private:
    static std::shared_ptr<Function> Share(Function function) {
        return function ? std::make_shared<Function>(std::move(function)) : nullptr;
    }

    template<class F> static Function Wrap(F function) {
        if constexpr (std::is_invocable_v<F&, Args...>)
            return function;
        else
            return [function = std::move(function)](Args...) mutable { function(); };
    }

    HandlerKey m_key;
    std::optional<Ref<Mortal>> m_owner;
    std::shared_ptr<Function> m_call; // a call holds on to it, without allocating
};

using Callback = Handler<>;
