#pragma once
#include "engine/Files.h"

#include <bit>
#include <cstdint>
#include <cstring>
#include <stdexcept>

static_assert(std::endian::native == std::endian::little, "numbers in files are copied as they lie in memory");

// What was read is not what its format promises. The text is for the player.
struct DamagedData : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The one reader of binary files. Every size and count is checked against the bytes that exist; what does not fit
// throws DamagedData. Numbers are little-endian. It does not keep the bytes alive.
class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : m_bytes(bytes) {}
    explicit ByteReader(Bytes&&) = delete;

    template<class Number> Number Read() {
        static_assert(std::is_arithmetic_v<Number> && !std::is_same_v<Number, bool>);
        Number number;
        std::memcpy(&number, ReadBytes(sizeof number).data(), sizeof number);
        return number;
    }
    std::int32_t ReadInt32() { return Read<std::int32_t>(); }
    std::int64_t ReadInt64() { return Read<std::int64_t>(); }
    // A 32-bit count of bytes, then those.
    std::string ReadString() { return std::string(ReadBytes(ReadInt32())); }
    // A 32-bit count of things that follow and take at least this many bytes each: safe to reserve memory by.
    int ReadCount(size_t leastBytesEach = 1);

    std::string_view ReadBytes(std::int64_t length) {
        if (static_cast<std::uint64_t>(length) > Left()) RefuseLength(length);
        m_position += length;
        return {m_bytes.data() + m_position - length, static_cast<size_t>(length)};
    }
    std::string_view ReadRest() { return ReadBytes(Left()); }

    void Seek(std::int64_t position);
    size_t Left() const { return m_bytes.size() - m_position; }
    bool AtEnd() const { return Left() == 0; }

private:
    [[noreturn]] void RefuseLength(std::int64_t length) const;

    std::string_view m_bytes;
    size_t m_position = 0;
};

// Writes what ByteReader reads.
class ByteWriter {
public:
    template<class Number> void Write(Number number) {
        static_assert(std::is_arithmetic_v<Number>);
        m_bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
    }
    void WriteInt32(std::int32_t number) { Write(number); }
    void WriteInt64(std::int64_t number) { Write(number); }
    void WriteString(std::string_view text) {
        WriteCount(text.size());
        WriteBytes(text);
    }
    // Throws for one that 32 bits cannot hold.
    void WriteCount(size_t count);
    void WriteBytes(std::string_view bytes) { m_bytes.append(bytes); }

    const Bytes& Written() const { return m_bytes; }
    Bytes Take() { return std::move(m_bytes); }

private:
    Bytes m_bytes;
};
