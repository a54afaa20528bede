/*
 * Keeps a short, bounded list of lines with their dates, and prints it backwards under headings
 * that are written once for each run of equal dates.
 */
#include "world/chronicle/Tidings.h"

#include "config/Language.h"

#include <ranges>

void Tidings::Note(const std::string& line, bool isAdvice) {
    constexpr size_t Most = 60;
    constexpr int LastMonth = 12; // after it the clock already counts one more, until the year ends
    const int year = World::Current().CurrentYear, month = std::min(World::Current().CurrentMonth, LastMonth);
    // The advice mark is not compared: the same text in the same month is kept once, as it was
    // first heard.
    const auto isSame = [&](const Tiding& one) { return one.Line == line && one.Year == year && one.Month == month; };
    if (line.empty() || std::ranges::any_of(Heard, isSame)) return;
    Heard.push_back({year, month, line, isAdvice});
    // One line comes in per call, so dropping one is enough to hold the limit.
    if (Heard.size() > Most) Heard.erase(Heard.begin());
}

std::string Tidings::Tell() const {
    std::string text, former;
    for (const auto& [year, month, line, isAdvice] : Heard | std::views::reverse) {
        const std::string heading =
            (month ? Utility::DateText(year, month) : Utility::YearText(year) + "岁首") + (isAdvice ? "　建言" : "");
        if (heading != former) text += (former.empty() ? "" : "\n\n") + heading;
        text += "\n" + line;
        former = heading;
    }
    return text;
}
