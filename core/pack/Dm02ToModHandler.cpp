/*
 * Keeps the open pack as a shared object that is replaced whole: a change copies it, alters the
 * copy and hands that to SetOpenPack, which also lays it over the resources. Opening joins a MOD's
 * pack with a second file of deleted things, and saving parts the two again. A save works on the
 * pack as it was at the start, so changes made meanwhile neither disturb it nor get lost.
 */
#include "core/pack/Dm02ToModHandler.h"

#include "core/Folders.h"
#include "core/Singleton.h"
#include "core/WorkWithProgress.h"
#include "core/pack/ByteReader.h"
#include "engine/Strings.h"

#include <fstream>

namespace {

// What the workshop has deleted can be brought back, but is no part of the MOD that the player may share.
constexpr const char *Deleted = "Deleted", *DeletedPack = "Backup/.Deleted.pak";

struct State : Singleton<State> {
    std::shared_ptr<const Pack> pack;
    std::shared_ptr<const Pack> onDisk; // as this program has last read or written it
    std::weak_ptr<void> saving;         // lives as long as a save does, however that ends
};

Pack CopyOfOpenPack() {
    const auto& pack = State::Instance().pack;
    return pack ? *pack : Pack();
}

std::shared_ptr<const Pack> Open(const std::string& modDir) {
    const auto pack = std::make_shared<Pack>(Pack::Open(Dm02ToModHandler::PakPath(modDir)));
    const std::string deleted = Files::Join(modDir, DeletedPack);
    if (Files::Exists(deleted)) Guarded(DeletedPack, [&] { Pack::Open(deleted).MoveTo(*pack, Deleted); });
    return pack;
}

// The pack is taken by value because MoveTo takes the deleted things out of it; the open pack must
// keep them.
void Save(Pack pack, const std::string& modDir, const ReportProgress& report) {
    Pack deleted;
    pack.MoveTo(deleted, Deleted);
    const std::string path = Files::Join(modDir, DeletedPack);
    // An existing file is rewritten even when nothing deleted is left. Otherwise things that were
    // brought back would return as deleted at the next Open.
    if (!deleted.Keys().empty() || Files::Exists(path)) deleted.Save(path);
    pack.Save(Dm02ToModHandler::PakPath(modDir), "", report);
}

} // namespace

std::shared_ptr<const Pack> Dm02ToModHandler::OpenPack() {
    return State::Instance().pack;
}

void Dm02ToModHandler::SetOpenPack(std::shared_ptr<const Pack> pack) {
    // The overlay gets the pointer first, since the last line moves it away.
    Resources::SetOverlay(pack);
    if (!pack) State::Instance().onDisk = nullptr;
    State::Instance().pack = std::move(pack);
}

bool Dm02ToModHandler::ReadPak(const std::string& pakDir) {
    if (!Files::Exists(PakPath(pakDir))) return false;
    SetOpenPack(Open(pakDir));
    // From here both point to the same pack. Change replaces only the open one, so onDisk goes on
    // telling what the file was when it was read.
    State::Instance().onDisk = OpenPack();
    return true;
}

std::string Dm02ToModHandler::PakPath(const std::string& modDir) {
    return Files::Join(modDir, Pack::FileName);
}

std::string Dm02ToModHandler::FullPakPath() {
    return PakPath(Folders::Mod());
}

int Dm02ToModHandler::Version() {
    return OpenPack() ? OpenPack()->Version : 0;
}

int Dm02ToModHandler::GetVersion(const std::string& modDir) {
    std::ifstream file(PakPath(modDir), std::ios::binary);
    if (!file) throw std::runtime_error(PakPath(modDir) + ": 无法打开");
    Bytes start(sizeof(std::int32_t), '\0'); // what a shorter file lacks counts as 0
    file.read(start.data(), start.size());
    // Only the first four bytes count, so damage further on does no harm. A file of just the bytes
    // 05 00 gives 5.
    return ByteReader(start).ReadInt32();
}

std::optional<Bytes> Dm02ToModHandler::GetResourcesBuffer(std::string_view path) {
    return OpenPack() ? OpenPack()->ReadBytes(path) : std::nullopt;
}

void Dm02ToModHandler::Change(const std::function<void(Pack&)>& change) {
    Pack pack = CopyOfOpenPack();
    // Works on the copy: if this throws, the open pack stays as it was.
    change(pack);
    SetOpenPack(std::make_shared<const Pack>(std::move(pack)));
}

void Dm02ToModHandler::AddOrChangeFile(std::string_view path, Bytes body) {
    // An empty body changes nothing; it neither empties nor removes the entry.
    if (!body.empty()) Change([&](Pack& pack) { pack.Put(path, std::move(body)); });
}

void Dm02ToModHandler::DeleteAssets(std::string_view path) {
    Change([&](Pack& pack) { pack.Remove(path); });
}

void Dm02ToModHandler::SetVersion(std::string_view version) {
    Change([&](Pack& pack) { pack.Version = ParseNumber<int>(version).value_or(0); });
}

Job Dm02ToModHandler::SaveToPak_Enum(std::string outDir, Handler<float> onProgress) {
    if (!State::Instance().saving.expired()) throw std::runtime_error("上一次保存尚未完成");
    // The value is never read. What counts is that this coroutine owns it: when its locals go, by
    // success or by exception, the weak pointer expires and the next save may begin.
    const auto saving = std::make_shared<bool>();
    State::Instance().saving = saving;

    const auto onDisk = State::Instance().onDisk;
    // Checked only when saving to the place that onDisk came from; for another folder there is
    // nothing to compare.
    if (onDisk && onDisk->Path() == PakPath(outDir) && onDisk->IsReplaced()) throw std::runtime_error(ChangedElsewhere);

    if (!OpenPack()) SetOpenPack(std::make_shared<const Pack>());
    const auto pack = OpenPack();
    std::shared_ptr<const Pack> saved;
    // The worker uses outDir, pack and saved by reference. They live in the coroutine, which is
    // why outDir is a parameter by value.
    const auto save = [&](const ReportProgress& report) {
        Save(*pack, outDir, report);
        saved = Open(outDir);
    };
    co_await WorkWithProgress(save, onProgress);
    // Set even if the pack has changed meanwhile, or the next save would take this one's file for
    // the work of another program.
    State::Instance().onDisk = saved;
    // A pack that was changed meanwhile stays as it is: it still reads the file that it was opened from.
    if (OpenPack() == pack) SetOpenPack(saved);
}
