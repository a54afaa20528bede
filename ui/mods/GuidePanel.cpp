/*
 * Shows a built-in text chapter by chapter. Init splits it, fills the list and selects a row,
 * which leads to ShowChapter through the handler bound in Created. ShowChapter notes each choice
 * in LastRead, which outlives the panel, so that Init can return to it.
 */
#include "ui/mods/GuidePanel.h"

#include "engine/Resources.h"
#include "engine/Strings.h"
#include "engine/view/Text.h"
#include "ui/platform/PlatformManager.h"

COMPONENT(GuideRow)
COMPONENT(GuidePanel)

namespace {

constexpr int RowStep = 72;
constexpr float TailUnits = 40;
constexpr std::string_view ChapterEnd = "\n\n\n";

struct LastRead : Singleton<LastRead> {
    std::map<std::string, int> chapters; // by guide
};

} // namespace

void GuidePanel::Show(const std::string& guide) {
    if (const Ref<GuidePanel> panel = View::Show()) panel->Init(guide);
}

void GuidePanel::ShowUnless(const std::string& url, const std::string& guide) {
    url.empty() ? Show(guide) : PlatformManager::Instance().OpenURL(url);
}

void GuidePanel::Created() {
    BindClose(m_buttonClose, &DestroyView);
    m_list.OnSelected = {this, &GuidePanel::ShowChapter};
}

// The built-in text: a MOD may lack it, or have another game's.
void GuidePanel::Init(const std::string& guide) {
    m_guide = guide;
    m_parts.clear();
    const std::string whole = Resources::BuiltIn()->ReadText(guide).value_or("");
    for (size_t at = 0; at < whole.size();) {
        // Without another end mark the rest of the text is the last chapter. A chapter of one line
        // has a heading and no text.
        const size_t end = std::min(whole.find(ChapterEnd, at), whole.size());
        const std::string_view chapter = Trim(std::string_view(whole).substr(at, end - at));
        const size_t line = std::min(chapter.find('\n'), chapter.size());
        m_parts.push_back({std::string(chapter.substr(0, line)), std::string(Trim(chapter.substr(line)))});
        at = end + ChapterEnd.size();
    }
    if (m_parts.empty()) return;
    // The title has to be taken out before the rows read their headings; the first row gets
    // another name.
    m_textTitle->SetText(std::exchange(m_parts.front().heading, "开篇"));
    m_list.Show(m_chapters, m_itemExample, RowStep, m_parts.size(),
                [this](GuideRow& row, int index) { row.m_textName->SetText(m_parts[index].heading); });
    // A guide not opened before starts at 0.
    m_list.Select(LastRead::Instance().chapters[guide]);
}

void GuidePanel::ShowChapter(int index) {
    LastRead::Instance().chapters[m_guide] = index;
    m_textHeading->SetText(m_parts[index].heading);
    m_text->SetText(m_parts[index].text);
    // The height follows from the text, so that has to be set first.
    m_page->GetOrAdd<Box>().SetHeight(m_text->PreferredHeight() + TailUnits);
    Utility::ScrollToTop(m_page);
}
