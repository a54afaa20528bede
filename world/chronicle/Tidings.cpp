#include "world/chronicle/Tidings.h"

#include "config/Language.h"

#include <ranges>

void Tidings::Note(const std::string& line) {
    constexpr size_t Most = 60;
    constexpr int LastMonth = 12; // after it the clock already counts one more, until the year ends
    const int year = World::Current().CurrentYear, month = std::min(World::Current().CurrentMonth, LastMonth);
    const auto isSame = [&](const Tiding& one) {
        return one.Line == line && one.Year == year && one.Month == month;
    };
    if (line.empty() || std::ranges::any_of(Heard, isSame)) return;
    Heard.push_back({year, month, line});
    if (Heard.size() > Most) Heard.erase(Heard.begin());
}

std::string Tidings::Tell() const {
    std::string text;
    const Tiding* former = nullptr;
    for (const Tiding& tiding : Heard | std::views::reverse) {
        const auto& [year, month, line] = tiding;
        if (!former || former->Year != year || former->Month != month)
            text +=
                (former ? "\n\n" : "") + (month ? Utility::DateText(year, month) : Utility::YearText(year) + "岁首");
        text += "\n" + line;
        former = &tiding;
    }
    return text;
}
