/*
 * Shows the strength of the player's force and lets him choose among three recruiting orders, each
 * with its expected cost. A tap writes the choice into Accounts, and Refresh moves the mark to
 * whichever order Accounts now holds.
 */
#include "court/people/TreasuryPanel.h"

#include "core/Numbers.h"
#include "court/rules/Player.h"
#include "engine/view/Text.h"
#include "world/Accounts.h"
#include "world/CityInfo.h"
#include "world/Recruiting.h"

#include <fmt/format.h>

COMPONENT(TreasuryPanel)

namespace {

// Its indices match m_orders, m_marks and m_costs, which need at least three elements each, or
// at() throws.
constexpr std::array ReservePercents{0, 50, -1}; // in the template's order

std::string MenOf(const KingInfo& force) {
    int men = 0, places = 0, reservists = 0;
    for (const std::string& name : force.Generals) {
        const GeneralInfo& general = General(name);
        men += general.Men();
        places += general.SoldierMax + general.KnightMax;
    }
    for (const std::string& name : force.Citys) reservists += City(name).Reservist;
    // The shortfall is taken from the totals, so one general's surplus offsets another's gap: 900
    // men for 1000 places lack 100, and 1100 men lack 0.
    return fmt::format("诸将麾下{}人，尚缺{}人；各城预备兵{}人。", men, std::max(0, places - men), reservists);
}

} // namespace

void TreasuryPanel::Created() {
    BindClick(m_buttonBG, [] { DestroyView(); });
    BindClose(m_buttonClose, [] { DestroyView(); });
    m_textMen->SetText(MenOf(PlayerForce()));
    for (size_t i = 0; i < ReservePercents.size(); ++i) {
        const int cost = CostOfRecruiting(ReservePercents[i]);
        m_costs.at(i)->SetText(cost > 0 ? "今年约费" + Utility::Grouped(cost) : "今年无费");
        BindClick(m_orders.at(i), [this, percent = ReservePercents[i]] {
            Accounts::Instance().ReservePercent = percent;
            Refresh();
        });
    }
    Refresh();
}

void TreasuryPanel::Refresh() {
    for (size_t i = 0; i < ReservePercents.size(); ++i)
        m_marks.at(i)->SetActive(ReservePercents[i] == Accounts::Instance().ReservePercent);
}
