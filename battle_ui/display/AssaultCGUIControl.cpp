/*
 * Puts up a general's picture when he orders a charge, lets it slide in and takes it away again.
 * Check finds his row and opens the view, Lay fills it, and Step then watches the input and the
 * spoken line. A press sets m_isDropped and the end of the line sets m_hasSpoken, in either order;
 * the view goes once both are set and the band, if any, has closed.
 */
#include "battle_ui/display/AssaultCGUIControl.h"

#include "battle/WarControl.h"
#include "battle_ui/display/ChargeBand.h"
#include "config/LuaDataManager.h"
#include "config/Pictures.h"
#include "core/TimerManager.h"
#include "engine/Clock.h"
#include "engine/Tween.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/view/Image.h"
#include "ui/toolkit/DialoguePanel.h"
#include "world/DataManager.h"
#include "world/OwnFaces.h"

#include <utility>

COMPONENT(AssaultCGUIControl)

void AssaultCGUIControl::Check(const std::string& generalName, Side side) {
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(generalName);
    const auto row = general ? general->RowIn(LuaDataManager::AssaultCG) : nullptr;
    if (!row || Instance()) return;
    const bool hasPlace = row->Position >= 0 && row->Position <= 2, isPortrait = row->Shape.starts_with("Face/");
    const PicturePtr picture = Utility::GetSprite(isPortrait ? Utility::PresentFace(*general) : row->Shape);
    // Lay measures a placed picture and casts its place to Side, so a null picture or a place
    // outside 0 to 2 must stop here. A full-screen row leaves Lay before either happens.
    if (row->FullScreen != 1 && !(hasPlace && picture)) return;
    if (const auto view = Show()) view->Lay(*row, picture, isPortrait, side);
}

// Of a portrait only his face is shown, so that his men have room.
void AssaultCGUIControl::Lay(const XMLDataAssaultCG& row, const PicturePtr& picture, bool isPortrait, Side side) {
    constexpr float Height = 345, ComeSeconds = 0.3f, Larger = 0.8f; // the words, at first
    m_openedInStep = Time::StepCount();
    m_side = side;
    if (m_band) m_band->Show(side);
    const auto show = [&](Ref<Image> image, Ref<Object> frame, bool isFramed) {
        image->SetPicture(picture);
        image->Owner().SetActive(true);
        frame->SetActive(isFramed);
    };
    if (row.FullScreen == 1) return show(m_image, m_frameBG, row.Frame != 0);

    const Side place = row.Position == 0 ? side : Side(row.Position);
    const bool isLeft = place == Side::Left, isRight = place == Side::Right;
    const Ref<Image> image = isLeft ? m_left : isRight ? m_right : m_middle;
    show(image, isLeft ? m_frameLeft : isRight ? m_frameRight : m_frameMiddle, row.Frame == 1);
    // A portrait gets half the height, 172.5; another picture keeps its proportions, so one of 600
    // by 800 becomes 258.75 wide. The lower bound of 1 keeps a height of zero out of the division.
    const float width = isPortrait ? Height / 2 : picture->Size().x * Height / std::max(picture->Size().y, 1.0f);
    image->Area().SetSize({width, Height});
    const float inward = (isLeft - isRight) * width / 2;
    // x runs from -inward to inward: at the left, with a width of 258.75, from -129.375 to
    // 129.375. In the middle inward is 0, and just the flourish changes, shrinking from 1.8 to 1.
    const auto come = [this, image, inward, y = image->Owner().Position().y](float share) {
        image->Owner().MoveTo({inward * (2 * share - 1), y, 0});
        for (Ref<Object> part : m_flourish) part->Scale = Vec3{1, 1, 1} * (1 + Larger * (1 - share));
    };
    image->Owner().SetPosition({-inward, image->Owner().Position().y, 0}); // or he would be seen leaving first
    StartTween(this, {.seconds = ComeSeconds, .ease = Ease::OutCubic, .apply = come});
}

void AssaultCGUIControl::Step() {
    if (Time::StepCount() == m_openedInStep) return; // that press gave the order
    if (Input::AnyWentDown()) DropPicture();
    // Taken once, so that a later speaker's panel isn't waited for. If nobody speaks it holds an
    // empty Ref, and the next line makes room at once.
    if (!m_line) m_line = DialoguePanel::Instance();
    if (!m_hasSpoken && (!*m_line || !WarControl::Instance().IsPause())) MakeRoom();
    if (m_isDropped && m_hasSpoken && (!m_band || m_band->IsClosed())) DestroyView();
}

// The fight goes on behind it.
void AssaultCGUIControl::MakeRoom() {
    constexpr float ShineThrough = 0.15f, FlySeconds = 0.35f;
    constexpr float PortraitSide = 94, FromEdge = 69, PortraitY = 293; // in the display
    m_hasSpoken = true;
    if (m_band) m_band->Close();
    Fade(m_flourish, ChargeBand::CloseSeconds / 2);
    Fade(m_prompts, ChargeBand::CloseSeconds / 2);
    m_image->Tint.a = ShineThrough;
    for (Ref<Object> mark : m_marks) mark->SetActive(true);
    for (Ref<Image> image : {m_middle, m_left, m_right}) {
        const float edge = Window::CanvasSize().x / 2 / image->Area().Unit();
        const float origin = image == m_left ? -edge : image == m_right ? edge : 0;
        // Reckoned from each image's own origin. With an edge of 960, the left portrait lies at
        // -891 from the centre, which is 69 for m_left and -1851 for m_right.
        const Vec3 goal{(m_side == Side::Left ? FromEdge - edge : edge - FromEdge) - origin, PortraitY, 0};
        const auto fly = [=, from = image->Owner().Position(), size = image->Area().Size()](float share) {
            image->Area().SetSize(Lerp(size, Vec2{PortraitSide, PortraitSide}, share));
            image->Owner().MoveTo(Lerp(from, goal, share));
        };
        StartTween(image, {.seconds = FlySeconds, .ease = Ease::InQuad, .apply = fly});
    }
}

void AssaultCGUIControl::DropPicture() {
    // A second press must not start the fade again from full opacity.
    if (std::exchange(m_isDropped, true)) return;
    Fade({m_image->Owner(), m_middle->Owner(), m_left->Owner(), m_right->Owner()}, ChargeBand::CloseSeconds);
}

void AssaultCGUIControl::Fade(std::vector<Ref<Object>> parts, float seconds) {
    // The list moves into the tween, which outlives this call. It changes the Box's alpha and not
    // the Tint that MakeRoom dims, so neither undoes the other.
    const auto fade = [parts = std::move(parts)](float share) {
        for (const Ref<Object>& part : parts)
            if (part) part->GetOrAdd<Box>().Alpha = 1 - share;
    };
    StartTween(this, {.seconds = seconds, .apply = fade});
}

// Its ink takes 8 MB, and is decoded again within a frame.
void AssaultCGUIControl::Destroyed() {
    // This captures nothing of the view, which may be gone when it runs.
    TimerManager::Instance().Yield(1, [] {
        for (const std::string& name : Template::PictureNames(PrefabPath)) Picture::Drop(name);
    });
}
