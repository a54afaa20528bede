/*
 * Writes last year's accounts into two texts side by side, kinds and amounts, whose lines match
 * one to one and end with the sum.
 */
#include "court/people/YearsAccounts.h"

#include "core/Numbers.h"
#include "engine/view/Box.h"
#include "world/chronicle/Accounts.h"

#include <fmt/format.h>

COMPONENT(YearsAccounts)

namespace {

constexpr float Frame = 112, LeastHeight = 160; // above and below the lines

std::string Signed(std::int64_t coins) {
    return fmt::format("<color={}>{}{}</color>", coins < 0 ? "#AD3628" : "#2A5A4C", coins > 0 ? "+" : "",
                       Utility::Grouped(coins));
}

} // namespace

void YearsAccounts::Created() {
    const auto& year = Accounts::Instance().LastYear;
    std::string kinds, coins;
    std::int64_t sum = 0;
    // Walks the year twice, income first. An amount of zero is not above 0 and so falls among the
    // spending.
    for (const bool isIncome : {true, false})
        for (const auto& [kind, amount] : year) {
            if ((amount > 0) != isIncome) continue;
            kinds += kind + "\n";
            coins += Signed(amount) + "\n";
            sum += amount;
        }
    m_kinds->SetText(year.empty() ? "尚无旧账" : kinds + "合计");
    m_coins->SetText(year.empty() ? "" : coins + Signed(sum));
    Owner().GetOrAdd<Box>().SetHeight(std::max(LeastHeight, m_kinds->PreferredHeight() + Frame));
}
