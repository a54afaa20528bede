#pragma once
#include "engine/draw/Picture.h"
#include "engine/draw/SceneDrawing.h"

class Ground;
class SpriteRenderer;

// The light that a magic throws on a battlefield: an oval of its colour in the middle of the view, and dusk around it.
// Men take half of it, so that the sides stay apart. It goes when the battle is decided, at the latest.
class SpellLight : public SceneDrawable {
public:
    SpellLight(Ref<Ground> ground, Ref<Object> men, bool isOnSnow);

    // Comes up within half a second, and goes as gently.
    void Shine(Color color);
    void Fade() { m_isOn = false; }
    // By lightning all is seen as by day, for a blink.
    void Flash();

    // What the colours of a man are multiplied with who stands there.
    Color OnMan(Vec3 place) const;

    void DrawThrough(const Projection& camera, const Placement& place, Canvas& canvas, float blend) override;

private:
    struct Lit {
        Ref<SpriteRenderer> sprite;
        Color own;
        bool isBeforeMen;
    };

    void Step() override;
    void Gather(const Object& object);
    void Apply();

    Ref<Ground> m_ground;
    Ref<Object> m_men;
    PicturePtr m_dusk, m_glow; // none if the MOD has no picture of them
    std::vector<Lit> m_pictures;
    Color m_near, m_far, m_color;
    float m_hue, m_duskAlpha, m_share = 0, m_shown = 0; // shown: less in a flash
    double m_flashUntil = 0;                            // on the real clock
    bool m_isOn = false;
};
