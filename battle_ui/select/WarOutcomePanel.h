#pragma once
#include "ui/toolkit/View.h"

class Text;
struct BattleReport;
struct WarReport;

// The one page after a battle, or after a war of the player's that he hasn't fought to its end: the report, a word on
// it, and how it goes on.
class WarOutcomePanel : public View<WarOutcomePanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/WarOutcome";

    // `then` runs when he goes on.
    static void Show(const WarReport& report, const Callback& then);
    // How the war may go on.
    struct Next {
        std::string general; // whom one tap sends to fight; without him, the player has to choose
        bool isHurried;      // the player will again only see what comes of it
        Callback fight;
        Callback retreat; // offered after a defeat
    };
    static void Offer(const WarReport& report, const BattleReport& told, const Next& next);

    Ref<Object> m_face, m_buttonGoOn, m_buttonChoose, m_buttonRetreat;
    Ref<Text> m_textWords, m_textSpoils;

private:
    static Ref<WarOutcomePanel> Open(const WarReport& report, const std::string& speaker, const std::string& words);
    static void Leave();
};
ELEMENTS(WarOutcomePanel, m_face, m_buttonGoOn, m_buttonChoose, m_buttonRetreat, m_textWords, m_textSpoils)
