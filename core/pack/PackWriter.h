#pragma once
#include "core/pack/Pack.h"

// Makes a pack out of texts, pictures and sounds. Names have no ending; one that is given twice throws.
// The pack's Digest follows from what was added: the same contents give the same, any change gives another.
class PackWriter {
public:
    void AddText(std::string_view name, std::string_view text);
    // Size and anchor (from the lower left corner) in whole units; the PNG may hold more pixels, and is kept as it is.
    void AddPicture(std::string_view name, std::string_view png, Vec2 size, Vec2 anchor);
    // Stored as they are.
    void AddBytes(std::string_view name, Bytes bytes);

    // Whole or not at all; throws.
    void Save(const std::string& path, int version);

private:
    void Add(std::string_view name, const std::string& contentsHash, Bytes body);

    Pack m_pack;
    std::string m_hashes;
};
