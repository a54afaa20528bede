/*
 * Gives scripts their access to resources, downloads, update checks and helper functions. Loading
 * by path goes through LoadFrom, which decides whether a script gets text, a picture or nil.
 * Pictures are handed out as copies, so that drawing into one leaves the game's own alone. Both
 * ways to start a download with an address from the script pass RequireGamesAddress first.
 */
#include "config/Pictures.h"
#include "core/Hash.h"
#include "core/Numbers.h"
#include "core/pack/AssetArchive.h"
#include "core/pack/Dm02ToModHandler.h"
#include "core/pack/ModPicture.h"
#include "core/pack/ResourcesManager.h"
#include "core/script/Bind.h"
#include "engine/Clock.h"
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/draw/Picture.h"
#include "ui/platform/DownloadManager.h"
#include "ui/platform/PlatformManager.h"
#include "ui/platform/Updates.h"
#include "world/GamePublic.h"

namespace {

// An address of a script's own making would carry whatever the script has read.
void RequireGamesAddress(const std::string& url) {
    // Looks through five addresses each of the installed version and of the one the server
    // reported; until it has reported, a default VersionInfo takes that place. The match is exact,
    // so a known address with something appended is refused.
    const GamePublic& game = GamePublic::Instance();
    for (const VersionInfo& version : {game.Version, game.VersionServer.value_or(VersionInfo())})
        for (const std::string& known :
             {version.APKPath, version.ModUrl, version.EditorUrl, version.EditorTutorialUrl, version.ModCreaterUrl})
            if (url == known) return;
    throw ScriptError("only the addresses in the game's version files can be opened");
}

// A table's text, or else a picture. Nil for other texts and sounds, which lie in the same packs.
Value LoadFrom(const Resources& resources, const std::string& path) {
    // A table that is present but yields no text becomes an empty string, not nil, so a script can
    // tell it from a missing one.
    if (Pack::Key(path).starts_with("CONFIG/") && resources.Has(path))
        return Value(resources.ReadText(path).value_or(""));
    // The content decides, not the extension: the bytes must be an asset bundle or hold a PNG.
    const auto body = resources.ReadBytes(path);
    const bool isPicture = body && (AssetArchive::IsAssetBundle(*body) || ModPicture::HoldsPng(*body));
    return isPicture ? ToValue(Utility::CopyOf(Picture::Find(path))) : Value();
}

} // namespace

SCRIPT_CLASS(ResourcesManager)
SCRIPT_MORE(ResourcesManager) {
    script.Field("AssetBundleDir", ResourcesManager::AssetBundleDir);
    script.Field("AssetBundleExtension", ResourcesManager::AssetBundleExtension);
    script.Field("ModDir", ResourcesManager::ModDir);
    script.Add("Load", [](std::string path) {
        // A miss is logged and gives nil, so the script goes on. LoadFromPak gives nil without a
        // log entry, also when there is no pack at all.
        const Value found = LoadFrom(*Resources::For(path), path);
        if (!found) Log::Error("Resources Load Error! : " + path);
        return found;
    });
    // Of the MOD's own only.
    script.Add("LoadFromPak", [](std::string path) {
        const auto pack = Dm02ToModHandler::OpenPack();
        return pack ? LoadFrom(*pack, path) : Value();
    });
    // Copies, into which a script may draw.
    script.Method("LoadPicture", [](const ResourcesManager& self, std::string path) {
        return Utility::CopyOf(self.LoadPicture(path));
    });
    script.Method("LoadFromBundle",
                  [](ResourcesManager& self, std::string path) { return Utility::CopyOf(self.LoadFromBundle(path)); });
    script.Method("GetPicture",
                  [](ResourcesManager& self, std::string path) { return Utility::CopyOf(self.GetPicture(path)); });
    // Takes the content of a file, not its path.
    script.Add("IsAssetBundle", [](std::string bytes) { return AssetArchive::IsAssetBundle(bytes); });
    // The game frees by itself what nobody shows.
    for (const char* name : {"Initialize", "UnInitialize", "UnloadAsset"}) script.Add(name, [](Arguments) {});
}

SCRIPT_CLASS(DownloadManager)
SCRIPT_MORE(DownloadManager) {
    script.Add("Download", [](std::string name, std::string version, std::string size, std::string url,
                              Handler<std::string> onFinish) {
        // Comes before the player is asked anything; its ScriptError ends the call.
        RequireGamesAddress(url);
        DownloadManager::Download(name, version, size, url, onFinish);
    });
}

SCRIPT_MORE(GamePublic) {
    script.Add("CheckUpdate", Updates::CheckUpdate);
    script.Add("CheckUpdateInStart", Updates::CheckUpdateInStart);
    script.Add("CheckNoticeInStart", Updates::CheckNoticeInStart);
    script.Add("Download", [](const VersionInfo& package) {
        // The package comes from the script, so its address needs the same check. The other
        // addresses in it need none, because DownloadPackage passes on just this one.
        RequireGamesAddress(package.APKPath);
        DownloadManager::DownloadPackage(package);
    });
    script.Add("Check1", Updates::Check1);
    script.Add("CheckModCreater", Updates::CheckModCreater);
}

SCRIPT_NAMESPACE(Utility, GetDataInt, RandomInt, RandomFloat, MathMod, GetStringLength, GetSubString, StringCompare,
                 PointInRect, PointInPolygon, GetPoint, StringToVector3, GetCirclePoint, GetMD5Hash, OpenMODTutorial,
                 OpenUserReviews, OnUserReviewsOK)
SCRIPT_MORE(Utility) {
    script.Add("Random", [] { return Utility::RandomFloat(0, 1); });
    // The optional lets a script pass nil, which counts as empty like "".
    script.Add("GetStringIsNullOrEmpty", [](std::optional<std::string> text) { return text.value_or("").empty(); });
    script.Add("SetTimeScale", Time::SetScale);
    // Gives the script a text to work with, but nothing about the player's machine.
    script.Add("GetIPAddress", [] { return std::string(); });
}
