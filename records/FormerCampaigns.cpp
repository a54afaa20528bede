#include "records/FormerCampaigns.h"

#include "core/pack/ByteReader.h"
#include "records/RecordFile.h"

#include <algorithm>
#include <filesystem>
#include <memory>

namespace fs = std::filesystem;

namespace {

// None for what could not be loaded.
std::unique_ptr<RecordFile> Open(const std::string& path) try {
    const std::optional<Bytes> file = Files::Read(path);
    return file ? std::make_unique<RecordFile>(*file) : nullptr;
} catch (const DamagedData&) {
    return nullptr;
}

auto DateOf(const RecordFile& game) {
    return std::pair(game.Head().HistoryTime, game.Head().HistoryTimeMonth);
}

} // namespace

void FormerCampaigns::Keep(const std::string& path, const std::string& campaign, int year) const {
    const std::unique_ptr<RecordFile> former = Open(path);
    if (!former || !former->HasBegun()) return;
    // Who plays on from an older save leaves a whole reign behind. A challenge has years of its own.
    const bool isLater = !former->IsChallenge() && former->Head().HistoryTime > year;
    if (former->Campaign() == campaign && !isLater) return;

    // It replaces an earlier save of its own, or else fills a free slot, or replaces the oldest.
    enum Claim { Own, Free, Foreign };
    const auto claim = [&](const std::string& slot) {
        const std::unique_ptr<RecordFile> kept = Open(slot);
        if (!kept) return std::pair(Free, fs::file_time_type::min());
        const bool isOwn = kept->Campaign() == former->Campaign() && DateOf(*kept) <= DateOf(*former);
        return std::pair(isOwn ? Own : Foreign, fs::last_write_time(slot));
    };
    const std::string slot = *std::ranges::min_element(m_ring, {}, claim);
    Files::Replace(slot, *Files::Read(path));
    fs::last_write_time(slot, fs::last_write_time(path));
}
