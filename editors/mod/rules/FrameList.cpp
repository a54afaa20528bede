/*
 * Turns an animation string into frames and back. A "#" token sets the time for the frames after
 * it, events wait in m_lastEvents for the next picture, and those behind the last picture stay
 * there. There is at least one frame at all times, on which AddFrame relies.
 */
#include "editors/mod/rules/FrameList.h"

#include "core/Numbers.h"
#include "engine/Strings.h"

#include <utility>

namespace {

constexpr const char* EndToken = "SCROVER";

bool IsEvent(std::string_view token) {
    return token.find_first_of("@$!") == 0 || token.ends_with("OM_ATTACK");
}

} // namespace

FrameList::FrameList(std::string_view animation) {
    int time = 0;
    // "#5,a,@x,b" gives a and b the time 5, and @x belongs to b. The last event read becomes the
    // key frame's.
    for (const std::string& token : SplitTrimmed(animation, ',')) {
        if (token == EndToken)
            m_hasEnd = true;
        else if (token.starts_with('#'))
            time = Utility::GetDataInt(token.substr(1));
        else if (IsEvent(token))
            m_lastEvents.push_back(m_keyFrameString = token);
        else
            Frames.push_back({token, time, std::exchange(m_lastEvents, {})});
    }
    if (Frames.empty()) Frames.push_back({"", time});
}

std::string FrameList::GetAnimString() const {
    Names tokens;
    std::optional<int> time;
    for (const AnimData& frame : Frames) {
        // The time is written where it changes: 5, 5, 3 gives "#5" and later "#3". The first
        // frame's is written even if it is 0.
        if (std::exchange(time, frame.FrameTime) != frame.FrameTime) tokens.push_back("#" + std::to_string(*time));
        tokens.insert(tokens.end(), frame.Events.begin(), frame.Events.end());
        if (!frame.PictureName.empty()) tokens.push_back(frame.PictureName);
    }
    tokens.insert(tokens.end(), m_lastEvents.begin(), m_lastEvents.end());
    if (m_hasEnd) tokens.push_back(EndToken);
    return Join(tokens, ",");
}

void FrameList::AddFrame() {
    Frames.push_back({Frames.front().PictureName, Frames.front().FrameTime});
}

bool FrameList::DeleteFrame(size_t index) {
    if (Frames.size() < 2) return false;
    const Names events = Frames.at(index).Events;
    const auto next = Frames.erase(Frames.begin() + index);
    // The events pass to the next frame, or to the end, unless that has some already; then they
    // are dropped.
    if (Names& heir = next == Frames.end() ? m_lastEvents : next->Events; heir.empty()) heir = events;
    return true;
}

// Every frame with that picture gets the event; if none has it, the event is gone from the
// animation.
void FrameList::SetKeyFrame(const std::string& picture) {
    std::erase(m_lastEvents, m_keyFrameString);
    for (AnimData& frame : Frames) {
        std::erase(frame.Events, m_keyFrameString);
        if (frame.PictureName == picture) frame.Events.push_back(m_keyFrameString);
    }
}
