/*
 * Opens the court's dealings with other realms and the king's measures towards his own men. The
 * four diplomatic buttons slide this panel out and hand SlideOut what is to follow, either a plot
 * of the Lua script or another form. Promotion, exile and death are started without sliding it
 * out. Configuration can take the diplomatic row away.
 */
#include "court/diplomacy/UsePlotPanel.h"

#include "core/script/LuaFunctionHelper.h"
#include "court/diplomacy/AllianceUIPanel.h"
#include "court/diplomacy/GiftUIPanel.h"
#include "court/people/PromotionPanel.h"
#include "court/people/Sentencing.h"
#include "court/rules/Affairs.h"
#include "court/rules/Player.h"
#include "engine/view/Text.h"

COMPONENT(UsePlotPanel)

namespace {

// Only the pointer is captured, so the word must outlive the callback, as a string literal does.
Callback Plot(const char* word) {
    return [word] { LuaFunctionHelper::CallFunction("DASControl.Initialize", {word}); };
}

// Of the treasury of the town from where the envoy goes.
void ShowCost(Ref<Text> label, const char* plot) {
    const std::string cost = LuaFunctionHelper::GetLuaTable("Rules", plot)["Cost"].Text();
    // Where the rules name no cost, the label keeps the text it had.
    if (label && !cost.empty()) label->SetText("费国库" + cost);
}

} // namespace

void UsePlotPanel::Created() {
    // Only the text "false" hides the plots; another value, or none, leaves them.
    if (LuaFunctionHelper::GetLuaTable("DataGlobalConfig", "Data", 1)["IsUsePlot"].Text() == "false") HidePlots();
    ShowCost(m_textDivideCost, "Divide");
    // The rules keep this cost under "Lure", although the plot itself is started as "Surrender".
    ShowCost(m_textSurrenderCost, "Lure");
    if (m_textOutlook) m_textOutlook->SetText(Affairs::OutlookOfPlots());
    SlideIn(m_root, {0, -600}, Vec3{0, 600});
    CloseOn(m_buttonBack);
    BindClick(m_buttonPromotion, [] { PromotionPanel::Show(); });
    BindClick(m_buttonFire, [] { AskWhomToPunish(Punishment::Exile); });
    BindClick(m_buttonKill, [] { AskWhomToPunish(Punishment::Death); });
    BindClick(m_buttonDivide, [this] { SlideOut(Plot("Divide")); });
    BindClick(m_buttonSurrender, [this] { SlideOut(Plot("Surrender")); });
    BindClick(m_buttonAlliance, [this] { SlideOut([] { AllianceUIPanel::Show(); }); });
    BindClick(m_buttonGift, &UsePlotPanel::OnButtonGift);
}

// They are one of the two rows, below what is said of them.
void UsePlotPanel::HidePlots() {
    for (Ref<Object> button : {m_buttonDivide, m_buttonSurrender, m_buttonAlliance, m_buttonGift})
        button->SetActive(false);
    if (m_textOutlook) m_textOutlook->Owner().SetActive(false);
    constexpr float RowStep = 170;
    Box& frame = m_root->GetOrAdd<Box>();
    // The frame gives up the height of the hidden row: 600 would become 430.
    frame.SetHeight(frame.Height() - RowStep);
}

void UsePlotPanel::OnButtonGift() {
    // Tested before sliding out, so with an empty store the menu stays open behind the message.
    if (PlayerForce().ObjectsDic.empty())
        return MessageBox::Show("仓库为空, 没有可以赠送的物品!\n市肆有售，「搜寻」亦可得之。");
    SlideOut([] { GiftUIPanel::Show(); });
}
