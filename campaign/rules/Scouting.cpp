#include "campaign/rules/Scouting.h"

#include "world/DataManager.h"

#include <algorithm>

namespace {

constexpr float WeakBelow = 0.7f, StrongFrom = 1.4f; // of the usual garrison

float GeneralsAndMen(const CityInfo& city, float generals, float men) {
    return (city.Generals.size() / std::max(generals, 1.0f) + city.TotalSoldier() / std::max(men, 1.0f)) / 2;
}

// As a scout would tell it.
std::string AboutSoMany(size_t generals) {
    constexpr const char* Few[] = {"无将",   "一将",   "两将",   "三将",   "四五将",
                                   "四五将", "六七将", "六七将", "八九将", "八九将"};
    if (generals < std::size(Few)) return Few[generals];
    return generals < 15 ? "不下十将" : generals < 20 ? "不下十五将" : generals < 30 ? "不下二十将" : "不下三十将";
}

} // namespace

std::string SeenFromOutside(const CityInfo& city) {
    int generals = 0, men = 0, places = 0;
    for (const auto& [name, other] : DataManager::Instance().Citys) {
        if (other->King().empty()) continue;
        generals += other->Generals.size(), men += other->TotalSoldier(), ++places;
    }
    const float held = std::max(places, 1), share = GeneralsAndMen(city, generals / held, men / held);
    const std::string word = share < WeakBelow ? "守备空虚" : share < StrongFrom ? "守备寻常" : "重兵把守";
    return word + "，" + AboutSoMany(city.Generals.size());
}
