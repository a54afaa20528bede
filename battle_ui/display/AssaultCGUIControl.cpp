#include "battle_ui/display/AssaultCGUIControl.h"

#include "battle/WarControl.h"
#include "config/LuaDataManager.h"
#include "config/Pictures.h"
#include "core/TimerManager.h"
#include "engine/Clock.h"
#include "engine/input/Input.h"
#include "engine/view/Image.h"
#include "ui/toolkit/DialoguePanel.h"
#include "world/DataManager.h"

#include <utility>

COMPONENT(AssaultCGUIControl)

void AssaultCGUIControl::Check(const std::string& generalName, Side side) {
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(generalName);
    const auto row = general ? general->RowIn(LuaDataManager::AssaultCG) : nullptr;
    if (!row || Instance()) return;
    const bool hasPlace = row->Position >= 0 && row->Position <= 2;
    if (row->FullScreen != 1 && !(hasPlace && Utility::GetSprite(row->Shape))) return;
    if (const auto view = Show()) view->Lay(*row, row->Position == 0 ? side : Side(row->Position));
}

void AssaultCGUIControl::Lay(const XMLDataAssaultCG& row, Side place) {
    constexpr float Height = 345;
    m_openedInStep = Time::StepCount();
    const PicturePtr picture = Utility::GetSprite(row.Shape);
    const auto show = [&](Ref<Image> image, Ref<Object> frame, bool isFramed) {
        image->SetPicture(picture);
        image->Owner().SetActive(true);
        frame->SetActive(isFramed);
    };
    if (row.FullScreen == 1) return show(m_image, m_frameBG, row.Frame != 0);

    const bool isLeft = place == Side::Left, isRight = place == Side::Right;
    const Ref<Image> image = isLeft ? m_left : isRight ? m_right : m_middle;
    show(image, isLeft ? m_frameLeft : isRight ? m_frameRight : m_frameMiddle, row.Frame == 1);
    const float width = picture->Size().x * Height / std::max(picture->Size().y, 1.0f);
    image->Area().SetSize({width, Height});
    image->Owner().SetPosition({(isLeft - isRight) * width / 2, image->Owner().Position().y, 0});
}

void AssaultCGUIControl::Step() {
    if (Time::StepCount() == m_openedInStep) return; // that press gave the order
    if (Input::AnyWentDown()) DropPicture();
    if (!m_line) m_line = DialoguePanel::Instance();
    if (!*m_line || !WarControl::Instance().IsPause()) {
        if (!m_flourish.empty()) MakeRoom();
    }
    if (m_isDropped && m_flourish.empty()) DestroyView();
}

// The fight goes on behind it. A portrait goes to the free place between the notes on the plans and the orders.
void AssaultCGUIControl::MakeRoom() {
    constexpr float ShineThrough = 0.15f, Smaller = 0.35f, FromEdge = 16, Height = -110;
    for (Ref<Object> part : std::exchange(m_flourish, {})) part->SetActive(false);
    for (Ref<Object> prompt : m_prompts) prompt->SetActive(false);
    m_image->Tint.a = ShineThrough;
    for (Ref<Image> image : {m_middle, m_left, m_right}) {
        Object& portrait = image->Owner();
        portrait.Scale = {Smaller, Smaller, 1};
        const float inward = image == m_left ? FromEdge : image == m_right ? -FromEdge : 0;
        portrait.SetPosition({portrait.Position().x * Smaller + inward, Height});
    }
}

void AssaultCGUIControl::DropPicture() {
    m_isDropped = true;
    for (Ref<Image> image : {m_image, m_middle, m_left, m_right}) image->SetPicture(nullptr);
    for (Ref<Object> frame : {m_frameBG, m_frameMiddle, m_frameLeft, m_frameRight}) frame->SetActive(false);
    for (Ref<Object> prompt : m_prompts) prompt->SetActive(false);
}

// Its ink takes 8 MB, and is decoded again within a frame.
void AssaultCGUIControl::Destroyed() {
    TimerManager::Instance().Yield(1, [] {
        for (const std::string& name : Template::PictureNames(PrefabPath)) Picture::Drop(name);
    });
}
