#include "battle/men/ManBody.h"

#include "battle/WarControl.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/Banner.h"
#include "battle/men/HumanEntity.h"
#include "battle/men/SolidersHorse.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "engine/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "ui/toolkit/Tweens.h"

namespace {

constexpr float FootSize = 1.1f, RiderSize = 0.95f, GeneralSize = 1.25f; // of the size that the figures are drawn for
constexpr float SecondsToStroke = 0.38f;                                 // in every attack clip
constexpr float PuffsASecond = 1.2f;                                     // behind a running horse
constexpr float GeneralSetBack = 13; // units; two who fight stand closer than their horses are long
constexpr Color Wounded{1, 0.35f, 0.3f};

// A thrown body bounces twice. Heights are scene units.
struct Bounce {
    float seconds, from, to;
};
constexpr Bounce Bounces[] = {{0.4f, 0, 30}, {0.7f, 30, 0}, {0.1f, 0, 10}, {0.1f, 10, 0}, {0.1f, 0, 5}, {0.1f, 5, 0}};
constexpr float FlightSeconds = 1.5f, FlightUnits = 80;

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
Object& AddShadow(Object& man, const char* picture, float width) {
    auto& shadow = Object::Create("Shadow", man).AddComponent<SpriteRenderer>();
    shadow.Sprite = Picture::Get(picture);
    shadow.SortingOrder = WarSceneView::ShadowOrder;
    shadow.Owner().Rotation.x = -90;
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
    body.m_shadow = isGeneral ? AddShadow(man, look.side == Side::Left ? "Army/RingLeft" : "Army/RingRight", 96)
                              : AddShadow(man, "Army/Shadow", look.kind == Look::Foot ? 22 : 46);
    if (isGeneral)
        for (Object* part : man.Children()) part->SetPosition({GeneralSetBack / SCALE_RIGHT.x, 0, 0});
    if (look.kind == Look::Trooper) body.m_horse = SolidersHorse::Make(*Ref(man.Parent()), look.horse, size);
    return body;
}

ManBody::ManBody(const Look& look) : BodyRenderer(look.dress.figure, look.dress.wear), m_look(look) {
    SharesPoses = look.kind != Look::General;
    if (look.kind == Look::Trooper) m_unhorsed.emplace(look.unhorsed.figure, look.unhorsed.wear).SharesPoses = true;
}

void ManBody::Begin(Doing doing, const std::string& clip, float speed) {
    m_doing = doing;
    m_seconds = 0;
    Speed = speed;
    PlayAs(clip, doing == Doing::Waiting || doing == Doing::Walking);
}

void ManBody::Wait() {
    Loop(Doing::Waiting);
}

void ManBody::Walk() {
    Loop(Doing::Walking);
}

// Each at his own pace and from his own foot, so that an army does not move as one.
void ManBody::Loop(Doing doing) {
    m_afterGesture = doing;
    if (m_doing == doing || m_doing == Doing::Gesture || m_doing == Doing::Falling) return;
    Begin(doing, doing == Doing::Walking ? m_look.dress.run : m_look.dress.idle, Random::Looks().Between(0.88f, 1.12f));
    if (SharesPoses) Advance(Random::Looks().Between(0, 2));
}

void ManBody::PlayOnce(const std::string& clip) {
    if (m_doing != Doing::Falling) Begin(Doing::Gesture, clip, 1);
}

void ManBody::Swing(bool isFront, float landsIn) {
    if (m_doing == Doing::Falling) return;
    const float gameSeconds = landsIn * std::max(Time::Scale(), 1.0f);
    m_doing = Doing::WindingUp;
    m_seconds = 0;
    m_isFront = isFront;
    m_windUpSeconds = std::max(0.0f, gameSeconds - SecondsToStroke);
    m_swingSpeed = std::max(1.0f, SecondsToStroke / gameSeconds);
}

void ManBody::Fall() {
    m_shadow->SetActive(false);
    if (m_banner) Ref(m_banner->Get<Banner>())->Sink();
    if (m_horse) m_horse->Bolt(Man().Position(), Man().Scale.x > 0 ? 1 : -1);
    if (m_unhorsed) static_cast<Body&>(*this) = *m_unhorsed;
    Begin(Doing::Falling, (m_unhorsed ? m_look.unhorsed : m_look.dress).dead, 1);
}

Ref<Object> ManBody::AddFlames() {
    const auto fire = LuaDataManager::ThingsMagic.Get("16011");
    if (!fire) return {};
    Object& flames = Utility::AddAnimationObject(Man(), fire->Directory, fire->Wait, true).Owner();
    flames.Scale = Vec3{1, 1, 1} * (m_look.kind == Look::Foot ? 0.8f : 1.2f);
    return flames;
}

// While the battle is held, a general gives his sign and the fallen come to rest, but nobody walks or strikes.
void ManBody::Step() {
    const bool isHeld = m_doing == Doing::Walking || m_doing == Doing::WindingUp || m_doing == Doing::Swinging;
    const bool goesOn = Time::Delta(Clock::Game) == 0 && !isHeld;
    const float seconds = Time::Delta(goesOn ? Clock::Real : Clock::Game);
    if (m_doing == Doing::WindingUp && m_seconds >= m_windUpSeconds)
        Begin(Doing::Swinging, m_isFront ? m_look.dress.attackFront : m_look.dress.attackBack, m_swingSpeed);
    m_seconds += seconds;
    Advance(seconds * Speed);

    if (m_doing == Doing::Gesture && IsFinished()) {
        m_doing = Doing::Nothing;
        Loop(m_afterGesture);
    }
    if (m_doing == Doing::Walking) RaiseDust(seconds);
    if (m_doing == Doing::Falling && (m_look.kind == Look::Foot || m_look.kind == Look::Trooper)) Fly();
    if (m_flashSeconds > 0) {
        m_flashSeconds = std::max(0.0f, m_flashSeconds - Time::Delta(Clock::Real));
        Tint = Lerp(Palette::White, Wounded, m_flashSeconds / FlashSeconds).WithAlpha(Tint.a);
    }
}

void ManBody::RaiseDust(float seconds) {
    const bool isMounted = m_look.kind != Look::Foot;
    const float puffs = PuffsASecond * (m_look.kind == Look::General ? 4 : isMounted ? 1 : 0.25f);
    if (Random::Looks().Between(0, 1) < puffs * seconds)
        WarControl::Instance().m_warScene->ShowTread(Man().Position(), isMounted);
}

// Backwards, away from the blow that he has turned to face.
void ManBody::Fly() {
    const float back = FlightUnits * Eased(Ease::InQuad, std::min(m_seconds / FlightSeconds, 1.0f));
    Owner().MoveTo(Vec3{back, HeightAfter(m_seconds), 0} * (1 / SCALE_RIGHT.x));
}
