/*
 * Keeps explained troubles and the first error lines of the log in two lists, until Tell stops the
 * listening and shows one of the lists, or nothing.
 */
#include "app/StartTroubles.h"

#include "engine/Strings.h"
#include "ui/toolkit/MessageBox.h"

#include <algorithm>

namespace {

constexpr size_t MostLoggedLines = 6;

} // namespace

// Workers log too, but the log lets only one in at a time.
void StartTroubles::Listen() {
    m_listener.emplace([this](Log::Level level, std::string_view text) {
        // Without a line break find gives npos, and substr then keeps the whole text.
        const std::string_view line = text.substr(0, text.find('\n'));
        // A repeated line takes none of the six places.
        if (level == Log::Level::Error && m_logged.size() < MostLoggedLines && !std::ranges::count(m_logged, line))
            m_logged.emplace_back(line);
    });
}

void StartTroubles::Add(std::string text) {
    if (!text.empty()) m_explained.push_back(std::move(text));
}

void StartTroubles::Tell() {
    m_listener.reset();
    if (!m_explained.empty())
        MessageBox::Show(Join(m_explained, "\n"));
    else if (!m_logged.empty())
        MessageBox::Show("启动时发现以下问题，详见「模组工坊」中的「错误日志」：\n" + Join(m_logged, "\n"));
}
