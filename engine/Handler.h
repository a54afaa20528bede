#pragma once
#include "engine/Log.h"
#include "engine/Ref.h"

#include <array>
#include <atomic>
#include <cstring>
#include <functional>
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
template<class... Args> class Handler {
    template<class F> static constexpr bool Fits = std::is_invocable_v<F&, Args...> || std::is_invocable_v<F&>;

public:
    Handler() = default;
    Handler(std::nullptr_t) {}

    template<class F>
        requires(!std::same_as<F, Handler> && Fits<F>)
    Handler(F function) : m_key(HandlerKey::Of(function)), m_call(Wrap(std::move(function))) {}

    template<class F>
        requires Fits<F>
    Handler(Ref<Mortal> owner, F function) : Handler(std::move(function)) {
        m_owner = owner;
    }

    template<std::derived_from<Mortal> T, class Method>
        requires std::is_member_function_pointer_v<Method>
    Handler(T* owner, Method method) : m_key(HandlerKey::Of(method)), m_owner(owner) {
        m_call = [owner, method]([[maybe_unused]] Args... args) {
            if constexpr (std::is_invocable_v<Method, T*, Args...>)
                (owner->*method)(args...);
            else
                (owner->*method)();
        };
    }

    // For the script binder: `function` is what identifies the script's function.
    static Handler OfScript(const void* function, std::function<void(Args...)> call) {
        Handler handler;
        handler.m_key = HandlerKey::Of(function);
        handler.m_key.isScript = true;
        handler.m_call = std::move(call);
        return handler;
    }

    // False when it threw. Works on a copy, so the call may replace or destroy this handler.
    bool operator()(Args... args) const {
        if (!*this) return true;
        return Guarded("callback", [&, call = m_call] { call(args...); });
    }

    explicit operator bool() const { return m_call && !IsOrphan(); }
    bool operator==(const Handler& other) const { return m_key == other.m_key && m_owner == other.m_owner; }
    bool IsScript() const { return m_key.isScript; }
    bool IsOrphan() const { return m_owner && !*m_owner; }

private:
    template<class F> static std::function<void(Args...)> Wrap(F function) {
        if constexpr (std::is_invocable_v<F&, Args...>)
            return function;
        else
            return [function = std::move(function)](Args...) mutable { function(); };
    }

    HandlerKey m_key;
    std::optional<Ref<Mortal>> m_owner;
    std::function<void(Args...)> m_call;
};

using Callback = Handler<>;
