#include "engine/input/Input.h"
#include "engine/view/Box.h"
#include "engine/view/Elements.h"

#include <cmath>

// A banner over a map. Where the pointer comes near, it goes to the other end of the screen, so that what lies beneath
// it can be seen and tapped.
class MakesRoom : public Component {
    void Step() override {
        constexpr float Near = 160; // canvas units
        const Ref<Box> box = Owner().Get<Box>();
        const Rect place = box->OnCanvas();
        const Vec2 off = Input::Pointer() - place.Middle();
        if (std::abs(off.x) < place.width / 2 + Near && std::abs(off.y) < place.height / 2 + Near)
            Owner().SetPosition({Owner().Position().x, -Owner().Position().y});
    }
};

COMPONENT(MakesRoom)
