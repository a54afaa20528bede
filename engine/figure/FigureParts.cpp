/*
 * Finds the pictures of figure parts by name and side. The constructor reads their boxes from the
 * table, then Pack has a worker compress each picture and finally swaps the results in and lets
 * the atlas go. PictureOf cuts from the atlas until that swap and unpacks afterwards, so callers
 * need not know which state holds.
 */
#include "engine/figure/FigureParts.h"

#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "engine/Workers.h"
#include "engine/draw/PictureSheets.h"

#include <fmt/core.h>
#include <stdexcept>

namespace {

constexpr const char *AtlasName = "figures/atlas", *TableName = "figures/atlas-table";

} // namespace

std::shared_ptr<FigureParts> FigureParts::Current() {
    static std::shared_ptr<FigureParts> current;
    static int generation = 0;
    if (current && generation == Resources::Generation()) return current;
    // If the constructor throws, both statics keep their old values and the next call tries again.
    // Otherwise the former parts live on for those who still hold them.
    current.reset(new FigureParts);
    generation = Resources::Generation();
    Pack(current);
    return current;
}

void FigureParts::Prefetch() {
    Guarded(AtlasName, [] { Current(); });
}

FigureParts::FigureParts() : m_atlas(Picture::Find(AtlasName)) {
    const auto table = Resources::For(TableName)->ReadText(TableName);
    if (!m_atlas || !table) throw std::runtime_error(fmt::format("there is no {}", table ? AtlasName : TableName));
    for (const std::string& line : SplitTrimmed(*table, '\n')) {
        const auto cells = Split(line, '\t'); // part x y w h left top
        if (cells.size() != 7) continue;
        // What is no number counts as 0, so a row without a readable width or height gets an empty
        // box and is left out.
        const auto whole = [&](int i) { return ParseNumber<std::uint16_t>(cells[i]).value_or(0); };
        const auto real = [&](int i) { return ParseNumber<float>(cells[i]).value_or(0); };
        const PixelBox source{whole(1), whole(2), whole(1) + whole(3), whole(2) + whole(4)};
        if (!source.IsEmpty())
            m_parts[cells[0]] = {source, {real(5), real(6)}, {}, cells[0].find('/') != std::string::npos};
    }
}

// Meanwhile they are cut out of the atlas.
void FigureParts::Pack(std::shared_ptr<FigureParts> all) {
    // Filled in the order of the map and read back in the same order, so names need not be stored.
    // The worker writes only here; the parts themselves change in the second function.
    const auto packed = std::make_shared<std::vector<Packed<Pixel>>>();
    const auto pack = [packed, all] {
        const Sheet& atlas = all->m_atlas->Sheets().Original(0);
        packed->reserve(all->m_parts.size());
        for (const auto& [name, part] : all->m_parts) {
            const Sheet picture = atlas.Cut(part.source);
            // The picture is taken as one run of pixels from its first row, so its rows must lie
            // without gaps; unpacking relies on the same.
            packed->emplace_back(std::span(picture.Row(0), size_t(picture.Width()) * picture.Height()));
        }
    };
    Workers::Run(pack, [packed, all] {
        if (packed->size() != all->m_parts.size()) return; // no memory, which was logged
        auto next = packed->begin();
        for (auto& [name, part] : all->m_parts) part.pixels = std::move(*next++);
        // The missing atlas is what tells PictureOf to unpack, so the pixels must be in place
        // before this.
        all->m_atlas.reset();
        Picture::Drop(AtlasName);
    });
}

const FigureParts::Part* FigureParts::Find(const std::string& name, const std::string& side) const {
    // An undyed part wins, whatever side is asked for.
    if (const auto plain = m_parts.find(name); plain != m_parts.end()) return &plain->second;
    const std::string sided = name + '/' + side;
    // Names are sorted, so without a side "hat/" leads to "hat/blue" before "hat/red". The search
    // may also land on a different part, which the check of the prefix then refuses.
    const auto found = side.empty() ? m_parts.lower_bound(sided) : m_parts.find(sided);
    return found != m_parts.end() && found->first.starts_with(sided) ? &found->second : nullptr;
}

Sheet FigureParts::PictureOf(const Part& part) const {
    if (m_atlas) return m_atlas->Sheets().Original(0).Cut(part.source);
    Sheet picture(part.source.Width(), part.source.Height());
    part.pixels.UnpackTo(picture.Row(0));
    return picture;
}
