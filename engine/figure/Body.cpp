#include "engine/figure/Body.h"

#include "engine/draw/Canvas.h"
#include "engine/figure/Outfit.h"

#include <algorithm>

namespace {

constexpr Rect StandInBox{-24, -72, 48, 72};

// How often the mark comes up from `from` until just before `to`.
int TimesPassed(const Figure::Mark& mark, Moment from, float to, bool loops) {
    if (!loops) return from.time <= mark.time && mark.time < to;
    // Counts the laps whose mark lies before `time`. With a lap of 1 second and a mark at 0.25, a
    // step from 0.9 to 1.5 gives 2 - 1 = 1.
    const auto before = [&](float time) { return int(std::ceil((time - mark.time) / from.clip->seconds)); };
    return before(to) - before(from.time);
}

Moment Shown(Moment moment, float ahead, bool loops) {
    if (!moment.clip) return moment;
    const float time = std::max(moment.time + ahead, 0.0f), seconds = moment.clip->seconds;
    // A clip that runs once is held at its end, because m_moment.time itself runs on past it.
    return {moment.clip, loops ? std::fmod(time, seconds) : std::min(time, seconds)};
}

} // namespace

Body::Body(std::string_view figure, std::string_view wear) : m_figure(figure) {
    Dress(wear);
}

void Body::Dress(std::string_view wear) {
    std::shared_ptr<Outfit> outfit;
    Guarded("figure \"" + m_figure + '"', [&] { outfit = Outfit::Get(m_figure, wear); });
    m_outfit = std::move(outfit);
    // Only the clip is sought anew; the time stays, so the pose does not jump back.
    m_moment.clip = FindClip(m_playing.clip);
}

const Figure::Clip* Body::FindClip(std::string_view name) const {
    return m_outfit ? m_outfit->FindClip(name) : nullptr;
}

bool Body::Play(std::string_view clip, std::string_view then) {
    m_queue.clear();
    // This cue has no delay, so Loops() is false while it waits and even a looping clip ends after
    // one run.
    if (!then.empty()) m_queue.push_back({std::string(then)});
    Begin({std::string(clip)});
    return m_moment.clip;
}

bool Body::PlayAs(std::string_view clip, bool loop) {
    const bool exists = Play(clip);
    // After Play, because Begin replaces the whole cue.
    m_playing.loops = loop;
    return exists;
}

void Body::Queue(std::string_view clip, bool loop, float delaySeconds) {
    // A loop runs its present lap to the end.
    if (Loops() && delaySeconds <= 0) m_moment.time = std::fmod(m_moment.time, m_moment.clip->seconds);
    m_queue.push_back({std::string(clip), loop, delaySeconds});
}

void Body::Begin(Cue cue) {
    m_playing = std::move(cue);
    m_playedSeconds = 0;
    m_moment = {FindClip(m_playing.clip)};
}

bool Body::IsNextDue() const {
    if (m_queue.empty()) return false;
    // A delay counts from the beginning of the present clip and may cut it off in the middle of a
    // lap.
    return m_queue.front().delaySeconds > 0 ? m_playedSeconds >= m_queue.front().delaySeconds : IsFinished();
}

bool Body::Loops() const {
    const bool isAwaited = !m_queue.empty() && m_queue.front().delaySeconds <= 0;
    return m_moment.clip && m_playing.loops.value_or(m_moment.clip->loops) && !isAwaited;
}

bool Body::IsFinished() const {
    // Having no clip counts as finished, so that the queue gets past a name that was not found.
    return !m_moment.clip || (!Loops() && m_moment.time >= m_moment.clip->seconds);
}

void Body::Advance(float seconds) {
    // Marks belong to what was playing during this step, so it is noted before Begin can replace
    // it.
    const Moment before = m_moment;
    const bool loops = Loops();
    m_playedSeconds += seconds;
    m_moment.time += seconds;
    // One lap is kept, so that a frame between two steps can look back across the seam.
    if (loops && m_moment.time >= 2 * before.clip->seconds)
        m_moment.time = before.clip->seconds + std::fmod(m_moment.time, before.clip->seconds);
    if (IsNextDue()) {
        Begin(std::move(m_queue.front()));
        m_queue.erase(m_queue.begin());
    }

    // Last, because the handler may change what is played or worn.
    if (!OnMark || !before.clip) return;
    // The handler may call Dress, which lets go of the outfit; this copy keeps the marks alive
    // until the loop ends.
    const auto keepsTheClips = m_outfit;
    for (const Figure::Mark& mark : before.clip->marks)
        for (int i = TimesPassed(mark, before, before.time + seconds, loops); i > 0; --i) OnMark(mark.name);
}

void Body::Draw(Canvas& canvas, Color tint, float ahead) const {
    DrawMoment(canvas, tint, Shown(m_moment, ahead, Loops()));
}

void Body::DrawStill(Canvas& canvas, std::string_view clip, Color tint) const {
    DrawMoment(canvas, tint, {FindClip(clip)});
}

Rect Body::Bounds() const {
    return m_outfit ? m_outfit->Bounds(m_moment).ToRect() : StandInBox;
}

void Body::DrawMoment(Canvas& canvas, Color tint, Moment moment) const {
    const Canvas::Scope scope(canvas);
    canvas.Tint(tint);
    if (!m_outfit) return canvas.Draw(*Picture::StandIn(), StandInBox);
    // Without a clip there is no pose to share, so a body at rest is drawn directly.
    if (SharesPoses && moment.clip)
        m_outfit->DrawBaked(canvas, moment);
    else
        m_outfit->Draw(canvas, moment);
}
