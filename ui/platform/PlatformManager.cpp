/*
 * Handles payment, the browser and the offer of gold for reviews. A purchase is one pending pack
 * with its callback, which Recharge stores and either report of the service clears. Every address,
 * the review page's too, passes the checks in OpenURL before it reaches Browser.
 */
#include "ui/platform/PlatformManager.h"

#include "core/Http.h"
#include "engine/Preferences.h"
#include "engine/Untrusted.h"
#include "ui/mods/GuidePanel.h"
#include "ui/toolkit/MessageBox.h"
#include "world/GamePublic.h"
#include "world/UserInfoControl.h"

#include <SDL.h>
#include <climits>
#include <fmt/format.h>
#include <utility>

namespace {

constexpr const char* UserReviewsKey = "UserReviews";
constexpr int RewardedReviews = 2, ReviewGold = 500;

} // namespace

// SDL_OpenURL gives 0 for success, hence the comparison.
PlatformManager::PlatformManager()
    : RecordTutorialUrl(DUNMERE_RECORD_TUTORIAL), ReviewPageUrl(DUNMERE_REVIEW_PAGE),
      Browser([](const std::string& url) { return SDL_OpenURL(url.c_str()) == 0; }) {}

void PlatformManager::Recharge(const XMLDataRechargeShop& pack, Callback onPaid) {
    if (!Payment) return MessageBox::Show("充值失败！\n桌面版不提供充值，没有扣除任何费用。");
    // Stored before Payment is called, so that a service which answers within the call finds the
    // pack.
    m_recharge = pack;
    m_rechargeCallback = std::move(onPaid);
    MessageBox::Show("充值过程中请保持网络畅通，请勿关闭游戏。"
                     "本游戏是单机游戏，充值成功后请勿卸载游戏，以免造成数据丢失！");
    Payment(pack.ProduceID);
}

void PlatformManager::RechargeSuccess() {
    const auto pack = std::exchange(m_recharge, std::nullopt);
    if (!pack) return; // reported twice
    UserInfoControl& wallet = UserInfoControl::Instance();
    wallet.Rmb += pack->RmbNum;
    wallet.AddMoney(pack->MoneyNum);
    // Taken out of the member before it runs, so a callback that starts another purchase does not
    // lose the new one's callback.
    std::exchange(m_rechargeCallback, {})();
    MessageBox::Show(
        fmt::format("成功充值{}个金币，当前拥有金币数: {}！本游戏是单机游戏，请勿卸载游戏，以免造成数据丢失！",
                    pack->MoneyNum, wallet.Money()));
}

void PlatformManager::RechargeFailed() {
    m_recharge.reset();
    m_rechargeCallback = {};
    MessageBox::Show("充值失败！");
}

void PlatformManager::OpenURL(const std::string& url) {
    if (url.empty()) return;
    // Addresses come from servers, and the system would as gladly open a file or start a program.
    if (!Http::IsHttps(url)) return MessageBox::Show("这不是 HTTPS 地址，没有打开：\n" + url);
    // The answer comes back through this same function, and opens the address if no script is
    // running by then.
    if (Untrusted::IsRunning())
        return MessageBox::Show("要在浏览器中打开这个网页吗？\n" + url, [url] { Instance().OpenURL(url); }, {});
    if (!Browser(url)) MessageBox::Show("无法打开浏览器，请自行访问：\n" + url);
}

void Utility::OpenMODTutorial() {
    GuidePanel::ShowUnless(GamePublic::Instance().Address(&VersionInfo::EditorTutorialUrl), GuidePanel::MakingAMod);
}

void Utility::OpenUserReviews() {
    if (Preferences::GetInt(UserReviewsKey) >= RewardedReviews) return OnUserReviewsOK();
    MessageBox::Show("请前往App Store给予五星好评, 可获得500金币奖励, 要五星好评哦!", OnUserReviewsOK, {});
}

void Utility::OnUserReviewsOK() {
    const int count = Preferences::GetInt(UserReviewsKey);
    // Counts 0 and 1 pay 500 each; from 2 on only the page opens. The sum below stops at INT_MAX
    // instead of overflowing.
    if (count < RewardedReviews) UserInfoControl::Instance().AddMoney(ReviewGold);
    Preferences::SetInt(UserReviewsKey, std::min(count, INT_MAX - 1) + 1);
    Preferences::Save();
    PlatformManager::Instance().OpenURL(PlatformManager::Instance().ReviewPageUrl);
}
