#pragma once
#include "ui/toolkit/RowList.h"
#include "ui/toolkit/View.h"

class Text;

class GuideRow : public ListRow {
public:
    Ref<Text> m_textName;
};
ELEMENTS(GuideRow, m_textName)

// A guide in chapters: a text in which two empty lines end each, and whose first line is its heading. The first
// chapter's is the title of the whole.
class GuidePanel : public View<GuidePanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/GuidePanel";
    static constexpr const char *MakingAMod = "Config/Language/Guide", *EditingARecord = "Config/Language/GuideRecord";

    // Opens where the player has left off in this run.
    static void Show(const std::string& guide);
    // A page in the browser instead, if there is one.
    static void ShowUnless(const std::string& url, const std::string& guide);

    Ref<Object> m_buttonClose, m_chapters, m_itemExample, m_page;
    Ref<Text> m_textTitle, m_textHeading, m_text;

private:
    struct Chapter {
        std::string heading, text;
    };

    void Created() override;
    void Init(const std::string& guide);
    void ShowChapter(int index);

    std::string m_guide;
    std::vector<Chapter> m_parts;
    RowList<GuideRow> m_list;
};
ELEMENTS(GuidePanel, m_buttonClose, m_chapters, m_itemExample, m_page, m_textTitle, m_textHeading, m_text)
