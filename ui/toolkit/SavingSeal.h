#pragma once
#include "engine/Job.h"
#include "ui/toolkit/View.h"

class Text;

// A small seal that turns in a corner while the game is being saved.
class SavingSeal : public View<SavingSeal> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/SavingSeal";

    static void Show(const std::string& text);
    // Once there has been time to see it.
    static void Hide();

    Ref<Object> m_seal;
    Ref<Text> m_text;

private:
    void Step() override;
    Job Leave();

    double m_shownAt = 0;
    RunningJob m_leaving;
};
ELEMENTS(SavingSeal, m_seal, m_text)
