#pragma once
#include "engine/Ref.h"
#include "engine/Untrusted.h"

#include <memory>

void KeepThisFrame(std::shared_ptr<const void> object);
void FreeKept(); // for the frame

// A std::shared_ptr to what scripts may take away at any time, or never make. Using it when there is none throws, like
// a Ref. What a script takes away lives until the end of the frame: the code that has called it may be at work on it.
template<class T> class Shared : public std::shared_ptr<T> {
public:
    using std::shared_ptr<T>::shared_ptr;
    Shared() = default;
    Shared(std::shared_ptr<T> other) : std::shared_ptr<T>(std::move(other)) {}
    Shared(const Shared&) = default;
    Shared(Shared&&) noexcept = default;
    ~Shared() {
        if (Untrusted::IsRunning() && this->use_count() == 1) KeepThisFrame(std::move(*this));
    }
    Shared& operator=(Shared other) noexcept {
        this->swap(other);
        return *this;
    }

    T* operator->() const { return &**this; }
    auto& operator*() const {
        if (!this->get()) ThrowDeadRef();
        return *this->get();
    }
};
