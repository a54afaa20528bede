#pragma once
#include "engine/Files.h"

// AES-256 in CBC mode under a key derived from a pass word. Salt, vector and the pass words below ship with the
// program: they keep files from casual editing and guard no secret. Changing one makes every stored file unreadable.
// Safe to call from workers.
namespace AES {

constexpr std::string_view PackPassword = "Qin7Chu3Wei";
constexpr std::string_view ScriptPassword = "HezongLianheng333";

// Both throw for empty bytes or an empty pass word.
Bytes AESEncrypt(std::string_view clear, std::string_view password);
// DamagedData for a wrong pass word or altered bytes, as far as the padding tells: check what comes out.
Bytes AESDecrypt(std::string_view cipher, std::string_view password);

} // namespace AES
