#include "core/pack/PackWriter.h"

#include "core/Hash.h"
#include "core/pack/Encryption.h"
#include "core/pack/ModPicture.h"

#include <stdexcept>

void PackWriter::AddText(std::string_view name, std::string_view text) {
    Add(name, Utility::GetMD5Hash(text), Encryption::Encrypt(text)); // a container is never twice the same
}

void PackWriter::AddPicture(std::string_view name, std::string_view png, Vec2 size, Vec2 anchor) {
    AddBytes(name, ModPicture::Encode(png, size, anchor));
}

void PackWriter::AddBytes(std::string_view name, Bytes bytes) {
    const std::string hash = Utility::GetMD5Hash(bytes);
    Add(name, hash, std::move(bytes));
}

void PackWriter::Add(std::string_view name, const std::string& contentsHash, Bytes body) {
    if (m_pack.Has(name)) throw std::runtime_error("two entries of the pack are named " + Pack::Key(name));
    m_hashes.append(name).append(contentsHash);
    m_pack.Put(name, std::move(body));
}

void PackWriter::Save(const std::string& path, int version) {
    m_pack.Version = version;
    // The pass phrase enciphers the tail, so through it the contents decide the tail's digest.
    m_pack.Save(path, m_hashes + std::to_string(version));
}
