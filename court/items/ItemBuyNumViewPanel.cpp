/*
 * Lets the player set a number of pieces and buy them. Clicks, held buttons and typed digits all
 * end in SetPieces, which clamps the number and redraws it with its cost. The cost depends on the
 * item, so Show stores the name before it sets the first piece.
 */
#include "court/items/ItemBuyNumViewPanel.h"

#include "config/Labels.h"
#include "court/rules/Shops.h"
#include "engine/view/Text.h"
#include "ui/toolkit/MessageBox.h"

COMPONENT(ItemBuyNumViewPanel)

namespace {

constexpr float SecondsBeforeRun = 0.4f, SecondsAPiece = 0.08f; // while a button is held

} // namespace

void ItemBuyNumViewPanel::Show(const std::string& itemName) {
    const Ref<ItemBuyNumViewPanel> panel = View::Show();
    if (!panel) return;
    panel->m_itemName = itemName;
    Utility::SetLanguageText(panel->m_textName, itemName);
    panel->SetPieces(1);
}

void ItemBuyNumViewPanel::Created() {
    BindClose(m_buttonCancel, [] { DestroyView(); });
    BindCount(m_buttonAdd, 1);
    BindCount(m_buttonReduce, -1);
    // On a fresh view, 2 replaces the 1 that stands there, and a 5 after it makes 25.
    for (int digit = 0; digit <= 9; ++digit)
        BindKey(Key('0' + digit), [this, digit] { Type(m_isTyped ? 10 * m_pieces + digit : digit); });
    // Backspace turns 25 into 2. From 2 it gives 0, which is clamped to 1 and counts as untyped,
    // so the next digit replaces it.
    BindKey(Key::Backspace, [this] { Type(m_pieces / 10); });
    BindClick(m_buttonOK, &ItemBuyNumViewPanel::OnButtonOK);
}

void ItemBuyNumViewPanel::BindCount(Ref<Object> button, int by) {
    BindClick(button, [this, by] {
        // Letting go after a run can also count as a click, which must not add one more piece.
        const bool endsRun = m_hasRunOn && Input::Of(MouseButton::Left).wentUp;
        if (!endsRun) SetPieces(m_pieces + by);
    });
    const auto press = [this, by](Ref<Object>, bool isDown) {
        // Stops the last run on press and on release alike, so two never count at once.
        m_run.Stop();
        if (!isDown) return;
        m_hasRunOn = false;
        m_run = StartJob(this, RunOn(by));
    };
    InputManager::Instance().AddOnPressEvent(button, {this, press});
}

Job ItemBuyNumViewPanel::RunOn(int by) {
    co_await Seconds(SecondsBeforeRun, Clock::Real);
    m_hasRunOn = true;
    // Has no end of its own; it counts until m_run is stopped.
    while (true) {
        SetPieces(m_pieces + by);
        co_await Seconds(SecondsAPiece, Clock::Real);
    }
}

void ItemBuyNumViewPanel::SetPieces(std::int64_t pieces) {
    m_isTyped = false;
    // The sum is done in 64 bits, so ten times INT_MAX plus a digit still fits before it is cut
    // back to INT_MAX.
    m_pieces = std::clamp<std::int64_t>(pieces, 1, INT_MAX);
    m_textNum->SetText(std::to_string(m_pieces));
    m_textCost->SetText(std::to_string(ItemShop::Total(m_itemName, m_pieces)));
}

void ItemBuyNumViewPanel::Type(std::int64_t pieces) {
    SetPieces(pieces);
    // Must follow SetPieces, which clears the flag.
    m_isTyped = pieces > 0;
}

void ItemBuyNumViewPanel::OnButtonOK() {
    if (m_itemName.empty()) return DestroyView(); // a script has opened it without an item
    if (!ItemShop::Buy(m_itemName, m_pieces)) return MessageBox::Show("您所拥有的金币数量不足!");
    DestroyView();
    MessageBox::Show("购买成功!");
}
