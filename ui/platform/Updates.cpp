/*
 * Fetches the version file and the notice from the update server, in jobs run on the TimerManager.
 * Both go through AskServer, and without a text they end silently. Version offers go on to
 * DownloadManager, as do the companion programs, which need no request.
 */
#include "ui/platform/Updates.h"

#include "config/GlobalConfig.h"
#include "core/Http.h"
#include "core/TimerManager.h"
#include "engine/Strings.h"
#include "ui/platform/DownloadManager.h"
#include "ui/toolkit/MessageBox.h"
#include "world/GamePublic.h"

namespace {

// Gives none while several requests are under way: scripts may ask without end.
Job AskServer(std::string file, std::optional<std::string>& text) {
    constexpr long MostRequests = 4;
    static const auto counter = std::make_shared<char>();
    // The static pointer counts as one, and each running request holds another. With four under
    // way the count is 5, so a fifth is turned away. The copy goes with the coroutine, however
    // that ends.
    if (counter.use_count() > MostRequests) co_return;
    const auto counted = counter;
    co_await Http::Get(GlobalConfig::ServerDress + file, text);
}

Job CheckVersion(bool isStartGame) {
    std::optional<std::string> text;
    co_await AskServer(GlobalConfig::VersionConfigName, text);
    VersionInfo server;
    if (!text || !server.LoadConfig(*text)) co_return;

    auto& game = GamePublic::Instance();
    // Stored even when it is no newer, since scripts may open its addresses too.
    game.VersionServer = server;
    if (game.Version.VersionCode < server.VersionCode)
        DownloadManager::DownloadPackage(server);
    else if (!isStartGame)
        MessageBox::Show("已经是最新版本！");
}

Job CheckNotice() {
    std::optional<std::string> text;
    co_await AskServer(GlobalConfig::NoticeConfigName, text);
    if (text && !Trim(*text).empty()) MessageBox::Show(std::string(Trim(*text)));
}

// Without a handler the address goes to the browser, and an empty one gets a message from
// Download.
void OfferCompanion(const char* name, std::string VersionInfo::*address) {
    DownloadManager::Download(name, "2.7.5", "30", GamePublic::Instance().Address(address));
}

} // namespace

void Updates::CheckUpdateInStart() {
    StartJob(TimerManager::Instance(), CheckVersion(true));
}

void Updates::CheckUpdate() {
    StartJob(TimerManager::Instance(), CheckVersion(false));
}

void Updates::CheckNoticeInStart() {
    StartJob(TimerManager::Instance(), CheckNotice());
}

void Updates::Check1() {
    OfferCompanion("Tassik2游戏修改器", &VersionInfo::EditorUrl);
}

void Updates::CheckModCreater() {
    OfferCompanion("Tassik2高级修改器", &VersionInfo::ModCreaterUrl);
}
