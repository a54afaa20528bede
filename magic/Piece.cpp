/*
 * Puts moving pictures on the field and sees to it that they go at the right time. Make builds the
 * animated object, adds a Piece and a renderer to it and hooks the end of the clip; the chained
 * calls then adjust that same object. Those that let a piece vanish also take it out of its
 * magic's object, so that it can finish after the magic has ended.
 */
#include "magic/Piece.h"

#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "engine/draw/SpriteRenderer.h"
#include "magic/MagicItemBase.h"
#include "ui/toolkit/Tweens.h"

namespace {

constexpr int FrontOrder = 100, GroundOrder = WarSceneView::ShadowOrder + 2;

Job DestroyLater(Ref<Piece> piece, float seconds, Clock clock) {
    co_await Seconds(seconds, clock);
    piece->Destroy();
}

} // namespace

Clip Clip::OfModel(const std::string& sequence) {
    const auto row = LuaDataManager::ThingsMagic.GetInfoByName(sequence);
    return row ? Clip(row->Directory, row->Wait) : Clip("", "");
}

Piece& Piece::Make(Object& parent, const Clip& clip, Vec3 place, bool loops) {
    // The empty string would never end.
    auto& animation =
        Utility::AddAnimationObject(parent, clip.directory, clip.frames.empty() ? "SCROVER" : clip.frames, loops);
    auto& piece = animation.Owner().AddComponent<Piece>();
    piece.Animation = animation.SetOnFinish({&piece, &Piece::OnClipEnd});
    piece.Sprite = piece.Owner().GetOrAdd<SpriteRenderer>();
    piece.Owner().SetPosition(place);
    // A clip without frames shows nothing on purpose, so only one that names frames is reported.
    if (!piece.Sprite->Sprite && !clip.frames.empty())
        Log::Error("A magic finds no picture for \"" + clip.frames + "\" in " + clip.directory);
    return piece.Scaled(UsualScale);
}

bool Piece::MoveTowards(Vec3 goal, float speed) {
    MoveTo(Utility::MoveTowards(Position(), goal, speed * Time::Delta(Clock::Game)));
    // An exact comparison: it relies on the last step landing on the goal itself and not just near
    // it.
    return Position() == goal;
}

Piece& Piece::Slide(Vec3 goal, float seconds) {
    Utility::DoTweenMove(Owner(), Position(), goal, {}, seconds, Clock::Unpaused);
    return *this;
}

Piece& Piece::Scaled(Vec3 scale) {
    Owner().Scale = scale;
    return *this;
}

Piece& Piece::Grow(Vec3 from, Vec3 to, float seconds) {
    Utility::DoTweenScale(Owner(), seconds, Clock::Game, from, to);
    return *this;
}

Piece& Piece::HeadingAs(Side side) {
    // Multiplies the present scale, so it belongs after Scaled or Grow, which set all three axes
    // and would undo the mirroring.
    Owner().Scale.x *= -Forward(side);
    return *this;
}

Piece& Piece::InFront() {
    Sprite->SortingOrder = FrontOrder;
    return *this;
}

Piece& Piece::OnGround() {
    Sprite->SortingOrder = GroundOrder;
    return *this;
}

Piece& Piece::FadeIn(float seconds) {
    Utility::SetSpriteFadeIn(Owner(), seconds);
    return *this;
}

// A magic's object stands at the field's origin, so no place changes.
Piece& Piece::Leave() {
    // Goes up one level, and only out of a magic. A piece inside another piece, such as a flame on
    // an ox, stays where it is.
    if (Object& parent = *Ref(Owner().Parent()); parent.Get<MagicItemBase>()) Owner().SetParent(parent.Parent());
    return *this;
}

Piece& Piece::FadeAway(float seconds) {
    Utility::SetSpriteFadeOut(Owner(), seconds, {this, &Piece::Destroy});
    return Leave();
}

Piece& Piece::VanishAtEnd() {
    m_vanishesAtEnd = true;
    return Leave();
}

Piece& Piece::VanishAfter(float seconds, Clock clock) {
    StartJob(this, DestroyLater(this, seconds, clock));
    return Leave();
}

// The pause at the end of a battle would leave it hanging in the air.
void Piece::Step() {
    constexpr float Seconds = 0.5f;
    // Measured on the real clock, since the other two stand still in that pause. From full
    // strength a step of 0.1 seconds takes away 0.2.
    if (WarControl::Instance().Phase() == WarPhase::End)
        Sprite->Tint.a = std::max(Sprite->Tint.a - Time::Delta(Clock::Real) / Seconds, 0.0f);
}

void Piece::OnClipEnd() {
    m_hasEnded = true;
    if (m_vanishesAtEnd) Destroy();
}

// A looping clip does not run out, so waiting for one lasts until something destroys it.
Job Ended(Ref<Piece> piece) {
    while (piece && !piece->HasEnded()) co_await Seconds(0, Clock::Unpaused);
}
