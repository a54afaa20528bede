/*
 * Both directions run straight through the block, from the head to the count and then name and
 * contents in turn, so FromBytes must read in the order in which ToBytes writes. Pictures stay
 * encoded until PictureFor decodes the one it picks.
 */
#include "core/pack/AssetArchive.h"

#include "core/pack/ByteReader.h"
#include "core/pack/ModPicture.h"
#include "engine/Strings.h"

AssetArchive AssetArchive::FromBytes(std::string_view bytes) {
    if (!IsAssetBundle(bytes)) throw DamagedData("这不是资源包");
    ByteReader reader(bytes.substr(AssetBundleHead.size()));
    AssetArchive archive;
    for (int left = reader.ReadCount(); left > 0; --left) {
        // Read in a statement of its own: C++ does not fix the order in which arguments are
        // evaluated.
        const std::string name = reader.ReadString();
        archive.Entries.Set(name, reader.ReadString());
    }
    return archive;
}

Bytes AssetArchive::ToBytes() const {
    ByteWriter writer;
    writer.WriteBytes(AssetBundleHead);
    writer.WriteCount(Entries.size());
    for (const auto& [name, contents] : Entries) {
        writer.WriteString(name);
        writer.WriteString(contents);
    }
    return writer.Take();
}

std::optional<PictureEntry> AssetArchive::PictureFor(std::string_view path) const {
    if (Entries.empty()) return std::nullopt;
    // Without a slash, rfind gives npos, and npos + 1 is 0: the whole path is compared.
    for (const auto& [name, body] : Entries)
        if (SameIgnoringCase(name, path.substr(path.rfind('/') + 1))) return ModPicture::Decode(body);
    return ModPicture::Decode(Entries.begin()->second);
}
