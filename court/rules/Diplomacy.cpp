/*
 * Works out how likely another king is to accept an alliance or a gift, explains that chance to
 * the player, and carries the offer out. Both offers follow the same path: Check for missing
 * choices, Obstacle for a certain refusal, Percent for the chance, Terms for its explanation, then
 * Send. Terms builds its figures from the same shares as Percent, so a change to one formula must
 * be made in both. Send marks the envoy as inactive, which removes him from Envoys.
 */
#include "court/rules/Diplomacy.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/script/LuaFunctionHelper.h"
#include "court/rules/Player.h"
#include "world/DataManager.h"
#include "world/Friendship.h"
#include "world/MyPathfinding.h"

#include <fmt/format.h>

namespace {

constexpr int LeastEnvoyIntellect = 90;
constexpr int LeastClosenessForGifts = -200, LeastGiftGain = 5;
constexpr float ClosenessShare = 0.2f; // of it in an alliance's chance
constexpr const char* SpentEnvoy = "无论成败，使者今年不能再出使。";

Outcome Incomplete() {
    return Outcome::Refused("选择不能为空!");
}

// Cuts towards zero, so small changes may not show: at 0.2 a closeness of 149 gives 29 and one of
// -7 gives -1.
int Share(int value, float share) {
    return static_cast<int>(value * share);
}

// What the envoy may add to a gift's worth is below this.
int CharmOf(const GeneralInfo& envoy) {
    // At least 1, because it is the exclusive upper end of a draw that starts at 0. Intellect 90
    // gives 1, so nothing is added; 120 gives 10, so 0 to 9 are.
    return std::max(1, (envoy.Intellect - LeastEnvoyIntellect) / 3);
}

// In steps: 99 gives 10, 100 gives 20 and 120 gives 30. A cleverer envoy on the same step adds
// nothing, which is why Terms compares these shares and not the intellects.
int ShareOf(const std::string& envoy) {
    const int intellect = General(envoy).Intellect;
    return intellect < 100 ? 10 : intellect < 120 ? 20 : 30;
}

int ClosenessOf(const std::string& king) {
    return King(king).GetCloseness(PlayerKing());
}

// What the best gift in stock would add to an alliance's chance: "赠玉圭（把握+3）".
std::string AdviceToGive(const std::string& king) {
    constexpr int WorthNaming = 2; // nobody gives a treasure away for less
    const Names items = PlayerForce().GetObjects();
    if (items.empty()) return "赠礼增友好";
    const std::string best = *std::ranges::max_element(items, {}, &GiftOffer::LeastGain);
    const int now = ClosenessOf(king), then = std::min(now + GiftOffer::LeastGain(best), MostCloseness);
    // The two shares are cut before they are subtracted, so this is the rise that Percent will
    // really show. From 148 a gift worth 12 leads to 160: 32 - 29 = 3.
    const int gain = Share(then, ClosenessShare) - Share(now, ClosenessShare);
    return gain < WorthNaming ? "赠礼增友好" : fmt::format("赠{}（把握+{}）", best, gain);
}

// What a place of somebody's whom he dislikes would add to it, by the scripts' rules: "，取秦之城（每城把握+6）".
std::string AdviceToFight(const std::string& king) {
    const Values answer = LuaFunctionHelper::CallHook("Leagues.SharedFoes", {king});
    // The hook answers a king's name and the closeness gained for each place. Fewer values or an
    // empty name mean there is nothing to advise.
    if (answer.size() < 2 || answer[0].Text().empty()) return "";
    return fmt::format("，取{}之城（每城把握+{}）", answer[0].Text(),
                       Share(Utility::GetDataInt(answer[1].Text()), ClosenessShare));
}

// The offer's chance with him, or with the cleverest when none is chosen.
template<class Offer> int PercentWithBestEnvoy(Offer offer) {
    // The offer is a copy, so the envoy filled in here does not become the player's choice.
    if (offer.envoy.empty()) {
        offer.envoy = CleverestEnvoy();
        if (offer.envoy.empty()) return 0;
    }
    return offer.Percent();
}

} // namespace

std::string StandingOf(const std::string& king) {
    const int closeness = ClosenessOf(king);
    const std::string bond = PlayerForce().CheckIsAlliance(king) ? "盟国" : FriendshipWord(closeness);
    const std::string scale = closeness < 0 ? "" : fmt::format("/{}", MostCloseness);
    return fmt::format("{}{}{}", bond, closeness, scale);
}

Names Envoys() {
    Names names = PlayerForce().Generals;
    std::erase_if(names, [](const std::string& name) {
        return !General(name).IsActive || General(name).Intellect < LeastEnvoyIntellect;
    });
    return names;
}

std::string CleverestEnvoy() {
    const Names envoys = Envoys();
    const auto intellect = [](const std::string& name) { return General(name).Intellect; };
    // Among equals the first in the force's order is taken.
    return envoys.empty() ? "" : *std::ranges::max_element(envoys, {}, intellect);
}

std::string WhyNoEnvoy() {
    return fmt::format("今年无人可遣：使者须智力{}以上，且今年未曾出使。", LeastEnvoyIntellect);
}

Outcome AllianceOffer::Check() const {
    // A time of 0 stands for a term not chosen yet.
    if (partner.empty() || time == 0 || enemy.empty() || envoy.empty()) return Incomplete();
    return partner == enemy ? Outcome::Refused("势力名字重复!") : Outcome();
}

bool AllianceOffer::WouldFight(const std::string& partner, const std::string& enemy) {
    return partner.empty() || King(partner).GetCloseness(enemy) < FriendsCloseness;
}

bool AllianceOffer::AreNeighbours(const std::string& partner, const std::string& enemy) {
    return std::ranges::any_of(King(partner).Citys, [&](const std::string& own) {
        return std::ranges::any_of(MyPathfinding::Instance().VisibleNeighbours(own),
                                   [&](const std::string& place) { return City(place).King() == enemy; });
    });
}

std::string AllianceOffer::Obstacle() const {
    if (ClosenessOf(partner) < 0) return partner + "与我有隙，友好度不足，必不应允。";
    return WouldFight(partner, enemy) ? "" : partner + "与" + enemy + "交好，不肯相伐。";
}

// Not held within 0 to 100. An envoy of intellect 110, a closeness of 150 and two years give 20 +
// 30 - 20 = 30, but five years with a closeness of 0 give -20.
int AllianceOffer::Percent() const {
    if (!Obstacle().empty()) return 0;
    return ShareOf(envoy) + Share(ClosenessOf(partner), ClosenessShare) - 10 * time;
}

std::string AllianceOffer::Terms() const {
    const int closeness = ClosenessOf(partner);
    std::string better = AdviceToGive(partner) + AdviceToFight(partner);
    const std::string cleverest = CleverestEnvoy();
    if (!cleverest.empty() && ShareOf(cleverest) > ShareOf(envoy)) better += "，改遣" + cleverest;
    if (time > 1) better += "，缩短盟期";
    const std::string chance = fmt::format("使者{} + 友好{} - 盟期{}\n友好度{}，最高{}，每{}点添把握1%。",
                                           ShareOf(envoy), Share(closeness, ClosenessShare), 10 * time, closeness,
                                           MostCloseness, std::lround(1 / ClosenessShare));
    const std::string duties =
        AreNeighbours(partner, enemy)
            ? fmt::format("{}年内互不相攻，{}伺机伐{}；我若攻{}，盟约作废。", time, partner, enemy, partner)
            : fmt::format("{}年内互不相攻，我若攻{}，盟约作废；其与敌不接壤，难以出兵。", time, partner);
    // From 100 on the advice is left out, as nothing could improve the outcome.
    return chance + (Percent() < 100 ? "\n欲增把握：" + better + "。" : "") + "\n" + duties +
           fmt::format("\n盟成则与{}友好度减{}；{}", enemy, ClosenessStep, SpentEnvoy);
}

int AllianceOffer::MostPercent() const {
    AllianceOffer best = *this;
    // The shortest term costs least, 10 points, so it is the best choice while none is made.
    if (best.time == 0) best.time = 1;
    return PercentWithBestEnvoy(best);
}

Outcome AllianceOffer::Send() const {
    // He is spent before the answer is drawn, so a refusal costs him too. Percent looks at his
    // intellect only and is not changed by this.
    General(envoy).IsActive = false;
    if (DrawPercent() >= Percent()) return Outcome::Refused(partner + " 拒绝同盟!!!");
    PlayerForce().AddAlliance(time, partner, enemy, enemyCity);
    return {true, partner + " 与我方势力结为同盟, 一致对抗 " + enemy};
}

// An item with 4 STR and 3 INT is worth 5 + 4 + 3 = 12; one without a row still brings 5.
int GiftOffer::LeastGain(const std::string& item) {
    const auto row = LuaDataManager::Item.Get(item);
    return LeastGiftGain + (row ? Utility::GetDataInt(row->STR) + Utility::GetDataInt(row->INT) : 0);
}

int GiftOffer::MostPercent() const {
    return PercentWithBestEnvoy(*this);
}

Outcome GiftOffer::Check() const {
    // Counting the stock also catches a chosen item that has been used up since.
    return receiver.empty() || PlayerForce().GetObjectsNum(item) < 1 || envoy.empty() ? Incomplete() : Outcome();
}

std::string GiftOffer::Obstacle() const {
    // At exactly -200 he still listens.
    const bool isFoe = ClosenessOf(receiver) < LeastClosenessForGifts;
    return isFoe ? receiver + "与我结怨已深，不受馈赠。" : "";
}

// A negative closeness lowers the chance but need not end it: -100 with an envoy of intellect 90
// gives -30 + 45 = 15.
int GiftOffer::Percent() const {
    return Obstacle().empty() ? Share(ClosenessOf(receiver), 0.3f) + Share(General(envoy).Intellect, 0.5f) : 0;
}

std::string GiftOffer::Terms() const {
    // The draw in Send excludes its upper end, hence the -1: a least gain of 12 and a charm of 10
    // make 12 to 21. The other -1 is the chosen envoy, who is among Envoys until he is sent.
    const int least = LeastGain(item), most = least + CharmOf(General(envoy)) - 1, others = Envoys().size() - 1;
    return fmt::format("友好{} + 使者{}\n对方若受，友好度升{}{}。{}\n{}", Share(ClosenessOf(receiver), 0.3f),
                       Share(General(envoy).Intellect, 0.5f), least, most > least ? fmt::format("至{}", most) : "",
                       others > 0 ? fmt::format("今年另有{}人可为使，各携一礼。", others) : "", SpentEnvoy);
}

Outcome GiftOffer::Send() const {
    General(envoy).IsActive = false;
    if (DrawPercent() >= Percent()) return Outcome::Refused(receiver + " 拒绝我方赠品!!!");
    // The item leaves the stock only once accepted. LeastGain below reads the item table and not
    // the stock, so it still finds its worth.
    PlayerForce().ObjectsRemove(item);
    const int gain = LeastGain(item) + Random::Rules().Range(0, CharmOf(General(envoy)));
    King(receiver).AddCloseness(PlayerKing(), gain);
    return {true, receiver + " 接受我方赠品, 友好度提升 " + std::to_string(gain)};
}
