#pragma once
#include "battle/rules/Side.h"
#include "engine/draw/Picture.h"
#include "ui/toolkit/View.h"

class ChargeBand;
class DialoguePanel;
class Image;
struct XMLDataAssaultCG;

// The picture of a general who orders the charge. The next press closes it, but not the band before his line ends. Once
// he has spoken it flies to his portrait in the display, and marks that.
class AssaultCGUIControl : public View<AssaultCGUIControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/AssaultCG";

    // Nothing for a general without one, or while another is shown.
    static void Check(const std::string& generalName, Side side);
    // For the line that he speaks, which is about to open.
    bool HasBand() const { return !m_flourish.empty() && !m_line; }

    Ref<Image> m_image, m_middle, m_left, m_right;
    Ref<Object> m_frameBG, m_frameMiddle, m_frameLeft, m_frameRight;
    Ref<ChargeBand> m_band;
    std::vector<Ref<Object>> m_flourish; // goes with his line, like the band, for it hides the field
    std::vector<Ref<Object>> m_prompts;  // on each picture: the press that closes it
    std::vector<Ref<Object>> m_marks;    // on each that lies over his portrait

private:
    void Step() override;
    void Destroyed() override;
    void MakeRoom();
    void DropPicture();
    void Lay(const XMLDataAssaultCG& row, const PicturePtr& picture, bool isPortrait, Side side);
    void Fade(std::vector<Ref<Object>> parts, float seconds);

    std::optional<Ref<DialoguePanel>> m_line; // his own
    Side m_side = Side::None;                 // and whose men charge
    long m_openedInStep = 0;
    bool m_hasSpoken = false, m_isDropped = false;
};
ELEMENTS(AssaultCGUIControl, m_image, m_middle, m_left, m_right, m_frameBG, m_frameMiddle, m_frameLeft, m_frameRight)
MAYBE(AssaultCGUIControl, m_band, m_flourish, m_prompts, m_marks)
