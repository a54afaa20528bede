#pragma once
#include "core/Singleton.h"
#include "engine/Log.h"

#include <optional>
#include <vector>

// What went wrong at the start, kept until there is a screen to read it on.
class StartTroubles : public Singleton<StartTroubles> {
public:
    // From now on it also notes the errors in the log.
    void Listen();
    // In the player's words; an empty text is none.
    void Add(std::string text);
    // One message box, if there is anything to say. What was added explains the log's errors, so those are only shown
    // when nothing was.
    void Tell();

private:
    std::vector<std::string> m_explained, m_logged;
    std::optional<Log::Listener> m_listener; // last, so that it goes first
};
