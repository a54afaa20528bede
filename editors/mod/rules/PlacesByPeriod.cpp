/*
 * Translates the text of a POS column into lines for display, and puts a newly chosen place back
 * into it. Both ways go through PlacesOf, so they agree on which place belongs to which period.
 */
#include "editors/mod/rules/PlacesByPeriod.h"

#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "engine/Strings.h"
#include "world/GeneralInfo.h"

#include <fmt/format.h>

namespace {

constexpr int Forever = 9999; // as the year in which the last period ends

Names PlacesOf(const std::string& text) {
    Names places = SplitTrimmed(text, ' ');
    // Pads but does not cut: with five periods "A B" becomes A, B and three absences.
    places.resize(std::max(places.size(), LuaDataManager::TimesYear.size()), GeneralStatus::Absent);
    return places;
}

} // namespace

Names PlacesByPeriod::Lines(const std::string& text) {
    Names lines;
    const Names places = PlacesOf(text);
    for (const auto& [id, period] : LuaDataManager::TimesYear) {
        // One line is pushed a turn, so the count of lines is the index of this period.
        const std::string &place = places[lines.size()], from = Utility::YearText(period->From);
        lines.push_back(fmt::format("{}　{}",
                                    period->To >= Forever ? from + "起" : from + "至" + Utility::YearText(period->To),
                                    place == GeneralStatus::Absent ? Nowhere : place));
    }
    return lines;
}

std::string PlacesByPeriod::With(const std::string& text, size_t period, const std::string& place) {
    Names places = PlacesOf(text);
    places.at(period) = place == Nowhere ? GeneralStatus::Absent : place;
    return Join(places, " ");
}
