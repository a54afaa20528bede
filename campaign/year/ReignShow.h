#pragma once
#include "engine/view/Elements.h"

class Image;
class Text;

// On the ending: the player's ruler, his flags, and what he leaves behind, in numbers and in his historian's words.
class ReignShow : public Component {
public:
    std::vector<Ref<Object>> m_won, m_lost; // those of one are shown
    std::vector<Ref<Image>> m_flags;
    Ref<Object> m_face;
    Ref<Text> m_textName, m_textYears;
    Ref<Text> m_textCities, m_textGenerals, m_textMen, m_textPeople, m_textRoll; // when he has won
    Ref<Text> m_textTaken, m_textEnded, m_textBook;                              // when he has lost

private:
    void Created() override;
    void ShowVictor();
    void ShowFallen();
};
ELEMENTS(ReignShow, m_won, m_lost, m_flags, m_face, m_textName, m_textYears, m_textCities, m_textGenerals, m_textMen,
         m_textPeople, m_textRoll, m_textTaken, m_textEnded, m_textBook)
