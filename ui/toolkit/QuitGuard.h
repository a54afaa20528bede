#pragma once
#include "core/Singleton.h"
#include "engine/Handler.h"

#include <optional>
#include <vector>

// Whoever may hold unsaved work says so once. When the window is to be closed, the player is asked about all that would
// be lost, and the game stands still until he answers.
class QuitGuard : public Singleton<QuitGuard> {
public:
    // `work` as in "表的修改尚未保存".
    void Watch(Ref<Mortal> owner, std::string work, std::function<bool()> isUnsaved);
    // What runs when nobody holds any: it saves and quits, or asks.
    Callback KeepCampaign;

    // False when the window may close; also when it is closed again before the answer, whatever keeps that away, but
    // not by the second half of a double click.
    bool Intercept();
    void Ask(const std::string& loss);
    bool IsAsking() const { return m_askedAt.has_value(); }

private:
    struct Watched {
        Ref<Mortal> owner;
        std::string work;
        std::function<bool()> isUnsaved;
    };
    std::vector<Watched> m_watched;
    std::optional<double> m_askedAt; // in real seconds; none when nothing is under way
    bool m_isOpen = false;           // the question
    bool m_isAlone = false;          // the desktop ends
};
