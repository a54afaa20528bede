/*
 * Shows the goods of the coin shop as cards and leads a purchase through a choice of number, a
 * confirmation and the payment. Created fetches the names once, and Step then adds the cards a few
 * at a time, with m_cards as the index of the next. A purchase that fails goes on to the recharge
 * shop where recharging is on.
 */
#include "court/items/ShopUIControl.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "court/Display.h"
#include "court/items/RechargeShopUIControl.h"
#include "court/rules/Shops.h"
#include "engine/view/Box.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/GamePublic.h"

#include <fmt/format.h>

COMPONENT(ShopUIControl)

namespace {

constexpr float CardStep = 160;
constexpr int CardsAFrame = 6, MostPieces = 50;

void GoToRecharge() {
    // With recharging off, this view stays open and nothing else happens.
    if (!GamePublic::Instance().IsRecharge()) return;
    ShopUIControl::DestroyView();
    RechargeShopUIControl::Show();
}

void Buy(const std::string& item, int pieces) {
    if (!CoinShop::Buy(item, pieces)) return GoToRecharge();
    MessageBox::Show(fmt::format("成功购买了{}个{}！", pieces, item));
}

void AskHowMany(const std::string& item) {
    Names numbers;
    for (int pieces = 1; pieces <= MostPieces; ++pieces) numbers.push_back(std::to_string(pieces));
    // The list hands back text, here "1" to "50", which is read as a number again. The item's name
    // is copied from one callback to the next, as each runs after the last dialogue has returned.
    ScrollViewPanel::Show("请选择购买数量", numbers, [item](std::string number) {
        const int pieces = Utility::GetDataInt(number);
        MessageBox::Show(fmt::format("确定要花费{}个金币购买{}个{}吗？", CoinShop::Total(item, pieces), pieces, item),
                         [item, pieces] { Buy(item, pieces); }, {});
    });
}

} // namespace

void ShopUIControl::Created() {
    m_listItemName = CoinShop::Goods();
    // One step for each card: 10 goods make the content 1600 wide.
    m_content->GetOrAdd<Box>().SetWidth(CardStep * m_listItemName.size());
    SlideIn(m_title, {0, 192});
    SlideIn(m_frame, {0, -420});
    SlideIn(m_info, {600, 0});
    CloseOn(m_buttonClose);
    m_buttonRecharge->SetActive(GamePublic::Instance().IsRecharge());
    BindClick(m_buttonRecharge, GoToRecharge);
}

void ShopUIControl::Step() {
    // With 20 goods, four steps add 6, 6, 6 and 2 cards; after that the loop does nothing. This
    // spreads the cost of making them.
    for (int i = 0; i < CardsAFrame && m_cards < std::ssize(m_listItemName); ++i) AddCard(m_cards++);
}

void ShopUIControl::AddCard(int index) {
    const DataItem& item = LuaDataManager::Item.At(m_listItemName.at(index));
    Object& card = Utility::AddChild(m_itemRoot, m_itemExample);
    card.Name = "Card" + std::to_string(index + 1);
    // The half step puts each card in the middle of its own stretch: 80, 240, 400 and so on.
    card.SetPosition({CardStep * (index + 0.5f), 0});
    card.SetActive(true);
    Utility::SetText(card.Child("Name"), item.Name);
    ShowIcon(card.Child("Icon"), item.Sprite);
    Utility::SetText(card.Child("Descript"), DescribeWare(item));
    Utility::SetText(card.Child("Cost"), std::to_string(CoinShop::GetCost(item.Name)) + "金币");
    BindClick(card, [name = item.Name] { AskHowMany(name); });
}
