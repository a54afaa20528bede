#pragma once
#include "engine/CallbackPair.h"
#include "engine/Describe.h"
#include "engine/Object.h"
#include "engine/draw/Picture.h"

// Plays an animation string on its object, by the game's clock: "#3,raise,@hit,strike,#8,lower,SCROVER".
//   #3                           the frames from here on last 3 x AnimationSpeed; right behind a frame, that one too
//   @..., $..., !..., ...OM_ATTACK   an event, which takes no time
//   SCROVER                      the end; the scrover string takes over, if there is one
//   anything else                a picture in the directory; a missing one leaves the last on screen
// Play forgets the callbacks of the string before, so they are set behind it:
//   animation.Play(model->Directory, model->Attack, false).SetScroverAnim(model->Wait).SetOnEvent({this, &Man::Hit});
class AnimationComponent : public Component {
public:
    bool isPlaying = false; // stays set when a string has run out
    bool isPause = false;
    std::string currentAnimation;

    // directory: below PathShape. The frames go to the object's SpriteRenderer, or else to its Image in a view. The
    // empty string changes nothing. One without frames shows nothing new and, unless it loops, ends in the next frame.
    AnimationComponent& Play(std::string directory, std::string animString, bool isLoop, bool isSpriteRenderer = true);
    // Those that Play would show.
    static std::vector<PicturePtr> PicturesOf(const std::string& directory, const std::string& animString);
    // Goes on from this token.
    void SetAnimationIndex(int index);
    int animIndex() const { return m_index; }
    void SetanimIndex(int index) { SetAnimationIndex(index); }
    void Pause();
    void Resume();

    AnimationComponent& SetSpeed(float speed);
    // It loops.
    AnimationComponent& SetScroverAnim(std::string animString);
    AnimationComponent& SetOnFinish(Callback callback);
    // Hears the token.
    AnimationComponent& SetOnEvent(Handler<const std::string&> callback);
    // Hears the index of each frame's token. Play keeps this one.
    AnimationComponent& SetOnIndexChange(Handler<int> callback);

private:
    struct Token {
        enum Kind { Frame, Timing, Event, End } kind = Frame;
        std::string text;
        PicturePtr picture;
        float seconds = 0;
    };

    static Token ReadToken(const std::string& folder, std::string_view text);
    bool HasFrames() const;
    void Step() override;
    void ShowFrame(int index);
    void Show(const PicturePtr& picture);
    void Finish();
    void HandOver();

    std::vector<Token> m_tokens;
    std::string m_directory, m_scroverAnimString;
    int m_index = 0;
    int m_plays = 0; // tells whether a callback has begun another string
    bool m_isLoop = false, m_isSpriteRenderer = true, m_isStepping = false;
    float m_speed = 1;
    float m_deltaTime = 0, m_timeTick = 0; // seconds that a frame lasts, and that this one has lasted
    CallbackPair<> m_onFinish;
    CallbackPair<const std::string&> m_onEvent;
    CallbackPair<int> m_onIndexChange;
};
DESCRIBE(AnimationComponent, isPlaying, isPause, animIndex, currentAnimation, Play, SetAnimationIndex, Pause, Resume,
         SetSpeed, SetScroverAnim, SetOnFinish, SetOnEvent, SetOnIndexChange)
