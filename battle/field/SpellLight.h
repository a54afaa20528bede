#pragma once
#include "engine/Object.h"
#include "engine/draw/Color.h"

class Ground;
class SpriteRenderer;

// The light that a magic throws on a battlefield: multiplied into ground and distance, with a glow where it
// is seen. Men keep their colours, so that the sides stay apart.
class SpellLight : public Component {
public:
    // isOnSnow: white ground would take the whole colour of the light, and look like sand; and hide what is pale.
    SpellLight(Ref<Ground> ground, Ref<Object> men, bool isOnSnow);

    // Comes up within a second, and goes as gently.
    void Shine(Color color);
    void Fade() { m_isOn = false; }

private:
    struct Lit {
        Ref<SpriteRenderer> sprite;
        Color own;
    };

    void Step() override;
    void Gather(const Object& object);
    void Apply();

    Ref<Ground> m_ground;
    Ref<Object> m_men;
    Ref<SpriteRenderer> m_glow; // none if the MOD has no picture of it
    std::vector<Lit> m_pictures;
    Color m_near, m_far, m_color;
    float m_hue, m_dusk, m_share = 0;
    bool m_isOn = false;
};
