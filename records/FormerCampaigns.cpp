#include "records/FormerCampaigns.h"

#include "core/FileTools.h"
#include "core/FolderTurn.h"
#include "core/pack/ByteReader.h"
#include "records/RecordFile.h"

#include <algorithm>
#include <filesystem>
#include <optional>
#include <thread>

namespace fs = std::filesystem;

namespace {

struct Reign {
    std::string path, campaign, save;
    std::pair<int, int> date;
    int years = 0; // since its era began
    fs::file_time_type written;
};

// None where nobody has played yet. What cannot be read may be a later release's, and counts as a beginning.
std::optional<Reign> Read(const std::string& path) try {
    const std::optional<Bytes> bytes = Utility::ReadUpTo(RecordFile::MostBytes, path);
    if (!bytes) return std::nullopt;
    const RecordFile file(*bytes);
    if (!file.HasBegun()) return std::nullopt;
    const RecordHeadInfo& head = file.Head();
    return Reign{path,
                 file.Campaign(),
                 file.AutomaticSave(),
                 {head.HistoryTime, head.HistoryTimeMonth},
                 file.YearsPlayed(),
                 fs::last_write_time(path)};
} catch (const std::exception&) {
    if (!Files::Exists(path)) return std::nullopt; // another window has just deleted it
    return Reign{.path = path, .written = fs::last_write_time(path)};
}

// A free one. Then one whose campaign has come as far in two other reigns: whoever tries a year again and again keeps
// his other campaigns. At last the shortest reign, so that a few beginnings never cost a long one; of equal ones the
// oldest.
std::string SlotFor(const Reign& reign, const std::vector<std::string>& ring) {
    std::vector<Reign> all{reign};
    for (const std::string& slot : ring)
        if (const std::optional<Reign> kept = Read(slot)) all.push_back(*kept);
    enum Claim { Free, Surpassed, Last };
    return *std::ranges::min_element(ring, {}, [&](const std::string& slot) {
        const auto kept = std::ranges::find(all, slot, &Reign::path);
        if (kept == all.end()) return std::tuple(Free, 0, fs::file_time_type::min());
        const auto others = std::ranges::count_if(all, [&](const Reign& other) {
            return other.path != slot && other.campaign == kept->campaign && other.date >= kept->date;
        });
        return std::tuple(others > 1 ? Surpassed : Last, kept->years, kept->written);
    });
}

// What another window saves at the same moment would be overwritten. If that one stands still, it is waited for in
// vain.
void TakeTurn(std::optional<FolderTurn>& turn, const std::string& folder) {
    constexpr int MostTries = 100;
    constexpr std::chrono::milliseconds Pause{20};
    for (int tries = 0; tries < MostTries && !(turn && turn->HasCome()); ++tries) {
        if (turn) std::this_thread::sleep_for(Pause);
        turn.emplace(folder, FolderTurn::OnlyIfFree);
    }
}

} // namespace

void FormerCampaigns::Save(const std::string& path, const Bytes& save, const std::string& former,
                           const std::vector<std::string>& ring) {
    const auto isFormer = [&](const std::optional<Reign>& reign) {
        return reign && !former.empty() && reign->save == former;
    };
    Files::RequireOwnWay(path);
    const fs::path folder = fs::path(path).parent_path();
    fs::create_directories(folder);
    std::optional<FolderTurn> turn;
    TakeTurn(turn, folder);
    const std::optional<Reign> there = Read(path);
    if (!there || isFormer(there)) return Files::Replace(path, save);
    Files::Replacement next(path);
    next.Write(save); // a full disk moves nothing
    const std::string aside = SlotFor(*there, ring);
    Utility::MoveFile(path, aside);
    next.Commit();
    for (const std::string& kept : ring)
        if (isFormer(Read(kept))) Utility::DeleteFile(kept);
    // Only now, for whoever goes on with a reign of the ring has just made room: the next one needs a free slot.
    std::vector<std::string> others = ring;
    std::erase(others, aside);
    Utility::DeleteFile(SlotFor(*there, others));
}
