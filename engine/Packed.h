#pragma once
#include "engine/Files.h"

#include <span>
#include <type_traits>

// zlib's format, several times as fast as by zlib itself.
Bytes Deflate(std::string_view bytes, int level);
// False unless just so many bytes come out.
[[nodiscard]] bool Inflate(std::string_view packed, void* out, size_t size);

// Plain values that nobody needs for a while, in less room.
template<class T> class Packed {
    static_assert(std::is_trivially_copyable_v<T>);

public:
    Packed() = default;
    explicit Packed(std::span<const T> values)
        : m_count(values.size()),
          m_bytes(Deflate({reinterpret_cast<const char*>(values.data()), values.size_bytes()}, QuickestLevel)) {}

    size_t Count() const { return m_count; }
    // values: room for all of them.
    void UnpackTo(T* values) const {
        if (!Inflate(m_bytes, values, m_count * sizeof(T))) throw std::bad_alloc(); // they are our own, and whole
    }

private:
    static constexpr int QuickestLevel = 1;

    size_t m_count = 0;
    Bytes m_bytes;
};
