/*
 * Runs one download at a time, shown on a panel of its own. Download asks the player, Begin
 * chooses between the browser and a fetch, and Fetch is a job on the panel that destroys the panel
 * at its end, then reports to the caller.
 */
#include "ui/platform/DownloadManager.h"

#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/Hash.h"
#include "core/Http.h"
#include "engine/view/Box.h"
#include "engine/view/Text.h"
#include "ui/platform/PlatformManager.h"
#include "ui/toolkit/MessageBox.h"
#include "world/VersionInfo.h"

#include <fmt/core.h>

COMPONENT(DownloadManager)

namespace {

constexpr const char* BusyText = "正在下载，请稍候...";

// Tells that a download is running. No code here clears it: IsDownload counts on the reference
// testing false once Fetch has destroyed the panel.
Ref<DownloadManager> g_running;

} // namespace

void DownloadManager::Download(const std::string& fileName, const std::string& version, const std::string& size,
                               const std::string& url, Handler<std::string> onFinish) {
    if (IsDownload()) return MessageBox::Show(BusyText);
    if (url.empty()) return MessageBox::Show(fileName + " 暂时没有下载地址。");
    MessageBox::Show(fmt::format("将要下载{}，版本号{}，约{}M，请在WIFI环境进行下载。", fileName, version, size),
                     [url, onFinish] { Begin(url, onFinish); }, {});
}

void DownloadManager::DownloadPackage(const VersionInfo& package) {
    Download(package.Name, package.VersionBundle, std::to_string(package.Size), package.APKPath);
}

bool DownloadManager::IsDownload() {
    return bool(g_running);
}

void DownloadManager::Begin(const std::string& url, Handler<std::string> onFinish) {
    // DownloadPackage passes no handler, so packages end up here whatever their extension.
    if (!onFinish || Utility::UpperExtension(url) != ".ZIP") return PlatformManager::Instance().OpenURL(url);
    if (IsDownload()) return MessageBox::Show(BusyText); // two questions may have stood open
    const Ref<Object> view = UIManager::LoadFreeView(PrefabPath);
    g_running = view ? view->Get<DownloadManager>() : nullptr;
    if (g_running) StartJob(g_running, g_running->Fetch(url, onFinish));
}

void DownloadManager::Created() {
    BindClick(m_buttonBackToGame, &DownloadManager::OnBackToGameButton);
    InputManager::Instance().PushOnEscapeEvent({this, &DownloadManager::OnBackToGameButton}, m_root);
    SetProgress(0);
}

Job DownloadManager::Fetch(std::string url, Handler<std::string> onFinish) {
    // A hash for a name keeps the address's own characters out of the path.
    const std::string path = Folders::Data() + "Download/" + Utility::GetMD5Hash(url) + ".zip";
    const Handler<float> show(this, [this](float share) { SetProgress(share * 100); });
    std::string failure;
    try {
        co_await Http::Download(url, path, show);
    } catch (const std::exception& error) {
        failure = Utility::Reason(error);
    }
    // From here on only the coroutine's own copies are used, which is why the parameters are taken
    // by value.
    Owner().Destroy();
    if (failure.empty())
        onFinish(path);
    else
        MessageBox::Show("下载失败，请检查网络后重试。\n" + failure);
}

// With sizes 20 and 220, offset 0 and 50 percent, growth is 100: the mask becomes 120 wide and
// moves to 50, the sprite to -50. The text is rounded down, so 99.9 still reads 99%.
void DownloadManager::SetProgress(float percent) {
    const float growth = (m_maskSizeMax - m_maskSize) * percent / 100, middle = growth / 2 + m_maskOffset;
    m_mask->SetWidth(m_maskSize + growth);
    m_mask->Owner().SetPosition({middle, 0, 0});
    m_sprite->SetPosition({-middle, 0, 0});
    m_textPercent->SetText(fmt::format("{:.0f}%", std::floor(percent)));
}

void DownloadManager::OnBackToGameButton() {
    m_root->SetActive(false);
}
