#include "ui/platform/BuiltInMod.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/WorkWithProgress.h"
#include "core/pack/Dm02ToModHandler.h"
#include "world/GamePublic.h"

#include <fmt/core.h>

namespace {

// Holds the digest of the pack as it was unpacked. The built-in pack differs from it when the game's content has
// changed; the MOD's pack differs from it when the player has saved edits.
std::string StampPath(const std::string& mod) {
    return Folders::Mod(mod) + "Unpacked.txt";
}

std::string PakPathOf(const std::string& mod) {
    return Dm02ToModHandler::PakPath(Folders::Mod(mod));
}

std::string UpdateBackupOf(const std::string& mod, int version) {
    return fmt::format("{}自动更新备份 V{}", Folders::BackupDir(mod), version);
}

// None while the copy stands in for it: the player's edits would pass for the game's content.
std::shared_ptr<const Pack> BuiltInPack() {
    const auto pack = Pack::BuiltIn();
    return pack && !pack->Path().starts_with(Folders::Mods()) ? pack : nullptr;
}

bool IsAsUnpacked(const std::string& mod, const Pack& builtIn) {
    try {
        const std::string digest = Pack::Open(PakPathOf(mod)).Digest();
        return digest == builtIn.Digest() || digest == Files::Read(StampPath(mod));
    } catch (const std::exception&) {
        return false; // what is left of a damaged pack may be all that is left of somebody's work
    }
}

// Tells where the player's own work went, if there was any. A pack as it was unpacked is kept only when its version
// is left behind, once, and only for a player who keeps backups.
std::string PutOldPackAside(const std::string& mod, const Pack& builtIn) {
    if (!Files::Exists(PakPathOf(mod))) return {};
    const int version = Dm02ToModHandler::GetVersion(Folders::Mod(mod));
    const std::string usual = UpdateBackupOf(mod, version);
    if (IsAsUnpacked(mod, builtIn)) {
        if (version < builtIn.Version && Files::IsFolder(Folders::BackupDir(mod)) && !Files::Exists(usual))
            Utility::MoveFile(PakPathOf(mod), usual);
        return {};
    }
    std::string backup = usual;
    for (int number = 2; Files::Exists(backup); ++number) backup = fmt::format("{} ({})", usual, number);
    Utility::MoveFile(PakPathOf(mod), backup);
    return backup;
}

} // namespace

std::string BuiltInMod::OpenResources() {
    if (Guarded("读取资源出错", Pack::OpenBuiltIn)) return {};
    const std::string lost = "游戏自带的资源包缺失或已损坏，请重新安装游戏：\n" + Pack::BuiltInPath();
    const auto openCopy = [] { Resources::SetBuiltIn(std::make_shared<const Pack>(Pack::Open(PakPathOf(Name())))); };
    if (!Guarded("读取资源出错", openCopy))
        throw std::runtime_error("The game's data is missing or damaged; please install it again.\n" + lost);
    return lost + "\n暂时改用模组 " + Name() + " 的资源包。";
}

std::string BuiltInMod::Name() {
    const std::string& name = GamePublic::Instance().Version.DefaultMode;
    return Folders::IsModName(name) ? name : "Dunmere"; // a damaged version file must not stop the start
}

bool BuiltInMod::NeedsUnpacking() {
    const auto builtIn = BuiltInPack();
    if (!builtIn) return false;
    if (!Files::Exists(PakPathOf(Name()))) return true;
    // No more is asked than unpacking can give, or every start would unpack.
    const int wanted = std::min(GamePublic::Instance().Version.PakVersion, builtIn->Version);
    const int version = Dm02ToModHandler::GetVersion(Folders::Mod(Name()));
    // A version that an update has put aside once is back because the player has restored it.
    const bool isOutdated = version < wanted && !Files::Exists(UpdateBackupOf(Name(), version));
    return isOutdated || Files::Read(StampPath(Name())) != builtIn->Digest();
}

bool BuiltInMod::IsAsUnpacked(const std::string& mod) {
    const auto builtIn = BuiltInPack();
    return builtIn && ::IsAsUnpacked(mod, *builtIn);
}

Job BuiltInMod::Unpack(Handler<float> onProgress, std::string& keptAs) {
    const auto builtIn = BuiltInPack();
    if (!builtIn) throw std::runtime_error(Pack::BuiltInPath() + ": 游戏自带的资源包缺失或已损坏");
    const std::string mod = Name();
    const auto unpack = [&](const ReportProgress& report) {
        keptAs = PutOldPackAside(mod, *builtIn);
        Utility::CopyFile(builtIn->Path(), PakPathOf(mod), report);
        // Last, so that an unpacking that is cut short is done again.
        Files::Replace(StampPath(mod), builtIn->Digest());
    };
    co_await WorkWithProgress(unpack, onProgress);
}
