/*
 * Carries out the player's yearly orders and the persuading of captives by calling script hooks,
 * and turns their answers into figures for the panels and sentences for the reports. Develop and
 * Search share GiveYearsOrder, which uses up the year's one order and asks the hook once for each
 * general in a city; they differ only in how they read the results. Persuasion is limited by each
 * captive's IsActive instead, not by WorksYear. The texts on prospects, chances and terms are only
 * asked for and passed on.
 */
#include "court/rules/Affairs.h"

#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/script/LuaFunctionHelper.h"
#include "court/rules/Player.h"
#include "engine/Strings.h"
#include "world/World.h"

#include <fmt/format.h>

using Utility::GetLanguageText;

namespace {

enum LanguageText { Joined = 168, Found = 169, FoundNothing = 170, Yields = 178, Refuses = 182, NobodyYields = 183 };

constexpr const char* HermitsHook = "DoSearch.CountHermits"; // their number, then the names of the first

// A hook that gives no answer yields an empty list, so callers need only check its size.
Values Ask(const std::string& hook, const Values& arguments) {
    return LuaFunctionHelper::CallFunction(hook, arguments).value_or(Values());
}

bool IsTrue(const Value& flag) {
    // A text that cannot be read as true or false counts as false.
    return ParseBool(flag.Text()).value_or(false);
}

// take(city, results, levels risen) for each general who stands in a city. Who joins meanwhile is not asked.
template<class Take> void GiveYearsOrder(const std::string& hook, Take take) {
    // Set before anyone is asked, so the order is spent even if no general stands in a city.
    World::Current().WorksYear = World::Current().CurrentYear;
    // Loops over a copy, because a hook may add to the force's generals while the loop runs.
    for (const std::string& name : Names(PlayerForce().Generals)) {
        const GeneralInfo& general = General(name);
        const int level = general.Level;
        // City and level are both noted before the hook runs: the gain is credited to the city
        // where he stood, and a rise from level 5 to 6 is passed on as 1.
        if (const std::string city = general.City(); !city.empty()) {
            const Values results = Ask(hook, {name});
            take(city, results, general.Level - level);
        }
    }
}

std::string Sentence(LanguageText opening, const std::string& first, int count, const char* unit) {
    if (count == 0) return "";
    // A single find is named, several are only counted: a count of 3 with the unit "人" gives "3人",
    // and 0 gives no sentence at all.
    return GetLanguageText(opening) + " " + (count == 1 ? GetLanguageText(first) : std::to_string(count) + unit) + "。";
}

Names NamesOfHermits() {
    Names names;
    // The answer starts with a number. Keeping only known generals leaves that out too.
    for (const Value& answer : LuaFunctionHelper::CallHook(HermitsHook))
        if (DataManager::Instance().Generals.Contains(answer.Text())) names.push_back(answer.Text());
    return names;
}

std::string Refusals(const Names& hermits) {
    if (hermits.empty()) return "";
    // Names the first and counts them all, himself included: three hermits read as the first name
    // followed by "等3人".
    const std::string who = hermits.front() + (hermits.size() > 1 ? fmt::format("等{}人", hermits.size()) : "");
    return fmt::format("\n贤士{}此番不肯出仕。近处武将智力越高，越易请来。", who);
}

const char* WhyNotDeveloped(const CityInfo& place) {
    const int cost = Utility::GetDataInt(LuaFunctionHelper::GetLuaTable("Rules", "Develop")["Cost"].Text());
    // The first reason that fits is given, so a place without generals is not said to lack money.
    // Money is judged as it stands after the year's work.
    return place.Generals.empty() ? "无将" : place.Money() < cost ? "城中缺钱" : "未开发";
}

std::string ReportOf(const Affairs::Gains& gains) {
    constexpr const char* Done = "开发完毕!";
    if (gains.empty()) return Done;
    Affairs::Gain sum;
    for (const auto& [place, gain] : gains) {
        sum.population += gain.population;
        sum.defense += gain.defense;
    }
    // A single city is called by its name, several by their number.
    const std::string where = gains.size() == 1 ? gains.begin()->first : std::to_string(gains.size());
    return fmt::format("{}{}城人口增加了{},防御值增加了{}", Done, where, sum.population, sum.defense);
}

std::string ReportOf(const Affairs::Finds& finds) {
    const auto& [generals, items] = finds;
    if (finds.IsEmpty()) return GetLanguageText(FoundNothing);
    int count = 0;
    // Counts pieces, not kinds: two of one item and one of another make 3.
    for (const auto& [name, found] : items) count += found;
    return Sentence(Joined, generals.empty() ? "" : generals.front(), generals.size(), "人") +
           Sentence(Found, items.empty() ? "" : items.begin()->first, count, "件");
}

bool TryToPersuade(const std::string& name) {
    GeneralInfo& prisoner = General(name);
    // The exchange uses up his one try for the year before he is asked, so a refusal counts as
    // well and a second call returns false at once.
    if (!std::exchange(prisoner.IsActive, false) || prisoner.City().empty()) return false;
    const Values answer = Ask("SurrenderPrisoners.SurrenderPrisoners", {PlayerKing(), name});
    // Only the first value decides, and an empty answer is a refusal.
    return !answer.empty() && IsTrue(answer[0]);
}

} // namespace

int Affairs::NextTournament() {
    const int year = World::Current().CurrentYear, since = year % TournamentEveryYears;
    // The result lies after the current year, even when this is itself a tournament year. Were the
    // period 5, year 10 would give 15 and 12 also 15. The remainder of a negative year is
    // negative, so -3 gives 0 without adding a period.
    return year - since + (since < 0 ? 0 : TournamentEveryYears);
}

bool Affairs::HasOrderLeft() {
    // Nothing has to be reset for a new year: once CurrentYear moves on, the two differ again.
    return World::Current().WorksYear != World::Current().CurrentYear;
}

std::string Affairs::ProspectOf(const Order& order) {
    const std::string prospect = LuaFunctionHelper::AskHook(order.prospect).Text();
    // The script's text goes first; the order's own note stands in when there is none.
    return prospect.empty() ? order.note : prospect;
}

Affairs::Yield Affairs::Develop() {
    Gains gains;
    GiveYearsOrder("DoDevelop.DoDevelop", [&](const std::string& city, const Values& results, int levels) {
        // Anything but two values that are both present means no gain, and the city gets no entry
        // from this general.
        if (results.size() != 2 || results[0].IsNil() || results[1].IsNil()) return;
        Gain& gain = gains[city];
        // Several generals in one city add up: 300 and 200 make 500.
        gain.population += Utility::GetDataInt(results[0].Text());
        gain.defense += Utility::GetDataInt(results[1].Text());
        gain.levels += levels;
    });
    // Made before the loop below adds the undeveloped places, which would otherwise be counted
    // among the cities that gained.
    const std::string report = ReportOf(gains);
    for (const std::string& place : Names(PlayerForce().Citys))
        if (!gains.Contains(place)) gains[place].obstacle = WhyNotDeveloped(City(place));
    return {.gains = gains, .report = report, .situation = "Developed"};
}

Affairs::Yield Affairs::Search() {
    Finds finds;
    // Asked before the search, while those who are about to join still count as hermits; the ones
    // who joined are taken out afterwards.
    Names hermits = NamesOfHermits();
    GiveYearsOrder("DoSearch.DoSearch", [&](const std::string&, const Values& results, int) {
        const std::string name = results.empty() ? "" : results[0].Text();
        // The number of results tells the finds apart: one value names an item, two name a general
        // and say whether he joins.
        if (results.size() == 1 && LuaDataManager::Item.Contains(name)) ++finds.items[name];
        if (results.size() == 2 && DataManager::Instance().Generals.Contains(name) && IsTrue(results[1]))
            finds.generals.push_back(name);
    });
    std::erase_if(hermits, [&](const std::string& name) { return Holds(finds.generals, name); });
    return {.finds = finds,
            .report = ReportOf(finds) + Refusals(hermits),
            .situation = finds.IsEmpty() ? "FoundNothing" : "Found"};
}

std::optional<int> Affairs::ChanceToPersuade(const std::string& prisoner, std::optional<int> loyal) {
    // Without a given loyalty an empty value takes its place, so the hook still gets three
    // arguments.
    const Values terms{PlayerKing(), prisoner, loyal ? Value(*loyal) : Value()};
    // An answer that is not a number becomes nullopt, which the prisoners' panel shows as a blank.
    return ParseNumber<int>(LuaFunctionHelper::AskHook("SurrenderPrisoners.Chance", terms).Text());
}

std::string Affairs::OutlookOfPlots() {
    return LuaFunctionHelper::AskHook("Plots.Outlook").Text();
}

std::string Affairs::TermsOfCaptive(const std::string& prisoner) {
    return LuaFunctionHelper::AskHook("SurrenderPrisoners.Terms", {PlayerKing(), prisoner}).Text();
}

Outcome Affairs::Persuade(const std::string& prisoner) {
    const bool joined = TryToPersuade(prisoner);
    return {joined, GetLanguageText(prisoner) + " " + GetLanguageText(joined ? Yields : Refuses)};
}

Outcome Affairs::PersuadeAll(const Names& prisoners) {
    Names joined;
    for (const std::string& name : prisoners)
        if (TryToPersuade(name)) joined.push_back(name);
    // One who yields is enough for success. The refusals of the others are then left out of the
    // text.
    if (joined.empty()) return Outcome::Refused(GetLanguageText(NobodyYields));
    return {true, Join(joined, ",") + " " + GetLanguageText(Yields)};
}

void Affairs::End() {
    World::Current().CurrentMonth = 1;
    DataManager::Instance().ResetGeneralActive();
}
