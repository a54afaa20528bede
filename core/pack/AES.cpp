/*
 * Encrypts and decrypts whole byte strings with AES-256 in CBC mode, under a key derived from a
 * password. Both directions share RunCipher, which throws on empty input or an empty password and
 * returns nothing when OpenSSL fails. The public methods turn that into an exception.
 */
#include "core/pack/AES.h"

#include "core/pack/ByteReader.h"

#include <array>
#include <climits>
#include <map>
#include <memory>
#include <mutex>
#include <openssl/evp.h>

namespace {

constexpr int BlockBytes = 16, KeyBytes = 32, KeyRounds = 1000;
// Data can be decrypted only with the salt, vector and rounds it was encrypted with, so changing
// one makes existing packs unreadable.
constexpr unsigned char Salt[BlockBytes] = {0x6B, 0xE1, 0x3A, 0x94, 0x0C, 0xD7, 0x58, 0xB2,
                                            0x27, 0x8F, 0xF0, 0x41, 0xA6, 0x1D, 0xC9, 0x73};
constexpr unsigned char Vector[BlockBytes] = {0xD2, 0x45, 0x9B, 0x10, 0x7E, 0xAC, 0x33, 0xE8,
                                              0x5F, 0x06, 0xB9, 0x64, 0xCA, 0x81, 0x2D, 0xF7};

using Key = std::array<unsigned char, KeyBytes>;

std::optional<Key> DeriveKey(std::string_view password) {
    Key key;
    const bool done =
        PKCS5_PBKDF2_HMAC_SHA1(password.data(), password.size(), Salt, BlockBytes, KeyRounds, KeyBytes, key.data());
    return done ? std::optional(key) : std::nullopt;
}

// Deriving one takes a fifth of the time to open a pack, and the MOD's pack is mostly a copy of the built-in one.
std::optional<Key> KeyFor(std::string_view password) {
    static std::mutex lock;
    static std::map<std::string, std::optional<Key>, std::less<>> derived;
    // Held while deriving as well, so threads that ask for the same password derive it once.
    const std::lock_guard guard(lock);
    const auto found = derived.find(password);
    return found != derived.end() ? found->second : derived.emplace(password, DeriveKey(password)).first->second;
}

std::optional<Bytes> RunCipher(std::string_view input, std::string_view password, bool encrypt) {
    if (input.empty()) throw DamagedData(encrypt ? "明文不得为空" : "密文不得为空");
    if (password.empty()) throw DamagedData("密钥不得为空");
    // OpenSSL takes lengths as int, and the padded output must fit one too.
    if (input.size() > INT_MAX - BlockBytes) return std::nullopt;

    const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> cipher(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes when encrypting, so one spare block is enough.
    Bytes output(input.size() + BlockBytes, '\0');
    const auto* in = reinterpret_cast<const unsigned char*>(input.data());
    auto* out = reinterpret_cast<unsigned char*>(output.data());
    const std::optional<Key> key = KeyFor(password);
    int body = 0, end = 0;
    const bool done = cipher && key &&
                      EVP_CipherInit_ex(cipher.get(), EVP_aes_256_cbc(), nullptr, key->data(), Vector, encrypt) &&
                      EVP_CipherUpdate(cipher.get(), out, &body, in, input.size()) &&
                      EVP_CipherFinal_ex(cipher.get(), out + body, &end);
    // When decrypting, a wrong password mostly shows here, as bad padding in the last block.
    if (!done) return std::nullopt;
    // Encrypting 20 bytes writes 16 in the update and 16 at the end, so 32 of the 36 are kept.
    output.resize(body + end);
    return output;
}

} // namespace

Bytes AES::AESEncrypt(std::string_view clear, std::string_view password) {
    if (auto cipher = RunCipher(clear, password, true)) return std::move(*cipher);
    throw std::runtime_error("加密失败");
}

Bytes AES::AESDecrypt(std::string_view cipher, std::string_view password) {
    if (auto clear = RunCipher(cipher, password, false)) return std::move(*clear);
    throw DamagedData("数据已损坏，无法解密");
}
