#include "court/rules/Diplomacy.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "court/rules/Player.h"
#include "world/DataManager.h"

#include <fmt/format.h>

namespace {

constexpr int LeastEnvoyIntellect = 90;
constexpr int FriendsCloseness = 100; // nobody marches against such a king
constexpr int LeastClosenessForGifts = -200, LeastGiftGain = 5;

Outcome Incomplete() {
    return Outcome::Refused("选择不能为空!");
}

int Share(int value, float share) {
    return static_cast<int>(value * share);
}

int GainOf(const std::string& item, const GeneralInfo& envoy) {
    return GiftOffer::LeastGain(item) + Random::Rules().Range(0, (envoy.Intellect - LeastEnvoyIntellect) / 3);
}

// The offer's chance with him, or with the cleverest when none is chosen.
template<class Offer> int PercentWithBestEnvoy(Offer offer) {
    if (offer.envoy.empty()) {
        const Names envoys = Envoys();
        if (envoys.empty()) return 0;
        offer.envoy =
            *std::ranges::max_element(envoys, {}, [](const std::string& name) { return General(name).Intellect; });
    }
    return offer.Percent();
}

} // namespace

std::string StandingOf(const std::string& king) {
    const std::string bond = PlayerForce().CheckIsAlliance(king) ? "盟国 " : "";
    return bond + "友好度 " + std::to_string(King(king).GetCloseness(PlayerKing()));
}

Names Envoys() {
    Names names = PlayerForce().Generals;
    std::erase_if(names, [](const std::string& name) {
        return !General(name).IsActive || General(name).Intellect < LeastEnvoyIntellect;
    });
    return names;
}

std::string WhyNoEnvoy() {
    return fmt::format("今年无人可遣：使者须智力{}以上，且今年未曾出使。", LeastEnvoyIntellect);
}

Outcome AllianceOffer::Check() const {
    if (partner.empty() || time == 0 || enemy.empty() || envoy.empty()) return Incomplete();
    return partner == enemy ? Outcome::Refused("势力名字重复!") : Outcome();
}

bool AllianceOffer::WouldFight(const std::string& partner, const std::string& enemy) {
    return partner.empty() || King(partner).GetCloseness(enemy) < FriendsCloseness;
}

std::string AllianceOffer::Obstacle() const {
    if (King(partner).GetCloseness(PlayerKing()) < 0) return partner + "与我有隙，友好度不足，必不应允。";
    return WouldFight(partner, enemy) ? "" : partner + "与" + enemy + "交好，不肯相伐。";
}

int AllianceOffer::Percent() const {
    const int closeness = King(partner).GetCloseness(PlayerKing()), intellect = General(envoy).Intellect;
    if (!Obstacle().empty()) return 0;
    const int base = intellect < 100 ? 10 : intellect < 120 ? 20 : 30;
    return base + Share(closeness, 0.2f) - 10 * time;
}

int AllianceOffer::MostPercent() const {
    AllianceOffer best = *this;
    if (best.time == 0) best.time = 1;
    return PercentWithBestEnvoy(best);
}

Outcome AllianceOffer::Send() const {
    General(envoy).IsActive = false;
    if (DrawPercent() >= Percent()) return Outcome::Refused(partner + " 拒绝同盟!!!");
    PlayerForce().AddAlliance(time, partner, enemy, enemyCity);
    return {true, partner + " 与我方势力结为同盟, 一致对抗 " + enemy};
}

int GiftOffer::LeastGain(const std::string& item) {
    const auto row = LuaDataManager::Item.Get(item);
    return LeastGiftGain + (row ? Utility::GetDataInt(row->STR) + Utility::GetDataInt(row->INT) : 0);
}

int GiftOffer::MostPercent() const {
    return PercentWithBestEnvoy(*this);
}

Outcome GiftOffer::Check() const {
    return receiver.empty() || PlayerForce().GetObjectsNum(item) < 1 || envoy.empty() ? Incomplete() : Outcome();
}

std::string GiftOffer::Obstacle() const {
    const bool isFoe = King(receiver).GetCloseness(PlayerKing()) < LeastClosenessForGifts;
    return isFoe ? receiver + "与我结怨已深，不受馈赠。" : "";
}

int GiftOffer::Percent() const {
    const int closeness = King(receiver).GetCloseness(PlayerKing());
    return Obstacle().empty() ? Share(closeness, 0.3f) + Share(General(envoy).Intellect, 0.5f) : 0;
}

Outcome GiftOffer::Send() const {
    General(envoy).IsActive = false;
    if (DrawPercent() >= Percent()) return Outcome::Refused(receiver + " 拒绝我方赠品!!!");
    PlayerForce().ObjectsRemove(item);
    const int gain = GainOf(item, General(envoy));
    King(receiver).AddCloseness(PlayerKing(), gain);
    return {true, receiver + " 接受我方赠品, 友好度提升 " + std::to_string(gain)};
}
