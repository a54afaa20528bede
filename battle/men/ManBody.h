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
    void Fall();

    // Red for a moment.
    void Flash() { m_flashSeconds = FlashSeconds; }
    // None if the MOD has no picture of them.
    Ref<Object> AddFlames();

private:
    enum class Doing { Nothing, Waiting, Walking, WindingUp, Swinging, Gesture, Falling };
    static constexpr float FlashSeconds = 0.25f;

    void Step() override;
    void Loop(Doing doing);
    void PlayOnce(const std::string& clip);
    void Begin(Doing doing, const std::string& clip, float speed);
    void RaiseDust(float seconds);
    void Fly();
    Object& Man() const { return *Ref(Owner().Parent()); }

    Look m_look;
    std::optional<Body> m_unhorsed;
    Ref<SolidersHorse> m_horse;
    Ref<Object> m_shadow, m_banner;
    Doing m_doing = Doing::Nothing, m_afterGesture = Doing::Waiting;
    bool m_isFront = true;
    float m_seconds = 0; // that he has been doing it
    float m_windUpSeconds = 0, m_swingSpeed = 1, m_flashSeconds = 0;
};
