#include "engine/Tween.h"
#include "engine/view/Box.h"
#include "engine/view/Elements.h"

#include <utility>

// Lets the element around it come into its place, each time that it is shown: parts/Entrance.xml.
class Entrance : public Component {
public:
    float m_rise = 0;  // canvas units
    float m_scale = 1; // at first
    float m_seconds = 0;

private:
    void Started() override { Play(); }
    void ActiveChanged(bool isActive) override {
        if (isActive) Play();
    }

    void Play() {
        constexpr float FirstAlpha = 0.2f;
        if (std::exchange(m_isComing, true)) return;
        const Ref<Object> panel = Owner().Parent();
        const Ref<Box> box = panel->Get<Box>();
        box->OnCanvas(); // brings the position up to date
        const auto come = [=, this, home = panel->Position(), size = panel->Scale](float share) {
            const float left = 1 - share;
            box->Alpha = FirstAlpha + (1 - FirstAlpha) * share; // it can be used at once
            panel->SetPosition(home - Vec3{0, m_rise / box->Unit() * left});
            panel->Scale = size * (1 + (m_scale - 1) * left);
        };
        StartTween(*this, {.seconds = m_seconds, .ease = Ease::OutCubic, .apply = come, .done = {this, [this] {
                                                                                                     m_isComing = false;
                                                                                                 }}});
    }

    bool m_isComing = false;
};
DESCRIBE(Entrance, m_rise, m_scale, m_seconds)

COMPONENT(Entrance)
