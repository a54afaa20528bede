#pragma once
#include "engine/view/Elements.h"

class Image;
class Text;

// On the ending: the player's ruler, his flags, and what he leaves behind, in numbers.
class VictorShow : public Component {
public:
    Ref<Image> m_flags;
    Ref<Object> m_face;
    Ref<Text> m_textName, m_textYears, m_textCities, m_textGenerals, m_textMen, m_textPeople;

private:
    void Created() override;
};
ELEMENTS(VictorShow, m_flags, m_face, m_textName, m_textYears, m_textCities, m_textGenerals, m_textMen, m_textPeople)
