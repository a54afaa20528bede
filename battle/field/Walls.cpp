/*
 * Dresses the foreground picture of a place with sprites that hang under its object and so move
 * along with it. DressWalls lays the marks of the siege first, then sets the flags that still have
 * a wall beneath them, and last the name. Flags and smoke keep no state between frames: each draw
 * works out their shape anew from the real clock and from where they stand.
 */
#include "battle/field/Walls.h"

#include "battle/field/Surroundings.h"
#include "config/AnimationComponent.h"
#include "engine/Clock.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/TextLayout.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/Tweens.h"

namespace {

constexpr float WallUnits = 49; // as high as the traces are drawn for, above the grass

// Its pole stands still.
struct FlagOnWall : SpriteRenderer {
    void Draw(Canvas& canvas, float blend) override {
        constexpr float Swing = 0.1f, RadiansASecond = 4;
        // Brought below one full turn before it becomes a float, or the swing would grow coarse
        // once the clock has run for long. The x of the flag shifts the phase, so that neighbours
        // do not swing in step.
        const float phase =
            float(std::fmod(Time::Now(Clock::Real) * RadiansASecond, Radians(360))) + Owner().Position().x;
        // Moves each point up or down by its own x times the swing: nothing at x 0, up to 4 units
        // at x 40.
        canvas.Transform({.across = {1, Swing * std::sin(phase)}});
        SpriteRenderer::Draw(canvas, blend);
    }
};

// On the board that the picture has over its gate. It is a sprite to take the light of a magic like all around it.
struct GateName : SpriteRenderer {
    static constexpr Vec2 Board{52, 15};
    TextLayout text;

    void Draw(Canvas& canvas, float) override { canvas.Draw(text, Board * -0.5f, Tint); }
};

// A column that the wind bends; its puffs grow and thin out as they rise.
struct Smoke : SpriteRenderer {
    void Draw(Canvas& canvas, float) override {
        constexpr int Puffs = 9;
        constexpr float RiseSeconds = 7, RiseUnits = 120, DriftUnits = 46, FirstSize = 0.35f, LastSize = 1.5f;
        if (!Sprite) return;
        const double begun = Time::Now(Clock::Real) / RiseSeconds + Owner().Position().x / 100;
        for (int i = 0; i < Puffs; ++i) {
            // The puffs are spread evenly over one rise, and each starts again at the foot when it
            // reaches 1. The 10 keeps the sum above zero left of the middle, where x / 100 is
            // negative and fmod would give a negative share.
            const float risen = float(std::fmod(begun + double(i) / Puffs + 10, 1.0));
            const Vec2 size = Sprite->Size() * Lerp(FirstSize, LastSize, risen);
            const Vec2 middle{DriftUnits * risen * risen + 3 * std::sin(9 * risen + i), -RiseUnits * risen};
            // Full by a sixth of the way and gone at the top, so the leap back to the foot is not
            // seen. At a tenth of the way it is 0.6 * 0.9 = 0.54.
            canvas.Draw(*Sprite, {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y},
                        {.color = Tint.WithAlpha(std::fmin(6 * risen, 1) * (1 - risen))});
        }
    }
};

template<class Sprite = SpriteRenderer>
Sprite& Add(const char* name, Object& parent, PicturePtr picture, Vec2 place, Color tint) {
    auto& sprite = Object::Create(name, parent).AddComponent<Sprite>();
    sprite.Sprite = std::move(picture);
    sprite.Tint = tint;
    sprite.Owner().SetPosition({place.x, place.y, 0});
    return sprite;
}

// size is a factor on the picture, not a length. A scenery without this picture goes without the
// trace.
void AddTrace(Object& foreground, const std::string& picture, Vec2 foot, Vec2 size, Color light) {
    if (const PicturePtr trace = Picture::Find(picture))
        Add("Trace", foreground, trace, foot, light).Owner().Scale = {size.x, size.y, 1};
}

bool HasFallen(const Surroundings& around, float x) {
    constexpr float HalfWidth = 36;
    // At a pass the breach lies at -97 with a factor of 0.5, so it takes 18 units to either side:
    // the flag at -100 falls, the one at -62 stays.
    return around.walls == Surroundings::Walls::Breached &&
           std::abs(x - around.breach.foot.x) < HalfWidth * around.breach.size.x;
}

void AddTraces(Object& foreground, const std::string& folder, const Surroundings& around) {
    if (around.walls == Surroundings::Walls::Whole) return;
    const auto& [foot, size] = around.breach;
    // The scars and the fire mirror the breach across the gate: a breach at -120 puts them at 120.
    const Vec2 struck{-foot.x, foot.y};
    const float top = foot.y + WallUnits * size.y;
    const PicturePtr smoke = Picture::Find("Shape/WarScene/Smoke");
    const auto addSmoke = [&](Vec2 place) {
        if (smoke) Add<Smoke>("Smoke", foreground, smoke, place, around.land);
    };
    AddTrace(foreground, "Shape/WarScene/Scars", struck, {size.y, size.y}, around.land);
    addSmoke({struck.x, top});
    if (around.walls != Surroundings::Walls::Breached) return;
    AddTrace(foreground, folder + "Breach", foot, size, around.land);
    Object& fire = Utility::AddAnimationObject(&foreground, "/Effects/wall-fire/", "#2,1,2,3,4,5,6", true).Owner();
    fire.SetPosition({struck.x - 15 * size.y, top - 2, 0});
    fire.Scale = {size.y, size.y, 1};
    addSmoke({foot.x, top});
}

} // namespace

void DressWalls(Object& foreground, const std::string& folder, const Surroundings& around) {
    AddTraces(foreground, folder, around);
    for (const auto& [number, foot] : around.flags)
        if (!HasFallen(around, foot.x))
            Add<FlagOnWall>("Flag", foreground, Utility::GetFlagPicture(number), foot, around.land);
    if (around.name.empty()) return;
    auto& name = Add<GateName>("GateName", foreground, nullptr, around.board, Color::Hex(0xF2DCA4) * around.land);
    name.text.Set(around.name, {.size = 12, .bold = true, .tags = false, .mostLines = 1, .across = Align::Middle},
                  GateName::Board);
}
