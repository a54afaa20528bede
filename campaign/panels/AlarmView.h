#pragma once
#include "ui/toolkit/View.h"

class Text;

// Above the running map until the enemy is there or has turned back: who comes for a place of the player's, and a
// button that sends help.
class AlarmView : public View<AlarmView> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/Alarm";

    // enemy: the king whose army is on its way to the city.
    static void Show(std::string enemy, std::string city, std::string words);

    Ref<Object> m_root, m_buttonShow, m_buttonHelp;
    Ref<Text> m_words;

private:
    struct Attack {
        std::string enemy, city, words;
    };

    static bool IsComing(const Attack& attack);
    void Created() override;
    void LateStep() override;
    void Tell();

    std::vector<Attack> m_attacks; // the latest last; that one is shown
    std::string m_told;
};
ELEMENTS(AlarmView, m_root, m_buttonShow, m_buttonHelp, m_words)
