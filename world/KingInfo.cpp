/*
 * Keeps the books of one force: its stock of items, its friendships and its alliances, with totals
 * over its cities and men. The totals are worked out from the registry at each call. Alliance and
 * AllianceTime belong together place by place, so they must grow and shrink together. An alliance
 * stands in the books of both partners: AddAlliance and RemoveAlliance write both, while
 * CheckAllianceTime counts down one side.
 */
#include "world/KingInfo.h"

#include "config/GlobalConfig.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "world/EraInPlay.h"
#include "world/Friendship.h"
#include "world/GamePublic.h"
#include "world/ItemValue.h"

#include <climits>

using Utility::GetDataInt;

namespace {

// The sum runs in 64 bits and is cut to INT_MAX at the end, so that it cannot wrap round. A city
// that the registry lacks adds nothing.
template<class Figure> int SumOver(const Names& cities, Figure figure) {
    std::int64_t sum = 0;
    for (const std::string& name : cities)
        if (const CityPtr city = DataManager::Instance().GetCityInfo(name)) sum += std::invoke(figure, *city);
    return static_cast<int>(std::min<std::int64_t>(sum, INT_MAX));
}

bool CanBeClose(const KingInfo& king, const std::string& other) {
    return !other.empty() && other != king.Name && other != KingInfo::Bandits() && !GamePublic::Instance().IsGod(other);
}

void Ally(KingInfo& king, const std::string& partner, int time, const std::string& enemy) {
    king.Alliance.push_back(partner);
    king.AllianceTime.push_back(time);
    king.AddCloseness(partner, ClosenessStep);
    king.AddCloseness(enemy, -ClosenessStep);
}

void DropAlliance(KingInfo& king, size_t place) {
    if (place >= king.Alliance.size()) return;
    king.Alliance.erase(king.Alliance.begin() + place);
    if (place < king.AllianceTime.size()) king.AllianceTime.erase(king.AllianceTime.begin() + place);
}

void DropAlliance(KingInfo& king, const std::string& partner) {
    // When there is no such partner, find gives the end, the place equals the size, and the other
    // overload does nothing.
    DropAlliance(king, std::ranges::find(king.Alliance, partner) - king.Alliance.begin());
}

} // namespace

KingInfo::KingInfo(const std::string& name) : Active(true), Name(name) {
    const auto row = EraInPlay::Tables().King.GetInfoByName(name);
    if (!row) return;
    FlagNum = GetDataInt(name == Bandits() ? GlobalConfig::Data.TroopFlag : row->FLAGNUM);
    Select = GetDataInt(row->SELECT);
    Type = GetDataInt(row->Type);
    Index = GetDataInt(row->Index);
}

const std::string& KingInfo::Bandits() {
    return GlobalConfig::Data.Thief;
}

// Gathers the prisoners from the generals' own records. One who sits in a city of another force
// passes to that city's owner, so this const method can change a general. One on the march, or in
// a city without an owner, still counts as held.
Names KingInfo::Prisons() const {
    const DataManager& registry = DataManager::Instance();
    Names held;
    for (const auto& [name, general] : registry.Generals) {
        if (general->Prisoner() != Name) continue;
        const CityPtr city = general->City().empty() ? nullptr : registry.GetCityInfo(general->City());
        if (city && !city->King().empty() && city->King() != Name) {
            Log::Error("King Prisons: generalInfo.Prisoner != cityInfo.King, generalName: " + name +
                       ", prisons: " + Name);
            general->SetPrisoner(city->King());
        } else if (city || general->City().empty()) {
            held.push_back(name);
        }
    }
    return held;
}

int KingInfo::TotalCitys() const {
    // The comparison adds 1 or 0, so this is the number of cities with a Rate above 2.
    return SumOver(Citys, [](const CityInfo& city) { return city.Rate > 2; });
}

int KingInfo::TotalLevel() const {
    return SumOver(Citys, &CityInfo::IsPass);
}

int KingInfo::TotalMoney() const {
    return SumOver(Citys, &CityInfo::Money);
}

int KingInfo::TotalPopulation() const {
    return SumOver(Citys, &CityInfo::Population);
}

int KingInfo::TotalSoldier() const {
    return DataManager::Instance().CountMen(Generals);
}

void KingInfo::ObjectsAdd(const std::string& itemName, int num) {
    // Makes an entry when there is none. Taking 5 from a stock of 2 ends at 0, and an entry at 0
    // is removed again.
    int& stock = ObjectsDic[itemName];
    stock = static_cast<int>(std::clamp<std::int64_t>(std::int64_t{stock} + num, 0, INT_MAX));
    if (stock == 0) ObjectsDic.Remove(itemName);
}

void KingInfo::ObjectsRemove(const std::string& itemName) {
    ObjectsAdd(itemName, -1);
}

Names KingInfo::GetSortObjects() const {
    Names items = GetObjects();
    // The sort below reads each item's row without a test, so names without a row must go first.
    std::erase_if(items, [](const std::string& name) { return !LuaDataManager::Item.Contains(name); });
    std::ranges::stable_sort(items, {},
                             [](const std::string& name) { return GetItemSort(*LuaDataManager::Item.Get(name)); });
    return items;
}

int KingInfo::GetItemSort(const DataItem& item) {
    // The offsets keep the kinds apart as long as the table's own numbers stay below 1000: a horse
    // with 5 gets 1005, a treasure with 5 gets 10005.
    const int key = GetDataInt(item.Sort);
    if (item.TYPE == ItemKind::Horse) return key + 1000;
    if (item.TYPE == ItemKind::Thing) return key + 10000;
    return item.TYPE == ItemKind::Misc ? key + 100000 : key;
}

int KingInfo::GetCloseness(const std::string& kingName) const {
    return CanBeClose(*this, kingName) ? Closeness.ValueOr(kingName) : 0;
}

// A war first wipes out all friendship.
void KingInfo::OnWarCloseness(const std::string& kingName) {
    // From 30 it falls to one step below zero; from -10 it falls by just one step.
    AddCloseness(kingName, -std::max(GetCloseness(kingName), 0) - ClosenessStep);
}

void KingInfo::AddCloseness(const std::string& kingName, int value) {
    if (!CanBeClose(*this, kingName) || Closeness.Add(kingName, value)) return;
    int& closeness = Closeness[kingName];
    closeness =
        static_cast<int>(std::clamp<std::int64_t>(std::int64_t{closeness} + value, -MostCloseness, MostCloseness));
}

void KingInfo::AddAlliance(int time, std::string kingName, std::string enemyKing, std::string enemyCity) {
    const DataManager& registry = DataManager::Instance();
    const KingPtr asker = registry.GetKingInfo(Name), partner = registry.GetKingInfo(kingName);
    if (!asker || !partner) return;
    for (std::string* name : {&kingName, &enemyKing}) *name = registry.NameOfKing(*name);
    time = std::max(time, 1);
    Ally(*partner, Name, time, enemyKing);
    // The partner alone is given the enemy and the city as targets; they last until his next
    // CheckAllianceTime.
    if (!enemyKing.empty()) partner->Enemy.push_back(enemyKing);
    if (!enemyCity.empty()) partner->EnemyCity.push_back(enemyCity);
    Ally(*asker, kingName, time, enemyKing);
    if (const KingPtr enemy = registry.GetKingInfo(enemyKing)) {
        enemy->AddCloseness(Name, -ClosenessStep);
        enemy->AddCloseness(kingName, -ClosenessStep);
    }
}

bool KingInfo::CheckIsAlliance(const std::string& kingName) const {
    return Holds(Alliance, kingName);
}

// The name is a copy because a caller may pass an entry of Alliance itself, which the first drop
// erases before the partner is looked up.
void KingInfo::RemoveAlliance(std::string allianceKing) {
    DropAlliance(*this, allianceKing);
    if (const KingPtr partner = DataManager::Instance().GetKingInfo(allianceKing)) DropAlliance(*partner, Name);
}

void KingInfo::CheckAllianceTime() {
    Enemy.clear();
    EnemyCity.clear();
    // Alliances without a time get 0 and so end in the loop below.
    AllianceTime.resize(Alliance.size());
    // Runs from the back, since a drop moves the later entries down. A time of 3 becomes 2, then
    // 1, and the alliance ends at the third call.
    for (size_t place = Alliance.size(); place-- > 0;)
        if (--AllianceTime[place] < 1) DropAlliance(*this, place);
}

ForceSummary ForceSummary::Of(const KingInfo& king) {
    const GeneralPtr ruler = DataManager::Instance().Generals.ValueOr(king.Name);
    return {.face = ruler ? ruler->Face : "",
            .generals = static_cast<int>(king.Generals.size()),
            .cities = king.TotalCitys(),
            .passes = king.TotalLevel(),
            .money = king.TotalMoney(),
            .soldiers = king.TotalSoldier(),
            .population = king.TotalPopulation()};
}
