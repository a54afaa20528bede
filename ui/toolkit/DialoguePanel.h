#pragma once
#include "ui/toolkit/View.h"

class Text;

// The box in which a general speaks. A tap or the back key completes the line, the next one closes it.
class DialoguePanel : public View<DialoguePanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/DialoguePanel";

    // Replaces a line that has no `onFinish` and waits behind one that has. `onFinish` runs when the box is gone.
    static void Show(std::string general, std::string message, Callback onFinish = {}, bool isAutoHide = false);
    // Closes the box and forgets every line, without their calls.
    static void DestroyView();

    Ref<Object> m_root, m_face, m_content, m_buttonMask;
    Ref<Text> m_text;
};

// A line that the player gets to read whatever is said after it. An empty name shows no face.
void Say(std::string general, std::string text, Callback then = {});
