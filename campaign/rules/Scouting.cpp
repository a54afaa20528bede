#include "campaign/rules/Scouting.h"

#include "world/DataManager.h"

#include <array>

namespace {

constexpr float WeakBelow = 0.7f, StrongFrom = 1.4f; // of the usual garrison

std::array<float, 3> StrengthOf(const CityInfo& city) {
    return {float(city.Generals.size()), float(city.TotalSoldier()), float(city.Defense)};
}

} // namespace

const char* SeenFromOutside(const CityInfo& city) {
    std::array<float, 3> all{};
    int places = 0;
    for (const auto& [name, other] : DataManager::Instance().Citys) {
        if (other->Rate != city.Rate || other->King().empty()) continue;
        const auto strength = StrengthOf(*other);
        for (size_t i = 0; i < all.size(); ++i) all[i] += strength[i];
        ++places;
    }
    const auto own = StrengthOf(city);
    float share = 0;
    for (size_t i = 0; i < all.size(); ++i) share += (all[i] > 0 ? own[i] * places / all[i] : 1) / all.size();
    return share < WeakBelow ? "守备空虚" : share < StrongFrom ? "守备寻常" : "重兵把守";
}
