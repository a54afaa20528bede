#pragma once
#include "core/OrderedMap.h"
#include "engine/Resources.h"

// Named texts or pictures in one block of bytes: the clear form of the script archive, and ".assetbundle" files.
//
//   "DMARC" | int32 count | count x (string name, string contents)
struct AssetArchive {
    static constexpr std::string_view AssetBundleHead = "DMARC";
    static constexpr std::string_view Extension = ".assetbundle";

    // Texts as they are, pictures as ModPicture::Encode makes them.
    OrderedMap<std::string, Bytes> Entries;

    static bool IsAssetBundle(std::string_view bytes) { return bytes.starts_with(AssetBundleHead); }
    // Throws DamagedData.
    static AssetArchive FromBytes(std::string_view bytes);
    Bytes ToBytes() const;

    // The entry that is named like the last part of the path, else the first.
    std::optional<PictureEntry> PictureFor(std::string_view path) const;
};
