#pragma once
#include "engine/Files.h"

// The container of every compressed block: texts in packs, saved games, archives. Despite the names it only
// compresses. Safe to call from workers.
//
//   int32 77 | 5 bytes of LZMA properties, int64 size, 64 random bytes; all scrambled | LZMA stream without end marker
namespace Encryption {

// Beyond this nothing is packed or unpacked: a few kilobytes can claim, and deliver, gigabytes.
constexpr size_t LargestContentsBytes = 256 << 20;

// Nothing gives one zero byte.
Bytes Encrypt(std::string_view contents);

// Never fails: of a damaged container it gives what came before the damage. Nothing gives one zero byte.
Bytes Decrypt(std::string_view container);
// Exactly what Encrypt was given, or DamagedData; so also, before anything is unpacked, when that is longer.
Bytes DecryptStrict(std::string_view container, size_t longest = LargestContentsBytes);
// Only the first bytes, or all when there are fewer; DamagedData when the damage lies within them.
Bytes DecryptStart(std::string_view container, size_t bytes);

// The header's scrambler, its own inverse: reverses each whole block of 64 bytes and swaps the halves of its bytes.
Bytes IOSEncryption(Bytes bytes);

} // namespace Encryption
