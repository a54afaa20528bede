#pragma once
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <functional>

// Names one Mortal for the whole run: a later one never gets the same id. 0 is none.
using LifeId = std::uint64_t;

// What a Ref can point to: objects, components, and whatever else owns handlers, jobs or tweens.
// Belongs to the main thread.
class Mortal {
public:
    Mortal();
    Mortal(const Mortal&) = delete;
    Mortal& operator=(const Mortal&) = delete;
    virtual ~Mortal();

    LifeId Id() const { return m_id; }
    bool IsAlive() const { return Find(m_id); }
    static Mortal* Find(LifeId id);

protected:
    // From now on every Ref to this answers "none", though the memory is still there.
    void Die();

private:
    LifeId m_id;
};

[[noreturn]] void ThrowDeadRef();

// The only way to keep an object or component. It is none from the moment of the destroy call; using it then throws.
template<class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : m_id(target ? target->Id() : 0) {}
    Ref(T& target) : m_id(target.Id()) {}
    template<class U>
        requires std::convertible_to<U*, T*>
    Ref(Ref<U> other) : m_id(other.Id()) {}

    T* Get() const { return static_cast<T*>(Mortal::Find(m_id)); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* target = Get();
        if (!target) ThrowDeadRef();
        return *target;
    }
    explicit operator bool() const { return Mortal::Find(m_id); }

    // Stays the same after the target's death, so that it can serve as a key.
    LifeId Id() const { return m_id; }
    bool operator==(const Ref&) const = default;
    bool operator==(std::nullptr_t) const = delete; // a dead Ref is none too: test it as a bool

private:
    LifeId m_id = 0;
};

template<class T> struct std::hash<Ref<T>> {
    size_t operator()(Ref<T> ref) const { return std::hash<LifeId>{}(ref.Id()); }
};
