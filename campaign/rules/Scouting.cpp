#include "campaign/rules/Scouting.h"

#include "campaign/rules/Duels.h"
#include "config/LuaDataManager.h"
#include "world/DataManager.h"

#include <algorithm>

namespace {

// Ordinary generals with their men. As both eras begin, any two of them take a weak place and three one that isn't;
// on a strong one every other army of five fails.
constexpr int WeakBelow = 1, StrongFrom = 3;

int PowerOf(const CityInfo& city) {
    int power = 0;
    for (const std::string& name : city.Generals) power += DuelPower(General(name));
    return power;
}

// The average of all who hold a place.
int OrdinaryPower() {
    int power = 0, generals = 0;
    for (const auto& [name, city] : DataManager::Instance().Citys)
        if (!city->King().empty()) power += PowerOf(*city), generals += city->Generals.size();
    return power / std::max(generals, 1);
}

// As a scout would tell it.
std::string AboutSoMany(size_t generals) {
    constexpr const char* Few[] = {"无将",   "一将",   "两将",   "三将",   "四五将",
                                   "四五将", "六七将", "六七将", "八九将", "八九将"};
    if (generals < std::size(Few)) return Few[generals];
    return generals < 15 ? "不下十将" : generals < 20 ? "不下十五将" : generals < 30 ? "不下二十将" : "不下三十将";
}

bool IsBeingRelieved(const CityInfo& city) {
    return std::ranges::any_of(DataManager::Instance().Armys, [&](const ArmyPtr& army) {
        return army->IsInPlay() && army->King == city.King() && army->CityTo == city.Name;
    });
}

} // namespace

std::string SeenFromOutside(const CityInfo& city) {
    if (const auto gate = LuaDataManager::Fuben.Get(city.Name)) return "古战场之门，主将携" + gate->Thing + "可入";
    const int power = PowerOf(city), ordinary = OrdinaryPower();
    const std::string word = power < WeakBelow * ordinary    ? "守备空虚"
                             : power < StrongFrom * ordinary ? "守备寻常"
                                                             : "重兵把守";
    return word + "，" + AboutSoMany(city.Generals.size()) + (IsBeingRelieved(city) ? "，援军将至" : "");
}
