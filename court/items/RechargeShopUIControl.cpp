/*
 * Slides in the recharge shop, ties the view's items to their packs and shows the Rmb figure,
 * which is drawn again through the callback given to Recharge.
 */
#include "court/items/RechargeShopUIControl.h"

#include "config/Labels.h"
#include "core/Numbers.h"
#include "ui/platform/PlatformManager.h"
#include "world/UserInfoControl.h"

COMPONENT(RechargeShopUIControl)

void RechargeShopUIControl::Created() {
    SlideIn(m_title, {0, 220});
    SlideIn(m_frame, {0, -420});
    SlideIn(m_info, {600, 0});
    CloseOn(m_buttonClose);
    ShowTotal();
    for (Ref<Object> item : m_items) {
        // An item's object name, read as a number, is the key of its pack.
        const XMLDataRechargeShop* pack = XMLDataRechargeShop::GetShopData(Utility::GetDataInt(item->Name));
        if (!pack) continue; // a template's own
        BindClick(item, [this, pack] { PlatformManager::Instance().Recharge(*pack, {this, [this] { ShowTotal(); }}); });
    }
}

void RechargeShopUIControl::ShowTotal() {
    Utility::SetText(m_rmbNum, std::to_string(UserInfoControl::Instance().Rmb) + "元");
}
