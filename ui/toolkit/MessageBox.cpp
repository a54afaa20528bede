/*
 * Puts messages and questions to the player in a box with one, two or three buttons. Each way to
 * show one goes through Open, which loads the view and fits it to the text. Tell, Ask or
 * ShowChoice then set up the buttons and hand their answers to BindAnswer. If the view cannot be
 * loaded, Open gives an empty Ref and the answers are dropped, so its result must be checked
 * before use.
 */
#include "ui/toolkit/MessageBox.h"

#include "config/Labels.h"
#include "engine/Untrusted.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "engine/view/Views.h"
#include "ui/toolkit/FocusRing.h"
#include "ui/toolkit/Portraits.h"

#include <algorithm>

COMPONENT(MessageBox)

namespace {

constexpr float LongMessageHeight = 200; // from here on it reads as a page: wide, and from the left
constexpr float PageWidth = 1160, MostHeight = 680;
constexpr float ThreeButtonsWidth = 760, ButtonStep = 256;

} // namespace

void MessageBox::Show(const std::string& message, Callback onOK) {
    Tell(message, std::move(onOK));
}

void MessageBox::ShowPage(const std::string& title, const std::string& message) {
    if (const Ref<MessageBox> box = Tell(message, {})) box->m_title->SetText(title);
}

Ref<MessageBox> MessageBox::Tell(const std::string& message, Callback onOK) {
    const Ref<MessageBox> box = Open(message);
    if (!box) return {};
    // m_scrolled has the height of the text after any widening. At 200 or less m_notice is shown,
    // above that m_question.
    const bool isShort = box->m_scrolled->Height() <= LongMessageHeight;
    box->m_question->SetActive(!isShort);
    box->m_notice->SetActive(isShort);
    box->m_buttonCancel->SetActive(false);
    // The only button goes to the middle. The back key gives the same answer as it does.
    box->m_buttonOK->SetPosition({0, box->m_buttonOK->Position().y});
    box->BindAnswer(box->m_buttonOK, std::move(onOK), true);
    return box;
}

void MessageBox::Show(const std::string& message, Callback onOK, Callback onCancel, const Captions& captions) {
    Ask(message, std::move(onOK), std::move(onCancel), captions);
}

Ref<MessageBox> MessageBox::Offer(const std::string& message, Callback onAccept, Callback onRefuse,
                                  const Captions& captions, bool givesAway) {
    // The false leaves the back key to BindBack below, which sends it through the ring's Refuse
    // instead of straight to onRefuse.
    const Ref<MessageBox> box = Ask(message, std::move(onAccept), std::move(onRefuse), captions, false);
    if (!box) return box;
    if (givesAway) box->PreferCancel();
    Views::Rest(Views::SurpriseSeconds);
    FocusRing::Instance().LetRead();
    box->BindBack([refuse = box->m_buttonCancel] { FocusRing::Instance().Refuse(refuse); });
    return box;
}

void MessageBox::Warn(const std::string& message, Callback onOK, const Captions& captions, Callback onCancel) {
    if (const Ref<MessageBox> box = Ask(message, std::move(onOK), std::move(onCancel), captions)) box->PreferCancel();
}

// Changes only the pictures of the two buttons; their places and answers stay.
void MessageBox::PreferCancel() {
    Ref(m_buttonOK->Get<Image>())->SetPictureNamed("ui/button");
    Ref(m_buttonCancel->Get<Image>())->SetPictureNamed("ui/button-primary");
}

Ref<MessageBox> MessageBox::Ask(const std::string& message, Callback onOK, Callback onCancel, const Captions& captions,
                                bool takesBackKey) {
    const Ref<MessageBox> box = Open(message);
    if (!box) return {};
    // Where a caption is empty, the button keeps the text that the view gave it.
    if (!captions.ok.empty()) Utility::SetText(box->m_buttonOK, captions.ok);
    if (!captions.cancel.empty()) Utility::SetText(box->m_buttonCancel, captions.cancel);
    if (!captions.asker.empty()) box->ShowAsker(captions.asker);
    box->BindAnswer(box->m_buttonOK, std::move(onOK), false);
    box->BindAnswer(box->m_buttonCancel, std::move(onCancel), takesBackKey);
    return box;
}

void MessageBox::ShowChoice(const std::string& message, Callback onOK, Callback onOther, const Captions& captions,
                            Callback onBack) {
    const Ref<MessageBox> box = Open(message, ThreeButtonsWidth);
    if (!box) return;
    Utility::SetText(box->m_buttonOK, captions.ok);
    Utility::SetText(box->m_buttonCancel, captions.cancel);
    // Back, cancel and OK come to stand at -256, 0 and 256.
    float x = -ButtonStep;
    for (const Ref<Object>& button : {box->m_buttonBack, box->m_buttonCancel, box->m_buttonOK}) {
        button->SetPosition({x, button->Position().y});
        x += ButtonStep;
    }
    box->m_buttonBack->SetActive(true);
    box->BindAnswer(box->m_buttonOK, std::move(onOK), false);
    box->BindAnswer(box->m_buttonCancel, std::move(onOther), false);
    box->BindAnswer(box->m_buttonBack, std::move(onBack), true);
}

bool MessageBox::IsAnyOpen() {
    // This goes by the name of an object in the scene, so it depends on the object of the box
    // being called so.
    return Scene::Find("MessageBox");
}

Ref<MessageBox> MessageBox::Open(const std::string& message, float leastWidth) {
    const Ref<Object> view = UIManager::LoadFreeView(PrefabPath);
    MessageBox* box = view ? view->Get<MessageBox>() : nullptr;
    if (!box) {
        Log::Warning("a message could not be shown: " + message);
        return {};
    }
    box->m_openingTap.NoteFirst();
    // Has to come before the text: SetMessageText measures with this width, and does not make it
    // narrower.
    if (leastWidth > 0) box->m_content->SetWidth(leastWidth);
    box->SetMessageText(message);
    return box;
}

void MessageBox::SetMessageText(const std::string& message) {
    m_message->SetText(message);
    if (m_message->PreferredHeight() > LongMessageHeight) {
        m_message->Style.across = Align::Start;
        // In a content 600 wide, a preferred width of 900 gives 901, 3000 gives 1160, and 400
        // leaves 600. std::clamp needs the present width to be no more than PageWidth.
        m_content->SetWidth(std::clamp(m_message->PreferredWidth() + 1, m_content->Width(), PageWidth));
    }
    // Measured again, as lines break elsewhere once the content is wider.
    const float height = m_message->PreferredHeight();
    m_scrolled->SetHeight(height);
    // A text 900 high keeps its 900 in m_scrolled, while the content stops at 680 and the rest is
    // reached by scrolling.
    m_content->SetHeight(std::min(height, MostHeight));
}

void MessageBox::ShowAsker(const std::string& name) {
    constexpr float RoomForFace = 116; // half of what he takes on the left
    Utility::SetGeneralFace(m_asker, name);
    // He takes 232 on the left. Moved to the right by half of that, the content and he stand in
    // the middle together.
    m_content->Owner().SetPosition({RoomForFace, 0});
}

void MessageBox::BindAnswer(Ref<Object> button, Callback answer, bool takesBackKey) {
    if (answer && !answer.IsScript()) Untrusted::KeepOut(Owner()); // the game asks the player, not his MOD
    // Has its own copy of the answer, as it runs after BindAnswer has returned. The box is left
    // before the answer is called, since that may open another one.
    const auto give = [this, answer] {
        Closing::LeavePicture(*this);
        answer();
    };
    BindClick(button, [this, give] {
        // A click that m_openingTap takes for the second of the tap noted in Open gives no answer.
        // The back key is not held to this.
        if (!m_openingTap.IsSecond()) give();
    });
    if (takesBackKey) BindBack(give);
}
