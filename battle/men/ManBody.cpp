/*
 * Shows one man: his figure, shadow and banner, and what becomes of them when he is struck or
 * falls. Calls such as Walk, Swing and Fall only set what he is doing, and Step then carries it
 * forward, from the wind-up to the stroke or from a gesture back to standing. Once he is falling,
 * later calls to walk, wait, swing or gesture no longer change his pose. The parts hang on the
 * man's object, whose scale shrinks them and mirrors them with his facing, so lengths in scene
 * units are divided by that scale.
 */
#include "battle/men/ManBody.h"

#include "battle/WarControl.h"
#include "battle/field/SpellLight.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/Banner.h"
#include "battle/men/HumanEntity.h"
#include "battle/men/SolidersHorse.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "engine/Tween.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/SpriteRenderer.h"
#include "ui/toolkit/Tweens.h"

namespace {

constexpr float FootSize = 1.1f, RiderSize = 0.95f, GeneralSize = 1.25f; // of the size that the figures are drawn for
// Swing counts back from the moment of the blow by this much, so an attack clip with its stroke
// elsewhere would look early or late.
constexpr float SecondsToStroke = 0.38f;                                 // in every attack clip
constexpr float PuffsASecond = 1.2f;                                     // behind a running horse
constexpr float GeneralSetBack = 13; // units; two who fight stand closer than their horses are long
constexpr float LeastPatience = 2, MostPatience = 9;
constexpr float TurnSeconds = 0.2f, FrontWidth = 0.5f; // of his width from the side
constexpr const char* FrontClip = "turn";
constexpr float ReelUnits = 4, GeneralReelUnits = 16, ReelDegrees = 8;
constexpr float FlashSeconds = 0.1f;
constexpr Color Flash{0.5f, 0.46f, 0.35f};

// A thrown body bounces twice. Heights are scene units.
struct Bounce {
    float seconds, from, to;
};
// The parts add up to 1.5 seconds, which is FlightSeconds; change them together, or he lies down
// in mid-air.
constexpr Bounce Bounces[] = {{0.4f, 0, 30}, {0.7f, 30, 0}, {0.1f, 0, 10}, {0.1f, 10, 0}, {0.1f, 0, 5}, {0.1f, 5, 0}};
constexpr float FlightSeconds = 1.5f, FlightUnits = 80;
constexpr float LyingSeconds = 2.1f, FadeSeconds = 0.3f; // from his fall on

// At 0.75 seconds the first part is over and 0.35 of the second part's 0.7 have gone: half the
// time, eased to a quarter, so he is at 22.5 on his way down from 30. After the last part he stays
// at 0.
float HeightAfter(float seconds) {
    for (const Bounce& part : Bounces) {
        if (seconds < part.seconds)
            return Lerp(part.from, part.to,
                        Eased(part.to > part.from ? Ease::OutQuad : Ease::InQuad, seconds / part.seconds));
        seconds -= part.seconds;
    }
    return 0;
}

// width: scene units.
Object& AddShadow(Object& man, PicturePtr picture, float width) {
    auto& shadow = Object::Create("Shadow", man).AddComponent<SpriteRenderer>();
    shadow.Sprite = std::move(picture);
    shadow.SortingOrder = WarSceneView::ShadowOrder;
    shadow.Owner().Rotation.x = -90;
    // A width of 22 becomes 22 / 0.4 = 55 in the man's own measure, and that is divided by the
    // picture's width. The 0.45 flattens it into an oval.
    shadow.Owner().Scale = Vec3{1, 0.45f, 1} * (width / SCALE_RIGHT.x / shadow.Bounds().width);
    return shadow.Owner();
}

} // namespace

ManBody& ManBody::AddTo(Object& man, const Look& look) {
    const bool isGeneral = look.kind == Look::General;
    const float size = (isGeneral                 ? GeneralSize
                        : look.kind == Look::Foot ? FootSize
                                                  : RiderSize) /
                       WarSceneView::CanvasUnitsPerUnit;
    const Vec3 scale = Vec3{-1, 1, 1} * (size / SCALE_RIGHT.x);
    const Ref<Object> banner = isGeneral ? &Banner::AddTo(man, look.standard, look.side, scale.y) : nullptr;

    auto& body = Object::Create("Body", man).AddComponent<ManBody>(look);
    body.Owner().Scale = scale;
    body.m_banner = banner;
    const PicturePtr shadow = Picture::Get(!isGeneral                ? "Army/Shadow"
                                           : look.side == Side::Left ? "Army/RingLeft"
                                                                     : "Army/RingRight");
    body.m_shadow = isGeneral ? AddShadow(man, shadow->Dyed(look.standard.cloth), 96)
                              : AddShadow(man, shadow, look.kind == Look::Foot ? 22 : 46);
    if (isGeneral)
        for (Object* part : man.Children()) part->SetPosition({GeneralSetBack / SCALE_RIGHT.x, 0, 0});
    // Hung beside the man and not on him, as it runs on without him; hence the size that is not
    // divided by his scale.
    if (look.kind == Look::Trooper) body.m_horse = SolidersHorse::Make(*Ref(man.Parent()), look.horse, size);
    return body;
}

ManBody::ManBody(const Look& look) : BodyRenderer(look.dress.figure, look.dress.wear), m_look(look) {
    SharesPoses = look.kind != Look::General;
    if (look.kind == Look::Trooper) m_unhorsed.emplace(look.unhorsed.figure, look.unhorsed.wear).SharesPoses = true;
}

// False if the figure has no such clip.
bool ManBody::Begin(Doing doing, const std::string& clip, float speed) {
    m_doing = doing;
    m_seconds = 0;
    Speed = speed;
    return PlayAs(clip, doing == Doing::Waiting || doing == Doing::Walking);
}

void ManBody::Wait() {
    Loop(Doing::Waiting);
}

void ManBody::Walk() {
    Loop(Doing::Walking);
}

// Each at his own pace and from his own foot, so that an army does not move as one.
void ManBody::Loop(Doing doing) {
    // Noted before the early returns: a walk ordered during a gesture begins when the gesture
    // ends. The returns also matter because walking and waiting are asked for again in step after
    // step, and the clip would otherwise start over each time. A wind-up or swing is not spared;
    // it is broken off.
    m_afterGesture = doing;
    if (m_doing == doing || m_doing == Doing::Gesture || m_doing == Doing::Falling) return;
    if (m_doing == Doing::LookingAbout && doing == Doing::Waiting) return;
    m_patience = Random::Looks().Between(LeastPatience, MostPatience);
    Begin(doing, doing == Doing::Walking ? m_look.dress.run : m_look.dress.idle, Random::Looks().Between(0.88f, 1.12f));
    if (SharesPoses) Advance(Random::Looks().Between(0, 2));
}

void ManBody::LookAbout() {
    if (Begin(Doing::LookingAbout, Random::Looks().Range(0, 2) ? "look" : "guard", 1)) return;
    // Loop would take him to be still looking about and return, leaving him without a fitting
    // clip.
    m_doing = Doing::Nothing;
    Loop(Doing::Waiting);
}

void ManBody::PlayOnce(const std::string& clip) {
    if (m_doing != Doing::Falling) Begin(Doing::Gesture, clip, 1);
}

void ManBody::Swing(bool isFront, float landsIn) {
    if (m_doing == Doing::Falling) return;
    // The wind-up is counted in game time, which runs faster than landsIn when the battle is sped
    // up.
    const float gameSeconds = landsIn * std::max(Time::Scale(), 1.0f);
    m_doing = Doing::WindingUp;
    m_seconds = 0;
    m_isFront = isFront;
    m_windUpSeconds = std::max(0.0f, gameSeconds - SecondsToStroke);
    // If the blow lands in 0.5 seconds at normal pace, he winds up for 0.12 and strikes at speed
    // 1. If it lands in 0.19, there is no wind-up and the clip runs at speed 2. landsIn must be
    // above 0.
    m_swingSpeed = std::max(1.0f, SecondsToStroke / gameSeconds);
}

void ManBody::Fall() {
    m_shadow->SetActive(false);
    // Undoes the tilt of a blow, which StepReel no longer touches on a fallen soldier.
    Owner().Rotation = {};
    if (m_banner) Ref(m_banner->Get<Banner>())->Sink();
    if (m_horse) m_horse->Bolt(Man().Position(), Man().Scale.x > 0 ? 1 : -1);
    // Only the figure is exchanged; what he is doing and since when stays. It must come before
    // Begin, because the clip of his death belongs to the figure on foot.
    if (m_unhorsed) static_cast<Body&>(*this) = *m_unhorsed;
    // Without a width Turn takes the new facing at once instead of swinging round to it.
    m_width.reset();                    // he has turned to face the blow
    if (m_look.kind == Look::General) { // he sways in the saddle first, with a last word perhaps
        Begin(Doing::Falling, m_look.dress.hit, 1);
        return Queue(m_look.dress.dead, false);
    }
    const std::string& dead = (m_unhorsed ? m_look.unhorsed : m_look.dress).dead;
    constexpr std::array Ways{"", "-2", "-3"};
    // Some figures have only the plain clip, so a way that is lacking falls back on it.
    if (!Begin(Doing::Falling, dead + Random::Looks().Pick(Ways), 1)) Begin(Doing::Falling, dead, 1);
}

Ref<Object> ManBody::AddFlames() {
    const auto fire = LuaDataManager::ThingsMagic.Get("16011");
    // Without that row there are no flames, and the caller gets an empty reference to test.
    if (!fire) return {};
    Object& flames = Utility::AddAnimationObject(Man(), fire->Directory, fire->Wait, true).Owner();
    flames.Scale = Vec3{1, 1, 1} * (m_look.kind == Look::Foot ? 0.8f : 1.2f);
    return flames;
}

void ManBody::Step() {
    Turn();
    if (m_reelSeconds > 0) StepReel();
    // While the battle is held, a general gives his sign and the fallen come to rest, but nobody walks or strikes.
    // After its end all move.
    const bool isHeld = WarControl::Instance().Phase() != WarPhase::End &&
                        (m_doing == Doing::Walking || m_doing == Doing::WindingUp || m_doing == Doing::Swinging);
    const bool goesOn = Time::Delta(Clock::Game) == 0 && !isHeld;
    m_heldBack += Time::Delta(goesOn ? Clock::Real : Clock::Game);
    // While the scene holds the poses back their time adds up, and is then spent in one go: three
    // steps of 0.02 seconds move him on by 0.06.
    if (!WarControl::Instance().m_warScene->IsHeld()) StepPose(std::exchange(m_heldBack, 0));
}

void ManBody::Draw(Canvas& canvas, float blend) {
    const Canvas::Scope scope(canvas);
    canvas.Tint(WarControl::Instance().m_warScene->Light->OnMan(Man().Position()));
    DrawFigure(canvas, blend);
    // The remaining time counts down, so this lets through just the first 0.1 seconds of the blow,
    // in which he is painted a second time as added light.
    if (m_reelSeconds <= ReelSeconds - FlashSeconds) return;
    canvas.AddLight();
    canvas.Tint(Flash);
    DrawFigure(canvas, blend);
}

void ManBody::DrawFigure(Canvas& canvas, float blend) {
    if (m_showsFront) return DrawStill(canvas, FrontClip, Tint);
    // With time held back the pose stands still, so the latest one is drawn rather than one in
    // between.
    BodyRenderer::Draw(canvas, m_heldBack > 0 ? 1 : blend);
}

void ManBody::StepPose(float seconds) {
    // Nothing here ends a swing: he keeps to it until his owner asks him to walk or wait again.
    if (m_doing == Doing::WindingUp && m_seconds >= m_windUpSeconds)
        Begin(Doing::Swinging, m_isFront ? m_look.dress.attackFront : m_look.dress.attackBack, m_swingSpeed);
    m_seconds += seconds;
    Advance(seconds * Speed);
    // While the battle is held, those who only wait do not let it be painted between the steps.
    const bool isResting = m_doing == Doing::Waiting || m_doing == Doing::LookingAbout;
    m_stepped = isResting && Time::Delta(Clock::Game) == 0 ? 0 : seconds * Speed;

    if ((m_doing == Doing::Gesture || m_doing == Doing::LookingAbout) && IsFinished()) {
        // Cleared first, since Loop refuses to interrupt a gesture.
        m_doing = Doing::Nothing;
        Loop(m_afterGesture);
    }
    if (m_doing == Doing::Waiting && m_seconds > m_patience) LookAbout();
    if (m_doing == Doing::Walking) RaiseDust(seconds);
    if (m_doing != Doing::Falling || m_look.kind == Look::General) return;
    if (m_look.kind != Look::Rider) Fly();
    Lie(seconds);
}

// On the way he comes towards the viewer; a figure without such a pose only grows narrow. His banner swings round.
void ManBody::Turn() {
    // From one side to the other is a way of 2, covered in TurnSeconds of real time, so he also
    // turns while the battle is paused.
    const float goal = std::copysign(1.0f, Man().Scale.x), way = 2 * Time::Delta(Clock::Real) / TurnSeconds;
    if (m_width == goal) return;
    m_width = m_width ? *m_width + std::clamp(goal - *m_width, -way, way) : goal;
    // The man's scale flips at once, so the share begins at -1, which still shows him the old way,
    // and grows to 1.
    const float share = *m_width * goal;
    m_showsFront = std::abs(share) < FrontWidth && HasClip(FrontClip);
    Owner().Scale.x =
        -Owner().Scale.y * (m_showsFront ? 1 : std::copysign(std::max(std::abs(share), FrontWidth), share));
    if (m_banner) m_banner->Scale.x = m_banner->Scale.y * std::copysign(std::max(std::abs(share), 0.1f), share);
}

void ManBody::StepReel() {
    m_reelSeconds = std::max(0.0f, m_reelSeconds - Time::Delta(Clock::Real));
    // Fly moves a fallen soldier's body, and a set-back here would pull it home. The time above
    // runs down even so, which ends the flash.
    if (m_doing == Doing::Falling && m_look.kind != Look::General) return;
    const float share = Eased(Ease::OutQuad, m_reelSeconds / ReelSeconds); // at once, and then back
    const bool isGeneral = m_look.kind == Look::General;
    Owner().Rotation.z = -ReelDegrees * share;
    // Halfway through, the eased share is 0.75: a general stands 13 + 16 * 0.75 = 25 units back, a
    // soldier 3.
    const float back = isGeneral ? GeneralSetBack + GeneralReelUnits * share : ReelUnits * share;
    for (Object* part : Man().Children()) part->MoveTo({back / SCALE_RIGHT.x, part->Position().y, part->Position().z});
}

void ManBody::RaiseDust(float seconds) {
    const bool isMounted = m_look.kind != Look::Foot;
    const float puffs = PuffsASecond * (m_look.kind == Look::General ? 4 : isMounted ? 1 : 0.25f);
    // The chance grows with the length of the step, so the rate does not hang on the step: a
    // rider's 1.2 puffs a second are 2.4 percent in a step of 0.02.
    if (Random::Looks().Between(0, 1) < puffs * seconds)
        WarControl::Instance().m_warScene->ShowTread(Man().Position(), isMounted);
}

// Backwards, away from the blow that he has turned to face.
void ManBody::Fly() {
    // Slow at first: after 0.75 of the 1.5 seconds he has gone 20 of the 80 units.
    const float back = FlightUnits * Eased(Ease::InQuad, std::min(m_seconds / FlightSeconds, 1.0f));
    Owner().MoveTo(Vec3{back, HeightAfter(m_seconds), 0} * (1 / SCALE_RIGHT.x));
}

// Until he fades. Whoever stands there stands over him.
void ManBody::Lie(float seconds) {
    if (m_seconds < FlightSeconds) return;
    // True in one step only, the one that crosses the end of the flight: at 1.51 after a step of
    // 0.02 he was at 1.49 before. So the fallen man is shown once.
    if (m_seconds - seconds < FlightSeconds) {
        SortingOrder = WarSceneView::ShadowOrder + 1;
        // This is a place in the scene, not on the man, so the way back needs his facing's sign. A
        // rider has not flown and lies where he was.
        const float back = std::copysign(m_look.kind == Look::Rider ? 0 : FlightUnits, Man().Scale.x);
        WarControl::Instance().m_warScene->ShowFallen(Man().Position() + Vec3{back, 0, 0}, m_look.side);
    }
    // Full until 1.8 seconds after his fall, half gone at 1.95, and at 2.1 the body is switched
    // off.
    Tint.a = std::clamp((LyingSeconds - m_seconds) / FadeSeconds, 0.0f, 1.0f);
    if (Tint.a == 0) Owner().SetActive(false);
}
