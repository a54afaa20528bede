// The hub's part of a campaign: its beginning, and the small rules that belong to no record.
#include "config/GlobalConfig.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "world/EraInPlay.h"
#include "world/GamePublic.h"
#include "world/MyPathfinding.h"
#include "world/UserInfoControl.h"
#include "world/WorldMapPicture.h"
#include "world/WorldScreens.h"
#include "world/events/HistoricalEventsManager.h"

#include <chrono>

namespace {

// Fills the current world, which is empty. Throws when the era cannot be played.
void BuildEra(GamePublic& game, int era, int formerGold, ContentErrors& errors) {
    // The era's tables go in before anything else here. The starting year is read from them, and a
    // GeneralInfo looks up its own row in them when it is made.
    game.CurrentTimes = era;
    EraInPlay::SetTables(LuaDataManager::ReadEra(era, errors));
    game.CurrentYear = Utility::GetDataInt(EraInPlay::Tables().TimesSystem.YEAR);
    game.RecordID = GamePublic::NewRecordID();
    game.InitGodList();
    game.DataManager.InitDataManager();

    const Names kings = game.DataManager.GetKingList();
    // Throwing here leaves through the catch in LoadTimesInfo before scope.Keep, so a half-built
    // world never replaces the old campaign.
    if (kings.empty()) throw std::runtime_error("没有可选的君主");
    game.CurrentKing = kings.front();
    // Where there is nobody else to fight, the gods enter the contest.
    if (kings.size() == 1)
        std::erase_if(game.ListGod, [&](const std::string& god) { return game.DataManager.Kings.Contains(god); });
    MyPathfinding::Instance().SetRoads(EraInPlay::Tables().Path);
    HistoricalEventsManager::Instance().LoadTimesEvents(era, errors);
    // The former gold was handed in from outside, because this world started empty and has no
    // memory of the last campaign.
    game.Gold = UserInfoControl::StartingGold(formerGold);
}

} // namespace

// Builds the era in a fresh World that stands in for the current one while the scope is open. Only
// a build that ran to its end is kept. Otherwise the reason goes back in the Outcome.
Outcome GamePublic::LoadTimesInfo(int index) {
    // Gold and the map's name are read before the scope opens, since from then on these members
    // belong to the new world.
    const int formerGold = Gold;
    const std::string formerMap = WorldMapPicture::NameFor(CurrentTimes);
    World next;
    Scope scope(next);
    ContentErrors errors;
    bool isBuilt = false;
    try {
        BuildEra(*this, index, formerGold, errors);
        // Reached only if BuildEra did not throw.
        scope.Keep();
        isBuilt = true;
        // The map's size has to be worked out again only when the picture changes. Two eras that
        // share one picture keep the flag as it was.
        if (WorldMapPicture::NameFor(index) != formerMap) GlobalConfig::Data.IsMapSizeSet = false;
    } catch (const std::exception& error) {
        // Put in front of the content errors gathered so far, so that the text opens with what
        // stopped the era.
        errors.insert(errors.begin(), {"", std::string("无法开始这个时代：") + error.what()});
    }
    // The errors go out on success too, so text in the Outcome does not mean that the era was
    // refused.
    return {isBuilt, LogAndTell(errors)};
}

void GamePublic::Clear() {
    ListRelation.Clear();
    GeneralMustKillMagic.Clear();
    DicEnchant.Clear();
    DicEnchantMaterials.Clear();
    FuBenID = FuBenBackupIndex = FuBenYears = 0;
    FuBenGenerals.clear();
    FuBenCompleteGenerals.clear();
}

// Tenths of a microsecond since the year 1.
std::string GamePublic::NewRecordID() {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    // Days from 1 January of year 1 to 1 January 1970: 1969 years of 365 days are 718685, and 477
    // leap days (492 - 19 + 4) make 719162.
    constexpr std::chrono::days Year1To1970(719162);
    // The cast comes first because the system clock's own tick differs between platforms. Two
    // calls within one tick would give the same ID.
    const auto now = std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch());
    return std::to_string((now + Year1To1970).count());
}

// Periods may overlap, so several places can come back, or none. GeneralInfo::GetListPos uses them
// as indexes into a general's Pos, so they follow the order of the table and not the periods' ids.
std::vector<size_t> GamePublic::CurrentPeriods() const {
    std::vector<size_t> places;
    size_t place = 0;
    for (const auto& [id, period] : LuaDataManager::TimesYear) {
        // Both ends count: a period from 190 to 200 still holds in the year 200.
        if (period->From <= CurrentYear && CurrentYear <= period->To) places.push_back(place);
        // Counted for periods that do not match as well, or the later places would shift.
        ++place;
    }
    return places;
}

bool GamePublic::IsGod(const std::string& kingName) const {
    return Holds(ListGod, kingName);
}

bool GamePublic::CheckIsFuben(const std::string& cityName) const {
    return LuaDataManager::Fuben.Contains(cityName);
}

// Both must be kings of this campaign, and the answer comes from the first king's record. An
// unknown name means no alliance.
bool GamePublic::CheckIsAlliance(const std::string& king1, const std::string& king2) const {
    const KingPtr king = DataManager.GetKingInfo(king1);
    return king && DataManager.Kings.Contains(king2) && king->CheckIsAlliance(king2);
}

void GamePublic::RemoveAlliance(const std::string& king1, const std::string& king2) {
    if (const KingPtr king = DataManager.GetKingInfo(king1); king && DataManager.Kings.Contains(king2))
        king->RemoveAlliance(king2);
}

// Draws once for each of the player's couples, so a second call in the same year would give them a
// second chance.
void GamePublic::CheakNewChild() {
    for (const auto& [name, couple] : ListRelation) {
        if (couple->m_marryKing != CurrentKing) continue;
        // The chance falls with each child: 60 percent with none, 40 with one, 20 with two and 0
        // with three.
        const int chancePercent = 60 - 20 * couple->m_childCount;
        if (DrawPercent() >= chancePercent) continue;
        // A child is stored as its year of birth. The count beside it sets next year's chance, so
        // the two must grow together.
        couple->m_child.push_back(CurrentYear);
        ++couple->m_childCount;
    }
}

// A general or an item without an entry counts as 0, and asking does not create one.
int GamePublic::GetEnchantNum(const std::string& generalName, const std::string& item) const {
    const auto* items = DicEnchant.Find(generalName);
    return items ? items->ValueOr(item) : 0;
}

void GamePublic::SetEnchantNum(const std::string& generalName, const std::string& item, int num) {
    DicEnchant[generalName].Set(item, num);
}

void GamePublic::SetEnchantMaterialNum(const std::string& matName, int num) {
    // Zero takes the entry out, so the table lists only materials that are really held.
    if (num == 0)
        DicEnchantMaterials.Remove(matName);
    else
        DicEnchantMaterials.Set(matName, num);
}

std::string GamePublic::GetGodSoloGeneral(const std::string& fightGeneral) const {
    std::vector<KingPtr> gods;
    // Gods without a record or without generals are left out, so neither of the two draws below
    // meets an empty list.
    for (const std::string& name : ListGod)
        if (KingPtr god = DataManager.GetKingInfo(name); god && !god->Generals.empty()) gods.push_back(god);
    // The god is drawn first and then one of his generals, so a general of a god with few
    // followers comes up more often than one of a god with many.
    if (!gods.empty()) return Random::Rules().Pick(Random::Rules().Pick(gods)->Generals);

    const GeneralPtr fighter = DataManager.GetGeneralInfo(fightGeneral);
    int strengthToBeat = fighter ? fighter->Strength : 0;
    std::string opponent;
    for (const auto& [name, general] : DataManager.Generals) {
        // Those who have not appeared yet or are dead cannot be called to a duel.
        if (general->Status == GeneralStatus::Absent || general->Status == GeneralStatus::Executed) continue;
        if (name == fightGeneral || (!opponent.empty() && general->Strength <= strengthToBeat)) continue;
        opponent = name;
        strengthToBeat = std::max(strengthToBeat, general->Strength);
    }
    return opponent;
}

// First step of the duel with a god: a yes leads to OnSoloOK, the choice of a general to
// OnSoloGeneralSelect, and that starts the fight. Without gods nothing is asked.
void GamePublic::ShowSoloDialogue() {
    if (ListGod.empty()) return;
    WorldScreens::Instance().ask("听闻最近有神仙下凡祸害人间, 是否派人前去讨伐?"
                                 "\n只能一个对一个。胜了，武力加1，或得宝物；败了，士气大降。",
                                 [] { GamePublic::Instance().OnSoloOK(); });
}

void GamePublic::OnSoloOK() {
    // If the player's king has no record, the chain ends here without a word.
    if (const KingPtr king = DataManager.GetKingInfo(CurrentKing))
        WorldScreens::Instance().chooseGeneral(
            king->Generals, [](const std::string& name) { GamePublic::Instance().OnSoloGeneralSelect(name); });
}

void GamePublic::OnSoloGeneralSelect(const std::string& generalName) {
    // Noted in the world before the duel starts, so the choice is already there for whatever the
    // duel runs.
    m_selectSoloGeneral = generalName;
    WorldScreens::Instance().startDuel(Interlude::GodDuel, GetGodSoloGeneral(generalName), generalName);
}

void GamePublic::CheckHistoricalEvent() {
    HistoricalEventsManager::Instance().CheckEvents();
}

void GamePublic::OnTournamentDialogueOver() {
    WorldScreens::Instance().endTournament();
}

void GamePublic::OnCheakerOK() {
    WorldScreens::Instance().openRecordEditor();
}

void GamePublic::ShowItemInfoView(const std::string& itemName) {
    WorldScreens::Instance().showItem(itemName);
}
