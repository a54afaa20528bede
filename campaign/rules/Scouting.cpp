/*
 * Tells in words, without figures, how strong a garrison looks from outside. Its worth is measured
 * by letting parties of middling generals, drawn from all garrisons that have an owner, try a war
 * against it; the fewer it takes, the weaker the word.
 */
#include "campaign/rules/Scouting.h"

#include "campaign/rules/ComputedWar.h"
#include "campaign/rules/Duels.h"
#include "config/LuaDataManager.h"
#include "world/DataManager.h"

#include <algorithm>

namespace {

constexpr int LikelyFrom = 70, EvenFrom = 50; // percent

// The middle ones of all who hold places.
Names OrdinaryParty(int count) {
    std::vector<std::pair<int, std::string>> all;
    for (const auto& [name, city] : DataManager::Instance().Citys)
        if (!city->King().empty())
            for (const std::string& general : city->Generals) all.emplace_back(DuelPower(General(general)), general);
    // Equal powers are ordered by name, so the same world gives the same party.
    std::ranges::sort(all);
    Names party;
    // Of 20 generals a party of 4 takes the indices 8 to 11. When there are fewer than asked for,
    // it starts at 0 and takes them all.
    const int first = std::max(int(all.size()) - count, 0) / 2;
    for (int i = first; i < std::min<int>(first + count, all.size()); ++i) party.push_back(all[i].second);
    return party;
}

// By how many ordinary generals it takes, which weighs a strong man as his war will.
std::string WordOnStrength(const CityInfo& city) {
    // Asked from the smallest party up, so the first that succeeds decides; for five men an even
    // chance is enough.
    const auto falls = [&](int party, int from) { return ChanceToWin(OrdinaryParty(party), city.Generals) >= from; };
    if (falls(2, LikelyFrom)) return "守备空虚";
    if (falls(3, LikelyFrom)) return "守备寻常";
    return falls(5, EvenFrom) ? "守备森严" : "重兵把守";
}

// As a scout would tell it.
std::string AboutSoMany(size_t generals) {
    constexpr const char* Few[] = {"无将",   "一将",   "两将",   "三将",   "四五将",
                                   "四五将", "六七将", "六七将", "八九将", "八九将"};
    // The count is the index, so 4 and 5 share a word; from 10 on only lower bounds are told.
    if (generals < std::size(Few)) return Few[generals];
    return generals < 15 ? "不下十将" : generals < 20 ? "不下十五将" : generals < 30 ? "不下二十将" : "不下三十将";
}

std::string WordOnRelief(const CityInfo& city) {
    // The army's state is not looked at: beaten men running to this place count as relief too.
    const bool isBeingRelieved = std::ranges::any_of(DataManager::Instance().Armys, [&](const ArmyPtr& army) {
        return army->IsInPlay() && army->King == city.King() && army->CityTo == city.Name;
    });
    return isBeingRelieved ? "，援军将至" : "";
}

} // namespace

std::string SeenFromOutside(const CityInfo& city) {
    if (const auto gate = LuaDataManager::Fuben.Get(city.Name)) return "古战场之门，主将携" + gate->Thing + "可入";
    return WordOnStrength(city) + "，" + AboutSoMany(city.Generals.size()) + WordOnRelief(city);
}

std::string LeadersSeen(const CityInfo& city) {
    return AboutSoMany(city.Generals.size()) + "把守" + WordOnRelief(city);
}
