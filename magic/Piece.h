#pragma once
#include "battle/rules/Side.h"
#include "engine/Handler.h"
#include "engine/Job.h"
#include "engine/Object.h"

class AnimationComponent;
class SpriteRenderer;

// An animation string, and the folder of its pictures.
struct Clip {
    std::string directory, frames;

    Clip(std::string directory, std::string frames) : directory(std::move(directory)), frames(std::move(frames)) {}
    // A row of the table ThingsMagic. One that is missing is logged, and shows nothing.
    Clip(int model) : Clip(OfModel(std::to_string(model))) {}
    static Clip OfModel(const std::string& sequence);
};
using Clips = std::vector<Clip>;

// One moving picture on the battlefield. It ends with its parent, unless it is told to vanish by itself.
class Piece : public Component {
public:
    static constexpr float UsualScale = 0.4f;

    static Piece& Make(Object& parent, const Clip& clip, Vec3 place, bool loops);

    Vec3 Position() const { return Owner().Position(); }
    void MoveTo(Vec3 place) { Owner().MoveTo(place); }
    // This step's part of the way, at so many units a second. True when it is there.
    bool MoveTowards(Vec3 goal, float speed);
    // Takes so long, however fast the battle goes.
    Piece& Slide(Vec3 goal, float seconds = 0.5f);

    Piece& Scaled(float scale) { return Scaled({scale, scale, scale}); }
    Piece& Scaled(Vec3 scale);
    Piece& Grow(Vec3 from, Vec3 to, float seconds);
    // Pictures are drawn for the right side, heading left.
    Piece& HeadingAs(Side side);
    Piece& InFront();
    // Beneath the men.
    Piece& OnGround();
    Piece& FadeIn(float seconds);

    // These let it outlive its magic.
    Piece& Leave();
    Piece& FadeAway(float seconds);
    Piece& VanishAtEnd();
    Piece& VanishAfter(float seconds, Clock clock);

    void Destroy() { Owner().Destroy(); }
    // A clip that does not loop has run out.
    bool HasEnded() const { return m_hasEnded; }

    Ref<AnimationComponent> Animation;
    Ref<SpriteRenderer> Sprite;

private:
    void Step() override;
    void OnClipEnd();

    bool m_hasEnded = false, m_vanishesAtEnd = false;
};

using Pieces = std::vector<Ref<Piece>>;

// Until its clip has run out, or it is gone.
Job Ended(Ref<Piece> piece);
