#pragma once
#include "battle/rules/Side.h"
#include "ui/toolkit/View.h"

class DialoguePanel;
class Image;
struct XMLDataAssaultCG;

// The picture of a general who orders the charge. The next press closes it, but not the band before his line ends. Once
// he has spoken it makes room for the fight.
class AssaultCGUIControl : public View<AssaultCGUIControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/AssaultCG";

    // Nothing for a general without one, or while another is shown.
    static void Check(const std::string& generalName, Side side);
    // For the line that he speaks, which is about to open.
    bool HasBand() const { return !m_flourish.empty() && !m_line; }

    Ref<Image> m_image, m_middle, m_left, m_right;
    Ref<Object> m_frameBG, m_frameMiddle, m_frameLeft, m_frameRight;
    std::vector<Ref<Object>> m_prompts;  // on each picture: the press that closes it
    std::vector<Ref<Object>> m_flourish; // a band around the picture: it goes with his line, for it hides the field

private:
    void Step() override;
    void Destroyed() override;
    void MakeRoom();
    void DropPicture();
    void Lay(const XMLDataAssaultCG& row, Side place);

    std::optional<Ref<DialoguePanel>> m_line; // his own
    long m_openedInStep = 0;
    bool m_isDropped = false;
};
ELEMENTS(AssaultCGUIControl, m_image, m_middle, m_left, m_right, m_frameBG, m_frameMiddle, m_frameLeft, m_frameRight)
MAYBE(AssaultCGUIControl, m_flourish, m_prompts)
