/*
 * Holds the closing of the window until the player has answered for unsaved work. Intercept
 * gathers the work of the watched owners that still live, and either lets the window close, runs
 * KeepCampaign or asks. m_askedAt marks a question under way, and m_isOpen its box.
 */
#include "ui/toolkit/QuitGuard.h"

#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/Strings.h"
#include "engine/draw/DisplayLoss.h"
#include "engine/draw/Window.h"
#include "ui/toolkit/MessageBox.h"

#include <utility>

void QuitGuard::Watch(Ref<Mortal> owner, std::string work, std::function<bool()> isUnsaved) {
    std::erase_if(m_watched, [](const Watched& watched) { return !watched.owner; });
    m_watched.push_back({owner, std::move(work), std::move(isUnsaved)});
}

bool QuitGuard::Intercept() {
    constexpr double SecondsToRead = 1;
    const double now = Time::Now(Clock::Real);
    // Nobody can answer what was asked before the desktop ends.
    const bool isInVain = DisplayLoss::IsNear() && !std::exchange(m_isAlone, true);
    // Asked at 10.0, a close at 10.4 is held back and one at 11.2 goes through. The first call
    // with the display loss near passes this by and gathers again.
    if (m_askedAt && !isInVain) return now - *m_askedAt < SecondsToRead;
    m_askedAt = now;
    std::vector<std::string> unsaved;
    for (const Watched& watched : m_watched)
        if (watched.owner && watched.isUnsaved()) unsaved.push_back(watched.work);
    if (unsaved.empty() && !KeepCampaign) return false;
    unsaved.empty() ? void(KeepCampaign()) : Ask(Join(unsaved, "、") + "尚未保存，\n退出将会丢失。");
    return true;
}

void QuitGuard::Ask(const std::string& loss) {
    m_askedAt = Time::Now(Clock::Real);
    // Only the time is renewed when the box is already up.
    if (std::exchange(m_isOpen, true)) return; // the desktop ends meanwhile
    // Staying must undo all three, or the next close would count as a repeated one, no box would
    // open, or the game would stand still.
    const auto stay = [] {
        Instance().m_askedAt.reset();
        Instance().m_isOpen = false;
        Time::Hold(false);
    };
    Time::Hold(true);
    Window::BringUp(); // he may have closed it in the taskbar
    MessageBox::Warn(loss + "\n要退出游戏吗？", Frame::Quit, {"退出游戏", "留下"}, stay);
}
