#include "court/items/RechargeShopUIControl.h"

#include "config/Labels.h"
#include "ui/toolkit/MessageBox.h"
#include "world/UserInfoControl.h"

COMPONENT(RechargeShopUIControl)

void RechargeShopUIControl::Created() {
    SlideIn(m_title, {0, 220});
    SlideIn(m_frame, {0, -420});
    SlideIn(m_info, {600, 0});
    CloseOn(m_buttonClose);
    Utility::SetText(m_rmbNum, std::to_string(UserInfoControl::Instance().Rmb) + "元");
    for (const Ref<Object> pack : m_items)
        BindClick(pack, [] { MessageBox::Show("充值失败！\n桌面版不提供充值，没有扣除任何费用。"); });
}
