/*
 * Conducts one session of court business for the player's realm through the rule modules:
 * prisoners, then searching or developing, plots, equipment, envoys and last the courtship.
 * HoldCourt fixes that order, and the fields of the plan decide which steps run. Nothing is kept
 * here between calls; the state lies in the singletons and the player's force, so each step meets
 * the world as the earlier ones left it.
 */
#include "core/Random.h"
#include "core/script/ScriptRuntime.h"
#include "court/rules/Affairs.h"
#include "court/rules/Courtship.h"
#include "court/rules/Diplomacy.h"
#include "court/rules/Equipment.h"
#include "court/rules/Player.h"
#include "tests/selfplay/Player.h"
#include "world/DataManager.h"
#include "world/UserInfoControl.h"

namespace {

constexpr int MostTests = 20; // of one courtship in a year
constexpr int WorthAsking = 15;

// Takes the first entry, which is the best, of each list on the screens of that plot: the envoy, the court and the
// general. Answers whether the envoy went.
constexpr const char* Lure = R"(
local least, choices = ..., 0
ScrollViewPanel = { Show = function(_, rows, choose)
  local chance = tonumber(rows[1]:match("(%d+)%%"))
  if chance and chance < least then return end
  choices = choices + 1
  choose(rows[1])
end }
DialoguePanel = { Show = function() end, ShowNotice = function() end, ShowAside = function() end }
DASControl.Initialize("Surrender")
return choices == 3)";

// Repeats the plot until a run ends without exactly three choices. With a leastChance of 70, a
// list whose first row reads 65% is left unanswered, the count stays short and the loop ends.
void LureGenerals(int leastChance) {
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    const Value lure = runtime.Compile("a plot", Lure, runtime.Globals());
    while (lure.Call(Values{leastChance}).at(0)) {
    }
}

void SeekAlly(const std::string& envoy, const std::string& foe) {
    AllianceOffer best;
    for (const std::string& king : DataManager::Instance().GetKingList()) {
        if (king == PlayerKing() || king == foe || PlayerForce().CheckIsAlliance(king)) continue;
        // Chance times years is compared: 5 years at 30 % make 150 and beat 3 years at 45 %, which
        // make 135.
        for (const int years : {1, 3, 5})
            if (const AllianceOffer offer{king, years, foe, "", envoy};
                offer.Percent() >= WorthAsking &&
                (best.partner.empty() || offer.Percent() * years > best.Percent() * best.time))
                best = offer;
    }
    if (best.Check()) (void)best.Send();
}

void SendGift(const std::string& envoy, const std::string& friendly) {
    GiftOffer best{.receiver = friendly, .envoy = envoy};
    for (const std::string& item : PlayerForce().GetObjects())
        if (best.item.empty() || GiftOffer::LeastGain(item) > GiftOffer::LeastGain(best.item)) best.item = item;
    if (best.Check() && best.Percent() > 0) (void)best.Send();
}

void SendEnvoys() {
    const auto [friendly, foe] = Neighbours::Find();
    if (friendly.empty()) return;
    for (const std::string& envoy : Envoys()) {
        SeekAlly(envoy, foe);
        // The alliance has the first claim on the envoy; the gift goes only if he is still active
        // after it.
        if (General(envoy).IsActive) SendGift(envoy, friendly);
    }
}

// He knows his poems, and wins every second of the duels. Both are free, so he tries again.
void Woo() {
    if (UserInfoControl::Instance().Money() < Courtship::GiftGold) return;
    const Names candidates = Courtship::Candidates();
    if (candidates.empty()) return;
    const std::string& bride = candidates.front();
    for (int test = 0; test < MostTests; ++test) {
        DrawPercent() < 50 ? Courtship::PassTest(bride) : Courtship::FailTest(bride);
        if (Courtship::Propose(bride)) return void(Courtship::Marry(bride));
    }
}

} // namespace

void HoldCourt(const Plan& plan) {
    const KingInfo& realm = PlayerForce();
    (void)Affairs::PersuadeAll(realm.Prisons());
    // searchesUpTo is generals per hundred places. Multiplying both sides avoids a division by
    // zero places: at 300, ten places with 30 generals still search, with 31 they develop.
    if (100 * realm.Generals.size() <= plan.searchesUpTo * realm.Citys.size())
        Affairs::Search();
    else
        Affairs::Develop();
    // A luresFrom above 100 turns the plots off.
    if (plan.luresFrom <= 100) LureGenerals(plan.luresFrom);
    Equipment::EquipAll();
    if (plan.befriends) SendEnvoys();
    Woo();
}
