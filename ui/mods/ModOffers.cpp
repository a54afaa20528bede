/*
 * Builds the rows of the MOD list and installs the one that is picked. LocalItems makes rows from
 * the folders on disk; AddOffers then fetches a list of file names from the server, fetches those
 * files in turn and merges the offers it can parse into the same rows. Install passes an offer to
 * the download manager, whose callback starts Unpack on the archive.
 */
#include "ui/mods/ModOffers.h"

#include "config/GlobalConfig.h"
#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/Http.h"
#include "core/TimerManager.h"
#include "core/pack/Dm02ToModHandler.h"
#include "engine/Strings.h"
#include "ui/mods/Mods.h"
#include "ui/platform/DownloadManager.h"
#include "ui/platform/UnZipAssets.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ProgressScope.h"

#include <algorithm>

namespace {

int LocalVersion(const std::string& name) {
    try {
        return Dm02ToModHandler::GetVersion(Folders::Mod(name));
    } catch (const std::exception&) {
        return -1; // any offer is better than a pack that is not there
    }
}

// An installed row takes over the whole offer, so a download finds its Url and Size there: local
// version 3 against an offered 4 sets IsUpdate, 4 against 4 does not. A second offer of a MOD that
// is not installed is dropped.
void AddOffer(std::vector<PakItemInfo>& items, const PakInfo& offer) {
    const auto item = std::find_if(items.begin(), items.end(), [&](auto& item) { return item.Name == offer.Name; });
    if (item == items.end())
        items.push_back({offer});
    else if (item->IsExist)
        *item = {offer, true, LocalVersion(offer.Name) < offer.Version};
}

// Takes its strings by value, since the job outlasts the call that starts it. Success and failure
// both end in a message and in deleting the archive.
Job Unpack(std::string archivePath, std::string name) {
    ProgressScope progress("正在解压...");
    std::string message = "解压完成!";
    const auto unzip = [&](const ReportProgress& report) {
        UnZipAssets::UnZip(archivePath, Folders::Mod(name), report);
    };
    try {
        co_await WorkWithProgress(unzip, progress.Shower());
    } catch (const std::exception& failure) {
        message = "模组 " + name + " 解压失败：" + Utility::Reason(failure);
        Log::Error(message);
    }
    MessageBox::Show(message);
    Utility::DeleteFile(archivePath);
}

} // namespace

std::optional<PakInfo> PakInfo::Parse(std::string_view text) {
    const auto lines = Split(Trim(text), '\n');
    const auto line = [&](size_t i, const char* missing) {
        return std::string(i < lines.size() ? Trim(lines[i]) : missing);
    };
    // A text of only the two lines Foo and 3 gives version 3, an empty Url and size 0.
    const auto version = ParseNumber<int>(line(1, "0")), size = ParseNumber<int>(line(3, "0"));
    if (!version || !size || !Folders::IsModName(line(0, ""))) return std::nullopt;
    return PakInfo{line(0, ""), *version, line(2, ""), *size};
}

std::string PakItemInfo::Label() const {
    return Name + (!IsExist ? " (未安装)" : IsUpdate ? " (有更新)" : "");
}

std::vector<PakItemInfo> Mods::LocalItems() {
    const auto installed = Installed();
    std::vector<PakItemInfo> items;
    for (const std::string& name : Files::ListFolders(Folders::Mods()))
        if (name == Folders::ModName() || std::ranges::count(installed, name)) items.push_back({{name}, true});
    return items;
}

// Writes through both references after it has been suspended, so the caller must keep them alive
// until the job ends.
Job Mods::AddOffers(std::vector<PakItemInfo>& items, bool& answered) {
    std::optional<std::string> list, text;
    co_await Http::Get(GlobalConfig::ServerDress + GlobalConfig::PakConfigName, list);
    answered = list.has_value();
    if (!answered) Log::Error("Function:InitMod : " + GlobalConfig::PakConfigName + " 未能取得");
    for (const std::string& file : SplitTrimmed(list.value_or(""), '\n')) {
        co_await Http::Get(GlobalConfig::ServerDress + file, text);
        if (const auto offer = PakInfo::Parse(text.value_or(""))) AddOffer(items, *offer);
    }
}

void Mods::Install(const PakInfo& offer) {
    DownloadManager::Download(offer.Name, std::to_string(offer.Version), std::to_string(offer.Size), offer.Url,
                              [name = offer.Name](std::string archivePath) {
                                  // Started on the TimerManager and with a copied name, because
                                  // the view that asked may be closed by now.
                                  StartJob(TimerManager::Instance(), Unpack(archivePath, name));
                              });
}
