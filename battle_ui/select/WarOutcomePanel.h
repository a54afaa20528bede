#pragma once
#include "battle_ui/select/BattleSelectPrisonPanel_New.h"

struct WarReport;

// The one page after a war of the player's that he hasn't watched to its end: its report, his king's word on it, what
// it has brought him, and whom he has taken, for each of whom he decides.
class WarOutcomePanel : public View<WarOutcomePanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/WarOutcome";

    // `then` runs when he has gone on and his verdicts are carried out.
    static void Show(const WarReport& report, const Callback& then);

    Ref<Object> m_face, m_buttonGoOn;
    Ref<Text> m_textWords, m_textSpoils;
    Ref<Object> m_captives, m_listPrisonRoot, m_itemExamplePrision;

private:
    void Fill(const WarReport& report);
    void GoOn();
    void Leave();

    Callback m_then;
    std::vector<Verdict> m_verdicts;
    RowList<BattleSelectPrisonerItem> m_list;
};
ELEMENTS(WarOutcomePanel, m_face, m_buttonGoOn, m_textWords, m_textSpoils, m_captives, m_listPrisonRoot,
         m_itemExamplePrision)
