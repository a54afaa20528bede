#include "core/pack/Dm02ToModHandler.h"

#include "core/Folders.h"
#include "core/Singleton.h"
#include "core/WorkWithProgress.h"
#include "core/pack/ByteReader.h"
#include "engine/Strings.h"

#include <fstream>

namespace {

struct State : Singleton<State> {
    std::shared_ptr<const Pack> pack;
    std::weak_ptr<void> saving; // lives as long as a save does, however that ends
};

Pack CopyOfOpenPack() {
    const auto& pack = State::Instance().pack;
    return pack ? *pack : Pack();
}

} // namespace

std::shared_ptr<const Pack> Dm02ToModHandler::OpenPack() {
    return State::Instance().pack;
}

void Dm02ToModHandler::SetOpenPack(std::shared_ptr<const Pack> pack) {
    Resources::SetOverlay(pack);
    State::Instance().pack = std::move(pack);
}

bool Dm02ToModHandler::ReadPak(const std::string& pakDir) {
    if (!Files::Exists(PakPath(pakDir))) return false;
    SetOpenPack(std::make_shared<const Pack>(Pack::Open(PakPath(pakDir))));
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
    return ByteReader(start).ReadInt32();
}

std::optional<Bytes> Dm02ToModHandler::GetResourcesBuffer(std::string_view path) {
    return OpenPack() ? OpenPack()->ReadBytes(path) : std::nullopt;
}

void Dm02ToModHandler::Change(const std::function<void(Pack&)>& change) {
    Pack pack = CopyOfOpenPack();
    change(pack);
    SetOpenPack(std::make_shared<const Pack>(std::move(pack)));
}

void Dm02ToModHandler::AddOrChangeFile(std::string_view path, Bytes body) {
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
    const auto saving = std::make_shared<bool>();
    State::Instance().saving = saving;

    if (!OpenPack()) SetOpenPack(std::make_shared<const Pack>());
    const auto pack = OpenPack();
    const std::string path = PakPath(outDir);
    std::shared_ptr<const Pack> saved;
    const auto save = [&](const ReportProgress& report) {
        pack->Save(path, "", report);
        saved = std::make_shared<const Pack>(Pack::Open(path));
    };
    co_await WorkWithProgress(save, onProgress);
    // A pack that was changed meanwhile stays as it is: it still reads the file that it was opened from.
    if (OpenPack() == pack) SetOpenPack(saved);
}
