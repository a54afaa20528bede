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

// The first line of each.
std::string NewestErrors(std::string_view log) {
    std::vector<std::string_view> errors;
    for (size_t at = log.find(Marker); at != log.npos; at = log.find(Marker, at)) {
        at = log.find(MarkerEnd, at + Marker.size());
        if (at == log.npos) break; // cut off
        at += MarkerEnd.size();
        errors.push_back(log.substr(at, log.find('\n', at) - at));
    }
    std::vector<std::string> lines;
    for (; !errors.empty() && lines.size() < MostErrors; errors.pop_back()) lines.emplace_back(errors.back());
    if (!errors.empty())
        lines.push_back(" 更早的 " + std::to_string(errors.size()) + " 条见 " + Debugging::GetLogPath());
    return Join(lines, "\n");
}

} // namespace

void ErrorLogView::Created() {
    Untrusted::KeepOut(Owner());
    BindClose(m_buttonBack, &DestroyView);
    BindClick(m_buttonClear, &ErrorLogView::OnButtonClear);
    m_text->Style.tags = false;
    if (const std::string errors = NewestErrors(Files::Read(Debugging::GetLogPath()).value_or("")); !errors.empty())
        m_text->SetText(errors);
    m_content->SetHeight(m_text->PreferredHeight() + TailUnits);
}

void ErrorLogView::OnButtonClear() {
    const std::string path = Debugging::GetLogPath();
    if (!Files::Exists(path)) return;
    if (std::remove(path.c_str()) != 0) return MessageBox::Show("无法删除日志文件：\n" + path);
    Debugging::Init(); // or what comes again would only be counted
    DestroyView();
    MessageBox::Show("已清空日志!");
}
