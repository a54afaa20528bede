#include "ui/toolkit/MessageBox.h"

#include "engine/view/Text.h"

#include <algorithm>

COMPONENT(MessageBox)

namespace {

constexpr float LongMessageHeight = 300; // from here on it reads as a page: wide, and from the left
constexpr float PageWidth = 1160, MostHeight = 680;

} // namespace

void MessageBox::Show(const std::string& message, Callback onOK) {
    const Ref<MessageBox> box = Open(message, std::move(onOK));
    if (!box) return;
    box->m_buttonCancel->SetActive(false);
    box->m_buttonOK->SetPosition({0, box->m_buttonOK->Position().y});
    box->BindBack(&MessageBox::OnButtonOK);
}

void MessageBox::Show(const std::string& message, Callback onOK, Callback onCancel) {
    const Ref<MessageBox> box = Open(message, std::move(onOK));
    if (!box) return;
    box->m_onCancel = std::move(onCancel);
    box->BindClose(box->m_buttonCancel, &MessageBox::OnButtonCancel);
}

Ref<MessageBox> MessageBox::Open(const std::string& message, Callback onOK) {
    const Ref<Object> view = UIManager::LoadFreeView(PrefabPath);
    MessageBox* box = view ? view->Get<MessageBox>() : nullptr;
    if (!box) {
        Log::Warning("a message could not be shown: " + message);
        return {};
    }
    box->m_onOK = std::move(onOK);
    box->BindClick(box->m_buttonOK, &MessageBox::OnButtonOK);
    box->SetMessageText(message);
    return box;
}

void MessageBox::SetMessageText(const std::string& message) {
    m_message->SetText(message);
    if (m_message->PreferredHeight() > LongMessageHeight) {
        m_message->Style.across = Align::Start;
        m_content->SetWidth(std::clamp(m_message->PreferredWidth() + 1, m_content->Width(), PageWidth));
    }
    const float height = m_message->PreferredHeight();
    m_scrolled->SetHeight(height);
    m_content->SetHeight(std::min(height, MostHeight));
}

void MessageBox::Answer(Callback answer) {
    Owner().Destroy();
    answer();
}
