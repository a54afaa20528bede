#include "court/diplomacy/GiftUIPanel.h"

#include "court/Display.h"
#include "court/rules/Player.h"

COMPONENT(GiftUIPanel)

void GiftUIPanel::Tell(const std::string& line) {
    KingSays(line);
}

void GiftUIPanel::Created() {
    EnvoyPanel::Created();
    BindKingChoice(m_buttonTarget, SelectKingListView::Purpose::GiftReceiver);
    BindClick(m_buttonThing,
              [this] { Choose("选择赠送的物品", PlayerForce().GetObjects(), m_offer.item, m_labelThing); });
}

void GiftUIPanel::SetTarget(const std::string& kingName) {
    m_offer.receiver = kingName;
    ShowChoice(m_labelTarget, kingName);
}
