/*
 * Gives the MD5 digest of some bytes as text, by way of OpenSSL.
 */
#include "core/Hash.h"

#include <fmt/format.h>
#include <openssl/evp.h>
#include <openssl/md5.h>

std::string Utility::GetMD5Hash(std::string_view bytes) {
    unsigned char digest[MD5_DIGEST_LENGTH];
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, nullptr, EVP_md5(), nullptr))
        throw std::runtime_error("GetMD5HashFromFile() fail,error:the system offers no MD5");
    // Two digits a byte, with the leading zero: 0x0a gives "0a".
    return fmt::format("{:02x}", fmt::join(digest, ""));
}
