#pragma once
#include "battle/men/Looks.h"
#include "engine/figure/BodyRenderer.h"

class SolidersHorse;

// All that is seen of a man: figure, shadow, a general's banner. Nothing here changes what happens.
class ManBody : public BodyRenderer {
public:
    static ManBody& AddTo(Object& man, const Look& look);
    explicit ManBody(const Look& look);

    // These two loop, and go on if they are playing already.
    void Wait();
    void Walk();
    // Timed so that the weapon lands after so many real seconds.
    void Swing(bool isFront, float landsIn);
    // Each once; then he waits or walks as before.
    void Cast() { PlayOnce(m_look.dress.spell); }
    void Shoot() { PlayOnce(m_look.dress.shoot); }
    void Flinch() { PlayOnce(m_look.dress.hit); }
    // His weapon goes up, if the figure can do that; a general's horse rears.
    void Cheer() {
        if (m_look.kind == Look::General) return Cast();
        if (m_doing != Doing::Walking && HasClip("cheer")) PlayOnce("cheer");
    }
    void Fall();

    // Lit up by the blow, he gives way for a moment.
    void Reel() { m_reelSeconds = ReelSeconds; }
    // None if the MOD has no picture of them.
    Ref<Object> AddFlames();

private:
    enum class Doing { Nothing, Waiting, LookingAbout, Walking, WindingUp, Swinging, Gesture, Falling };
    static constexpr float ReelSeconds = 0.3f;

    void Step() override;
    void Draw(Canvas& canvas, float blend) override;
    void DrawFigure(Canvas& canvas, float blend);
    void StepPose(float seconds);
    void Loop(Doing doing);
    void LookAbout();
    void PlayOnce(const std::string& clip);
    bool Begin(Doing doing, const std::string& clip, float speed);
    void RaiseDust(float seconds);
    void Turn();
    void StepReel();
    void Fly();
    void Lie(float seconds);
    Object& Man() const { return *Ref(Owner().Parent()); }

    Look m_look;
    std::optional<Body> m_unhorsed;
    Ref<SolidersHorse> m_horse;
    Ref<Object> m_shadow, m_banner;
    Doing m_doing = Doing::Nothing, m_afterGesture = Doing::Waiting;
    bool m_isFront = true;
    float m_seconds = 0; // that he has been doing it
    float m_windUpSeconds = 0, m_swingSpeed = 1, m_reelSeconds = 0;
    float m_patience = 0;         // seconds of waiting until he looks about
    float m_heldBack = 0;         // seconds that his pose has yet to catch up with
    std::optional<float> m_width; // of his figure: -1 and 1 are its two sides; none until he is first seen
    bool m_showsFront = false;
};
