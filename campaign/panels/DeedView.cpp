/*
 * Plays the scene of a deed in the colours of its two realms and takes it away again. Show has
 * Fill set up everything once, and Fill starts two jobs that run side by side: ShowScene decodes
 * the picture, shows it and changes the flags, while Leave counts the deed as read after two
 * seconds and fades the view three seconds later. They wait by the real clock, so the map's speed
 * does not matter. A tap does both parts of Leave at once.
 */
#include "campaign/panels/DeedView.h"

#include "campaign/panels/Notices.h"
#include "campaign/rules/MapNews.h"
#include "core/SoundController.h"
#include "engine/Tween.h"
#include "engine/draw/PictureSheets.h"
#include "engine/draw/Window.h"
#include "engine/view/Box.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"
#include "world/EraInPlay.h"
#include "world/World.h"

COMPONENT(DeedView)

namespace {

constexpr float ReadSeconds = 2, LingersSeconds = 3, FlagSeconds = 0.9f;
constexpr float FlagDown = -700; // behind the wall

// from, to: units above its place at the top of the pole.
void Hoist(Ref<RealmFlag> flag, Vec3 top, float from, float to) {
    flag->Owner().SetActive(true);
    // Everything is captured by value, as the tween goes on after this call. With the top at 200,
    // a way from 0 to -700 leads from 200 down to -500.
    const auto apply = [=](float share) { flag->Owner().SetPosition(top + Vec3{0, Lerp(from, to, share)}); };
    StartTween(flag, {.seconds = FlagSeconds, .ease = Ease::OutQuad, .apply = apply});
}

Color ClothOf(int flag) {
    // An alpha of 0 is taken to mean that the picture yields no cloth colour; bronze then stands
    // in.
    const Color cloth = Utility::GetClothColor(Utility::GetFlagPicture(flag));
    return cloth.a > 0 ? cloth : Palette::Bronze2;
}

} // namespace

void DeedView::Show(const Deed& deed) {
    const Ref<DeedView> view = View::Show();
    if (!view) return;
    view->Fill(deed);
    const Rect area = Ref(Ref(view->m_buttonBack->Parent())->Get<Box>())->OnCanvas();
    // The shift that mirrors the place: on a canvas 1920 wide, an area of 600 at x 40 moves by
    // 1240 to 1280 and again leaves 40 to the edge.
    const float toOtherCorner = Window::CanvasSize().x - area.width - 2 * area.x;
    StandAside(view->Owner(), area, deed.title, {0, toOtherCorner});
}

void DeedView::Created() {
    BindClick(m_buttonBack, [this] {
        CountAsRead();
        FadeView();
    });
}

void DeedView::Fill(const Deed& deed) {
    // The chosen scene stays hidden as well until ShowScene has its picture ready.
    for (Ref<Object> scene : m_scenes) scene->SetActive(false);
    const Color victors = ClothOf(deed.victorsFlag), losers = ClothOf(deed.losersFlag);
    for (const Ref<Image>& flag : m_victorsFlags) flag->Tint = victors;
    for (const Ref<Image>& flag : m_losersFlags) flag->Tint = losers;
    m_rising->Show(RealmColors::OfFlag(deed.victorsFlag));
    m_sinking->Show(RealmColors::OfFlag(deed.losersFlag));
    for (Ref<RealmFlag> flag : m_fallen) flag->Show(RealmColors::OfFlag(deed.losersFlag));
    const bool isIndoors = deed.kind == Deed::Captive || deed.kind == Deed::Submission;
    m_snow->SetActive(!isIndoors && EraInPlay::IsSnowy(World::Current().CurrentMonth));
    m_ruler->SetActive(isIndoors);
    if (isIndoors) Utility::SetGeneralFace(m_ruler, deed.ruler);
    for (Ref<Image> head : m_playersHeads) Utility::SetGeneralHead(head, World::Current().CurrentKing);
    for (Ref<Image> head : m_rulersHeads) Utility::SetGeneralHead(head, deed.ruler);
    m_textTitle->SetText(deed.title);
    const bool isEven = DataManager::Instance().Kings.size() % 2 == 0; // two falls in a row shall not look alike
    if (deed.kind == Deed::RealmFalls && isEven) ShowByMoonlight(m_scenes[deed.kind]);
    SoundController::Instance().PlaySound("M002SND03");
    const bool isKnown = deed.kind < m_scenes.size(); // an older MOD's own view lacks the latest
    StartJob(this, ShowScene(m_scenes.at(isKnown ? deed.kind : Deed::Conquest)));
    StartJob(this, Leave());
}

// And from the other side; the word on the flag stays legible.
void DeedView::ShowByMoonlight(Ref<Object> scene) {
    constexpr Color Moonlight = Color::Hex(0x7F97D6);
    scene->Scale.x = -1;
    // Turned twice, the word reads the right way: the scene's -1 times its own -1 is 1.
    m_fallen.back()->m_word->Owner().Scale.x = -1;
    for (const auto& part : scene->Children())
        if (auto* picture = part->Get<Image>()) picture->Tint = Moonlight;
    if (!m_rulersHeads.empty()) m_rulersHeads.front()->Tint = Moonlight;
}

// Decoding it would hold up a frame.
Job DeedView::ShowScene(Ref<Object> scene) {
    const PicturePtr picture = Ref(scene->Children().at(0)->Get<Image>())->GetPicture();
    // The job's own frame holds the picture, so the worker's reference stays good throughout the
    // wait.
    if (picture) co_await InWorker([&picture] { picture->Sheets().Original(0); }); // a MOD's view may have none
    scene->SetActive(true);
    StartJob(this, ChangeFlags());
}

Job DeedView::ChangeFlags() {
    // Read before any tween moves the flag, since both flags take this as the top of the pole. The
    // old one starts down at 0.45 seconds; at 1.35 it lies on the ground and the new one starts
    // up, to arrive at 2.25.
    const Vec3 top = m_rising->Owner().Position();
    m_rising->Owner().SetActive(false);
    m_sinking->Owner().SetActive(true);
    m_fallen.front()->Owner().SetActive(false);
    co_await Seconds(FlagSeconds / 2, Clock::Real);
    Hoist(m_sinking, top, 0, FlagDown);
    co_await Seconds(FlagSeconds, Clock::Real);
    m_fallen.front()->Owner().SetActive(true);
    Hoist(m_rising, top, FlagDown, 0);
}

void DeedView::CountAsRead() {
    // Found by the title on show. A second call finds nothing left, so a tap after the two seconds
    // only fades the view.
    std::erase_if(MapNews::Instance().Deeds, [&](const Deed& deed) { return deed.title == m_textTitle->GetText(); });
}

Job DeedView::Leave() {
    co_await Seconds(ReadSeconds, Clock::Real);
    CountAsRead();
    co_await Seconds(LingersSeconds, Clock::Real);
    FadeView();
}
