/*
 * Stamps each deed with the world's current year as it is written, and folds the entries into one
 * sentence per year when they are asked for. The Note methods only append, so Written follows the
 * clock. Years depends on that order: it gathers neighbouring entries of the same year and never
 * sorts.
 */
#include "world/chronicle/Annals.h"

#include "config/Language.h"
#include "engine/Strings.h"

namespace {

constexpr size_t CitiesByName = 3; // in a year that has brought more, the others are only counted

// Turns digits one by one into numerals, so a year text of "前259年" becomes "前二五九".
std::string NameOf(int year) {
    constexpr const char* Numerals[] = {"〇", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    std::string name = ReplaceAll(Utility::YearText(year), "年", "");
    for (int digit = 0; digit < 10; ++digit) name = ReplaceAll(name, std::to_string(digit), Numerals[digit]);
    return name;
}

std::string TellCities(Names cities) {
    // The count is taken before the list is cut. Three cities are all named; of four, two are
    // named and the line ends in "等4城".
    const size_t count = cities.size();
    if (count <= CitiesByName) return "攻取" + Join(cities, "、");
    cities.resize(CitiesByName - 1);
    return "攻取" + Join(cities, "、") + "等" + std::to_string(count) + "城";
}

} // namespace

void Annals::NoteCity(const std::string& city) {
    Written.push_back({.Year = World::Current().CurrentYear, .City = city});
}

void Annals::NoteRealm(const std::string& realm) {
    Written.push_back({.Year = World::Current().CurrentYear, .Realm = realm});
}

void Annals::Note(const std::string& deed) {
    const int year = World::Current().CurrentYear;
    if (std::ranges::any_of(Written, [&](const Annal& annal) { return annal.Year == year && annal.Deed == deed; }))
        return;
    Written.push_back({.Year = year, .Deed = deed});
}

std::vector<Annals::Year> Annals::Years() const {
    std::vector<Year> years;
    for (auto annal = Written.begin(); annal != Written.end();) {
        Names cities, realms, clauses;
        const int year = annal->Year;
        // This inner loop moves the outer iterator past the whole year, which is why the outer one
        // has no step of its own.
        for (; annal != Written.end() && annal->Year == year; ++annal) {
            if (!annal->City.empty() && !Holds(cities, annal->City)) cities.push_back(annal->City);
            if (!annal->Realm.empty()) realms.push_back(annal->Realm);
            if (!annal->Deed.empty()) clauses.push_back(annal->Deed);
        }
        // Both inserts go to the front, realms first, so the sentence reads cities, realms, then
        // other deeds.
        if (!realms.empty()) clauses.insert(clauses.begin(), "灭" + Join(realms, "、"));
        if (!cities.empty()) clauses.insert(clauses.begin(), TellCities(cities));
        years.push_back({NameOf(year), Join(clauses, "，")});
    }
    return years;
}
