#pragma once
#include "engine/Ref.h"

#include <memory>

// A std::shared_ptr to what scripts may have taken away, or never made. Using it when there is none throws, like a Ref.
template<class T> class Shared : public std::shared_ptr<T> {
public:
    using std::shared_ptr<T>::shared_ptr;
    Shared() = default;
    Shared(std::shared_ptr<T> other) : std::shared_ptr<T>(std::move(other)) {}

    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!this->get()) ThrowDeadRef();
        return *this->get();
    }
};
