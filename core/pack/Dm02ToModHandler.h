#pragma once
#include "core/pack/Pack.h"
#include "engine/Handler.h"
#include "engine/Job.h"

// The one MOD pack that is open. It lies over the built-in resources, with its unsaved changes. Main thread only.
namespace Dm02ToModHandler {

// None when no pack is open. What is handed out never changes, so a worker may keep it.
std::shared_ptr<const Pack> OpenPack();
void SetOpenPack(std::shared_ptr<const Pack> pack);
inline void Close() {
    SetOpenPack(nullptr);
}

// Opens the pack of a MOD's folder. False when there is none; a damaged one throws; in both cases the open one stays.
bool ReadPak(const std::string& pakDir);

std::string PakPath(const std::string& modDir);
// Of the MOD in use.
std::string FullPakPath();
// Of the open pack; 0 for none.
int Version();
// Of a pack that is not open, sound or not. Throws when there is none.
int GetVersion(const std::string& modDir);

// As stored: a container, a ModPicture or an archive.
std::optional<Bytes> GetResourcesBuffer(std::string_view path);

// These hold at once, and reach the file with the next save. Without an open pack they begin an empty one.
// Each copies the index: make many changes in one call of Change.
void Change(const std::function<void(Pack&)>& change);
void AddOrChangeFile(std::string_view path, Bytes body);
void DeleteAssets(std::string_view path);
// What is no number is 0.
void SetVersion(std::string_view version);

constexpr const char* ChangedElsewhere =
    "这个模组已在别处改过，例如另一个窗口，因此没有覆盖。请退出编辑，重新打开它再改。";
// Writes the open pack into a MOD's folder, in a worker; reading and changing may go on meanwhile. Throws when it
// fails, another save is under way, or another program has changed that MOD: then the old file is untouched and no
// change is lost.
Job SaveToPak_Enum(std::string outDir, Handler<float> onProgress = {});

} // namespace Dm02ToModHandler
