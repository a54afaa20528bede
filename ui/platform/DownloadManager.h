#pragma once
#include "engine/Job.h"
#include "engine/view/Elements.h"
#include "ui/toolkit/View.h"

class Box;
class Text;
struct VersionInfo;

// The one download that may run, and its panel. Changes of screen spare both.
class DownloadManager : public ViewPart<DownloadManager> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/DownloadManager";

    // Asks the player first. A zip archive that somebody waits for is fetched, and `onFinish` gets its path and must
    // delete it; any other address is the browser's business. `size` is in megabytes.
    static void Download(const std::string& fileName, const std::string& version, const std::string& size,
                         const std::string& url, Handler<std::string> onFinish = {});
    static void DownloadPackage(const VersionInfo& package);
    static bool IsDownload();

    // 0 to 100.
    void SetProgress(float percent);
    // Hides the panel; the download goes on.
    void OnBackToGameButton();

    Ref<Object> m_root, m_sprite, m_buttonBackToGame;
    Ref<Box> m_mask;
    Ref<Text> m_textPercent;
    float m_maskSize = 0, m_maskSizeMax = 0, m_maskOffset = 0;

private:
    static void Begin(const std::string& url, Handler<std::string> onFinish);
    void Created() override;
    Job Fetch(std::string url, Handler<std::string> onFinish);
};
ELEMENTS(DownloadManager, m_root, m_sprite, m_buttonBackToGame, m_mask, m_textPercent)
DESCRIBE(DownloadManager, m_maskSize, m_maskSizeMax, m_maskOffset, Download, IsDownload, SetProgress,
         OnBackToGameButton)
