#pragma once
#include "ui/toolkit/View.h"

class Text;
struct WarReport;

// The one page after a war of the player's that he hasn't fought to its end: its report, his king's word on it, and
// what it has brought him.
class WarOutcomePanel : public View<WarOutcomePanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/WarOutcome";

    // `then` runs when he goes on.
    static void Show(const WarReport& report, const Callback& then);

    Ref<Object> m_face, m_buttonGoOn;
    Ref<Text> m_textWords, m_textSpoils;

private:
    void Fill(const WarReport& report);
};
ELEMENTS(WarOutcomePanel, m_face, m_buttonGoOn, m_textWords, m_textSpoils)
