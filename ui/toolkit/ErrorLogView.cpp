#include "ui/toolkit/ErrorLogView.h"

#include "core/Debugging.h"
#include "engine/Files.h"
#include "engine/Untrusted.h"
#include "engine/view/Text.h"
#include "ui/toolkit/MessageBox.h"

#include <cstdio>

COMPONENT(ErrorLogView)

namespace {

constexpr std::string_view Marker = "[logs]-[error]  [Thread:", MarkerEnd = "] "; // between them the number
constexpr size_t MostErrors = 200;
constexpr float TailUnits = 50;

// An entry begins with "2024-05-06 07:08:09"; the year and the seconds tell nothing here.
constexpr size_t DayAt = 5, DayAndTimeLength = 11;

struct Entry {
    std::string time, message; // its first line
};

// The newest first.
std::vector<Entry> ReadErrors(std::string_view log) {
    std::vector<Entry> errors;
    for (size_t at = log.find(Marker); at != log.npos; at = log.find(Marker, at)) {
        const size_t begin = log.rfind('\n', at) + 1; // 0 in the first line
        at = log.find(MarkerEnd, at + Marker.size());
        if (at == log.npos) break; // cut off
        at += MarkerEnd.size();
        errors.push_back({std::string(log.substr(begin + DayAt, DayAndTimeLength)),
                          std::string(log.substr(at, log.find('\n', at) - at))});
    }
    std::ranges::reverse(errors);
    if (errors.size() <= MostErrors) return errors;
    const size_t older = errors.size() - MostErrors;
    errors.resize(MostErrors);
    errors.push_back({"", " 更早的 " + std::to_string(older) + " 条见 " + Debugging::GetLogPath()});
    return errors;
}

} // namespace

void ErrorLogView::Created() {
    Untrusted::KeepOut(Owner());
    BindClose(m_buttonBack, &DestroyView);
    BindClick(m_buttonClear, &ErrorLogView::OnButtonClear);
    m_text->Style.tags = false;
    ShowErrors();
    m_content->SetHeight(m_text->PreferredHeight() + TailUnits);
}

// Each time stands beside the first line of its message, which may take several.
void ErrorLogView::ShowErrors() {
    const std::vector<Entry> errors = ReadErrors(Files::Read(Debugging::GetLogPath()).value_or(""));
    if (errors.empty()) return;
    const float line = m_text->PreferredHeight(); // of the one that says that there are none
    std::string times;
    std::vector<std::string> messages;
    for (const auto& [time, message] : errors) {
        m_text->SetText(message);
        times += time + std::string(std::max(std::lround(m_text->PreferredHeight() / line), 1L), '\n');
        messages.push_back(message);
    }
    times.pop_back();
    m_times->SetText(times);
    m_text->SetText(Join(messages, "\n"));
}

void ErrorLogView::OnButtonClear() {
    const std::string path = Debugging::GetLogPath();
    if (!Files::Exists(path)) return;
    if (std::remove(path.c_str()) != 0) return MessageBox::Show("无法删除日志文件：\n" + path);
    Debugging::Init(); // or what comes again would only be counted
    DestroyView();
    MessageBox::Show("已清空日志!");
}
