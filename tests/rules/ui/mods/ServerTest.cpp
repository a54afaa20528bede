/*
 * Plays the network side of the game against a local HTTPS server: plain requests, the update
 * check, the mod list and its downloads, and the desktop's browser and payment hooks. A test first
 * tells the server what to answer, then starts a job or taps through the dialogs as the player
 * would, and steps frames until the job ends or a text comes into view. What the player would see,
 * the files left on disk and the pages opened are then compared.
 */
#include "tests/rules/ui/mods/Server.h"
#include "core/Http.h"
#include "core/TimerManager.h"
#include "engine/Frame.h"
#include "engine/view/Views.h"
#include "tests/rules/core/pack/Samples.h"
#include "tests/rules/ui/Player.h"
#include "ui/mods/SelectTimesCS.h"
#include "ui/platform/DownloadManager.h"
#include "ui/platform/PlatformManager.h"
#include "ui/platform/Updates.h"
#include "world/GamePublic.h"
#include "world/UserInfoControl.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr const char *OK = "MessageBox/m_buttonOK", *Cancel = "MessageBox/m_buttonCancel";

class WithServer : public Player {
protected:
    // The server member is already up when this body runs, so its address is published before a
    // test begins. The browser is replaced by a recorder that reports success.
    WithServer() {
        PlatformManager::Instance().Browser = [this](const std::string& url) { return browsed.push_back(url), true; };
    }

    // The job writes into text by reference, so text is declared first and read after the job has
    // stopped. An empty optional means that the request failed.
    static std::optional<std::string> Get(const std::string& url) {
        std::optional<std::string> text;
        const RunningJob job = StartJob(TimerManager::Instance(), Http::Get(url, text));
        EXPECT_TRUE(RunUntil([&] { return !job.IsRunning(); }));
        return text;
    }
    static bool ComesToSee(const std::string& start) {
        const auto fits = [&](const Views::Sighting& seen) { return seen.text.starts_with(start); };
        return RunUntil([&] { return std::ranges::any_of(Views::VisibleTexts(), fits); });
    }
    // The body has one value to a line: name, version, archive address and a last number.
    // Offer("New", 1) starts with "New", then "1".
    Bytes Offer(const std::string& name, int version, const std::string& archive = "mod.zip") {
        return Server::Ok(name + "\r\n" + std::to_string(version) + "\r\n" + server.Address() + archive + "\r\n12\r\n");
    }
    static std::string PackOf(const std::string& mod) { return Folders::Mod(mod) + Pack::FileName; }

    Server server;
    std::vector<std::string> browsed;
};

TEST_F(WithServer, OnlyWholeAnswersOfATrustedHttpsServerCount) {
    const auto redirect = [](const std::string& url) { return "HTTP/1.1 302 Found\r\nLocation: " + url + "\r\n\r\n"; };
    // The file exists, so the refusals of file addresses below cannot come from a missing file.
    Files::Replace(Scratch("secret"), "secret");
    // The headers of "cut" take 38 bytes, so 40 leave "wh" of the five bytes that Content-Length
    // promises. The body of "huge" is 2 MiB, more than Get accepts.
    server.Serve({{"text", Server::Ok("你好")},
                  {"moved", redirect(server.Address() + "text")},
                  {"to-a-file", redirect("file://" + Scratch("secret"))},
                  {"cut", Server::Ok("whole").substr(0, 40)},
                  {"huge", Server::Ok(Bytes(2 << 20, 'x'))}});
    EXPECT_EQ(Get(server.Address() + "text"), "你好");
    EXPECT_EQ(Get(server.Address() + "moved"), "你好");
    for (const char* name : {"missing", "to-a-file", "cut", "huge"}) EXPECT_FALSE(Get(server.Address() + name)) << name;
    EXPECT_FALSE(Get("file://" + Scratch("secret")));
    // The same name was answered a moment ago; what has changed is that the client no longer finds
    // the server's certificate among the trusted ones.
    unsetenv("SSL_CERT_FILE");
    EXPECT_FALSE(Get(server.Address() + "text"));
}

TEST_F(WithServer, TheEndOfTheProgramDoesNotWaitForASilentServer) {
    server.Serve({{"silence", ""}});
    StartJob(TimerManager::Instance(), Http::Download(server.Address() + "silence", Scratch("in/file"), {}));
    // A file in the folder shows that the download has begun; the pause after it gives the
    // connection time to reach the point where the server stays silent.
    ASSERT_TRUE(RunUntil([] { return !Files::ListFiles(Scratch("in")).empty(); }));
    std::this_thread::sleep_for(std::chrono::milliseconds(200));

    const auto start = std::chrono::steady_clock::now();
    Frame::Reset();
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(20)); // it would give up after 30
    // The partly loaded file has to go as well, not just the transfer.
    EXPECT_THAT(Files::ListFiles(Scratch("in")), IsEmpty());
}

TEST_F(WithServer, ANewerPackageIsOfferedAndTheNoticeShown) {
    GamePublic::Instance().Version.VersionCode = 4;
    // The lines are version code, version name, size, title and page. Code 5 is above the game's
    // 4, so the offer appears, with 0.5 and 140 in its text; once the game has 5 as well, the same
    // answer means that it is up to date.
    server.Serve({{"Version_MOD_Dunmere.txt", Server::Ok("5\n0.5\n140\nDunmere\nhttps://example.org/get")},
                  {"Notice_MOD_Dunmere.txt", Server::Ok("秦王有令\n")}});
    Updates::CheckUpdateInStart();
    ASSERT_TRUE(ComesToSee("将要下载Dunmere，版本号0.5，约140M"));
    Tap(OK);
    EXPECT_THAT(browsed, ElementsAre("https://example.org/get"));

    GamePublic::Instance().Version.VersionCode = 5;
    Updates::CheckUpdate();
    EXPECT_TRUE(ComesToSee("已经是最新版本！"));
    Updates::CheckNoticeInStart();
    EXPECT_TRUE(ComesToSee("秦王有令"));
}

TEST_F(WithServer, TheListMarksWhatIsNewAndInstallsIt) {
    // Versions decide the marks: Current has 4 and is offered 4, so it stays plain; Old has 3 and
    // is offered 4, so it is marked as having an update.
    WritePack(PackOf("Current"), "x", 4);
    WritePack(PackOf("Old"), "x", 3);
    const Bytes pack = *Files::Read(WritePack(Scratch("new.pak"), "downloaded"));
    // The name "new" is listed twice but gives one item. The name without an answer, the offer
    // whose name climbs out of the folder and the one without a version give none. Line ends may
    // be of either kind.
    server.Serve({{"Pak_all.txt", Server::Ok("new\r\nold\ncurrent\nmissing\nhostile\nodd\nnew\n")},
                  {"new", Offer("New", 1)},
                  {"old", Offer("Old", 4)},
                  {"current", Offer("Current", 4)},
                  {"hostile", Offer("../Up", 1)},
                  {"odd", Server::Ok("Odd\nno number")},
                  {"mod.zip", Server::Ok(Zip({{"Dunmere.pak", pack}}))}});
    std::vector<PakItemInfo> items = Mods::LocalItems();
    bool answered = false;
    RunAtOnce(Mods::AddOffers(items, answered));
    std::vector<std::string> labels;
    for (const PakItemInfo& item : items) labels.push_back(item.Label());
    EXPECT_THAT(labels, ElementsAre("Current", "Old (有更新)", "New (未安装)"));

    // The same list again, now through the panel: picking the item and confirming has to download,
    // unpack and clear the download folder.
    SelectTimesCS::Show();
    ASSERT_TRUE(ComesToSee("New (未安装)"));
    Tap("New (未安装)");
    Tap(OK);
    ASSERT_TRUE(ComesToSee("解压完成!"));
    // The archive holds the pack under its usual file name, and it must arrive in the folder of
    // the offered mod byte for byte.
    EXPECT_EQ(Files::Read(PackOf("New")), pack);
    EXPECT_THAT(Files::ListFiles(Folders::Data() + "Download"), IsEmpty());
    EXPECT_FALSE(DownloadManager::IsDownload());
}

TEST_F(WithServer, ThePlayerHearsOfAFailedDownloadAndOfABadArchive) {
    server.Serve({{"bad.zip", Server::Ok(Zip({{"../escaped", "x"}}))}});
    // No answer bears this name, so the server says 404 and the download itself fails; the second
    // archive arrives whole and fails in unpacking.
    Mods::Install({"A", 1, server.Address() + "missing.zip"});
    Tap(OK);
    ASSERT_TRUE(ComesToSee("下载失败"));
    Tap(OK);

    Mods::Install({"A", 1, server.Address() + "bad.zip"});
    Tap(OK);
    ASSERT_TRUE(ComesToSee("模组 A 解压失败"));
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("../escaped")));
    // Neither a half-made mod folder nor the downloaded archive may stay behind.
    EXPECT_THAT(Files::ListTree(Folders::Data()), IsEmpty());
}

TEST_F(WithServer, AHiddenDownloadGoesOnAndKeepsOthersOut) {
    // An empty answer keeps the connection open, so this download stays under way for the rest of
    // the test.
    server.Serve({{"slow.zip", ""}});
    Mods::Install({"A", 1, server.Address() + "slow.zip"});
    Tap(Cancel);
    EXPECT_FALSE(DownloadManager::IsDownload());

    Mods::Install({"A", 1, server.Address() + "slow.zip"});
    Tap(OK);
    // Closing the dialog and even destroying all views must not stop the download, which is why
    // the request for B is told to wait.
    Back();
    UIManager::Instance().DestroyAllView();
    EXPECT_FALSE(Sees("返回游戏"));
    Mods::Install({"B", 1, server.Address() + "slow.zip"});
    EXPECT_TRUE(Sees("正在下载，请稍候..."));
}

TEST_F(WithServer, TheDesktopOpensOnlyWebPages) {
    auto& platform = PlatformManager::Instance();
    for (const char* url : {"", "file:///bin/sh", "--help", "https://example.org/"}) platform.OpenURL(url);
    EXPECT_THAT(browsed, ElementsAre("https://example.org/"));
}

TEST_F(WithServer, CoinsComeOncePaid) {
    auto& platform = PlatformManager::Instance();
    auto& wallet = UserInfoControl::Instance();
    wallet.SetMoney(100);
    wallet.Rmb = 0;
    int paid = 0;
    const auto buy = [&] { platform.Recharge(*XMLDataRechargeShop::GetShopData(1), [&] { ++paid; }); };

    // With no Payment set, nothing may stay pending that a later success could pay out.
    buy(); // a desktop takes no payment
    std::string product;
    platform.Payment = [&](const std::string& id) { product = id; };
    buy();
    platform.RechargeFailed();
    platform.RechargeSuccess(); // of what has failed
    // The failure has closed the purchase, so the success after it finds nothing to pay for.
    EXPECT_EQ(std::tuple(wallet.Money(), wallet.Rmb, paid), std::tuple(100, 0, 0));

    buy();
    platform.RechargeSuccess();
    // The first success adds 66 coins and 6 to Rmb and runs the callback; this repeat must add
    // nothing, hence 166, 6 and 1.
    platform.RechargeSuccess();
    // The platform outlives this test, and the function refers to the local product.
    platform.Payment = {};
    EXPECT_EQ(std::tuple(wallet.Money(), wallet.Rmb, paid), std::tuple(166, 6, 1));
    EXPECT_THAT(product, testing::EndsWith("yinzi01"));
}

} // namespace
