/*
 * Asks for a text and hands it to a callback. Show prepares a single line, and ShowLong enlarges
 * that same panel and remembers the starting text. HoldsWork compares the field with it, both for
 * QuitGuard and for the question that OnBack asks before edits are dropped.
 */
#include "ui/toolkit/TextInputPanel.h"

#include "engine/view/Box.h"
#include "engine/view/Text.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/QuitGuard.h"

COMPONENT(TextInputPanel)

void TextInputPanel::Show(const std::string& title, const std::string& text, Handler<std::string> callback,
                          bool isCanEmpty, Field::Type type) {
    const Ref<TextInputPanel> panel = View::Show();
    if (!panel) return;
    panel->m_callback = std::move(callback);
    panel->m_isCanEmpty = isCanEmpty;
    panel->m_textTitle->SetText(title);
    constexpr float Usual = 600, Most = 1380, Margins = 160, BesideTitle = 264;
    // Counts characters, not bytes, and allows each a full TextSize: 20 characters at size 30 want
    // 600 + 160 = 760. A long title can ask for more.
    const float wanted = std::max(ToCharacters(text).size() * panel->m_inputField->TextSize + Margins,
                                  panel->m_textTitle->PreferredWidth() + BesideTitle);
    Ref(Ref(panel->m_inputField->Owner().Parent())->Get<Box>())->SetWidth(std::clamp(wanted, Usual, Most));
    panel->m_inputField->Accepts = type;
    panel->m_inputField->SetText(text);
    panel->m_inputField->Focus();
}

void TextInputPanel::ShowLong(const std::string& title, const std::string& text, Handler<std::string> callback) {
    Show(title, text, std::move(callback), true);
    const Ref<TextInputPanel> panel = Instance();
    if (!panel) return;
    constexpr int Lines = 6;
    constexpr float Width = 1000, FieldHeight = 256, Beside = 208;
    Field& field = *panel->m_inputField;
    // Read back from the field, so that HoldsWork compares like with like even if the field
    // altered the text.
    panel->m_former = field.GetText();
    field.Lines = Lines;
    Ref(field.Owner().Get<Box>())->SetHeight(FieldHeight);
    Ref(Ref(field.Owner().Parent())->Get<Box>())->SetWidth(Width);
    Ref(Ref(field.Owner().Parent())->Get<Box>())->SetHeight(FieldHeight + Beside);
    field.Focus();
}

void TextInputPanel::Created() {
    QuitGuard::Instance().Watch(this, "写下的文字", [this] { return HoldsWork(); });
    BindClick(m_buttonOK, &TextInputPanel::OnButtonOK);
    BindClose(m_buttonCancel, &TextInputPanel::OnBack);
    m_inputField->OnSubmit = {this, &TextInputPanel::OnButtonOK};
}

void TextInputPanel::OnButtonOK() {
    const std::string text = m_inputField->GetText();
    // The panel stays open on a refused empty text, and the field regains the focus after the
    // message.
    if (text.empty() && !m_isCanEmpty)
        return MessageBox::Show("输入不能为空!", {this, [this] { m_inputField->Focus(); }});
    // Copied before the panel fades, as the callback may open the panel again and replace
    // m_callback. Fading first also keeps this call from closing that new panel.
    const Handler<std::string> callback = m_callback;
    FadeView();
    callback(text);
}

void TextInputPanel::OnBack() {
    if (!HoldsWork()) return FadeView();
    MessageBox::Warn("放弃对这段文字的修改吗？", {this, &FadeView}, {"放弃修改", "继续编辑"});
}

// A single line is soon typed again.
bool TextInputPanel::HoldsWork() const {
    // Plain Show leaves m_former unset, so the comparison has meaning only for the several lines
    // of ShowLong.
    return m_inputField->Lines > 1 && m_inputField->GetText() != m_former;
}
