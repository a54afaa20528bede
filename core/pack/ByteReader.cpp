/*
 * Holds the checks that stop a wrong count, position or length before memory is read or reserved
 * by it.
 */
#include "core/pack/ByteReader.h"

#include <fmt/core.h>

int ByteReader::ReadCount(size_t leastBytesEach) {
    const int count = ReadInt32();
    // Left() no longer includes the count itself: 3 things of 8 bytes need 24 bytes after it.
    if (count < 0 || count * leastBytesEach > Left())
        throw DamagedData(fmt::format("数据已损坏：位置 {} 记有 {} 项，其后只有 {} 字节", m_position, count, Left()));
    return count;
}

void ByteReader::Seek(std::int64_t position) {
    // A negative position turns into a huge unsigned one and is refused too. The position just
    // behind the last byte is allowed.
    if (static_cast<std::uint64_t>(position) > m_bytes.size())
        throw DamagedData(fmt::format("数据已损坏：位置 {} 超出全长 {} 字节", position, m_bytes.size()));
    m_position = position;
}

void ByteReader::RefuseLength(std::int64_t length) const {
    throw DamagedData(fmt::format("数据不完整：位置 {} 应有 {} 字节，只有 {} 字节", m_position, length, Left()));
}

void ByteWriter::WriteCount(size_t count) {
    if (count > INT32_MAX) throw std::length_error("数据超过 2 GB, 无法写入");
    WriteInt32(static_cast<std::int32_t>(count));
}
