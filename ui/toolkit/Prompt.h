#pragma once
#include "engine/Object.h"
#include "engine/view/Elements.h"

// On a text that tells how to go on: names the gamepad's button in place of mouse and keyboard while that is used.
class Prompt : public Component {
public:
    std::string m_words = "点击或按回车", m_gamepad = "按A";

private:
    void Created() override { LateStep(); }
    void LateStep() override;
};
DESCRIBE(Prompt, m_words, m_gamepad)
