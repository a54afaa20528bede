#pragma once
#include "engine/Handler.h"
#include "engine/figure/Pose.h"

#include <memory>
#include <vector>

class Canvas;
class Outfit;

// A figure (docs/figures.md) in its dress, playing clips.
class Body {
public:
    // figure: "general" is the text "figures/general". wear: skins, later ones win: "general,horse.bay,red".
    // What is missing or broken is logged; a body without its figure draws a stand-in.
    Body(std::string_view figure, std::string_view wear);

    // For soldiers: all that are dressed alike show the same few poses of a clip, each baked into one picture.
    bool SharesPoses = false;
    // Hears the marks that Advance passes: "hit", "shoot", "cast". It may play another clip.
    Handler<std::string_view> OnMark;

    // The clip goes on, in the form for the new weapon.
    void Dress(std::string_view wear);
    // From its beginning. The form for the worn weapon is preferred. False, and at rest, if there is no such clip.
    // then: follows when it has run once, even if it is a loop.
    bool Play(std::string_view clip, std::string_view then = {});
    // The same, but as a loop or once, whatever the clip itself says.
    bool PlayAs(std::string_view clip, bool loop);
    // Follows what is playing or queued last: so long after that has begun or, without a delay, when it has run once.
    void Queue(std::string_view clip, bool loop, float delaySeconds = 0);
    void Advance(float seconds);

    const std::string& Clip() const { return m_playing.clip; } // as it was asked for
    bool IsFinished() const;                                   // a loop never is
    bool HasClip(std::string_view name) const { return FindClip(name); }

    // With the feet at the origin, facing right; a mounted general is about 165 units high.
    // ahead: seconds from the last Advance, for frames between two steps; may be negative.
    void Draw(Canvas& canvas, Color tint = {}, float ahead = 0) const;
    // The same in the first pose of another clip, which the figure must have; what is playing goes on.
    void DrawStill(Canvas& canvas, std::string_view clip, Color tint = {}) const;
    // What it covers now, in the same units.
    Rect Bounds() const;

private:
    struct Cue {
        std::string clip;
        std::optional<bool> loops; // none: as the clip says
        float delaySeconds = 0;
    };

    void DrawMoment(Canvas& canvas, Color tint, Moment moment) const;
    void Begin(Cue cue);
    bool IsNextDue() const;
    const Figure::Clip* FindClip(std::string_view name) const;
    bool Loops() const;

    std::string m_figure;
    Cue m_playing;
    float m_playedSeconds = 0;
    std::vector<Cue> m_queue;
    std::shared_ptr<Outfit> m_outfit;
    Moment m_moment;
};
