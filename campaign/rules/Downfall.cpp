/*
 * Hands a force on when its ruler is lost or gives up, and tests whether the campaign is over.
 * CheckIsKingOver finds rulers who can't go on and passes them to SetKingOver, which lets events
 * act first, then picks heir or bandits. Submit is the willing way. Both report before
 * TransferForce, since the reports look the old king up in the registry, and both leave lines in
 * MapNews.
 */
#include "campaign/rules/Downfall.h"

#include "campaign/rules/MapNews.h"
#include "campaign/rules/War.h"
#include "config/Spoken.h"
#include "world/GamePublic.h"
#include "world/Succession.h"
#include "world/events/HistoricalEventsManager.h"

namespace {

constexpr int SuccessionText = 208;

// An heir isn't bound by his treaties.
void TellOfLostAlly(const std::string& kingName) {
    if (!King(kingName).CheckIsAlliance(World::Current().CurrentKing)) return;
    MapNews::Instance().Passing.push_back(kingName + "已失其位，与我之盟随之而终。");
}

} // namespace

// A name that isn't among the generals changes nothing.
void CheckIsKingOver(std::string kingName) {
    const GamePublic& game = GamePublic::Instance();
    if (kingName == KingInfo::Bandits() || game.IsGod(kingName)) return;
    const GeneralPtr ruler = game.DataManager.Generals.ValueOr(kingName);
    if (ruler && (!ruler->IsRuler() || !ruler->Prisoner().empty())) SetKingOver(kingName);
}

// The name is taken by value, so it stays good even if the caller passed a string from a record
// that the transfer does away with.
void SetKingOver(std::string kingName) {
    const auto stands = [&] { return DataManager::Instance().Kings.Contains(kingName); };
    if (!stands() || kingName == KingInfo::Bandits()) return;
    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    // Set before CheckEvents, so that the events can tell whose fall this is.
    events.KingOverName = kingName;
    events.CheckEvents();
    if (!stands()) return; // an event has seen to it

    const std::string heir = kingName == World::Current().CurrentKing ? "" : FindHeir(kingName);
    std::string line =
        heir.empty() ? "" : Utility::SpokenText(World::Current().CurrentKing, SuccessionText, Names{kingName, heir});
    NoteDownfall(kingName, !heir.empty());
    if (!heir.empty()) TellOfLostAlly(kingName);
    TransferForce(kingName, heir.empty() ? KingInfo::Bandits() : heir, Inheritance::Feuds);
    if (heir.empty()) return;
    // Looked up by the name he had before the transfer. He may bear another now, and then the line
    // adds it.
    const GeneralInfo& ruler = General(heir);
    if (ruler.Name != heir) line += "是为" + ruler.Name + "。";
    if (King(ruler.Name).Citys.empty()) line += "其国已无寸土，唯余部尚在。";
    MapNews::Instance().Successions.push_back(line);
}

void Submit(std::string kingName, std::string to) {
    // Nobody submits to himself, nor does a king who is already gone.
    if (!DataManager::Instance().Kings.Contains(kingName) || kingName == King(to).Name) return;
    NoteSubmission(kingName, to);
    // Prisoners and cities are noted down before the transfer, while they can still be found under
    // the old king.
    const Names held = King(kingName).Prisons();
    Names& taken = MapNews::Instance().PlacesTaken;
    taken.insert(taken.end(), King(kingName).Citys.begin(), King(kingName).Citys.end());
    TransferForce(kingName, to, Inheritance::Banner);
    TellOfHeldMen(held, to);
}

void TakeWhatIsLeft() {
    const GamePublic& game = GamePublic::Instance();
    for (const auto& [name, city] : game.DataManager.Citys)
        if (city->King().empty() && !game.CheckIsFuben(name)) city->SetKing(game.CurrentKing);
}

CampaignEnd TestCampaignEnd() {
    GamePublic& game = GamePublic::Instance();
    const KingPtr player = game.DataManager.GetKingInfo(game.CurrentKing);
    const bool stands = player && player->Active;
    // Asked anew each time: on the hardest level ListGod is cleared between the two calls, and if
    // that brings new kings into the list, the campaign goes on.
    const auto isAlone = [&] { return game.DataManager.GetKingList().size() == 1; };
    if (stands && isAlone() && game.Difficulty() == Options::Hard) game.ListGod.clear();
    if (stands && !isAlone()) return CampaignEnd::NotYet;

    HistoricalEventsManager& events = HistoricalEventsManager::Instance();
    (stands ? events.IsGameFinish : events.IsGameOver) = true;
    events.CheckEvents();
    return stands ? CampaignEnd::Won : CampaignEnd::Lost;
}
