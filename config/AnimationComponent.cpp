/*
 * Turns an animation string into tokens and walks through them by the game's clock. Play reads the
 * string and shows its first frame; Step waits until the frame's time is up and asks
 * SetAnimationIndex for the next one. That walk passes timings and events without delay and stops
 * at a frame or an end. At an end, Finish tells the listener and HandOver may start the scrover
 * string. Callbacks can call Play in the midst of this, so the play count and the stepping flag
 * are checked after them.
 */
#include "config/AnimationComponent.h"

#include "config/GlobalConfig.h"
#include "engine/Clock.h"
#include "engine/Strings.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/view/Elements.h"
#include "engine/view/Image.h"

#include <algorithm>

COMPONENT(AnimationComponent)

namespace {

// With a slash at both ends.
std::string FolderOf(const std::string& directory) {
    // "Man\Wait" becomes "/Man/Wait/", and an empty directory a single slash. A folder already in
    // this form comes back unchanged, so HandOver can pass it in again.
    std::string folder = ReplaceAll(directory, "\\", "/");
    if (!folder.starts_with('/')) folder.insert(0, "/");
    if (!folder.ends_with('/')) folder += '/';
    return folder;
}

} // namespace

AnimationComponent::Token AnimationComponent::ReadToken(const std::string& folder, std::string_view text) {
    if (text.starts_with('#'))
        if (const auto units = ParseNumber<int>(text.substr(1)))
            return {.kind = Token::Timing, .seconds = *units * GlobalConfig::Data.AnimationSpeed};
    if (text.find_first_of("@$!") == 0 || text.ends_with("OM_ATTACK")) return {Token::Event, std::string(text)};
    if (text == "SCROVER") return {Token::End};
    return {.picture = Picture::Find(GlobalConfig::Data.PathShape + folder + std::string(text))};
}

std::vector<PicturePtr> AnimationComponent::PicturesOf(const std::string& directory, const std::string& animString) {
    const std::string folder = FolderOf(directory);
    std::vector<PicturePtr> pictures;
    // Timings, events and ends carry no picture, so they drop out here together with missing ones.
    for (const std::string& token : Split(animString, ','))
        if (PicturePtr picture = ReadToken(folder, Trim(token)).picture) pictures.push_back(std::move(picture));
    return pictures;
}

AnimationComponent& AnimationComponent::Play(std::string directory, std::string animString, bool isLoop,
                                             bool isSpriteRenderer) {
    if (animString.empty()) return *this;
    constexpr int MostTokens = 2000;
    // 1999 commas, that is 2000 tokens, still pass. It throws before anything is changed, so the
    // string before plays on.
    if (std::ranges::count(animString, ',') >= MostTokens) throw std::runtime_error("the animation string is too long");
    // Tells a walk that is still under way in SetAnimationIndex that its tokens are gone.
    ++m_plays;
    m_isLoop = isLoop;
    m_isSpriteRenderer = isSpriteRenderer;
    m_speed = 1;
    // HandOver passes this very member as the new string. That works because the parameter is a
    // copy.
    m_scroverAnimString.clear();
    m_directory = FolderOf(directory);
    currentAnimation = std::move(animString);
    m_tokens.clear();
    for (const std::string& token : Split(currentAnimation, ','))
        m_tokens.push_back(ReadToken(m_directory, Trim(token)));
    if (isSpriteRenderer) Owner().GetOrAdd<SpriteRenderer>();

    Resume();
    m_onFinish = {};
    m_onEvent = {};
    m_timeTick = 0;
    if (HasFrames()) {
        SetAnimationIndex(0);
    } else { // whoever waits for its end must not wait for ever
        m_isStepping = !isLoop;
        // The time counts as used up, so the next Step finishes it. By then the caller has been
        // able to set his callback.
        m_timeTick = m_deltaTime;
    }
    return *this;
}

bool AnimationComponent::HasFrames() const {
    return std::ranges::count(m_tokens, Token::Frame, &Token::kind) > 0;
}

void AnimationComponent::Step() {
    if (!isPlaying || !m_isStepping) return;
    m_timeTick += Time::Delta(Clock::Game) * m_speed;
    if (m_timeTick < m_deltaTime) return;
    // The surplus is dropped and one Step moves on by one frame at most, so a long delay skips no
    // frame and no event.
    m_timeTick = 0;
    if (HasFrames())
        SetAnimationIndex(m_index + 1);
    else
        Finish();
}

void AnimationComponent::SetAnimationIndex(int index) {
    // Without this, a looping string of nothing but events and timings would go round for ever.
    if (!HasFrames()) return;
    const int play = m_plays;
    // Each callback may begin another string or destroy the object.
    for (index = std::max(index, 0); play == m_plays && IsAlive(); ++index) {
        if (index >= std::ssize(m_tokens)) {
            if (!m_isLoop) return Finish();
            index = 0;
        }
        switch (const Token& token = m_tokens[index]; token.kind) {
        case Token::Frame: return ShowFrame(index);
        case Token::Timing: m_deltaTime = token.seconds; break;
        case Token::Event: m_onEvent(std::string(token.text)); break;
        case Token::End:
            // Only in a view can a string go on behind its end.
            if (m_isSpriteRenderer || !m_scroverAnimString.empty()) return HandOver();
            // A last token that doesn't loop is left to the check above, which finishes in the
            // next round. Calling here too would tell the listener twice.
            if (m_isLoop || index + 1 < std::ssize(m_tokens)) m_onFinish();
        }
    }
}

void AnimationComponent::ShowFrame(int index) {
    if (const PicturePtr& picture = m_tokens[index].picture) Show(picture);
    // In "raise,#8,lower" the timing is taken along with "raise": the index becomes 1, and the
    // next step starts at 2.
    if (index + 1 < std::ssize(m_tokens) && m_tokens[index + 1].kind == Token::Timing)
        m_deltaTime = m_tokens[++index].seconds;
    m_index = index;
    // Jumping to a frame also sets a finished string going again.
    m_isStepping = true;
    m_onIndexChange(index);
}

void AnimationComponent::Show(const PicturePtr& picture) {
    if (m_isSpriteRenderer)
        Owner().GetOrAdd<SpriteRenderer>().Sprite = picture;
    else if (Image* image = Owner().Get<Image>())
        image->SetPicture(picture);
}

void AnimationComponent::Finish() {
    m_isStepping = false; // before the callbacks, which may play anew
    m_onFinish();
}

void AnimationComponent::HandOver() {
    Finish();
    // If the listener has begun a string with frames, stepping is on again and the scrover string
    // must not replace it.
    if (!m_isStepping && IsAlive()) Play(m_directory, m_scroverAnimString, true, m_isSpriteRenderer);
}

// The time already spent on the frame is kept, so Resume goes on in the middle of it. Play resumes
// too.
void AnimationComponent::Pause() {
    isPlaying = false;
    isPause = true;
}

void AnimationComponent::Resume() {
    isPlaying = true;
    isPause = false;
}

AnimationComponent& AnimationComponent::SetSpeed(float speed) {
    // At 2 a frame of 0.4 s lasts 0.2 s. Play puts it back to 1, so it is set after Play.
    m_speed = speed;
    return *this;
}

AnimationComponent& AnimationComponent::SetScroverAnim(std::string animString) {
    m_scroverAnimString = std::move(animString);
    return *this;
}

AnimationComponent& AnimationComponent::SetOnFinish(Callback callback) {
    m_onFinish.Set(std::move(callback));
    return *this;
}

AnimationComponent& AnimationComponent::SetOnEvent(Handler<const std::string&> callback) {
    m_onEvent.Set(std::move(callback));
    return *this;
}

AnimationComponent& AnimationComponent::SetOnIndexChange(Handler<int> callback) {
    m_onIndexChange.Set(std::move(callback));
    return *this;
}
