#pragma once
#include "engine/view/Elements.h"
#include "engine/view/Image.h"
#include "engine/view/Skeleton.h"

// What moves by itself in a painted scene. All of it follows the real clock, and moves at each step at most: the frames
// between look alike, and cost nothing.

// Lets the Image that it belongs to wave like cloth that is held at one edge.
class Waving : public Widget {
public:
    float m_sway = 6;         // canvas units that the free edge moves up and down
    float m_seconds = 2;      // from one wave to the next
    int m_beats = 1;          // from one of its moves to the next; 30 are a second
    bool m_heldRight = false; // else at the left
    bool m_hanging = false;   // held at the top instead; it then sways to the sides

    std::string Fault() const; // what is wrong is not shown
    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;

private:
    void Started() override;
    void Cut(const Sheet& sheet, Vec2 size);

    Ref<Image> m_image;
    // What each strip shows of the picture, as it was last cut.
    std::vector<Rect> m_strips;
    std::uint64_t m_cutEdition = 0;
    Vec2 m_cutSize;
};
DESCRIBE(Waving, m_sway, m_seconds, m_beats, m_heldRight, m_hanging)

// People, clouds, birds: they cross its box, and begin again at the other end. Their feet stand on its lower edge.
class Passers : public Widget {
public:
    std::string m_picture;                      // with more than one frame: NAME-1, NAME-2 ...
    std::string m_cloth;                        // a picture of the same size that lies over it, in the colour Cloth
    int m_frames = 1, m_kinds = 1, m_count = 1; // the frames of each kind follow those of the one before
    int m_beats = 1;                            // from one of their moves to the next; 30 are a second
    float m_framesPerSecond = 3.75f;
    float m_speed = 0;   // canvas units a second to the right; to the left below 0, and mirrored
    float m_depth = 0;   // canvas units that some walk above the others
    float m_climb = 0;   // canvas units that one rises from the left end to the right one
    float m_fade = 30;   // canvas units at either end in which they come and go
    bool m_even = false; // they keep the same distance

    Color Light, Cloth; // Light: what all of it is multiplied with

    std::string Fault() const; // what is wrong is not shown
    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;

private:
    void Started() override;

    std::vector<PicturePtr> m_shown;
    PicturePtr m_shownCloth;
};
DESCRIBE(Passers, m_picture, m_cloth, m_frames, m_kinds, m_count, m_beats, m_framesPerSecond, m_speed, m_depth, m_climb,
         m_fade, m_even)

// Somebody who does one thing again and again, with a rest in between, such as the smith at his anvil. It fills its
// box.
class Doing : public Widget {
public:
    std::string m_picture; // NAME-1, NAME-2 ...; he rests in the first
    int m_frames = 1;
    float m_framesPerSecond = 15;
    float m_seconds = 4; // from one time to the next

    // So many times, one right after the other.
    void DoNow(int times);

    std::string Fault() const; // what is wrong is not shown
    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;

private:
    void Started() override;

    std::vector<PicturePtr> m_shown;
    float m_began = 0;
    int m_hurried = 0; // times that are done without a rest
};
DESCRIBE(Doing, m_picture, m_frames, m_framesPerSecond, m_seconds)

// Puffs that rise from the lower left corner of its box to the upper right one, and thin out.
class Smoke : public Widget {
public:
    std::string m_picture = "living-puff";
    int m_puffs = 5;
    float m_seconds = 7; // that one rises
    float m_alpha = 0.6f;

    std::string Fault() const; // what is wrong is not shown
    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;

private:
    void Started() override;

    PicturePtr m_puff;
};
DESCRIBE(Smoke, m_picture, m_puffs, m_seconds, m_alpha)

// Lets the Skeleton that it belongs to stand still once its clip has run, and look about now and then.
class AtEase : public Component {
public:
    float m_seconds = 6; // from one time to the next

private:
    void Started() override;
    void Step() override;

    Ref<Skeleton> m_figure;
    float m_still = 0; // seconds
    bool m_guards = false;
};
DESCRIBE(AtEase, m_seconds)

// Somebody nods now and then: the element turns about its origin and back.
class Nodding : public Component {
public:
    float m_degrees = 5; // below 0 for who looks to the left
    float m_seconds = 9; // from one time to the next
    float m_later = 0;   // seconds after others who nod as often

private:
    void Started() override { m_upright = Owner().Rotation.z; }
    void Step() override;

    float m_upright = 0;
};
DESCRIBE(Nodding, m_degrees, m_seconds, m_later)
