#include "core/pack/AssetArchive.h"

#include "core/pack/ByteReader.h"

AssetArchive AssetArchive::FromBytes(std::string_view bytes) {
    if (!IsAssetBundle(bytes)) throw DamagedData("这不是资源包");
    ByteReader reader(bytes.substr(AssetBundleHead.size()));
    AssetArchive archive;
    for (int left = reader.ReadCount(); left > 0; --left) {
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
