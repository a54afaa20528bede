#pragma once
#include "ui/toolkit/SlidingView.h"

// Packs of gold for money, where the platform takes payments.
class RechargeShopUIControl : public SlidingView<RechargeShopUIControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/RechargeShop";

    Ref<Object> m_title, m_frame, m_info, m_buttonClose, m_rmbNum;
    std::vector<Ref<Object>> m_items;

private:
    void Created() override;
    void ShowTotal();
};
ELEMENTS(RechargeShopUIControl, m_title, m_frame, m_info, m_buttonClose, m_rmbNum, m_items)
