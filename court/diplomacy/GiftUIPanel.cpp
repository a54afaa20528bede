/*
 * Fills in a gift offer with a receiver from the force map and an item from the player's own
 * goods; both end in ShowChoice, which works out the chance anew.
 */
#include "court/diplomacy/GiftUIPanel.h"

#include "court/Display.h"
#include "court/rules/Player.h"

#include <fmt/format.h>

COMPONENT(GiftUIPanel)

void GiftUIPanel::Tell(const std::string& line) {
    KingSays(line);
}

void GiftUIPanel::Created() {
    EnvoyPanel::Created();
    BindTargetChoice(m_buttonTarget, SelectKingListView::Purpose::GiftReceiver, &GiftOffer::receiver);
    BindClick(m_buttonThing, [this] {
        Choose("选择赠送的物品", PlayerForce().GetObjects(), m_offer.item, m_labelThing, [](const std::string& item) {
            return fmt::format("友好度+{}起　×{}", GiftOffer::LeastGain(item), PlayerForce().GetObjectsNum(item));
        });
    });
}

void GiftUIPanel::SetTarget(const std::string& kingName) {
    m_offer.receiver = kingName;
    ShowChoice(m_labelTarget, kingName);
    if (m_receiver) m_receiver->Show(kingName);
}
