#include "core/Hash.h"
#include "core/Numbers.h"
#include "core/pack/ResourcesManager.h"
#include "core/script/Bind.h"
#include "engine/Clock.h"
#include "engine/draw/Picture.h"
#include "ui/platform/DownloadManager.h"
#include "ui/platform/PlatformManager.h"
#include "ui/platform/Updates.h"
#include "world/VersionInfo.h"

SCRIPT_CLASS(ResourcesManager)
SCRIPT_MORE(ResourcesManager) {
    script.Field("AssetBundleDir", ResourcesManager::AssetBundleDir);
    script.Field("AssetBundleExtension", ResourcesManager::AssetBundleExtension);
    script.Field("ModDir", ResourcesManager::ModDir);
}

SCRIPT_CLASS(DownloadManager)

SCRIPT_MORE(GamePublic) {
    script.Add("CheckUpdate", Updates::CheckUpdate);
    script.Add("CheckUpdateInStart", Updates::CheckUpdateInStart);
    script.Add("CheckNoticeInStart", Updates::CheckNoticeInStart);
    script.Add("Download", DownloadManager::DownloadPackage);
    script.Add("Check1", Updates::Check1);
    script.Add("CheckModCreater", Updates::CheckModCreater);
}

SCRIPT_NAMESPACE(Utility, GetDataInt, RandomInt, RandomFloat, MathMod, GetStringLength, GetSubString, StringCompare,
                 PointInRect, PointInPolygon, GetPoint, StringToVector3, GetCirclePoint, GetMousePointToUIPoint,
                 GetMD5Hash, OpenMODTutorial, OpenUserReviews, OnUserReviewsOK)
SCRIPT_MORE(Utility) {
    script.Add("Random", [] { return Utility::RandomFloat(0, 1); });
    script.Add("GetStringIsNullOrEmpty", [](std::optional<std::string> text) { return text.value_or("").empty(); });
    script.Add("SetTimeScale", Time::SetScale);
    script.Add("GetIPAddress", [] { return std::string(); });
}
